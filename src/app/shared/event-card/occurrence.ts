/** What the menus of event and occurrence cards need to know of one occurrence. */
export interface Occurrence {
  EventId: number;
  /** 0 while the occurrence exists only through its event's repeat rule. */
  ScheduleId: number;
  ScrambledScheduleId?: string;
  EventInstanceScrambledId?: string;
  Name: string;
  EventName?: string;
  Date: string;
  DateString?: string;
  IsRecurrence?: boolean;
  IsBookingEvent?: boolean;
  IsAllowedForBooking?: boolean;
  IsFullyBooked?: boolean;
  IsBookingDisabled?: boolean;
  IsRestrictionRemoved?: boolean;
  IsQRRequiredForSelfCheckIn?: boolean;
}

/** The fields that an edited occurrence brings back. */
export type OccurrenceUpdate = Pick<Occurrence, 'Name'> & { Description: string; StartTime: string; EndTime: string };
