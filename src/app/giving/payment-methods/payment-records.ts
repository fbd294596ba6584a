import type { ChargeStatus, GivingAccountType, GivingPaymentMethod, PaymentSettingStatus } from '@app/core/enums/enums';

/** A saved card or bank account. */
export interface MemberPaymentSettingDto {
  Id: number;
  /** How a link names the method. */
  ScrambledId: string;
  GivingPaymentMethod: GivingPaymentMethod;
  LastDigits: string;
  AddedDate: string;
  /** Empty for a bank account. */
  ExpDate: string;
  Status: PaymentSettingStatus;
}

export interface MemberPaymentsVm {
  CanAddPayment: boolean;
  CanUseAch: boolean;
  GivingAccountId: string;
  Currency: string;
  FirstName: string;
  LastName: string;
  Email: string;
  PaymentCustomers: MemberPaymentSettingDto[] | null;
}

/** The payer and the source. With a saved method only `LastDigits` is filled; with PayPal nothing is. */
export interface PaymentCustomerDto {
  FirstName: string;
  LastName: string;
  Email: string;
  GivingPaymentMethod: GivingPaymentMethod | 0 | null;
  LastDigits: string | null;
  /** The provider's token for one use; the number itself never comes here. */
  Token: string;
}

export interface CreatePaymentCustomerDto extends PaymentCustomerDto {
  ServiceIdScrambled: string | null;
}

export interface VerifyPaymentSettingDto {
  Id: number;
  FirstMicroDeposit: number | null;
  SecondMicroDeposit: number | null;
}

/** What the picker hands to its host, which puts the three fields into its charge request. */
export interface SelectedPaymentDto {
  /** 0 for a new card or bank account. */
  PaymentSettingId: number;
  SavePaymentSettings?: boolean;
  PaymentCustomer: PaymentCustomerDto;
}

export interface ChargeResultDto {
  Status: ChargeStatus;
  /** Present when the card's holder must confirm the payment. */
  PaymentIntentClientSecret: string;
  PaymentMethodId: string;
}

/** What a page that takes a payment needs to know of the church's account. */
export interface PaymentOptions {
  /** 0 when the church has no account. */
  GivingAccountType: GivingAccountType | 0;
  GivingAccountId: string;
  PaypalDomainUrl: string;
  NotifyUrl: string;
  Currency: string;
  CurrencySymbol: string;
  MemberPaymentSources: MemberPaymentSettingDto[] | null;
}

export interface PaymentTokenResult {
  tokenId: string;
  lastDigits: string;
  savePaymentSettings?: boolean;
}

export interface CardConfirmationResult {
  isSucceeded: boolean;
}

export interface AddPaymentMethodData {
  canUseAchPayment: boolean;
  givingAccountId: string;
  currency: string;
  firstName: string;
  lastName: string;
  email: string;
}

export interface AddedPaymentMethod {
  createPaymentCustomerDto: CreatePaymentCustomerDto;
  paymentCustomer: MemberPaymentSettingDto;
}

export interface VerifyAchPaymentData {
  id: number;
  lastDigits: string;
}
