import type { DateOrMonthFilter, FamilyRole, MemberReportType } from '@app/core/enums/enums';
import type { PaginationFilter, SortDescriptor } from '@app/shared/table/table-records';

/** What the reports of birthdays, anniversaries, archived and deleted people ask by; each sends the part that it needs. */
export interface MemberReportFilterDto extends PaginationFilter {
  MemberReportType?: MemberReportType;
  DateOrMonthFilter?: DateOrMonthFilter;
  /** From 1. */
  Month?: number;
  /** "YYYY-MM-DD"; both days belong to the range. */
  FromDate?: string | null;
  ToDate?: string | null;
  /** 0 for all groups. */
  GroupId?: number;
  MemberAgeFrom?: number | null;
  MemberAgeTo?: number | null;
  SearchText?: string;
  Sort?: SortDescriptor | null;
}

export interface DeletedMemberVm {
  MemberId: number;
  MemberName: string;
  PhotoUrl: string;
  Date: string;
  DeletedByName: string;
}

export interface PeopleCountItem {
  MinistryId: number;
  Ministry: string;
  PhotoPath: string | null;
  Members: number;
  Families: number;
  MembersThisMonth: number;
}

export interface AreaCountItem {
  /** 0 for the people whose address names no area. */
  Id: number;
  Name: string;
  MemberCount: number;
  MaleCount: number;
  FemaleCount: number;
  UnknownCount: number;
  ChildCount: number;
  YouthCount: number;
  OlderCount: number;
}

/** A family matches when one of its people meets all of these. */
export interface FamilyCriteria {
  AgeFrom: number | null;
  AgeTo: number | null;
  SearchText: string;
  AreaId: number | null;
}

/** A page and a page size of -1 ask for all rows. */
export interface FamilyFilterDto extends FamilyCriteria, PaginationFilter {}

export interface FamilyMemberVm {
  MemberId: number;
  MemberName: string;
  PhotoPath: string;
  FamilyRole: FamilyRole;
  Birthdate: string | null;
  MarriageDate: string | null;
}

export interface FamilyVm {
  FamilyId: number;
  PrimaryMemberViewModel: FamilyMemberVm;
  /** Without the primary person. */
  FamilyMembersList: FamilyMemberVm[] | null;
}

export interface HouseholdVm {
  /** The person whom the household is named after. */
  Id: number;
  Name: string;
  AddressPart1: string;
  /** City, state and zip code. */
  AddressPart2: string;
}
