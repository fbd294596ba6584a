import { Constants } from '@app/core/constants/constants';
import { FamilyRole, RoleType } from '@app/core/enums/enums';
import { Call } from '../framework/call';
import { Text } from '../framework/text';
import { copyField, SystemField } from './field-parts';
import { readableFields } from './member-fields';
import type { View } from './member-record';
import { fullName } from './names';
import { families, people, Person } from './records';

/** One row of a person's family, as the person form shows it and sends it back. */
export interface FamilyItem<New = unknown> {
  FamilyRole: FamilyRole;
  Name: string;
  IsCurrentMember: boolean;
  MemberId: number;
  /** The whole record of a person who is still to be stored. */
  MemberData: New | null;
  MemberDashboardUrl: string;
  PhotoPath: string | null;
  FamilyId: number | null;
  IsArchived: boolean;
  IsPending: boolean;
  Mobile: string | null;
}

/** What matters of a row that is sent back. */
export type FamilyRow<New> = Pick<FamilyItem<New>, 'FamilyRole' | 'IsCurrentMember' | 'MemberId' | 'MemberData' | 'FamilyId'>;

/** Stands for a person whose place in the family can't be changed in the form. */
const FIXED = -1;

type IsReadable = (field: SystemField) => boolean;

const roleNames: Partial<Record<FamilyRole, Text>> = {
  [FamilyRole.GrandParent]: { en: 'Grandparent', ar: 'جد / جدة' },
  [FamilyRole.Primary]: { en: 'Primary', ar: 'رب الأسرة' },
  [FamilyRole.Spouse]: { en: 'Spouse', ar: 'زوج / زوجة' },
  [FamilyRole.Child]: { en: 'Child', ar: 'ابن / ابنة' },
  [FamilyRole.Sibling]: { en: 'Sibling', ar: 'أخ / أخت' },
  [FamilyRole.Other]: { en: 'Other', ar: 'قريب آخر' },
};

/** Nothing for somebody who is in no family. */
export function roleText(call: Call, { FamilyRole: role }: Pick<Person, 'FamilyRole'>): string {
  const name = roleNames[role];
  return name ? call.say(name) : '';
}

const ORDER = [
  FamilyRole.GrandParent,
  FamilyRole.Primary,
  FamilyRole.Spouse,
  FamilyRole.Child,
  FamilyRole.Sibling,
  FamilyRole.Other,
];

export function byFamilyRole(a: Readonly<Person>, b: Readonly<Person>): number {
  return ORDER.indexOf(a.FamilyRole) - ORDER.indexOf(b.FamilyRole);
}

export function relativesOf(call: Pick<Call, 'store'>, familyId: number | null): Readonly<Person>[] {
  return familyId ? familiesOf(call, [familyId]).get(familyId)! : [];
}

/** The people of each family, parents first. */
export function familiesOf({ store }: Pick<Call, 'store'>, familyIds: Iterable<number>): Map<number, Readonly<Person>[]> {
  const membersOf = (id: number) => store.naming(people, 'FamilyId', id).filter(({ IsDeleted }) => !IsDeleted);
  return new Map([...familyIds].map((id) => [id, membersOf(id).sort(byFamilyRole)]));
}

/** The one who stands for a household, with its address, which often only the other parent's record has. */
export function withHome(head: Readonly<Person>, household: readonly Readonly<Person>[]): Readonly<Person> {
  if (head.Address.AddressLine) return head;
  const other = household.find((one) => isParent(one) && one.Address.AddressLine);
  return other ? { ...head, Address: other.Address } : head;
}

/** Among these people; somebody alone is none. */
export function countFamilies(call: Pick<Call, 'store'>, everybody: readonly Readonly<Person>[]): number {
  const ids = new Set(everybody.map(({ FamilyId }) => FamilyId));
  return [...ids].filter((id) => relativesOf(call, id).length > 1).length;
}

/** These people and all their relatives, each once. */
export function withRelatives(call: Call, chosen: readonly Readonly<Person>[]): Readonly<Person>[] {
  const everybody = [...chosen, ...chosen.flatMap(({ FamilyId }) => relativesOf(call, FamilyId))];
  return [...new Map(everybody.map((one) => [one.Id, one])).values()];
}

/** The rows of a person's own family. Whoever is alone in one has none. */
export function familyItems(
  call: Call,
  { FamilyId, Id }: Pick<Person, 'FamilyId' | 'Id'>,
  isReadable?: IsReadable,
): FamilyItem[] {
  const rows = itemsOf(call, FamilyId, Id, isReadable);
  return rows.length > 1 ? rows : [];
}

function itemsOf(
  call: Call,
  familyId: number | null,
  currentId: number,
  isReadable: IsReadable = readableFields(call),
): FamilyItem[] {
  return relativesOf(call, familyId).map((person) => ({
    FamilyRole: person.FamilyRole,
    Name: fullName(person.Name, call.churchService),
    IsCurrentMember: person.Id === currentId,
    MemberId: person.Id,
    MemberData: null,
    MemberDashboardUrl: `${Constants.Actions.Core.Member.getMemberDashboardUrl}/${person.Id}`,
    PhotoPath: isReadable('Photo') ? person.PhotoPath : null,
    FamilyId: familyId,
    IsArchived: person.IsArchived,
    IsPending: person.IsPendingApproval,
    Mobile: isReadable('Mobile') ? person.Mobile : null,
  }));
}

/** The rows for a form. Relatives whom a group leader doesn't see stay as they are, which the form shows by this id. */
export function fixedItems(call: Call, rows: FamilyItem[]): FamilyItem[] {
  const isFixed = ({ MemberId }: FamilyItem) => isBeyondGroups(call, MemberId);
  return rows.map((row) => (isFixed(row) ? { ...row, MemberId: FIXED } : row));
}

/** The people of the other families that the person is related to. Members read only names, and none of who left the directory. */
export function relatedItems(
  call: Call,
  person: Pick<Person, 'FamilyId' | 'RelatedFamilyIds' | 'UnrelatedIds'>,
  view: View,
  isReadable?: IsReadable,
): FamilyItem[] {
  const isMember = view === 'profile';
  return person.RelatedFamilyIds.filter((id) => id !== person.FamilyId)
    .flatMap((id) => itemsOf(call, id, 0, isMember ? () => false : isReadable))
    .filter(({ MemberId }) => !person.UnrelatedIds?.includes(MemberId))
    .filter(({ MemberId }) => !isMember || !call.store.get(people, MemberId)!.UnsubscribeFromMemberDirectory);
}

/** Whoever is missing from the rows is no longer related to the person. */
export function saveRelated(call: Call, person: Readonly<Person>, rows: Pick<FamilyItem, 'MemberId'>[], view: View): void {
  const removed = relatedItems(call, person, view)
    .map(({ MemberId }) => MemberId)
    .filter((id) => !rows.some(({ MemberId }) => MemberId === id));
  if (removed.length > 0) call.store.save(people, { ...person, UnrelatedIds: [...(person.UnrelatedIds ?? []), ...removed] });
}

/**
 * Makes the sent rows the person's family. Whoever joins leaves another family, and stays related to it. Whoever is missing
 * from the rows leaves this one; but it stays where its parents are, so who takes them off is the one who moves out.
 */
export function saveFamily<New>(call: Call, person: Person, rows: FamilyRow<New>[], create: (member: New) => Person): void {
  const { store } = call;
  const before = relativesOf(call, person.FamilyId);
  const wanted = new Map<number, FamilyRole>();
  for (const row of rows) {
    const id = row.IsCurrentMember ? person.Id : row.MemberData ? create(row.MemberData).Id : row.MemberId;
    if (store.get(people, id)?.AccountId === person.AccountId) wanted.set(id, row.FamilyRole);
  }
  for (const one of before) if (isBeyondGroups(call, one.Id)) wanted.set(one.Id, one.FamilyRole);
  wanted.delete(person.Id);
  const own = rows.find((row) => row.IsCurrentMember);
  // Whoever saw the person in another family, or in none, knows nothing of these relatives.
  const isUnknown = !!own && before.length > 1 && own.FamilyId !== person.FamilyId;
  // The only relatives may be deleted ones, who are to find their family when they are restored.
  if (wanted.size === 0 && (isUnknown || before.length <= 1)) return;
  const leaving = isUnknown ? [] : before.filter(({ Id }) => Id !== person.Id && !wanted.has(Id));
  const isMovingOut = leaving.some(isParent) && !before.some((one) => isParent(one) && !leaving.includes(one));
  // Children stay with a parent who leaves; grown-up ones who leave in one save are no family.
  const households = isMovingOut ? [[person]] : leaving.some(isParent) ? [leaving] : leaving.map((one) => [one]);
  for (const household of households) moveOut(call, person.FamilyId!, household);
  if (wanted.size === 0) return;

  const familyId = store.get(people, person.Id)!.FamilyId ?? store.add(families, { AccountId: person.AccountId }).Id;
  wanted.set(person.Id, isUnknown ? person.FamilyRole : (own?.FamilyRole ?? FamilyRole.Primary));
  const joining = [...wanted.keys()].map((id) => store.get(people, id)!).filter((one) => one.FamilyId !== familyId);
  const leftFamilies = new Set(joining.map((one) => one.FamilyId).filter((id) => id !== null));
  for (const [id, role] of wanted) store.save(people, { ...store.get(people, id)!, FamilyId: familyId, FamilyRole: role });
  for (const left of leftFamilies) {
    const moving = joining.filter((one) => one.FamilyId === left);
    keepRelated(call, left, familyId, moving);
  }
}

/** Gives what the person has in these fields to the whole family, but for relatives whom a group leader doesn't see. */
export function shareWithFamily(call: Call, person: Readonly<Person>, fields: readonly SystemField[]): void {
  if (fields.length === 0) return;
  for (const relative of relativesOf(call, person.FamilyId)) {
    if (relative.Id === person.Id || isBeyondGroups(call, relative.Id)) continue;
    const changed = { ...relative };
    for (const field of fields) copyField(field, person, changed);
    call.store.save(people, changed);
  }
}

/** A group leader sees the names of all relatives, but changes only their own people. */
function isBeyondGroups(call: Call, Id: number): boolean {
  const isLeader = call.access?.role.RoleType === RoleType.GroupLeader;
  return isLeader && !(call.findPerson(Id) ?? call.findOwnPerson(Id));
}

function isParent({ FamilyRole: role }: Readonly<Person>): boolean {
  return role === FamilyRole.Primary || role === FamilyRole.Spouse;
}

/**
 * Those who leave together are a family of their own, with their roles. Who belonged to the old one, or was related to it, is
 * related to both.
 */
function moveOut(call: Call, leftId: number, leaving: readonly Readonly<Person>[]): void {
  const { store } = call;
  const FamilyId = store.add(families, { AccountId: leaving[0].AccountId }).Id;
  for (const { Id } of leaving) store.save(people, { ...store.get(people, Id)!, FamilyId });
  relate(call, [...relativesOf(call, leftId), ...relatedTo(call, leftId)], FamilyId);
  relate(call, leaving, leftId);
  for (const id of [leftId, FamilyId]) endIfAlone(call, id);
}

/** What somebody is in a household. A merged person keeps the highest place. */
enum Place {
  named,
  none,
  alone,
  relative,
  onlyParent,
  parentOfTwo,
}

/**
 * Settles the family of somebody who was entered twice, once the kept record stands for both. They belong to the household in
 * which they are a parent, whichever record is kept, and a household without another parent comes along. Otherwise nobody moves,
 * and the person is related to the other household. An entry that a relative has typed later brings nobody
 * together: it may name anybody.
 */
export function mergeFamilies(call: Call, kept: Readonly<Person>, gone: Readonly<Person>): void {
  const { store } = call;
  const others = (one: Readonly<Person>) => relativesOf(call, one.FamilyId).filter(({ Id }) => Id !== kept.Id);
  // Whoever was known before may be somebody else than the relative who was typed later.
  const isOnlyNamed = (one: Readonly<Person>) =>
    !!one.IsNamedByRelative && one.CreatedOn > (one === kept ? gone : kept).CreatedOn;
  const placeOf = (one: Readonly<Person>) => {
    if (isOnlyNamed(one)) return Place.named;
    if (!one.FamilyId) return Place.none;
    const known = others(one).filter(({ IsNamedByRelative }) => !IsNamedByRelative);
    if (isParent(one) && others(one).length > 0) return known.some(isParent) ? Place.parentOfTwo : Place.onlyParent;
    return known.length > 0 ? Place.relative : Place.alone;
  };
  const isHead = gone.FamilyId === kept.FamilyId && gone.FamilyRole === FamilyRole.Primary;
  // Of two equal places, the one that the office gave counts.
  const isOffices = placeOf(gone) === placeOf(kept) && !!kept.IsNamedByRelative && !gone.IsNamedByRelative;
  const [home, left] = isHead || isOffices || placeOf(gone) > placeOf(kept) ? [gone, kept] : [kept, gone];
  const { FamilyId, FamilyRole: role } = home;
  // A couple gets no second wife or husband.
  const follows = (one: Readonly<Person>) => placeOf(home) !== Place.parentOfTwo || !isParent(one);
  const moving = placeOf(left) === Place.onlyParent ? others(left).filter(follows) : [];

  for (const one of moving) store.save(people, { ...one, FamilyId });
  store.save(people, {
    ...store.get(people, kept.Id)!,
    FamilyId,
    FamilyRole: role,
    IsNamedByRelative: home.IsNamedByRelative,
    RelatedFamilyIds: [...new Set([...kept.RelatedFamilyIds, ...gone.RelatedFamilyIds])],
  });
  if (FamilyId) endIfAlone(call, FamilyId);
  for (const { FamilyId: leftId, IsNamedByRelative } of [kept, gone]) {
    if (!leftId || leftId === FamilyId) continue;
    // Whoever is related to a typed entry learns nothing of the real family.
    if (IsNamedByRelative) relate(call, [kept], leftId);
    else keepRelated(call, leftId, FamilyId!, [kept]);
  }
}

/**
 * Whoever left a family for another one stays related to those who are still there. When nobody is, the whole family has
 * moved, and whoever was related to it is related to the one that it joined.
 */
function keepRelated(call: Call, leftId: number, joinedId: number, moving: readonly Pick<Person, 'Id'>[]): void {
  if (relativesOf(call, leftId).length > 0) relate(call, moving, leftId);
  else relate(call, relatedTo(call, leftId), joinedId);
}

function relate({ store }: Call, chosen: readonly Pick<Person, 'Id'>[], familyId: number): void {
  for (const { Id } of chosen) {
    const person = store.get(people, Id)!;
    store.save(people, { ...person, RelatedFamilyIds: [...new Set([...person.RelatedFamilyIds, familyId])] });
  }
}

/** Nobody is a family alone, though others stay related to the one who is left, and deleted relatives may be restored. */
export function endIfAlone(call: Call, familyId: number): void {
  const [last, ...others] = call.store.naming(people, 'FamilyId', familyId);
  if (!last || others.length > 0) return;
  const FamilyId = relatedTo(call, familyId).length > 0 ? familyId : null;
  call.store.save(people, { ...last, FamilyId, FamilyRole: FamilyRole.NotInFamily });
}

function relatedTo({ store }: Call, familyId: number): Readonly<Person>[] {
  // Whoever came back to a family was related to it meanwhile.
  return store.all(people).filter((one) => one.FamilyId !== familyId && one.RelatedFamilyIds.includes(familyId));
}
