import { Injectable } from '@angular/core';
import { Subject } from 'rxjs';

/** The events of one group, by name. */
export type ListenerGroup = Record<string, Subject<any>>;

/** Lets screens that don't know each other pass events. A group decides itself what a late subscriber still hears. */
@Injectable({ providedIn: 'root' })
export class EventEmitterService {
  readonly listeners: Record<string, ListenerGroup> = {
    calendars: { added: new Subject(), updated: new Subject() },
    memberDashboard: { opened$: new Subject(), dataLoaded$: new Subject() },
  };

  /** A group of the same name is replaced, and its subscribers hear nothing more. */
  addListener(name: string, group: ListenerGroup): void {
    this.listeners[name] = group;
  }
}
