import type { AttendeeType, EventPrivacy, FrequencyType, SeatsType } from '@app/core/enums/enums';
import type { EventSession as EventSessionVm } from '@app/shared/sessions/list-sessions.component';
import type { OccurrenceCardVm } from '../occurrence-card-vm';
import type { EventLocation } from './event-edit-vm';

/** Which events or occurrences a list shows. The days are written "YYYY-MM-DD". */
export interface EventsFilter {
  StartDate: string;
  EndDate: string;
  /** None stands for all calendars. */
  CalendarsIds?: number[];
}

/** What says in a line or two which event it is and when it takes place. */
interface EventSummary {
  EventName: string;
  CalendarColor: string;
  Privacy: EventPrivacy;
  RecurrenceType: FrequencyType;
  WeeksInterval: number;
  /** Weekly "Sunday,Monday", monthly "Last,Friday", always in English; else a text to show as it is. */
  DetailsPartOne: string;
  /** The times and the end, as HTML. */
  DetailsPartTwo: string;
}

export interface EventListItemVm extends EventSummary {
  Id: number;
  IsBookingEvent: boolean;
}

export interface EventHeaderVm extends EventSummary {
  IsRecurrence: boolean;
}

export interface EventDetailsVm {
  Id: number;
  EventHeaderItems: EventHeaderVm;
  /** The first is the only occurrence of a one-time event. */
  InstancesViewModels: OccurrenceCardVm[] | null;
  StartDate: string;
  /** In the church's date format; empty for a repeat without an end. */
  EndDate: string | null;
  StartTime: string;
  EndTime: string;
  IsAllDayEvent: boolean;
  /** Without a path it is no picture. */
  Photo: { Path: string | null; AltText: string | null } | null;
  Description: string;
  Location: EventLocation | null;
  CalendarName: string;
  AttendeeType: AttendeeType;
  /** The groups' names, joined by ",". */
  EventGroups: string | null;
  IsBookingEnabled: boolean;
  IsBookingPerSchedules: boolean;
  IsAllowPayment: boolean;
  MaxSeats: number | null;
  SeatsType: SeatsType;
  SessionViewModels: EventSessionVm[] | null;
  ShowReportBtn: boolean;
  IsGroupLeaderCanEditEvent: boolean;
}

export interface EventSchedulesVm {
  SchedulesList: OccurrenceCardVm[];
  IsBookingEnabled: boolean;
  EventHeaderItems: EventHeaderVm;
}
