import { Grid } from '@app/core/constants/limits';
import { BulkOperationType, FamilySearchType } from '@app/core/enums/enums';
import type { BulkFields } from '@app/shared/list-page/bulk-operation.service';
import type { PaginationFilter } from '@app/shared/table/table-records';
import { MemberListType } from './member-list-type';

/** What every list of people writes into its own filter: the page it wants, whom an operation concerns, and the operation. */
export interface MembersGridFilter extends PaginationFilter, BulkFields {}

const SHORT_PAGES = new Set([MemberListType.ParticipantMember, MemberListType.Contributor]);

export function newMembersGridFilter(memberType: MemberListType): MembersGridFilter {
  return {
    Page: 1,
    PageSize: SHORT_PAGES.has(memberType) ? Grid.defaultPageSizeGridDesktop : Grid.defaultPageSizeMembersGridDesktop,
    SelectAll: false,
    SelectedOrExcludedIds: [],
    OperationType: BulkOperationType.List,
    ExtraInfo: '',
    CommunicateWith: FamilySearchType.All,
  };
}
