import type { BookingRequest, GuestDto } from '@app/attendance/records/booking-request';
import { Regex } from '@app/core/constants/regex';
import { BookingMemberStatus, SeatsType } from '@app/core/enums/enums';
import { fromCents, toCents } from '@app/core/utilities/money';
import type { CreateBookingResult } from '@app/events/booking/booking-records';
import { calendarOfEvent } from '../events/calendars';
import { askedForm } from '../events/neighbours';
import { remainingSeats } from '../events/occurrence-card';
import { spanOf } from '../events/occurrences';
import { sentEntry } from '../forms/sent-entry';
import { addSubmission } from '../forms/submit';
import { Success } from '../framework/answer';
import { Call } from '../framework/call';
import { momentText } from '../framework/days';
import * as is from '../framework/schema';
import { checkPayableAtOnce } from '../giving/payments';
import { fullName } from '../people/names';
import { bookablePerson, statusAt } from './candidates';
import { sendConfirmation } from './confirmation';
import { holdUntilPaid } from './hold';
import { log } from './log';
import { addBooking, NewPlace } from './new-booking';
import { guestKey, isOwnAsGuest, leadOf, nameKey, placesAt, placesOf, priceOf } from './places';
import { BookedPlace, bookings } from './records';
import { opened, staffBooks, Visit, visit } from './scope';
import { refuse, words } from './words';

const MOST_PEOPLE = 100;

const sentGuest = is.record({ FirstName: is.text(100), LastName: is.text(100), Email: is.text(), Mobile: is.text(50) });
const sentPlace = is.record({ MemberId: is.id, TicketId: is.id, GuestDto: sentGuest, FormUserEntry: is.orNull(sentEntry) });
const sentBooking = is.record({
  ScheduleId: is.id,
  DonationAmount: is.amount,
  MembersEntries: is.list(sentPlace, MOST_PEOPLE),
} satisfies is.FieldsOf<BookingRequest>);
type SentPlace = is.Output<typeof sentPlace>;

/** It counts the seats and takes them within one transaction, so no two requests get the same seat. */
export function createBooking(anyCall: Call): Success {
  const { ScheduleId, DonationAmount, MembersEntries: entries } = anyCall.read(sentBooking);
  const here = visit(anyCall, ScheduleId);
  const { call, occurrence } = here;
  if (!entries.length) refuse('nobody');
  checkOpen(here);
  if (DonationAmount && !occurrence.event.Donation) refuse('noDonations');
  checkPayableAtOnce(call, toCents(DonationAmount));
  const places = checkedPlaces(here, entries);
  if (!call.identity.user && !places.some(({ Guest }) => Guest?.Email || Guest?.Mobile)) refuse('unreachable');
  checkSeats(here, places.length);
  const CreatedById = call.identity.user?.MemberId ?? null;
  const booking = addBooking(call.store, occurrence, places, {
    CreatedById,
    BookerId: staffBooks(call, occurrence.event) ? null : CreatedById,
    DonationCents: toCents(DonationAmount),
  });
  const open = opened(call, booking);
  log(open, 'Registered', priceOf(places));
  const note = holdUntilPaid(open) ? words.held : undefined;
  sendConfirmation(open, note);
  const created = { BookingId: booking.Id, ScrambledBookingId: booking.ScrambledId, Price: fromCents(priceOf(places)) };
  return new Success(created satisfies CreateBookingResult, { message: note });
}

function checkOpen({ call, occurrence }: Visit): void {
  if (!occurrence.event.IsBookingEnabled || occurrence.schedule.IsBookingDisabled) refuse('closed');
  if (momentText(call.now) >= spanOf(occurrence).end) refuse('over');
}

function checkSeats({ call, occurrence }: Visit, peopleCount: number): void {
  const count = remainingSeats(call.store, occurrence);
  const wanted = occurrence.event.SeatsType === SeatsType.Family ? 1 : peopleCount;
  if (count !== null && wanted > count) refuse(count ? 'fewSeats' : 'full', { count });
}

function checkedPlaces(here: Visit, entries: SentPlace[]): NewPlace[] {
  const { call, occurrence } = here;
  const { event } = occurrence;
  const statusOf = statusAt(call.store, occurrence);
  const tickets = event.Payment?.Tickets ?? [];
  const form = askedForm(call.store, event.FormId);
  const booked = placesAt(call.store, occurrence);
  const chosen = new Set<number | string>();
  const [isOwnPlace, isOwnFriend] = [isOwnAsGuest(call), isOwnGuest(call)];

  return entries.map(({ MemberId, TicketId, GuestDto: guest, FormUserEntry }) => {
    const person = MemberId > 0 ? (bookablePerson(here, MemberId) ?? refuse('noPerson')) : undefined;
    const Guest = person ? null : checkedGuest(here, guest);
    const name = person ? fullName(person.Name, call.churchService) : `${guest.FirstName} ${guest.LastName}`;
    const key = person?.Id ?? guestKey(Guest);
    if (key && chosen.has(key)) refuse('alreadyBooked', { name });
    const isKnownGuest = (place: Readonly<BookedPlace>) =>
      Guest
        ? isOwnFriend(place) && nameKey(place.Guest!) === nameKey(Guest)
        : person?.Id === call.identity.user?.MemberId && isOwnPlace(place);
    const known = booked.filter((place) => isKnownGuest(place) || (key && [place.MemberId, guestKey(place.Guest)].includes(key)));
    if (known.length && staffBooks(call, event)) refuse('alreadyBooked', { name });
    if (known.length) refuse(known.some(isFoundBy(call)) ? 'alreadyBookedOwn' : 'bookedByAnother', { name });
    chosen.add(key);

    const status = person ? statusOf(person) : BookingMemberStatus.Allowed;
    if (status === BookingMemberStatus.Prevented) refuse('tooSoon', { name, days: calendarOfEvent(call.store, event).LimitDays });
    if (status !== BookingMemberStatus.Allowed) refuse('notAllowed', { name });

    const Ticket = tickets.find(({ Id }) => Id === TicketId) ?? null;
    if (!Ticket && tickets.some(({ Price }) => Price > 0)) refuse('noTicket', { name });
    const response = form && addSubmission(call, form, FormUserEntry ?? refuse('noForm', { name }), person, Guest);
    return { MemberId: person?.Id ?? null, Guest, Ticket, FormResponseId: response?.Id ?? null };
  });
}

function checkedGuest({ occurrence }: Visit, guest: is.Output<typeof sentGuest>): GuestDto {
  if (!occurrence.IsAnonymousBookingAllowed) refuse('noGuests');
  const { FirstName, LastName, Email, Mobile } = guest;
  const canBeReached = (!Email || Regex.emailRegex.test(Email)) && (!Mobile || Regex.phoneNumberRegex.test(Mobile));
  return FirstName && LastName && canBeReached ? { ...guest, Mobile: Mobile || null } : refuse('badGuest');
}

/** Whether the caller finds the place: among the own bookings, or by the confirmation, which goes to whoever stands for the booking. */
function isFoundBy(call: Call): (place: Readonly<BookedPlace>) => boolean {
  return (place) => {
    if (call.findOwnPerson(place.MemberId) || isOwnGuest(call)(place)) return true;
    const booking = call.store.get(bookings, place.BookingId)!;
    return leadOf(booking, placesOf(call.store, booking.Id)).Id === place.Id;
  };
}

/** Whoever a member has booked before and books again is the same guest. At the desk two strangers may share a name. */
function isOwnGuest({ store, identity }: Call): (place: Readonly<BookedPlace>) => boolean {
  const id = identity.user?.MemberId;
  return ({ Guest, BookingId }) => !!id && !!Guest && store.get(bookings, BookingId)?.BookerId === id;
}
