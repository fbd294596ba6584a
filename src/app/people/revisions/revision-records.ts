import type { PaginationFilter } from '@app/shared/table/table-records';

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
