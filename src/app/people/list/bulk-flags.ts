import type { PermissionHolders } from '@app/core/permissions/permission-table';
import { channelOf, mayWriteBy } from '@app/shared/dialogs/message-channels';
import type { MembersGridVm } from './members-grid';

export interface BulkFlagsContext {
  permissions: PermissionHolders;
  setUp: MembersGridVm;
  isNative: boolean;
  isRootService: boolean;
  canViewAddress: boolean;
  hideExport: boolean;
  showInvitation: boolean;
  displayMapPeople: boolean;
}

/** What the user may do with the people of a list, whatever its kind. */
export function bulkFlags({ permissions, setUp, isNative, isRootService, ...list }: BulkFlagsContext) {
  const { members, groups, followUp, account, ministries, contacts } = permissions;
  const mayExport = !list.hideExport && members.export;
  return {
    bulkDelete: members.delete,
    bulkRestore: members.archive,
    editGroup: setUp.HasGroups && groups.addMembers,
    bulkUpdate: members.edit,
    archive: members.archive,
    copy: members.read && !!setUp.ChurchServicesTreeForCopy?.length,
    move: members.delete && !!setUp.ChurchServicesTreeForMove?.length,
    export: mayExport,
    addFollowUp: followUp.add,
    inviteUsers: account.add && list.showInvitation,
    removeFromMinistry: !isRootService && ministries.removeMembers,
    sms: mayWriteBy(channelOf('sms'), members),
    email: members.email,
    notification: members.notification,
    exportToContacts: isNative && mayExport,
    addMembers: members.add,
    addContact: contacts.add,
    mapPeople: list.canViewAddress && list.displayMapPeople,
  };
}

export type BulkFlags = ReturnType<typeof bulkFlags>;
