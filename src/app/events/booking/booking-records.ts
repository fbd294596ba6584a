import type { GuestDto } from '@app/attendance';
import type { BookingMemberStatus, FamilyRole, PaymentMethodType } from '@app/core/enums/enums';
import type { PaymentOptions } from '@app/giving';
import type { EventSession } from '@app/shared/sessions/list-sessions.component';
import type { OccurrenceCardVm } from '../occurrence-card-vm';
import type { EventDonation, EventLocation, EventTicket } from '../records/event-edit-vm';

/** One occurrence as its own page reads it. */
export interface EventInstanceDetailsVm extends OccurrenceCardVm {
  /** HTML. */
  Description: string | null;
  Photo: { Path: string | null; AltText: string | null } | null;
  Location: EventLocation | null;
  IsMultipleDaysInstance: boolean;
  Sessions: EventSession[] | null;
  IsGroupLeaderCanEditEvent: boolean;
  IsAnonymousBookingAllowed: boolean;
  /** A booking takes one seat, however many people it holds. */
  IsBookingPerFamily: boolean;
  /** The form that everybody fills who is booked; empty for none. */
  ScrambledFormId: string;
  ChurchServiceName: string;
  ChurchLogoPath: string;
}

/** Somebody who can be booked, or who is. */
export interface BookingMemberVm {
  /** For a guest 0, and below 0 while the booking is being made. */
  MemberId: number;
  MemberName?: string;
  MemberFullName: string;
  MemberFamilyRole?: FamilyRole | null;
  BookingMemberStatus: BookingMemberStatus;
  /** The person's own entry in a stored booking. */
  SubmissionId?: number;
  IsAllowToCancel?: boolean;
  SelectedTicket?: EventTicket | null;
  /** Only while the booking is being made. */
  guestInfo?: GuestDto;
}

export interface BookingBalance {
  /** Only what was paid for the tickets. */
  TotalPaid: number;
  /** It holds the donation until the first payment. Below 0 it is to be given back, for places that were cancelled. */
  Remaining: number;
  DonationAmount: number;
}

export interface BookingPageInit extends PaymentOptions, BookingBalance {
  /** Empty in a booking that was cancelled. */
  BookingMembers: BookingMemberVm[] | null;
  Tickets: EventTicket[] | null;
  /** Null for no limit. */
  NumberOfAvailableSeats: number | null;
  CalendarLimitOfDays: number;
  IsBookingPerSchedules: boolean;
  IsUserOrMemberAccessCanViewSchedule: boolean;
  /** 0 when the balance is paid in one piece. */
  MinAllowedPaymentAmount: number;
  /** Names the booking in PayPal's notice. */
  PaymentAdditionalData: string;
  EventDonation: EventDonation;
}

export interface CreateBookingResult {
  BookingId: number;
  ScrambledBookingId: string;
  /** What the tickets cost. */
  Price: number;
}

export interface BookingDetailsVm {
  BookingId: number;
  EventDetails: EventInstanceDetailsVm;
  BookingPageInit: BookingPageInit;
  IsAllowedToCancel: boolean;
  /** How it was last paid. */
  PaymentMethodType: PaymentMethodType | null;
  LastDigits: string;
  CheckNo: string;
  /** Who booked. */
  FirstName: string;
  LastName: string;
  Email: string;
}

export interface BookingPaymentResult {
  paymentType: PaymentMethodType;
  paymentAmount: number;
  lastDigits: string;
}

/** One of a member's own bookings. */
export interface BookingCardVm {
  ScrambledBookingId: string;
  ScrambledScheduleId: string;
  EventName: string;
  CalendarColor: string;
  StartTime: string;
  EndTime: string;
  IsWaitingPayment: boolean;
}
