/*
 * Books families into the demo retreat, with payments and log entries. The event is first changed
 * and saved, then its occurrence is stored, and only then do the bookings refer to it. Families
 * are taken in order until half the seats are used, each with the next payment pattern.
 */
import { PaymentMethodType } from '@app/core/enums/enums';
import { logEntry } from '../booking/log';
import { addBooking } from '../booking/new-booking';
import { placesOf, priceOf } from '../booking/places';
import { fundsOf } from '../contributions/books';
import { dayOf, ensureStored } from '../events/occurrences';
import { churchEvents } from '../events/records';
import { ageOn, daysFrom, momentText } from '../framework/days';
import { addRegistrationLog, RegistrationLogStatus } from '../reports/registration-log';
import type { DemoWorld } from './demo';

const ADULT_FROM = 14;

/** How the families have paid, in turn: the method, and which share of the price. */
const PAYMENTS: [PaymentMethodType | null, number][] = [
  [PaymentMethodType.Stripe, 1],
  [PaymentMethodType.Cash, 0.5],
  [null, 0],
  [PaymentMethodType.Check, 1],
];

/** Half of the retreat is booked, by families other than those of the people who can sign in. */
export function addBookings({ store, church, people, users, today }: DemoWorld): void {
  // The retreat must already be in the store under this very name.
  const planned = store.find(churchEvents, ({ Name }) => Name === 'Weekend Retreat')!;
  const event = {
    ...planned,
    IsAnonymousBookingAllowed: true,
    Payment: { ...planned.Payment!, MinAllowedPaymentAmount: 40 },
    Donation: {
      IsAllowed: true,
      Title: 'Help another family come',
      SuggestedAmount: 0,
      SelectedFundId: fundsOf(store, church.Id)[0].Id,
    },
  };
  store.save(churchEvents, event);
  const occurrence = ensureStored(store, { event, day: dayOf(event.StartsOn) });
  // The order of the tickets matters: the first is for adults, the second for children.
  const [adult, child] = event.Payment.Tickets;
  const signingIn = Object.values(users).map((user) => user.MemberId);
  // Someone without a family counts as a family of one. The minus sign keeps such a key apart from
  // family ids: person 7 becomes -7 and is not mixed into family 7.
  const families = [...Map.groupBy(people, (person) => person.FamilyId ?? -person.Id).values()].filter(
    (family) => !family.some(({ Id, IsArchived, IsDeleted }) => signingIn.includes(Id) || IsArchived || IsDeleted),
  );

  let left = event.MaxSeats! / 2;
  for (const [turn, family] of families.entries()) {
    // A family that is too large is passed over, but the loop goes on: with 2 seats left, a family
    // of four is skipped and a couple after it still fits.
    if (family.length > left) continue;
    left -= family.length;
    const places = family.map(({ Id, Birthdate }) => ({
      MemberId: Id,
      Guest: null,
      Ticket: ageOn(today, Birthdate!) >= ADULT_FROM ? adult : child,
      FormResponseId: null,
    }));
    // The turn also counts skipped families, so the patterns may not follow each other strictly
    // among the bookings.
    const [Method, share] = PAYMENTS[turn % PAYMENTS.length];
    // Turn 0 is dated 20 days ago and turn 19 yesterday; later turns stay at yesterday, so no
    // booking lies in the future.
    const booking = addBooking(store, occurrence, places, {
      CreateDate: momentText(daysFrom(today, Math.min(turn - 20, -1))),
      CreatedById: family[0].Id,
      PaidCents: priceOf(places) * share,
      Method,
      LastDigits: Method === PaymentMethodType.Stripe ? '4242' : '',
      CheckNo: Method === PaymentMethodType.Check ? String(1040 + turn) : '',
    });
    const booked = { booking, occurrence, places: placesOf(store, booking.Id) };
    const entry = logEntry({ store, churchService: church }, booked, RegistrationLogStatus.Registered, priceOf(places));
    addRegistrationLog(store, { ...entry, ChurchServiceId: church.Id, Date: booking.CreateDate, ChangedById: family[0].Id });
  }
}
