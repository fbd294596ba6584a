import { Constants } from '@app/core/constants/constants';
import { GivingAccountType } from '@app/core/enums/enums';
import { currencyOf as currencyOfChurch } from '../admin/currencies';
import { isOffered } from '../admin/features';
import { Refusal } from '../framework/answer';
import type { Call } from '../framework/call';
import { Store } from '../framework/store';
import { Text } from '../framework/text';
import { givingSettings, PaymentAccount, paymentAccounts } from './records';

export const NO_ACCOUNT: Text = {
  en: 'This church does not take this kind of payment online.',
  ar: 'هذه الكنيسة لا تقبل هذا النوع من الدفع الإلكتروني.',
};

export function paymentAccountOf(store: Store, churchServiceId: number): Readonly<PaymentAccount> | undefined {
  return store.find(paymentAccounts, ({ ChurchServiceId }) => ChurchServiceId === churchServiceId);
}

/** Refuses when the church service takes no cards. */
export function stripeAccountOf(call: Call): Readonly<PaymentAccount> {
  const [account] = call.records(paymentAccounts);
  if (account?.Type !== GivingAccountType.Stripe) throw new Refusal(NO_ACCOUNT);
  return account;
}

export function currencyOf(call: Call): string {
  return currencyOfChurch(call.churchService);
}

/** Bank transfers are for accounts in the United States. */
export function isAchSupported(call: Call): boolean {
  return call.records(paymentAccounts)[0]?.Type === GivingAccountType.Stripe && currencyOf(call) === 'USD';
}

export function takesGifts(store: Store, churchServiceId: number): boolean {
  const settings = store.find(givingSettings, ({ ChurchServiceId }) => ChurchServiceId === churchServiceId);
  if (!settings?.IsEnabled || !paymentAccountOf(store, churchServiceId)) return false;
  return isOffered(store, churchServiceId, Constants.Security.Constructs.Contributions);
}
