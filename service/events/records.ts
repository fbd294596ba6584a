import type { AttendeeType, EventPrivacy, FrequencyType, SeatsType } from '@app/core/enums/enums';
import type { EventDonation, EventLocation, EventPayment, EventSession } from '@app/events/records/event-edit-vm';
import type { OccurrenceIndex, WeekDay } from '@app/events/records/repeat-rule';
import { personFields } from '../framework/person-fields';
import { kind, Stored } from '../framework/store';

// Moments are the church's local times, "YYYY-MM-DDTHH:mm:ss"; days are "YYYY-MM-DD".

/** A church service's own calendar. The built-in ones are not stored: see `calendars.ts`. */
export interface Calendar extends Stored {
  ChurchServiceId: number;
  Name: string;
  Color: string;
  /** Who has registered for an event of this calendar waits so many days for the next; 0 for no limit. */
  LimitDays: number;
  /** Names the calendar in public links. */
  ScrambledId: string;
}

export type RepeatPattern =
  | { Frequency: FrequencyType.Daily }
  | { Frequency: FrequencyType.Weekly; WeeksInterval: number; Days: WeekDay[] }
  | { Frequency: FrequencyType.Monthly; Index: OccurrenceIndex; Day: WeekDay };

export type Repeat = RepeatPattern & {
  /** The first day from the event's start on that fits the pattern; every second week is counted from it. */
  FirstDay: string;
  LastDay: string | null;
};

export interface EventPhoto {
  AttachmentId: number;
  FileName: string;
  Path: string;
  AltText: string;
}

/** What one occurrence can have differently from its event. */
export interface OccurrenceSettings {
  Name: string;
  /** Of an all-day event only the days count. */
  StartsOn: string;
  EndsOn: string;
  /** HTML as it was typed. */
  Description: string;
  Photo: EventPhoto | null;
  /** Null for no limit. */
  MaxSeats: number | null;
  /** From so many hours before the start, a registration can't be cancelled; null when it always can. */
  CancelLimitHours: number | null;
  IsAnonymousBookingAllowed: boolean;
  IsSelfCheckInEnabled: boolean;
  IsQRRequiredForSelfCheckIn: boolean;
  /** Their ids count within the event. */
  Sessions: EventSession[];
}

export interface ChurchEvent extends Stored, OccurrenceSettings {
  ChurchServiceId: number;
  /** A stored calendar's id, or `SystemCalendar.MeetingDates`. */
  CalendarId: number;
  ScrambledId: string;
  IsAllDay: boolean;
  /** Null for a one-time event. */
  Repeat: Repeat | null;
  /** The days of the rule whose occurrence was deleted. */
  DeletedDays: string[];

  Privacy: EventPrivacy;
  AttendeeType: AttendeeType;
  GroupIds: number[];
  /** The form that is filled at registration, or whose respondents attend; 0 for none, as with the next two. */
  FormId: number;
  CheckInFormId: number;
  NameTagFieldId: number;
  IsCheckOutEnabled: boolean;
  IsFamilyCheckinEnabled: boolean;
  IsNameTagEnabled: boolean;

  IsBookingEnabled: boolean;
  IsBookingPerSchedules: boolean;
  SeatsType: SeatsType;
  /** Null when registering is free. The tickets' ids count within the event. */
  Payment: EventPayment | null;
  Donation: EventDonation | null;
  /** The highest id given to a session or ticket type, so that none is given twice. */
  LastPartId: number;

  /** People's ids. */
  ManagerIds: number[];
  CreatedById: number;
  Location: EventLocation | null;
}

/**
 * A stored occurrence. A one-time event always has one; an occurrence of a repeating event gets one when something
 * needs its id. Read it through `occurrences.ts`, which lays it over its event.
 */
export interface Schedule extends Stored {
  ChurchServiceId: number;
  EventId: number;
  /** The day of the rule that it stands for, also after it was moved to another. */
  Day: string;
  /** Names the occurrence in the address of its page. */
  ScrambledId: string;
  /** Only what was changed for this occurrence; in all else it follows its event. */
  Changes: Partial<OccurrenceSettings>;
  IsBookingDisabled: boolean;
  /** The calendar's limit of days doesn't apply to it. */
  IsRestrictionRemoved: boolean;
}

export const calendars = kind<Calendar>('calendar');
export const churchEvents = kind<ChurchEvent>('churchEvent');
personFields(
  churchEvents,
  { ManagerIds: 'clear', CreatedById: 'keep' },
  {
    nested(event, from, to) {
      const Sessions = withSpeakerReplaced(event.Sessions, from, to);
      return Sessions && { ...event, Sessions };
    },
  },
);

export const schedules = kind<Schedule>('schedule');
personFields(
  schedules,
  {},
  {
    nested(schedule, from, to) {
      const Sessions = withSpeakerReplaced(schedule.Changes.Sessions ?? [], from, to);
      return Sessions && { ...schedule, Changes: { ...schedule.Changes, Sessions } };
    },
  },
);

function withSpeakerReplaced(sessions: EventSession[], from: number, to: number): EventSession[] | undefined {
  if (!sessions.some(({ MemberId }) => MemberId === from)) return undefined;
  return sessions.map((session) => (session.MemberId === from ? { ...session, MemberId: to } : session));
}
