import { PaymentMethodType } from '@app/core/enums/enums';
import { afterPayment, knowsPayPalPayment, smallestPart, ticketsTotal } from './booking-money';

const balance = (TotalPaid: number, Remaining: number, DonationAmount = 0) => ({ TotalPaid, Remaining, DonationAmount });

test('the first payment pays the donation, and later ones only tickets', () => {
  const first = afterPayment(balance(0, 35.3, 10.1), 25.2);
  expect(first).toEqual(balance(15.1, 10.1, 10.1));
  expect(afterPayment(first, 10.1)).toEqual(balance(25.2, 0, 10.1));
});

test.each([[balance(70, 30, 10)], [balance(0, 110, 10)], [balance(100, 0, 10)]])('the tickets of %o cost 100', (figures) =>
  expect(ticketsTotal(figures)).toBe(100),
);

test.each([
  ['the whole price, noticed', PaymentMethodType.Paypal, balance(100, 0), 100, true],
  ['a part and the donation, noticed', PaymentMethodType.Paypal, balance(20, 70, 10), 30, true],
  ['a second part, noticed', PaymentMethodType.Paypal, balance(80, 40), 40, true],
  ['a part, not noticed yet', null, balance(0, 100), 30, false],
])('a return from PayPal in another browser with %s', (_, PaymentMethodType, BookingPageInit, amount, isKnown) => {
  expect(knowsPayPalPayment({ PaymentMethodType, BookingPageInit }, amount)).toBe(isKnown);
});

test.each([
  [balance(0, 110, 10), 40],
  [balance(40, 60, 10), 30],
  [balance(80, 20, 10), 20],
])('with a minimum of 30 the smallest part of %o is %d', (figures, least) => expect(smallestPart(figures, 30)).toBe(least));
