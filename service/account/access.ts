import { Constants } from '@app/core/constants/constants';
import { BirthdateFormat, MemberDirectoryVisibilityType, MemberFieldKey, RoleType } from '@app/core/enums/enums';
import { withFeaturesOf } from '../admin/features';
import { accountOf, withParents } from '../admin/hierarchy';
import { ChurchService, churchServices } from '../admin/records';
import { electionChurches } from '../elections/records';
import { Store } from '../framework/store';
import { people } from '../people/records';
import { DirectoryRules, Role, RoleAssignment, roleAssignments, roles, User, users } from './records';

const { Constructs, DefaultRoles, Permissions } = Constants.Security;
const { Active } = Constants.UserStatus;

/** What one user may do in one church service. */
export interface Access {
  churchService: Readonly<ChurchService>;
  role: Readonly<Role>;
  assignment: Readonly<RoleAssignment>;
  /** Staff look at the member area with a member's rights. */
  isMemberView: boolean;
}

export function mayDo(role: Readonly<Role>, construct: string, permission: string): boolean {
  return role.Permissions[construct]?.includes(permission) ?? false;
}

/**
 * Whether the role's rules for single fields leave the permission open. Everybody has the name. A field that came after
 * the rules were written is open to members on their own profile, and closed to staff whose fields were picked by hand.
 */
export function mayOnField(role: Readonly<Role>, fieldId: number, permission: string): boolean {
  const isOfMembers = role.RoleType === RoleType.MemberAccessRole;
  if (fieldId === MemberFieldKey.Name || !(isOfMembers || role.EnableCustomFieldsSecurity)) return true;
  return role.Fields?.[fieldId]?.Permissions.includes(permission) ?? isOfMembers;
}

/** Whether and how members see each other. */
export function directoryOf(role: Readonly<Role>): DirectoryRules {
  return (
    role.Directory ?? {
      IsEnabled: true,
      Visibility: MemberDirectoryVisibilityType.Account,
      BirthdateFormat: BirthdateFormat.MonthAndDay,
    }
  );
}

export function isAdministrator(role: Readonly<Role>): boolean {
  return mayDo(role, Constructs.Account, Permissions.Edit);
}

/** Whether the person's user owns the account. */
export function isOwner(store: Store, personId: number): boolean {
  const user = store.find(users, (one) => one.MemberId === personId);
  const held = store.all(roleAssignments).filter((one) => one.UserId === user?.Id);
  return held.some((one) => store.get(roles, one.RoleId)?.Slug === DefaultRoles.Owner);
}

/** Whether the user works for the church anywhere, rather than being a member alone. */
export function isStaff(store: Store, userId: number): boolean {
  const held = store.all(roleAssignments).filter((one) => one.UserId === userId);
  return held.some((one) => store.get(roles, one.RoleId)?.RoleType !== RoleType.MemberAccessRole);
}

/** None when the user has no business in the church service. */
export function accessTo(
  store: Store,
  user: Readonly<User>,
  service: Readonly<ChurchService>,
  asMember: boolean,
): Access | undefined {
  if (store.get(people, user.MemberId)?.IsDeleted) return undefined;
  const assignment = assignmentFor(store, user.Id, service);
  const role = assignment && store.get(roles, assignment.RoleId);
  if (!role || accountOf(store, service).CancelledOn) return undefined;
  const isMemberView = asMember && role.RoleType !== RoleType.MemberAccessRole;
  return {
    churchService: service,
    assignment,
    isMemberView,
    role: withFeaturesOf(
      store,
      service,
      isMemberView ? memberRole(store, service) : withOwnElections(store, user, service, role),
    ),
  };
}

/** Staff who are named as an election's admins in a church read that election there, whatever else their role shows. */
function withOwnElections(
  store: Store,
  { MemberId }: Readonly<User>,
  service: Readonly<ChurchService>,
  role: Readonly<Role>,
): Readonly<Role> {
  const { Election } = Constructs;
  if (role.RoleType === RoleType.MemberAccessRole || mayDo(role, Election, Permissions.Read)) return role;
  const isAdmin = store.find(
    electionChurches,
    ({ ChurchId, AdminIds }) => ChurchId === service.Id && AdminIds.includes(MemberId),
  );
  if (!isAdmin) return role;
  return { ...role, Permissions: { ...role.Permissions, [Election]: [...(role.Permissions[Election] ?? []), Permissions.Read] } };
}

/** The church service where the user worked last, or another of theirs when that one is closed to them now. */
export function homeOf(store: Store, user: Readonly<User>): Readonly<ChurchService> | undefined {
  const own = servicesOf(store, user);
  return own.find((service) => service.Id === user.ChurchServiceId) ?? own[0];
}

export function memberRole(store: Store, service: Readonly<ChurchService>): Readonly<Role> {
  const accountId = accountOf(store, service).Id;
  return store.find(roles, (role) => role.AccountId === accountId && role.RoleType === RoleType.MemberAccessRole)!;
}

/** The church services that the user may enter, in the order of the tree. */
export function servicesOf(store: Store, user: Readonly<User>): Readonly<ChurchService>[] {
  return store.all(churchServices).filter((service) => accessTo(store, user, service, false) !== undefined);
}

/** The user's own role there, else one from above that covers what lies below; with `withoutId`, as if that one were gone. */
export function assignmentFor(
  store: Store,
  userId: number,
  service: Readonly<ChurchService>,
  withoutId = 0,
): Readonly<RoleAssignment> | undefined {
  const own = store.all(roleAssignments).filter((one) => one.UserId === userId && one.Status === Active && one.Id !== withoutId);
  for (const place of withParents(store, service)) {
    const found = own.find((one) => one.ChurchServiceId === place.Id);
    if (found && (place === service || covers(store, found))) return found;
    // No role reaches into a hidden ministry from above.
    if (place.IsPrivateService) break;
  }
  return undefined;
}

function covers(store: Store, assignment: Readonly<RoleAssignment>): boolean {
  return store.get(roles, assignment.RoleId)?.CoversSubServices ?? false;
}
