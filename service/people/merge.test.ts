import { ControlType, FamilyRole, Gender, MergeDuplicatesFilter, VolunteerStatus } from '@app/core/enums/enums';
import type { DuplicatesVm } from '@app/people/merge/duplicate-member-vm';
import { churchServices } from '../admin/records';
import { RunningService } from '../start';
import { startForTest, TestClient } from '../testing/client';
import { volunteers } from '../volunteers/records';
import { customFields } from './member-fields';
import { emptyPerson } from './new-person';
import { notes } from './notes';
import { families, groups, people, Person } from './records';

let service: RunningService;
let admin: TestClient;
beforeEach(async () => {
  service = await startForTest();
  admin = await TestClient.signedIn(service, 'admin');
});
afterEach(() => service.stop());

const stored = (id: number) => service.store.get(people, id)!;
const blank = () => emptyPerson(service.store, service.store.get(churchServices, service.store.all(people)[0].HomeChurchId)!);
const add = (FirstName: string, parts: Partial<Person> = {}) =>
  service.store.add(people, { ...blank(), Name: { ...blank().Name, FirstName, SecondName: 'Twice' }, ...parts });
const newFamily = () => service.store.add(families, { AccountId: blank().AccountId }).Id;
const merge = async (from: number, to: number) => (await admin.post('Core/Member/FixMergeMemberManually', { from, to })).Type;

test('what only the removed record knew stays with the kept one', async () => {
  const [first, second] = service.store.all(groups).map(({ Id }) => Id);
  const [short, long, ticks] = [ControlType.TextField, ControlType.TextArea, ControlType.CheckboxGroup].map(
    (control) => service.store.find(customFields, (field) => field.ControlType === control)!.Id,
  );
  const value = (ChurchServiceMemberFieldId: number, Value: unknown) => ({ ChurchServiceMemberFieldId, FieldKey: 0, Value });
  const known = { BaptismDate: '1990-05-06', UnsubscribeSms: true, Address: { ...blank().Address, AddressLine: '1 Mill Lane' } };
  const gone = add('Ann', {
    ...known,
    Email: 'old@example.org',
    GroupIds: [first, second],
    IsArchived: true,
    WorkInfo: { ...blank().WorkInfo, WorkPlace: 'The mill' },
    CustomFieldText: [value(short, 'old'), value(long, 'Peanuts\nPenicillin'), value(0, 'only here')],
    CustomFieldList: [value(ticks, [1, 3])],
  });
  const kept = add('Anne', {
    Email: 'new@example.org',
    GroupIds: [second],
    CustomFieldText: [value(short, 'new'), value(long, 'Peanuts')],
    CustomFieldList: [value(ticks, [1, 2])],
  });
  await admin.post('Core/Member/AddMemberNote', { MemberId: gone.Id, Note: 'Sings alto' });
  const noteId = service.store.all(notes).at(-1)!.Id;

  expect(await merge(gone.Id, kept.Id)).toBe('success');
  expect(stored(gone.Id)).toBeUndefined();
  expect(stored(kept.Id)).toMatchObject({
    ...known,
    Name: { FirstName: 'Anne' },
    Email: 'new@example.org',
    GroupIds: [second, first],
    IsArchived: false,
    WorkInfo: { WorkPlace: 'The mill' },
    CustomFieldText: [value(short, 'new'), value(long, 'Peanuts\nPenicillin'), value(0, 'only here')],
    CustomFieldList: [value(ticks, [1, 2, 3])],
  });
  expect(service.store.get(notes, noteId)!.MemberId).toBe(kept.Id);
});

test.each([
  { at: 'nobody', with: 'her child', family: ['Child'], related: [] },
  { at: 'Tom', with: 'her child', family: ['Child', 'Tom'], related: [] },
  { at: 'Tom', with: 'Bob and her child', family: ['Tom'], related: ['Bob', 'Child'] },
])('a mother entered once with $at and once with $with keeps them all, whichever entry stays', async (one) => {
  for (const keepsFirst of [true, false]) {
    const entry = (relatives: string) => {
      const FamilyId = newFamily();
      for (const FirstName of ['Tom', 'Bob'].filter((name) => relatives.includes(name)))
        add(FirstName, { FamilyId, FamilyRole: FamilyRole.Primary });
      if (relatives.includes('child')) add('Child', { FamilyId, FamilyRole: FamilyRole.Child });
      return add('Ann', relatives === 'nobody' ? {} : { FamilyId, FamilyRole: FamilyRole.Spouse });
    };
    const [first, second] = [entry(one.at), entry(one.with)];
    const [gone, kept] = keepsFirst ? [second, first] : [first, second];
    expect(await merge(gone.Id, kept.Id)).toBe('success');
    const { Model } = (await admin.get(`Core/Member/MemberDashboard?id=${kept.Id}`)).ResultData;
    const namesIn = (rows: { Name: string; IsCurrentMember: boolean }[]) =>
      rows.flatMap(({ Name, IsCurrentMember }) => (IsCurrentMember ? [] : Name.split(' ')[0])).sort();
    const sides = [namesIn(Model.FamilyMembers), namesIn(Model.RelatedFamilyMembers)];
    // Of two husbands, the kept entry's stays.
    expect(keepsFirst || one.related.length === 0 ? sides : sides.toReversed()).toEqual([one.family, one.related]);
  }
});

test('a family that holds both records keeps its head', async () => {
  const FamilyId = newFamily();
  const [gone, kept] = [FamilyRole.Primary, FamilyRole.Other, FamilyRole.Child].map((role) =>
    add('Ann', { FamilyId, FamilyRole: role }),
  );
  await merge(gone.Id, kept.Id);
  expect(stored(kept.Id)).toMatchObject({ FamilyId, FamilyRole: FamilyRole.Primary });
});

test('a restored person finds the spouse, whose record was saved meanwhile', async () => {
  const FamilyId = newFamily();
  const [ann, tom] = [FamilyRole.Primary, FamilyRole.Spouse].map((role) => add('Ann', { FamilyId, FamilyRole: role }));
  await admin.post(`Core/Member/Delete/${tom.Id}`, null);
  const { Model } = (await admin.get(`Core/Member/Edit?id=${ann.Id}`)).ResultData;
  expect((await admin.post('Core/Member/Update', Model)).Type).toBe('success');
  await admin.post(`Core/Member/RestoreDeletedMember/${tom.Id}`, null);
  expect([ann, tom].map(({ Id }) => stored(Id).FamilyId)).toEqual([FamilyId, FamilyId]);
});

test("of two places in one volunteers' role the answered one stays", async () => {
  const [gone, kept] = [add('Ann'), add('Anne')];
  const place = (MemberId: number, Status: VolunteerStatus) =>
    service.store.add(volunteers, { ...service.store.all(volunteers)[0], MemberId, Status });
  place(kept.Id, VolunteerStatus.Pending);
  const accepted = place(gone.Id, VolunteerStatus.Accepted);
  await merge(gone.Id, kept.Id);
  expect(service.store.all(volunteers).filter(({ MemberId }) => MemberId === kept.Id)).toEqual([
    { ...accepted, MemberId: kept.Id },
  ]);
});

test('nobody is merged with themselves, with one of another church, or with one who waits for approval', async () => {
  const own = add('Ann');
  const foreign = service.store.find(people, ({ AccountId }) => AccountId !== own.AccountId)!;
  const waiting = add('Anne', { IsPendingApproval: true });
  const pairs = [
    [own, own],
    [own, foreign],
    [foreign, own],
    [waiting, own],
  ];
  for (const [from, to] of pairs) {
    expect(await merge(from.Id, to.Id)).toBe('error');
    expect(stored(from.Id)).toBeDefined();
  }
});

test('a person who stands in two groups is merged once; relatives who share a number are no duplicates', async () => {
  const FamilyId = newFamily();
  const trio = [add("D'Ann"), add('D’Ann', { Email: 'ann@twice.org' }), add('Annie', { Email: 'ANN@twice.org' })];
  for (const name of ['Tom', 'Eve']) add(name, { FamilyId, Mobile: '555 0199' });
  for (const name of ['Ada', 'Bea', 'Cleo', 'Dina', 'Fay', 'Hope']) add(name, { Mobile: '555 0100' });
  for (const Mobile of ['000 000 0000', '+1 000 000 0000'])
    for (const name of ['Ida', 'Joan']) add(name + Mobile.length, { Mobile });
  // A couple whom nobody has put into one family.
  for (const one of ['Male', 'Female'] as const) add(one, { Gender: Gender[one], Email: 'home@twice.org' });
  const search = async (excludesRelatives: boolean) => {
    const query = `mergeDuplicatesFilter=${MergeDuplicatesFilter.All}&excludeSameFamilyMembers=${excludesRelatives}`;
    const found: DuplicatesVm[] = (await admin.get(`Core/Member/GetDuplicateMembers?${query}`)).ResultData;
    return found.filter(({ Value }) => Value[0].Text.includes('Twice'));
  };
  expect((await search(false)).map(({ Key }) => Key)).toEqual(["D'Ann Twice", 'ann@twice.org', '555 0199']);

  const found = await search(true);
  await admin.post(
    'Core/Member/FixDuplicateMembers',
    found.map(({ Value }) => Value),
  );
  expect(trio.flatMap(({ Id }) => stored(Id)?.Email.toLowerCase() ?? [])).toEqual(['ann@twice.org']);
});

test('of two entries the newer one is proposed to be kept, but not with the address that a relative has typed', async () => {
  const own = add('Ann', { Email: 'ann@twice.org', LastModifiedOn: '2026-01-01T08:00:00.000Z' });
  const newer = add('Ann', { LastModifiedOn: '2026-02-01T08:00:00.000Z' });
  add('Ann', { Email: 'max@twice.org', LastModifiedOn: '2026-03-01T08:00:00.000Z', IsNamedByRelative: true });
  const query = `mergeDuplicatesFilter=${MergeDuplicatesFilter.Name}&excludeSameFamilyMembers=true`;
  const proposed = async () => {
    const found: DuplicatesVm[] = (await admin.get(`Core/Member/GetDuplicateMembers?${query}`)).ResultData;
    return found.find(({ Key }) => Key === 'Ann Twice')!.Value.find(({ IsSelected }) => IsSelected)!.Id;
  };
  expect(await proposed()).toBe(newer.Id);
  service.store.remove(people, newer.Id);
  expect(await proposed()).toBe(own.Id);
});

test('father and son stay two people, also through an entry with the address of the one and the number of the other', async () => {
  const FamilyId = newFamily();
  const father = add('Tom', { FamilyId, FamilyRole: FamilyRole.Primary, Email: 'tom@twice.org' });
  const son = add('Tom', { FamilyId, FamilyRole: FamilyRole.Child, Mobile: '555 0177' });
  const both = add('T.', { Email: 'tom@twice.org', Mobile: '555 0177' });
  const groups = [father, son].map(({ Id }) => [
    { Id, IsSelected: false },
    { Id: both.Id, IsSelected: true },
  ]);
  expect((await admin.post('Core/Member/FixDuplicateMembers', groups)).Type).toBe('success');
  expect([father, son, both].flatMap(({ Id }) => stored(Id)?.FamilyRole ?? [])).toEqual([FamilyRole.Child, FamilyRole.Primary]);
});

test('somebody who is in one family twice, as a child and as its head, becomes one person with the birthday of both', async () => {
  const known = { FamilyId: newFamily(), Birthdate: '1999-01-02' };
  const twice = [FamilyRole.Child, FamilyRole.Primary].map((role) => add('Ben', { ...known, FamilyRole: role }));
  await admin.post('Core/Member/FixDuplicateMembers', [twice.map(({ Id }, at) => ({ Id, IsSelected: at === 0 }))]);
  expect(twice.filter(({ Id }) => stored(Id))).toHaveLength(1);
});

test('people with different birth dates are never proposed as one, nor merged through a third entry', async () => {
  const FamilyId = newFamily();
  const father = add('Tom', { FamilyId, FamilyRole: FamilyRole.Primary, Birthdate: '1960-05-06' });
  const son = add('Tom', { FamilyId, FamilyRole: FamilyRole.Child, Birthdate: '1990-07-08', Mobile: '555 0177' });
  const query = `mergeDuplicatesFilter=${MergeDuplicatesFilter.All}&excludeSameFamilyMembers=false`;
  const search = async (): Promise<DuplicatesVm[]> => {
    const found: DuplicatesVm[] = (await admin.get(`Core/Member/GetDuplicateMembers?${query}`)).ResultData;
    return found.filter(({ Value }) => Value[0].Text.includes('Twice'));
  };
  expect(await search()).toEqual([]);
  // The office seldom knows a father's birthday, and here not the son's either.
  for (const unknown of [[father], [father, son]]) {
    for (const one of unknown) service.store.save(people, { ...one, Birthdate: null });
    expect(await search()).toEqual([]);
    for (const one of unknown) service.store.save(people, one);
  }

  const twin = add('Tom', { Birthdate: '1990-07-08' });
  const [{ Value }, ...others] = await search();
  expect(Value.map(({ Id }) => Id)).toEqual([son.Id, twin.Id]);
  expect(Value[0].Text).toMatch(/07\/08\/1990 - \u2068Child\u2069 - \u2068555 0177\u2069$/);
  expect(others).toEqual([]);

  // Somebody who has the father's address and the son's number.
  const both = add('T.', { Email: 'tom@twice.org', Mobile: '555 0177' });
  service.store.save(people, { ...father, Email: 'tom@twice.org' });
  const groups = (await search()).map((group) => group.Value);
  expect(groups.filter((group) => group.some(({ Id }) => Id === both.Id))).toHaveLength(2);
  expect((await admin.post('Core/Member/FixDuplicateMembers', groups)).Type).toBe('success');
  const left = [father, son, twin, both].flatMap(({ Id }) => stored(Id) ?? []);
  expect(left.map(({ Birthdate }) => Birthdate).sort()).toEqual(['1960-05-06', '1990-07-08']);
});
