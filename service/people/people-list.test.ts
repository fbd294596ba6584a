import { readSheet } from 'read-excel-file/node';
import {
  BirthdateFormat,
  BulkOperationType,
  FamilyRole,
  FamilySearchType,
  GroupSearchType,
  MemberEntryType,
  MemberFieldKey,
  MemberNameDisplayMode,
  SortDirection,
} from '@app/core/enums/enums';
import type { MemberFieldConfiguration } from '@app/core/state/member-fields';
import type { MemberPrintDto } from '@app/people/export/member-print-dto';
import { roleAssignments, users } from '../account/records';
import { churchServices } from '../admin/records';
import { RunningService } from '../start';
import { startForTest, TestClient } from '../testing/client';
import { customFields } from './member-fields';
import { valueOf } from './own-fields';
import { countryId } from './places';
import { groups, people, Person } from './records';
import { revisions } from './revisions';

const LIST = 'Core/Member/ListMembers';
const { AddOrRemoveToGroups, Archive, BulkUpdate, CommunicateByEmail, Copy, Delete, DirectoryList, Export, List } =
  BulkOperationType;

interface Page {
  Data: { Id: number; FullName: string; SSN: string }[];
  Total: number;
  ServerPaging: boolean;
}

let service: RunningService;
let admin: TestClient;
let archivedBefore: Readonly<Person>[];
beforeEach(async () => {
  service = await startForTest();
  admin = await TestClient.signedIn(service, 'admin');
  archivedBefore = service.store.all(people).filter(({ IsArchived }) => IsArchived);
});
afterEach(() => service.stop());

const list = (client: TestClient, filter = {}) =>
  client.post<Page>(LIST, { OperationType: List, SelectAll: true, Page: 1, PageSize: 50, ...filter });
const stored = (id: number) => service.store.get(people, id)!;
const personOf = (name: string) => service.store.find(users, (user) => user.UserName === `${name}@demo.church`)!.MemberId;
const named = (name: string) => service.store.find(churchServices, (one) => one.Name === name)!;
const leadership = () => service.store.find(roleAssignments, (one) => one.GroupIds.length > 0)!;
const archivedByTest = () => service.store.all(people).filter((one) => one.IsArchived && !archivedBefore.includes(one));
const idsOf = ({ Data }: Page) => Data.map((row) => row.Id);

test('a small church comes whole, so that the client can search in it; a large one page by page', async () => {
  expect(await list(admin)).toMatchObject({ Total: 60, ServerPaging: false });

  const { Id: _, ...one } = stored(personOf('member'));
  service.store.transaction(() => {
    for (let more = 0; more < 450; more++) service.store.add(people, one);
  });
  const [first, second] = [await list(admin), await list(admin, { Page: 2 })];
  expect([first.Total, first.ServerPaging, first.Data.length]).toEqual([510, true, 50]);
  expect(second.Data[0].Id).not.toBe(first.Data[0].Id);

  // The order would tell what the rows don't.
  const sorted = (Member: string) => list(admin, { Sort: { Member, SortDirection: SortDirection.Descending } });
  expect(idsOf(await sorted('Birthdate'))).toEqual(idsOf(first));
  expect(idsOf(await sorted('FullName'))).not.toEqual(idsOf(first));
});

test("in a family's entry of the directory each birthday stands behind its own person", async () => {
  const family = Map.groupBy(service.store.all(people), ({ FamilyId }) => FamilyId ?? 0);
  const find = (role: FamilyRole) => (one: Readonly<Person>) => one.FamilyRole === role && !one.IsArchived;
  const members = [...family.values()].find((all) => all[0].FamilyId && all.some(find(FamilyRole.Spouse)))!;
  const [head, spouse] = [FamilyRole.Primary, FamilyRole.Spouse].map((role) => members.find(find(role))!);
  service.store.save(people, { ...head, Birthdate: '1980-12-26' });
  service.store.save(people, { ...spouse, Birthdate: '1982-03-05' });
  const ExtraInfo = JSON.stringify({ data: { groupByFamily: true, birthdateFormat: BirthdateFormat.MonthAndDay } });
  const chosen = { SelectAll: false, SelectedOrExcludedIds: [head.Id] };
  const { Data } = await list(admin, { OperationType: DirectoryList, ExtraInfo, ...chosen });
  const { FirstName, SecondName } = head.Name;
  expect(Data).toMatchObject([{ Name: `${FirstName} (26 Dec) & ${spouse.Name.FirstName} (05 Mar) ${SecondName}` }]);
});

test("a family's entry names everybody, and an address abroad its country", async () => {
  const family = Map.groupBy(service.store.all(people), ({ FamilyId, IsArchived }) => (IsArchived ? 0 : (FamilyId ?? 0)));
  const [head, spouse, ...others] = [...family].find(([id, { length }]) => id && length > 4)![1];
  const roles = [FamilyRole.GrandParent, FamilyRole.Sibling, FamilyRole.Other, FamilyRole.Child];
  const Address = { ...head.Address, CountryId: countryId('CA'), CityId: 0, AreaName: 'Toronto', ZipCode: 'M4B 1B3' };
  service.store.save(people, { ...head, FamilyRole: FamilyRole.Primary, Address });
  service.store.save(people, { ...spouse, FamilyRole: FamilyRole.Spouse });
  others.forEach((one, index) => service.store.save(people, { ...one, FamilyRole: roles[index % roles.length] }));
  const ExtraInfo = JSON.stringify({ data: { groupByFamily: true } });
  const chosen = { SelectAll: false, SelectedOrExcludedIds: [head.Id] };
  const [entry] = (await list(admin, { OperationType: DirectoryList, ExtraInfo, ...chosen })).Data as unknown as MemberPrintDto[];
  expect(entry.Children!.toSorted()).toEqual(others.map(({ Name }) => Name.FirstName).sort());
  expect(entry.AddressPart2).toBe('Toronto M4B 1B3, Canada');
});

test.each([
  ['ar', '<p>Dear [FIRST_NAME],</p><p>571 555 0123</p>', '<section dir="ltr"><p>Dear '],
  ['ar', '<p>[FULL_NAME]</p><p>أهلا Ann</p>', '<section><p>'],
  ['ar', '<p>[FULL_NAME]</p>', '<section><p>'],
  ['en', '<p>24 يونيو: رحلة</p>', '<section><p dir="rtl">24 '],
])('printed by whoever reads %s, the letter %s keeps its words and numbers in order', async (reads, template, printed) => {
  admin.language = reads;
  const ExtraInfo = JSON.stringify({ data: { template } });
  const page = await admin.fetch(LIST, { OperationType: BulkOperationType.Letter, SelectAll: true, ExtraInfo });
  expect(await page.text()).toContain(printed);
});

test('the printed directory is in the order of family names, without those who hid themselves from it', async () => {
  const relatives = service.store.all(people).filter(({ FamilyId, IsArchived }) => FamilyId && !IsArchived);
  const hidden = relatives.find(({ FamilyRole: role }) => role === FamilyRole.Spouse)!;
  service.store.save(people, { ...hidden, UnsubscribeFromMemberDirectory: true });
  const printed = async (data: object) => {
    const answer = await list(admin, { OperationType: DirectoryList, ExtraInfo: JSON.stringify({ data }) });
    return answer.Data as unknown as MemberPrintDto[];
  };
  const families = { groupByFamily: true, isDirectory: true };
  const [plain, lastNameFirst] = [await printed(families), await printed({ ...families, familyNameFormat: 2 })];
  expect(plain.map(({ Id }) => Id)).toEqual(lastNameFirst.map(({ Id }) => Id));
  const lastNames = lastNameFirst.flatMap(({ Name }) => (Name.includes(',') ? Name.split(',')[0] : []));
  expect(lastNames).toEqual(lastNames.toSorted((a, b) => a.localeCompare(b)));
  expect(plain.some(({ Name }) => Name.endsWith(`& ${hidden.Name.FirstName} ${hidden.Name.SecondName}`))).toBe(false);
  const everybody = await printed({});
  expect(await printed({ isDirectory: true })).toHaveLength(everybody.length - 1);
});

test('people who were ticked one by one are printed in the order of the list', async () => {
  const ids = idsOf(await list(admin));
  const ticked = { SelectAll: false, SelectedOrExcludedIds: ids.toReversed() };
  expect(idsOf(await list(admin, { OperationType: DirectoryList, ExtraInfo: '{"data":{}}', ...ticked }))).toEqual(ids);
});

test('"all except" reaches everyone whom the search matches but the unticked', async () => {
  const SearchText = 'an';
  const { Data: found } = await list(admin, { SearchText });
  expect(found.length).toBeGreaterThan(2);
  const [spared, ...others] = found.map((row) => row.Id);
  const answer = await admin.post(LIST, { OperationType: Archive, SelectAll: true, SelectedOrExcludedIds: [spared], SearchText });
  expect(answer.Type).toBe('success');
  const archived = archivedByTest();
  expect(archived.map((person) => person.Id).sort()).toEqual(others.sort());
});

test('a change for nobody is refused instead of reaching everybody', async () => {
  const answer = await admin.post(LIST, { OperationType: Delete, SelectAll: false, SelectedOrExcludedIds: [] });
  expect(answer.Type).toBe('error');
  expect((await list(admin)).Total).toBe(60);
});

test('deleting everybody spares the user; a deleted person is signed out and can come back', async () => {
  const member = await TestClient.signedIn(service, 'member');
  const isIn = async () => (await member.get('Member/Profile/HaveMissingData')).Type === 'success';
  expect(await isIn()).toBe(true);
  await admin.post(LIST, { OperationType: Delete, SelectAll: true, SelectedOrExcludedIds: [] });
  expect((await list(admin)).Data.map((row) => row.Id)).toEqual([personOf('admin')]);
  expect(await isIn()).toBe(false);
  await admin.post(`Core/Member/RestoreDeletedMember/${personOf('member')}`, null);
  expect(await isIn()).toBe(true);
});

test('group leaders see and change their own groups alone', async () => {
  const leader = await TestClient.signedIn(service, 'leader');
  const own = (await leader.get('Core/Member/ListGroups')).ResultData.map((group: { Key: number }) => group.Key);
  const visible = (await list(leader)).Data.map((row) => stored(row.Id));
  expect(visible.length).toBeGreaterThan(0);
  expect(visible.every((person) => person.GroupIds.some((id) => own.includes(id)))).toBe(true);

  const hidden = service.store.find(people, (person) => !person.GroupIds.some((id) => own.includes(id)))!;
  expect((await leader.get(`Core/Member/Edit?id=${hidden.Id}`)).ResultData.Model.Id).toBe(0);
  const foreign = service.store.find(groups, (group) => !own.includes(group.Id))!;
  const ExtraInfo = JSON.stringify({ data: { groupsIds: foreign.Id, manageOptions: 1 } });
  const answer = await leader.post(LIST, {
    OperationType: AddOrRemoveToGroups,
    SelectedOrExcludedIds: [visible[0].Id],
    ExtraInfo,
  });
  expect(answer.Type).toBe('error');
});

test('a search for parents stays among the people of the list, and so does what is done with all of them', async () => {
  const youth = `${named('Youth Ministry').Id}/${LIST}`;
  const parents = { IsAdvancedSearch: true, FamilySearchType: FamilySearchType.Parents, SelectAll: true };
  const leader = await TestClient.signedIn(service, 'leader');
  const child = service.store.find(people, (one) => one.FamilyRole === FamilyRole.Child)!;
  const parent = service.store.find(people, (one) => one.FamilyId === child.FamilyId && one.FamilyRole === FamilyRole.Primary)!;
  for (const one of [child, parent]) service.store.save(people, { ...one, GroupIds: leadership().GroupIds });
  const found = idsOf(await list(leader, parents));
  expect(found.length).toBeGreaterThan(0);
  expect(idsOf(await list(leader))).toEqual(expect.arrayContaining(found));

  const ofMinistry = idsOf(await admin.post<Page>(youth, { OperationType: List }));
  await admin.post(youth, { ...parents, OperationType: Archive });
  expect(archivedByTest().filter(({ Id }) => !ofMinistry.includes(Id))).toEqual([]);
});

test('a field that the list leaves out finds nobody, as in the list that the client holds', async () => {
  const SearchText = 'example.org';
  expect((await list(admin, { SearchText })).Total).toBeGreaterThan(0);
  service.store.save(churchServices, { ...named('Grace Church'), HiddenMemberFields: ['Email'] });
  expect((await list(admin, { SearchText })).Total).toBe(0);
});

test('a message to a whole group reaches its leader, unless the leader was unticked or archived or the group is of another church', async () => {
  const [group] = leadership().GroupIds;
  const reached = async (path: string, SelectedOrExcludedIds: number[]) => {
    const ofGroup = {
      IsAdvancedSearch: true,
      Groups: [group],
      GroupSearchType: GroupSearchType.In,
      GroupIdToIncludeLeaders: group,
    };
    const { ResultData } = await admin.post(path, {
      ...ofGroup,
      OperationType: CommunicateByEmail,
      SelectAll: true,
      SelectedOrExcludedIds,
    });
    return ResultData.MembersList.some(({ Id }: { Id: string }) => Id === `m-${personOf('leader')}`);
  };
  expect(await reached(LIST, [])).toBe(true);
  expect(await reached(LIST, [personOf('leader')])).toBe(false);
  const leader = service.store.get(people, personOf('leader'))!;
  service.store.save(people, { ...leader, IsArchived: true });
  expect(await reached(LIST, [])).toBe(false);
  service.store.save(people, leader);
  expect(await reached(`${named('St. Mark').Id}/${LIST}`, [])).toBe(false);
});

test('a letter to the parents goes to those of the children chosen, and to the leader of their group', async () => {
  const [group] = leadership().GroupIds;
  const child = service.store.find(people, (one) => one.FamilyRole === FamilyRole.Child)!;
  const parents = service.store
    .all(people)
    .filter((one) => one.FamilyId === child.FamilyId && [FamilyRole.Primary, FamilyRole.Spouse].includes(one.FamilyRole));
  const senior = service.store.find(people, (one) => one.FamilyRole === FamilyRole.Spouse && one.FamilyId !== child.FamilyId)!;
  for (const one of parents) service.store.save(people, { ...one, Email: `p${one.Id}@example.org`, UnsubscribeEmails: false });
  for (const one of service.store.all(people)) {
    const GroupIds = [child.Id, senior.Id].includes(one.Id) ? [group] : [];
    service.store.save(people, { ...one, GroupIds });
  }
  const { ResultData } = await admin.post(LIST, {
    IsAdvancedSearch: true,
    Groups: [group],
    GroupSearchType: GroupSearchType.In,
    GroupIdToIncludeLeaders: group,
    OperationType: CommunicateByEmail,
    CommunicateWith: FamilySearchType.Parents,
    SelectAll: true,
  });
  const expected = [...parents.map(({ Id }) => Id), personOf('leader')].map((id) => `m-${id}`);
  expect(ResultData.MembersList.map(({ Id }: { Id: string }) => Id).toSorted()).toEqual([...new Set(expected)].toSorted());
});

test("a letter to the children goes to those of the parents chosen, and to no child's brothers and sisters", async () => {
  const isChild = (one: Readonly<Person>) => one.FamilyRole === FamilyRole.Child && !one.IsArchived;
  const byFamily = Map.groupBy(service.store.all(people).filter(isChild), ({ FamilyId }) => FamilyId);
  const [child, sibling] = [...byFamily.values()].find((children) => children.length > 1)!;
  const parent = service.store.find(
    people,
    (one) => one.FamilyId === child.FamilyId && one.FamilyRole === FamilyRole.Primary && !one.IsArchived,
  )!;
  service.store.save(people, { ...sibling, Email: 'sibling@example.org', UnsubscribeEmails: false });
  const reached = async (Id: number) => {
    const request = { OperationType: CommunicateByEmail, CommunicateWith: FamilySearchType.Children };
    const { ResultData } = await admin.post(LIST, { ...request, SelectedOrExcludedIds: [Id] });
    return ResultData.MembersList.some((one: { Id: string }) => one.Id === `m-${sibling.Id}`);
  };
  expect([await reached(parent.Id), await reached(child.Id)]).toEqual([true, false]);
});

test('the people of a text message come without their numbers where these are hidden', async () => {
  const numbers = async () => {
    const { ResultData } = await admin.post(LIST, { OperationType: BulkOperationType.CommunicateBySms, SelectAll: true });
    return ResultData.MemberList.map(({ Value }: { Value: string }) => Value) as string[];
  };
  const shown = await numbers();
  expect(shown[0]).toMatch(/\d/);
  service.store.save(churchServices, { ...named('Grace Church'), HiddenMemberFields: ['Mobile'] });
  expect(await numbers()).toEqual(shown.map(() => ''));
});

test.each([FamilySearchType.Parents, FamilySearchType.Children])(
  'writing to relatives (%i) takes the right to',
  async (CommunicateWith) => {
    const request = { OperationType: CommunicateByEmail, SelectAll: true };
    const leader = await TestClient.signedIn(service, 'leader');
    const answers = [
      leader.post(LIST, request),
      leader.post(LIST, { ...request, CommunicateWith }),
      admin.post(LIST, { ...request, CommunicateWith }),
    ];
    expect((await Promise.all(answers)).map(({ Type }) => Type)).toEqual(['success', 'error', 'success']);
  },
);

test('a group leader whose groups were deleted leads none, not all', async () => {
  for (const id of leadership().GroupIds) await admin.get(`Core/Group/Delete?Id=${id}`);
  const person = service.store.find(people, (one) => one.GroupIds.length > 0)!;
  const leader = await TestClient.signedIn(service, 'leader');
  const ExtraInfo = JSON.stringify({ data: { groupsIds: person.GroupIds[0], manageOptions: 2 } });
  await leader.post(LIST, { OperationType: AddOrRemoveToGroups, SelectedOrExcludedIds: [person.Id], ExtraInfo });
  expect(stored(person.Id)).toEqual(person);
});

test('whoever leads a group of another ministry copies people into that group alone', async () => {
  const churchServiceId = named('Youth Ministry').Id;
  const camp = service.store.find(groups, (group) => group.ChurchServiceId === churchServiceId)!;
  const foreign = service.store.add(groups, { ...camp, Name: 'Band' });
  service.store.add(roleAssignments, { ...leadership(), ChurchServiceId: churchServiceId, GroupIds: [camp.Id] });
  const leader = await TestClient.signedIn(service, 'leader');
  expect((await leader.get(`Core/Group/ListGroupsByServiceId/${churchServiceId}`)).ResultData).toMatchObject([{ Key: camp.Id }]);

  const [id] = idsOf(await list(leader));
  const copyInto = async (churchServiceGroupId: number) => {
    const ExtraInfo = JSON.stringify({ data: { churchServiceId, churchServiceGroupId } });
    return (await leader.post(LIST, { OperationType: Copy, SelectedOrExcludedIds: [id], ExtraInfo })).Type;
  };
  expect([await copyInto(0), await copyInto(foreign.Id), await copyInto(camp.Id)]).toEqual(['error', 'error', 'success']);
  expect(stored(id).GroupIds).toContain(camp.Id);
});

test('each church lists its people in the order in which it writes their names', async () => {
  const grace = named('Grace Church');
  const youth = { ...named('Youth Ministry'), MemberNameDisplayMode: MemberNameDisplayMode.LastFirst };
  service.store.save(churchServices, youth);
  for (const { Id, ChurchServiceIds } of service.store.all(people).filter(({ AccountId }) => AccountId === grace.Id))
    service.store.save(people, { ...stored(Id), ChurchServiceIds: [...new Set([...ChurchServiceIds, youth.Id])] });
  const cleanedIn = async ({ Id }: { Id: number }) => {
    const { Data } = await admin.post<{ Data: { FullName: string; CleanedFullName: string }[] }>(`${Id}/${LIST}`, {});
    return Data.map(({ FullName, CleanedFullName }) => [
      FullName.split(/[ ,]/)[0].toLowerCase(),
      CleanedFullName.split(/[ ,]/)[0],
    ]);
  };
  for (const church of [grace, youth]) for (const [shown, cleaned] of await cleanedIn(church)) expect(cleaned).toBe(shown);
});

test('a contact joins no group', async () => {
  const contact = service.store.add(people, { ...stored(personOf('member')), IsContact: true, GroupIds: [] });
  const ExtraInfo = JSON.stringify({ data: { groupsIds: leadership().GroupIds[0], manageOptions: 1 } });
  await admin.post(LIST, { OperationType: AddOrRemoveToGroups, SelectedOrExcludedIds: [contact.Id], ExtraInfo });
  expect(stored(contact.Id).GroupIds).toEqual([]);
});

test('a national id is the user name of one person only', async () => {
  const withAccount = service.store.all(users).map((user) => user.MemberId);
  const twins = idsOf(await list(admin)).filter((id) => !withAccount.includes(id));
  const invite = async (MemberId: number) => {
    service.store.save(people, { ...stored(MemberId), SSN: '123456789' });
    return (await admin.post('Core/Member/CreateUpdateAccountUsingSsn', { MemberId, Password: 'Sunday-2026' })).Type;
  };
  expect([await invite(twins[0]), await invite(twins[0]), await invite(twins[1])]).toEqual(['success', 'success', 'error']);
});

test('the groups of a change come as a text or as a number', async () => {
  const [one, two] = service.store.all(groups).map((group) => group.Id);
  const id = personOf('admin');
  const change = (groupsIds: string | number, manageOptions: number) =>
    admin.post(LIST, {
      OperationType: AddOrRemoveToGroups,
      SelectedOrExcludedIds: [id],
      ExtraInfo: JSON.stringify({ data: { groupsIds, manageOptions } }),
    });
  await change(`${one},${two}`, 1);
  expect(stored(id).GroupIds).toEqual(expect.arrayContaining([one, two]));
  await change(two, 2);
  expect(stored(id).GroupIds).toContain(one);
  expect(stored(id).GroupIds).not.toContain(two);
});

test('a bulk update sets standard and own fields and leaves the rest; the revision tells of it', async () => {
  const serving = service.store.find(customFields, (field) => field.Alias === 'Would Like to Serve In')!;
  const id = personOf('leader');
  const before = stored(id);
  const ExtraInfo = JSON.stringify([
    { MemberFieldKey: MemberFieldKey.Job, ChurchServiceMemberFieldId: 0, Value: 'Beekeeper', SelectedIds: [] },
    { MemberFieldKey: serving.ColumnKey, ChurchServiceMemberFieldId: serving.Id, Value: '', SelectedIds: [1, 2] },
  ]);
  await admin.post(LIST, { OperationType: BulkUpdate, SelectedOrExcludedIds: [id], ExtraInfo });
  const after = stored(id);
  expect([after.WorkInfo.Job.Name, valueOf(after, serving.Id)]).toEqual(['Beekeeper', [1, 2]]);
  expect([after.Name, after.Address, after.CustomFieldDates]).toEqual([before.Name, before.Address, before.CustomFieldDates]);

  const revision = service.store.all(revisions).at(-1)!;
  const { ResultData } = await admin.get(`Core/AuditLogs/RevisionDetails?entityId=${id}&revId=${revision.Id}`);
  expect(ResultData.EntityRevDetails).toMatchObject({
    MainFields: [{ PropertyName: 'Job', NewValue: 'Beekeeper' }],
    CustomFields: [{ PropertyName: 'Would Like to Serve In', NewValue: 'Welcome team, Music' }],
  });
});

test('a bulk update with an empty row is refused, whatever the kind of field, and changes nothing', async () => {
  const id = personOf('leader');
  const before = stored(id);
  const { ResultData } = await admin.get('Account/GetCurrentUserSettings');
  const fields = (ResultData.MemberFieldsConfigurations as MemberFieldConfiguration[]).filter(
    (field) => field.AllowBulkUpdate && field.CanManage && field.MemberEntryType !== MemberEntryType.Boolean,
  );
  expect(new Set(fields.map((field) => field.MemberEntryType)).size).toBeGreaterThan(3);
  for (const { FieldConfigurationDto: dto } of fields) {
    const row = { MemberFieldKey: dto.ColumnKey, ChurchServiceMemberFieldId: dto.ChurchServiceMemberFieldId };
    const ExtraInfo = JSON.stringify([{ ...row, Value: '', SelectedIds: [] }]);
    const answer = await admin.post(LIST, { OperationType: BulkUpdate, SelectedOrExcludedIds: [id], ExtraInfo });
    expect(answer).toMatchObject({ Type: 'error', Message: 'Please choose a value for each field.' });
  }
  expect(stored(id)).toEqual(before);
});

test('a spreadsheet never runs what somebody typed as a name, and keeps telephone numbers', async () => {
  const id = personOf('member');
  const person: Person = {
    ...stored(id),
    Name: { ...stored(id).Name, FirstName: '=HYPERLINK("x")', SecondName: 'A, B' },
    Mobile: '+1 571 555 0100',
  };
  service.store.save(people, person);
  const file = await admin.fetch(LIST, { OperationType: Export, SelectedOrExcludedIds: [id] });
  const [, row] = await readSheet(await file.arrayBuffer());
  // A formula would be read as its result, not as these words.
  expect(row).toContainEqual(expect.stringMatching(/^=HYPERLINK\("x"\) A, B/));
  expect(row).toContain('+1 571 555 0100');
});

test('an advanced search finds the people of a group only', async () => {
  const choir = service.store.find(groups, (group) => group.Name === 'Choir')!;
  const { Data } = await list(admin, { IsAdvancedSearch: true, Groups: [choir.Id], GroupSearchType: GroupSearchType.In });
  const expected = service.store.all(people).filter((person) => person.GroupIds.includes(choir.Id));
  expect(Data.map((row) => row.Id).sort()).toEqual(expected.map((person) => person.Id).sort());
  expect(expected.length).toBeGreaterThan(0);
});
