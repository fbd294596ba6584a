/*
 * Checks which boxes remain ticked after a single click, using the real rules on small constructs.
 * Each table row starts with all boxes in the state opposite to the click, so whatever differs at
 * the end was caused by the rule. The last test covers the link between a parent and its children.
 */
import { permissionChecked, permissionOf, permissionUnChecked, prepareConstruct } from './permission-rules';
import type { RoleConstructDto } from './role-records';

/**
 * The keys have to equal the slugs in Security.Constructs, since the rules pick their special
 * cases by them.
 */
const OFFERED: Record<string, string> = {
  members: 'read add edit delete import archive letter export',
  contributions: 'read add edit envelopes reports',
  scheduleDates: 'read viewAttendance checkIn',
  followUp: 'readMine readCreatedByMe read add edit editActions',
};

/**
 * Lists the slugs in the order of the array, which prepareConstruct has sorted by rank; the
 * expected texts depend on that.
 */
const held = ({ Permissions }: RoleConstructDto) => Permissions.flatMap((one) => (one.IsChecked ? one.Slug : [])).join(' ');

function construct(Slug: string, isChecked: boolean, Children: RoleConstructDto[] = []): RoleConstructDto {
  const Permissions = OFFERED[Slug].split(' ').map((slug) => ({
    Slug: slug,
    Name: '',
    Order: 0,
    IsChecked: isChecked,
    IsEnabled: true,
  }));
  const made = { Slug, Name: '', ParentSlug: '', Permissions, Children };
  prepareConstruct(made);
  return made;
}

/**
 * Sets the box before calling the rule, as the rules expect the clicked permission to hold its new
 * state.
 */
function tick(row: RoleConstructDto, slug: string, IsChecked: boolean): void {
  (IsChecked ? permissionChecked : permissionUnChecked)(row, Object.assign(permissionOf(row, slug)!, { IsChecked }));
}

test.each([
  ['members', 'delete', true, 'read add edit delete'],
  ['members', 'edit', true, 'read edit'],
  ['members', 'import', true, 'add edit import'],
  ['members', 'letter', true, 'read archive letter'],
  ['members', 'add', false, 'read edit archive letter export'],
  ['members', 'archive', false, 'read add edit delete import'],
  ['members', 'read', false, ''],
  ['contributions', 'add', true, 'add'],
  ['contributions', 'read', false, 'add envelopes'],
  ['scheduleDates', 'checkIn', true, 'read viewAttendance checkIn'],
  ['scheduleDates', 'viewAttendance', false, 'read'],
  ['followUp', 'editActions', true, 'readMine edit editActions'],
  ['followUp', 'readCreatedByMe', false, 'readMine add edit editActions'],
  ['followUp', 'readMine', false, ''],
])('in %s, setting %s to %s leaves "%s"', (name, slug, isChecked, expected) => {
  // Ticking "import" thus starts from an empty row and leaves "add edit import": the rule adds two
  // rights, but not "read".
  const row = construct(name, !isChecked);
  tick(row, slug, isChecked);
  expect(held(row)).toBe(expected);
});

test('children are empty and locked until their parent has a basic permission', () => {
  const child = construct('scheduleDates', true);
  // The child was built fully ticked; preparing the empty parent clears and locks it.
  const row = construct('members', false, [child]);
  tick(row, 'export', true);
  expect([held(child), child.Permissions[0].IsEnabled]).toEqual(['', false]);
  // "export" has rank 18 and opened nothing. "read" has rank 1, so it unlocks the child, yet ticks
  // none of its boxes.
  tick(row, 'read', true);
  expect([held(child), child.Permissions[0].IsEnabled]).toEqual(['', true]);
});
