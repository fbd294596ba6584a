import { FamilyRole } from '@app/core/enums/enums';
import { ContributionMethodType } from '@app/giving/contributions/records/enums';
import { addBatch, methodOfType, recordGift } from '../contributions/books';
import { envelopes, funds, paymentMethods } from '../contributions/records';
import { ageOn, daysFrom, dayText } from '../framework/days';
import type { DemoWorld } from './demo';

const FUNDS: [name: string, number: string, isTaxDeductible: boolean][] = [
  ['General Fund', '100', true],
  ['Building Fund', '200', true],
  ['Missions', '300', true],
  ['Youth Camp Fees', '400', false],
];
const SUNDAYS = 104;
const REGULAR_GIVERS = 36;
const FIRST_ENVELOPE = 101;
const AMOUNTS = [20, 25, 40, 50, 50, 75, 100, 120, 150, 250];

/** Two years of Sundays, each in a batch of its own; the last one is still open. */
export function addContributions({ store, random, today, church, people }: DemoWorld): void {
  const ChurchServiceId = church.Id;
  const [general, ...otherFunds] = FUNDS.map(([Name, Number, IsTaxDeductible], index) =>
    store.add(funds, { ChurchServiceId, Name, Number, IsTaxDeductible, IsDefault: index === 0 }),
  );
  const check = methodOfType(store, church.Id, ContributionMethodType.Check);
  const cash = methodOfType(store, church.Id, ContributionMethodType.Cash);
  const transfer = store.add(paymentMethods, { ChurchServiceId, Name: 'Bank Transfer', MethodType: 0 });
  const givers = people
    .filter((person) => person.FamilyRole !== FamilyRole.Child && ageOn(today, person.Birthdate!) >= 21)
    .slice(0, REGULAR_GIVERS)
    .map((person, index) => ({
      MemberId: person.Id,
      EnvelopeNumber: index % 3 === 2 ? 0 : FIRST_ENVELOPE + index,
      usualAmount: random.pick(AMOUNTS),
      method: random.pick([cash, cash, check, check, transfer]),
    }));
  for (const { MemberId, EnvelopeNumber } of givers)
    if (EnvelopeNumber) store.add(envelopes, { ChurchServiceId, MemberId, EnvelopeNumber });

  for (let weeksAgo = SUNDAYS - 1; weeksAgo >= 0; weeksAgo--) {
    const Date = dayText(daysFrom(today, -today.getDay() - 7 * weeksAgo));
    const BatchId = addBatch(store, church.Id, { Date, Name: 'Sunday Offering', IsClosed: weeksAgo > 0 }).Id;
    const plate = [{ FundId: general.Id, Amount: random.integer(4000, 19000) / 100 }];
    recordGift(store, church.Id, { Date, BatchId, Lines: plate, MethodId: cash.Id, Note: 'Loose plate' });
    for (const { MemberId, EnvelopeNumber, usualAmount, method } of givers.filter(() => random.chance(0.25))) {
      const Lines = [{ FundId: general.Id, Amount: usualAmount }];
      if (random.chance(0.25)) Lines.push({ FundId: random.pick(otherFunds).Id, Amount: random.pick(AMOUNTS) });
      const CheckNo = method === check ? String(random.integer(1000, 9999)) : '';
      recordGift(store, church.Id, { Date, BatchId, Lines, MethodId: method.Id, MemberId, EnvelopeNumber, CheckNo });
    }
  }
}
