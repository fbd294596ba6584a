import type { KeyValue } from '@app/core/data/key-value';
import type { AttendeeType, EventPrivacy, SeatsType } from '@app/core/enums/enums';
import type { Attachment } from '@app/shared/attachments/attachment';
import type { CalendarVm } from './calendar-vm';
import type { RepeatRule } from './repeat-rule';

/** The most that an event's description may take as UTF-8. */
export const MAX_DESCRIPTION_BYTES = 5 * 1024 * 1024;

/** A part of an event with a topic and times of its own. `Moment` is a local time as text, or a date in the editor. */
export interface EventSession<Moment = string> {
  /** 0 until it is saved. */
  Id: number;
  Subject: string;
  StartDateTime: Moment;
  EndDateTime: Moment;
  /** The speaker, when that is a person of the church. */
  MemberId: number | null;
  MemberName: string;
  Notes: string;
  /** Tells apart the sessions that were added in the editor. */
  KeyNumber?: string;
}

export interface EventTicket {
  /** 0 until it is saved. */
  Id: number;
  /** Empty when the event has a single ticket type. */
  Label: string;
  Price: number;
  /** The position, from 1. */
  Order: number;
}

export interface EventPayment {
  IsAllowPayment: boolean;
  IsPayLaterEnabled: boolean;
  /** The least part of the price that is accepted; 0 or nothing when only the whole price is. */
  MinAllowedPaymentAmount: number | null;
  Tickets: EventTicket[];
  /** The e-mail address of a PayPal account that takes this event's payments in place of the church's. */
  PaymentAccountId: string | null;
}

export interface EventDonation {
  IsAllowed: boolean;
  Title: string;
  SuggestedAmount: number | null;
  SelectedFundId: number;
}

export interface EventManager {
  MemberId: number;
  MemberName: string;
}

export interface EventLocation {
  Latitude: number;
  Longitude: number;
  /** Empty when the pin was set by hand. */
  GeoFormattedAddress: string;
}

/** An event, or one occurrence of it, as the editor loads and saves it. */
export interface EventEditVm<Moment = string> extends RepeatRule {
  /** The event's id or, for one occurrence, the stored occurrence's; 0 for what is not stored yet. */
  Id: number;
  /** Sent for an occurrence that is not stored yet; `DayString` then says which one. */
  EventId?: number;
  Name?: string;
  CalendarId?: number;

  /** On load only its day counts, and only the time of day of `StartTime`. On save both are the start. */
  StartDate: Moment;
  StartTime: Moment;
  EndTime: Moment;
  IsAllDayEvent?: boolean;
  /** The day as it was loaded, "YYYY-MM-DD". */
  DayString?: string;

  /** HTML. */
  Description?: string | null;
  EventPhotoAttachment: Attachment | null;

  IsBookingEnabled?: boolean;
  /** Null for no limit. */
  MaxSeats: number | null;
  SeatsType?: SeatsType;
  RemainingSeats?: number | null;
  /** People register for each occurrence, not for the event as a whole. */
  IsBookingPerSchedules?: boolean;
  IsCancelDisabled?: boolean;
  /** From so many hours before the start, a registration can't be cancelled. */
  CancelLimitPeriod?: number | null;
  IsAnonymousBookingAllowed?: boolean;
  /** The form that is filled at registration, or whose respondents attend; 0 for none. */
  FormId: number | null;
  /** A setting of the event's calendar, not of the event. */
  LimitDaysPerCalendar?: number | null;
  HaveExistingBookings?: boolean;
  /** No occurrence is stored yet, so the repeat rule can still change. */
  IsEmptyEvent?: boolean;

  AttendeeType: AttendeeType;
  SelectedGroups: number[];
  Privacy: EventPrivacy;
  CheckInFormId: number;
  IsSelfCheckInEnabled?: boolean;
  IsQRRequiredForSelfCheckIn?: boolean;
  IsCheckOutEnabled?: boolean;
  IsFamilyCheckinEnabled?: boolean;
  IsNameTagEnabled?: boolean;
  /** The church's own field of a person that is printed on a child's name tag; 0 for none. */
  ChurchServiceMemberFieldId?: number;

  Managers: EventManager[];
  Location?: EventLocation | null;
  Sessions: EventSession<Moment>[];
  /** Null without registration, and for one occurrence. */
  EventPayment: EventPayment | null;
  EventDonation?: EventDonation | null;
}

/** The choices of the editor. */
export interface EventPageVm {
  /** The first is a new event's calendar. */
  CalendarsList: CalendarVm[] | null;
  FormsList: KeyValue<number, string>[] | null;
  GroupsList: KeyValue<number, string>[] | null;
  FundsList: KeyValue<number, string>[] | null;
  /** The church can take payments online. */
  CanRequirePaymentOnRegistration: boolean;
}
