import type { AttendeeType, EventPrivacy } from '@app/core/enums/enums';
import type { Occurrence } from '@app/shared/event-card/occurrence';

/** One occurrence of an event, as lists and cards get it. `Date` and `EndDate` are written "YYYY-MM-DDTHH:mm:ss". */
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
  IsBookingPerSchedule?: boolean;
  IsAllowPayment?: boolean;
  /** Null for no limit. */
  NumberOfAvailableSeats?: number | null;
  /** There is a description, a picture, a place or a session to look at. */
  HasMoreDetails?: boolean;
  IsSelfCheckInEnabled?: boolean;
  /** The scrambled id of the check-in form; empty when there is none. */
  CheckInFormId?: string;
}
