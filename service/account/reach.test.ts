import { request } from 'node:http';
import { BulkOperationType, ControlType } from '@app/core/enums/enums';
import { customFields } from '../people/member-fields';
import { people } from '../people/records';
import { RunningService } from '../start';
import { DemoUser, startForTest, TestClient } from '../testing/client';
import { roleAssignments, users } from './records';

let service: RunningService;
beforeEach(async () => {
  service = await startForTest({ hosts: ['church.example'] });
});
afterEach(() => service.stop());

const as = (user: DemoUser) => TestClient.signedIn(service, user);
const personOf = (name: DemoUser) =>
  service.store.get(people, service.store.find(users, (user) => user.UserName === `${name}@demo.church`)!.MemberId)!;

test.each([
  ['localhost', 200],
  ['grace.localhost:4300', 200],
  ['grace.church.example', 200],
  ['evil.example', 421],
  ['localhost.evil.example', 421],
])('the host name %s is answered with %i', async (host, status) => {
  const answered = await new Promise((resolve) =>
    request(`${service.url}/service/outbox`, { headers: { host } }, (response) => resolve(response.resume().statusCode)).end(),
  );
  expect(answered).toBe(status);
});

test('a broken upload is a message', async () => {
  const headers = { 'Content-Type': 'multipart/form-data; boundary=x' };
  const response = await fetch(`${service.url}/api/Core/Form/UploadFieldFile`, { method: 'POST', headers, body: 'broken' });
  expect([response.status, (await response.json()).Message]).toEqual([200, 'No file was sent.']);
});

test.each([
  [{ Mobile: 5 }, 'The value of "Mobile Phone" is not valid.'],
  [{ Name: { FirstName: 'x'.repeat(5000), SecondName: 'B' } }, 'The value of "First Name" is too long.'],
  [{ Name: { FirstName: 'A', SecondName: 'x'.repeat(5000) } }, 'The value of "Name" is too long.'],
  [{ Birthdate: '2001-02-30' }, 'The value of "Birthdate" is not valid.'],
])('a profile with a value that makes no sense is not stored (%#)', async (wrong, message) => {
  const before = personOf('member');
  const answer = await (await as('member')).post('Member/Profile/Update', { Id: before.Id, Name: before.Name, ...wrong });
  expect(answer.Message).toBe(message);
  expect(personOf('member')).toEqual(before);
});

test('a file goes to whoever sees the person that holds it, and naming its id in the own profile wins nothing', async () => {
  const { store } = service;
  const [admin, member] = [await as('admin'), await as('member')];
  const field = store.add(customFields, { ...store.all(customFields)[0], ControlType: ControlType.FileUploader });
  const upload = () => admin.upload('Core/Member/UploadFile', 'letter.pdf', 'confidential');
  const holding = ({ Id, Name }: { Id: number; Name: object }, AttachmentId: unknown) => ({
    Id,
    Name,
    CustomFieldAttachments: [{ ChurchServiceMemberFieldId: field.Id, Value: { AttachmentId } }],
  });
  const [foreign, own] = [(await upload()).ResultData, (await upload()).ResultData];
  const other = store.find(
    people,
    (one) => one.HomeChurchId === personOf('member').HomeChurchId && one.FamilyId !== personOf('member').FamilyId,
  )!;
  await admin.post('Core/Member/Update', holding(other, foreign));
  await admin.post('Core/Member/Update', holding(personOf('member'), own));
  const fetched = async (AttachmentId: unknown) => (await member.fetch('Core/Member/GetFile', { AttachmentId })).text();

  expect(await fetched(own)).toBe('confidential');
  expect((await member.post('Member/Profile/Update', holding(personOf('member'), foreign))).Type).toBe('error');
  expect(await fetched(foreign)).toContain('This file was not found.');
});

test('a leader neither finds nor takes into a group the people whom they do not see', async () => {
  const leader = await as('leader');
  const [groupId, ...others] = service.store.find(roleAssignments, (one) => one.GroupIds.length > 0)!.GroupIds;
  const unseen = () => service.store.all(people).filter((one) => !one.GroupIds.some((id) => [groupId, ...others].includes(id)));
  const before = unseen().map((one) => one.Id);
  const ExtraInfo = JSON.stringify({ data: { groupsIds: groupId, manageOptions: 1 } });
  const adding = { OperationType: BulkOperationType.AddOrRemoveToGroups, ExtraInfo };
  await leader.post('Core/Member/ListMembers', { ...adding, SelectAll: true });
  await leader.post('Core/Member/ListMembers', { ...adding, SelectedOrExcludedIds: before });
  await leader.post('Core/Member/CopyMembersToCurrentChurchService', { MemberIds: before, GroupIds: [groupId] });
  expect(unseen().map((one) => one.Id)).toEqual(before);

  const offered = await leader.post<{ Id: number }[]>('Core/Member/ListLightMembersByName', {});
  expect(offered.length).toBeGreaterThan(0);
  expect(offered.filter(({ Id }) => before.includes(Id))).toEqual([]);
});

test('staff get the list of account holders, members do not, and only staff are offered as admins of an election', async () => {
  const holders = async (user: DemoUser, method = 'GetCurrentMinistryMembersHaveAccounts') =>
    (await (await as(user)).get(`Account/${method}`)).ResultData.map(({ Key }: { Key: number }) => Key);
  expect(await holders('leader')).toContain(personOf('member').Id);
  expect(await holders('member')).toEqual([]);
  const { HomeChurchId } = personOf('member');
  const admins = await holders('admin', `GetChurchServiceMembersHaveAccounts?churchServiceId=${HomeChurchId}`);
  expect(admins).toContain(personOf('leader').Id);
  expect(admins).not.toContain(personOf('member').Id);
});

test.each(['Account/GetCurrentMinistryMembersHaveAccounts', 'Core/FollowUp/GetFollowUpFilter'])(
  'a leader chooses colleagues by name, and reads the number only of those whom the leader sees: %s',
  async (list) => {
    const colleague = { ...personOf('admin'), GroupIds: [], Mobile: '5550100777' };
    service.store.save(people, colleague);
    const offered = async (user: DemoUser) => JSON.stringify((await (await as(user)).get(list)).ResultData);
    expect(await offered('admin')).toContain(colleague.Mobile);
    const toLeader = await offered('leader');
    expect(toLeader).toContain(colleague.Name.SecondName);
    expect(toLeader).not.toContain(colleague.Mobile);
    const bySearch = await (await as('leader')).get('Account/GetCurrentMinistryMembersHaveAccounts?searchText=5550100777');
    expect(bySearch.ResultData).toEqual([]);
  },
);
