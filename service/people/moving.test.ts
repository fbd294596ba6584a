import { BulkOperationType, FamilyRole, MemberNameDisplayMode, MergeDuplicatesFilter, ServiceType } from '@app/core/enums/enums';
import { memberRole } from '../account/access';
import { addUser, assignRole } from '../account/new-user';
import { roleAssignments, roles, users } from '../account/records';
import { churchServices } from '../admin/records';
import { gifts } from '../contributions/records';
import { followUps } from '../follow-up/records';
import { RunningService } from '../start';
import { startForTest, TestClient } from '../testing/client';
import { lastHomeChurchChange } from './home-church';
import { families, groups, people } from './records';

let service: RunningService;
let admin: TestClient;
beforeEach(async () => {
  service = await startForTest();
  admin = await TestClient.signedIn(service, 'admin');
});
afterEach(() => service.stop());

const idOf = (name: string) => service.store.find(groups, (group) => group.Name === name)!.Id;
const stored = (id: number) => service.store.get(people, id)!;
const personOf = (name: string) => service.store.find(users, (user) => user.UserName === `${name}@demo.church`)!.MemberId;

test('a run moves everybody one group on, however the rules follow each other', async () => {
  const [school, youth, choir] = [idOf('Sunday School'), idOf('Youth Group'), idOf('Choir')];
  const [first, second] = service.store.all(people);
  service.store.save(people, { ...first, GroupIds: [school] });
  service.store.save(people, { ...second, GroupIds: [school, youth] });
  for (const [FromGroupId, ToGroupId] of [
    [school, youth],
    [youth, choir],
  ]) {
    await admin.post('Core/TransferPeople/AddTransferPeopleSetupGroup', { FromGroupId, ToGroupId });
  }
  const reverse = await admin.post('Core/TransferPeople/AddTransferPeopleSetupGroup', { FromGroupId: youth, ToGroupId: school });
  expect(reverse.Type).toBe('error');

  await admin.post('Core/TransferPeople/RunTransferPeopleSetup', null);
  expect([stored(first.Id).GroupIds, stored(second.Id).GroupIds]).toEqual([[youth], [youth, choir]]);
  const { LastRun, SetupGroupsList } = (await admin.get('Core/TransferPeople/GetTransferPeopleSetup')).ResultData;
  expect([LastRun.LastRunBy.Key, SetupGroupsList[0].ToGroup.Value]).toEqual([personOf('admin'), 'Youth Group']);
});

test('a person moved from the church to one of its ministries stays in the others, with their groups', async () => {
  const named = (name: string) => service.store.find(churchServices, (one) => one.Name === name)!;
  const [church, youth] = [named('Grace Church'), named('Youth Ministry')];
  const { Id: _, ...ministry } = youth;
  const music = service.store.add(churchServices, { ...ministry, Name: 'Music' });
  const choir = service.store.add(groups, { ...service.store.all(groups)[0], ChurchServiceId: music.Id });
  const person = service.store.find(people, (one) => one.HomeChurchId === church.Id)!;
  service.store.save(people, { ...person, ChurchServiceIds: [church.Id, music.Id], GroupIds: [choir.Id] });
  await admin.post(`${church.Id}/Core/Member/ListMembers`, {
    OperationType: BulkOperationType.Move,
    SelectedOrExcludedIds: [person.Id],
    ExtraInfo: JSON.stringify({ data: { churchServiceId: youth.Id, churchServiceGroupId: 0 } }),
  });
  const { ChurchServiceIds, GroupIds } = stored(person.Id);
  expect([ChurchServiceIds.toSorted(), GroupIds]).toEqual([[church.Id, music.Id, youth.Id].toSorted(), [choir.Id]]);
});

test('whoever is taken out of a ministry by mistake and put back is still in the follow-ups there', async () => {
  const ministry = service.store.find(churchServices, (one) => one.Name === 'Youth Ministry')!.Id;
  const { Model } = (await admin.get(`${ministry}/Core/Member/New`)).ResultData;
  const Name = { ...Model.Name, FirstName: 'Zoe', SecondName: 'Marsh' };
  const { Key: Id } = (await admin.post(`${ministry}/Core/Member/Create`, { ...Model, Name })).ResultData;
  const sent = { Date: '2026-06-20', FollowerId: personOf('admin'), SelectedMemberIds: [Id] };
  await admin.post(`${ministry}/Core/FollowUp/Create`, { ...sent, Notes: 'New knee' });
  const SelectedOrExcludedIds = [Id];
  await admin.post(`${ministry}/Core/Member/ListMembers`, { OperationType: BulkOperationType.Remove, SelectedOrExcludedIds });
  expect(stored(Id).ChurchServiceIds).not.toContain(ministry);
  await admin.post(`${ministry}/Core/Member/CopyMembersToCurrentChurchService`, { MemberIds: [Id] });
  const { ResultData } = await admin.get(`${ministry}/Core/FollowUp/ListFollowUpsForUser?memberId=${Id}`);
  expect(ResultData).toMatchObject([{ Notes: 'New knee' }]);
});

test('a run moves nobody once there are other rules than those that were asked about', async () => {
  const [school, youth, choir] = [idOf('Sunday School'), idOf('Youth Group'), idOf('Choir')];
  const rule = (FromGroupId: number, ToGroupId: number) =>
    admin.post('Core/TransferPeople/AddTransferPeopleSetupGroup', { FromGroupId, ToGroupId });
  const RuleIds = [(await rule(school, youth)).ResultData];
  const before = service.store.all(people).map(({ GroupIds }) => GroupIds);
  await rule(youth, choir);
  const run = () => admin.post('Core/TransferPeople/RunTransferPeopleSetup', { RuleIds });
  expect([(await run()).Type, service.store.all(people).map(({ GroupIds }) => GroupIds)]).toEqual(['error', before]);
  RuleIds.push(
    ...(await admin.get('Core/TransferPeople/GetTransferPeopleSetup')).ResultData.SetupGroupsList.map((one: any) => one.Id).slice(
      1,
    ),
  );
  expect((await run()).Type).toBe('success');
});

test('a person moved to another church service leaves the old one with its groups', async () => {
  const named = (name: string) => service.store.find(churchServices, (one) => one.Name === name)!;
  const [diocese, mark, mary] = ['Diocese of Riverside', 'St. Mark', 'St. Mary'].map(named);
  const group = service.store.add(groups, { ...service.store.all(groups)[0], ChurchServiceId: mark.Id });
  const person = service.store.find(people, (one) => one.HomeChurchId === mark.Id)!;
  service.store.save(people, { ...person, GroupIds: [group.Id] });
  expect(diocese.Id).toBe(person.AccountId);
  const answer = await admin.post(`${mark.Id}/Core/Member/ListMembers`, {
    OperationType: 9,
    SelectedOrExcludedIds: [person.Id],
    ExtraInfo: JSON.stringify({ data: { churchServiceId: mary.Id, churchServiceGroupId: 0 } }),
  });
  expect(answer.Type).toBe('success');
  expect(stored(person.Id)).toMatchObject({ ChurchServiceIds: [mary.Id, diocese.Id], HomeChurchId: mary.Id, GroupIds: [] });
});

/** The roles in which the person's user may sign in, by the church's name. */
function rolesOf(MemberId: number): string[] {
  const user = service.store.find(users, (one) => one.MemberId === MemberId)!;
  const held = service.store.all(roleAssignments).filter(({ UserId }) => UserId === user.Id);
  return held.map((one) => {
    const [place, role] = [service.store.get(churchServices, one.ChurchServiceId)!, service.store.get(roles, one.RoleId)!];
    return `${place.Name}: ${role.Name}`;
  });
}

describe('in a diocese', () => {
  const named = (name: string) => service.store.find(churchServices, (one) => one.Name === name)!;
  const bulk = (at: string, OperationType: BulkOperationType, id: number, data?: object) =>
    admin.post(`${named(at).Id}/Core/Member/ListMembers`, {
      OperationType,
      SelectedOrExcludedIds: [id],
      ...(data && { ExtraInfo: JSON.stringify({ data }) }),
    });
  /** Somebody of St. Mark who signs in as a member there and in its choir. */
  function parishioner(): number {
    const { store } = service;
    const mark = named('St. Mark');
    const known = new Set(store.all(users).map(({ MemberId }) => MemberId));
    const person = store.find(people, (one) => one.HomeChurchId === mark.Id && !known.has(one.Id) && !one.IsPendingApproval)!;
    const account = { UserName: `u${person.Id}`, Email: '', PasswordHash: '', MemberId: person.Id };
    const { Id: _, ...common } = mark;
    const ministry = { ...common, Name: 'Choir', ServiceType: ServiceType.Ministry, ParentId: mark.Id };
    const choir = named('Choir') ?? store.add(churchServices, ministry);
    store.save(people, { ...person, ChurchServiceIds: [...person.ChurchServiceIds, choir.Id] });
    assignRole(store, addUser(store, account, mark, memberRole(store, mark)), choir, memberRole(store, mark));
    return person.Id;
  }

  test.each([
    [
      'moves',
      'St. Mary',
      (id: number) => bulk('St. Mark', BulkOperationType.Move, id, { churchServiceId: named('St. Mary').Id }),
    ],
    [
      'changes church',
      'St. Mary',
      (MemberId: number) => {
        const request = { NewChurchId: named('St. Mary').Id, MemberId, Reason: 'Moved house', IncludeFamilyMembers: false };
        return admin.post(`${named('Diocese of Riverside').Id}/Core/Member/ChangeMemberHomeChurch`, request);
      },
    ],
    ['is taken out', 'Diocese of Riverside', (id: number) => bulk('St. Mark', BulkOperationType.Remove, id)],
  ])("whoever %s has the member area of %s, keeps a staff's role and is in the log", async (_, to, move) => {
    const id = parishioner();
    const user = service.store.find(users, ({ MemberId }) => MemberId === id)!;
    const staffRole = service.store.find(roles, (one) => one.Slug === 'admin' && one.AccountId === named('St. Mark').ParentId)!;
    assignRole(service.store, user, named('St. Joseph') ?? named('Youth Ministry'), staffRole);
    const staffHeld = rolesOf(id).at(-1)!;
    expect((await move(id)).Type).toBe('success');
    expect(rolesOf(id).sort()).toEqual([`${to}: Member Access`, staffHeld].sort());
    expect(lastHomeChurchChange(service.store, id)).toMatchObject({ FromChurchId: named('St. Mark').Id });
    expect(stored(id).HomeChurchId).toBe(to === 'St. Mary' ? named(to).Id : 0);
  });

  test.each([BulkOperationType.Move, BulkOperationType.Copy, null])(
    'whoever only the diocese has gets a home and the member area in the next church (%s), and stays known to it',
    async (operation) => {
      const id = parishioner();
      await bulk('St. Mark', BulkOperationType.Remove, id);
      const [diocese, mary] = [named('Diocese of Riverside').Id, named('St. Mary').Id];
      const request = { NewChurchId: mary, MemberId: id, Reason: 'Back again', IncludeFamilyMembers: false };
      if (operation) await bulk('Diocese of Riverside', operation, id, { churchServiceId: mary });
      else await admin.post(`${diocese}/Core/Member/ChangeMemberHomeChurch`, request);
      expect(rolesOf(id)).toEqual(['St. Mary: Member Access']);
      expect(stored(id).HomeChurchId).toBe(mary);
      expect(stored(id).ChurchServiceIds.toSorted()).toEqual([diocese, mary].toSorted());
    },
  );

  test('what a church noted to be done for somebody is told to no other, and is there again when a wrong move is put right', async () => {
    const [mark, mary, id] = [named('St. Mark').Id, named('St. Mary').Id, parishioner()];
    const sent = { Date: '2026-06-20', FollowerId: personOf('admin'), SelectedMemberIds: [id] };
    await admin.post(`${mark}/Core/FollowUp/Create`, { ...sent, Notes: 'New knee' });
    const listed = async (at: number) => {
      const { ResultData } = await admin.get(`${at}/Core/FollowUp/ListFollowUpsForUser?memberId=${id}`);
      return ResultData.map(({ Notes }: { Notes: string }) => Notes);
    };
    await bulk('St. Mark', BulkOperationType.Move, id, { churchServiceId: mary });
    expect(await listed(mary)).toEqual([]);
    await admin.post(`${mark}/Core/Member/CopyMembersToCurrentChurchService`, { MemberIds: [id] });
    await bulk('St. Mary', BulkOperationType.Remove, id);
    expect(await listed(mark)).toEqual(['New knee']);
  });

  test('whoever adds a person finds them in the other churches, too, and takes them from there', async () => {
    const person = stored(parishioner());
    const url = `${named('St. Mary').Id}/Core/Member/ListMembersByName`;
    service.store.save(churchServices, { ...named('St. Mary'), MemberNameDisplayMode: MemberNameDisplayMode.LastFirst });
    const found = async () => {
      const query = new URLSearchParams({ searchName: `${person.Name.FirstName} ${person.Name.SecondName} Middlename` });
      const rows = await (await admin.fetch(`${url}?${query}`)).json();
      return (rows as { Id: number; ShowPullFromParentServiceButton: boolean }[]).find(({ Id }) => Id === person.Id);
    };
    service.store.save(people, { ...person, IsPendingApproval: true });
    expect(await found()).toBeUndefined();
    service.store.save(people, person);
    expect(await found()).toMatchObject({ ShowPullFromParentServiceButton: true, CanAccessMemberDashboard: false });
    const copied = await admin.post(`${named('St. Mary').Id}/Core/Member/CopyMembersToCurrentChurchService`, {
      MemberIds: [person.Id],
    });
    expect([copied.Type, stored(person.Id).ChurchServiceIds.includes(named('St. Mary').Id)]).toEqual(['success', true]);
    expect(await found()).toMatchObject({ ShowPullFromParentServiceButton: false });
  });

  test('a church deletes its own people, and takes out those who belong to another one, too', async () => {
    const [id, other] = [parishioner(), parishioner()];
    const mary = named('St. Mary').Id;
    service.store.save(people, { ...stored(id), ChurchServiceIds: [...stored(id).ChurchServiceIds, mary] });
    for (const one of [id, other]) await bulk('St. Mark', BulkOperationType.Delete, one);
    expect([stored(id), stored(other)]).toMatchObject([{ IsDeleted: false, HomeChurchId: mary }, { IsDeleted: true }]);
  });

  test('a new church is found, and is deleted only while no money hangs on it; its people keep a church', async () => {
    const diocese = named('Diocese of Riverside');
    const added = { ScrambledChurchId: null, Name: 'St. Anne', CountryId: diocese.CountryId, CityId: diocese.CityId };
    expect((await admin.post(`${diocese.Id}/Account/AddUpdateSubChurch`, added)).Type).toBe('success');
    const found = await admin.get('Account/FindMyChurch?searchText=st. anne');
    expect(found.ResultData.Churches).toMatchObject([{ Name: 'St. Anne', Id: 'stanne' }]);

    const [anne, mary, id] = [named('St. Anne').Id, named('St. Mary').Id, parishioner()];
    service.store.save(people, { ...stored(id), HomeChurchId: anne, ChurchServiceIds: [anne, diocese.Id, mary] });
    const remove = () => admin.post(`${diocese.Id}/Account/DeleteMinistry`, { MinistryIdScrambled: String(anne) });
    const { Id: _, ...gift } = { ...service.store.all(gifts)[0], ChurchServiceId: anne };
    const given = service.store.add(gifts, gift);
    expect((await remove()).Message).toContain('gifts');
    service.store.remove(gifts, given.Id);
    expect((await remove()).Type).toBe('success');
    expect(stored(id)).toMatchObject({ HomeChurchId: mary, ChurchServiceIds: [diocese.Id, mary] });
    const log = await admin.get(`${diocese.Id}/Core/Member/GetMemberHomeChurchHistory?memberId=${id}`);
    expect(log.ResultData).toMatchObject([{ FromChurch: 'St. Anne', ToChurch: 'St. Mary' }]);
  });
});

test('the diocese gives a family another home church and can read why', async () => {
  const named = (name: string) => service.store.find(churchServices, (one) => one.Name === name)!;
  const [diocese, mark, mary] = ['Diocese of Riverside', 'St. Mark', 'St. Mary'].map(named);
  const person = service.store.find(people, (one) => one.HomeChurchId === mark.Id && one.FamilyId !== null)!;
  const family = service.store.all(people).filter((one) => one.FamilyId === person.FamilyId);
  const request = { NewChurchId: mary.Id, MemberId: person.Id, Reason: 'Moved house', IncludeFamilyMembers: true };
  expect((await admin.post(`${diocese.Id}/Core/Member/ChangeMemberHomeChurch`, request)).Type).toBe('success');
  expect(family.map(({ Id }) => stored(Id).HomeChurchId)).toEqual(family.map(() => mary.Id));
  const history = await admin.get(`${diocese.Id}/Core/Member/GetMemberHomeChurchHistory?memberId=${person.Id}`);
  expect(history.ResultData).toMatchObject([{ FromChurch: 'St. Mark', ToChurch: 'St. Mary', Reason: 'Moved house' }]);
});

test('whoever moves takes along who was in the same church, and a son who moves leaves his parents where they are', async () => {
  const named = (name: string) => service.store.find(churchServices, (one) => one.Name === name)!;
  const [diocese, mark, mary] = ['Diocese of Riverside', 'St. Mark', 'St. Mary'].map(named);
  const { Id: _, ...person } = service.store.find(people, (one) => one.HomeChurchId === mark.Id)!;
  const FamilyId = service.store.add(families, { AccountId: person.AccountId }).Id;
  const [father, mother, aunt, son] = (
    [
      [FamilyRole.Primary, mark],
      [FamilyRole.Spouse, mark],
      [FamilyRole.Other, diocese],
      [FamilyRole.Child, mark],
    ] as const
  ).map(([FamilyRole, church]) => service.store.add(people, { ...person, FamilyId, FamilyRole, HomeChurchId: church.Id }).Id);
  const homesAfter = async (MemberId: number) => {
    const request = { NewChurchId: mary.Id, MemberId, Reason: 'Moved house', IncludeFamilyMembers: true };
    const { Type, Message } = await admin.post(`${diocese.Id}/Core/Member/ChangeMemberHomeChurch`, request);
    expect(Type).toBe('success');
    return [/alone/.test(Message), ...[father, mother, aunt, son].map((id) => stored(id).HomeChurchId)];
  };
  expect(await homesAfter(son)).toEqual([true, mark.Id, mark.Id, diocese.Id, mary.Id]);
  expect(await homesAfter(mother)).toEqual([false, mary.Id, mary.Id, diocese.Id, mary.Id]);
});

test('whoever is added in a church of the diocese is known to the diocese', async () => {
  const mark = service.store.find(churchServices, (one) => one.Name === 'St. Mark')!;
  const { Model } = (await admin.get(`${mark.Id}/Core/Member/New`)).ResultData;
  const Name = { ...Model.Name, FirstName: 'Zoe', SecondName: 'Marsh' };
  const { Key } = (await admin.post(`${mark.Id}/Core/Member/Create`, { ...Model, Name })).ResultData;
  expect((await admin.get(`${mark.ParentId}/Core/Member/Edit?id=${Key}`)).ResultData.Model).toMatchObject({
    Id: Key,
    MainChurch: 'St. Mark',
  });
});

test('a merge keeps one person with the account and the follow-ups of both', async () => {
  const kept = stored(personOf('leader'));
  const { Id: _, ...copy } = { ...kept, Email: 'second@example.org', FamilyId: null };
  const double = service.store.add(people, copy);
  const [followUp] = service.store.all(followUps);
  service.store.save(followUps, { ...followUp, MemberId: double.Id });

  const found = await admin.get(
    `Core/Member/GetDuplicateMembers?mergeDuplicatesFilter=${MergeDuplicatesFilter.Name}&excludeSameFamilyMembers=true`,
  );
  const group = found.ResultData.map((one: { Value: { Id: number }[] }) => one.Value).find((one: { Id: number }[]) =>
    one.some(({ Id }) => Id === double.Id),
  );
  expect(group.find((one: { IsSelected: boolean }) => one.IsSelected).Id).toBe(kept.Id);

  expect((await admin.post('Core/Member/FixDuplicateMembers', [group])).Type).toBe('success');
  expect(stored(double.Id)).toBeUndefined();
  expect(service.store.get(followUps, followUp.Id)!.MemberId).toBe(kept.Id);
});

test('two people with accounts are not merged', async () => {
  const [from, to] = [personOf('leader'), personOf('member')];
  expect((await admin.post('Core/Member/FixMergeMemberManually', { from, to })).Type).toBe('error');
  expect(stored(from)).toBeDefined();
});
