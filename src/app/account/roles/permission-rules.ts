/** How the boxes of the permission matrix follow each other. Every rule changes the role's records in place. */
import { Security } from '@app/core/constants/security';
import { RoleType } from '@app/core/enums/enums';
import type { RoleConstructDto, RoleDto, RoleMemberFieldDto, RolePermissionDto } from './role-records';

const { Constructs } = Security;

/** A permission's rank is its line here, from 1. */
const ORDER = [
  ['read'],
  ['add'],
  ['edit'],
  ['delete', 'myfamily'],
  ['sms', 'myGiving', 'onlineGiving', 'addMembers', 'removeMembers', 'editActions'],
  ['merge', 'envelopes'],
  ['import'],
  ['email'],
  ['notification'],
  ['archive'],
  ['letter', 'viewAttendance'],
  ['checkIn'],
  ['registration'],
  ['cancelRegistration'],
  ['link'],
  ['accept'],
  ['reject'],
  ['export'],
  ['reports'],
  ['advancedSearch'],
  ['communicateWzParents'],
  ['communicateWzChildren'],
  ['volunteers'],
];
/**
 * These repeat ranks from ORDER and must move with it: a line inserted above "archive" would make
 * 10 mean another permission.
 */
const [READ, ADD, EDIT, DELETE, ARCHIVE, LETTER] = [1, 2, 3, 4, 10, 11];

/** What each follow-up permission can't be without. */
const FOLLOW_UP: Record<string, string[] | undefined> = {
  readCreatedByMe: ['readMine'],
  read: ['readMine', 'readCreatedByMe'],
  add: ['readMine'],
  edit: ['readMine'],
  delete: ['readMine'],
  editActions: ['readMine', 'edit'],
};

/**
 * Ticking one of these also ticks "read". Beyond "delete" the rank alone implies nothing, so such
 * a need has to be listed.
 */
const NEED_READ = ['registration', 'cancelRegistration', 'link', 'accept', 'reject', 'onlineGiving', 'reports', 'volunteers'];

/** Gifts can be entered by somebody who may not see those of others. */
const WITHOUT_READ = ['add', 'envelopes'];

type Test = (permission: RolePermissionDto) => boolean;
/**
 * Constructs and member fields both fit, so permissionOf serves either.
 */
type Holder = Pick<RoleConstructDto, 'Permissions'>;

const none: Test = () => false;
/**
 * Without slugs the test matches nothing. Unlike permissionOf, it minds upper and lower case.
 */
const named =
  (...slugs: string[]): Test =>
  ({ Slug }) =>
    slugs.includes(Slug);
const childPermissions = ({ Children }: RoleConstructDto) => (Children ?? []).flatMap((child) => child.Permissions);

export function permissionOf(holder: Holder | undefined, slug: string): RolePermissionDto | undefined {
  return holder?.Permissions.find(({ Slug }) => Slug.toLowerCase() === slug.toLowerCase());
}

/** The construct under which the profile fields stand. */
export function peopleConstruct(role: RoleDto): RoleConstructDto | undefined {
  const slug = role.RoleType === RoleType.MemberAccessRole ? Constructs.MyProfile : Constructs.Members;
  return role.Constructs.find(({ Slug }) => Slug === slug);
}

export function assignPermissionOrder(permissions: RolePermissionDto[]): void {
  // "archive" has index 9 and gets 10. An unlisted slug gives -1 + 1 = 0, which is falsy, so it
  // keeps the Order it came with.
  for (const one of permissions) one.Order = ORDER.findIndex((slugs) => slugs.includes(one.Slug)) + 1 || one.Order;
}

/**
 * May run repeatedly on the same construct, as loading and display both call it. It sorts in place
 * and can lock children, but never unlocks them.
 */
export function prepareConstruct(construct: RoleConstructDto): void {
  for (const { Permissions } of [construct, ...(construct.Children ?? [])]) {
    assignPermissionOrder(Permissions);
    Permissions.sort((one, other) => one.Order - other.Order);
  }
  closeChildrenOfEmpty(construct);
}

/**
 * Expects the clicked box to be set already and adds what it needs. Basic permissions also unlock
 * the children, without ticking them.
 */
export function permissionChecked(construct: RoleConstructDto, permission: RolePermissionDto): void {
  for (const one of construct.Permissions.filter(checkedWith(construct, permission))) one.IsChecked = true;
  if (isBasic(construct, permission)) for (const one of childPermissions(construct)) one.IsEnabled = true;
}

export function permissionUnChecked(construct: RoleConstructDto, permission: RolePermissionDto): void {
  for (const one of construct.Permissions.filter(uncheckedWith(construct, permission))) one.IsChecked = false;
  // Children close only if nothing is left ticked; with "read" still there after "add" has gone,
  // they stay as they are.
  if (isBasic(construct, permission)) closeChildrenOfEmpty(construct);
}

/** What a change in one construct means for the others and for the profile fields. */
export function permissionsChanged(role: RoleDto, construct: RoleConstructDto): void {
  if (construct.Slug === Constructs.Members) {
    for (const ministry of role.Constructs.filter(({ Slug }) => Slug === Constructs.Ministry)) {
      follow(permissionOf(construct, 'add'), permissionOf(ministry, 'addMembers'));
      follow(permissionOf(construct, 'delete'), permissionOf(ministry, 'removeMembers'));
    }
  }
  // Goes on only if the construct of the profile fields has an "edit" box and it is unticked. A
  // missing box gives undefined, not false, and leaves the fields alone.
  if (construct !== peopleConstruct(role) || permissionOf(construct, 'edit')?.IsChecked !== false) return;
  for (const field of role.MemberFields) {
    const edit = permissionOf(field, 'edit');
    // Fields changeable for their mandatory mark alone are exempt.
    if (edit && !field.IsChangeableForMandatoryOnly) edit.IsChecked = false;
  }
}

export function canBeMandatory(field: RoleMemberFieldDto): boolean {
  return field.IsChangeableForMandatoryOnly || ['edit', 'add'].some((slug) => permissionOf(field, slug)?.IsChecked);
}

/**
 * Here "right" must be an object from this field's own list, as it is compared by reference.
 * Unticking "read" clears the rest, and ticking another right brings "read" back. The mandatory
 * mark comes last because it depends on the boxes just changed.
 */
export function permissionMemberFieldChange(field: RoleMemberFieldDto, right: RolePermissionDto): void {
  const read = permissionOf(field, 'read');
  if (right === read && !right.IsChecked) for (const one of field.Permissions) one.IsChecked = false;
  if (read && right.IsChecked) read.IsChecked = true;
  if (!canBeMandatory(field)) field.IsMandatory = false;
}

function isBasic(construct: RoleConstructDto, { Order }: RolePermissionDto): boolean {
  return construct.Slug !== Constructs.FollowUp && Order <= DELETE;
}

/**
 * Names the boxes to be ticked along with the clicked one. The result isn't followed further, so a
 * rule must list its whole chain: "editActions" names both "edit" and "readMine".
 */
function checkedWith(construct: RoleConstructDto, { Slug, Order }: RolePermissionDto): Test {
  if (construct.Slug === Constructs.FollowUp) return named(...(FOLLOW_UP[Slug] ?? []));
  if (construct.Slug === Constructs.Contributions && Slug === 'add') return none;
  // "delete" with rank 4 brings ranks 1 to 3; "edit" with rank 3 brings "read" but skips "add",
  // since changing doesn't require adding.
  if (Order <= DELETE) return (other) => other.Order < Order && !(Order === EDIT && other.Order === ADD);
  if (Slug === 'import') return named('add', 'edit');
  // "viewAttendance" shares rank 11 and takes this branch too; in a construct without "archive" it
  // simply brings "read".
  if (Order === LETTER) return named('read', 'archive');
  if (Slug === 'checkIn') return named('read', 'viewAttendance');
  return Order === ARCHIVE || NEED_READ.includes(Slug) ? named('read') : none;
}

function uncheckedWith(construct: RoleConstructDto, { Slug, Order }: RolePermissionDto): Test {
  // Reads the table backwards: unticking "readCreatedByMe" clears "read", the one entry that lists
  // it.
  if (construct.Slug === Constructs.FollowUp) return (other) => !!FOLLOW_UP[other.Slug]?.includes(Slug);
  // Clears whatever ranks after "archive", so "letter" and "export" go while "import" with rank 7
  // stays.
  if (Order === ARCHIVE) return (other) => other.Order > ARCHIVE;
  if (Order > DELETE) return Slug === 'viewAttendance' ? named('checkIn') : none;
  // Unticking "add" among members clears "import" by the first line and "delete" by the last,
  // while "edit" remains. Unticking "read" clears everything except, for contributions, "add" and
  // "envelopes"; that exception must therefore come before the last line.
  return (other) => {
    if (other.Slug === 'import' && (Slug === 'add' || Slug === 'edit')) return true;
    if (construct.Slug === Constructs.Contributions && WITHOUT_READ.includes(other.Slug)) return false;
    return Order === READ || (other.Order > Order && other.Order <= DELETE && !(Order === ADD && other.Order === EDIT));
  };
}

/**
 * One ticked box of the parent is enough to leave the children untouched.
 */
function closeChildrenOfEmpty(construct: RoleConstructDto): void {
  if (construct.Permissions.some(({ IsChecked }) => IsChecked)) return;
  for (const one of childPermissions(construct)) Object.assign(one, { IsChecked: false, IsEnabled: false });
}

/**
 * A ticked leader ticks the follower and locks it. An unticked leader only unlocks it: the
 * follower keeps its tick, as ||= never takes one away, and can then be changed by hand. If either
 * is missing, nothing happens.
 */
function follow(leading?: RolePermissionDto, following?: RolePermissionDto): void {
  if (!leading || !following) return;
  following.IsChecked ||= leading.IsChecked;
  following.IsEnabled = !leading.IsChecked;
}
