/*
 * Switches on online giving for the demo church and fills it with monthly and single gifts. The
 * payment account and the settings are stored first, since the fee of a gift is worked out from
 * those settings. Members and guests are brought into one giver shape, from which a gift is built.
 * Single gifts and the turns of monthly ones are then recorded by the same function.
 */
import { GivingAccountType, GivingPaymentMethod, PeriodType } from '@app/core/enums/enums';
import { extraFee } from '@app/giving/online/giving-fee';
import { fundsOf } from '../contributions/books';
import { ageOn, daysFrom, dayText } from '../framework/days';
import { awaitNextTurn, dayOfTurn, recordOnlineGift } from '../giving/gifts';
import { accountId } from '../giving/played/sources';
import { givingSettings, Payer, paymentAccounts, recurringGivings } from '../giving/records';
import { firstSettings } from '../giving/settings';
import type { Person } from '../people/records';
import type { DemoWorld } from './demo';

const { ACH, CreditCard } = GivingPaymentMethod;
const MONTHS_GIVEN = 3;

/** The church takes cards and bank transfers for all its funds; some give once, a person and a guest every month. */
export function addOnlineGiving({ store, church, today, people }: DemoWorld): void {
  const funds = fundsOf(store, church.Id);
  const AccountKey = accountId(church.Name);
  store.add(paymentAccounts, { ChurchServiceId: church.Id, Type: GivingAccountType.Stripe, Key: AccountKey, Name: church.Name });
  const settings = store.add(givingSettings, {
    ...firstSettings(church.Id, funds),
    IsEnabled: true,
    IsAchGivingEnabled: true,
    AskToCoverFees: true,
    SenderEmail: 'office@demo.church',
  });

  const by = { store, churchService: church };
  const dayBefore = (days: number) => dayText(daysFrom(today, -days));
  // Takes the last three people who are at least 25, so the church must have that many. The filter
  // makes a new list, which is why reversing it leaves the world's own order alone.
  const [first, second, third] = people.filter((one) => ageOn(today, one.Birthdate!) >= 25).reverse();
  // `fund` is a position in the church's list of funds, not an Id. Positions 0 to 2 are used
  // below, so three funds must exist.
  const gift = (giver: Giver, Amount: number, fund: number, Method: GivingPaymentMethod, coversFee: boolean, Note = '') => ({
    ...giver,
    Shares: [{ FundId: funds[fund].Id, Amount }],
    Fee: coversFee ? extraFee(settings, Method, Amount) : 0,
    Method,
    Note,
  });

  // Two months last 62 days at most, so with starts 66 and 63 days back even the third monthly
  // turn lies before today.
  for (const [daysAgo, given] of [
    [66, gift(personOf(first), 150, 0, ACH, true)],
    [63, gift(guest('Nora', 'Quinlan'), 40, 2, CreditCard, false)],
  ] as const) {
    const StartDate = dayBefore(daysAgo);
    const giving = store.add(recurringGivings, {
      ...given,
      ...{ ChurchServiceId: church.Id, Provider: GivingAccountType.Stripe, AccountKey, SavedMethodId: null },
      ...{ PeriodType: PeriodType.Month, StartDate, LastCharge: StartDate, NextCharge: StartDate },
    });
    // Records turns 0, 1 and 2, each with the Id of the recurring giving. The call after the loop
    // gets 2, the last turn recorded.
    for (let turn = 0; turn < MONTHS_GIVEN; turn++) recordOnlineGift(by, giving, dayOfTurn(giving, turn), giving.Id);
    awaitNextTurn(by, giving, MONTHS_GIVEN - 1);
  }
  recordOnlineGift(by, gift(personOf(second), 500, 1, CreditCard, true, 'For the new roof'), dayBefore(19));
  recordOnlineGift(by, gift(guest('Victor', 'Underhill'), 25, 0, CreditCard, false), dayBefore(12));
  recordOnlineGift(by, gift(personOf(third), 75, 2, CreditCard, true, 'In memory of my mother'), dayBefore(9));
}

/**
 * Exactly one of `MemberId` and `Guest` is filled by the two functions below, while `Payer` is set
 * in both cases.
 */
interface Giver {
  MemberId: number | null;
  Guest: { Name: string; Email: string } | null;
  Payer: Payer;
}

function payer(FirstName: string, LastName: string): Payer {
  return { FirstName, LastName, Email: `${FirstName}.${LastName}@example.org`.toLowerCase() };
}

function personOf({ Id, Name }: Person): Giver {
  return { MemberId: Id, Guest: null, Payer: payer(Name.FirstName, Name.SecondName) };
}

function guest(firstName: string, lastName: string): Giver {
  const Payer = payer(firstName, lastName);
  return { MemberId: null, Guest: { Name: `${firstName} ${lastName}`, Email: Payer.Email }, Payer };
}
