import type { PaginationFilter } from '@app/shared/table/table-records';
import type { DateValue } from './member-model';

export interface ChangeHomeChurchRequest {
  NewChurchId: number | null;
  MemberId: number;
  Reason: string;
  IncludeFamilyMembers: boolean;
}

export interface HomeChurchChangeItem {
  Date: DateValue;
  ChangedById: number;
  ChangedByName: string;
  FromChurch: string;
  ToChurch: string;
  Reason: string;
}

export interface HomeChurchHistoryFilterDto extends PaginationFilter {
  /** "YYYY-MM-DD". */
  StartDate: string | null;
  EndDate: string | null;
}

export interface HomeChurchHistoryLogDto extends HomeChurchChangeItem {
  Id: number;
  /** 0 when the person can't be opened. */
  MemberId: number;
  MemberName: string;
}
