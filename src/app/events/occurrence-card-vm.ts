import type { AttendeeType, EventPrivacy } from '@app/core/enums/enums';
import type { Occurrence } from '@app/shared/event-card/occurrence';

/** One occurrence of an event, as lists and cards get it. */
export interface OccurrenceCardVm extends Occurrence {
  EndDate: string;
  StartTimeString: string;
  EndTimeString: string;
  IsAllDayEvent: boolean;
  IsHappeningNow?: boolean;
  CalendarColor: string;
  Privacy: EventPrivacy;
  AttendeeType: AttendeeType;
  CountOfAttendees: number;
}
