import type { GuestDto } from '@app/attendance/records/booking-request';
import type { PaymentMethodType } from '@app/core/enums/enums';
import type { EventTicket } from '@app/events/records/event-edit-vm';
import { holdsMoney } from '../admin/held-money';
import { holdsSubmissions } from '../forms/records';
import { personFields } from '../framework/person-fields';
import { kind, Stored } from '../framework/store';

interface OfEvent extends Stored {
  ChurchServiceId: number;
  EventId: number;
}

/** What was booked in one go. Its id is the registration's number; it is cancelled when all its places are. */
export interface Booking extends OfEvent {
  ScheduleId: number;
  /** Whoever knows it holds the booking. */
  ScrambledId: string;
  CreateDate: string;
  /** The signed-in person who made it: a member, or staff at the desk. */
  CreatedById: number | null;
  /** The member who made it, for themselves or for friends; none where staff did it at the desk. */
  BookerId?: number | null;
  /** For the tickets alone. */
  PaidCents: number;
  DonationCents: number;
  IsDonationPaid: boolean;
  /** The donation stands in the books, and doesn't come there again. */
  IsDonationRecorded: boolean;
  /** The donation's gift, when staff have entered it: it goes with the payment that was entered by mistake. */
  DeskGiftId?: number;
  Method: PaymentMethodType | null;
  LastDigits: string;
  CheckNo: string;
}

/** One person of a booking. The door and messages know a guest by its id, which travels as `SubmissionId`. */
export interface BookedPlace extends OfEvent {
  ScheduleId: number;
  BookingId: number;
  CreateDate: string;
  MemberId: number | null;
  /** It stays when the guest becomes a person. */
  Guest: GuestDto | null;
  /** With the price at which it was booked. */
  Ticket: EventTicket | null;
  FormResponseId: number | null;
  CancelDate: string | null;
  CancelledById: number | null;
}

/** Somebody chosen for an event that is for named people. */
export interface Participant extends OfEvent {
  MemberId: number;
}

export const bookings = kind<Booking>('booking');
holdsMoney(
  (store, id) => !!store.find(bookings, (one) => one.ChurchServiceId === id && (one.PaidCents > 0 || one.IsDonationPaid)),
);
personFields(bookings, { CreatedById: 'keep', BookerId: 'keep' });

export const bookedPlaces = kind<BookedPlace>('bookedPlace');
personFields(bookedPlaces, { MemberId: 'clear', CancelledById: 'keep' });
holdsSubmissions((store) => store.all(bookedPlaces).map((place) => (place.CancelDate ? null : place.FormResponseId)));

export const participants = kind<Participant>('eventParticipant');
personFields(participants, { MemberId: 'remove' }, { onePer: (one) => one.EventId });
