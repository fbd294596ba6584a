import { withOwnChanges } from '@app/core/base/own-changes';
import type { FamilyMemberItem, MemberModel } from '../records/member-model';

/** What tells relatives apart, and the values of the church's own fields. */
const IDS = ['MemberId', 'ChurchServiceMemberFieldId'];

/** The person as they are stored now, with what was changed in a form since it was opened. */
export function personToSave(opened: MemberModel, here: MemberModel, stored: MemberModel): MemberModel {
  const [was, is] = [ownRow(opened), ownRow(here)];
  // A family that was emptied and begun anew here is still the same one.
  const own = was && is ? { ...was, FamilyRole: is.FamilyRole } : (is ?? was);
  const changed = { ...here, FamilyMembers: (here.FamilyMembers ?? []).map((row) => (row === is ? own! : row)) };
  const [before, after, now] = [opened, changed, stored].map((person) => withOwnRow(person, own));
  const person = withOwnChanges(before, after, now, IDS);
  // Nobody is a family alone.
  if (person.FamilyMembers?.every(({ IsCurrentMember }) => IsCurrentMember)) person.FamilyMembers = [];
  // The point on the map belongs to the address for which it was found.
  if (!isMoved(opened, here)) return person;
  const { Latitude, Longitude, GeoFormattedAddress } = here.Address.Model;
  const Model = { ...person.Address.Model, Latitude, Longitude, GeoFormattedAddress };
  return { ...person, Address: { ...person.Address, Model } };
}

function isMoved(opened: MemberModel, here: MemberModel): boolean {
  return JSON.stringify(opened.Address.Model) !== JSON.stringify(here.Address.Model);
}

/** The person's own row comes and goes with the others. Where it is missing, it counts as unchanged. */
function withOwnRow(person: MemberModel, own: FamilyMemberItem | undefined): MemberModel {
  const family = person.FamilyMembers ?? [];
  return { ...person, FamilyMembers: own && !ownRow(person) ? [own, ...family] : family };
}

function ownRow({ FamilyMembers }: MemberModel): FamilyMemberItem | undefined {
  return FamilyMembers?.find(({ IsCurrentMember }) => IsCurrentMember);
}
