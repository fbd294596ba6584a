import { emptyMember } from '../records/empty-member';
import type { AddressModel, FamilyMemberItem, MemberModel } from '../records/member-model';
import { personToSave } from './person-to-save';

const row = (MemberId: number, more: Partial<FamilyMemberItem> = {}) =>
  ({ MemberId, FamilyId: 5, FamilyRole: 4, ...more }) as FamilyMemberItem;
const own = row(1, { IsCurrentMember: true, FamilyRole: 3 });
const begun = { ...own, FamilyId: 0, FamilyRole: 2 };
const head = { ...own, FamilyRole: 2 };
const baby = row(0, { FamilyId: 0, Name: 'Baby' });

describe('the family that a form sends', () => {
  it.each([
    ['a number is corrected, a baby came meanwhile', [own, row(2)], [own, row(2)], [own, row(2), row(3)], [own, row(2), row(3)]],
    ['a number is corrected, the couple separated', [own, row(2)], [own, row(2)], [], []],
    ['the only relative is taken out, another came', [own, row(2)], [], [own, row(2), row(3)], [own, row(3)]],
    ['the only relative is taken out', [own, row(2)], [], [own, row(2)], []],
    ['one relative takes the place of the only other', [own, row(2)], [begun, row(3)], [own, row(2)], [head, row(3)]],
    ['a baby is added, and nobody else knew', [], [begun, baby], [], [begun, baby]],
    ['a baby is added after a wedding', [], [begun, baby], [own, row(2)], [own, baby, row(2)]],
    ['a baby is added after a divorce', [own, row(2)], [own, row(2), baby], [], [own, baby]],
  ])('%s', (_, opened, here, stored, sent) => {
    const person = (FamilyMembers: FamilyMemberItem[]): MemberModel => ({ ...emptyMember(), FamilyMembers });
    expect(personToSave(person(opened), person(here), person(stored)).FamilyMembers).toEqual(sent);
  });
});

it.each([
  ['a new street has no point on the map yet', { AddressLine: '9 New Street' }, { AddressLine: '9 New Street', Latitude: null }],
  ['the map has found the old street meanwhile', {}, { AddressLine: '1 Mill Lane', Latitude: 38 }],
])('%s', (_, change: Partial<AddressModel>, sent) => {
  const at = (address: Partial<AddressModel>): MemberModel => {
    const person = emptyMember();
    Object.assign(person.Address.Model, { AddressLine: '1 Mill Lane', Latitude: null }, address);
    return person;
  };
  expect(personToSave(at({}), at(change), at({ Latitude: 38 })).Address.Model).toMatchObject(sent);
});
