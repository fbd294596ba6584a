import { GivingAccountType, PaymentMethodType } from '@app/core/enums/enums';
import { fromCents, toCents } from '@app/core/utilities/money';
import type { ChargeBookingRequest } from '@app/events/records/member-event.service';
import type { PaidAmountRequest } from '@app/events/records/schedule.service';
import { ContributionMethodType } from '@app/giving/contributions/records/enums';
import { fundsOf, methodOfType, PAYPAL_METHOD, recordGift } from '../contributions/books';
import { moneyText } from '../contributions/money-text';
import { type Gift, gifts } from '../contributions/records';
import { Success } from '../framework/answer';
import { Call } from '../framework/call';
import * as is from '../framework/schema';
import { paymentFields, paymentPurpose } from '../giving/payments';
import { Payment } from '../giving/records';
import { sendReceipt } from './confirmation';
import { log } from './log';
import { balanceOf, guestAt, leadOf, peopleOf, priceOf } from './places';
import { bookings } from './records';
import { bookingByLink, OpenBooking, opened, seesPlace, staffBooks } from './scope';
import { refuse, words } from './words';

const ONLINE = [PaymentMethodType.Stripe, PaymentMethodType.Paypal];

const sentCharge = is.record({ ScrambledBookingId: is.key, PaymentAmount: is.amount, ...paymentFields } satisfies is.FieldsOf<
  ChargeBookingRequest,
  'BookingId'
>);
const sentAmount = is.record({
  BookingId: is.id,
  Amount: is.amount,
  PaymentMethod: is.oneOf(PaymentMethodType, PaymentMethodType.Cash),
  CheckNo: is.text(50),
  PaidBefore: is.orNull(is.amount),
} satisfies is.FieldsOf<PaidAmountRequest>);

/** The first payment pays the donation first. The amount is checked again here: the balance may have changed while it waited. */
export const bookingPayment = paymentPurpose<{ BookingId: number }>('booking', (call, { BookingId }, payment) => {
  const open = opened(call, call.record(bookings, BookingId, words.notFound));
  const { booking, places } = open;
  checkPayable(open, payment.Cents);
  const { donationDue } = balanceOf(booking, places);
  if (donationDue && !booking.IsDonationRecorded)
    recordDonation(open, payment.Payer, { GivingPaymentMethod: payment.Method ?? PAYPAL_METHOD });
  const PaidCents = booking.PaidCents + payment.Cents - donationDue;
  log(open, 'PaymentUpdated', PaidCents);
  call.store.save(bookings, {
    ...booking,
    PaidCents,
    IsDonationPaid: true,
    IsDonationRecorded: booking.IsDonationRecorded || donationDue > 0,
    Method: payment.Provider === GivingAccountType.Paypal ? PaymentMethodType.Paypal : PaymentMethodType.Stripe,
    LastDigits: payment.Source?.LastDigits ?? '',
    CheckNo: '',
  });
  sendReceipt(open, payment.Cents);
});

export function chargeBooking(call: Call) {
  const sent = call.read(sentCharge);
  const open = bookingByLink(call, sent.ScrambledBookingId);
  const cents = toCents(sent.PaymentAmount);
  checkPayable(open, cents);
  return bookingPayment.charge(open.call, cents, sent, { BookingId: open.booking.Id });
}

/** What staff enter is the whole sum paid for the tickets; with any of it the donation counts as paid. */
export function changePaidAmount(call: Call): Success {
  const sent = call.read(sentAmount);
  const open = opened(call, call.record(bookings, sent.BookingId, words.notFound));
  const { booking, places, occurrence } = open;
  const people = peopleOf(call.store, booking.Id);
  if (!people.some((place) => seesPlace(call, place)) || !staffBooks(call, occurrence.event)) refuse('notFound');
  if (sent.PaidBefore !== null && toCents(sent.PaidBefore) !== booking.PaidCents) refuse('paidMeanwhile');
  const [PaidCents, { total }] = [toCents(sent.Amount), balanceOf(booking, places)];
  if (PaidCents > total) refuseAmount(call, 0, total);
  const keepsMethod = ONLINE.some((online) => online === booking.Method || online === sent.PaymentMethod);
  const Method = keepsMethod ? (booking.Method ?? PaymentMethodType.Cash) : sent.PaymentMethod;
  const CheckNo = Method === PaymentMethodType.Check ? sent.CheckNo : '';
  // Who gives back the price of cancelled places keeps the donation.
  const IsDonationPaid = priceOf(places) ? PaidCents > 0 : booking.IsDonationPaid;
  let { IsDonationRecorded, DeskGiftId } = booking;
  if (places.length && IsDonationPaid && booking.DonationCents && !IsDonationRecorded) {
    const type = Method === PaymentMethodType.Check ? ContributionMethodType.Check : ContributionMethodType.Cash;
    const MethodId = methodOfType(call.store, booking.ChurchServiceId, type).Id;
    DeskGiftId = recordDonation(open, guestAt(leadOf(booking, places)), { MethodId, CheckNo }).Id;
    IsDonationRecorded = true;
  } else if (!IsDonationPaid && DeskGiftId) {
    // It was entered by mistake.
    if (call.store.get(gifts, DeskGiftId)) call.store.remove(gifts, DeskGiftId);
    [IsDonationRecorded, DeskGiftId] = [false, undefined];
  }
  call.store.save(bookings, { ...booking, PaidCents, IsDonationPaid, IsDonationRecorded, DeskGiftId, Method, CheckNo });
  log(open, 'PaymentUpdated', PaidCents, people);
  return new Success(fromCents(Math.max(priceOf(places), PaidCents)), { message: words.amountSaved });
}

function checkPayable({ call, occurrence, booking, places }: OpenBooking, cents: number): void {
  const { due, donationDue } = balanceOf(booking, places);
  if (!places.length) refuse('released');
  if (!due) refuse('nothingOwed');
  const smallestPart = toCents(occurrence.event.Payment?.MinAllowedPaymentAmount);
  const least = smallestPart ? Math.min(smallestPart + donationDue, due) : due;
  if (cents < least || cents > due) refuseAmount(call, least, due);
}

function refuseAmount({ churchService }: Call, ...bounds: [number, number]): never {
  const [least, most] = bounds.map((cents) => moneyText(fromCents(cents), churchService));
  return refuse('badAmount', { least, most });
}

function recordDonation(
  { call, occurrence: { event }, booking, places }: OpenBooking,
  payer: Pick<Payment['Payer'], 'FirstName' | 'LastName' | 'Email'>,
  paid: Partial<Gift>,
): Gift {
  const funds = fundsOf(call.store, booking.ChurchServiceId);
  const fund =
    funds.find(({ Id }) => Id === event.Donation?.SelectedFundId) ?? funds.find(({ IsDefault }) => IsDefault) ?? funds[0];
  const { MemberId } = leadOf(booking, places);
  const guest = { Name: `${payer.FirstName} ${payer.LastName}`.trim(), Email: payer.Email };
  return recordGift(call.store, booking.ChurchServiceId, {
    Date: call.today,
    Lines: [{ FundId: fund.Id, Amount: fromCents(booking.DonationCents) }],
    MemberId,
    Guest: MemberId ? null : guest,
    Note: event.Name,
    ...paid,
  });
}
