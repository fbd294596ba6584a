import type { PaginationFilter, SortDescriptor } from '@app/shared/table/table-records';
import type { ContributionsSummary } from './contribution';
import type { ContributionMethodType } from './enums';

/** The request of the funds, batches, methods and envelopes pages. */
export interface SearchFilter extends PaginationFilter {
  SearchText: string;
  Sort?: SortDescriptor | null;
}

export interface FundDto {
  Id: number;
  Name: string;
  IsTaxDeductible: boolean;
  /** The church's own number or code of the fund. */
  Number: string;
  Type: number;
  IsDefault: boolean;
}

export interface FundsCharts {
  Data: { Name: string; Data: number[] | null }[] | null;
  Dates: string[];
}

export interface BatchDto {
  Id: number;
  Name: string;
  /** "YYYY-MM-DD". */
  Date: string;
}

export interface BatchRow {
  Number: number;
  Model: BatchDto;
  ContributionsCount: number;
  ContributionsSummary: ContributionsSummary;
}

export interface ContributionMethodDto {
  Id: number;
  Name: string;
  IsSystem: boolean;
  /** 0 for the church's own methods. */
  MethodType: ContributionMethodType | 0;
}

export interface MethodRow {
  Model: ContributionMethodDto;
}

export interface EnvelopeDto {
  MemberId: number;
  EnvelopeNumber: number;
}

export interface EnvelopeRow {
  Id: number;
  Model: EnvelopeDto;
  /** Once more at the top, where the table shows and sorts it: the service gives it in `Model` alone. */
  EnvelopeNumber: number;
  MemberFullName: string;
}
