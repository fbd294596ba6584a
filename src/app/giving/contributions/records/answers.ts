import type { KeyValue } from '@app/core/data/key-value';
import type { FieldType } from '@app/core/enums/enums';
import type { GridDataSource } from '@app/shared/table/table-records';
import type { MethodRow } from './bookkeeping';

// Totals come as texts with their currency: the screens add nothing up.

export interface ContributionsPageVm {
  FundsList: KeyValue<number, string>[];
  MethodsList: MethodRow[] | null;
  /** `Value` is the batch's number, `Description` its day. */
  BatchesList: KeyValue<number, string>[] | null;
  ShowEnvelopeColumn: boolean;
}

export interface FundLine {
  Name: string;
  Amount: number;
}

export interface ContributionRow {
  Id: number;
  Date: string;
  /** 0 when the gift is linked to nobody. */
  MemberId: number;
  MemberName: string;
  PhotoPath: string;
  IsContact: boolean;
  RecurringId: number;
  EnvelopeNumber: number | null;
  AmountWzCurrency: string;
  Funds: FundLine[] | null;
  MethodName: string;
  CheckNumber: string;
  BatchNumber: string;
  Note: string;
}

export interface ContributionsList extends GridDataSource<ContributionRow> {
  TotalAmount: string;
}

export interface NamedTotal {
  Name: string;
  Amount: string;
  NumOfContributions: number;
}

export interface FilteredSummary {
  TotalAmount: string;
  NumOfContributors: number;
  Methods: NamedTotal[];
  Funds: NamedTotal[] | null;
  FundsTotalAmount: string;
}

export interface ChartAmount {
  ContributionsAmount: number;
}

export interface ContributionCharts {
  TotalAmount: string;
  ContributionsOverTime: { Dates: string[]; DetailsViewModels: ChartAmount[] };
  NumberOfContributions: { NumberOfContributionsList: number[] };
  ContributionMethodAmountViewModel: { Methods: string[]; MethodsAmount: ChartAmount[] };
  ContributionFundAmountViewModel: { Funds: string[]; FundsAmount: ChartAmount[] };
}

export interface StatementEmailDefaults {
  DefaultStatementEmailSubject: string;
  DefaultStatementEmailTemplate: string;
}

export interface StatementTemplate {
  Template: string;
  /** `Value` is a field's name, `Description` its placeholder. */
  Fields: { FieldType: FieldType; Value: string; Description: string }[] | null;
}
