import type { KeyValue } from '@app/core/data/key-value';
import type {
  ContributionSearchType,
  ContributionStatus,
  GivingAccountType,
  GivingPaymentMethod,
  PeriodType,
} from '@app/core/enums/enums';
import type { GridDataSource, PaginationFilter, SortDescriptor } from '@app/shared/table/table-records';
import type { ChargeResultDto, PaymentOptions, SelectedPaymentDto } from '../payment-methods/payment-records';

/** Percentages hold the rate itself: 1.5 is 1.5 %. */
export interface FeeRules {
  AskToCoverFees: boolean;
  GivingPercentageFee: number;
  GivingFeeAmount: number;
  GivingAchPercentageFee: number;
}

interface GivingOffer extends FeeRules {
  IsCoverFeesCheckedByDefault: boolean;
  IsAchGivingEnabled: boolean;
  /** HTML. */
  ThanksMsg: string;
}

export interface GivingPageDto extends PaymentOptions, GivingOffer {
  /** The first is the default. */
  Funds: KeyValue<number, string>[] | null;
  CurrentUserFirstName: string;
  CurrentUserLastName: string;
  CurrentUserEmail: string;
  ServiceName: string;
  ServicePhotoPath: string;
}

export interface ChargeAccountDto extends SelectedPaymentDto {
  /** From the fund's id to its amount, without the fee. */
  FundAmounts: KeyValue<number, number>[];
  Comments: string;
  ScrambledServiceId: string | null;
  IsUserAgreeToCoverFees: boolean;
  /** The total that the page showed. */
  Amount: number;
  PeriodType: PeriodType;
}

export interface ChargeAccountResult {
  StripeResponse: ChargeResultDto | null;
  /** The reference of the gift that waits for PayPal's notice. */
  PaymentExtraInfo: string;
}

export interface GivingFundOption {
  /** Not every service sends it. */
  Id?: number;
  Name: string;
  IsAvailableForGiving: boolean;
  IsDefaultForGiving: boolean;
}

export interface GivingSettingsDto extends GivingOffer {
  IsEnabled: boolean;
  Funds: GivingFundOption[] | null;
  SenderEmail: string;
  /** HTML, with variables in square brackets. */
  EmailTemplate: string;
}

export interface OnlineGivingSettingsDto {
  /** Stripe: the account's name. PayPal: its e-mail address. */
  ConnectedAccountId: string | null;
  ConnectedAccountType: GivingAccountType | null;
  IsAchSupported: boolean;
  EmailAvailableVariables: string[];
  Model: GivingSettingsDto;
}

/** Who gave. Without a `MemberId` the giver isn't linked to anybody. */
export interface GiverFields {
  MemberId: number | null;
  MemberName: string;
  PhotoPath: string;
  IsContact: boolean;
}

export interface OnlineGivingPaymentDto extends GiverFields {
  Id: number;
  Date: string;
  Amount: number;
  AmountWzCurrency: string;
  GrossWzCurrency: string;
  FeeWzCurrency: string;
  IsRecurring: boolean;
  RecurringId: number;
  Funds: { Name: string; Amount: number }[];
  /** Off for a contribution that staff entered, which has a `MethodName`. */
  IsOnlineGiving: boolean;
  MethodName: string;
  Status: ContributionStatus | null;
  /** Anything but a card or a bank account stands for PayPal. */
  GivingPaymentMethod: GivingPaymentMethod | 0 | null;
  BatchId: number | null;
  BatchNumber: number | string | null;
  Note: string;
}

export interface RecurringGivingDto extends GiverFields {
  Id: number;
  StartDate: string;
  PeriodType: PeriodType;
  LastCharge: string;
  /** None while nothing is charged, as for a giver who was deleted. */
  NextCharge: string | null;
  Amount: number;
  PaymentType: GivingAccountType;
}

export interface UpdateRecurringGivingDto {
  RecurringGivingId: number;
  Amount: number;
}

/** A recurring giving, and all its payments with it, was linked to a person. */
export interface GivingConvertedEvent {
  memberId: number;
  memberName: string;
  memberPhotoPath: string;
  recurringId: number;
}

export interface OnlineGivingsFilter extends PaginationFilter {
  SearchText: string;
  SearchType: ContributionSearchType;
  Sort: SortDescriptor | null;
}

export interface OnlinePaymentsVm extends GridDataSource<OnlineGivingPaymentDto> {
  IsPaymentProviderConfigured: boolean;
}
