import { EventEmitter, Injectable } from '@angular/core';

/** The events of one group, by name. */
export type ListenerGroup = Record<string, EventEmitter<any>>;

/** Lets screens that don't know each other pass events. Who subscribes later doesn't hear what was sent before. */
@Injectable({ providedIn: 'root' })
export class EventEmitterService {
  readonly listeners: Record<string, ListenerGroup> = {
    calendars: { added: new EventEmitter(), updated: new EventEmitter() },
    memberDashboard: { opened$: new EventEmitter(), dataLoaded$: new EventEmitter() },
  };

  /** A group of the same name is replaced, and its subscribers hear nothing more. */
  addListener(name: string, group: ListenerGroup): void {
    this.listeners[name] = group;
  }
}
