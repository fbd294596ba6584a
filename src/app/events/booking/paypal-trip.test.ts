import { TestBed } from '@angular/core/testing';
import { PaymentMethodType } from '@app/core/enums/enums';
import { PayPalTrip } from './paypal-trip';

const said = (Remaining: number) => ({
  PaymentMethodType: PaymentMethodType.Paypal,
  BookingPageInit: { TotalPaid: 100 - Remaining, Remaining, DonationAmount: 0 },
});

/** Of 100, two parts of 30 and 50 are paid before the first notice arrives. */
test('several parts count once each, whenever their notices arrive', () => {
  const trip = TestBed.inject(PayPalTrip);
  trip.begin('two parts', 100);
  expect(trip.unnoticed('two parts', said(100), 30)).toBe(30);
  trip.begin('another booking', 40);
  trip.begin('two parts', 70);
  expect(trip.unnoticed('two parts', said(100), 50)).toBe(80);
  expect(trip.unnoticed('two parts', said(100), 0)).toBe(80);
  expect(trip.unnoticed('two parts', said(70), 0)).toBe(50);
  expect(trip.unnoticed('two parts', said(20), 0)).toBe(0);
});

test('whoever leaves PayPal without paying owes what the service says', () => {
  const trip = TestBed.inject(PayPalTrip);
  trip.begin('unpaid', 100);
  expect(trip.unnoticed('unpaid', said(120), 0)).toBe(0);
});

test('a return that comes twice counts once', () => {
  const trip = TestBed.inject(PayPalTrip);
  trip.begin('sent back twice', 100);
  expect(trip.unnoticed('sent back twice', said(100), 30)).toBe(30);
  expect(trip.unnoticed('sent back twice', said(100), 30)).toBe(30);
  expect(trip.unnoticed('sent back twice', said(70), 30)).toBe(0);
  expect(trip.unnoticed('sent back twice', said(70), 30)).toBe(0);
});

test('whoever presses Back at PayPal, and then forward to pay after all, has paid', () => {
  const trip = TestBed.inject(PayPalTrip);
  trip.begin('back and forth', 100);
  trip.unnoticed('back and forth', said(100), 30);
  trip.begin('back and forth', 70);
  expect(trip.unnoticed('back and forth', said(70), 0)).toBe(0);
  expect(trip.unnoticed('back and forth', said(70), 50)).toBe(50);
});
