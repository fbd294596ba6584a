import { Regex } from '@app/core/constants/regex';
import { GivingPaymentMethod, PaymentSettingStatus } from '@app/core/enums/enums';
import type { MemberPaymentSettingDto } from '@app/giving/payment-methods/payment-records';
import { NO_METHOD } from '../contributions/books';
import { Refusal } from '../framework/answer';
import { Call } from '../framework/call';
import * as is from '../framework/schema';
import { Text } from '../framework/text';
import { people } from '../people/records';
import { stripeAccountOf } from './payment-account';
import { PlayedSource, secretName } from './played/sources';
import { Payer, paymentAccounts, SavedMethod, savedMethods } from './records';

/** The kind and the last digits are read from the token, not from what the page says. */
export const customerFields = { FirstName: is.text(100), LastName: is.text(100), Email: is.text(), Token: is.text() };

const NO_PAYER: Text = { en: 'Please enter your name and your e-mail address.', ar: 'من فضلك أدخل اسمك وبريدك الإلكتروني.' };

export function checkedPayer({ FirstName, LastName, Email }: Payer): Payer {
  if (!FirstName || !LastName || !Regex.emailRegex.test(Email)) throw new Refusal(NO_PAYER);
  return { FirstName, LastName, Email };
}

/** The signed-in person as a payer; empty for a visitor. */
export function ownPayer({ store, identity: { user } }: Call): Payer {
  const person = store.get(people, user?.MemberId);
  return {
    FirstName: person?.Name.FirstName ?? '',
    LastName: person?.Name.SecondName ?? '',
    Email: person?.Email || user?.Email || '',
  };
}

/** Only ever the caller's own: not even the family's or, for staff, anybody else's. */
export function ownMethods(call: Call): Readonly<SavedMethod>[] {
  const [account] = call.records(paymentAccounts);
  const memberId = call.identity.user?.MemberId;
  return call.records(savedMethods).filter(({ MemberId, AccountKey }) => MemberId === memberId && AccountKey === account?.Key);
}

export function ownMethod(call: Call, id: number): Readonly<SavedMethod> {
  const method = ownMethods(call).find(({ Id }) => Id === id);
  if (!method) throw new Refusal(NO_METHOD);
  return method;
}

export function saveMethod(call: Call, Payer: Payer, Source: PlayedSource): SavedMethod {
  return call.store.add(savedMethods, {
    ChurchServiceId: call.churchService.Id,
    AccountKey: stripeAccountOf(call).Key,
    MemberId: call.ownPerson().Id,
    ScrambledId: secretName('pm'),
    Payer,
    Source,
    AddedDate: call.today,
    Status: Source.Kind === GivingPaymentMethod.ACH ? PaymentSettingStatus.Unverified : PaymentSettingStatus.Verified,
  });
}

export function methodDto({ Id, ScrambledId, Source, AddedDate, Status }: Readonly<SavedMethod>): MemberPaymentSettingDto {
  return {
    Id,
    ScrambledId,
    GivingPaymentMethod: Source.Kind,
    LastDigits: Source.LastDigits,
    AddedDate,
    ExpDate: Source.ExpDate,
    Status,
  };
}
