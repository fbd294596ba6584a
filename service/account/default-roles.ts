import { Constants } from '@app/core/constants/constants';
import { RoleType } from '@app/core/enums/enums';
import { Store } from '../framework/store';
import { Role, roles } from './records';
import { defaultRoleNames } from './role-names';

const { Constructs, DefaultRoles, Permissions: may } = Constants.Security;

const everything = [may.Read, may.Add, may.Edit, may.Delete];

/** Every permission that a role can hold, by construct. */
export const permissionMatrix: Readonly<Record<string, readonly string[]>> = {
  [Constructs.Members]: [
    ...everything,
    may.Merge,
    may.Import,
    may.SMS,
    may.Email,
    may.Notification,
    may.Archive,
    may.Letter,
    may.Export,
    may.Reports,
    may.AdvancedSearch,
    may.communicateWzParents,
    may.communicateWzChildren,
  ],
  [Constructs.contacts]: everything,
  [Constructs.MemberNotes]: everything,
  [Constructs.Groups]: everything,
  [Constructs.Ministry]: [...everything, may.AddMembers, may.RemoveMembers],
  [Constructs.ScheduleDates]: [
    ...everything,
    may.ViewAttendance,
    may.CheckIn,
    may.Booking,
    may.cancelBooking,
    may.Reports,
    may.volunteers,
  ],
  [Constructs.Calendar]: everything,
  [Constructs.FollowUp]: [may.readMine, may.readCreatedByMe, ...everything, may.editActions],
  // Whoever reads all answers also builds and deletes forms.
  [Constructs.Forms]: [may.Read, may.groupLeaderView],
  [Constructs.Contributions]: [...everything, may.OnlineGiving, may.Envelopes],
  [Constructs.Confessions]: everything,
  // Nothing asks for further permissions on these two, and a box that does nothing would promise protection.
  [Constructs.ConfessionsNotes]: [may.Read, may.Add],
  [Constructs.SpritualExercises]: [may.Read],
  [Constructs.WaitingList]: everything,
  [Constructs.MemberAccess]: [may.Read, may.Link, may.Accept, may.Reject],
  [Constructs.Posts]: everything,
  // The right to edit covers creating and deleting.
  [Constructs.Election]: [may.Read, may.Edit, may.Refuse],
  [Constructs.Account]: everything,
  [Constructs.AccountOwner]: everything,
  [Constructs.MyProfile]: [may.Read, may.Edit, may.myGiving],
};

const withoutOwnership = { ...permissionMatrix, [Constructs.AccountOwner]: [] };

const ofGroupLeader: Record<string, readonly string[]> = {
  [Constructs.Members]: [may.Read, may.Add, may.Edit, may.SMS, may.Email, may.Notification, may.Export, may.AdvancedSearch],
  [Constructs.MemberNotes]: [may.Read, may.Add],
  [Constructs.Groups]: [may.Read],
  [Constructs.ScheduleDates]: [may.Read, may.ViewAttendance, may.CheckIn, may.Booking],
  [Constructs.Calendar]: [may.Read],
  [Constructs.FollowUp]: [may.readMine, may.readCreatedByMe, may.Add, may.Edit],
  [Constructs.Forms]: [may.groupLeaderView],
  [Constructs.MyProfile]: permissionMatrix[Constructs.MyProfile],
};

type RoleParts = Pick<Role, 'Name' | 'Slug' | 'RoleType' | 'CoversSubServices'> & {
  may: Readonly<Record<string, readonly string[]>>;
};

const defaults = {
  owner: {
    Name: defaultRoleNames[DefaultRoles.Owner].en,
    Slug: DefaultRoles.Owner,
    RoleType: RoleType.SystemRole,
    CoversSubServices: true,
    may: permissionMatrix,
  },
  administrator: {
    Name: defaultRoleNames[DefaultRoles.Admin].en,
    Slug: DefaultRoles.Admin,
    RoleType: RoleType.SystemRole,
    CoversSubServices: true,
    may: withoutOwnership,
  },
  groupLeader: {
    Name: defaultRoleNames['group-leader'].en,
    Slug: 'group-leader',
    RoleType: RoleType.GroupLeader,
    CoversSubServices: false,
    may: ofGroupLeader,
  },
  member: {
    Name: defaultRoleNames[DefaultRoles.Member].en,
    Slug: DefaultRoles.Member,
    RoleType: RoleType.MemberAccessRole,
    CoversSubServices: false,
    may: { [Constructs.MyProfile]: permissionMatrix[Constructs.MyProfile] },
  },
} satisfies Record<string, RoleParts>;

export type DefaultRole = keyof typeof defaults;

/** Gives a new account its roles. */
export function addDefaultRoles(store: Store, accountId: number): Record<DefaultRole, Role> {
  const made = Object.entries(defaults).map(([name, { may: granted, ...parts }]) => {
    const permissions = Object.fromEntries(Object.entries(granted).map(([construct, slugs]) => [construct, [...slugs]]));
    return [name, store.add(roles, { AccountId: accountId, ...parts, Permissions: permissions })];
  });
  return Object.fromEntries(made);
}
