import type { KeyValue } from '@app/core/data/key-value';
import type { BulkOperationType, FamilySearchType } from '@app/core/enums/enums';
import type { GridDataSource, SortDescriptor } from '@app/shared/table/table-records';

/** One record asks for a page, a file or a message's recipients. */
export interface PendingApprovalsFilter {
  Page: number;
  PageSize: number;
  SearchText: string;
  Sort: SortDescriptor | null;
  /** Null for all. */
  IsFlagged: boolean | null;
  IsIncludeFamilyMembers: boolean;
  SelectAll: boolean;
  OperationType: BulkOperationType;
  SelectedOrExcludedIds: (number | string)[];
  ExtraInfo: string;
  CommunicateWith: FamilySearchType;
}

export interface PendingApprovalRequestVm {
  /** The id of the person who waits. */
  Id: number;
  FullName: string;
  PhotoPath: string;
  MemberHasPhoto: boolean;
  FamilyMembersCount: number;
  IsConnected: boolean;
  IsFlagged: boolean;
  /** The person that the request is linked to, or else one who seems to be the same. */
  SuggestedMemberId: number | null;
  SuggestedMemberName: string;
  RequestDate: string;
}

export interface PendingApprovalsListVm {
  PendingApprovalRequests: GridDataSource<PendingApprovalRequestVm>;
  Ministries?: KeyValue<number, string>[];
}
