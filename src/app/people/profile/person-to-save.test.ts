import { emptyMember } from '../records/empty-member';
import type { AddressModel, FamilyMemberItem, MemberModel } from '../records/member-model';
import { personToSave } from './person-to-save';

const row = (MemberId: number, more: Partial<FamilyMemberItem> = {}) =>
  ({ MemberId, FamilyId: 5, FamilyRole: 4, ...more }) as FamilyMemberItem;
const own = row(1, { IsCurrentMember: true, FamilyRole: 3 });
const begun = { ...own, FamilyId: 0, FamilyRole: 2 };
const head = { ...own, FamilyRole: 2 };
const [son, mother] = [row(1, { IsCurrentMember: true }), row(4, { FamilyRole: 2 })];
const baby = row(0, { FamilyId: 0, Name: 'Baby' });

describe('the family that a form sends', () => {
  it.each([
    ['a number is corrected, a baby came meanwhile', [own, row(2)], [own, row(2)], [own, row(2), row(3)], [own, row(2), row(3)]],
    ['a number is corrected, the couple separated', [own, row(2)], [own, row(2)], [], []],
    ['the only relative is taken out, another came', [own, row(2)], [], [own, row(2), row(3)], [own, row(3)]],
    ['the only relative is taken out', [own, row(2)], [], [own, row(2)], []],
    ['a son moves out, a baby came meanwhile', [son, mother], [], [son, mother, row(3)], []],
    ['he takes his sister along', [son, mother, row(2)], [son, row(2)], [son, mother, row(2), row(3)], [son, row(2)]],
    ['one relative takes the place of the only other', [own, row(2)], [begun, row(3)], [own, row(2)], [head, row(3)]],
    ['a baby is added, and nobody else knew', [], [begun, baby], [], [begun, baby]],
    ['a baby is added after a wedding', [], [begun, baby], [own, row(2)], [own, baby, row(2)]],
    ['a baby is added after a divorce', [own, row(2)], [own, row(2), baby], [], [own, baby]],
  ])('%s', (_, opened, here, stored, sent) => {
    const person = (FamilyMembers: FamilyMemberItem[]): MemberModel => ({ ...emptyMember(), FamilyMembers });
    expect(personToSave(person(opened), person(here), person(stored)).FamilyMembers).toEqual(sent);
  });
});

const street = { AddressLine: '9 New Street' };

it.each([
  ['a new street has no point on the map yet', {}, street, { Latitude: 38 }, { ...street, Latitude: null }],
  ['the map has found the old street elsewhere', {}, {}, { Latitude: 38 }, { AddressLine: '1 Mill Lane', Latitude: 38 }],
  ['the map has found it here', { Latitude: 39 }, { Latitude: 39 }, {}, { AddressLine: '1 Mill Lane', Latitude: 39 }],
  ['it was found here, and they moved', { Latitude: 39 }, { Latitude: 39 }, street, { ...street, Latitude: null }],
])('%s', (_, opened: Partial<AddressModel>, here: Partial<AddressModel>, stored: Partial<AddressModel>, sent) => {
  const at = (address: Partial<AddressModel>): MemberModel => {
    const person = emptyMember();
    Object.assign(person.Address.Model, { AddressLine: '1 Mill Lane', Latitude: null }, address);
    return person;
  };
  expect(personToSave(at(opened), at(here), at(stored)).Address.Model).toMatchObject(sent);
});
