import { takesOnlinePayments } from '../events/neighbours';
import { job } from '../framework/jobs';
import { cancellable, cancelPlaces } from './cancel';
import { mailBooker } from './confirmation';
import { priceOf } from './places';
import { bookings } from './records';
import { OpenBooking, opened, staffBooks } from './scope';
import { words } from './words';

const HOLD_MS = 3_600_000;

/**
 * A booking is made first and paid afterwards. Where the event doesn't allow paying later, it therefore keeps its seats
 * for an hour and then gives them back, unless something was paid. Says whether that is so for this one.
 */
export function holdUntilPaid(open: OpenBooking): boolean {
  const { call, occurrence, booking } = open;
  if (staffBooks(call, occurrence.event) || !mustStillPay(open)) return false;
  // In nobody's name: the log must not say that the booker cancelled.
  const { store, churchService, language, origin } = call;
  release.schedule({ store, churchService, language, origin }, new Date(call.now.getTime() + HOLD_MS), booking.Id);
  return true;
}

const release = job<number>('unpaidBooking', (call, bookingId) => {
  const booking = call.findRecord(bookings, bookingId);
  const open = booking && opened(call, booking);
  if (!open || !mustStillPay(open) || !open.places.every(cancellable(open))) return;
  cancelPlaces(open, open.places);
  mailBooker(open, [words.releasedMail], '');
});

/** A method is there after any payment, and after staff have taken the booking in hand. */
function mustStillPay({ call, occurrence, booking, places }: OpenBooking): boolean {
  const { Payment, ChurchServiceId } = occurrence.event;
  if (!Payment || Payment.IsPayLaterEnabled || booking.Method !== null || !priceOf(places)) return false;
  return !!Payment.PaymentAccountId || takesOnlinePayments(call.store, ChurchServiceId);
}
