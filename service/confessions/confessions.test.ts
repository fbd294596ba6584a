import { readSheet } from 'read-excel-file/node';
import { NotificationSettingType } from '@app/admin/records/notification-settings';
import type { ConfessionWaitingRowDto } from '@app/confessions/records/waiting-records';
import { BulkOperationType } from '@app/core/enums/enums';
import { roleAssignments, roles, users } from '../account/records';
import { churchServices } from '../admin/records';
import { sentMessages } from '../framework/outbox';
import { movePersonRecords } from '../framework/person-fields';
import { RunningService } from '../start';
import { startForTest, TestClient } from '../testing/client';
import { confessions, spiritualExercises, waitingEntries } from './records';

const TODAY = '2026-06-10';
const EVERYTHING = ['read', 'add', 'edit', 'delete'];
const SECRET = 'A word in confidence';

let service: RunningService;
let admin: TestClient;
let leader: TestClient;
/** People whom the leader sees. */
let led: number[];

const userOf = (name: string) => service.store.find(users, ({ UserName }) => UserName === `${name}@demo.church`)!;

function giveLeader(permissions: Record<string, string[]>): void {
  const { store } = service;
  const role = store.get(roles, store.find(roleAssignments, ({ UserId }) => UserId === userOf('leader').Id)!.RoleId)!;
  store.save(roles, { ...role, Permissions: { ...role.Permissions, ...permissions } });
}

async function confess(MemberId: number, ConfessionDate: string, more = {}, client = admin): Promise<number> {
  const answer = await client.post('Confessions/Confession/CreateConfession', { MemberId, ConfessionDate, ...more });
  expect(answer.Type).toBe('success');
  return service.store.all(confessions).at(-1)!.Id;
}

const sheetOf = async (answer: Promise<Response>) => readSheet(Buffer.from(await (await answer).arrayBuffer()));
const idsIn = (rows: { Id: number }[]) => rows.map(({ Id }) => Id);

beforeEach(async () => {
  service = await startForTest();
  service.moveClock(`${TODAY}T12:00`);
  service.store.removeWhere(confessions, () => true);
  service.store.removeWhere(waitingEntries, () => true);
  [admin, leader] = await Promise.all([TestClient.signedIn(service, 'admin'), TestClient.signedIn(service, 'leader')]);
  led = idsIn((await leader.post<{ Data: { Id: number }[] }>('Core/Member/ListMembers', {})).Data);
});
afterEach(() => service.stop());

describe('notes', () => {
  test.each([
    [[], false],
    [['add'], true],
    [['read'], true],
  ])('with the rights %j to notes, they are shown: %s', async (confessionsNotes, isShown) => {
    const id = await confess(led[0], TODAY, { Notes: SECRET });
    giveLeader({ confessions: EVERYTHING, confessionsNotes });
    const answers = await Promise.all([
      leader.get('Confessions/Confession/List'),
      leader.get(`Confessions/Confession/ListConfessionForUser?MemberId=${led[0]}`),
      leader.get(`Confessions/Confession/GetMemberLastConfessionInfromation?memberId=${led[0]}`),
      leader.get(`Confessions/Confession/EditConfession?confessionId=${id}`),
      sheetOf(leader.fetch('Confessions/Confession/Export', {})),
    ]);
    const texts = answers.map((answer) => JSON.stringify(answer));
    expect(texts.filter((text) => !text.includes('2026'))).toEqual([]);
    expect(texts.map((text) => text.includes(SECRET))).toEqual(texts.map(() => isShown));
  });

  test('what the editor does not show is kept in an edit and carried into the next confession', async () => {
    const ExerciseIds = [service.store.all(spiritualExercises)[0].Id];
    const Id = await confess(led[0], '2026-06-01', { Notes: SECRET, SelectedSpiritualExerciseIds: ExerciseIds });
    giveLeader({ confessions: EVERYTHING });
    await leader.post('Confessions/Confession/UpdateConfession', {
      Id,
      MemberId: led[1],
      ConfessionDate: '2026-06-02',
      Notes: 'x',
    });
    await confess(led[0], TODAY, {}, leader);
    const kept = { MemberId: led[0], Notes: SECRET, ExerciseIds };
    expect(service.store.all(confessions)).toMatchObject([{ ...kept, ConfessionDate: '2026-06-02' }, kept]);
  });

  test('another ministry of the same people shows nothing of them, even to an administrator', async () => {
    const youth = service.store.find(churchServices, ({ Name }) => Name === 'Youth Ministry')!.Id;
    const [MemberId] = idsIn((await admin.post<{ Data: { Id: number }[] }>(`${youth}/Core/Member/ListMembers`, {})).Data);
    const id = await confess(MemberId, TODAY, { Notes: SECRET });
    const there = `${youth}/Confessions/Confession`;
    expect((await admin.get(`${there}/List`)).ResultData.DataSource.Total).toBe(0);
    expect(await admin.get(`${there}/GetMemberLastConfessionInfromation?memberId=${MemberId}`)).toMatchObject({
      Confens: 0,
      Notes: null,
    });
    expect((await admin.get(`${there}/EditConfession?confessionId=${id}`)).Type).toBe('error');
  });

  test('a leader with every right still reaches only the people of their groups', async () => {
    const everybody = idsIn((await admin.post<{ Data: { Id: number }[] }>('Core/Member/ListMembers', {})).Data);
    const id = await confess(
      everybody.find((one) => !led.includes(one))!,
      TODAY,
      { Notes: SECRET },
    );
    giveLeader({ confessions: EVERYTHING, confessionsNotes: EVERYTHING });
    expect((await leader.get('Confessions/Confession/List')).ResultData.DataSource.Total).toBe(0);
    expect((await leader.get(`Confessions/Confession/EditConfession?confessionId=${id}`)).Type).toBe('error');
    expect((await leader.get(`Confessions/Confession/Delete?id=${id}`)).Type).toBe('error');
  });
});

test('the search and the reports find people by their latest confession', async () => {
  const [recent, late, often] = led;
  await confess(recent, '2026-03-01', { NextConfessionDate: '2026-04-01' });
  await confess(recent, '2026-06-01', { NextConfessionDate: '2026-07-01' });
  await confess(late, '2026-04-01', { NextConfessionDate: '2026-06-03' });
  for (const day of ['2026-01-05', '2026-02-05']) await confess(often, day);
  const search = async (criteria: object, client = admin) =>
    idsIn(
      (await client.post<{ Data: { Id: number }[] }>('Core/Member/ListMembers', { IsAdvancedSearch: true, ...criteria })).Data,
    );
  expect(await search({ ConfessAtLeastOnceSince: 30 })).toEqual([recent]);
  expect(await search({ ConfessAtLeastOnceSince: 30 }, leader)).toEqual([]);
  expect((await search({ ConfessionMoreThan: 30 })).filter((id) => [recent, late].includes(id))).toEqual([late]);
  expect(await search({ NextConfessionDateTo: TODAY })).toEqual([late]);

  const report = async (criteria: object) =>
    idsIn((await admin.post('Confessions/Report/ListMemberConfession', { DidNotConfessSince: 30, ...criteria })).ResultData.Data);
  expect(await report({ PageSize: 2 })).toEqual([often, late]);
  expect(await report({ ConfessedTimesInPeriod: 2 })).toEqual([often]);
  expect(await report({ ConfessedTimesInPeriod: 1, StartDate: '2026-02-06', EndDate: '2026-04-01' })).toEqual([late]);
  expect(await admin.get('Confessions/Report/ListLateConfessionMembers')).toMatchObject({ Data: [{ Id: late, LatePeriod: 7 }] });
  const all = { OperationType: BulkOperationType.FollowUp, SelectAll: true };
  expect((await admin.post('Confessions/Report/LateConfessionMembersActions', all)).ResultData).toMatchObject([{ Key: late }]);
  const months = await admin.get<Record<string, number>[]>(
    'Confessions/Report/ConfessionRateRead?year=2026&newConfessionRateFilter=2',
  );
  expect(months.map((one) => one['MalesCount'] + one['FemalesCount'] + one['UnknownCount']).join('')).toBe('111101000000');
});

test('a person is reminded once, the chosen days ahead, and only while reminders are on', async () => {
  const { MemberId, UserName } = userOf('member');
  const reminders = () => sentMessages(service.store, { channel: 'push', to: UserName, text: 'Come soon' }).length;
  const switchTo = (IsConfessionNotificationEnabled: boolean) =>
    admin.post('Confessions/Confession/UpdateConfessionNotificationSettings', {
      IsConfessionNotificationEnabled,
      ConfessionNotificationDays: 3,
      ConfessionNotificationTemplate: 'Come soon',
    });
  await confess(MemberId, TODAY, { NextConfessionDate: '2026-06-15' });
  await switchTo(true);
  const counts = ['11', '12', '13'].map((day) => {
    service.moveClock(`2026-06-${day}T10:00`);
    return reminders();
  });
  expect(counts).toEqual([0, 1, 1]);

  admin = await TestClient.signedIn(service, 'admin');
  await confess(MemberId, '2026-06-13', { NextConfessionDate: '2026-06-15' });
  await switchTo(false);
  service.moveClock('2026-06-14T10:00');
  expect(reminders()).toBe(1);
});

test('two who record the same confession undo nothing of each other', async () => {
  const day = { ConfessionDate: TODAY };
  const [NextConfessionDate, SelectedSpiritualExerciseIds] = ['2026-07-01', [service.store.all(spiritualExercises)[0].Id]];
  await confess(led[0], '2026-05-01', { Notes: 'Old', NextConfessionDate: '2026-06-01', SelectedSpiritualExerciseIds });
  const brought = { ...day, Notes: 'Old', SelectedSpiritualExerciseIds };
  await confess(led[0], TODAY, { ...brought, Notes: 'New', NextConfessionDate });
  await confess(led[0], TODAY, brought);
  await confess(led[0], TODAY, { ...brought, Notes: 'New' });
  expect(service.store.all(confessions)).toMatchObject([{ Notes: 'Old' }, { Notes: 'New', NextConfessionDate }]);
  await confess(led[0], TODAY, { ...brought, Notes: 'Another' });
  expect(service.store.all(confessions).slice(1)).toMatchObject([
    { Notes: 'New', NextConfessionDate },
    { Notes: 'Another', NextConfessionDate, ExerciseIds: SelectedSpiritualExerciseIds },
  ]);
});

describe('the waiting list', () => {
  const post = (method: string, body: unknown = null) => admin.post(`Confessions/ConfessionsWaiting/${method}`, body);
  const rows = async (view = 1): Promise<ConfessionWaitingRowDto[]> =>
    (await admin.get(`Confessions/ConfessionsWaiting/List?waitingListFilter=${view}`)).ResultData.Data;
  const names = async (view = 1) => (await rows(view)).map(({ MemberName }) => MemberName).join('');
  const on = (day: string) => ({
    Filter: 2,
    ComingDate: `${TODAY}T12:00`,
    ReservationTime: `${day}T12:00`,
    TimePicker: `${TODAY}T18:15`,
  });

  test('moves keep every entry, also in a queue that has changed meanwhile', async () => {
    await post('New', { MemberName: 'Z', ...on('2026-06-12') });
    for (const MemberName of 'ABC') await post('New', { MemberName, Filter: 1 });
    const move = async (place: number, isUp: boolean) => {
      await post(`UpdateWaitingSequence?currentSeqId=${place}&isUp=${isUp}`);
      return names();
    };
    expect([await move(3, true), await move(1, true), await move(3, false), await move(4, false)]).toEqual(Array(4).fill('ACBZ'));
    await post(`Delete/${(await rows())[0].Id}`);
    expect([await move(4, true), await move(1, false)]).toEqual(['CBZ', 'BCZ']);
    expect(await names(2)).toBe('BC');
  });

  test('appointments stand in the order of their times, behind those who have arrived', async () => {
    const at = (time: string) => ({ ...on(TODAY), TimePicker: `${TODAY}T${time}` });
    await post('New', { MemberName: 'A', Filter: 1 });
    await post('New', { MemberName: 'D', ...at('19:00') });
    const { Id } = service.store.all(waitingEntries).at(-1)!;
    await post('New', { MemberName: 'B', ...at('17:00') });
    await post('New', { MemberName: 'C', ...at('18:00') });
    expect(await names()).toBe('ABCD');
    await post('Update', { Id, ...at('17:30') });
    expect(await names()).toBe('ABDC');
  });

  test('"Arrived" on the appointment of another day leaves it there, and an older list sends nobody away', async () => {
    for (const MemberName of 'AB') await post('New', { MemberName, ...on('2026-06-12') });
    const [older] = await rows();
    const { Id } = older;
    for (const _ of [1, 2]) await post('Attended', { Id });
    expect((await post(`Delete/${Id}`, older)).Type).toBe('error');
    expect(await names()).toBe('AAB');
    await post(`Delete/${Id}`, (await rows())[0]);
    expect(await rows()).toMatchObject(
      ['A', 'B'].map((MemberName) => ({ MemberName, ReservationDateTime: '2026-06-12T18:15:00' })),
    );
  });

  test('who was entered twice and has two appointments can be marked as arrived after the merge', async () => {
    for (const MemberId of led.slice(0, 2)) await post('New', { MemberId, ...on(TODAY) });
    movePersonRecords(service.store, led[0], led[1]);
    const [{ Id }] = service.store.all(waitingEntries);
    expect((await post('Attended', { Id })).Type).toBe('success');
    await confess(led[1], TODAY);
    expect(await rows()).toEqual([]);
  });

  test('a person queues once a day and leaves with their confession; a later appointment stays', async () => {
    const MemberId = led[0];
    await post('New', { MemberId, ...on('2026-06-12') });
    await post('New', { MemberId, Filter: 1 });
    expect((await post('New', { MemberId, ...on(TODAY) })).Type).toBe('error');
    await confess(MemberId, '2026-05-01');
    expect(await rows()).toHaveLength(2);
    await confess(MemberId, TODAY);
    expect(await rows()).toMatchObject([
      { ReservationDateTime: '2026-06-12T18:15:00', CommingDateTime: null, LastConfessionDate: TODAY },
    ]);
  });

  test('somebody still waits after midnight, but not the next evening', async () => {
    const waitsAt = async (now: string) => {
      service.moveClock(now);
      admin = await TestClient.signedIn(service, 'admin');
      return (await rows()).map(({ WaitingTime }) => WaitingTime);
    };
    await waitsAt(`${TODAY}T23:30`);
    await post('New', { MemberName: 'A', Filter: 1 });
    expect([await waitsAt('2026-06-11T00:45:30'), await waitsAt('2026-06-11T18:00')]).toEqual([['1 h 15 min'], []]);
  });

  test('a colleague hears of an arrival only with their switch on', async () => {
    giveLeader({ waitingList: ['read'] });
    const ServiceId = service.store.all(spiritualExercises)[0].ChurchServiceId;
    await post('New', { MemberName: 'Unasked', Filter: 1 });
    for (const IsEnabled of [true, false]) {
      const setting = { NotificationType: NotificationSettingType.WaitingList, IsEnabled, ServiceId };
      await leader.post('Core/NotificationSetting/SaveUserNotificationSettings', [setting]);
      await post('New', { MemberName: IsEnabled ? 'On' : 'Off', Filter: 1 });
    }
    expect(sentMessages(service.store, { channel: 'push', text: 'has arrived' })).toMatchObject([
      { To: 'leader@demo.church', Text: 'On has arrived and is waiting.' },
    ]);
  });
});
