import { RegistrationLogItem, UserAccessLogDto } from '@app/reports/logs/log-records';
import { users } from '../account/records';
import { messages } from '../communication/records';
import { RunningService } from '../start';
import { startForTest, TestClient } from '../testing/client';
import { addRegistrationLog, RegistrationLogStatus } from './registration-log';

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
