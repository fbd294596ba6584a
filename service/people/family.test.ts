import { FamilyRole } from '@app/core/enums/enums';
import { personToSave } from '@app/people/profile/person-to-save';
import type { FamilyMemberItem, MemberModel } from '@app/people/records/member-model';
import { RunningService } from '../start';
import { startForTest, TestClient } from '../testing/client';
import { people, Person } from './records';

const { Primary, Spouse, Child, Other } = FamilyRole;

let service: RunningService;
let admin: TestClient;
beforeEach(async () => {
  service = await startForTest();
  admin = await TestClient.signedIn(service, 'admin');
});
afterEach(() => service.stop());

const stored = (id: number) => service.store.get(people, id)!;
const opened = async (id: number): Promise<MemberModel> => (await admin.get(`Core/Member/Edit?id=${id}`)).ResultData.Model;
const idsOf = (rows: FamilyMemberItem[] | null) => rows!.map(({ MemberId }) => MemberId);
const save = async (model: MemberModel, change: Partial<MemberModel> = {}) =>
  expect((await admin.post('Core/Member/Update', { ...model, ...change })).Type).toBe('success');

async function add(FirstName: string, ...relatives: [id: number, role: FamilyRole][]): Promise<number> {
  const FamilyMembers = relatives.map(([MemberId, role]) => ({ MemberId, FamilyRole: role }));
  const { ResultData } = await admin.post('Core/Member/Create', {
    Name: { FirstName, SecondName: 'Holt' },
    Telephone: `703 555 ${FirstName.length}`,
    FamilyMembers: [{ IsCurrentMember: true, FamilyRole: Primary }, ...FamilyMembers],
  });
  return ResultData.Key;
}

/** The first names of all whose record is another one afterwards. */
async function changedBy(act: () => Promise<unknown>): Promise<string[]> {
  const parts = ({ LastModifiedOn: _, LastModifiedById: __, ...person }: Readonly<Person>) => JSON.stringify(person);
  const before = new Map(service.store.all(people).map((person) => [person.Id, parts(person)]));
  await act();
  const after = service.store.all(people);
  return after.filter((person) => before.get(person.Id) !== parts(person)).map(({ Name }) => Name.FirstName);
}

test('whoever left the family while a form was open is not joined again by it', async () => {
  const [tom, kim] = [await add('Tom'), await add('Kim')];
  const ingrid = await add('Ingrid', [tom, Spouse], [kim, Child]);
  const [form, formOfTom] = [await opened(ingrid), await opened(tom)];
  await save(form, { FamilyMembers: form.FamilyMembers!.filter(({ MemberId }) => MemberId !== tom) });
  expect(await changedBy(() => save(form, { Mobile: '571 555 0100' }))).toEqual(['Ingrid']);
  expect(await changedBy(() => save(formOfTom, { Mobile: '571 555 0101' }))).toEqual(['Tom']);
  expect(stored(tom).FamilyId).toBeNull();
});

test('a relative who is added in a form that was opened before the wedding joins the couple', async () => {
  const ann = await add('Ann');
  const form = await opened(ann);
  const [tom, kim] = [await add('Tom', [ann, Spouse]), await add('Kim')];
  const own = { IsCurrentMember: true, MemberId: ann, FamilyRole: Primary, FamilyId: 0, Name: '' };
  const FamilyMembers = [own, { MemberId: kim, FamilyRole: Child, Name: '' }];
  expect(await changedBy(() => save(form, { FamilyMembers }))).toEqual(['Kim']);
  expect(idsOf((await opened(ann)).FamilyMembers)).toEqual([tom, ann, kim]);
});

test('the double entry of a child of separated parents leaves both households as they are', async () => {
  const [atFather, atMother] = [await add('Ben'), await add('Benny')];
  const [father, mother] = [await add('Carl', [atFather, Child]), await add('Dora', [atMother, Child])];
  const changed = await changedBy(() => admin.post('Core/Member/FixMergeMemberManually', { from: atMother, to: atFather }));
  expect(changed).toEqual(['Ben']);
  const { FamilyMembers, RelatedFamilyMembers } = await opened(atFather);
  expect([idsOf(FamilyMembers), idsOf(RelatedFamilyMembers)]).toEqual([[father, atFather], [mother]]);
});

test('an only child with a second household stays related to the first parent, also when that one marries', async () => {
  const child = await add('Ben');
  const mother = await add('Dora', [child, Child]);
  const father = await add('Carl');
  const form = await opened(father);
  const own = { IsCurrentMember: true, MemberId: father, FamilyRole: Primary, Name: '' };
  const joins = { MemberId: child, FamilyRole: Child, Name: '', FamilyId: stored(child).FamilyId };
  expect(await changedBy(() => save(form, { FamilyMembers: [own, joins] }))).toEqual(['Ben', 'Carl']);
  expect(idsOf((await opened(child)).RelatedFamilyMembers)).toEqual([mother]);
  expect((await opened(mother)).FamilyMembers).toEqual([]);

  await add('Emil', [mother, Other]);
  expect(idsOf((await opened(child)).RelatedFamilyMembers)).toContain(mother);
});

test('a child with a second household stays related to the parent whose new marriage ends', async () => {
  const [child, wife] = [await add('Ben'), await add('Cleo')];
  const father = await add('Carl', [wife, Spouse], [child, Child]);
  const mother = await add('Dora');
  const form = await opened(mother);
  const own = { IsCurrentMember: true, MemberId: mother, FamilyRole: Primary, Name: '' };
  const joins = { MemberId: child, FamilyRole: Child, Name: '', FamilyId: stored(child).FamilyId };
  await save(form, { FamilyMembers: [own, joins] });
  expect(await changedBy(async () => save(await opened(father), { FamilyMembers: [] }))).toEqual(['Cleo']);
  expect(idsOf((await opened(child)).RelatedFamilyMembers)).toEqual([father]);
});

test('six households go through weddings, divorces, double entries and merges, and each save changes only whom it names', async () => {
  const id = new Map<string, number>();
  const enter = async (name: string, ...relatives: [name: string, role: FamilyRole][]) =>
    id.set(name, await add(name, ...relatives.map(([one, role]) => [id.get(one)!, role] as [number, FamilyRole])));
  const household = async (head: string, spouse: string, ...children: string[]) => {
    for (const name of [spouse, ...children]) await enter(name);
    await enter(head, [spouse, Spouse], ...children.map((name) => [name, Child] as [string, FamilyRole]));
  };
  await household('Adam', 'Ada', 'Abel');
  await household('Bob', 'Bea', 'Ben', 'Bill');
  await household('Carl', 'Cleo');
  await household('Dan', 'Dora', 'Dave');
  await enter('Emil');
  await enter('Eve', ['Emil', Child]);
  await enter('Fay');

  /** As the person form does it: the record as it is stored by then, with what was changed here. */
  const open = async (name: string) => {
    const form = await opened(id.get(name)!);
    return async (change: (person: MemberModel) => void) => {
      const here = structuredClone(form);
      change(here);
      await save(personToSave(form, here, await opened(form.Id)));
    };
  };
  const leaves = (name: string) => (person: MemberModel) => {
    const others = person.FamilyMembers!.filter(({ MemberId }) => MemberId !== id.get(name));
    person.FamilyMembers = others.length > 1 ? others : [];
  };
  const joins = (name: string, role: FamilyRole) => (person: MemberModel) => {
    const own = { IsCurrentMember: true, MemberId: person.Id, FamilyRole: Primary, FamilyId: 0, Name: '' };
    const FamilyId = stored(id.get(name)!).FamilyId;
    const row = { MemberId: id.get(name)!, FamilyRole: role, FamilyId, Name: '' };
    person.FamilyMembers = [...(person.FamilyMembers!.length ? person.FamilyMembers! : [own]), row];
  };
  const isCalled = (Mobile: string) => (person: MemberModel) => void (person.Mobile = Mobile);
  const [adam, bea, carl, eve, fay] = await Promise.all(['Adam', 'Bea', 'Carl', 'Eve', 'Fay'].map(open));

  const steps: [act: () => Promise<unknown>, changed: string[]][] = [
    [() => adam(leaves('Ada')), ['Ada']],
    [() => adam(isCalled('571 555 0101')), ['Adam']],
    [() => bea(isCalled('571 555 0102')), ['Bea']],
    [async () => (await open('Bob'))(leaves('Bea')), ['Bea']],
    [() => bea(isCalled('571 555 0103')), ['Bea']],
    [() => carl(leaves('Cleo')), ['Carl', 'Cleo']],
    [() => carl(joins('Bea', Spouse)), ['Carl', 'Bea']],
    [() => fay(joins('Emil', Child)), ['Fay', 'Emil']],
    [() => eve(isCalled('571 555 0104')), ['Eve']],
    [async () => (await open('Emil'))(isCalled('571 555 0105')), ['Emil']],
    [() => enter('David'), ['David']],
    [() => enter('Dolly', ['David', Child]), ['David', 'Dolly']],
    [() => admin.post('Core/Member/FixMergeMemberManually', { from: id.get('David'), to: id.get('Dave') }), ['Dave']],
    [() => fay(isCalled('571 555 0106')), ['Fay']],
  ];
  for (const [index, [act, changed]] of steps.entries())
    expect([index, (await changedBy(act)).sort()]).toEqual([index, changed.toSorted()]);
  const families = ['Adam', 'Bob', 'Carl', 'Dan', 'Emil', 'Eve'].map(async (name) => {
    const { FamilyMembers } = await opened(id.get(name)!);
    return FamilyMembers!.map((row) => row.Name.split(' ')[0]).join(' ');
  });
  expect(await Promise.all(families)).toEqual(['Adam Abel', 'Bob Ben Bill', 'Carl Bea', 'Dan Dora Dave', 'Fay Emil', '']);
});
