import { JsonActionResultMode } from '@app/core/data/json-action-result';
import { GroupSearchType, RoleType } from '@app/core/enums/enums';
import { roleAssignments, roles } from '../account/records';
import { forms } from '../forms/records';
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

const named = (name: string) => service.store.find(groups, (group) => group.Name === name)!;
const idsOf = (groupId: number) =>
  service.store
    .all(people)
    .filter((person) => person.GroupIds.includes(groupId))
    .map((person) => person.Id);

test('a name that is taken is refused under the name field', async () => {
  const answer = await admin.post('Core/Group/Create', { Name: ' choir ' });
  expect(answer).toMatchObject({ Type: 'error', JsonActionResultMode: JsonActionResultMode.Custom });
  expect(answer.Message).not.toBe('');
  const { Id } = named('Choir');
  expect((await admin.post('Core/Group/Update', { Id, Name: 'Choir', Description: 'Sings' })).Type).toBe('success');
});

test.each(['خدمه المصريين', 'مصري', 'لقاء 18'])(
  '"%s" finds a group with an Arabic name, for members, too',
  async (SearchText) => {
    const Name = 'خدمة المصريين، لقاء ١٨';
    await admin.post('Core/Group/Create', { Name, IsVisibleOnMemberAccess: true });
    const query = new URLSearchParams({ SearchText });
    const { DataSource } = (await admin.get(`Core/Group/List?${query}`)).ResultData;
    const { ResultData: shown } = await admin.get(`Member/Groups/List?${query}`);
    for (const found of [DataSource.Data, shown]) expect(found.map((group: { Name: string }) => group.Name)).toEqual([Name]);
  },
);

test('moving people needs two groups and brings everybody over, also who is archived', async () => {
  const [from, to] = [named('Choir').Id, named('Bible Study').Id];
  service.store.save(people, { ...service.store.get(people, idsOf(from)[0])!, IsArchived: true });
  const move = (body: object) => admin.post('Core/Group/TransferMembersFromGroupToAnother', body);
  expect((await move({ From: from, To: from })).Type).toBe('error');
  expect((await move({ From: 0, To: to })).Type).toBe('error');
  const everybody = new Set([...idsOf(from), ...idsOf(to)]);
  expect((await move({ From: from, To: to })).Type).toBe('success');
  expect([idsOf(from), new Set(idsOf(to))]).toEqual([[], everybody]);
});

test('nobody stays in a deleted group', async () => {
  const { Id } = named('Choir');
  expect(idsOf(Id)).not.toEqual([]);
  await admin.get(`Core/Group/Delete?Id=${Id}&Name=Choir`);
  expect(idsOf(Id)).toEqual([]);
});

test('nobody whom an open form keeps out gets in because their group is deleted', async () => {
  const { Id } = named('Bible Study');
  const form = service.store.find(forms, ({ Name }) => Name === 'Visitor Card')!;
  const AdvancedSearchFilter = { GroupSearchType: GroupSearchType.Out, Groups: [Id] };
  const limits = { LimitFormToOnlyMembers: true, RestrictFormToMemberCriteria: true, AdvancedSearchFilter };
  const deletion = async (IsShared: boolean) => {
    service.store.save(forms, { ...form, ...limits, IsShared });
    return (await admin.get(`Core/Group/Delete?Id=${Id}`)).Message;
  };
  expect(await deletion(true)).toContain('"Visitor Card"');
  expect(idsOf(Id)).not.toEqual([]);
  expect(await deletion(false)).toContain('deleted');
  expect(idsOf(Id)).toEqual([]);
});

test('a leader who may add groups leads the new one', async () => {
  const role = service.store.find(roles, ({ RoleType: type }) => type === RoleType.GroupLeader)!;
  service.store.save(roles, { ...role, Permissions: { groups: ['read', 'add'] } });
  const leader = await TestClient.signedIn(service, 'leader');
  await leader.post('Core/Group/Create', { Name: 'Band' });
  const { DataSource } = (await leader.get('Core/Group/List')).ResultData;
  expect(DataSource.Data.map(({ Name }: { Name: string }) => Name)).toEqual(['Band', 'Choir', 'Youth Group']);
});

test('a leader whose only group is deleted is offered no others in reports', async () => {
  const role = service.store.find(roles, ({ RoleType: type }) => type === RoleType.GroupLeader)!;
  for (const held of service.store.all(roleAssignments).filter(({ RoleId }) => RoleId === role.Id))
    service.store.save(roleAssignments, { ...held, GroupIds: [named('Choir').Id] });
  const Permissions = { ...role.Permissions, scheduleDates: ['read', 'reports'] };
  service.store.save(roles, { ...role, Permissions });
  const leader = await TestClient.signedIn(service, 'leader');
  const offered = () => leader.get('Meetings/Report/ListGroupsWithMeeting');
  expect(await offered()).toMatchObject([{ Key: 0 }, { Value: 'Choir' }]);
  await admin.get(`Core/Group/Delete?Id=${named('Choir').Id}`);
  expect(await offered()).toMatchObject([{ Key: 0 }]);
});
