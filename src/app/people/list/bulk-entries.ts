import { BulkOperationType } from '@app/core/enums/enums';
import { type Channel, channelOf } from '@app/shared/dialogs/message-channels';
import type { IconReference } from '@app/shared/icon/icon-drawing';
import { GroupsOperationType } from '../groups/groups-operation-type';
import type { BulkActionsManager } from './bulk-actions.manager';
import type { BulkFlags } from './bulk-flags';
import { MemberListType } from './member-list-type';

const { NormalMember: N, ArchivedMember: A, ParticipantMember: P, Contributor: C } = MemberListType;

/** Something that can be done with the people of a list. */
export interface BulkEntry {
  textKey: string;
  icon: IconReference;
  lists: readonly MemberListType[];
  flag: keyof BulkFlags;
  run: (bar: BulkActionsManager) => unknown;
  /** On wide windows it also stands over the list while nobody is selected, and then it concerns everybody. */
  isForEverybody?: true;
  isDanger?: true;
}

function toWriteBy(name: Channel['name'], lists: readonly MemberListType[]): BulkEntry {
  const { textKey, icon } = channelOf(name);
  return { textKey, icon, lists, flag: name, isForEverybody: true, run: (bar) => bar.openMessage(name) };
}

/** In the order of the menu. */
export const bulkEntries: readonly BulkEntry[] = [
  {
    textKey: 'common.export',
    icon: 'arrow-alt-to-bottom',
    lists: [N, A, P, C],
    flag: 'export',
    isForEverybody: true,
    run: (bar) => bar.openExport(),
  },
  {
    textKey: 'member.exportToContacts',
    icon: 'address-book',
    lists: [N, A, P],
    flag: 'exportToContacts',
    run: (bar) => bar.exportToContacts(),
  },
  toWriteBy('sms', [N, P, C]),
  toWriteBy('email', [N, P, C]),
  toWriteBy('notification', [N, P]),
  { textKey: 'map.mapPeople', icon: 'map-marked', lists: [N, A, P, C], flag: 'mapPeople', run: (bar) => bar.openMap() },
  { textKey: 'member.addFollowUp', icon: 'handshake', lists: [N], flag: 'addFollowUp', run: (bar) => bar.openFollowUp() },
  {
    textKey: 'member.addMembersToGroupPopupTitle',
    icon: 'users',
    lists: [N, P],
    flag: 'editGroup',
    run: (bar) => bar.openGroups(GroupsOperationType.AddToGroups),
  },
  {
    textKey: 'member.removeMembersfromGroup',
    icon: 'user-slash',
    lists: [N],
    flag: 'editGroup',
    run: (bar) => bar.openGroups(GroupsOperationType.RemoveFromGroups),
  },
  { textKey: 'member.bulkUpdatePopupTitle', icon: 'users', lists: [N], flag: 'bulkUpdate', run: (bar) => bar.openBulkUpdate() },
  {
    textKey: 'member.inviteUsers',
    icon: 'user-shield',
    lists: [N],
    flag: 'inviteUsers',
    run: (bar) => bar.openInvitation(false),
  },
  {
    textKey: 'member.inviteMemberAccess',
    icon: 'user-shield',
    lists: [N],
    flag: 'inviteUsers',
    run: (bar) => bar.openInvitation(true),
  },
  { textKey: 'membersPage.copyToOtherService', icon: 'copy', lists: [N], flag: 'copy', run: (bar) => bar.openCopyOrMove(true) },
  { textKey: 'membersPage.moveToOtherService', icon: 'cut', lists: [N], flag: 'move', run: (bar) => bar.openCopyOrMove(false) },
  {
    textKey: 'archived.archive',
    icon: 'arrow-alt-square-down',
    lists: [N],
    flag: 'archive',
    run: (bar) => bar.confirm(BulkOperationType.Archive),
  },
  {
    textKey: 'archived.restore',
    icon: 'undo',
    lists: [A],
    flag: 'bulkRestore',
    run: (bar) => bar.confirm(BulkOperationType.Restore),
  },
  {
    textKey: 'membersPage.removeMember',
    icon: 'user-slash',
    lists: [N, A],
    flag: 'removeFromMinistry',
    run: (bar) => bar.confirm(BulkOperationType.Remove),
  },
  {
    textKey: 'membersPage.membersBulkDeleteLable',
    icon: 'user-times',
    lists: [N, A],
    flag: 'bulkDelete',
    isDanger: true,
    run: (bar) => bar.confirm(BulkOperationType.Delete),
  },
  {
    textKey: 'membersPage.convertToPeople',
    icon: 'user',
    lists: [C],
    flag: 'addMembers',
    run: (bar) => bar.confirm(BulkOperationType.ConvertToMember),
  },
  {
    textKey: 'membersPage.convertToContacts',
    icon: 'id-card-alt',
    lists: [C],
    flag: 'addContact',
    run: (bar) => bar.confirm(BulkOperationType.ConvertToContact),
  },
];
