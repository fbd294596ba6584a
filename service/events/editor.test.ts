import { AttendeeType, EventPrivacy, FrequencyType, SystemCalendar } from '@app/core/enums/enums';
import type { EventEditVm, EventPageVm } from '@app/events/records/event-edit-vm';
import { CardType, CardVisibility } from '@app/pages/cards/card-enums';
import { roleAssignments, users } from '../account/records';
import { kind, Stored } from '../framework/store';
import { accessSettingsOf, saveAccessSettings } from '../member/church-info';
import { pageCards } from '../pages/records';
import { groups, people } from '../people/records';
import { RunningService } from '../start';
import { startForTest, TestClient } from '../testing/client';
import { dependents } from './neighbours';
import { occurrencesOf, schedulesOf } from './occurrences';
import { calendars, churchEvents } from './records';

let service: RunningService;
let admin: TestClient;

/** Stands for what another area records on an occurrence. */
const visits = kind<Stored & { ScheduleId: number }>('visitOfTest');

beforeAll(async () => {
  dependents.push(visits);
  service = await startForTest();
  admin = await TestClient.signedIn(service, 'admin');
});
afterAll(() => service.stop());

const ONCE = {
  Name: 'Supper',
  CalendarId: SystemCalendar.MeetingDates,
  StartDate: '2026-07-04T18:00',
  EndTime: '2026-07-04T20:00',
};
const tuesdays = (WeeksInterval: number, EndDateTime?: string) => ({
  IsRecurrence: true,
  FrequencyType: FrequencyType.Weekly,
  WeeklyRecurrentEvent: { StartDateTime: ONCE.StartDate, WeeksInterval, SelectedDays: ['Tuesday' as const], EndDateTime },
});
const paid = (Tickets: object[], more = {}) => ({
  IsBookingEnabled: true,
  EventPayment: { IsAllowPayment: true, Tickets, ...more },
});

async function create(parts: object = {}): Promise<number> {
  const { Message, ResultData } = await admin.post('Meetings/Event/Create', { ...ONCE, ...parts });
  expect(Message).toBe('The event was saved.');
  return ResultData as number;
}

const load = async (path: string) => (await admin.get(`Meetings/${path}`)).ResultData as EventEditVm;
const change = async (id: number, parts: object) =>
  admin.post('Meetings/Event/Update', { ...(await load(`Event/Edit?eventId=${id}`)), ...parts });
const stored = (id: number) => service.store.get(churchEvents, id)!;
const demoEvent = (name: string) => service.store.find(churchEvents, ({ Name }) => Name === name)!;
const summer = (id: number) =>
  occurrencesOf(service.store, stored(id), '2026-06-01', '2026-08-10').map(
    ({ StartsOn, Name }) => `${StartsOn.slice(5, 16)} ${Name}`,
  );

async function store(id: number, day: string): Promise<number | undefined> {
  const { ResultData } = await admin.get(
    `Meetings/Schedule/CreateScheduleBeforeQuickAttendanceOrBooking/${id}?eventInstanceDate=${day}`,
  );
  return (ResultData as { scheduleId: number } | null)?.scheduleId;
}

it.each([
  [{ Name: ' ' }, 'title'],
  [{ EndTime: '2026-07-04T17:00' }, 'end must be after'],
  [{ CalendarId: SystemCalendar.Birthday }, 'calendar'],
  [{ IsRecurrence: true, FrequencyType: FrequencyType.Weekly }, 'choose the days'],
  [tuesdays(1, '2026-07-06'), 'before its first'],
  [{ IsBookingEnabled: true, MaxSeats: -1 }, 'Max Seats'],
  [paid([{ Price: -5 }]), 'Price'],
  [paid([{ Label: 'Adult' }, { Label: '' }]), 'a name each'],
  [paid([{ Price: 10 }], { MinAllowedPaymentAmount: 11 }), 'minimum'],
  [{ IsBookingEnabled: true, EventDonation: { IsAllowed: true, Title: 'Roof', SelectedFundId: 1 } }, 'a fund'],
  [{ AttendeeType: AttendeeType.Groups, SelectedGroups: [1] }, 'not available'],
  [{ Managers: [{ MemberId: 1 }] }, 'not available'],
  [{ Sessions: [{ Subject: 'Talk', StartDateTime: '2026-07-04T19:00', EndDateTime: '2026-07-04T18:00' }] }, 'session'],
])('refuses %j and stores nothing', async (parts, reason) => {
  const before = service.store.all(churchEvents).length;
  expect(await admin.post('Meetings/Event/Create', { ...ONCE, ...parts })).toMatchObject({
    Type: 'error',
    Message: expect.stringContaining(reason),
  });
  expect(service.store.all(churchEvents)).toHaveLength(before);
});

it('saves every demo event back as it was loaded, without a change', async () => {
  for (const event of service.store.all(churchEvents)) {
    expect((await change(event.Id, {})).Type).toBe('success');
    expect(stored(event.Id)).toEqual(event);
  }
});

it('stores an occurrence once, whoever asks and however often, and none on a day without one', async () => {
  const id = await create({ ...tuesdays(2), Privacy: EventPrivacy.Public });
  const asVisitor = TestClient.visitor(service).post(
    `Member/Event/CreateScheduleBeforeBooking?eventId=${id}&scheduleDate=2026-07-21`,
    {},
  );
  const [first, second, visitors] = await Promise.all([store(id, '2026-07-21'), store(id, '2026-07-21'), asVisitor]);
  expect(second).toBe(first);
  expect(visitors.ResultData).toMatchObject({ ScheduleId: first, Date: '2026-07-21T18:00:00' });
  expect(await store(id, '2026-07-14')).toBeUndefined();
  expect(schedulesOf(service.store, id)).toHaveLength(1);
});

it.each([
  [EventPrivacy.Users, 'error', 'error'],
  [EventPrivacy.Members, 'error', 'success'],
  [EventPrivacy.Public, 'success', 'success'],
])('gives an occurrence of visibility %i to a visitor (%s) and a member (%s)', async (Privacy, ...outcomes) => {
  const path = `Member/Event/CreateScheduleBeforeBooking?eventId=${await create({ Privacy })}&scheduleDate=2026-07-04`;
  const callers = [TestClient.visitor(service), await TestClient.signedIn(service, 'member')];
  expect(await Promise.all(callers.map(async (caller) => (await caller.post(path, {})).Type))).toEqual(outcomes);
});

it.each([
  [false, true],
  [true, false],
])(
  'with "hide events from pending members" %s, who awaits approval reaches a members\' event: %s',
  async (isHiding, isReached) => {
    const { store } = service;
    const id = await create({ Name: 'For Members', Privacy: EventPrivacy.Members });
    const { ChurchServiceId } = store.get(churchEvents, id)!;
    const person = store.get(people, store.find(users, ({ UserName }) => UserName === 'member@demo.church')!.MemberId)!;
    const settings = accessSettingsOf(store, ChurchServiceId);
    store.save(people, { ...person, IsPendingApproval: true });
    saveAccessSettings(store, ChurchServiceId, { ...settings, HideEventsFromPendingApprovalMembers: isHiding });
    onTestFinished(() => {
      store.save(people, person);
      saveAccessSettings(store, ChurchServiceId, settings);
    });
    const card = store.add(pageCards, {
      ...store.all(pageCards)[0],
      ParentPageCardId: null,
      IsHidden: false,
      Visibility: CardVisibility.Member,
      Type: CardType.Event,
      EventId: id,
    });
    onTestFinished(() => store.remove(pageCards, card.Id));

    const member = await TestClient.signedIn(service, 'member');
    const { Type } = await member.post(`Member/Event/CreateScheduleBeforeBooking?eventId=${id}&scheduleDate=2026-07-04`, {});
    const page = await (await member.fetch('Member/Home/MemberAccessDashboardCards')).text();
    expect([Type === 'success', page.includes('For Members')]).toEqual([isReached, isReached]);
  },
);

it('changes and deletes one occurrence without touching the rest, and a changed one follows its event in all else', async () => {
  const id = await create(tuesdays(1, '2026-07-28'));
  const form = await load(`Schedule/Edit?eventId=${id}&scheduleId=0&eventInstanceDate=2026-07-14`);
  await admin.post('Meetings/Schedule/Update', { ...form, StartDate: '2026-07-15T17:00', EndTime: '2026-07-15T20:00' });
  await admin.get(`Meetings/Schedule/DeleteVirtualSchedule?eventId=${id}&instanceDate=2026-07-07`);
  await admin.post(`Meetings/Schedule/DeleteSchedule/${await store(id, '2026-07-21')}`, null);
  await change(id, { Name: 'Feast', StartDate: '2026-07-04T19:00' });
  expect(summer(id)).toEqual(['07-15T17:00 Feast', '07-28T19:00 Feast']);
});

it('keeps the pattern and the turn of weeks once occurrences are stored', async () => {
  const id = await create(tuesdays(2));
  await store(id, '2026-07-07');
  expect((await change(id, { StartDate: '2026-07-05T18:00', EndTime: '2026-07-05T20:00' })).Message).toContain(
    'cannot start later',
  );
  await change(id, { ...tuesdays(1), StartDate: '2026-06-13T18:00', EndTime: '2026-06-13T20:00' });
  expect(summer(id).map((text) => text.slice(0, 5))).toEqual(['06-23', '07-07', '07-21', '08-04']);
});

it('loses no records of people to an earlier end, and takes them along when the event is deleted', async () => {
  const id = await create(tuesdays(1));
  service.store.add(visits, { ScheduleId: (await store(id, '2026-07-14'))! });
  await store(id, '2026-07-21');
  expect((await change(id, tuesdays(1, '2026-07-10'))).Message).toContain('People are recorded');
  await change(id, tuesdays(1, '2026-07-14'));
  expect(summer(id)).toEqual(['07-07T18:00 Supper', '07-14T18:00 Supper']);
  await admin.post(`Meetings/Event/Delete/${id}`, null);
  expect([...schedulesOf(service.store, id), ...service.store.all(visits)]).toEqual([]);
});

it('moves a one-time event with its stored occurrence', async () => {
  const id = await create();
  const scheduleId = await store(id, '2026-07-04');
  await change(id, { StartDate: '2026-07-11T18:00', EndTime: '2026-07-11T20:00' });
  expect(summer(id)).toEqual(['07-11T18:00 Supper']);
  expect(await store(id, '2026-07-11')).toBe(scheduleId);
});

it('gives no ticket id twice', async () => {
  const id = await create(
    paid([
      { Id: 7, Label: 'Adult' },
      { Id: 7, Label: 'Child' },
    ]),
  );
  await change(
    id,
    paid([
      { Id: 0, Label: 'Student' },
      { Id: 1, Label: 'Adult' },
    ]),
  );
  expect(stored(id).Payment!.Tickets).toMatchObject([
    { Id: 3, Order: 1 },
    { Id: 1, Order: 2 },
  ]);
});

it("changes a calendar's limit of days only through an event with registration", async () => {
  const CalendarId = ((await admin.get('Meetings/Event/InitEventPage')).ResultData as EventPageVm).CalendarsList![1].Id;
  const limit = () => service.store.get(calendars, CalendarId)!.LimitDays;
  await create({ CalendarId, IsBookingEnabled: true, LimitDaysPerCalendar: 7 });
  await create({ CalendarId });
  expect(limit()).toBe(7);
  await create({ CalendarId, IsBookingEnabled: true });
  expect(limit()).toBe(0);
});

it('lets a group leader change only the events that they manage', async () => {
  const leader = await TestClient.signedIn(service, 'leader');
  const MemberId = service.store.find(users, ({ UserName }) => UserName === 'leader@demo.church')!.MemberId;
  const save = async (id: number) => (await leader.post('Meetings/Event/Update', await load(`Event/Edit?eventId=${id}`))).Type;
  expect(await save(await create({ Managers: [{ MemberId }] }))).toBe('success');
  expect(await save(demoEvent('Youth Meeting').Id)).toBe('error');
  for (const [name, reason] of [
    ['Sunday School', 'not found'],
    ['Youth Meeting', 'permission'],
  ])
    expect((await leader.get(`Meetings/Event/Edit?eventId=${demoEvent(name).Id}`)).Message).toContain(reason);
});

it.each([
  ['one of its groups is still theirs', ([own, other]: number[]) => [own, other], true],
  ['its group has another leader now', ([, other]: number[]) => [other], false],
  ['its group is gone', () => [999_999], true],
])('leaves a leader the event that they created: %s', async (_, groupsOf, isTheirs) => {
  const leader = await TestClient.signedIn(service, 'leader');
  const { MemberId, Id } = service.store.find(users, ({ UserName }) => UserName === 'leader@demo.church')!;
  const led = service.store.find(roleAssignments, ({ UserId }) => UserId === Id)!.GroupIds;
  const other = service.store.find(groups, (group) => !led.includes(group.Id))!.Id;
  const event = stored(await create());
  const GroupIds = groupsOf([led[0], other]);
  service.store.save(churchEvents, { ...event, AttendeeType: AttendeeType.Groups, GroupIds, CreatedById: MemberId });
  expect((await leader.get(`Meetings/Event/Edit?eventId=${event.Id}`)).Type === 'success').toBe(isTheirs);
});

it("keeps an event's other groups when a leader, who sees only their own, changes it", async () => {
  const leader = await TestClient.signedIn(service, 'leader');
  const MemberId = service.store.find(users, ({ UserName }) => UserName === 'leader@demo.church')!.MemberId;
  const offered = async (client: TestClient) =>
    ((await client.get('Meetings/Event/InitEventPage')).ResultData as EventPageVm).GroupsList!.map(({ Key }) => Key);
  const [own, another] = await offered(leader);
  const others = (await offered(admin)).filter((id) => id !== own && id !== another).slice(0, 2);
  const id = await create({ AttendeeType: AttendeeType.Groups, SelectedGroups: [own, ...others], Managers: [{ MemberId }] });
  const groupsAfter = async (SelectedGroups: number[]) => {
    const answer = await leader.post('Meetings/Event/Update', { ...(await load(`Event/Edit?eventId=${id}`)), SelectedGroups });
    expect(answer.Type).toBe('success');
    return [...stored(id).GroupIds].sort();
  };
  expect(await groupsAfter([own, another])).toEqual([own, another, ...others].sort());
  expect(await groupsAfter([another])).toEqual([another, ...others].sort());
});
