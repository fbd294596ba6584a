/*
 * Describes what the confession reports send and receive: a filter and rows for members by their
 * confessions, a filter for the confession rate, and rows for people who are late. Apart from the
 * enum, these are types that vanish at run time.
 */
import type { PaginationFilter } from '@app/shared/table/table-records';

export interface MemberConfessionFilterDto extends PaginationFilter {
  /** The period that `ConfessedTimesInPeriod` counts in. */
  StartDate: string | null | undefined;
  EndDate: string | null | undefined;
  /** Days. */
  DidNotConfessSince: number | null;
  ConfessedTimesInPeriod: number | null;
  SearchFilter: string;
}

export interface MemberConfessionRow {
  Id: number;
  NameFullName: string;
  Photopath: string;
  Email: string;
  Mobile: string | null;
  Birthdate: string | null;
  SpiritualInfoConfessionLastDate: string | null;
}

/** Its numbers are not those of `FrequencyType`. */
export enum ConfessionRatePeriod {
  Yearly = 1,
  Monthly = 2,
}

export interface ConfessionRateFilter {
  year: number;
  newConfessionRateFilter: ConfessionRatePeriod;
}

/**
 * Both dates are plain strings here, unlike the nullable last date in MemberConfessionRow.
 */
export type LateConfessionMemberDto = {
  Id: number;
  MemberName: string;
  PhotoPath: string;
  Mobile: string | null;
  Email: string;
  LastConfessionDate: string;
  NextConfessionDate: string;
  /** Days. */
  LatePeriod: number;
};
