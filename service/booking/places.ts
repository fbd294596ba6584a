import type { GuestDto } from '@app/attendance/records/booking-request';
import { SeatsType } from '@app/core/enums/enums';
import { toCents } from '@app/core/utilities/money';
import type { Addressee, Guest } from '../communication/addressees';
import type { Occurrence } from '../events/occurrences';
import { churchEvents } from '../events/records';
import type { Call } from '../framework/call';
import type { Store } from '../framework/store';
import { people } from '../people/records';
import { BookedPlace, bookedPlaces, Booking, bookings } from './records';

// Nothing here asks who is calling.

export type Places = readonly Readonly<BookedPlace>[];
type Booked = Pick<Occurrence, 'event' | 'schedule'>;

const isHeld = (place: Readonly<BookedPlace>) => !place.CancelDate;

export function heldPlaces(store: Store): Places {
  return store.all(bookedPlaces).filter(isHeld);
}

export function placesAt(store: Store, occurrence: Booked): Places {
  return everyPlaceAt(store, occurrence).filter(isHeld);
}

/** Where people register for the event as a whole, a place counts at each of its occurrences. */
function everyPlaceAt(store: Store, { event, schedule }: Booked): Places {
  return store
    .all(bookedPlaces)
    .filter((place) => place.EventId === event.Id && (!event.IsBookingPerSchedules || place.ScheduleId === schedule?.Id));
}

export function placesOf(store: Store, bookingId: number): Places {
  return heldPlaces(store).filter((place) => place.BookingId === bookingId);
}

/** The bookings that hold these places, each with its own. */
export function byBooking(store: Store, places: Places): { booking: Readonly<Booking>; places: Places }[] {
  return [...Map.groupBy(places, (place) => place.BookingId)].map(([id, own]) => ({
    booking: store.get(bookings, id)!,
    places: own,
  }));
}

/**
 * The bookings with places or money there. What was paid for cancelled places stays with the church until staff say that it
 * was given back, and a donation for good.
 */
export function paymentsAt(store: Store, occurrence: Booked): { booking: Readonly<Booking>; places: Places }[] {
  return byBooking(store, everyPlaceAt(store, occurrence))
    .map(({ booking, places }) => ({ booking, places: places.filter(isHeld) }))
    .filter(({ booking, places }) => places.length || booking.PaidCents || (booking.IsDonationPaid && booking.DonationCents));
}

/** Who holds the booking's places or, once all are cancelled, held them. */
export function peopleOf(store: Store, bookingId: number): Places {
  const places = placesOf(store, bookingId);
  return places.length ? places : store.all(bookedPlaces).filter((place) => place.BookingId === bookingId);
}

/** In people or in families, as the event counts them. */
export function seatsTaken(store: Store, occurrence: Booked): number {
  const places = placesAt(store, occurrence);
  return occurrence.event.SeatsType === SeatsType.Family ? new Set(places.map((place) => place.BookingId)).size : places.length;
}

/** In cents. */
export function priceOf(places: readonly Pick<BookedPlace, 'Ticket'>[]): number {
  return places.reduce((sum, { Ticket }) => sum + toCents(Ticket?.Price), 0);
}

/**
 * In cents. Money paid for a ticket that was cancelled since stays in the total, so that paid and owed always add up to it,
 * and is to be given back.
 */
export function balanceOf(booking: Readonly<Booking>, places: Places) {
  const total = Math.max(priceOf(places), booking.PaidCents);
  const donationDue = booking.IsDonationPaid || !places.length ? 0 : booking.DonationCents;
  const ticketsDue = total - booking.PaidCents;
  return { total, donationDue, ticketsDue, due: ticketsDue + donationDue, toGiveBack: total - priceOf(places) };
}

/** Who stands for the booking: the member who made it, else its first member, else the first guest who can be written to. */
export function leadOf({ CreatedById }: Readonly<Booking>, places: Places): Readonly<BookedPlace> {
  const members = places.filter((place) => place.MemberId && !place.Guest);
  return (
    members.find((place) => place.MemberId === CreatedById) ?? members[0] ?? places.find(({ Guest }) => Guest?.Email) ?? places[0]
  );
}

/** Whom to write to about the booking: whoever stands for it or, as that may be a child, the first who has an address. */
export function contactOf(store: Store, booking: Readonly<Booking>, places: Places, address: 'Email' | 'Mobile' = 'Email') {
  const lead = leadOf(booking, places);
  return [lead, ...places].find((place) => holderOf(store, place)[address]) ?? lead;
}

export function guestAt({ Id, Guest: guest }: Readonly<BookedPlace>): Guest {
  const { FirstName = '', LastName = '', Mobile = null, Email } = guest ?? {};
  return { IsGuest: true, SubmissionId: Id, FirstName, LastName, Mobile, Email: Email ?? '' };
}

/**
 * For the places that the caller booked as a guest before signing in: in their own name, and with the address that they have
 * confirmed since. A family may share one, so the address alone says nothing.
 */
export function isOwnAsGuest({ store, identity: { user } }: Call): (place: Readonly<BookedPlace>) => boolean {
  const person = store.get(people, user?.MemberId);
  if (!user?.IsEmailConfirmed || !person) return () => false;
  const key = guestKey({ FirstName: person.Name.FirstName, LastName: person.Name.SecondName, Email: user.Email });
  return ({ Guest }) => !!key && guestKey(Guest) === key;
}

export const nameKey = ({ FirstName, LastName }: Pick<GuestDto, 'FirstName' | 'LastName'>) =>
  `${FirstName} ${LastName}`.toLowerCase();

/** A name alone may be two people's; with the same e-mail address it is one. */
export function guestKey(guest: Pick<GuestDto, 'FirstName' | 'LastName' | 'Email'> | null): string {
  return guest?.Email ? `${nameKey(guest)} ${guest.Email.toLowerCase()}` : '';
}

export function holderOf(store: Store, place: Readonly<BookedPlace>): Addressee {
  return store.get(people, place.MemberId) ?? guestAt(place);
}

/** The people who have registered on this day or later, in the church service. No calendars stand for all. */
export function bookedSince(
  { store, churchService }: Call,
  day: string,
  calendarIds: readonly number[] = [],
): Set<number | null> {
  const isCounted = ({ EventId }: Readonly<BookedPlace>) =>
    !calendarIds.length || calendarIds.includes(store.get(churchEvents, EventId)?.CalendarId ?? 0);
  const places = heldPlaces(store)
    .filter((place) => place.ChurchServiceId === churchService.Id && place.CreateDate >= day)
    .filter(isCounted);
  return new Set(places.map((place) => place.MemberId));
}
