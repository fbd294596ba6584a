import { GivingAccountType } from '@app/core/enums/enums';
import { fundsOf } from '../contributions/books';
import { givingSettings, paymentAccounts } from '../giving/records';
import { firstSettings } from '../giving/settings';
import type { DemoWorld } from './demo';

/** The church takes cards and bank transfers for all its funds. */
export function addOnlineGiving({ store, church }: DemoWorld): void {
  store.add(paymentAccounts, { ChurchServiceId: church.Id, Type: GivingAccountType.Stripe, Key: 'acct_demo', Name: church.Name });
  store.add(givingSettings, {
    ...firstSettings(church.Id, fundsOf(store, church.Id), (text) => text.en),
    IsEnabled: true,
    IsAchGivingEnabled: true,
    AskToCoverFees: true,
    SenderEmail: 'office@demo.church',
  });
}
