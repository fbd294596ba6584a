import type { CalendarVm } from './calendar-vm';

/** An occurrence, a whole series of them, a birthday or a follow-up. Moments are the church's local times. */
export interface CalendarItem {
  Id: number;
  /** The item's calendar. */
  OwnerID: number;
  /** Of a series its event's id; of a stored occurrence the id in the address of its page. */
  TaskId: number | string;
  Title: string;
  /** HTML as it was typed. */
  Description: string;
  /** Of an all-day item only the days count, the last one included. */
  IsAllDay: boolean;
  Start: string;
  End: string;
  /** Makes the item a series whose first occurrence lies from `Start` to `End`. */
  RecurrenceRule?: string;
  /** The days that the series leaves out, "YYYY-MM-DD", joined by ",". */
  RecurrenceException?: string;
}

export interface CalendarItems {
  Data: CalendarItem[];
  Total: number;
  Errors: null;
}

export interface PublicCalendarVm {
  ServiceName: string;
  ServicePhotoPath: string;
  CalendarsList: CalendarVm[] | null;
}

/** The id of the built-in entry that stands for all calendars; it is there for its feed. */
export const ALL_CALENDARS = 0;
