import { ControlType, FamilyRole, FormStatus } from '@app/core/enums/enums';
import type { AttendanceCard, QuickAttendanceVm } from '@app/events/records/attendance';
import { users } from '../account/records';
import { churchServices } from '../admin/records';
import { ensureStored } from '../events/occurrences';
import { churchEvents } from '../events/records';
import { sketchedFields } from '../forms/new-fields';
import { forms } from '../forms/records';
import { addForm } from '../forms/save-form';
import { customFields } from '../people/member-fields';
import { families, people } from '../people/records';
import { RunningService } from '../start';
import { startForTest, TestClient } from '../testing/client';

const SUNDAY = '2026-06-14';

let service: RunningService;
let admin: TestClient;

beforeAll(async () => {
  service = await startForTest({ today: `${SUNDAY}T10:15` });
  admin = await TestClient.signedIn(service, 'admin');
});
afterAll(() => service.stop());

function scheduleOf(name: string, day = SUNDAY) {
  const event = service.store.find(churchEvents, ({ Name }) => Name === name)!;
  return ensureStored(service.store, { event, day }).schedule;
}
const door = async (id: number): Promise<QuickAttendanceVm> =>
  (await admin.get(`Meetings/Schedule/ListQuickAttendanceMembers/${id}`)).ResultData;
const checkIn = (ScheduleId: number, ...ids: number[]) =>
  admin.post(
    'Meetings/Schedule/AddOrRemoveAttendance',
    ids.map((MemberId) => ({ ScheduleId, MemberId, IsCheckIn: true })),
  );

test('somebody checked in twice is there once, and a family with a stranger in it is refused whole', async () => {
  const { Id } = scheduleOf('Sunday School');
  const [one, other] = (await door(Id)).Model!.map((row) => row.MemberId);
  const [first, second] = await Promise.all([checkIn(Id, one), checkIn(Id, one)]);
  expect(second.ResultData[0].CheckinCode).toBe(first.ResultData[0].CheckinCode);
  expect((await checkIn(Id, other, 999_999)).Type).toBe('error');
  expect((await door(Id)).Model!.filter((row) => row.IsAttended).map((row) => row.MemberId)).toEqual([one]);
});

const { Child, Other, Primary, Spouse } = FamilyRole;
test.each([
  ['by their birth dates', [Primary, Primary, Child], ['2019-05-01', '1980-05-01', null], [0, 2]],
  ['a family without birth dates', [Primary, Spouse, Child], [], [2]],
  ['a child who was entered with the parents, and begins as the head', [Primary, Primary, Spouse], [], [0, 1]],
  ['a child who was entered with the father alone', [Primary, Other], [], [0, 1]],
])('children wear tags, and grown-ups none: %s', async (_, roles, birthdates: (string | null)[], tagged) => {
  const { Id } = scheduleOf('Sunday School', '2026-06-21');
  const ids = (await door(Id)).Model!.slice(0, roles.length).map((row) => row.MemberId);
  const FamilyId = service.store.add(families, { AccountId: service.store.get(people, ids[0])!.AccountId }).Id;
  for (const [at, id] of ids.entries()) {
    const changed = { Birthdate: birthdates[at] ?? null, FamilyId, FamilyRole: roles[at] };
    service.store.save(people, { ...service.store.get(people, id)!, ...changed });
  }
  const cards: AttendanceCard[] = (await checkIn(Id, ...ids)).ResultData;
  expect(cards.map(({ MemberId }) => MemberId)).toEqual(ids);
  expect(cards.flatMap(({ CheckinCode }, at) => (CheckinCode ? at : []))).toEqual(tagged);
});

test('father and son of one name are told apart in the menu of their family', async () => {
  const { Id } = scheduleOf('Sunday Service');
  const [{ MemberId, FullName }] = (await door(Id)).Model!;
  const father = service.store.get(people, MemberId)!;
  const FamilyId = service.store.add(families, { AccountId: father.AccountId }).Id;
  service.store.save(people, { ...father, FamilyId, FamilyRole: Primary });
  const { Id: _, ...like } = father;
  service.store.add(people, { ...like, FamilyId, FamilyRole: Child });
  const names = (await door(Id)).Model!.map((row) => row.FullName).filter((name) => name.startsWith(FullName));
  expect(names.sort()).toEqual([`${FullName} (Child)`, `${FullName} (Primary)`]);
});

test('a check-in that is undone and made again keeps its code, and nobody else gets it', async () => {
  const { Id } = scheduleOf('Sunday School', '2026-06-28');
  const [one, ...others] = (await door(Id)).Model!.map((row) => row.MemberId);
  const codeOf = async (id: number) => (await checkIn(Id, id)).ResultData[0]?.CheckinCode;
  const undo = () => admin.post('Meetings/Schedule/AddOrRemoveAttendance', [{ ScheduleId: Id, MemberId: one, IsCheckIn: false }]);
  service.store.save(people, { ...service.store.get(people, one)!, Birthdate: null });
  const code = await codeOf(one);
  await undo();
  expect((await checkIn(Id, ...others)).ResultData.map((tag: AttendanceCard) => tag.CheckinCode)).not.toContain(code);
  expect(await codeOf(one)).toBe(code);
  await undo();
  expect(await codeOf(one)).toBe(code);
});

test('the reports and the people search count what the door counts', async () => {
  const Day = '2026-06-07';
  const { Id, EventId } = scheduleOf('Sunday Service', Day);
  const present = (await door(Id)).Model!.filter((row) => row.IsAttended);
  expect(present.length).toBeGreaterThan(20);
  const filter = { EventId, From: Day, To: `${Day}T00:00` };
  const { Columns, Data } = (await admin.post('Meetings/EventReports/GetEventAttendanceReport', filter)).ResultData;
  expect(Data.at(-1)[Columns.at(-1).Key]).toBe(present.length);
  const behind = await admin.post('Meetings/EventReports/GetScheduleAttendedMembers', { ScheduleId: Id });
  expect(behind.ResultData.Total).toBe(present.length);
  const ofDay = await admin.get(`Meetings/Report/ReadAttendanceDataReport?TypeFilter=1&Day=${Day}&PageSize=500`);
  const ids = present.map((row) => row.MemberId);
  expect(ofDay.ResultData.Data.map((row: { MemberId: number }) => row.MemberId)).toEqual(expect.arrayContaining(ids));
  const found = async (criteria: object) =>
    (await admin.post<{ Data: { Id: number }[] }>('Core/Member/ListMembers', { IsAdvancedSearch: true, ...criteria })).Data.map(
      (row) => row.Id,
    );
  expect(await found({ AttendAtLeastOnceSince: 7 })).toEqual(expect.arrayContaining(ids));
  expect(await found({ DidntAttendSince: 7 })).not.toContain(ids[0]);
});

test('nobody has missed what was held before they came to the church', async () => {
  const church = service.store.find(churchEvents, ({ Name }) => Name === 'Sunday Service')!.ChurchServiceId;
  const [known] = service.store.all(people).filter((one) => !one.IsContact && one.ChurchServiceIds.includes(church));
  const add = (FirstName: string, CreatedOn: string, JoinDate: string | null) =>
    service.store.add(people, { ...known, Name: { ...known.Name, FirstName }, GroupIds: [], CreatedOn, JoinDate }).Id;
  const [newcomer, oldMember, regular, guest] = [
    add('Newcomer', '2026-06-10T10:00:00.000Z', null),
    add('Oldtimer', '2026-06-10T10:00:00.000Z', '1990-01-01'),
    add('Regular', '2026-06-10T10:00:00.000Z', null),
    add('Guest', '2026-06-10T10:00:00.000Z', null),
  ];
  // Entered later, as are all whose attendance of the last year is imported.
  await checkIn(scheduleOf('Sunday Service', '2026-05-31').Id, regular);
  await checkIn(scheduleOf('Sunday School', '2026-05-31').Id, guest);
  const missedOn = async (Day: string) => {
    const query = `TypeFilter=2&ScheduleFilter=1&Day=${Day}&Page=1&PageSize=5000`;
    const { Data } = (await admin.get(`Meetings/Report/ReadAttendanceDataReport?${query}`)).ResultData;
    return Data.map(({ MemberId }: { MemberId: number }) => MemberId);
  };
  expect(await missedOn('2026-06-07')).toEqual(expect.arrayContaining([oldMember, regular]));
  expect(await missedOn('2026-05-24')).not.toContain(regular);
  for (const one of [newcomer, guest]) expect(await missedOn('2026-06-07')).not.toContain(one);

  // Whoever came all the same can be ticked, as in a church that enters its people after its first Sunday.
  const { Model } = await door(scheduleOf('Sunday Service', '2026-06-07').Id);
  expect(Model!.map(({ MemberId }) => MemberId)).toContain(newcomer);
});

test('whoever came weeks ago is no recent attendee because the list on paper is entered today', async () => {
  const { Id } = scheduleOf('Sunday Service', '2026-06-21');
  const { MemberId } = (await door(Id)).Model!.find((row) => (row.LastAttendanceDate ?? '') < '2026-05-10')!;
  await checkIn(scheduleOf('Sunday Service', '2026-05-10').Id, MemberId);
  expect((await door(Id)).Model!.find((row) => row.MemberId === MemberId)).toMatchObject({ LastAttendanceDate: '2026-05-10' });
});

test('nobody has missed a service at which heads were only counted', async () => {
  const Day = '2026-07-12';
  const { Id: ScheduleId, EventId } = scheduleOf('Sunday Service', Day);
  const [one, other] = (await door(ScheduleId)).Model!.map(({ MemberId }) => MemberId);
  const missed = async () => {
    const absent = await admin.get(
      `Meetings/Report/ReadAttendanceDataReport?TypeFilter=2&ScheduleFilter=1&Day=${Day}&PageSize=5`,
    );
    const figures = await admin.get(`Core/Member/GetMemberMeetingsInfo?MemberId=${other}&From=${Day}&To=${Day}`);
    const ofEvent = await admin.post('Meetings/EventReports/GetEventAttendanceReport', { EventId, From: Day, To: Day });
    return [absent.ResultData.Total > 0, figures.ResultData.NoOfNotAttendedSchedules, ofEvent.ResultData.Total > 0];
  };
  await admin.post('Meetings/Schedule/UpdateUnknownAttendeesCount', { ScheduleId, UnknownAttendeesCount: 85 });
  expect(await missed()).toEqual([false, 0, false]);
  await checkIn(ScheduleId, one);
  expect(await missed()).toEqual([true, 1, true]);
});

test('whoever was archived is missed no more, although their place was booked', async () => {
  const event = service.store.find(churchEvents, ({ Name }) => Name === 'Weekend Retreat')!;
  const { Id, Day } = scheduleOf(event.Name, event.StartsOn.slice(0, 10));
  const [came, archived, other] = (await door(Id)).Model!.map(({ MemberId }) => MemberId);
  await checkIn(Id, came);
  service.store.save(people, { ...service.store.get(people, archived)!, IsArchived: true });
  const { Data } = (await admin.get(`Meetings/Report/ReadAttendanceDataReport?TypeFilter=2&Day=${Day}&PageSize=500`)).ResultData;
  const missed = Data.map(({ MemberId }: { MemberId: number }) => MemberId);
  expect([missed.includes(archived), missed.includes(other)]).toEqual([false, true]);
});

test('nobody stands as absent in the report of a picnic that is still to come', async () => {
  const { Id: EventId } = service.store.find(churchEvents, ({ Name }) => Name === 'Church Picnic')!;
  const { Data } = (await admin.post('Meetings/EventReports/GetEventAttendanceReport', { EventId })).ResultData;
  expect([Data.length > 0, JSON.stringify(Data).includes('Absent')]).toEqual([true, false]);
});

test('an event with a check-in form lets people in while the form takes no answers, since the door shows none', async () => {
  const { Id, EventId, ChurchServiceId } = scheduleOf('Sunday School', '2026-07-05');
  const event = service.store.get(churchEvents, EventId)!;
  const church = service.store.get(churchServices, ChurchServiceId)!;
  const form = addForm(service.store, ChurchServiceId, {});
  service.store.save(churchEvents, { ...event, CheckInFormId: form.Id });
  const [one, other] = (await door(Id)).Model!.map(({ MemberId }) => MemberId);
  expect((await checkIn(Id, one)).Type).toBe('error');
  service.store.save(churchServices, { ...church, FeaturesOff: ['forms'] });
  expect([(await door(Id)).CheckInFormId, (await checkIn(Id, one)).Type]).toEqual([null, 'success']);
  service.store.save(churchServices, church);
  service.store.save(forms, { ...form, IsShared: false });
  expect([(await door(Id)).CheckInFormId, (await checkIn(Id, other)).Type]).toEqual([null, 'success']);
  service.store.save(churchEvents, event);
});

test('a member checks in their own family while the event runs, and the door hears of it', async () => {
  const member = await TestClient.signedIn(service, 'member');
  const { Id } = scheduleOf('Sunday Service');
  const family = (await member.get(`Member/Event/ListMemberFamilyForSelfCheckIn?scheduleId=${Id}`)).ResultData;
  const own = family.map((one: { MemberId: number }) => one.MemberId);
  const stranger = (await door(Id)).Model!.find((row) => !own.includes(row.MemberId))!;
  const send = async (ScheduleId: number, MemberId: number) =>
    (await member.post('Member/Event/SelfCheckIn', { ScheduleId, MemberSelfCheckInDtos: [{ MemberId, Attend: true }] })).Type;
  const next = await admin.listen(`Core/Realtime/Children?Path=/CheckIn/demo_church_${Id}/member`);
  expect(await send(Id, stranger.MemberId)).toBe('error');
  expect(await send(scheduleOf('Sunday Service', '2026-06-21').Id, own[0])).toBe('error');
  expect(await send(Id, own[0])).toBe('success');
  expect(await next()).toMatchObject({ value: { memberId: own[0], isCheckIn: true } });
});

test('a tag shows what the check-in form was told on any device, until the check-in is undone', async () => {
  const { store } = service;
  const { Id: ScheduleId, EventId, ChurchServiceId } = scheduleOf('Sunday Service');
  const event = store.get(churchEvents, EventId)!;
  const NameTagFieldId = store.find(customFields, ({ Alias }) => Alias === 'Allergies')!.Id;
  const asked = sketchedFields([{ label: 'Allergies', control: ControlType.TextField }]);
  asked.Fields[0].ChurchServiceMemberFieldId = NameTagFieldId;
  const FormId = addForm(store, ChurchServiceId, asked).Id;
  store.save(churchEvents, { ...event, CheckInFormId: FormId, NameTagFieldId });
  const member = await TestClient.signedIn(service, 'member');
  const family = await member.get(`Member/Event/ListMemberFamilyForSelfCheckIn?scheduleId=${ScheduleId}`);
  const { MemberId } = family.ResultData.at(-1);
  store.save(people, { ...store.get(people, MemberId)!, CustomFieldText: [] });
  const answer = (Value: string) => ({ FormId, FormUserFieldText: [{ FormFieldId: 1, Value }] });
  const tagAtDoor = async (IsCheckIn = true) => {
    const change = { ScheduleId, MemberId, IsCheckIn, FormUserEntryDto: answer('') };
    return (await admin.post('Meetings/Schedule/AddOrRemoveAttendance', [change])).ResultData[0]?.CustomFieldValue;
  };
  expect(await tagAtDoor()).toBe('');
  const MemberSelfCheckInDtos = [{ MemberId, Attend: true, FormUserEntryDto: answer('Peanuts') }];
  await member.post('Member/Event/SelfCheckIn', { ScheduleId, MemberSelfCheckInDtos });
  expect(await tagAtDoor()).toBe('Peanuts');
  await tagAtDoor(false);
  expect(await tagAtDoor()).toBe('');
  store.save(churchEvents, event);
});

test('an event that is booked lets in those who have booked, also when they have left the church since, and nobody else', async () => {
  const { Id } = scheduleOf('Community Supper', '2026-06-25');
  const member = await TestClient.signedIn(service, 'member');
  const [{ MemberId: stranger }] = (await door(scheduleOf('Sunday School').Id)).Model!;
  const [{ MemberId }] = (
    await member.get(`Member/Event/ListMemberFamilyForSelfCheckIn?scheduleId=${scheduleOf('Sunday Service').Id}`)
  ).ResultData;
  expect((await member.post('Member/Event/CreateBooking', { ScheduleId: Id, MembersEntries: [{ MemberId }] })).Type).toBe(
    'success',
  );
  // The greeter isn't of that church either, as an administrator in a ministry.
  const greeter = service.store.find(users, ({ UserName }) => UserName === 'admin@demo.church')!;
  for (const id of [MemberId, greeter.MemberId])
    service.store.save(people, { ...service.store.get(people, id)!, ChurchServiceIds: [] });
  const card = service.store.find(forms, ({ Name }) => Name === 'Visitor Card')!;
  service.store.save(forms, { ...card, LimitFormToOnlyMembers: true });
  for (const id of [MemberId, greeter.MemberId]) {
    const asked = await admin.get(`Core/Form/GetFormData?scrambledId=${card.ScrambledId}&memberId=${id}`);
    expect(asked.ResultData.FormStatus).toBe(FormStatus.Enabled);
  }
  const added = await admin.post('Meetings/Schedule/AddNonParticipantsAttendance', {
    ScheduleId: Id,
    MemberEntries: [{ MemberId: stranger }],
  });
  expect([added.Type, (await checkIn(Id, stranger)).Type, (await checkIn(Id, MemberId)).Type]).toEqual([
    'error',
    'error',
    'success',
  ]);
  expect((await door(Id)).Model).toMatchObject([{ MemberId, IsAttended: true, BookingId: expect.any(Number) }]);
});

test.each([
  ["another group's occurrence", () => `/CheckIn/demo_${scheduleOf('Sunday School').Id}`],
  ['all occurrences', () => '/CheckIn'],
  ['the root', () => '/'],
])('a leader reads no live data of %s', async (_, path) => {
  const leader = await TestClient.signedIn(service, 'leader');
  expect((await leader.post('Core/Realtime/Read', { Path: path() })).Type).toBe('error');
});
