import { Constants } from '@app/core/constants/constants';
import { RegistrationLogItem, UserAccessLogDto } from '@app/reports/logs/log-records';
import { SignInAttempts } from '../account/attempts';
import { roleAssignments, roles, users } from '../account/records';
import { deliveries, messages } from '../communication/records';
import { InvalidForm } from '../framework/answer';
import { people } from '../people/records';
import { revisions } from '../people/revisions';
import { RunningService } from '../start';
import { startForTest, TestClient } from '../testing/client';
import { addRegistrationLog, registrationLog, RegistrationLogStatus } from './registration-log';

const { Constructs, Permissions } = Constants.Security;

let service: RunningService;
let admin: TestClient;

beforeEach(async () => {
  service = await startForTest();
  admin = await TestClient.signedIn(service, 'admin');
});
afterEach(() => service.stop());

const userNamed = (name: string) => service.store.find(users, ({ UserName }) => UserName.startsWith(name))!;
const tryToSignIn = (UserName: string) => TestClient.visitor(service).post('Account/Login', { UserName, Password: 'wrong' });

async function accessToday(filter: object = {}): Promise<string[]> {
  const today = { StartDate: '2026-06-10T00:00', EndDate: '2026-06-10T00:00' };
  const { ResultData } = await admin.post('Core/Report/ListUserAccessLogs', { ...today, ...filter });
  return ResultData.Data.map(({ LogType, Status }: UserAccessLogDto) => `${LogType} ${Status}`);
}

test('the access log holds sign-ins, refused ones too, and sign-outs, but nothing of strangers', async () => {
  await tryToSignIn('member@demo.church');
  await tryToSignIn('nobody@example.org');
  await (await TestClient.signedIn(service, 'member')).post('Account/LogOff', {});
  const church = { MeetingName: 'Other', FirstName: 'A', SecondName: 'B', LoginUserPassword: 'Welcome-2026' };
  const signUp = await TestClient.visitor(service).post('Account/Register', { ...church, LoginUserEmail: 'a@example.org' });
  expect(await accessToday()).toEqual(['Log Out 1', 'Log In 1', 'Log In 2', 'Log In 1']);
  expect(await accessToday({ Status: 2 })).toEqual(['Log In 2']);
  expect(await accessToday({ LogType: 2 })).toEqual(['Log Out 1']);
  admin = TestClient.withToken(service, JSON.parse(signUp.ResultData.Token).access_token);
  expect(await accessToday()).toEqual(['Log In 1', 'Register 1']);
});

test('tries during a lock-out are logged once a minute', async () => {
  service.moveClock('2026-06-10T13:00:00');
  const waiting = vi.spyOn(SignInAttempts.prototype, 'waitFor').mockRejectedValue(new InvalidForm([{ en: 'No', ar: 'لا' }]));
  await Promise.all([1, 2, 3].map(() => tryToSignIn('member@demo.church')));
  waiting.mockRestore();
  admin = await TestClient.signedIn(service, 'admin');
  expect(await accessToday({ Status: 2 })).toEqual(['Locked Out 2']);
});

describe('the log of people', () => {
  const peopleOf = async (RevisionId: number) =>
    (await admin.get(`Core/AuditLogs/MembersRevision?RevisionId=${RevisionId}`)).ResultData.Data;
  const newest = async () => (await admin.post('Core/AuditLogs/GetLogs', {})).ResultData.Data[0];

  test('holds somebody who came with a new user, and follows them into a merge', async () => {
    const { ChurchServiceId: ServiceId, Id } = userNamed('member');
    const { RoleId } = service.store.find(roleAssignments, ({ UserId }) => UserId === Id)!;
    const names = { FirstName: 'Nia', SecondName: 'New', Email: 'nia@example.org', UserName: 'nia@example.org' };
    await admin.post('Account/CreateUser', { ...names, ServiceId, SecurityRoleId: RoleId, GeneratePasswordFlag: true });
    const { RevisionId, ActionName } = await newest();
    const [{ MemberId: from, Name }] = await peopleOf(RevisionId);
    expect([ActionName, Name]).toEqual(['Add', 'Nia New']);

    const { MemberId: to } = service.store.all(registrationLog)[0].People[0];
    await admin.post('Core/Member/FixMergeMemberManually', { from, to });
    expect(await peopleOf(RevisionId)).toMatchObject([{ MemberId: to, IsDeleted: false, HasMemberRevision: true }]);
  });

  test('keeps no address of somebody who is erased, and neither do the other logs', async () => {
    const { store } = service;
    const booked = new Set(store.all(registrationLog).flatMap(({ People }) => People.map((one) => one.MemberId)));
    const { MemberId } = store.find(deliveries, (one) => booked.has(one.MemberId) && one.Address.includes('@'))!;
    const { Email } = store.get(people, MemberId)!;
    const { Model } = (await admin.get(`Core/Member/Edit?id=${MemberId}`)).ResultData;
    await admin.post('Core/Member/Update', { ...Model, Email: 'other@example.org' });
    const { RevisionId } = await newest();
    const holding = () =>
      [store.all(revisions), store.all(registrationLog), store.all(deliveries)].map((all) => JSON.stringify(all).includes(Email));
    await admin.post('Core/Member/ListMembers', { OperationType: 5, SelectedOrExcludedIds: [MemberId] });
    expect(holding()).toEqual([true, true, true]);

    service.moveClock('2026-07-11T12:00');
    admin = await TestClient.signedIn(service, 'admin');
    expect(holding()).toEqual([false, false, false]);
    expect((await peopleOf(RevisionId))[0]).toMatchObject({ Name: 'Deleted person', HasMemberRevision: false });
  });
});

test('the right to reports is enough to read sent messages, but not to take one back', async () => {
  const { store } = service;
  const role = store.get(roles, store.find(roleAssignments, ({ UserId }) => UserId === userNamed('admin').Id)!.RoleId)!;
  const grant = (...granted: string[]) => store.save(roles, { ...role, Permissions: { [Constructs.Members]: granted } });
  const [mail, text] = ['mail', 'text'].map((kind) => store.find(messages, ({ Kind }) => Kind === kind)!);
  store.save(messages, { ...mail, IsPending: true });
  const readings = [
    'ListEmails',
    `GetEmail?id=${mail.Id}`,
    `GetEmailRecipients?CommunicationId=${mail.Id}`,
    'List',
    `GetSmsReplies?id=${text.Id}`,
  ];
  const outcomes = async (...methods: string[]) =>
    new Set(await Promise.all(methods.map(async (one) => (await admin.get(`Core/Communication/${one}`)).Type)));
  grant(Permissions.Read, Permissions.Reports);
  expect(await outcomes(...readings)).toEqual(new Set(['success']));
  expect(await outcomes(`DeleteEmail?id=${mail.Id}`)).toEqual(new Set(['error']));
  grant(Permissions.Read);
  expect(await outcomes(...readings)).toEqual(new Set(['error']));
});

test('the registration log is found by status, user and person, and stays in its church', async () => {
  const [owner, member] = [userNamed('admin'), userNamed('member')];
  const person = { MemberId: member.MemberId, MemberName: 'M', MemberMobile: null, MemberEmail: null };
  const entry = { ChurchServiceId: owner.ChurchServiceId, EventName: 'Retreat', EventDate: '2020-02-01', Amount: 5 };
  const { Registered, Cancelled } = RegistrationLogStatus;
  const add = (RegistrationId: number, Status: number, ChangedById: number, more: object = {}) =>
    addRegistrationLog(service.store, {
      ...entry,
      RegistrationId,
      Status,
      ChangedById,
      Date: '2020-01-05T23:30:00',
      People: [person],
      ...more,
    });
  add(1, Registered, member.MemberId);
  add(1, Cancelled, owner.MemberId);
  add(2, Registered, 0, { People: [{ ...person, MemberId: null }] });
  add(3, Registered, 0, { ChurchServiceId: 1 });
  const found = async (filter: object) => {
    const { ResultData } = await admin.post('Core/Report/ListEventsRegistrationLogs', { EndDate: '2020-01-05', ...filter });
    return ResultData.Data.map((row: RegistrationLogItem) => `${row.RegistrationId} ${row.StatusString}`).join(', ');
  };
  expect(await found({ Status: null })).toBe('2 Registered, 1 Cancelled, 1 Registered');
  expect(await found({ Status: Cancelled })).toBe('1 Cancelled');
  expect(await found({ UserId: member.Id })).toBe('1 Registered');
  expect(await found({ MemberId: member.MemberId, Status: 0 })).toBe('1 Cancelled, 1 Registered');
});

test('an e-mail that carries a credential is not given out', async () => {
  const mail = service.store.find(messages, ({ Kind }) => Kind === 'mail')!;
  service.store.save(messages, { ...mail, IsCredential: true });
  const { Type, ResultData } = await admin.get(`Core/Communication/GetEmail?id=${mail.Id}`);
  expect([Type, ResultData]).toEqual(['error', null]);
});
