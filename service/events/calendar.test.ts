import { MemberFieldKey, RoleType, SystemCalendar } from '@app/core/enums/enums';
import { entriesOf } from '@app/events/calendar/calendar-entries';
import type { CalendarItems } from '@app/events/records/calendar-item';
import type { CalendarVm } from '@app/events/records/calendar-vm';
import { feedKeyOf } from '../account/feed-key';
import { roles, users } from '../account/records';
import { churchServices } from '../admin/records';
import { followUps } from '../follow-up/records';
import { RunningService } from '../start';
import { startForTest, TestClient } from '../testing/client';
import { calendars, churchEvents } from './records';

let service: RunningService;
let admin: TestClient;
let visitor: TestClient;
let churchId: number;

const demoEvent = (name: string) => service.store.find(churchEvents, ({ Name }) => Name === name)!;
const feed = async (rest: string) => (await visitor.fetch(`${churchId}/Public/Calendar/Feed/${rest}`)).text();

beforeAll(async () => {
  service = await startForTest();
  admin = await TestClient.signedIn(service, 'admin');
  visitor = TestClient.visitor(service);
  churchId = demoEvent('Sunday Service').ChurchServiceId;
});
afterAll(() => service.stop());

test('a stored occurrence shows once, and a deleted one not at all', async () => {
  const { Id } = demoEvent('Sunday Service');
  await admin.get(`Meetings/Schedule/CreateScheduleBeforeQuickAttendanceOrBooking/${Id}?eventInstanceDate=2027-08-08`);
  await admin.get(`Meetings/Schedule/DeleteVirtualSchedule?eventId=${Id}&instanceDate=2027-08-15`);
  const { Data } = await admin.get<CalendarItems>('Core/Calendar/Read?start=2027-08-01&end=2027-08-22');
  const shown = entriesOf(Data, '2027-08-01', '2027-08-22').filter(({ Title }) => Title === 'Sunday Service');
  expect(shown.map(({ Start, isVirtual }) => `${Start} ${isVirtual}`).sort()).toEqual([
    '2027-08-01T10:00:00 true',
    '2027-08-08T10:00:00 false',
    '2027-08-22T10:00:00 true',
  ]);
});

test('the calendar holds the caller’s own follow-ups, and birthdays only for whom may read them', async () => {
  const leader = await TestClient.signedIn(service, 'leader');
  const idsIn = async (client: TestClient, calendar: SystemCalendar) => {
    const { Data } = await client.get<CalendarItems>('Core/Calendar/Read?start=2026-01-01&end=2026-12-31');
    return Data.filter(({ OwnerID }) => OwnerID === calendar).map(({ Id }) => Id);
  };
  const { MemberId } = service.store.find(users, ({ Email }) => Email === 'admin@demo.church')!;
  const followers = (await idsIn(admin, SystemCalendar.FollowUp)).map((id) => service.store.get(followUps, id)!.FollowerId);
  expect(new Set(followers)).toEqual(new Set([MemberId]));

  expect(await idsIn(leader, SystemCalendar.Birthday)).not.toEqual([]);
  for (const role of service.store.all(roles).filter((one) => one.RoleType === RoleType.GroupLeader)) {
    const Fields = { [MemberFieldKey.BirthDate]: { Permissions: [], IsMandatory: false, IsInDirectory: false } };
    service.store.save(roles, { ...role, EnableCustomFieldsSecurity: true, Fields });
  }
  expect(await idsIn(leader, SystemCalendar.Birthday)).toEqual([]);
});

test('no public address gives an event that is not public', async () => {
  const events = (client: TestClient, isPublicPage: boolean) =>
    client.fetch(`Public/Calendar/Events?isPublicPage=${isPublicPage}&pnId=${churchId}&start=2026-06-01&end=2026-06-30`);
  const answers = [await events(visitor, true), await events(visitor, false), await events(admin, true)];
  for (const text of [...(await Promise.all(answers.map((answer) => answer.text()))), await feed('')]) {
    expect(text).toContain('Sunday Service');
    expect(text).not.toMatch(/Staff Meeting|Bible Study/);
  }
  expect((await visitor.get('Public/Calendar/ListCalendars?pnId=nobody')).Type).toBe('error');
});

test('a calendar’s feed holds its own events at the church’s times', async () => {
  const text = await feed(service.store.get(calendars, demoEvent('Sunday School').CalendarId)!.ScrambledId);
  expect(text).toContain('DTSTART:20260614T114500\r\n');
  expect(text).not.toContain('Church Picnic');
});

test('the feed of follow-ups opens only with its user’s key', async () => {
  const user = service.store.find(users, ({ Email }) => Email === 'admin@demo.church')!;
  expect(await feed(`FollowUp/${feedKeyOf(user)}`)).toContain('BEGIN:VCALENDAR');
  for (const key of ['', user.Id, churchId, `${user.Id}-${'0'.repeat(32)}`]) {
    expect(await feed(`FollowUp/${key}`)).not.toContain('BEGIN:VCALENDAR');
  }
});

test('a calendar that is switched off is closed to visitors, and the feed of follow-ups goes on', async () => {
  const church = service.store.get(churchServices, churchId)!;
  const user = service.store.find(users, ({ Email }) => Email === 'admin@demo.church')!;
  service.store.save(churchServices, { ...church, FeaturesOff: ['calendar'] });
  const answers = [await feed(''), await feed(`FollowUp/${feedKeyOf(user)}`)];
  service.store.save(churchServices, church);
  expect(answers.map((text) => text.includes('BEGIN:VCALENDAR'))).toEqual([false, true]);
});

test('renaming a calendar keeps its day limit and its public id', async () => {
  const study = { ...service.store.find(calendars, ({ Name }) => Name === 'Study')!, LimitDays: 7 };
  service.store.save(calendars, study);
  const sent = { Id: study.Id, Name: 'Classes', Color: '#112233', LimitDays: 0, ScrambledId: '', Url: '' };
  const list: CalendarVm[] = (await admin.post('Core/Calendar/Update', sent)).ResultData;
  expect(list.find(({ Id }) => Id === study.Id)).toMatchObject({ Name: 'Classes', LimitDays: 7, ScrambledId: study.ScrambledId });
});
