/** One of the calendars that a church service sorts its events into. */
export interface CalendarVm {
  /** The built-in calendars have the ids of `SystemCalendar`. */
  Id: number;
  Name: string;
  /** "#" and six hex digits. */
  Color: string;
  IsSystem: boolean;
  /** The public link; a calendar without one isn't offered for sharing. */
  Url: string;
  /** Who has registered for an event of this calendar waits so many days for the next; 0 for no limit. */
  LimitDays: number;
  ScrambledId: string;
}

/** What is sent of a calendar; a new one has no id yet. */
export type CalendarRequest = Omit<CalendarVm, 'Id' | 'IsSystem'> & Partial<Pick<CalendarVm, 'Id' | 'IsSystem'>>;
