import type { PaginationFilter, SortDescriptor } from '@app/shared/table/table-records';

export interface AuditLogFilterDto extends PaginationFilter {
  /** 0 or null for all users. */
  UserId: number | null;
  /** "YYYY-MM-DD". */
  StartDate: string | null;
  EndDate: string | null;
  Sort: SortDescriptor | null;
  /** Only a super administrator can ask for it. */
  IncludeAllLogs: boolean;
}

export interface AuditLogItem {
  RevisionId: number;
  RevisionDate: string;
  UserFullName: string;
  /** 0 when the user has no person to open. */
  UserMemberId: number;
  ActionName: string;
}

/** Which page of the people that one saved action touched. */
export interface RevisionMembersFilterDto extends PaginationFilter {
  RevisionId: number;
}

export interface RevisionMemberVm {
  MemberId: number;
  Name: string;
  IsDeleted: boolean;
  /** Fields of this person were changed. */
  HasMemberRevision: boolean;
}

export interface FieldChangeVm {
  /** The server's name of a system field, or the label of one of the church's own. */
  PropertyName: string;
  OldValue: string | null;
  NewValue: string | null;
}

export interface RevisionDetailsVm {
  EntityRevDetails: {
    MainFields?: FieldChangeVm[] | null;
    CustomFields?: FieldChangeVm[] | null;
  };
}
