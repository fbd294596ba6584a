import { randomBytes } from 'node:crypto';
import { Constants } from '@app/core/constants/constants';
import {
  type IntegrationsVm,
  type MailChimpIntegrationDto,
  type MailChimpListsVm,
  MailChimpSyncStatus,
  MailChimpSyncType,
  masked,
  type SmsIntegrationDto,
  SmsProviderType,
} from '@app/integrations/integration-records';
import { creditOf, textCredits } from '../communication/text-credit';
import { Refusal } from '../framework/answer';
import { Call } from '../framework/call';
import { Controllers, get, may, post } from '../framework/method';
import * as is from '../framework/schema';
import { kind, Stored } from '../framework/store';
import { Text } from '../framework/text';
import { paymentAccounts } from '../giving/records';
import { groups } from '../people/records';

/** The providers are played here and need no secret, so only the masked form of one is kept. */
interface Integrations extends Stored {
  AccountId: number;
  Sms?: SmsIntegrationDto | null;
  Mail?: { maskedKey: string; choice: MailChimpIntegrationDto } | null;
  PublicApiKey?: string;
}

const integrations = kind<Integrations>('integrations');
const mayIntegrate = may(Constants.Security.Constructs.Account, Constants.Security.Permissions.Edit);
const INCOMPLETE: Text = { en: 'Please fill in all required fields.', ar: 'من فضلك املأ كل الحقول المطلوبة.' };
const PLAYED_LISTS = [
  {
    Id: 'newsletter',
    Name: 'Newsletter',
    Tags: [
      { Key: 1, Value: 'Members' },
      { Key: 2, Value: 'Volunteers' },
    ],
  },
  { Id: 'announcements', Name: 'Announcements', Tags: [] },
];

const sentSms = is.record({
  IntegrationType: is.oneOf(SmsProviderType),
  AccountSid: is.text(),
  AuthToken: is.text(),
  PhoneNumber: is.text(),
  ApiVersion: is.integer(0, 2),
} satisfies is.FieldsOf<SmsIntegrationDto>);
const sentMail = is.record({
  ApiKey: is.text(),
  ListId: is.text(),
  TagId: is.orNull(is.id),
  SyncType: is.oneOf(MailChimpSyncType),
  SelectedGroups: is.ids,
} satisfies is.FieldsOf<MailChimpIntegrationDto & { ApiKey: string }>);

export const integrationControllers: Controllers = {
  'Core/Integration': {
    GetIntegrations: get(mayIntegrate, (call): IntegrationsVm => {
      const [stored] = call.records(integrations);
      const [account] = call.records(paymentAccounts);
      return {
        GivingAccountType: account?.Type ?? null,
        GivingAccountName: account?.Name ?? null,
        PublicApiKey: stored?.PublicApiKey ?? null,
        SmsIntegrationDto: stored?.Sms ?? null,
        MailChimpApiKey: stored?.Mail?.maskedKey ?? null,
        LastSyncStatus: stored?.Mail ? MailChimpSyncStatus.Success : null,
        IsSmsIntegrationVisible: true,
        IsMailChimpIntegrationVisible: true,
      };
    }),

    SaveSmsIntegration: post(mayIntegrate, (call) => {
      const sent = call.read(sentSms);
      const HasSmsIntegration = sent.IntegrationType !== SmsProviderType.Default;
      const isTwilio = sent.IntegrationType === SmsProviderType.Twilio;
      if (HasSmsIntegration && (!sent.AccountSid || !sent.PhoneNumber || (isTwilio && !sent.AuthToken)))
        throw new Refusal(INCOMPLETE);
      const Sms = {
        ...sent,
        AuthToken: masked(sent.AuthToken),
        AccountSid: isTwilio ? sent.AccountSid : masked(sent.AccountSid),
      };
      const [credit] = call.records(textCredits);
      if (credit) call.store.save(textCredits, { ...credit, HasSmsIntegration });
      else call.store.add(textCredits, { ...creditOf(call), AccountId: call.accountId, HasSmsIntegration });
      return change(call, { Sms: HasSmsIntegration ? Sms : null });
    }),

    GetMailChimpLists: post(mayIntegrate, (call): MailChimpListsVm => {
      if (!call.read(is.text())) throw new Refusal(INCOMPLETE);
      return {
        AccountGroups: call.records(groups).map(({ Id, Name }) => ({ Key: Id, Value: Name })),
        MailChimpLists: PLAYED_LISTS,
        MailChimpIntegrationDto: call.records(integrations)[0]?.Mail?.choice ?? null,
      };
    }),

    SyncMembersToMailChimp: post(mayIntegrate, (call) => {
      const { ApiKey, ...sent } = call.read(sentMail);
      const SelectedGroups = sent.SelectedGroups.filter((id) => call.findRecord(groups, id));
      const hasPeople = sent.SyncType === MailChimpSyncType.All || SelectedGroups.length > 0;
      if (!ApiKey || !hasPeople || !PLAYED_LISTS.some(({ Id }) => Id === sent.ListId)) throw new Refusal(INCOMPLETE);
      return change(call, { Mail: { maskedKey: masked(ApiKey), choice: { ...sent, SelectedGroups } } });
    }),

    // The played mailing list keeps no copy of the people, so it is never behind.
    ReSyncMembers: post(mayIntegrate, (call) => {
      if (!call.records(integrations)[0]?.Mail) throw new Refusal(INCOMPLETE);
      return null;
    }),

    DisconnectFromMailChimp: post(mayIntegrate, (call) => change(call, { Mail: null })),

    GetAccountPublicApiKey: get(mayIntegrate, (call) => call.records(integrations)[0]?.PublicApiKey ?? null),

    CreateAccountPublicApiKey: post(mayIntegrate, (call) => {
      const PublicApiKey = randomBytes(24).toString('hex');
      change(call, { PublicApiKey });
      return PublicApiKey;
    }),
  },
};

function change(call: Call, parts: Partial<Integrations>): null {
  const [stored] = call.records(integrations);
  if (stored) call.store.save(integrations, { ...stored, ...parts });
  else call.store.add(integrations, { AccountId: call.accountId, ...parts });
  return null;
}
