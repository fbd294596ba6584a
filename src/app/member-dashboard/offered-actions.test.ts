import type { PermissionHolders } from '@app/core/permissions/permission-table';
import { emptyMember, emptyMemberVm, type MemberModel, type UserManagementData } from '@app/people';
import { offeredActions, type Viewer } from './offered-actions';

interface Situation {
  person?: Partial<MemberModel>;
  account?: Partial<UserManagementData>;
  viewer?: Partial<Viewer>;
  /** The constructs on which the viewer has no right, or a single right that is missing. */
  without?: string[];
}

const OWN_ID = 5;
const OWN_ACCOUNT = 50;
const withAccount = { IsUser: true, MemberShipId: 70 };

function offered({ person, account, viewer, without = [] }: Situation): string {
  const has = (construct: string, right: string) => !without.includes(construct) && !without.includes(`${construct}.${right}`);
  const rightsOn = (construct: string) => new Proxy({}, { get: (_, right: string) => has(construct, right) });
  const rights = new Proxy({}, { get: (_, construct: string) => rightsOn(construct) });
  const record = {
    ...emptyMemberVm(),
    Model: { ...emptyMember(), Id: 7, ...person },
    IsAllowedToBeRemoved: true,
    UserManagementData: { IsOwnerUser: false, CanEditUser: true, CanDeleteUser: true, UserStatus: 1, ...account },
  };
  const settings = { CurrentMembeId: OWN_ID, CurrentLoggedInUserId: OWN_ACCOUNT, IsHierarchical: true, CanDeleteUsers: false };
  const actions = offeredActions(record, {
    rights: rights as PermissionHolders,
    settings,
    canAcceptToMinistry: false,
    ...viewer,
  });
  return Object.entries(actions)
    .flatMap(([name, isOffered]) => (isOffered ? name : []))
    .join(' ');
}

it.each<[string, Situation, string]>([
  ['without an account', {}, 'edit archive remove delete createAccount'],
  ['without an account, whose viewer only reads accounts', { without: ['account.add'] }, 'edit archive remove delete'],
  ['with an account', { person: withAccount }, 'edit archive remove delete editRoles editAccount removeAccount'],
  ['archived', { person: { ...withAccount, IsArchived: true } }, 'edit restoreArchived remove delete'],
  ['deleted', { person: { IsTempDeleted: true, IsArchived: true } }, 'edit restoreDeleted remove'],
  ['waiting', { person: { ...withAccount, IsPendingApproval: true } }, 'edit accept decline editAccount'],
  [
    'waiting, ministries known',
    { person: { IsPendingApproval: true }, viewer: { canAcceptToMinistry: true } },
    'edit accept acceptToMinistry decline',
  ],
  [
    'the viewer, who has no right on people',
    { person: { Id: OWN_ID, MemberShipId: OWN_ACCOUNT }, without: ['members'] },
    'edit remove editRoles editAccount',
  ],
  ['the viewer, who may change nobody', { person: { Id: OWN_ID }, without: ['members', 'myProfile', 'account'] }, 'edit remove'],
  [
    'the owner',
    { person: withAccount, account: { IsOwnerUser: true }, without: ['members', 'accountOwner'] },
    'remove editRoles',
  ],
  [
    'who rejected the invitation',
    { person: withAccount, account: { UserStatus: 3 }, without: ['members'] },
    'remove editRoles removeAccount',
  ],
  ['waiting, in the member area', { person: { IsPendingApproval: true }, viewer: { asMember: { mayEdit: false } } }, ''],
  ['in the member area', { viewer: { asMember: { mayEdit: true, mayDelete: false, mayArchive: true } } }, 'edit archive remove'],
])('a person %s', (_, situation, expected) => expect(offered(situation)).toBe(expected));
