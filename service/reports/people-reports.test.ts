import { NotificationSettingType } from '@app/admin/records/notification-settings';
import { Constants } from '@app/core/constants/constants';
import { BulkOperationType, FamilyRole, MemberFieldKey, SocialStatus } from '@app/core/enums/enums';
import type { AreaCountItem, FamilyVm, PeopleCountItem } from '@app/reports/people/people-records';
import type { RateChartPoint } from '@app/shared/rate-report/rate-records';
import { Role, roleAssignments, roles, users } from '../account/records';
import { sentMessages } from '../framework/outbox';
import { readSpreadsheet } from '../framework/read-spreadsheet';
import { people, Person } from '../people/records';
import { RunningService } from '../start';
import { startForTest, TestClient } from '../testing/client';

const { Constructs, Permissions } = Constants.Security;

let service: RunningService;
let admin: TestClient;
let everybody: number[];

beforeEach(async () => {
  service = await startForTest();
  admin = await TestClient.signedIn(service, 'admin');
  everybody = await listed();
});
afterEach(() => service.stop());

const idsOf = (rows: { Id: number }[]) => rows.map(({ Id }) => Id);
const listed = async (filter: object = {}, by = admin) =>
  idsOf((await by.post<{ Data: Person[] }>('Core/Member/ListMembers', { IsAdvancedSearch: true, ...filter })).Data);
const report = async (method: string, filter: object = {}, by = admin) =>
  (await by.post(`Core/Report/${method}`, { PageSize: 1000, ...filter })).ResultData;
const change = (id: number, parts: Partial<Person>) =>
  service.store.save(people, { ...service.store.get(people, id)!, ...parts });
const withoutAccount = () => everybody.filter((id) => !service.store.find(users, ({ MemberId }) => MemberId === id));
const operate = (OperationType: BulkOperationType, SelectedOrExcludedIds: number[]) =>
  admin.post('Core/Member/ListMembers', { OperationType, SelectedOrExcludedIds });

async function exported(method: string, body: unknown): Promise<string[][]> {
  const answer = await admin.fetch(`Core/Report/${method}`, body);
  return (await readSpreadsheet({ name: 'a.xlsx', type: '', bytes: new Uint8Array(await answer.arrayBuffer()) })).slice(1);
}

test.each([
  ['2026-12-30', '2027-01-02', ['1980-12-31', '1990-01-01']],
  ['2026-02-28', '2026-02-28', ['1999-02-28', '2000-02-29']],
  ['2026-03-01', '2026-03-01', ['2001-03-01']],
  ['2028-02-28', '2028-02-28', ['1999-02-28']],
  ['2028-02-29', '2028-02-29', ['2000-02-29']],
])('the birthdays from %s to %s come in the order of their days', async (FromDate, ToDate, found) => {
  const days = ['1990-01-01', '1980-12-31', '2000-02-29', '1999-02-28', '2001-03-01'];
  everybody.forEach((id, at) => change(id, { Birthdate: days[at] ?? null }));
  const { Data } = await report('ListMemberBirthday', { DateOrMonthFilter: 1, FromDate, ToDate });
  expect(Data.map(({ Birthdate }: Person) => Birthdate)).toEqual(found);
});

test('the widowed keep the day of their wedding, and no report congratulates them', async () => {
  const [widowed, married] = everybody;
  everybody.forEach((id) => change(id, { MarriageDate: null }));
  change(widowed, { MarriageDate: '1980-06-15', SocialStatus: SocialStatus.Widowed });
  change(married, { MarriageDate: '1990-06-15', SocialStatus: SocialStatus.Married });
  expect(idsOf((await report('ListMemberMarriage', { Month: 6 })).Data)).toEqual([married]);
  const ServiceId = service.store.get(people, married)!.ChurchServiceIds[0];
  const daily = { NotificationType: NotificationSettingType.Anniversary, IsEnabled: true, ServiceId };
  await admin.post('Core/NotificationSetting/SaveUserNotificationSettings', [daily]);
  await service.moveClock('2026-06-15T09:00');
  expect(sentMessages(service.store, { channel: 'push', text: 'Anniversaries' })).toMatchObject([
    { Subject: 'Anniversaries: 1' },
  ]);
});

test('the twelve months of birthdays hold whom the people list finds by the same ages', async () => {
  const months = Array.from({ length: 12 }, (_, at) =>
    report('ListMemberBirthday', { Month: at + 1, MemberAgeFrom: 20, MemberAgeTo: 50 }),
  );
  const found = (await Promise.all(months)).flatMap(({ Data }) => idsOf(Data));
  expect(found.length).toBeGreaterThan(5);
  expect(found.sort()).toEqual((await listed({ AgeFrom: 20, AgeTo: 50 })).sort());
});

test('a bulk action on everybody reaches the people of the report and no others', async () => {
  const filter = { MemberReportType: 1, Month: 3 };
  const inMarch = idsOf((await report('ListMemberBirthday', filter)).Data);
  const request = { ...filter, OperationType: BulkOperationType.Archive, SelectAll: true, SelectedOrExcludedIds: [inMarch[0]] };
  await admin.post('Core/Report/MemberReportActions', request);
  expect(inMarch.length).toBeGreaterThan(1);
  expect(await listed()).toEqual(everybody.filter((id) => !inMarch.slice(1).includes(id)));
});

test('the counts agree with the people list, and an export holds more than the page', async () => {
  // One who has no city, and three whose city isn't in the list.
  for (const [at, AreaName] of ['', 'springfield ', 'Springfield', 'Springfield'].entries())
    change(everybody[at], { Address: { ...service.store.get(people, everybody[at])!.Address, AreaId: 0, AreaName } });
  const areas: AreaCountItem[] = (await admin.get('Core/Report/ListAreas')).ResultData.Data;
  expect(areas.slice(-2)).toMatchObject([
    { Id: 0, Name: 'Springfield', MemberCount: 3 },
    { Id: 0, Name: 'Not recorded', MemberCount: 1 },
  ]);
  for (const { Id: AreaId, MemberCount, ChildCount, FemaleCount } of areas.slice(0, -2)) {
    const found = await Promise.all([{}, { AgeTo: 12 }, { Gender: [2] }].map((more) => listed({ AreaId, ...more })));
    expect([MemberCount, ChildCount, FemaleCount]).toEqual(found.map(({ length }) => length));
  }
  const [church]: PeopleCountItem[] = (await admin.get('Core/Report/ListMembersCount')).ResultData.Data;
  const families: FamilyVm[] = (await report('ListFamilies')).Data;
  expect(church).toMatchObject({ Members: everybody.length, Families: families.length });
  const inFamilies = families.reduce((sum, family) => sum + family.FamilyMembersList!.length + 1, 0);
  expect(await exported('ExportFamilies', { Page: 2, PageSize: 2 })).toHaveLength(inFamilies);
  const { Total } = await report('ListHouseHolds', { Page: -1, PageSize: -1 });
  expect(Total).toBe(families.length + everybody.length - inFamilies);
  const sorted = await exported('ExportMembersCount', { Member: 'Members', SortDirection: 0 });
  expect(sorted.map(([name]) => name)).toEqual(['Youth Ministry', 'Grace Church']);
});

test('a family whose primary person was archived stays, under the next in line', async () => {
  const family = ((await report('ListFamilies')).Data as FamilyVm[]).find((one) => one.FamilyMembersList!.length > 1)!;
  await operate(BulkOperationType.Archive, [family.PrimaryMemberViewModel.MemberId]);
  const after = ((await report('ListFamilies')).Data as FamilyVm[]).find(({ FamilyId }) => FamilyId === family.FamilyId)!;
  expect([after.PrimaryMemberViewModel, ...after.FamilyMembersList!]).toEqual(family.FamilyMembersList);
  expect(after.PrimaryMemberViewModel.FamilyRole).not.toBe(FamilyRole.Primary);
});

test("a family's address is found, and it gets its letter, where only the wife's record has it", async () => {
  const wife = service.store.find(people, ({ Id, FamilyRole: role }) => role === FamilyRole.Spouse && everybody.includes(Id))!;
  const head = service.store.find(people, (one) => one.FamilyId === wife.FamilyId && one.FamilyRole === FamilyRole.Primary)!;
  change(head.Id, { Address: { ...head.Address, AddressLine: '' } });
  const home = { Id: head.Id, AddressPart1: wife.Address.AddressLine };
  expect((await report('ListHouseHolds')).Data).toContainEqual(expect.objectContaining(home));
  const asked = { OperationType: BulkOperationType.MailingLabels, SelectedOrExcludedIds: [wife.Id] };
  const labels = await admin.post('Core/Member/ListMembers', { ...asked, ExtraInfo: '{"data":{"groupByFamily":true}}' });
  expect(labels).toMatchObject({ Data: [home] });
});

describe('deleted people', () => {
  const restoreAll = (count: number, except: number[] = []) =>
    admin.post(`Core/Report/BulkRestoreDeletedMember?count=${count}`, { SelectAll: true, SelectedOrExcludedIds: except });

  test('"all" restores those that were listed, and nobody when that is another number than the confirmed one', async () => {
    const [a, b, c, later] = withoutAccount();
    await operate(BulkOperationType.Delete, [a, b, c]);
    expect((await restoreAll(3)).Type).toBe('error');
    expect((await admin.get('Core/Report/ListDeletedMember?FromDate=2026-06-10')).ResultData.Total).toBe(3);
    await operate(BulkOperationType.Delete, [later]);
    expect((await restoreAll(3, [c])).Type).toBe('error');
    expect((await restoreAll(2, [c])).Type).toBe('success');
    expect(await listed()).toEqual(everybody.filter((id) => id !== c && id !== later));
  });

  test('they go for good 30 days after their last deletion', async () => {
    const [gone, restored, again] = withoutAccount();
    await operate(BulkOperationType.Delete, [gone, restored, again]);
    for (const id of [restored, again]) await admin.post(`Core/Member/RestoreDeletedMember/${id}`, {});
    service.moveClock('2026-06-20T12:00');
    admin = await TestClient.signedIn(service, 'admin');
    await operate(BulkOperationType.Delete, [again]);
    const kept = () => [gone, restored, again].map((id) => !!service.store.get(people, id));
    service.moveClock('2026-07-09T12:00');
    expect(kept()).toEqual([true, true, true]);
    service.moveClock('2026-07-11T12:00');
    expect(kept()).toEqual([false, true, true]);
    service.moveClock('2026-07-21T12:00');
    expect(kept()).toEqual([false, true, false]);
  });
});

test('a half-typed Arabic name finds its family', async () => {
  const { Name, Id } = service.store.find(people, ({ Id, FamilyId }) => !!FamilyId && everybody.includes(Id))!;
  change(Id, { Name: { ...Name, FirstName: 'ظريفة' } });
  expect((await report('ListFamilies', { SearchText: 'ظري' })).Total).toBe(1);
});

test('the calendar and the dashboard lead a group leader to the birthdays of their people, and to no other report', async () => {
  const leader = await TestClient.signedIn(service, 'leader');
  const own = await listed({}, leader);
  const year = { DateOrMonthFilter: 1, FromDate: '2026-01-01', ToDate: '2026-12-31' };
  expect(idsOf((await report('ListMemberBirthday', year, leader)).Data).sort()).toEqual(own.sort());
  expect(await report('ListMemberMarriage', year, leader)).toBeNull();
  expect((await leader.post('Core/Report/MemberReportActions', { ...year, MemberReportType: 2 })).Type).toBe('error');

  const mayOpen = async (page: string) =>
    (await leader.get(`Account/GetUserStateVm?accessedUrl=/Core/Report/${page}`)).ResultData.IsUserCanAccessUrl;
  expect(await Promise.all(['Birthday', 'SMS/7', 'Family'].map(mayOpen))).toEqual([true, true, false]);
  const cards: { CardValue: { PageUrl: string } }[] = (await leader.get('Core/Dashboard/GetDashboardWidgets')).ResultData;
  expect(cards.map(({ CardValue }) => CardValue.PageUrl).filter((url) => url.includes('Report'))).toEqual([
    '/Core/Report/Birthday',
  ]);
});

test('a group leader needs the right to reports, and with it reads of their own people only', async () => {
  const { store } = service;
  const leader = await TestClient.signedIn(service, 'leader');
  expect((await leader.post('Core/Report/ListFamilies', {})).Type).toBe('error');
  const user = store.find(users, ({ UserName }) => UserName.startsWith('leader'))!;
  const role = store.get(roles, store.find(roleAssignments, ({ UserId }) => UserId === user.Id)!.RoleId)!;
  const granted = [...role.Permissions[Constructs.Members], Permissions.Reports, Permissions.Archive, Permissions.Delete];
  store.save(roles, { ...role, Permissions: { ...role.Permissions, [Constructs.Members]: granted } });

  const own = await listed({}, leader);
  const families: FamilyVm[] = (await report('ListFamilies', {}, leader)).Data;
  const named = families.flatMap((one) => [one.PrimaryMemberViewModel, ...one.FamilyMembersList!]).map((one) => one.MemberId);
  expect(named.length).toBeGreaterThan(0);
  expect(own).toEqual(expect.arrayContaining(named));
  expect((await leader.get('Core/Report/ListMembersCount')).ResultData.Data).toMatchObject([{ Members: own.length }]);

  const [ofOwn, foreign] = [true, false].map((isOwn) => withoutAccount().find((id) => own.includes(id) === isOwn)!);
  for (const id of [ofOwn, foreign]) await operate(BulkOperationType.Delete, [id]);
  expect((await leader.get('Core/Report/ListDeletedMember')).ResultData.Data).toMatchObject([{ MemberId: ofOwn }]);
  expect((await leader.post('Core/Report/BulkRestoreDeletedMember', { SelectedOrExcludedIds: [foreign] })).Type).toBe('error');
  expect((await leader.get<{ Total: number }>('Core/Report/ListArchivedMember')).Total).toBe(0);
  expect((await leader.post('Core/AuditLogs/GetLogs', { StartDate: '2026-06-10' })).ResultData.Total).toBe(1);
});

function changeRoleOf(name: string, parts: Partial<Role>): void {
  const { store } = service;
  const user = store.find(users, ({ UserName }) => UserName.startsWith(name))!;
  const role = store.get(roles, store.find(roleAssignments, ({ UserId }) => UserId === user.Id)!.RoleId)!;
  store.save(roles, { ...role, ...parts });
}

test('the right to the reports of events leads to the index and to those reports alone', async () => {
  changeRoleOf('leader', { Permissions: { [Constructs.ScheduleDates]: [Permissions.Read, Permissions.Reports] } });
  const leader = await TestClient.signedIn(service, 'leader');
  const stateAt = async (url: string) => (await leader.get(`Account/GetUserStateVm?accessedUrl=${url}`)).ResultData;
  expect(JSON.stringify((await stateAt('/Core/Dashboard')).CurrentUserSettings.Menu)).toContain('"/Core/Report"');
  const cards: { Children: { Url: string }[] }[] = (await leader.get('Core/Report/GetReportsLinks')).ResultData;
  const offered = cards.flatMap(({ Children }) => Children.map(({ Url }) => Url));
  expect(offered).toContain('/Core/Report/RegistrationLog');
  const asked = ['/Core/Report', ...offered, '/Core/Report/Family'];
  const states = await Promise.all(asked.map(stateAt));
  expect(asked.filter((_, at) => !states[at].IsUserCanAccessUrl)).toEqual(['/Core/Report/Family']);
});

test.each([
  ['AreaName', ['places']],
  ['Gender', ['genders', 'gendersOfNew']],
  ['BirthDate', ['ages']],
] as const)('the counts take %s as not recorded when the role may not read it', async (hidden, emptied) => {
  async function counts() {
    const areas: AreaCountItem[] = (await admin.get('Core/Report/ListAreas')).ResultData.Data;
    const years = await admin.get<RateChartPoint[]>('Core/Report/NewMembersRateRead?year=2026&month=1&newMembersRateFilter=4');
    const sum = (numbers: number[]) => numbers.reduce((total, one) => total + one, 0);
    return {
      people: sum(areas.map((one) => one.MemberCount)),
      places: areas.filter(({ Id }) => Id).length,
      genders: sum(areas.map((one) => one.MaleCount + one.FemaleCount)),
      ages: sum(areas.map((one) => one.ChildCount + one.YouthCount + one.OlderCount)),
      newPeople: sum(years.map((one) => one.MalesCount + one.FemalesCount + one.UnknownCount)),
      gendersOfNew: sum(years.map((one) => one.MalesCount + one.FemalesCount)),
    };
  }
  const before = await counts();
  expect(Object.values(before)).not.toContain(0);
  const open = { Permissions: [Permissions.Read], IsMandatory: false, IsInDirectory: false };
  const readable = Object.values(MemberFieldKey).filter((key) => key !== MemberFieldKey[hidden]);
  changeRoleOf('admin', { EnableCustomFieldsSecurity: true, Fields: Object.fromEntries(readable.map((key) => [key, open])) });
  expect(await counts()).toEqual({ ...before, ...Object.fromEntries(emptied.map((name) => [name, 0])) });
});
