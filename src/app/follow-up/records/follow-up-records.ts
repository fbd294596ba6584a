import type { KeyValue } from '@app/core/data/key-value';
import type { BulkOperationType, FamilySearchType } from '@app/core/enums/enums';
import type { PaginationFilter, RowId, SortDescriptor } from '@app/shared/table/table-records';

declare module '@app/shared/dialogs/modal-communication' {
  interface FeatureRecords {
    followUpAction: FollowUpActionVm;
  }
}

export type Choices = KeyValue<number, string>[];

export enum FollowUpType {
  Visit = 1,
  Phone = 2,
  Message = 3,
}

export enum FollowUpStatus {
  All = -1,
  Pending = 0,
  Done = 1,
}

export interface FollowUpDto {
  Id: number;
  MemberId: number;
  /** Local moments, "YYYY-MM-DDTHH:mm"; midnight at both ends means no time. */
  Date: string;
  StartTime: string;
  EndTime: string;
  /** A `FollowUpType`, or 0. */
  FollowTypeId: number;
  /** The responsible person. */
  FollowerId: number | null;
  ActionId: number | null;
  IsDone: boolean;
  Notes: string;
  /** Each of them gets a follow-up of their own. */
  SelectedMemberIds: number[];
}

/** A label of the church's own that a follow-up can carry. */
export interface FollowUpActionVm {
  Id: number;
  Name: string;
}

export interface FollowUpPageVm {
  Model: FollowUpDto;
  LiteMembers: Choices;
  LiteFollowers: Choices;
  FollowUpTypes: Choices;
  FollowupActions: FollowUpActionVm[];
  RecordInfoView: {
    CreatedOn: string | null;
    CreatedById: number;
    CreatedByNameFullName: string;
    LastModifiedOn: string | null;
    LastModifiedById: number;
    LastModifiedByNameFullName: string;
  } | null;
}

/** What the list can be narrowed by; 0 stands for any type, person or action. */
export interface FollowUpCriteria {
  StartDate: string | null;
  EndDate: string | null;
  SearchText: string;
  FollowUpType: number;
  FollowUpStatus: FollowUpStatus;
  Groups: number[];
  FollowerMemberId: number;
  FollowupActionId: number;
}

export interface BulkOperationDto extends PaginationFilter {
  ExtraInfo: string;
  OperationType: BulkOperationType;
  SelectAll: boolean;
  SelectedOrExcludedIds: RowId[];
  CommunicateWith: FamilySearchType;
  /** The number that the user agreed to delete. The service deletes nothing when it finds another. */
  ConfirmedCount?: number;
}

export interface FollowUpFilterDto extends FollowUpCriteria, PaginationFilter {
  IsAdvancedSearch: boolean;
  Sort: SortDescriptor;
  BulkOperationDto: BulkOperationDto;
}

export interface FollowUpFilterVm {
  FollowTypes: Choices;
  FollowupActionsList: FollowUpActionVm[];
  ResponsibleList: Choices;
  GroupsList: Choices;
}

export interface FollowUpListItem {
  Id: number;
  MemberId: number;
  MemberFullName: string;
  PhotoPath: string;
  /** The day with the start time; "T00:00" means no time. */
  Date: string;
  StartTimeString: string;
  /** 0 when there is nobody to open. */
  FollowerId: number;
  FollowerFullName: string;
  FollowTypeType: string;
  Action: string;
  Notes: string;
  IsDone: boolean;
  Status: string;
  ChurchServiceName: string;
}
