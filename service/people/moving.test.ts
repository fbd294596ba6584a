import { MergeDuplicatesFilter } from '@app/core/enums/enums';
import { users } from '../account/records';
import { churchServices } from '../admin/records';
import { followUps } from '../follow-up/records';
import { RunningService } from '../start';
import { startForTest, TestClient } from '../testing/client';
import { groups, people } from './records';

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
