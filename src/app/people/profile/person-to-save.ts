import { isSame, withOwnChanges } from '@app/core/base/own-changes';
import { FamilyRole } from '@app/core/enums/enums';
import type { FamilyMemberItem, MemberModel } from '../records/member-model';

/** What tells relatives apart, and the values of the church's own fields. */
const IDS = ['MemberId', 'ChurchServiceMemberFieldId'];

/** The person as they are stored now, with what was changed in a form since it was opened. */
export function personToSave(opened: MemberModel, here: MemberModel, stored: MemberModel): MemberModel {
  const [was, is] = [ownRow(opened), ownRow(here)];
  // A family that was emptied and begun anew here is still the same one.
  const own = was && is ? { ...was, FamilyRole: is.FamilyRole } : (is ?? was);
  const changed = { ...here, FamilyMembers: (here.FamilyMembers ?? []).map((row) => (row === is ? own! : row)) };
  const person = withOwnChanges(withOwnRow(opened, own), withOwnRow(changed, own), withOwnRow(stored, own), IDS);
  const isKept = (row: FamilyMemberItem) => person.FamilyMembers!.some(({ MemberId }) => MemberId === row.MemberId);
  const parents = (stored.FamilyMembers ?? []).filter(isParent);
  // Whoever takes off the parents moves out, and a baby that came meanwhile stays with them.
  if (parents.length > 0 && !parents.some(isKept)) person.FamilyMembers = changed.FamilyMembers;
  // Nobody is a family alone.
  if (person.FamilyMembers?.every(({ IsCurrentMember }) => IsCurrentMember)) person.FamilyMembers = [];
  // The point on the map belongs to the address for which it was found. One that the map found by itself counts as unchanged.
  const [before, after, now] = [opened, here, stored].map(({ Address }) => Address.Model);
  const { Latitude, Longitude, GeoFormattedAddress } = after;
  const point = { Latitude, Longitude, GeoFormattedAddress };
  const isFoundHere = !now.Latitude && isSame({ ...now, ...point }, after);
  if (isSame(before, after) && !isFoundHere) return person;
  return { ...person, Address: { ...person.Address, Model: { ...person.Address.Model, ...point } } };
}

const isParent = ({ FamilyRole: role }: FamilyMemberItem) => role === FamilyRole.Primary || role === FamilyRole.Spouse;

/** The person's own row comes and goes with the others. Where it is missing, it counts as unchanged. */
function withOwnRow(person: MemberModel, own: FamilyMemberItem | undefined): MemberModel {
  const family = person.FamilyMembers ?? [];
  return { ...person, FamilyMembers: own && !ownRow(person) ? [own, ...family] : family };
}

function ownRow({ FamilyMembers }: MemberModel): FamilyMemberItem | undefined {
  return FamilyMembers?.find(({ IsCurrentMember }) => IsCurrentMember);
}
