import type { RoleType } from '@app/core/enums/enums';

/** A church service into which people can be copied or moved. */
export interface TargetChurchService {
  ChurchServiceId: number;
  ChurchServiceName: string;
  ParentChurchServiceName: string;
  /** The user's own role there. */
  RoleType: RoleType;
}

export interface CopyMoveDialogData {
  membersGridVm: { ChurchServicesTreeForCopy: TargetChurchService[]; ChurchServicesTreeForMove: TargetChurchService[] };
  countOfFilterMembers: number;
  /** Moves otherwise. */
  isCopyToOtherService: boolean;
  /** What the list is filtered by. */
  usedFilter?: object | null;
  /** Whom it concerns; nobody named means everybody whom the list finds. */
  filter: { SelectAll: boolean; SelectedOrExcludedIds: number[] };
  /** The list's own path for bulk operations. */
  actionsServiceUrl: string;
}
