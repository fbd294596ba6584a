import type { KeyValue } from '@app/core/data/key-value';
import type { GivingPaymentMethod } from '@app/core/enums/enums';
import type { MethodRow } from './bookkeeping';

/** The least that a fund line of a typed gift may hold. */
export const SMALLEST_AMOUNT = 0.1;

export interface ContributionFundDto {
  Amount: number;
  FundId: number;
}

/** One gift. */
export interface ContributionDto {
  Id: number;
  BatchId: number;
  /** "YYYY-MM-DD". */
  Date: string;
  ContributionFunds: ContributionFundDto[];
  IsAnonymous: boolean;
  /** Null for an anonymous gift, a guest's, and one that is entered by envelope number. */
  MemberId: number | null;
  Note: string | null;
  PaymentMethodId: number;
  IsOnlineGiving: boolean;
  /** 0 when the giver was not entered by number. */
  EnvelopeNumber: number;
  CheckNo: string;
  GivingPaymentMethod: GivingPaymentMethod | null;
}

/** The running totals of a batch. */
export interface ContributionsSummary {
  TotalEntries: number;
  /** Written with its currency. */
  TotalAmount: string;
}

export interface ContributorItem {
  /** A person's or contact's id; the entry form also keeps a typed envelope number here. */
  MemberId: number | string;
  MemberDisplayName: string;
  MemberFullName: string;
  MemberPhoto: string | null;
  IsContact?: boolean;
}

/** Where the entry of gifts starts. */
export interface ContributionVm {
  Model: ContributionDto;
  Lists: { MethodsList: MethodRow[]; FundsList: KeyValue<number, string>[]; BatchesList: KeyValue<number, string>[] };
  ContributionsSummary: ContributionsSummary;
  CanAddNewBatch: boolean;
}

export interface EditedContribution {
  Model: ContributionDto;
  Contributor: ContributorItem | null;
}

/** Names the giving whose guest becomes, or is linked to, a person. */
export interface ContributionMemberDto {
  Id: number;
  IsRecurringGiving: boolean;
  MemberId?: number;
}
