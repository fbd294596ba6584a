import type { MembersGridVm } from '../list/members-grid';
import type { MembersSelection } from '../list/members-list.service';

export interface CopyMoveDialogData {
  membersGridVm: Pick<MembersGridVm, 'ChurchServicesTreeForCopy' | 'ChurchServicesTreeForMove'>;
  countOfFilterMembers: number;
  /** Moves otherwise. */
  isCopyToOtherService: boolean;
  /** What the list is filtered by. */
  usedFilter?: object | null;
  /** Whom it concerns; nobody named means everybody whom the list finds. */
  filter: MembersSelection;
  /** The list's own path for bulk operations. */
  actionsServiceUrl: string;
}
