import { ContributionSearchType } from '@app/core/enums/enums';
import type { PaginationFilter, SortDescriptor } from '@app/shared/table/table-records';
import type { ContributorItem } from './contribution';
import { ContributionsEmailFilter, ContributionsExportType } from './enums';

/** The one filter of the list, its summary, charts, contributors, export, statements and labels. */
export interface ContributionsFilterDto extends PaginationFilter {
  SearchText: string;
  Batches: number[];
  Methods: number[];
  Funds: number[];
  /** The first and last day, "YYYY-MM-DD"; null leaves that end open. */
  From: string | null;
  To: string | null;
  Sort: SortDescriptor | null;
  GroupByOption: ContributionsExportType;
  /** The ids of `selectedMembers`. */
  Members: number[];
  selectedMembers: ContributorItem[];
  Email: ContributionsEmailFilter;
  Groups: number[];
  MinAmount: number | null;
  MaxAmount: number | null;
  SearchType: ContributionSearchType;
  /** Statements: the one person that it is for, or 0 for every giver. */
  MemberId?: number;
  IncludeFamilyMembers?: boolean;
  EmailSubject?: string;
  EmailBody?: string;
  /** Print options, as the JSON text of `{ data }`. */
  ExtraInfo?: string;
  /** Whether the statement e-mail's dialog offers the family switch. */
  showToggleIncludeFamilyMembers?: boolean;
}

/** A filter that lets every gift through. */
export function openFilter(): ContributionsFilterDto {
  return {
    Page: 0,
    PageSize: 0,
    SearchText: '',
    Batches: [],
    Methods: [],
    Funds: [],
    From: null,
    To: null,
    Sort: null,
    GroupByOption: ContributionsExportType.ExportAll,
    Members: [],
    selectedMembers: [],
    Email: ContributionsEmailFilter.All,
    Groups: [],
    MinAmount: null,
    MaxAmount: null,
    SearchType: ContributionSearchType.All,
  };
}

/** The filter of one person's payments and recurring givings. */
export interface MemberGivingFilterDto extends PaginationFilter {
  MemberId: number;
  /** "YYYY-MM-DD". */
  StartDate: string | null;
  EndDate: string | null;
  IncludeFamilyMembers: boolean;
  Sort: SortDescriptor | null;
}

/** The filter of the online payments and of all recurring givings. */
export interface OnlineGivingFilter extends PaginationFilter {
  SearchText: string;
  SearchType: ContributionSearchType;
  Sort?: SortDescriptor | null;
}
