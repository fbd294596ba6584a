import { users } from '../account/records';
import { sentMessages } from '../framework/outbox';
import { people } from '../people/records';
import { RunningService } from '../start';
import { startForTest, TestClient } from '../testing/client';

const SETTINGS = 'Core/MemberAccessSettings';
const DIRECTORY = 'MemberDirectory/Profiles';

let service: RunningService;
let admin: TestClient;

beforeEach(async () => {
  service = await startForTest();
  admin = await TestClient.signedIn(service, 'admin');
});
afterEach(() => service.stop());

const named = (FirstName: string) => ({ Name: { FirstName, SecondName: 'Stonefield' } });
const stonefields = () => service.store.all(people).filter(({ Name }) => Name.SecondName === 'Stonefield');
const account = () => service.store.find(users, ({ Email }) => Email === 'noah@example.org');

async function registerFamily(FirstName = 'Noah') {
  const FamilyMembers = [
    { ...named(FirstName), Email: 'noah@example.org', FamilyRole: 2 },
    { ...named('Ruth'), FamilyRole: 3 },
  ];
  return TestClient.visitor(service).post('Member/Accounts/RegisterFamilyMembers', { FamilyMembers });
}

async function requests(filter = {}) {
  const answer = await admin.post(`${SETTINGS}/ListMemberAccessPendingApprovals`, { IsIncludeFamilyMembers: true, ...filter });
  return answer.ResultData.PendingApprovalRequests.Data;
}

async function changeSettings(change: object) {
  const { Model } = (await admin.get(`${SETTINGS}/GetChurchServiceSetting`)).ResultData;
  return admin.post(`${SETTINGS}/Update`, { ...Model, ...change });
}

test('a family waits as one request, and declining leaves nothing of it', async () => {
  await registerFamily();
  expect(await requests()).toHaveLength(2);
  const heads = await requests({ IsIncludeFamilyMembers: false });
  expect(heads).toMatchObject([{ FullName: 'Noah Stonefield', FamilyMembersCount: 2 }]);
  await admin.post(`${SETTINGS}/RejectPendingApproval`, heads[0].Id);
  expect(stonefields()).toEqual([]);
  expect(account()).toBeUndefined();
});

test('a linked request becomes the known person only when it is accepted, and never one who has an account', async () => {
  await registerFamily();
  const Id = account()!.MemberId;
  const link = (ConnectedMemberId: number) => admin.post(`${SETTINGS}/ConnectPendingApprovalToMember`, { Id, ConnectedMemberId });
  expect((await link(service.store.all(users)[0].MemberId)).Type).toBe('error');

  const [known] = (await admin.get(`${SETTINGS}/GetAvailableMembersToPendingApprovalConnect`)).ResultData;
  await link(known.Key);
  expect(account()!.MemberId).toBe(Id);
  await admin.post(`${SETTINGS}/AcceptPendingApproval/${Id}`, 0);
  expect(account()!.MemberId).toBe(known.Key);
  expect(await requests()).toEqual([]);
});

test("the church's own words greet and invite, with what a stranger typed as text", async () => {
  expect((await changeSettings({ InvitationSmsText: 'Hello' })).Type).toBe('error');
  await changeSettings({
    EnableAutoApproval: true,
    RegisterThanksTemplate: 'Hi [FIRST_NAME]',
    InvitationEmailBody: 'Come in: [PASSWORD]',
  });
  expect((await registerFamily('<b>')).ResultData.Value).toMatch(/^Hi &[^<]+$/);
  expect(sentMessages(service.store, { to: 'noah@example.org' })[0].Html).toMatch(/^Come in: http.*ResetPassword/);
  expect(await requests()).toEqual([]);
});

test('the directory leaves out hidden people, hidden fields and the year of birth, and is closed to whoever waits', async () => {
  const member = await TestClient.signedIn(service, 'member');
  const me = service.store.find(people, ({ Email }) => Email === 'member@demo.church')!;
  const settings = (await member.get(`${DIRECTORY}/DirectorySettings/${me.Id}`)).ResultData;
  const seen = async () =>
    JSON.stringify([await admin.get(DIRECTORY), await admin.get(`${DIRECTORY}/${me.Id}`)].map((one) => one.ResultData));
  expect(await seen()).toContain(me.Email);
  expect(await seen()).not.toContain(me.Birthdate);

  for (const field of settings.MemberDirectoryFieldSettings) field.IsShown = field.Name !== 'Email';
  await member.post(`${DIRECTORY}/DirectorySettings/Update`, settings);
  expect(await seen()).toContain(`"Id":${me.Id},`);
  expect(await seen()).not.toContain(me.Email);

  await member.post(`${DIRECTORY}/DirectorySettings/Update`, { ...settings, HideMeFromMemberDirectory: true });
  expect(await seen()).not.toContain(`"Id":${me.Id},`);
  const relative = service.store.find(people, (one) => one.FamilyId === me.FamilyId && one.Id !== me.Id)!;
  expect(JSON.stringify(await admin.get(`${DIRECTORY}/${relative.Id}`))).not.toContain(`"MemberId":${me.Id},`);

  service.store.save(people, { ...me, IsPendingApproval: true });
  expect(await member.get(DIRECTORY)).toMatchObject({ Type: 'error', ResultData: null });
});
