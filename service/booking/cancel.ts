import type { CancelBookingRequest } from '@app/events/records/schedule.service';
import { AttendanceSheet } from '../attendance/recording';
import { submissions } from '../forms/records';
import { Success } from '../framework/answer';
import { Call } from '../framework/call';
import { momentText } from '../framework/days';
import * as is from '../framework/schema';
import { log } from './log';
import { Places, priceOf } from './places';
import { BookedPlace, bookedPlaces, bookings } from './records';
import { bookingByLink, mayCancel, OpenBooking, opened, seesPlace, staffCancels, Visit } from './scope';
import { refuse, words } from './words';

const sentCancellation = is.record({
  SubmissionId: is.id,
  DeleteAllBooking: is.flag,
  ScrambledBookingId: is.key,
} satisfies is.FieldsOf<CancelBookingRequest, 'EventId' | 'ScheduleId' | 'MemberId'>);

/** The ids of places can be counted through, so anybody but staff also sends the booking's own id. */
export function cancelBooking(call: Call): Success {
  const { SubmissionId, DeleteAllBooking, ScrambledBookingId } = call.read(sentCancellation);
  const open = ScrambledBookingId ? bookingByLink(call, ScrambledBookingId) : bookingOfPlace(call, SubmissionId);
  const named = open.places.find((place) => place.Id === SubmissionId) ?? refuse('notFound');
  const leaving = DeleteAllBooking ? open.places : [named];
  if (!mayCancel(open) || !leaving.every(cancellable(open))) refuse('noCancel');
  cancelPlaces(open, leaving);
  return new Success(true, { message: words.cancelled });
}

/** Who has come stays booked, unless staff say otherwise. */
export function cancellable({ call, occurrence }: Visit): (place: Readonly<BookedPlace>) => boolean {
  const sheet = new AttendanceSheet(call.store, occurrence);
  return ({ MemberId, Id }) => staffCancels(call, occurrence.event) || !sheet.of({ MemberId, SubmissionId: Id });
}

export function cancelPlaces(open: OpenBooking, leaving: Places): void {
  const { store, now, identity } = open.call;
  const cancelled = { CancelDate: momentText(now), CancelledById: identity.user?.MemberId ?? null };
  for (const place of leaving) {
    store.save(bookedPlaces, { ...place, ...cancelled });
    const answers = store.get(submissions, place.FormResponseId);
    if (answers) store.save(submissions, { ...answers, IsCancelled: true });
  }
  log(open, 'Cancelled', priceOf(leaving), leaving);
}

function bookingOfPlace(call: Call, placeId: number): OpenBooking {
  const place = call.record(bookedPlaces, placeId, words.notFound);
  const open = opened(call, call.record(bookings, place.BookingId));
  return staffCancels(call, open.occurrence.event) && seesPlace(call, place) ? open : refuse('notFound');
}
