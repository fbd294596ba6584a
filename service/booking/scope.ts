import { Constants } from '@app/core/constants/constants';
import { isInService } from '../admin/hierarchy';
import { occurrenceOfSchedule, spanOf, StoredOccurrence } from '../events/occurrences';
import { schedules } from '../events/records';
import { callerSees, EventTest, findSchedule, isGroupLeader, staffSees } from '../events/scope';
import { Call } from '../framework/call';
import { Places, placesOf } from './places';
import { BookedPlace, Booking, bookings } from './records';
import { refuse } from './words';

const { Constructs, Permissions } = Constants.Security;
const HOUR_MS = 3_600_000;

export const staffBooks: EventTest = (call, event) =>
  staffSees(call, event) && call.may(Constructs.ScheduleDates, Permissions.Booking);

export const staffCancels: EventTest = (call, event) =>
  staffSees(call, event) && call.may(Constructs.ScheduleDates, Permissions.cancelBooking);

/**
 * For staff who see the event. A group leader sees guests and the people of their groups; the others every place, since
 * somebody who was deleted or has left still holds a seat and may have paid.
 */
export function seesPlace(call: Call, { MemberId }: Pick<BookedPlace, 'MemberId'>): boolean {
  return !MemberId || !isGroupLeader(call) || !!call.findPerson(MemberId);
}

/** An occurrence, and the call as it stands in that occurrence's church: a public link names none. */
export interface Visit {
  call: Call;
  occurrence: StoredOccurrence;
}

export interface OpenBooking extends Visit {
  booking: Readonly<Booking>;
  places: Places;
}

export function visit(call: Call, scheduleId: number | string): Visit {
  const occurrence = findSchedule(call, scheduleId, callerSees);
  return { call: call.inChurchService(occurrence.event.ChurchServiceId), occurrence };
}

/** It doesn't ask whether the caller may. */
export function opened(call: Call, booking: Readonly<Booking>): OpenBooking {
  const { store } = call;
  const occurrence = occurrenceOfSchedule(store, store.get(schedules, booking.ScheduleId)!);
  return { call: call.inChurchService(booking.ChurchServiceId), occurrence, booking, places: placesOf(store, booking.Id) };
}

/** A booking opens by its unguessable id; one that names members only for users of the church and for their own family. */
export function bookingByLink(anyCall: Call, scrambledId: string): OpenBooking {
  const booking = anyCall.store.find(bookings, (one) => one.ScrambledId === scrambledId);
  if (!booking || !isInService(anyCall.store, booking.ChurchServiceId)) refuse('notFound');
  const found = opened(anyCall, booking);
  const { call, places } = found;
  const mayRead = call.access || places.every((place) => place.Guest || call.findOwnPerson(place.MemberId));
  return mayRead ? found : refuse(call.identity.user ? 'notFound' : 'signIn');
}

/**
 * Staff with the right always can; its holder until something is paid or the event's limit is reached. The link alone
 * holds only a booking of guests: staff without the right read every link in their lists.
 */
export function mayCancel({ call, occurrence, booking, places }: OpenBooking): boolean {
  if (staffCancels(call, occurrence.event)) return true;
  const isHolder = places.every(({ Guest }) => Guest) || places.some(({ MemberId }) => call.findOwnPerson(MemberId));
  if (!isHolder) return false;
  const lastMoment = new Date(spanOf(occurrence).start).getTime() - (occurrence.CancelLimitHours ?? 0) * HOUR_MS;
  return !booking.PaidCents && !booking.IsDonationPaid && call.now.getTime() < lastMoment;
}
