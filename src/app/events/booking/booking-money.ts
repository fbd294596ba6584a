import { PaymentMethodType } from '@app/core/enums/enums';
import { subtractMoney, sumMoney } from '@app/core/utilities/money';
import type { BookingBalance, BookingDetailsVm, BookingPageInit } from './booking-records';

export type BookingMoney = Pick<BookingDetailsVm, 'PaymentMethodType'> & { BookingPageInit: BookingBalance };

/** What the tickets cost, cancelled ones that are paid among them. Until the first payment the balance also holds the donation. */
export function ticketsTotal({ TotalPaid, Remaining, DonationAmount }: BookingBalance): number {
  return TotalPaid || !Remaining ? sumMoney([TotalPaid, Math.max(Remaining, 0)]) : subtractMoney(Remaining, DonationAmount);
}

/** What will have been paid too much once this place, or without one the whole booking, is cancelled. */
export function paidTooMuch({ TotalPaid, BookingMembers }: BookingPageInit, placeId?: number): number {
  const staying = (BookingMembers ?? []).filter(({ SubmissionId }) => placeId && SubmissionId !== placeId);
  return Math.max(subtractMoney(TotalPaid, sumMoney(staying.map(({ SelectedTicket }) => SelectedTicket?.Price ?? 0))), 0);
}

/** The first payment pays the donation first. */
export function afterPayment({ TotalPaid, Remaining, DonationAmount }: BookingBalance, amount: number): BookingBalance {
  const forTickets = TotalPaid > 0 ? amount : subtractMoney(amount, DonationAmount);
  return { TotalPaid: sumMoney([TotalPaid, forTickets]), Remaining: subtractMoney(Remaining, amount), DonationAmount };
}

/**
 * For somebody who comes back from PayPal in another browser, what the service says holds as soon as it knows of any
 * payment: an amount shown too late is better than one that counts twice.
 */
export function knowsPayPalPayment(
  { PaymentMethodType: method, BookingPageInit: { TotalPaid, Remaining } }: BookingMoney,
  amount: number,
): boolean {
  return TotalPaid > 0 || method === PaymentMethodType.Paypal || amount > Remaining;
}

/** The lowest part payment: a first one also covers the donation. */
export function smallestPart({ TotalPaid, Remaining, DonationAmount }: BookingBalance, minimum: number): number {
  return Math.min(TotalPaid > 0 ? minimum : sumMoney([minimum, DonationAmount]), Remaining);
}
