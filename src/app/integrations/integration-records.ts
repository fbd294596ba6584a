import type { KeyValue } from '@app/core/data/key-value';
import type { GivingAccountType } from '@app/core/enums/enums';

export enum SmsProviderType {
  Default = 0,
  Infobip = 1,
  Twilio = 2,
  Eazismspro = 4,
  BulkSmsNG = 5,
}

export enum MailChimpSyncStatus {
  InProgress = 1,
  Success = 2,
  Failed = 3,
}

export enum MailChimpSyncType {
  All = 1,
  Groups = 2,
}

export interface SmsIntegrationDto {
  IntegrationType: SmsProviderType;
  AccountSid: string;
  AuthToken: string;
  PhoneNumber: string;
  ApiVersion: number;
}

export interface MailChimpIntegrationDto {
  ListId: string;
  TagId: number | null;
  SyncType: MailChimpSyncType | null;
  SelectedGroups: number[];
}

export interface MailChimpListsVm {
  AccountGroups: KeyValue<number, string>[];
  MailChimpLists: { Id: string | null; Name: string; Tags: KeyValue<number, string>[] }[];
  MailChimpIntegrationDto: MailChimpIntegrationDto | null;
}

export interface IntegrationsVm {
  GivingAccountType: GivingAccountType | null;
  GivingAccountName: string | null;
  PublicApiKey: string | null;
  SmsIntegrationDto: SmsIntegrationDto | null;
  IsSmsIntegrationVisible: boolean;
  MailChimpApiKey: string | null;
  LastSyncStatus: MailChimpSyncStatus | null;
  IsMailChimpIntegrationVisible: boolean;
}

/** What a text provider calls the value that names the account. */
export function accountLabelKey(provider: SmsProviderType): string {
  if (provider === SmsProviderType.Twilio) return 'integration.accountSId';
  return provider === SmsProviderType.BulkSmsNG ? 'integration.apiToken' : 'integration.apiKey';
}

/** Leaves the last four characters; masking a masked secret changes nothing. */
export function masked(secret: string): string {
  return secret && `••••••••${secret.slice(-4)}`;
}
