import { GivingAccountType, GivingPaymentMethod, PaymentSettingStatus, PeriodType } from '@app/core/enums/enums';
import type { GivingSettingsDto } from '@app/giving/online/giving-records';
import { holdsMoney } from '../admin/held-money';
import { recurringGivingKinds } from '../contributions/neighbours';
import type { Guest } from '../contributions/records';
import { personFields } from '../framework/person-fields';
import { kind, Stored } from '../framework/store';
import type { PlayedSource } from './played/sources';

/** A church service's account at a payment provider; it has one at most. */
export interface PaymentAccount extends Stored {
  ChurchServiceId: number;
  Type: GivingAccountType;
  /** Stripe's id of the account, or PayPal's business address. */
  Key: string;
  Name: string;
}

export const paymentAccounts = kind<PaymentAccount>('paymentAccount');

/** A user has left for the provider's page to connect an account. The code is there once they have agreed. */
export interface BegunConnection extends Stored {
  ChurchServiceId: number;
  UserId: number;
  Ticket: string;
  Code: string;
  AccountName: string;
  Until: number;
}

export const begunConnections = kind<BegunConnection>('begunConnection');

export interface GivingSettings extends Stored, Omit<GivingSettingsDto, 'Funds'> {
  ChurchServiceId: number;
  FundIds: number[];
  DefaultFundId: number | null;
}

export const givingSettings = kind<GivingSettings>('givingSettings');

export interface Payer {
  FirstName: string;
  LastName: string;
  Email: string;
}

export interface SavedMethod extends Stored {
  ChurchServiceId: number;
  /** The provider's account that keeps the method; under another it is of no use. */
  AccountKey: string;
  MemberId: number;
  ScrambledId: string;
  Payer: Payer;
  Source: PlayedSource;
  AddedDate: string;
  Status: PaymentSettingStatus;
}

export const savedMethods = kind<SavedMethod>('savedPaymentMethod');
personFields(savedMethods, { MemberId: 'remove' });

/** Money that a provider has taken. */
export interface Payment {
  Cents: number;
  Provider: GivingAccountType;
  AccountKey: string;
  /** Null for PayPal. */
  Method: GivingPaymentMethod | null;
  Source: PlayedSource | null;
  SavedMethodId: number | null;
  Payer: Payer;
}

export interface FundShare {
  FundId: number;
  Amount: number;
}

export interface RecurringGiving extends Stored, Pick<Payment, 'Provider' | 'AccountKey' | 'Method' | 'SavedMethodId'> {
  ChurchServiceId: number;
  MemberId: number | null;
  Guest: Guest | null;
  /** Where the receipts go. */
  Payer: Payer;
  Shares: FundShare[];
  /** What the giver adds for the provider. */
  Fee: number;
  Note: string;
  PeriodType: PeriodType;
  StartDate: string;
  LastCharge: string;
  NextCharge: string;
}

export const recurringGivings = kind<RecurringGiving>('recurringGiving');
holdsMoney((store, id) => !!store.find(recurringGivings, ({ ChurchServiceId }) => ChurchServiceId === id));
// Nobody would be left who can cancel it.
personFields(recurringGivings, { MemberId: 'remove' });
recurringGivingKinds.push(recurringGivings);

/** What a giver paid on top of a gift, for the provider. */
export const coveredFees = kind<Stored & { ChurchServiceId: number; GiftId: number; Fee: number }>('coveredFee');
