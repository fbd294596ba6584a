import { RoleType, VolunteerStatus } from '@app/core/enums/enums';
import type {
  ScheduleVolunteerRolesInfo,
  VolunteerDto,
  VolunteerRequestsDto,
  VolunteersSheetScheduleDto,
} from '@app/volunteers/records/volunteer-records';
import { roles as securityRoles, users } from '../account/records';
import { addEvent } from '../events/new-event';
import { churchEvents, schedules } from '../events/records';
import { hasDependents, removeEvent } from '../events/remove';
import { sentMessages } from '../framework/outbox';
import { people, Person } from '../people/records';
import { isCurrent } from '../people/scope';
import { RunningService } from '../start';
import { startForTest, TestClient } from '../testing/client';
import { eventRoles, mailedRequests, scheduleRoles, volunteers } from './records';

const { Pending, Accepted, Refused } = VolunteerStatus;

let service: RunningService;
let admin: TestClient;
let visitor: TestClient;
let ann: Person;
let ben: Person;
let cleo: Person;

beforeEach(async () => {
  service = await startForTest();
  admin = await TestClient.signedIn(service, 'admin');
  visitor = TestClient.visitor(service);
  const { ChurchServiceId } = demoEvent('Sunday School');
  const reachable = service.store
    .all(people)
    .filter((one) => one.ChurchServiceIds.includes(ChurchServiceId) && isCurrent(one) && !one.IsPendingApproval);
  [ann, ben, cleo] = ['ann', 'ben', 'cleo'].map((name, index) => {
    const person = { ...reachable.at(-1 - index)!, Email: `${name}@example.org`, UnsubscribeEmails: false, GroupIds: [] };
    service.store.save(people, person);
    return person;
  });
});
afterEach(() => service.stop());

const demoEvent = (name: string) => service.store.find(churchEvents, ({ Name }) => Name === name)!;
const mailsTo = ({ Email }: Person) => sentMessages(service.store, { channel: 'mail', to: Email });
const keysIn = (text: string) => /\/volunteers\/([\w/]+)/.exec(text)![1].split('/');
const setStatus = (VolunteerId: number, Status: VolunteerStatus) =>
  admin.post('Meetings/Volunteer/ChangeVolunteerStatus', { VolunteerId, Status });
const setUp = (EventId: number, Roles: object[], DeletedRoles: number[] = []) =>
  admin.post('Meetings/VolunteerRole/SetupEventVolunteerRole', { EventId, Roles, DeletedRoles });

async function shown(eventId: number, scheduleId = 0, client = admin): Promise<Required<ScheduleVolunteerRolesInfo>> {
  const { ResultData } = await client.get(
    `Meetings/ScheduleVolunteer/GetScheduleVolunteers?eventId=${eventId}&scheduleId=${scheduleId}`,
  );
  return ResultData?.ScheduleVolunteerRolesInfo;
}

async function assign(ScheduleEventVolunteerRoleId: number, ...chosen: Pick<Person, 'Id'>[]): Promise<VolunteerDto[]> {
  const sent = { ScheduleEventVolunteerRoleId, MembersIds: chosen.map(({ Id }) => Id) };
  return (await admin.post('Meetings/Volunteer/AssignVolunteerToRole', sent)).ResultData;
}

/** Next Sunday's school, 11:45 to 12:45 on 14 June, with a teacher and a helper to find. */
async function school() {
  const eventId = demoEvent('Sunday School').Id;
  const { ResultData: stored } = await setUp(eventId, [
    { Name: 'Teacher <b>', Count: 2 },
    { Name: 'Helper', Count: null },
  ]);
  const { ScheduleId, Roles } = await shown(eventId);
  return {
    eventId,
    stored,
    ScheduleId,
    teacher: Roles[0].Id,
    helper: Roles[1].Id,
    EventRoleIds: stored.map(({ Id }: { Id: number }) => Id),
  };
}

test.each([
  ['Sunday School', '2026-06-14T11:45:00', true],
  ['Family Life Conference', '2026-08-22T09:00:00', false],
  ['Choir Concert', '2026-04-11T19:00:00', false],
])('without an occurrence, %s opens on %s', async (name, ScheduleDate, repeats) => {
  expect(await shown(demoEvent(name).Id)).toMatchObject({ ScheduleDate, HasNext: repeats, HasPrevious: repeats });
});

test('an occurrence keeps its own number, and a removed role takes only its own volunteers along', async () => {
  const { eventId, stored, ScheduleId, teacher, helper } = await school();
  await assign(teacher, ann);
  await assign(helper, ben);
  await admin.post('Meetings/ScheduleVolunteer/UpdateScheduleEventVolunteerRole', {
    ScheduleEventVolunteerRoleId: teacher,
    Count: 7,
  });
  for (let round = 0; round < 2; round++)
    expect((await setUp(eventId, [{ ...stored[0], Count: 3 }], [stored[1].Id, stored[1].Id])).Type).toBe('success');

  expect((await shown(eventId)).Roles).toMatchObject([{ Count: 7, Volunteers: [{ MemberId: ann.Id }] }]);
  const { ResultData: next } = await admin.get(`Meetings/ScheduleVolunteer/GetNextScheduleVolunteers?scheduleId=${ScheduleId}`);
  expect(next).toMatchObject({ ScheduleDate: '2026-06-21T11:45:00', Roles: [{ Count: 3, Volunteers: [] }] });
  // Only having looked at an occurrence doesn't keep the event from ending before it.
  expect([ScheduleId, next.ScheduleId].map((id) => hasDependents(service.store, id))).toEqual([true, false]);

  const foreign = service.store.find(eventRoles, ({ EventId }) => EventId !== eventId)!;
  expect((await setUp(eventId, [{ Id: foreign.Id, Name: 'Mine now' }])).Type).toBe('error');
  await setUp(eventId, [stored[0]], [foreign.Id]);
  expect(service.store.get(eventRoles, foreign.Id)).toEqual(foreign);

  removeEvent(service.store, eventId);
  const left = [...service.store.all(eventRoles), ...service.store.all(scheduleRoles), ...service.store.all(volunteers)];
  expect(left.filter(({ EventId }) => EventId === eventId)).toEqual([]);
});

test('a set-up that is sent twice makes its roles once, and keeps what somebody else added', async () => {
  const eventId = demoEvent('Sunday School').Id;
  await setUp(eventId, [{ Name: 'Driver' }]);
  const rows = [{ Name: 'Helper' }, { Name: 'Helper' }, { Name: 'Teacher', Count: 2 }];
  const { ResultData: first } = await setUp(eventId, rows);
  expect(first).toMatchObject([...rows, { Name: 'Driver' }]);
  expect((await setUp(eventId, rows)).ResultData).toEqual(first);
});

test.each([
  ['overlaps', '12:30', Pending, true],
  ['follows at once', '12:45', Pending, false],
  ['overlaps but was refused', '12:30', Refused, false],
])('a role that %s', async (_, start, status, IsConflicted) => {
  const { eventId, teacher } = await school();
  const { ChurchServiceId } = demoEvent('Sunday School');
  const lunch = addEvent(service.store, {
    ChurchServiceId,
    Name: 'Lunch',
    StartsOn: `2026-06-14T${start}:00`,
    EndsOn: '2026-06-14T14:00:00',
  });
  await setUp(lunch.Id, [{ Name: 'Cook' }]);
  const [cook] = await assign((await shown(lunch.Id)).Roles[0].Id, ann);
  await setStatus(cook.Id, status);

  const search = `searchText=${encodeURIComponent(cook.MemberName)}&scheduleVolunteerRoleId=${teacher}`;
  const { ResultData: found } = await admin.get(`Meetings/Volunteer/GetMembersToVolunteerAssignment?${search}`);
  expect(found).toContainEqual({ MemberId: ann.Id, MemberName: cook.MemberName, IsConflicted });
  expect(await assign(teacher, ann, ann)).toMatchObject([{ IsConflicted }]);
  expect(await assign(teacher, ann)).toBeNull();
  expect((await shown(eventId)).Roles[0].Volunteers).toHaveLength(1);
});

test('the schedule goes once to each who has not refused, and its link answers for that person alone', async () => {
  const { eventId, ScheduleId, teacher, helper, EventRoleIds } = await school();
  const [annTeaches, , cleoTeaches] = await assign(teacher, ann, ben, cleo);
  await assign(helper, ann);
  await setStatus(cleoTeaches.Id, Refused);
  const mail = (choice: object) =>
    admin.post('Meetings/VolunteerEmail/EmailScheduleVolunteers', {
      EventId: eventId,
      ScheduleIds: [ScheduleId],
      EventRoleIds,
      Subject: '[EVENT_NAME]',
      Body: '<p>[ROLE_NAME]</p>',
      ...choice,
    });

  for (const nobody of [{ ScheduleIds: [] }, { EventRoleIds: [] }]) expect((await mail(nobody)).Type).toBe('error');
  expect(service.store.all(mailedRequests)).toEqual([]);
  await mail({});
  expect([ann, ben, cleo].map((one) => mailsTo(one).length)).toEqual([1, 1, 0]);
  expect(mailsTo(ann)[0]).toMatchObject({
    Subject: 'Sunday School',
    Html: expect.stringContaining('<p>Teacher &lt;b&gt;, Helper</p>'),
  });

  const [mailKey, annKey] = keysIn(mailsTo(ann)[0].Text);
  const read = async (memberId: unknown): Promise<Required<VolunteerRequestsDto>> =>
    (await visitor.get(`Meetings/Volunteer/GetVolunteerRoles?volunteerEmailId=${mailKey}&memberId=${memberId}`)).ResultData;
  for (const guess of [ben.Id, '']) expect(await read(guess)).toBeNull();
  expect((await visitor.get(`Meetings/Volunteer/GetVolunteer?volunteerId=${annTeaches.Id}`)).ResultData).toBeNull();
  const [{ Volunteers: own }] = (await read(annKey)).ScheduleMemberVolunteers;
  expect(own).toMatchObject([
    { RoleName: 'Teacher <b>', AssignedVolunteersCount: 2, IsConflicted: true },
    { RoleName: 'Helper' },
  ]);

  const answer = async (VolunteerId: number) =>
    (await visitor.post('Meetings/Volunteer/ChangeStatus', { VolunteerId, Status: Accepted })).Type;
  expect([await answer(annTeaches.Id), await answer(own![0].VolunteerId - 1), await answer(own![0].VolunteerId)]).toEqual([
    'error',
    'error',
    'success',
  ]);
  expect((await shown(eventId)).Roles[0].Volunteers!.map(({ Status }) => Status)).toEqual([Accepted, Pending, Refused]);
});

test('a mail that reaches only some, or nobody, says so', async () => {
  const { ScheduleId, teacher } = await school();
  const [, benTeaches] = await assign(teacher, ann, ben);
  service.store.save(people, { ...ben, UnsubscribeEmails: true });
  const mail = async (choice: object) =>
    (await admin.post('Meetings/VolunteerEmail/EmailVolunteers', { ScheduleId, Subject: 'Hello', Body: 'Hello', ...choice }))
      .Type;
  expect([
    await mail({ VolunteerIds: [] }),
    await mail({ VolunteerIds: [benTeaches.Id] }),
    await mail({ SendToAll: true }),
  ]).toEqual(['error', 'error', 'success']);
  expect([ann, ben].map((one) => mailsTo(one).length)).toEqual([1, 0]);
});

test('in an Arabic mail the day of a service stands beside its month, not beside the role', async () => {
  const { ScheduleId, teacher } = await school();
  await assign(teacher, ann);
  admin.language = 'ar';
  await admin.post('Meetings/VolunteerEmail/EmailVolunteers', { ScheduleId, SendToAll: true, Subject: 'Hello', Body: 'Hello' });
  expect(mailsTo(ann)[0].Html).toContain('<ul dir="rtl"><li>14 يونيو');
});

test.each(['EmailVolunteers', 'EmailScheduleVolunteers'])('%s, sent again after a lost answer, mails once', async (method) => {
  const { ScheduleId, teacher } = await school();
  await assign(teacher, ann);
  const choice = {
    EventId: demoEvent('Sunday School').Id,
    ScheduleIds: [ScheduleId],
    EventRoleIds: service.store.all(eventRoles).map(({ Id }) => Id),
  };
  const mail = { ScheduleId, SendToAll: true, ...choice, Subject: 'Hello', Body: 'Hello' };
  const counts = [];
  for (const mark of ['lost', 'lost', 'new']) {
    await admin.post(`Meetings/VolunteerEmail/${method}?requestMark=${mark}`, mail);
    counts.push(mailsTo(ann).length);
  }
  expect(counts).toEqual([1, 1, 2]);
});

describe('reminders', () => {
  const template = {
    Subject: 'Soon: [ROLE_NAME]',
    Body: '<p>See you</p>',
    ReminderDays: 2,
    SendEmail: true,
    SendPushNotification: true,
  };
  const remind = (ScheduleEventVolunteerRoleId: number, choices: object = {}) =>
    admin.post('Meetings/VolunteerRole/SaveReminder', { ScheduleEventVolunteerRoleId, Templates: [template], ...choices });
  async function mailCountsAt(moment: string): Promise<number[]> {
    await service.moveClock(moment);
    admin = await TestClient.signedIn(service, 'admin');
    return [ann, ben, cleo].map((one) => mailsTo(one).length);
  }

  test('go out on their day, once, and reach who is assigned later', async () => {
    const { teacher, helper } = await school();
    const member = service.store.find(users, ({ UserName }) => UserName === 'member@demo.church')!;
    await assign(teacher, ann, { Id: member.MemberId });
    await assign(helper, cleo);
    await remind(teacher);
    expect(await mailCountsAt('2026-06-11T23:00')).toEqual([0, 0, 0]);
    expect(await mailCountsAt('2026-06-12T09:00')).toEqual([1, 0, 0]);
    await remind(teacher);
    await assign(teacher, ben);
    expect(await mailCountsAt('2026-06-13T09:00')).toEqual([1, 1, 0]);
    expect(await mailCountsAt('2026-06-20T09:00')).toEqual([1, 1, 0]);
    expect(sentMessages(service.store, { channel: 'push', to: member.UserName, text: 'See you' })).toMatchObject([
      { Subject: 'Soon: Teacher <b>', Text: 'See you' },
    ]);
    const { ResultData } = await visitor.get(`Meetings/Volunteer/GetVolunteer?volunteerId=${keysIn(mailsTo(ann)[0].Text)}`);
    expect(ResultData.ScheduleMemberVolunteers).toMatchObject([
      { Name: 'Sunday School', Volunteers: [{ RoleName: 'Teacher <b>' }] },
    ]);
  });

  test('for all roles follow a moved occurrence and spare who has answered', async () => {
    const { ScheduleId, teacher, helper } = await school();
    const [annHelps, benHelps, cleoHelps] = await assign(helper, ann, ben, cleo);
    await setStatus(benHelps.Id, Accepted);
    await setStatus(cleoHelps.Id, Refused);
    await remind(teacher, { ApplyOnAllRoles: true, OnlyNotRSVPed: true });
    const moveTo = (day: string, lastDay = day) => {
      const Changes = { StartsOn: `${day}T11:45:00`, EndsOn: `${lastDay}T12:45:00` };
      service.store.save(schedules, { ...service.store.get(schedules, ScheduleId)!, Changes });
    };
    moveTo('2026-06-17');
    expect(await mailCountsAt('2026-06-14T09:00')).toEqual([0, 0, 0]);
    expect(await mailCountsAt('2026-06-15T09:00')).toEqual([1, 0, 0]);
    moveTo('2026-06-19');
    expect(await mailCountsAt('2026-06-16T09:00')).toEqual([1, 0, 0]);
    await setStatus(annHelps.Id, Accepted);
    expect(await mailCountsAt('2026-06-18T09:00')).toEqual([2, 0, 0]);
    expect(mailsTo(ann)[0].Text).toContain('June 19, 2026 11:45 AM: Helper');
    moveTo('2026-06-18', '2026-06-21');
    expect(await mailCountsAt('2026-06-19T09:00')).toEqual([2, 0, 0]);
  });

  test('for all roles hold for a role that is added later, and pass over who has been archived since', async () => {
    const { eventId, stored, teacher } = await school();
    await remind(teacher, { ApplyOnAllRoles: true });
    await setUp(eventId, [...stored, { Name: 'Music' }]);
    await assign((await shown(eventId)).Roles[2].Id, ben, cleo);
    service.store.save(people, { ...cleo, IsArchived: true });
    expect(await mailCountsAt('2026-06-12T09:00')).toEqual([0, 1, 0]);
  });

  test('need days, words and a channel', async () => {
    const { teacher } = await school();
    for (const wrong of [
      { ReminderDays: null },
      { ReminderDays: 31 },
      { Subject: ' ' },
      { SendEmail: false, SendPushNotification: false },
    ])
      expect((await remind(teacher, { Templates: [{ ...template, ...wrong }] })).Type).toBe('error');
  });
});

test('the sheet has every occurrence of the range, without those who refused', async () => {
  const { eventId, teacher } = await school();
  const [annTeaches, benTeaches] = await assign(teacher, ann, ben);
  await setStatus(benTeaches.Id, Refused);
  const { ResultData } = await admin.get(
    `Meetings/ScheduleVolunteer/GetVolunteersSheet?EventId=${eventId}&Start=2026-06-14&End=2026-06-21`,
  );
  const teachers = (ResultData as VolunteersSheetScheduleDto[]).map(({ Roles }) =>
    Roles[0].Volunteers!.map(({ MemberName }) => MemberName),
  );
  expect(teachers).toEqual([[annTeaches.MemberName], []]);
});

test('who is archived or leaves the church has no place on the days to come, but keeps those of the past', async () => {
  const { eventId, ScheduleId, teacher } = await school();
  await assign(teacher, ann, ben, cleo);
  const teachers = async () => (await shown(eventId, ScheduleId)).Roles[0].Volunteers!.length;
  service.store.save(people, { ...ann, IsArchived: true });
  service.store.save(people, { ...ben, ChurchServiceIds: [] });
  expect(await teachers()).toBe(1);
  service.store.save(people, ann);
  expect(await teachers()).toBe(2);
  await service.moveClock('2026-06-15T09:00');
  admin = await TestClient.signedIn(service, 'admin');
  expect(await teachers()).toBe(3);
});

test('people of one name are offered with what tells them apart', async () => {
  const { teacher } = await school();
  service.store.save(people, { ...ben, Name: ann.Name });
  const search = `searchText=${encodeURIComponent(ann.Name.FirstName)}&scheduleVolunteerRoleId=${teacher}`;
  const { ResultData: found } = await admin.get(`Meetings/Volunteer/GetMembersToVolunteerAssignment?${search}`);
  for (const one of [ann, ben])
    expect(found.find(({ MemberId }: VolunteerDto) => MemberId === one.Id).MemberName).toContain(one.Mobile);
});

test('a group leader with the right acts only for the people of their own groups', async () => {
  const eventId = demoEvent('Church Picnic').Id;
  const role = (await shown(eventId)).Roles[2].Id;
  const [annPlays] = await assign(role, ann);
  const leader = await TestClient.signedIn(service, 'leader');
  expect(await shown(eventId, 0, leader)).toBeUndefined();

  for (const one of service.store.all(securityRoles).filter(({ RoleType: type }) => type === RoleType.GroupLeader))
    service.store.save(securityRoles, {
      ...one,
      Permissions: { ...one.Permissions, scheduleDates: ['read', 'edit', 'volunteers'] },
    });
  expect((await shown(eventId, 0, leader)).Roles[2].Volunteers).toMatchObject([{ MemberId: 0, Photopath: null }]);
  for (const [method, body] of [
    ['Volunteer/DeleteVolunteer', annPlays.Id],
    ['Volunteer/ChangeVolunteerStatus', { VolunteerId: annPlays.Id, Status: Accepted }],
    ['Volunteer/AssignVolunteerToRole', { ScheduleEventVolunteerRoleId: role, MembersIds: [ben.Id] }],
    ['VolunteerRole/SetupEventVolunteerRole', { EventId: eventId, Roles: [{ Name: 'More' }] }],
  ] as const)
    expect((await leader.post(`Meetings/${method}`, body)).Type, method).toBe('error');
});
