/** Who may give which role to whom: nobody hands out, or takes away, more than they hold themselves. */
import { Constants } from '@app/core/constants/constants';
import { RoleType, ServiceType } from '@app/core/enums/enums';
import { childrenOf } from '../admin/hierarchy';
import { ChurchService, churchServices } from '../admin/records';
import { NotAllowed, Refusal } from '../framework/answer';
import { Call } from '../framework/call';
import { Store } from '../framework/store';
import { Text } from '../framework/text';
import { groups, people, Person } from '../people/records';
import { Access, accessTo, assignmentFor, mayDo, mayOnField } from './access';
import { linkTokens, Role, RoleAssignment, roleAssignments, roles, User, users } from './records';
import { signOutEverywhere } from './sessions';

const { Constructs, DefaultRoles, Permissions } = Constants.Security;
const { Active, PendingAcceptance } = Constants.UserStatus;

const texts = {
  noRole: { en: 'Please choose one of the roles that you may give here.', ar: 'من فضلك اختر أحد الأدوار التي يمكنك منحها هنا.' },
  noGroups: { en: 'Please choose groups of this ministry.', ar: 'من فضلك اختر مجموعات من هذه الخدمة.' },
  noUser: { en: 'This user was not found.', ar: 'لم يتم العثور على هذا المستخدم.' },
} satisfies Record<string, Text>;

/**
 * The caller's access to a church service, if it includes this permission on users. Its role is the whole one, with
 * the features that are switched off there, since the roles that it is compared with have those too.
 */
export function findAccess(call: Call, serviceId: number, permission: string): Access | undefined {
  const service = call.store.get(churchServices, serviceId);
  const access = service && accessTo(call.store, call.user, service, false);
  if (!access || !mayDo(access.role, Constructs.Account, permission)) return undefined;
  return { ...access, role: call.store.get(roles, access.role.Id)! };
}

/** The right is asked for in the church service that the request names, which may be another than the address's. */
export function accessWithRight(call: Call, serviceId: number, permission: string): Access {
  const access = findAccess(call, serviceId || call.churchService.Id, permission);
  if (!access) throw new NotAllowed();
  return access;
}

/** Whom a diocese lets into the member area is a member of the own church, if the caller may add users there, too. */
export function placeOfMember(call: Call, person: Readonly<Person>, service: Readonly<ChurchService>): Readonly<ChurchService> {
  if (service.ServiceType !== ServiceType.Diocese) return service;
  return findAccess(call, person.HomeChurchId, Permissions.Add)?.churchService ?? service;
}

/** Whether `role` allows nothing that `own` doesn't. What people may do with their own profile isn't counted. */
export function isWithin(role: Readonly<Omit<Role, 'Id'>>, own: Readonly<Role>): boolean {
  if (role.RoleType === RoleType.MemberAccessRole) return true;
  if (role.CoversSubServices && !own.CoversSubServices) return false;
  const holdsAll = Object.entries(role.Permissions).every(
    ([construct, slugs]) => construct === Constructs.MyProfile || slugs.every((slug) => mayDo(own, construct, slug)),
  );
  const other = { ...role, Id: 0 };
  const onPeople = [Permissions.Read, Permissions.Edit, Permissions.Add].filter((slug) => mayDo(other, Constructs.Members, slug));
  // Without rules for single fields a role also has the fields that come later.
  if (onPeople.length && own.EnableCustomFieldsSecurity && !role.EnableCustomFieldsSecurity) return false;
  const fieldIds = Object.keys({ ...own.Fields, ...role.Fields }).map(Number);
  return holdsAll && fieldIds.every((id) => onPeople.every((slug) => !mayOnField(other, id, slug) || mayOnField(own, id, slug)));
}

/** Ownership is never handed out. A role that works in the ministries below must be the caller's to give in each of them. */
function isTheirsToGive(call: Call, role: Readonly<Role>, { churchService, role: own }: Access): boolean {
  if (role.AccountId !== own.AccountId || role.Slug === DefaultRoles.Owner || !isWithin(role, own)) return false;
  const reached = role.CoversSubServices ? childrenOf(call.store, churchService.Id).filter((one) => !one.IsPrivateService) : [];
  return reached.every(({ Id }) => {
    const below = findAccess(call, Id, Permissions.Read);
    return below !== undefined && isTheirsToGive(call, role, below);
  });
}

export function grantableRoles(call: Call, access: Access): Readonly<Role>[] {
  return call.store.all(roles).filter((role) => isTheirsToGive(call, role, access));
}

export function groupsOf(store: Store, service: Readonly<ChurchService>) {
  return store.all(groups).filter((group) => group.ChurchServiceId === service.Id);
}

/** The role and the groups that a request names, once they are known to be the caller's to give in that church service. */
export function grant(call: Call, access: Access, roleId: number, groupIds: number[]) {
  const role = grantableRoles(call, access).find((one) => one.Id === roleId);
  if (!role) throw new Refusal(texts.noRole);
  if (role.RoleType !== RoleType.GroupLeader) return { role, groupIds: [] };
  const offered = new Set(groupsOf(call.store, access.churchService).map((group) => group.Id));
  if (!groupIds.length || !groupIds.every((id) => offered.has(id))) throw new Refusal(texts.noGroups);
  return { role, groupIds: [...new Set(groupIds)] };
}

/** The caller's own roles and the owner's are out of everybody's reach. */
export function mayManage(call: Call, assignment: Readonly<RoleAssignment> | undefined, permission: string): boolean {
  if (!assignment || assignment.UserId === call.user.Id) return false;
  const access = findAccess(call, assignment.ChurchServiceId, permission);
  if (!access) return false;
  // Taking a role away hands out the one from above that it stood in front of.
  const behind =
    permission === Permissions.Delete && assignmentFor(call.store, assignment.UserId, access.churchService, assignment.Id);
  return [assignment, behind || assignment].every((one) => isTheirsToGive(call, call.store.get(roles, one.RoleId)!, access));
}

/** Who sets the password or the address can sign in as the user: with every role of theirs, and as their person. */
export function mayChangeSignIn(call: Call, user: Readonly<User>): boolean {
  if (call.store.get(people, user.MemberId)?.AccountId !== call.accountId) return false;
  return assignmentsOf(call.store, user.Id).every((one) => one.Status !== Active || mayManage(call, one, Permissions.Edit));
}

/** The account may be in other hands now, so links and others' invitations that were meant for its holder end. */
export function withdrawOffers(call: Call, userId: number): void {
  call.store.removeWhere(linkTokens, (token) => token.UserId === userId);
  call.store.removeWhere(
    roleAssignments,
    (one) => one.UserId === userId && one.Status === PendingAcceptance && !mayManage(call, one, Permissions.Edit),
  );
}

/** A role in a ministry replaces one from above there, so giving it takes the right to manage that one. */
export function mayAddRoleIn(call: Call, user: Readonly<User>, service: Readonly<ChurchService>): boolean {
  const held = accessTo(call.store, user, service, false)?.assignment;
  if (user.Id === call.user.Id || (held && !mayManage(call, held, Permissions.Edit))) return false;
  return findAccess(call, service.Id, Permissions.Add) !== undefined;
}

export function assignmentsOf(store: Store, userId: number): Readonly<RoleAssignment>[] {
  return store.all(roleAssignments).filter((one) => one.UserId === userId);
}

/** A user with the roles that the caller may see: those in the ministries of this account whose users the caller may read. */
export function seenUser(call: Call, id: number) {
  const user = call.store.get(users, id);
  const held = seenAssignments(call, id);
  if (!user || !held.length) throw new Refusal(texts.noUser);
  return { user, held };
}

export function seenAssignments(call: Call, userId: number): Readonly<RoleAssignment>[] {
  return assignmentsOf(call.store, userId).filter(
    (one) => findAccess(call, one.ChurchServiceId, Permissions.Read)?.role.AccountId === call.accountId,
  );
}

/** The account goes with its last role, and no open invitation keeps it; the person stays. */
export function revoke(store: Store, { Id, UserId }: Readonly<RoleAssignment>): void {
  store.remove(roleAssignments, Id);
  if (assignmentsOf(store, UserId).some((one) => one.Status === Active)) return;
  store.removeWhere(roleAssignments, (one) => one.UserId === UserId);
  signOutEverywhere(store, UserId);
  store.remove(users, UserId);
}

/** A deleted person can't sign in, so deleting one of the account's staff takes the right to remove their roles. */
export function mayLockOut(call: Call, personId: number): boolean {
  const user = call.store.find(users, ({ MemberId }) => MemberId === personId);
  return (user ? assignmentsOf(call.store, user.Id) : []).every((one) => {
    const role = call.store.get(roles, one.RoleId);
    const isOfStaff = one.Status === Active && role?.AccountId === call.accountId && role.RoleType !== RoleType.MemberAccessRole;
    return !isOfStaff || mayManage(call, one, Permissions.Delete);
  });
}
