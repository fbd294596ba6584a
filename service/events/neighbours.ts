import { Constants } from '@app/core/constants/constants';
import type { KeyValue } from '@app/core/data/key-value';
import { isOffered } from '../admin/features';
import { attendanceAt, guestsAt } from '../attendance/recording';
import { attendances, guestCounts, undoneCheckIns } from '../attendance/records';
import { heldPlaces, seatsTaken } from '../booking/places';
import { bookedPlaces, bookings, participants } from '../booking/records';
import { fundsOf as storedFunds } from '../contributions/books';
import { isOpen } from '../forms/availability';
import { Form, forms } from '../forms/records';
import { Call } from '../framework/call';
import { Kind, Store, Stored } from '../framework/store';
import { paymentAccountOf } from '../giving/payment-account';
import { eventRoles, mailedRequests, scheduleRoles, volunteers } from '../volunteers/records';
import { ChurchEvent, churchEvents, Schedule } from './records';

// Everything that events need to know of other areas. An area that hangs records on events, or offers the editor
// choices, fills in its part here.

/** A record of another area that belongs to an event or to one of its stored occurrences. */
type Dependent = Stored & { EventId?: number | null; ScheduleId?: number | null };

/** Attendance, bookings, participants, volunteers: they go when their event or occurrence is deleted. */
export const dependents: Kind<Dependent>[] = [attendances, guestCounts, bookings, bookedPlaces, participants, volunteers];

/** These go too, but nobody's registration or answer is lost with them. */
export const belongings: Kind<Dependent>[] = [eventRoles, scheduleRoles, mailedRequests, undoneCheckIns];

/** With the guests who were only counted. */
export function attendeeCount(store: Store, { Id }: Readonly<Schedule>): number {
  return attendanceAt(store, Id).length + guestsAt(store, Id);
}

/** In cents. Money for places that were cancelled counts until it is given back. */
export function ticketMoney(store: Store, isMeant: (booking: Readonly<Dependent>) => boolean): number {
  return store.all(bookings).reduce((sum, booking) => sum + (isMeant(booking) ? booking.PaidCents : 0), 0);
}

/** In people or in families, as the event counts them. */
export function takenSeats(store: Store, schedule: Readonly<Schedule>): number {
  return seatsTaken(store, { event: store.get(churchEvents, schedule.EventId)!, schedule });
}

/** Somebody has a place there that was given without a ticket. */
export function isBookedForFree(store: Store, eventId: number): boolean {
  return heldPlaces(store).some(({ EventId, Ticket }) => EventId === eventId && !Ticket);
}

/** The ticket types of the event that somebody has booked. */
export function bookedTicketIds(store: Store, eventId: number): number[] {
  return heldPlaces(store).flatMap(({ EventId, Ticket }) => (EventId === eventId && Ticket ? Ticket.Id : []));
}

export function formsOf(store: Store, churchServiceId: number): KeyValue<number, string>[] {
  return store
    .all(forms)
    .filter((form) => form.ChurchServiceId === churchServiceId)
    .map(({ Id, Name }) => ({ Key: Id, Value: Name }));
}

/** The form that an event asks for. Where forms are switched off, it asks for none. */
export function askedForm(store: Store, formId: number): Readonly<Form> | undefined {
  const form = store.get(forms, formId);
  return form && isOffered(store, form.ChurchServiceId, Constants.Security.Constructs.Forms) ? form : undefined;
}

/** How it is named in public addresses; empty for none. */
export const scrambledFormId = (store: Store, formId: number) => askedForm(store, formId)?.ScrambledId ?? '';

/** The form of the check-in, as it is named in addresses. One that takes no answers at the moment keeps nobody out. */
export function checkInFormId(call: Call, { CheckInFormId }: Readonly<ChurchEvent>): string | null {
  const form = askedForm(call.store, CheckInFormId);
  return form && isOpen(call, form) ? form.ScrambledId : null;
}

export function fundsOf(store: Store, churchServiceId: number): KeyValue<number, string>[] {
  return storedFunds(store, churchServiceId).map(({ Id, Name, IsDefault }) => ({ Key: Id, Value: Name, IsDefault }));
}

export function takesOnlinePayments(store: Store, churchServiceId: number): boolean {
  return !!paymentAccountOf(store, churchServiceId);
}
