import { EventEmitter, Injectable } from '@angular/core';
import { Subject } from 'rxjs';

/** The events of one group, by name. */
export type ListenerGroup = Record<string, Subject<any>>;

interface Listeners extends Record<string, ListenerGroup> {
  /** Each carries the calendar's record. */
  calendars: Record<'added' | 'updated' | 'deleted', EventEmitter<any>>;
  /** Each carries the dashboard itself. */
  memberDashboard: Record<'opened$' | 'dataLoaded$', EventEmitter<any>>;
}

/** Lets screens that don't know each other pass events. A group decides itself what a late subscriber still hears. */
@Injectable({ providedIn: 'root' })
export class EventEmitterService {
  readonly listeners: Listeners = {
    calendars: { added: new EventEmitter(), updated: new EventEmitter(), deleted: new EventEmitter() },
    memberDashboard: { opened$: new EventEmitter(), dataLoaded$: new EventEmitter() },
  };

  /** A group of the same name is replaced, and its subscribers hear nothing more. */
  addListener(name: string, group: ListenerGroup): void {
    this.listeners[name] = group;
  }
}
