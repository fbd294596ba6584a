import { Constants } from '@app/core/constants/constants';
import { roleAssignments, roles, users } from '../account/records';
import { churchServices } from '../admin/records';
import { RunningService } from '../start';
import { startForTest, TestClient } from '../testing/client';
import { notes } from './notes';
import { groups, people } from './records';

const { Constructs, Permissions } = Constants.Security;

let service: RunningService;
let admin: TestClient;
beforeEach(async () => {
  service = await startForTest();
  admin = await TestClient.signedIn(service, 'admin');
});
afterEach(() => service.stop());

const userOf = (name: string) => service.store.find(users, (user) => user.UserName === `${name}@demo.church`)!;

/** Signs the group leader in with these rights changed, and finds somebody of the leader's groups. */
async function leaderWith(rights: Record<string, string[]>) {
  const { store } = service;
  const { Id, MemberId } = userOf('leader');
  const { RoleId, GroupIds } = store.find(roleAssignments, ({ UserId }) => UserId === Id)!;
  const role = store.get(roles, RoleId)!;
  store.save(roles, { ...role, Permissions: { ...role.Permissions, ...rights } });
  const led = store.find(people, (person) => person.Id !== MemberId && person.GroupIds.includes(GroupIds[0]))!;
  return { leader: await TestClient.signedIn(service, 'leader'), ledId: led.Id, GroupIds };
}

test('a private note reaches its writer only, and nobody else makes a note private', async () => {
  const { leader, ledId: MemberId } = await leaderWith({ [Constructs.MemberNotes]: [Permissions.Read, Permissions.Edit] });
  const write = async (Note: string, IsPrivate: boolean) => {
    await admin.post('Core/Member/AddMemberNote', { MemberId, Note, IsPrivate });
    return service.store.all(notes).at(-1)!.Id;
  };
  const [secret, open] = [await write('Secret', true), await write('Open', false)];

  await leader.post('Core/Member/UpdateMemberNote', { Id: open, Note: 'Still open', IsPrivate: true });
  const listed = JSON.stringify(await leader.get(`Core/Member/ListMembersNotes?memberId=${MemberId}`));
  expect(listed).toContain('Still open');
  expect(listed).not.toContain('Secret');
  expect((await leader.get(`Core/Member/GetMemberNote/${secret}`)).Type).toBe('error');
});

test("a leader neither sees nor runs the rules of others' groups, and a rule goes with its group", async () => {
  const { leader, GroupIds } = await leaderWith({ [Constructs.Groups]: [Permissions.Read, Permissions.Edit] });
  const [FromGroupId, ToGroupId] = service.store
    .all(groups)
    .map(({ Id }) => Id)
    .filter((id) => !GroupIds.includes(id));
  await admin.post('Core/TransferPeople/AddTransferPeopleSetupGroup', { FromGroupId, ToGroupId });
  const rules = async (who: TestClient) =>
    (await who.get('Core/TransferPeople/GetTransferPeopleSetup')).ResultData.SetupGroupsList.length;
  expect([await rules(admin), await rules(leader)]).toEqual([1, 0]);
  const staying = () => service.store.all(people).filter((person) => person.GroupIds.includes(FromGroupId)).length;
  const before = staying();
  await leader.post('Core/TransferPeople/RunTransferPeopleSetup', null);
  expect(staying()).toBe(before);

  await admin.get(`Core/Group/Delete?Id=${ToGroupId}`);
  await admin.post('Core/TransferPeople/RunTransferPeopleSetup', null);
  expect(staying()).toBe(before);
});

test("a transfer into a ministry's group leaves the person in the church's other ministries", async () => {
  const { store } = service;
  const [from, to] = ['Choir', 'Summer Camp'].map((name) => store.find(groups, ({ Name }) => Name === name)!);
  const other = store.add(churchServices, { ...store.get(churchServices, to.ChurchServiceId)!, Name: 'Outreach' });
  const otherGroup = store.add(groups, { ...to, ChurchServiceId: other.Id });
  const singer = store.find(people, ({ GroupIds }) => GroupIds.includes(from.Id))!;
  store.save(people, { ...singer, ChurchServiceIds: [from.ChurchServiceId, other.Id], GroupIds: [from.Id, otherGroup.Id] });

  await admin.post('Core/TransferPeople/AddTransferPeopleSetupGroup', { FromGroupId: from.Id, ToGroupId: to.Id });
  await admin.post('Core/TransferPeople/RunTransferPeopleSetup', null);
  expect(store.get(people, singer.Id)).toMatchObject({
    ChurchServiceIds: [from.ChurchServiceId, other.Id, to.ChurchServiceId],
    GroupIds: [otherGroup.Id, to.Id],
  });
});

test('a request is accepted into a ministry or declined with its account; nobody else can be declined', async () => {
  const { store } = service;
  const [first, second] = [userOf('leader'), userOf('member')].map(({ MemberId }) => store.get(people, MemberId)!);
  const decline = async (id: number) => (await admin.post('Core/MemberAccessSettings/RejectPendingApproval', id)).Type;
  expect(await decline(second.Id)).toBe('error');
  for (const person of [first, second])
    store.save(people, { ...person, IsPendingApproval: true, ChurchServiceIds: [person.AccountId] });

  const ministry = store.find(churchServices, ({ ParentId }) => ParentId === first.AccountId)!;
  await admin.post(`Core/MemberAccessSettings/AcceptPendingApproval/${first.Id}`, ministry.Id);
  expect(store.get(people, first.Id)).toMatchObject({
    IsPendingApproval: false,
    ChurchServiceIds: [first.AccountId, ministry.Id],
  });
  expect(await decline(second.Id)).toBe('success');
  expect([store.get(people, second.Id), userOf('member')]).toEqual([undefined, undefined]);
});
