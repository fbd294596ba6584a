import { Constants } from '@app/core/constants/constants';
import { ControlType, GroupPrivacy, MemberDirectoryVisibilityType, RoleType } from '@app/core/enums/enums';
import { directoryOf } from '../account/access';
import { hashAtOnce } from '../account/passwords';
import { roles, users } from '../account/records';
import { churchServices } from '../admin/records';
import { DEMO_PASSWORD } from '../demo/accounts';
import { sentMessages } from '../framework/outbox';
import { customFields } from '../people/member-fields';
import { groups, people } from '../people/records';
import { attachments } from '../shared/attachments';
import { RunningService } from '../start';
import { startForTest, TestClient } from '../testing/client';

const SETTINGS = 'Core/MemberAccessSettings';
const DIRECTORY = 'MemberDirectory/Profiles';

let service: RunningService;
let admin: TestClient;

beforeEach(async () => {
  service = await startForTest();
  admin = await TestClient.signedIn(service, 'admin');
  await changeSettings({ EnableCustomRegistration: true });
});
afterEach(() => service.stop());

const named = (FirstName: string) => ({ Name: { FirstName, SecondName: 'Stonefield' } });
const stonefields = () => service.store.all(people).filter(({ Name }) => Name.SecondName === 'Stonefield');
const account = () => service.store.find(users, ({ Email }) => Email === 'noah@example.org');

async function registerFamily(FirstName = 'Noah', own = {}, ofSpouse = {}) {
  const FamilyMembers = [
    { ...named(FirstName), Email: 'noah@example.org', FamilyRole: 2, ...own },
    { ...named('Ruth'), FamilyRole: 3, ...ofSpouse },
  ];
  return TestClient.visitor(service).post('Member/Accounts/RegisterFamilyMembers', { FamilyMembers });
}

async function requests(filter = {}) {
  const answer = await admin.post(`${SETTINGS}/ListMemberAccessPendingApprovals`, {
    IsIncludeFamilyMembers: true,
    SearchText: 'Stonefield',
    ...filter,
  });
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

test.each([
  ['himself', 'Noah', '1990-05-04', true],
  ['himself without a birth date', 'Noah', null, true],
  ['himself, whom the office writes with an accent', 'Noáh', null, true],
  ['the father of his name', 'Noah', '1961-02-03', false],
  ['the wife who gave the same number', 'Ruth', '1990-05-04', false],
])('a request proposes %s: %s', async (_, FirstName, Birthdate, isProposed) => {
  const Name = { FirstName, SecondName: 'Stonefield' };
  await admin.post('Core/Member/Create', { Name, Birthdate, Mobile: '7035550142' });
  const [known] = stonefields();
  await registerFamily('Noah', { Birthdate: '1990-05-04', Mobile: '7035550142' });
  const request = (await requests()).find(({ FullName }: { FullName: string }) => FullName === 'Noah Stonefield');
  expect(request.SuggestedMemberId).toBe(isProposed ? known.Id : null);
});

test('a request proposes who has the same birth date before a namesake with the same number and none', async () => {
  const Name = { FirstName: 'Noah', SecondName: 'Stonefield' };
  for (const Birthdate of [null, '1990-05-04']) await admin.post('Core/Member/Create', { Name, Birthdate, Mobile: '7035550142' });
  const himself = stonefields().find(({ Birthdate }) => Birthdate)!;
  await registerFamily('Noah', { Birthdate: '1990-05-04', Mobile: '7035550142' });
  const request = (await requests()).find(({ FullName }: { FullName: string }) => FullName === 'Noah Stonefield');
  expect(request.SuggestedMemberId).toBe(himself.Id);
});

test('a request without accents proposes neither of two people whom only these tell apart', async () => {
  for (const name of ['Hùng', 'Hưng']) await admin.post('Core/Member/Create', named(name));
  await registerFamily('Hung');
  const request = (await requests()).find(({ FullName }: { FullName: string }) => FullName === 'Hung Stonefield');
  expect(request.SuggestedMemberId).toBeNull();
});

test('the office sees which of two people of one name a request is linked to', async () => {
  for (const Mobile of ['7035550142', '7035550143']) await admin.post('Core/Member/Create', { ...named('Noah'), Mobile });
  await registerFamily();
  const request = (await requests()).find(({ FullName }: { FullName: string }) => FullName === 'Noah Stonefield');
  const choices = (await admin.get(`${SETTINGS}/GetAvailableMembersToPendingApprovalConnect?text=Noah`)) as any;
  expect(choices).toMatchObject([{ Description: expect.stringMatching(/0142/) }, { Description: expect.stringMatching(/0143/) }]);
  expect(request.SuggestedMemberName).toBe(choices[0].Description);
});

test("a new family hands in its consent form, and nobody takes along a stranger's", async () => {
  const { store } = service;
  const { Id } = store.add(customFields, { ...store.all(customFields)[0], ControlType: ControlType.FileUploader });
  const upload = () => TestClient.visitor(service).upload('Core/Member/UploadFile', 'consent.pdf', 'signed');
  const holding = (AttachmentId: unknown) => ({
    CustomFieldAttachments: [{ ChurchServiceMemberFieldId: Id, Value: { AttachmentId } }],
  });
  const number = (await upload()).ResultData;
  const stored = store.all(attachments).at(-1)!;
  expect((await registerFamily('Eve', holding(stored.Id))).Type).toBe('error');
  expect((await registerFamily('Noah', holding(number))).Type).toBe('success');
  expect(stonefields()[0].CustomFieldAttachments).toMatchObject([{ Value: { AttachmentId: stored.Id } }]);
  expect((await registerFamily('Eve', { ...holding(number), Email: 'eve@example.org' })).Type).toBe('error');

  await changeSettings({ EnableCustomRegistration: false });
  expect((await upload()).Type).toBe('error');
});

test('a linked request becomes the known person only when it is accepted, and never one who has an account', async () => {
  await registerFamily();
  const Id = account()!.MemberId;
  const link = (ConnectedMemberId: number) => admin.post(`${SETTINGS}/ConnectPendingApprovalToMember`, { Id, ConnectedMemberId });
  expect((await link(service.store.all(users)[0].MemberId)).Type).toBe('error');

  const [known] = (await admin.get(`${SETTINGS}/GetAvailableMembersToPendingApprovalConnect`)) as any;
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
  expect((await registerFamily('<b>')).ResultData.Value).toMatch(/^Hi &[^<]+<p>/);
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
  // Nor since when somebody has come.
  expect((await admin.get(`${DIRECTORY}/${me.Id}`)).ResultData.Member.MemberFirstAttendance).toBeNull();

  for (const field of settings.MemberDirectoryFieldSettings) field.IsShown = field.Name !== 'Email';
  await member.post(`${DIRECTORY}/DirectorySettings/Update`, settings);
  expect(await seen()).toContain(`"Id":${me.Id},`);
  expect(await seen()).not.toContain(me.Email);

  const { AddressLine } = me.Address;
  expect(await seen()).toContain(AddressLine);
  for (const field of settings.MemberDirectoryFieldSettings) field.IsShown = field.Name !== 'Address';
  await member.post(`${DIRECTORY}/DirectorySettings/Update`, settings);
  expect(await seen()).toContain(me.Email);
  expect(await seen()).not.toContain(AddressLine);

  await member.post(`${DIRECTORY}/DirectorySettings/Update`, { ...settings, HideMeFromMemberDirectory: true });
  expect(await seen()).not.toContain(`"Id":${me.Id},`);
  const relative = service.store.find(people, (one) => one.FamilyId === me.FamilyId && one.Id !== me.Id)!;
  expect(JSON.stringify(await admin.get(`${DIRECTORY}/${relative.Id}`))).not.toContain(`"MemberId":${me.Id},`);

  service.store.save(people, { ...me, IsPendingApproval: true });
  expect(await member.get(DIRECTORY)).toMatchObject({ Type: 'error', ResultData: null });
});

test('where members see only their groups, one that is visible to staff alone shows them nobody', async () => {
  const role = service.store.find(roles, ({ RoleType: type }) => type === RoleType.MemberAccessRole)!;
  const Directory = { ...directoryOf(role), Visibility: MemberDirectoryVisibilityType.Groups };
  service.store.save(roles, { ...role, Directory });
  const me = service.store.find(people, ({ Email }) => Email === 'member@demo.church')!;
  const group = service.store.find(groups, ({ Name }) => Name === 'Choir')!;
  service.store.save(people, { ...me, GroupIds: [group.Id] });
  const member = await TestClient.signedIn(service, 'member');
  const seen = async () => (await member.get(DIRECTORY)).ResultData.length;
  expect(await seen()).toBeGreaterThan(1);
  service.store.save(groups, { ...group, Privacy: GroupPrivacy.Users });
  expect(await seen()).toBe(1);
});

test('whoever waits, and whom they add, stays out of the people list and the directory', async () => {
  await registerFamily();
  service.store.save(users, { ...account()!, PasswordHash: hashAtOnce(DEMO_PASSWORD) });
  const login = { UserName: 'noah@example.org', Password: DEMO_PASSWORD };
  const { Token } = (await TestClient.visitor(service).post('Account/Login', login)).ResultData;
  const noah = TestClient.withToken(service, JSON.parse(Token).access_token);
  const { Model } = (await noah.get(`Member/Profile/Edit?id=${account()!.MemberId}`)).ResultData;
  const FamilyMembers = [...Model.FamilyMembers, { FamilyRole: 4, MemberData: named('Seth') }];
  expect((await noah.post('Member/Profile/Update', { ...Model, FamilyMembers })).Type).toBe('success');
  expect(await requests()).toHaveLength(3);
  expect(JSON.stringify(await admin.get(DIRECTORY))).not.toContain('Stonefield');
  const before = (await admin.get('Account/GetCurrentUserSettings')).ResultData.Menu.CurrentMembersCount;
  await admin.post(`${SETTINGS}/AcceptPendingApproval/${Model.Id}`, 0);
  expect((await admin.get('Account/GetCurrentUserSettings')).ResultData.Menu.CurrentMembersCount).toBe(before + 3);
});

test('a request is still accepted when the person it was linked to has got an account meanwhile', async () => {
  await registerFamily();
  await registerFamily('Seth', { Email: 'seth@example.org' });
  const [known] = (await admin.get(`${SETTINGS}/GetAvailableMembersToPendingApprovalConnect`)) as any;
  const both: { Id: number }[] = await requests({ IsIncludeFamilyMembers: false });
  for (const { Id } of both) await admin.post(`${SETTINGS}/ConnectPendingApprovalToMember`, { Id, ConnectedMemberId: known.Key });
  for (const { Id } of both) expect((await admin.post(`${SETTINGS}/AcceptPendingApproval/${Id}`, 0)).Type).toBe('success');
  expect(service.store.all(users).filter(({ MemberId }) => MemberId === known.Key)).toHaveLength(1);
});

test("an address opens neither a second account nor a record in a stranger's family, and only the church's way is open", async () => {
  const visitor = TestClient.visitor(service);
  const status = async (email: string) =>
    (await visitor.post('Member/Accounts/RegisterExistingMember', email)).ResultData.RegistrationStatus;
  await registerFamily('Noah', {}, { Email: 'victim@example.org' });
  const short = { LoginUserEmail: 'short@example.org', FirstName: 'A', SecondName: 'B' };
  expect((await visitor.post('Member/Accounts/RegisterNewMember', short)).Type).toBe('modelStateError');

  await changeSettings({ EnableCustomRegistration: false });
  expect((await registerFamily('Seth', { Email: 'seth@example.org' })).Type).toBe('modelStateError');
  expect(await status('victim@example.org')).toBe(5);
  const leader = service.store.find(people, ({ Email }) => Email === 'leader@demo.church')!;
  service.store.save(people, { ...leader, Email: 'thief@example.org' });
  expect(await status('thief@example.org')).toBe(6);
});

test('in Egypt the National ID Number is the user name, and the mobile number a password for one sign-in', async () => {
  const church = service.store.find(churchServices, ({ Name }) => Name === 'Grace Church')!;
  service.store.save(churchServices, { ...church, CountryId: Constants.Address.egyptCountryId });
  const visitor = TestClient.visitor(service);
  await changeSettings({ UseSsnToLogin: true });
  await registerFamily('Noah', { SSN: '29001018800001' });
  expect(account()!.UserName).toBe('29001018800001');
  expect(sentMessages(service.store, { to: 'noah@example.org' })).toHaveLength(1);

  await changeSettings({ EnableUsingMobilePassword: true });
  const own = { SSN: '29001018800002', Email: '' };
  expect((await registerFamily('Seth', own)).ResultData).toEqual(['Please enter your mobile number.']);
  await registerFamily('Seth', { ...own, Mobile: '0100 123 4567' });
  for (const [UserName, Password] of [
    [own.SSN, '01001234567'],
    ['٢٩٠٠١٠١٨٨٠٠٠٠٢', '٠١٠٠١٢٣٤٥٦٧'],
  ])
    expect((await visitor.post('Account/Login', { UserName, Password })).Type).toBe('success');
  expect(service.store.find(users, ({ UserName }) => UserName === own.SSN)!.IsChangingPasswordRequired).toBe(true);
});
