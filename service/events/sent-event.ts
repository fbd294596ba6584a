import { AttendeeType, EventPrivacy, FrequencyType, SeatsType } from '@app/core/enums/enums';
import {
  type EventDonation,
  type EventEditVm,
  type EventLocation,
  type EventPayment,
  type EventSession,
  type EventTicket,
  MAX_DESCRIPTION_BYTES,
} from '@app/events/records/event-edit-vm';
import { OccurrenceIndex, WEEK_DAYS } from '@app/events/records/repeat-rule';
import * as is from '../framework/schema';

const weekDay = is.oneOf(Object.fromEntries(WEEK_DAYS.map((day) => [day, day])));
const MOST_SEATS = 10_000;
const MOST_HOURS = 10_000;
const MOST_LIMIT_DAYS = 60;

const sentTicket = is.record({ Id: is.id, Label: is.text(), Price: is.amount } satisfies is.FieldsOf<EventTicket, 'Order'>);

const sentPayment = is.record({
  IsAllowPayment: is.flag,
  IsPayLaterEnabled: is.flag,
  MinAllowedPaymentAmount: is.amount,
  PaymentAccountId: is.text(),
  Tickets: is.list(sentTicket, 100),
} satisfies is.FieldsOf<EventPayment>);

const sentDonation = is.record({
  IsAllowed: is.flag,
  Title: is.text(),
  SuggestedAmount: is.amount,
  SelectedFundId: is.id,
} satisfies is.FieldsOf<EventDonation>);

const sentLocation = is.record({
  Latitude: is.number,
  Longitude: is.number,
  GeoFormattedAddress: is.text(500),
} satisfies is.FieldsOf<EventLocation>);

const sentSession = is.record({
  Id: is.id,
  Subject: is.text(),
  StartDateTime: is.dateTime,
  EndDateTime: is.dateTime,
  MemberId: is.id,
  MemberName: is.text(),
  Notes: is.longText,
} satisfies is.FieldsOf<EventSession, 'KeyNumber'>);

/** What follows from the other fields or from the stored event. */
type Known = 'StartTime' | 'RemainingSeats' | 'IsBookingPerSchedules' | 'HaveExistingBookings' | 'IsEmptyEvent';

/** An event or one occurrence as the editor sends it. */
export const sentEvent = is.record({
  Id: is.id,
  EventId: is.id,
  DayString: is.day,
  Name: is.text(),
  CalendarId: is.id,
  StartDate: is.dateTime,
  EndTime: is.dateTime,
  IsAllDayEvent: is.flag,
  Description: is.text(MAX_DESCRIPTION_BYTES),
  EventPhotoAttachment: is.record({ AttachmentId: is.id, AltText: is.text(1000) }),

  IsRecurrence: is.flag,
  FrequencyType: is.oneOf(FrequencyType, FrequencyType.None),
  DailyRecurrentEvent: is.record({ EndDateTime: is.day }),
  WeeklyRecurrentEvent: is.record({ EndDateTime: is.day, WeeksInterval: is.integer(0, 2), SelectedDays: is.list(weekDay, 7) }),
  MonthlyRecurrentEvent: is.record({
    EndDateTime: is.day,
    DatePartOne: is.oneOf(OccurrenceIndex, OccurrenceIndex.First),
    DatePartTwo: is.orNull(weekDay),
  }),

  IsBookingEnabled: is.flag,
  MaxSeats: is.orNull(is.integer(0, MOST_SEATS)),
  SeatsType: is.oneOf(SeatsType, SeatsType.Individual),
  IsCancelDisabled: is.flag,
  CancelLimitPeriod: is.integer(0, MOST_HOURS),
  IsAnonymousBookingAllowed: is.flag,
  FormId: is.id,
  LimitDaysPerCalendar: is.integer(0, MOST_LIMIT_DAYS),
  EventPayment: sentPayment,
  EventDonation: sentDonation,

  AttendeeType: is.oneOf(AttendeeType, AttendeeType.All),
  SelectedGroups: is.list(is.id),
  Privacy: is.oneOf(EventPrivacy, EventPrivacy.Users),
  CheckInFormId: is.id,
  IsSelfCheckInEnabled: is.flag,
  IsQRRequiredForSelfCheckIn: is.flag,
  IsCheckOutEnabled: is.flag,
  IsFamilyCheckinEnabled: is.flag,
  IsNameTagEnabled: is.flag,
  ChurchServiceMemberFieldId: is.id,

  Managers: is.list(is.record({ MemberId: is.id }), 100),
  Location: is.orNull(sentLocation),
  Sessions: is.list(sentSession, 500),
} satisfies is.FieldsOf<EventEditVm, Known>);

export type SentEvent = is.Output<typeof sentEvent>;
