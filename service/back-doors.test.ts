/** Rights that look harmless, used in two or three steps: none of them opens what its holder may not read. */
import { FormFields } from '@app/core/constants/fields';
import { JsonActionResult } from '@app/core/data/json-action-result';
import { BulkOperationType, ControlType, FamilyRole, MemberFieldKey, RoleType, UsersSearchType } from '@app/core/enums/enums';
import { permissionMatrix } from './account/default-roles';
import { roleAssignments, roles, users } from './account/records';
import { churchServices } from './admin/records';
import { placeholderFiller } from './communication/placeholders';
import { pushTo } from './communication/push';
import { pushDevices } from './communication/records';
import { DEMO_PASSWORD } from './demo/accounts';
import { ballots, electionChurches } from './elections/records';
import { forms } from './forms/records';
import { Call, Surroundings } from './framework/call';
import { laterCall } from './framework/later-call';
import { sentMessages } from './framework/outbox';
import { filtered } from './people/filter';
import { MemberFilter, memberFilter } from './people/filter-fields';
import { customFields } from './people/member-fields';
import { people, Person } from './people/records';
import { RunningService } from './start';
import { DemoUser, startForTest, TestClient } from './testing/client';
import { sample } from './testing/probes';

type Permissions = Record<string, string[]>;

let service: RunningService;
beforeEach(async () => {
  service = await startForTest();
});
afterEach(() => service.stop());

const userOf = (name: string) => service.store.find(users, (user) => user.UserName === `${name}@demo.church`)!;
const personOf = (name: string) => service.store.get(people, userOf(name).MemberId)!;
const heldBy = (name: string) => service.store.find(roleAssignments, ({ UserId }) => UserId === userOf(name).Id)!;

function callOf(name: string): Call {
  const by = { ChurchServiceId: heldBy(name).ChurchServiceId, UserId: userOf(name).Id, Language: '', Origin: service.url };
  return laterCall({ store: service.store } as Surroundings, by)!;
}

function addRole(Permissions: Permissions, fields?: MemberFieldKey[]): number {
  const open = { Permissions: ['read', 'add', 'edit'], IsMandatory: false, IsInDirectory: false };
  const { Id } = service.store.add(roles, {
    ...service.store.get(roles, heldBy('leader').RoleId)!,
    Slug: 'custom',
    RoleType: RoleType.CustomRole,
    Permissions,
    EnableCustomFieldsSecurity: !!fields,
    Fields: Object.fromEntries((fields ?? []).map((key) => [key, open])),
  });
  return Id;
}

/** The leader, with these rights alone and, when they are named, these fields of people. */
function staffWith(Permissions: Permissions, fields?: MemberFieldKey[]): Promise<TestClient> {
  service.store.save(roleAssignments, { ...heldBy('leader'), RoleId: addRole(Permissions, fields), GroupIds: [] });
  return TestClient.signedIn(service, 'leader');
}

/** Somebody of another family, without an account. */
function giver(): Readonly<Person> {
  const families = ['leader', 'member', 'admin'].map((name) => personOf(name).FamilyId);
  const withAccount = new Set(service.store.all(users).map(({ MemberId }) => MemberId));
  const found = service.store.find(
    people,
    (one) =>
      one.AccountId === personOf('admin').AccountId &&
      !!(one.FamilyId && one.Email && one.Birthdate) &&
      !(one.IsContact || one.IsArchived || one.IsPendingApproval) &&
      !families.includes(one.FamilyId) &&
      !withAccount.has(one.Id),
  )!;
  service.store.save(people, { ...found, Mobile: '9995550199' });
  return service.store.get(people, found.Id)!;
}

const FAMILY_ONLY = [MemberFieldKey.Name, MemberFieldKey.FamilyMember];

const linking = (changed: Readonly<Person>, joining: Readonly<Person>) => {
  const row = ({ Id: MemberId }: Readonly<Person>) => ({
    MemberId,
    IsCurrentMember: MemberId === changed.Id,
    FamilyRole: FamilyRole.Other,
    MemberData: null,
  });
  return { Id: changed.Id, Name: changed.Name, FamilyMembers: [row(changed), row(joining)] };
};

describe("nobody joins a stranger's family", () => {
  test.each([
    ['two fields', false],
    ["a group leader's rights", true],
  ])('with %s', async (_, isLeader) => {
    const other = giver();
    if (isLeader) service.store.save(people, { ...other, GroupIds: heldBy('leader').GroupIds });
    const staff = isLeader
      ? await TestClient.signedIn(service, 'leader')
      : await staffWith({ members: ['read', 'edit', 'merge'], myProfile: ['read', 'edit'] }, FAMILY_ONLY);
    const own = personOf('leader');
    // Under another name, anybody registers once more.
    const second = service.store.add(people, { ...other, FamilyId: null, IsPendingApproval: true });
    for (const sent of [linking(own, other), linking(other, own), linking(second, other), linking(other, second)])
      expect((await staff.post('Core/Member/Update', sent)).Type).toBe('error');
    // A second account of the same person would do as well.
    for (const to of [own.Id, personOf('member').Id])
      expect((await staff.post('Core/Member/FixMergeMemberManually', { from: other.Id, to })).Type).toBe('error');
  });

  test('by a registration of their own, not even with all rights on people', async () => {
    const office = await staffWith({ members: [...permissionMatrix['members']], myProfile: ['read', 'edit'] });
    const other = giver();
    const second = service.store.add(people, { ...other, FamilyId: null, IsPendingApproval: true });
    for (const sent of [linking(second, other), linking(other, second)])
      expect((await office.post('Core/Member/Update', sent)).Message).toMatch('waits for approval');
    const { FamilyMembers } = linking(other, second);
    const added = { Name: other.Name, FamilyMembers: [{ ...FamilyMembers[0], MemberId: 0 }, FamilyMembers[1]] };
    expect((await office.post('Core/Member/Create', added)).Message).toMatch('waits for approval');

    // However they came together: until the church has said yes, nobody reads the other's gifts.
    const member = await TestClient.signedIn(service, 'member');
    for (const IsPendingApproval of [false, true]) {
      service.store.save(people, { ...personOf('member'), FamilyId: other.FamilyId, IsPendingApproval });
      const gifts = await member.post('Member/Giving/ListMemberGivings', { MemberId: other.Id });
      expect(gifts.Type === 'error').toBe(IsPendingApproval);
    }
  });

  test('but an office without a look at gifts says which request and which account are whose', async () => {
    const office = await staffWith({
      members: [...permissionMatrix['members']],
      memberAccess: [...permissionMatrix['memberAccess']],
    });
    const [known, member] = [giver(), personOf('member')];
    service.store.save(people, { ...member, IsPendingApproval: true });
    const settings = 'Core/MemberAccessSettings';
    await office.post(`${settings}/ConnectPendingApprovalToMember`, { Id: member.Id, ConnectedMemberId: known.Id });
    expect((await office.post(`${settings}/AcceptPendingApproval/${member.Id}`, 0)).Type).toBe('success');
    expect(userOf('member').MemberId).toBe(known.Id);
    const double = service.store.add(people, { ...known, FamilyId: null, Email: '' });
    expect((await office.post('Core/Member/FixMergeMemberManually', { from: double.Id, to: known.Id })).Type).toBe('success');
  });

  test('but staff who read everything link and merge their own', async () => {
    const admin = await TestClient.signedIn(service, 'admin');
    const [own, other] = [personOf('admin'), giver()];
    expect((await admin.post('Core/Member/Update', linking(own, other))).Type).toBe('success');
    expect((await admin.post('Core/Member/FixMergeMemberManually', { from: other.Id, to: own.Id })).Type).toBe('success');
  });
});

test('a group leader shares an address with the relatives in the group alone', async () => {
  const { store } = service;
  const { GroupIds } = heldBy('leader');
  const changed = giver();
  const [near, far] = store.all(people).filter(({ Id, FamilyId }) => FamilyId === changed.FamilyId && Id !== changed.Id);
  for (const one of store.all(people).filter(({ FamilyId }) => FamilyId === changed.FamilyId))
    store.save(people, { ...one, GroupIds: one.Id === far.Id ? [] : GroupIds, Telephone: '1' });
  const leader = await TestClient.signedIn(service, 'leader');
  const sent = { Id: changed.Id, Name: changed.Name, Telephone: '2', ApplyPhoneToAllFamily: true };
  expect((await leader.post('Core/Member/Update', sent)).Type).toBe('success');
  expect([near, far].map(({ Id }) => store.get(people, Id)!.Telephone)).toEqual(['2', '1']);
});

test('a group leader takes nobody out of a family who is in none of the groups', async () => {
  const { store } = service;
  const changed = giver();
  const family = store.all(people).filter(({ FamilyId }) => FamilyId === changed.FamilyId);
  const [near, ...far] = family.filter(({ Id }) => Id !== changed.Id);
  for (const { Id } of [changed, near]) store.save(people, { ...store.get(people, Id)!, GroupIds: heldBy('leader').GroupIds });
  for (const { Id } of far) store.save(people, { ...store.get(people, Id)!, GroupIds: [] });
  const leader = await TestClient.signedIn(service, 'leader');
  const { Model } = (await leader.get(`Core/Member/Edit?id=${changed.Id}`)).ResultData;
  // The form offers to remove the one, and shows the others as they are.
  const ids = (Model.FamilyMembers as { MemberId: number }[]).map(({ MemberId }) => MemberId);
  expect(ids.toSorted((a, b) => a - b)).toEqual([...far.map(() => -1), changed.Id, near.Id].toSorted((a, b) => a - b));
  expect((await leader.post('Core/Member/Update', Model)).Type).toBe('success');
  expect(family.map(({ Id }) => store.get(people, Id)!.FamilyId)).toEqual(family.map(() => changed.FamilyId));
  expect((await leader.post('Core/Member/Update', { ...Model, FamilyMembers: [] })).Type).toBe('success');
  expect(store.get(people, near.Id)!.FamilyId).not.toBe(changed.FamilyId);
  expect(far.map(({ Id }) => store.get(people, Id)!.FamilyId)).toEqual(far.map(() => changed.FamilyId));
  expect(store.get(people, changed.Id)!.FamilyId).toBe(changed.FamilyId);
});

test('nobody makes a contact of a person to read how to reach them', async () => {
  const { Id } = giver();
  const sent = { OperationType: BulkOperationType.ConvertToContact, SelectedOrExcludedIds: [Id] };
  const convert = async (client: TestClient) => (await client.post('Core/Member/ListMembers', sent)).Type;
  expect(await convert(await staffWith({ contacts: ['read', 'add'] }))).toBe('error');
  expect(await convert(await TestClient.signedIn(service, 'admin'))).toBe('success');
});

describe('an uploaded file with thousands of numbers finds nobody by one that the role may not read', () => {
  const { Name, Mobile } = { Name: 'Hidden Giver', Mobile: '9995550199' };
  beforeEach(() => {
    const [FirstName, SecondName] = Name.split(' ');
    service.store.save(people, { ...giver(), Name: { FirstName, SecondName, ThirdName: '', FourthName: '' } });
  });

  test('as contributions', async () => {
    const summaryOf = async (client: TestClient, name: string, mobile: string) => {
      const file = `Date,Name,Mobile Phone,Amount\n2026-06-01,${name},${mobile},5`;
      await client.upload('Core/ImportContribution/UploadDataFile', 'gifts.csv', file);
      const { ResultData } = await client.get('Core/ImportContribution/GetImportContributionsSummary');
      return [ResultData.People, ResultData.Warnings.length];
    };
    const tried = async (client: TestClient) => [
      await summaryOf(client, Name, Mobile),
      await summaryOf(client, Name, '1115550777'),
      await summaryOf(client, '', Mobile),
    ];
    expect(await tried(await TestClient.signedIn(service, 'admin'))).toEqual([
      [1, 0],
      [1, 1],
      [1, 0],
    ]);
    expect(await tried(await staffWith({ contributions: ['read', 'add'] }))).toEqual([
      [1, 0],
      [1, 0],
      [0, 0],
    ]);
  });

  test('as contacts of a phone', async () => {
    const staff = await staffWith({ members: ['read', 'import'] }, [MemberFieldKey.Name]);
    const known = { FullName: Name, Email: '', Mobile, Telephone: '', Birthday: '', PhotoFile: null };
    await staff.post('Core/Import/UploadContacts', [known]);
    expect((await staff.post('Core/Import/ImportDataFile', { GroupsIds: [] })).Message).toBe('People imported: 1.');
  });
});

describe('whoever only manages users', () => {
  test('gives a known person an account by a link to the address that the church has', async () => {
    const staff = await staffWith({ account: ['read', 'add'] });
    const { Id: MemberId, Email } = giver();
    const SecurityRoleId = service.store.find(roles, ({ RoleType: type }) => type === RoleType.MemberAccessRole)!.Id;
    const create = async (parts: object) => {
      const account = { MemberId, Email, UserName: 'stranger@example.org', Password: 'Taken-2026', SecurityRoleId };
      return (await staff.post('Account/CreateUser', { ...account, ...parts })).Type;
    };
    expect(await create({ Email: 'stranger@example.org' })).toBe('error');
    expect(await create({})).toBe('error');
    expect(await create({ MemberId: 0 })).toBe('error');
    expect(await create({ Password: '', GeneratePasswordFlag: true })).toBe('success');
    expect(sentMessages(service.store, { to: Email })).toHaveLength(1);
  });

  test("signs in as nobody by another's new password or address", async () => {
    const staff = await staffWith({ account: ['read', 'add', 'edit'] });
    const { ResultData } = await staff.get(`Account/EditUser?id=${userOf('member').Id}`);
    for (const change of [{ Password: 'Taken-2026' }, { Email: 'stranger@example.org', GeneratePasswordFlag: true }])
      expect((await staff.post('Account/UpdateUser', { ...ResultData.UserDto, ...change })).Type).toBe('error');
  });
});

/** The parts of a person that a search with all criteria in turn looks at. */
function partsSearched(call: Call, fieldId: number): Set<string> {
  const seen = new Set<string>();
  const person = new Proxy(giver(), { get: (one, part: keyof Person) => (seen.add(part), one[part]) });
  for (let turn = 0; turn < 6; turn++) {
    const criteria = sample(memberFilter, { idFor: () => fieldId, turn, turns: 1, text: 'a' }) as MemberFilter;
    for (const [name, value] of Object.entries({ ...criteria, SearchText: 'q@x', MissingDataList: ['Mobile'] })) {
      // These say more together.
      const more = name.startsWith('Groups') ? { GroupSearchType: 1 } : {};
      filtered(call, [person], { IsAdvancedSearch: true, ...more, [name]: value });
    }
  }
  return seen;
}

test('no criterion of a search looks at what the role may not read', async () => {
  const { Id } = service.store.all(customFields)[0];
  service.store.save(customFields, { ...service.store.get(customFields, Id)!, ControlType: ControlType.TextField });
  const [free, all] = [
    ['Id', 'Name', 'ChurchServiceIds', 'HomeChurchId', 'CreatedOn', 'LastModifiedOn'],
    partsSearched(callOf('admin'), Id),
  ];
  for (const part of ['Birthdate', 'Mobile', 'Address', 'PhotoPath', 'SSN', 'Email', 'CustomFieldText', 'GroupIds'])
    expect(all).toContain(part);
  await staffWith({ followUp: ['add'], forms: ['read'] });
  expect([...partsSearched(callOf('leader'), Id)].filter((part) => !free.includes(part))).toEqual([]);
});

test('nor at attendance, bookings, accounts, confessions and follow-ups that it may not see', async () => {
  const found = async (criterion: object) =>
    filtered(callOf('leader'), [giver()], { IsAdvancedSearch: true, ...criterion }).length;
  const criteria = [
    { DidntAttendSince: 1 },
    { DidntBookSince: 1 },
    { UsersSearchType: UsersSearchType.NotUser },
    { ConfessionMoreThan: 1 },
    { DidntFollowedUpSince: 1 },
  ];
  const seen = { members: ['read', 'advancedSearch'] };
  const rights = { scheduleDates: ['read', 'viewAttendance', 'registration'], account: ['read'] };
  await staffWith({ ...seen, ...rights, confessions: ['read'], followUp: ['readMine'] });
  expect(await Promise.all(criteria.map(found))).toEqual([1, 1, 1, 1, 1]);
  await staffWith(seen);
  expect(await Promise.all(criteria.map(found))).toEqual([0, 0, 0, 0, 0]);
});

test("nobody names somebody for an election's committee to be told their number", async () => {
  const admin = personOf('admin');
  service.store.save(people, { ...admin, Mobile: '9995550199' });
  const member = await TestClient.signedIn(service, 'member');
  const { Id, ElectionId } = service.store.all(electionChurches).at(-1)!;
  const numbersAfter = async (staff: TestClient) => {
    const { Model } = (await staff.get(`Core/Election/GetElectionSettings?id=${ElectionId}`)).ResultData;
    const [church] = Model.ChurchAdmins;
    const sent = { ...Model, ChurchAdmins: [{ ...church, Members: [{ Key: admin.Id, Value: '' }] }] };
    expect((await staff.post('Core/Election/SaveElection', sent)).Type).toBe('success');
    const { ResultData } = await member.get(`Member/Election/GetElectionCommittees?electionChurchId=${Id}`);
    return ResultData.map(({ Mobile }: { Mobile: string }) => Mobile);
  };
  service.store.save(electionChurches, { ...service.store.get(electionChurches, Id)!, AdminIds: [] });
  expect(await numbersAfter(await staffWith({ Election: ['read', 'edit'] }))).toEqual(['']);
  expect(await numbersAfter(await TestClient.signedIn(service, 'admin'))).toEqual(['9995550199']);
});

test("a form limited to criteria tells staff nothing of people whom they don't read, not even the name", async () => {
  const staff = await staffWith({ forms: ['read'] });
  const { Id, Birthdate } = giver();
  const form = service.store.all(forms).find(({ ChurchServiceId }) => ChurchServiceId === heldBy('leader').ChurchServiceId)!;
  const AdvancedSearchFilter = { BirthdateFrom: Birthdate, BirthdateTo: Birthdate };
  const limits = { IsShared: true, ExpireDate: null, LimitFormToOnlyMembers: true, RestrictFormToMemberCriteria: true };
  service.store.save(forms, { ...form, ...limits, AdvancedSearchFilter });
  const ask = async () => (await staff.get(`Core/Form/GetFormData?scrambledId=${form.ScrambledId}&memberId=${Id}`)).ResultData;
  const known = await ask();
  service.store.save(people, { ...giver(), Birthdate: '1901-01-01' });
  expect([known.CurrentMemberName, await ask()]).toEqual(['', known]);
});

test('a new password from the office ends the streams and pushes of old devices, seals the votes and is told by mail', async () => {
  const { store } = service;
  const { Id: UserId, MemberId, UserName } = userOf('member');
  const ballot = store.add(ballots, { ElectionId: 1, ElectionChurchId: 1, MemberId, UserId, ChosenIds: [2] });
  const [old, admin] = [await TestClient.signedIn(service, 'member'), await TestClient.signedIn(service, 'admin')];
  await old.post('Core/Notification/SubscribeToDefaultTopics', { Token: 'old phone' });
  const next = await old.listen<{ notification: { title: string } }>('Core/Notification/Messages?Token=old phone');
  const push = (Title: string) => pushTo(store, userOf('member'), { Title, Text: '', Url: '', IsSystem: false });
  push('before');
  expect((await next()).notification.title).toBe('before');

  const { ResultData } = await admin.get(`Account/EditUser?id=${UserId}`);
  expect((await admin.post('Account/UpdateUser', { ...ResultData.UserDto, Password: 'Office-2026' })).Type).toBe('success');
  push('after');
  expect(store.all(pushDevices).filter((one) => one.UserId === UserId)).toEqual([]);
  expect(store.get(ballots, ballot.Id)).toMatchObject({ UserId: null, ChosenIds: [2] });
  expect(sentMessages(store, { to: UserName, channel: 'mail' })[0].Subject).toBe('Your password was changed');
  const hearsNothing = expect(next()).rejects.toThrow();
  await admin.get('Account/GetUserStateVm');
  await service.stop();
  await hearsNothing;
  service = await startForTest();
});

test("a member's photo goes with the account, but not one that somebody else shows", async () => {
  const { store } = service;
  const file = { name: 'photo.png', type: 'image/png', bytes: new Uint8Array([1]) };
  const [own, shared] = ['/api/files/own.png', '/api/files/shared.png'];
  for (const path of [own, shared]) store.addFile(path, file);
  const Value = { AttachmentId: 1, FileName: '', Path: shared, Size: 1 };
  const CustomFieldAttachments = [{ ChurchServiceMemberFieldId: 1, FieldKey: 1, Value }];
  store.save(people, { ...personOf('member'), PhotoPath: own, CustomFieldAttachments });
  store.save(people, { ...giver(), PhotoPath: shared });
  const member = await TestClient.signedIn(service, 'member');
  expect((await member.post('Member/Accounts/DeleteMyProfile', { Password: DEMO_PASSWORD })).Type).toBe('success');
  const statuses = await Promise.all([own, shared].map(async (path) => (await fetch(service.url + path)).status));
  expect(statuses).toEqual([404, 200]);
});

test('a text leaves unfilled what its writer may not read', async () => {
  await staffWith({ members: ['read', 'letter'] }, [MemberFieldKey.Name]);
  const text = `${FormFields.email} [MOBILE]`;
  expect(placeholderFiller(callOf('leader'), 'text')(text, giver())).toBe(text);
  expect(placeholderFiller(callOf('admin'), 'text')(text, giver())).toBe(`${giver().Email} 9995550199`);
});

test.each([
  ['who belongs to the church', (client: TestClient) => client.post('Member/Accounts/RegisterExistingMember', '"a@example.org"')],
  ['who has an account', (client: TestClient) => client.get('Account/RegisterationEmailAvailable?email=a@example.org')],
  ['whose a national id is', (client: TestClient) => client.get('Member/Accounts/IsSsnUsedInSameService?ssn=29001011234567')],
  [
    "whose a national id is, in one's own profile",
    (client: TestClient) => client.post('Member/Profile/Update', { Id: personOf('member').Id, SSN: '29001011234567' }),
  ],
  [
    "whose a number is, outside a leader's groups",
    (client: TestClient) => client.get('Core/Member/ListMembersByMobile?mobileNumber=1'),
    'leader',
  ],
] as [string, (client: TestClient) => Promise<JsonActionResult>, DemoUser?][])(
  'trying out %s gets slow',
  async (_, ask, who = 'member') => {
    const client = await TestClient.signedIn(service, who);
    const answers = await Promise.all(Array.from({ length: 70 }, () => ask(client)));
    expect(answers.filter(({ Type }) => Type === 'modelStateError').length).toBeGreaterThan(5);
  },
);

test.each([
  ['Account/Register', { MeetingName: 'New', FirstName: 'A', SecondName: 'B', LoginUserPassword: '' }],
  ['Member/Accounts/RegisterNewMember', { FirstName: '', SecondName: '', Mobile: '', Gender: 1 }],
])('%s tells nobody by an unfinished form who has an account', async (address, form) => {
  const answerTo = (LoginUserEmail: string) => TestClient.visitor(service).post(address, { ...form, LoginUserEmail });
  const [known, unknown] = [await answerTo('member@demo.church'), await answerTo('nobody@example.org')];
  expect(known).toEqual(unknown);
  expect(known.Type).toBe('modelStateError');
});

test("a request with somebody's number names its owner only to those who read numbers", async () => {
  const { Id: _, ...known } = giver();
  const Name = { FirstName: 'Two', SecondName: 'Namesakes', ThirdName: '', FourthName: '' };
  const unknown = { FamilyId: null, Email: '', Birthdate: null };
  const add = (parts: Partial<Person>) => service.store.add(people, { ...known, ...unknown, Name, ...parts }).Id;
  const [first, second] = [add({ Mobile: '1' }), add({})];
  const asking = add({ IsPendingApproval: true });
  const suggested = async (client: TestClient) => {
    const { ResultData } = await client.post('Core/MemberAccessSettings/ListMemberAccessPendingApprovals', {});
    const rows: { Id: number; SuggestedMemberId: number }[] = ResultData.PendingApprovalRequests.Data;
    return rows.find((row) => row.Id === asking)!.SuggestedMemberId;
  };
  expect(await suggested(await TestClient.signedIn(service, 'admin'))).toBe(second);
  expect(await suggested(await staffWith({ memberAccess: ['read', 'link'] }))).toBe(first);
});

test('nobody copies people to a ministry to read more of them there', async () => {
  const { store } = service;
  const youth = store.find(churchServices, ({ Name }) => Name === 'Youth Ministry')!;
  const staff = await staffWith({ members: ['read', 'delete'] }, [MemberFieldKey.Name]);
  const there = { ...heldBy('leader'), ChurchServiceId: youth.Id, RoleId: addRole({ members: ['read', 'add'] }) };
  store.add(roleAssignments, there);
  const ExtraInfo = JSON.stringify({ data: { churchServiceId: youth.Id, churchServiceGroupId: 0 } });
  for (const OperationType of [BulkOperationType.Copy, BulkOperationType.Move]) {
    const sent = { OperationType, ExtraInfo, SelectedOrExcludedIds: [giver().Id] };
    expect((await staff.post('Core/Member/ListMembers', sent)).Type).toBe('error');
  }
});
