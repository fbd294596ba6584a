import { FamilyRole } from '@app/core/enums/enums';
import { personToSave } from '@app/people/profile/person-to-save';
import type { FamilyMemberItem, MemberModel } from '@app/people/records/member-model';
import { roleAssignments, users } from '../account/records';
import { daysFrom } from '../framework/days';
import { RunningService } from '../start';
import { startForTest, TestClient } from '../testing/client';
import { people, Person } from './records';
import { revisions } from './revisions';

const { Primary, Spouse, Child, Other } = FamilyRole;

let service: RunningService;
let admin: TestClient;
beforeEach(async () => {
  service = await startForTest();
  admin = await TestClient.signedIn(service, 'admin');
  entered.clear();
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

/** Of everybody whom a test has entered. */
const entered = new Map<string, number>();
const enter = async (name: string, ...relatives: [name: string, role: FamilyRole][]) =>
  entered.set(name, await add(name, ...relatives.map(([one, role]) => [entered.get(one)!, role] as [number, FamilyRole])));
const household = async (head: string, spouse: string, ...children: string[]) => {
  for (const name of [spouse, ...children]) await enter(name);
  await enter(head, [spouse, Spouse], ...children.map((name) => [name, Child] as [string, FamilyRole]));
};

/** As the person form does it: the record as it is stored by then, with what was changed here. */
const open = async (name: string) => {
  const form = await opened(entered.get(name)!);
  return async (change: (person: MemberModel) => void) => {
    const here = structuredClone(form);
    change(here);
    await save(personToSave(form, here, await opened(form.Id)));
  };
};
const leaves = (name: string) => (person: MemberModel) => {
  const others = person.FamilyMembers!.filter(({ MemberId }) => MemberId !== entered.get(name));
  person.FamilyMembers = others.length > 1 ? others : [];
};
const joins = (name: string, role: FamilyRole) => (person: MemberModel) => {
  const own = { IsCurrentMember: true, MemberId: person.Id, FamilyRole: Primary, FamilyId: 0, Name: '' };
  const FamilyId = stored(entered.get(name)!).FamilyId;
  const row = { MemberId: entered.get(name)!, FamilyRole: role, FamilyId, Name: '' };
  person.FamilyMembers = [...(person.FamilyMembers!.length ? person.FamilyMembers! : [own]), row];
};

/** Each family once, its parents first, and who is related to whom besides. */
async function drawn() {
  const families = new Set<string>();
  const related: Record<string, string> = {};
  const firstNames = (rows: FamilyMemberItem[]) => rows.map(({ Name }) => Name.split(' ')[0]);
  for (const one of entered.values()) {
    const { FamilyMembers, RelatedFamilyMembers, Name } = await opened(one);
    const parents = FamilyMembers!.filter(({ FamilyRole: role }) => role === Primary || role === Spouse);
    const others = FamilyMembers!.filter((row) => !parents.includes(row));
    families.add([firstNames(parents).join('+'), ...firstNames(others).sort()].join(' '));
    related[Name.FirstName] = firstNames(RelatedFamilyMembers!).sort().join(' ');
  }
  return { families: [...families].filter(Boolean).sort().join(', '), related };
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
  expect((await opened(tom)).FamilyMembers).toEqual([]);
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
  let message = '';
  const merge = async () =>
    ({ Message: message } = await admin.post('Core/Member/FixMergeMemberManually', { from: atMother, to: atFather }));
  expect(await changedBy(merge)).toEqual(['Ben']);
  expect(message).toContain('In no family now: Dora Holt.');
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
  await save(await opened(father), { FamilyMembers: [] });
  expect(idsOf((await opened(child)).RelatedFamilyMembers)).toEqual([father, wife]);
});

test('six households go through weddings, divorces, double entries and merges, and each save changes only whom it names', async () => {
  await household('Adam', 'Ada', 'Abel');
  await household('Bob', 'Bea', 'Ben', 'Bill');
  await household('Carl', 'Cleo');
  await household('Dan', 'Dora', 'Dave');
  await enter('Emil');
  await enter('Eve', ['Emil', Child]);
  await enter('Fay');

  const isCalled = (Mobile: string) => (person: MemberModel) => void (person.Mobile = Mobile);
  const [adam, bea, carl, eve, fay] = await Promise.all(['Adam', 'Bea', 'Carl', 'Eve', 'Fay'].map(open));

  const steps: [act: () => Promise<unknown>, changed: string[]][] = [
    [() => adam(leaves('Ada')), ['Abel', 'Ada', 'Adam']],
    [() => adam(isCalled('571 555 0101')), ['Adam']],
    [() => bea(isCalled('571 555 0102')), ['Bea']],
    [async () => (await open('Bob'))(leaves('Bea')), ['Bea', 'Ben', 'Bill', 'Bob']],
    [() => bea(isCalled('571 555 0103')), ['Bea']],
    [() => carl(leaves('Cleo')), ['Carl', 'Cleo']],
    [() => carl(joins('Bea', Spouse)), ['Bea', 'Ben', 'Bill', 'Bob', 'Carl']],
    [() => fay(joins('Emil', Child)), ['Fay', 'Emil']],
    [() => eve(isCalled('571 555 0104')), ['Eve']],
    [async () => (await open('Emil'))(isCalled('571 555 0105')), ['Emil']],
    [() => enter('David'), ['David']],
    [() => enter('Dolly', ['David', Child]), ['David', 'Dolly']],
    [() => admin.post('Core/Member/FixMergeMemberManually', { from: entered.get('David'), to: entered.get('Dave') }), ['Dave']],
    [() => fay(isCalled('571 555 0106')), ['Fay']],
  ];
  for (const [index, [act, changed]] of steps.entries())
    expect([index, (await changedBy(act)).sort()]).toEqual([index, changed.toSorted()]);
  const families = ['Adam', 'Bob', 'Carl', 'Dan', 'Emil', 'Eve'].map(async (name) => {
    const { FamilyMembers } = await opened(entered.get(name)!);
    return FamilyMembers!.map((row) => row.Name.split(' ')[0]).join(' ');
  });
  expect(await Promise.all(families)).toEqual(['Adam Abel', 'Bob Ben Bill', 'Carl Bea', 'Dan Dora Dave', 'Fay Emil', '']);
});

test('a year of a church: everybody has the family that somebody would draw', async () => {
  await household('Otto', 'Olga', 'Emil', 'Finn');
  await household('Max', 'Mia', 'Lea');
  const merge = async (from: string, to: string) => {
    const [gone, kept] = [from, to].map((name) => entered.get(name)!);
    expect((await admin.post('Core/Member/FixMergeMemberManually', { from: gone, to: kept })).Type).toBe('success');
    entered.delete(from);
  };
  const change = async (name: string, ...changes: ((person: MemberModel) => void)[]) =>
    (await open(name))((person) => changes.forEach((one) => one(person)));
  const birth = async (parent: string, FirstName: string) => {
    const MemberData = { Name: { FirstName, SecondName: 'Holt' } } as MemberModel;
    await change(parent, ({ FamilyMembers }) => FamilyMembers!.push({ FamilyRole: Child, MemberData, Name: '' }));
    entered.set(FirstName, service.store.all(people).at(-1)!.Id);
  };
  const everybody: Record<string, string | undefined> = Object.fromEntries(
    ['Otto', 'Olga', 'Emil', 'Finn', 'Max', 'Mia', 'Lea'].map((name) => [name, '']),
  );
  const steps: [act: () => Promise<unknown>, families: string, related: Record<string, string | undefined>][] = [
    [() => birth('Otto', 'Ida'), 'Max+Mia Lea, Otto+Olga Emil Finn Ida', { Ida: '' }],
    // A son moves out.
    [
      () => change('Emil', ...['Otto', 'Olga', 'Finn', 'Ida'].map(leaves)),
      'Max+Mia Lea, Otto+Olga Finn Ida',
      { Emil: 'Finn Ida Olga Otto', Otto: 'Emil', Olga: 'Emil', Finn: 'Emil', Ida: 'Emil' },
    ],
    // A wedding.
    [
      () => change('Finn', ...['Otto', 'Olga', 'Ida'].map(leaves), joins('Lea', Spouse)),
      'Finn+Lea, Max+Mia, Otto+Olga Ida',
      {
        Lea: 'Max Mia',
        Finn: 'Emil Ida Olga Otto',
        Emil: 'Finn Ida Lea Olga Otto',
        Otto: 'Emil Finn Lea',
        Olga: 'Emil Finn Lea',
        Ida: 'Emil Finn Lea',
      },
    ],
    // A divorce.
    [
      () => change('Otto', ...['Olga', 'Ida'].map(leaves)),
      'Finn+Lea, Max+Mia, Olga Ida',
      { Otto: 'Emil Finn Ida Lea Olga', Olga: 'Emil Finn Lea Otto', Ida: 'Emil Finn Lea Otto' },
    ],
    // A mother stands there twice, once with her husband and once with her child.
    [
      () => enter('Tim').then(() => enter('Mimi', ['Tim', Child])),
      'Finn+Lea, Max+Mia, Mimi Tim, Olga Ida',
      { Tim: '', Mimi: '' },
    ],
    [() => merge('Mimi', 'Mia'), 'Finn+Lea, Max+Mia Tim, Olga Ida', { Mimi: undefined, Lea: 'Max Mia Tim' }],
    // A child stands there twice, once in each household.
    [
      () => enter('Idi').then(() => change('Otto', joins('Idi', Child))),
      'Finn+Lea, Max+Mia Tim, Olga Ida, Otto Idi',
      {
        Idi: '',
        Emil: 'Finn Ida Idi Lea Olga Otto',
        Finn: 'Emil Ida Idi Olga Otto',
        Olga: 'Emil Finn Idi Lea Otto',
        Ida: 'Emil Finn Idi Lea Otto',
      },
    ],
    [
      () => merge('Idi', 'Ida'),
      'Finn+Lea, Max+Mia Tim, Olga Ida',
      {
        Idi: undefined,
        Emil: 'Finn Ida Lea Olga Otto',
        Finn: 'Emil Ida Olga Otto',
        Olga: 'Emil Finn Lea Otto',
        Ida: 'Emil Finn Lea Otto',
      },
    ],
  ];
  for (const [act, families, related] of steps) {
    await act();
    expect(await drawn()).toEqual({ families, related: Object.assign(everybody, related) });
  }
});

/** Signs in as this person, whose own account is replaced. */
const memberAs = async (name: string) => {
  const MemberId = entered.get(name)!;
  const user = service.store.find(users, ({ UserName }) => UserName === 'member@demo.church')!;
  service.store.removeWhere(users, (one) => one.MemberId === MemberId && one.Id !== user.Id);
  service.store.save(users, { ...user, MemberId });
  return TestClient.signedIn(service, 'member');
};
const profile = async (by: TestClient, id: number): Promise<MemberModel> =>
  (await by.get(`Member/Profile/Edit?id=${id}`)).ResultData.Model;

test('sons who move out in one save are each alone, and related to their parents and each other', async () => {
  await household('Otto', 'Olga', 'Emil', 'Finn');
  await (
    await open('Otto')
  )((person) => ['Emil', 'Finn'].forEach((name) => leaves(name)(person)));
  expect(await drawn()).toEqual({
    families: 'Otto+Olga',
    related: { Otto: 'Emil Finn', Olga: 'Emil Finn', Emil: 'Finn Olga Otto', Finn: 'Emil Olga Otto' },
  });
});

test('after a divorce each reads no more than names of the other household, and only of whom the directory lists', async () => {
  await household('Otto', 'Olga', 'Finn');
  await enter('Karl');
  await (
    await open('Otto')
  )((person) => ['Olga', 'Finn'].forEach((name) => leaves(name)(person)));
  await (
    await open('Karl')
  )(joins('Olga', Spouse));
  const { FamilyId } = stored(entered.get('Olga')!);
  const otto = stored(entered.get('Otto')!);
  service.store.save(people, { ...otto, RelatedFamilyIds: [...otto.RelatedFamilyIds, FamilyId!] });
  const change = (name: string, parts: Partial<Person>) =>
    service.store.save(people, { ...stored(entered.get(name)!), PhotoPath: '/photo.jpg', Mobile: '571 555 0199', ...parts });
  change('Karl', {});
  change('Finn', {});
  change('Olga', { UnsubscribeFromMemberDirectory: true });

  const member = await memberAs('Otto');
  const shown = async () => {
    const model = await profile(member, entered.get('Otto')!);
    return {
      model,
      rows: model.RelatedFamilyMembers!.map(({ Name, Mobile, PhotoPath }) => [Name.split(' ')[0], Mobile, PhotoPath]),
    };
  };
  const { model, rows } = await shown();
  expect(rows.sort()).toEqual([
    ['Finn', null, null],
    ['Karl', null, null],
  ]);

  // Whom the own form didn't show stays related.
  expect((await member.post('Member/Profile/Update', model)).Type).toBe('success');
  change('Olga', { UnsubscribeFromMemberDirectory: false });
  expect((await shown()).rows.map(([name]) => name).sort()).toEqual(['Finn', 'Karl', 'Olga']);
});

describe.each([true, false])(
  'whom a member or a newcomer has typed as a relative, and the office merges (typed entry kept: %s),',
  (isTypedKept) => {
    /** Whose record or gifts somebody reads, and in brackets of whom they learn the name. */
    const readBy = async (name: string) => {
      const member = await memberAs(name);
      const { RelatedFamilyMembers } = await profile(member, entered.get(name)!);
      const read: string[] = RelatedFamilyMembers!.map((row) => `(${row.Name.split(' ')[0]})`);
      for (const [one, MemberId] of entered) {
        const gifts = await member.post('Member/Giving/ListMemberGivings', { MemberId });
        if ((await profile(member, MemberId)).Id || gifts.Type !== 'error') read.push(one);
      }
      return read.sort().join(' ');
    };
    const types = async (by: string, FirstName: string, role: FamilyRole) => {
      const member = await memberAs(by);
      const model = await profile(member, entered.get(by)!);
      const own = { IsCurrentMember: true, MemberId: model.Id, FamilyRole: Primary };
      const relative = { FamilyRole: role, MemberData: { Name: { FirstName, SecondName: 'Holt' } } };
      const FamilyMembers = [...(model.FamilyMembers!.length ? model.FamilyMembers! : [own]), relative];
      expect((await member.post('Member/Profile/Update', { ...model, FamilyMembers })).Type).toBe('success');
      return service.store.all(people).at(-1)!.Id;
    };
    const register = async (...family: [name: string, role: FamilyRole][]) => {
      const settings = (await admin.get('Core/MemberAccessSettings/GetChurchServiceSetting')).ResultData.Model;
      await admin.post('Core/MemberAccessSettings/Update', { ...settings, EnableCustomRegistration: true });
      const FamilyMembers = family.map(([FirstName, role], index) => ({
        Name: { FirstName, SecondName: 'Holt' },
        FamilyRole: role,
        Email: index ? '' : `${FirstName}@example.org`,
      }));
      await TestClient.visitor(service).post('Member/Accounts/RegisterFamilyMembers', { FamilyMembers });
      const ids = service.store
        .all(people)
        .map(({ Id }) => Id)
        .slice(-family.length);
      expect((await admin.post(`Core/MemberAccessSettings/AcceptPendingApproval/${ids[0]}`, 0)).Type).toBe('success');
      return ids;
    };
    const merge = async (typed: number, name: string) => {
      const [from, to] = isTypedKept ? [entered.get(name)!, typed] : [typed, entered.get(name)!];
      expect((await admin.post('Core/Member/FixMergeMemberManually', { from, to })).Type).toBe('success');
      entered.set(name, to);
    };

    test("stays with the own family, which the others don't read", async () => {
      await household('Max', 'Mia');
      await enter('Ruth');
      await enter('Ben');
      await enter('Rita', ['Ben', Child]);
      await household('Otto', 'Olga', 'Finn');
      const families = 'Max+Mia, Otto+Olga Finn, Rita Ben';
      for (const role of [Spouse, Other])
        for (const name of ['Ruth', 'Rita', 'Olga', 'Finn']) {
          await merge(await types('Max', name, role), name);
          expect([name, await readBy('Max'), (await drawn()).families]).toEqual([name, 'Max Mia', families]);
        }

      // Nor by way of the household that a relative has when they are taken off again.
      const typed = await types('Max', 'Olga', Other);
      await (
        await open('Max')
      )((person) => void (person.FamilyMembers = person.FamilyMembers!.filter(({ MemberId }) => MemberId !== typed)));
      await merge(typed, 'Olga');
      expect([await readBy('Max'), (await drawn()).families]).toEqual(['Max Mia', families]);

      const [nick, rita, ben] = await register(['Nick', Child], ['Rita', Primary], ['Ben', Child]);
      entered.set('Nick', nick);
      await merge(rita, 'Rita');
      await merge(ben, 'Ben');
      expect([await readBy('Nick'), (await drawn()).families]).toEqual(['Nick', families]);
    });

    test.each([
      ['entered by the office', 0, 1, 2],
      ['entered by the office', 2, 1, 0],
      ['registered by the wife', 0, 1, 2],
      ['registered by the wife', 2, 1, 0],
    ])('is together again with a family %s that has registered anew, merged in the order %i %i %i', async (origin, ...order) => {
      if (origin === 'entered by the office') await household('Otto', 'Olga', 'Finn');
      else {
        const [olga, otto, finn] = await register(['Olga', Spouse], ['Otto', Primary], ['Finn', Child]);
        entered.set('Otto', otto).set('Olga', olga).set('Finn', finn);
      }
      const names = ['Otto', 'Olga', 'Finn'];
      const [otto, olga, finn, ida] = await register(['Otto', Primary], ['Olga', Spouse], ['Finn', Child], ['Ida', Child]);
      entered.set('Ida', ida);
      for (const index of order) await merge([otto, olga, finn][index], names[index]);
      expect(await drawn()).toMatchObject({ families: 'Otto+Olga Finn Ida' });
    });

    test.each([
      ['before', 'Max Mia Olga', 'Max+Mia+Olga'],
      ['after', 'Max Mia', 'Max+Mia, Otto+Olga'],
    ])(
      'stays with whoever typed her first if another member types her %s her husband registers her, until the office moves her',
      async (turn, read, families) => {
        await household('Max', 'Mia');
        const early = turn === 'before' && (await types('Max', 'Olga', Spouse));
        const [otto, olga] = await register(['Otto', Primary], ['Olga', Spouse]);
        entered.set('Otto', otto).set('Olga', olga);
        await merge(early || (await types('Max', 'Olga', Spouse)), 'Olga');
        expect([await readBy('Max'), (await drawn()).families]).toEqual([read, families]);

        await (
          await open('Otto')
        )(joins('Olga', Spouse));
        await enter('Olly');
        await merge(entered.get('Olly')!, 'Olga');
        entered.delete('Olly');
        expect([await readBy('Max'), (await drawn()).families.replace('Olly', 'Olga')]).toEqual([
          'Max Mia',
          'Max+Mia, Otto+Olga',
        ]);
      },
    );

    test.each([
      ['a son who has married', 'Finn', 'Finn+Nina Ida, Otto+Olga'],
      ['a husband who has left his wife', 'Otto', 'Otto+Olga Finn Ida'],
    ])('brings %s, and registers with his new wife, into no household of three parents', async (_, name, families) => {
      await household('Otto', 'Olga', 'Finn');
      const [himself, nina, ida] = await register([name, Primary], ['Nina', Spouse], ['Ida', Child]);
      entered.set('Nina', nina).set('Ida', ida);
      await merge(himself, name);
      expect((await drawn()).families).toBe(families);
    });

    test("stays out of the member's family also after the office has put that whole family into another one", async () => {
      for (const name of ['Ruth', 'Max', 'Anna']) await enter(name);
      const typed = await types('Max', 'Ruth', Other);
      entered.set('typed', typed);
      await (
        await open('Anna')
      )((person) => (joins('Max', Spouse)(person), joins('typed', Other)(person)));
      entered.delete('typed');
      await merge(typed, 'Ruth');
      expect([await readBy('Max'), (await drawn()).families]).toEqual(['Anna Max', 'Anna+Max']);
    });

    test("stays out of a group leader's family, too, who has typed them in the form of the office", async () => {
      await enter('Ruth');
      const { Id, MemberId } = service.store.find(users, ({ UserName }) => UserName === 'leader@demo.church')!;
      const { GroupIds } = service.store.find(roleAssignments, ({ UserId }) => UserId === Id)!;
      service.store.save(people, { ...stored(MemberId), GroupIds });
      const leader = await TestClient.signedIn(service, 'leader');
      const { Model } = (await leader.get(`Core/Member/Edit?id=${MemberId}`)).ResultData;
      const own = { IsCurrentMember: true, MemberId, FamilyRole: Primary };
      const MemberData = { Name: { FirstName: 'Ruth', SecondName: 'Holt' }, SelectedGroupsIds: GroupIds };
      const FamilyMembers = [...(Model.FamilyMembers.length ? Model.FamilyMembers : [own]), { FamilyRole: Other, MemberData }];
      expect((await leader.post('Core/Member/Update', { ...Model, FamilyMembers })).Type).toBe('success');
      await merge(service.store.all(people).at(-1)!.Id, 'Ruth');
      expect((await profile(leader, entered.get('Ruth')!)).Id).toBe(0);
    });

    test('follows the mother who has typed them to the husband whom the office knows', async () => {
      await household('Otto', 'Olga');
      await enter('Olly');
      entered.set('Finn', await types('Olly', 'Finn', Child));
      await merge(entered.get('Olly')!, 'Olga');
      entered.delete('Olly');
      expect((await drawn()).families).toBe(`Otto+${isTypedKept ? 'Olly' : 'Olga'} Finn`);
      expect(await readBy('Olga')).toBe('Finn Olga Otto');
    });
  },
);

test('whoever belonged together stands in the change log of each of them, until one is erased', async () => {
  await household('Otto', 'Olga', 'Emil');
  await (
    await open('Emil')
  )((person) => ['Otto', 'Olga'].forEach((name) => leaves(name)(person)));
  const revisionId = service.store.all(revisions).at(-1)!.Id;
  const logged = async (name: string) => {
    const query = `revId=${revisionId}&entityId=${entered.get(name)}`;
    const { EntityRevDetails } = (await admin.get(`Core/AuditLogs/RevisionDetails?${query}`)).ResultData;
    return EntityRevDetails.MainFields.map(({ OldValue, NewValue }: Record<string, string>) => [OldValue, NewValue]);
  };
  const together = 'Otto Holt (Primary), Olga Holt (Spouse), Emil Holt (Child)';
  expect(await logged('Emil')).toEqual([[together, '']]);
  const parents = [[together, 'Otto Holt (Primary), Olga Holt (Spouse)']];
  expect([await logged('Otto'), await logged('Olga')]).toEqual([parents, parents]);

  // A corrected name is the person's own change.
  await (
    await open('Otto')
  )((person) => void (person.Name.FirstName = 'Otmar'));
  expect(
    service.store
      .all(revisions)
      .at(-1)!
      .Members.map(({ MemberId }) => MemberId),
  ).toEqual([entered.get('Otto')]);

  await admin.post(`Core/Member/Delete/${entered.get('Olga')}`, null);
  await service.moveClock(daysFrom(service.store.clock.now, 31).toLocaleDateString('sv'));
  admin = await TestClient.signedIn(service, 'admin');
  expect(await logged('Emil')).toEqual([]);
});
