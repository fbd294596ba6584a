import { UserStatus } from '@app/core/constants/security';
import type { PermissionHolders } from '@app/core/permissions/permission-table';
import type { CurrentUserSettings } from '@app/core/state/user-settings';
import type { MemberDashboardVm } from '@app/people';

/** Who looks at the dashboard. */
export interface Viewer {
  rights: PermissionHolders;
  settings: Pick<CurrentUserSettings, 'CurrentMembeId' | 'CurrentLoggedInUserId' | 'IsHierarchical' | 'CanDeleteUsers'>;
  /** Only in the member area: what members may do with their relatives. What is unknown follows `rights`. */
  asMember?: { mayEdit: boolean; mayDelete?: boolean; mayArchive?: boolean };
  /** Ministries are known into which a request may be accepted. */
  canAcceptToMinistry: boolean;
}

export type OfferedActions = ReturnType<typeof offeredActions>;
export type ActionName = keyof OfferedActions;

/** What the viewer may do with the person and the person's account. */
export function offeredActions(record: MemberDashboardVm, viewer: Viewer) {
  const { Id, IsArchived, IsTempDeleted, IsPendingApproval } = record.Model;
  const { rights, settings, asMember } = viewer;
  const mayArchive = !IsPendingApproval && (asMember?.mayArchive ?? rights.members.archive);
  const isRequest = IsPendingApproval && !asMember;
  return {
    edit: (asMember?.mayEdit ?? rights.members.edit) || settings.CurrentMembeId === Id,
    archive: mayArchive && !IsTempDeleted && !IsArchived,
    restoreArchived: mayArchive && !IsTempDeleted && !!IsArchived,
    restoreDeleted: mayArchive && !!IsTempDeleted,
    accept: isRequest && rights.memberAccess.accept,
    acceptToMinistry: isRequest && rights.memberAccess.accept && viewer.canAcceptToMinistry,
    decline: isRequest && rights.memberAccess.reject,
    remove: !IsPendingApproval && !!record.IsAllowedToBeRemoved,
    delete: !IsPendingApproval && !IsTempDeleted && (asMember?.mayDelete ?? rights.members.delete),
    ...accountActions(record, viewer),
  };
}

function accountActions({ Model: person, UserManagementData }: MemberDashboardVm, { rights, settings, asMember }: Viewer) {
  const isManaged = !asMember && rights.account.read && !person.IsTempDeleted && !person.IsArchived;
  const hasAccount = person.MemberShipId > 0 || person.IsUser;
  const account = isManaged && hasAccount ? UserManagementData : null;
  const isApproved = !person.IsPendingApproval;
  return {
    editRoles: !!account && settings.IsHierarchical && isApproved,
    editAccount:
      !!account &&
      (!account.IsOwnerUser || rights.accountOwner.edit) &&
      account.CanEditUser &&
      account.UserStatus !== UserStatus.RejectInvitation,
    removeAccount:
      !!account &&
      (!account.IsOwnerUser || rights.accountOwner.delete) &&
      (settings.CanDeleteUsers || account.CanDeleteUser) &&
      person.MemberShipId !== settings.CurrentLoggedInUserId &&
      isApproved,
    createAccount: isManaged && rights.account.add && !hasAccount && isApproved,
  };
}
