import type { GridDataSource } from '@app/shared/table/table-records';
import type { MemberRow, MembersGridColumn, MembersGridVm } from './members-grid';
import type { MembersGridFilter } from './members-grid-filter';

export const DEFAULT_NAME_FIELD = 'FullName';

/** What a people list knows and shows. */
export class MembersListModel {
  dataSource?: GridDataSource<MemberRow>;
  membersGridVm?: MembersGridVm;
  flags = { canEdit: false, canDelete: false, canRemove: false };
  hasManagePermission = false;
  /** Rows can be selected as soon as something can be done with them. */
  allowBulkSelection = false;
  extraColumns: MembersGridColumn[] = [];
  fullNameFieldKey = DEFAULT_NAME_FIELD;

  constructor(
    readonly filter: MembersGridFilter,
    readonly deleteBtnKey: string,
    readonly isChurch: boolean,
  ) {}

  get selectedMembersCount(): number {
    const { SelectAll, SelectedOrExcludedIds } = this.filter;
    return SelectAll ? (this.dataSource?.Total ?? 0) - SelectedOrExcludedIds.length : SelectedOrExcludedIds.length;
  }
}
