import { FamilyRole, MemberFieldKey, RoleType, SocialStatus } from '@app/core/enums/enums';
import { roleAssignments, roles, users } from '../account/records';
import { churchServices } from '../admin/records';
import { RunningService } from '../start';
import { startForTest, TestClient } from '../testing/client';
import { relativesOf } from './family';
import { customFields } from './member-fields';
import { valueOf } from './own-fields';
import { groups, people, Person } from './records';
import { revisions } from './revisions';

let service: RunningService;
let admin: TestClient;
beforeEach(async () => {
  service = await startForTest();
  admin = await TestClient.signedIn(service, 'admin');
});
afterEach(() => service.stop());

const stored = (id: number) => service.store.get(people, id)!;
const personOf = (name: string) => service.store.find(users, (user) => user.UserName === `${name}@demo.church`)!.MemberId;
const withFamily = () => service.store.all(people).filter((person) => family(person).length > 2);
const family = (person: Readonly<Person>) => relativesOf(service, person.FamilyId);

test('what comes from the form goes back unchanged', async () => {
  const person = stored(personOf('member'));
  // Each text that is empty gets one: the form would send an empty text for a field that doesn't reach it.
  const filled = Object.entries(person).flatMap(([field, value]) => (value === '' ? [[field, '12345678901234']] : []));
  const texts = Object.fromEntries(filled) as Partial<Person>;
  service.store.save(people, { ...person, ...texts });
  const shown = await admin.get(`Core/Member/MemberDashboard?id=${person.Id}`);
  expect(shown.ResultData.Model).toMatchObject(texts);
  const { ResultData } = await admin.get(`Core/Member/Edit?id=${person.Id}`);
  expect(ResultData.Model).toMatchObject(texts);
  const before = stored(person.Id);
  expect((await admin.post('Core/Member/Update', ResultData.Model)).Type).toBe('success');
  const { LastModifiedOn: _, LastModifiedById: __, ...after } = stored(before.Id);
  expect(before).toMatchObject(after);
});

test('a save keeps what the sender does not see', async () => {
  const allergies = service.store.find(customFields, (field) => field.Alias === 'Allergies')!;
  const account = service.store.find(churchServices, (one) => one.Name === 'Grace Church')!;
  const id = personOf('member');
  service.store.save(people, {
    ...stored(id),
    CustomFieldText: [{ ChurchServiceMemberFieldId: allergies.Id, FieldKey: allergies.Id, Value: 'Nuts' }],
    Facebook: 'member.page',
  });
  service.store.save(customFields, { ...allergies, IsShown: false });
  service.store.save(churchServices, { ...account, HiddenMemberFields: ['Facebook'] });

  const { Model } = (await admin.get(`Core/Member/Edit?id=${id}`)).ResultData;
  expect([Model.Facebook, Model.CustomFieldText]).toEqual(['', []]);
  await admin.post('Core/Member/Update', { ...Model, Mobile: '571 555 0199' });
  expect(stored(id)).toMatchObject({ Mobile: '571 555 0199', Facebook: 'member.page' });
  expect(valueOf(stored(id), allergies.Id)).toBe('Nuts');
});

test('a person is stored with a new spouse and a child from another family', async () => {
  const child = family(withFamily()[0]).find((person) => person.FamilyRole === FamilyRole.Child)!;
  const left = child.FamilyId!;
  const { ResultData } = await admin.post('Core/Member/Create', {
    Name: { FirstName: 'Noah', SecondName: 'Stone' },
    SocialStatus: SocialStatus.Married,
    FamilyMembers: [
      { IsCurrentMember: true, FamilyRole: FamilyRole.Primary },
      { FamilyRole: FamilyRole.Spouse, MemberData: { Name: { FirstName: 'Ruth', SecondName: 'Stone' } } },
      { FamilyRole: FamilyRole.Child, MemberId: child.Id, MemberData: null },
    ],
  });
  const members = family(stored(ResultData.Key));
  expect(members.map((person) => person.Name.FirstName)).toEqual(['Noah', 'Ruth', child.Name.FirstName]);
  expect(stored(child.Id).RelatedFamilyIds).toEqual([left]);
  expect(service.store.all(people).some((person) => person.FamilyId === left)).toBe(true);
});

test('a relative gets only those parts of a new address that the sender may change', async () => {
  const { Id } = service.store.find(users, (user) => user.UserName === 'leader@demo.church')!;
  const held = service.store.find(roleAssignments, ({ UserId }) => UserId === Id)!;
  const role = service.store.find(roles, ({ Name }) => Name === 'Administrator')!;
  const open = { Permissions: ['read', 'edit'], IsMandatory: false, IsInDirectory: false };
  const Fields = Object.fromEntries([MemberFieldKey.FamilyMember, MemberFieldKey.AddressLine].map((key) => [key, open]));
  const clerk = service.store.add(roles, { ...role, Name: 'Clerk', EnableCustomFieldsSecurity: true, Fields });
  service.store.save(roleAssignments, { ...held, RoleId: clerk.Id });

  const [person, relative] = family(withFamily()[0]);
  service.store.save(people, { ...relative, Address: { ...relative.Address, ZipCode: '22031' } });
  const leader = await TestClient.signedIn(service, 'leader');
  const { Model } = (await leader.get(`Core/Member/Edit?id=${person.Id}`)).ResultData;
  Object.assign(Model.Address.Model, { AddressLine: '9 New Street', ZipCode: '99999' });
  Model.Address.ApplyOnAllFamilyMembers = true;
  expect((await leader.post('Core/Member/Update', Model)).Type).toBe('success');
  expect(stored(relative.Id).Address).toMatchObject({ AddressLine: '9 New Street', ZipCode: '22031' });
});

test('who is taken out of a family of two leaves no family, and each stays related to the other', async () => {
  const first = await admin.post('Core/Member/Create', {
    Name: { FirstName: 'Noah', SecondName: 'Stone' },
    FamilyMembers: [
      { IsCurrentMember: true, FamilyRole: FamilyRole.Primary },
      { FamilyRole: FamilyRole.Sibling, MemberData: { Name: { FirstName: 'Ruth', SecondName: 'Stone' } } },
    ],
  });
  const [noah, ruth] = family(stored(first.ResultData.Key));
  const countFamilies = async () => (await admin.get('Core/Report/ListMembersCount')).ResultData.Data[0].Families;
  const families = await countFamilies();
  const { Model } = (await admin.get(`Core/Member/Edit?id=${noah.Id}`)).ResultData;
  await admin.post('Core/Member/Update', { ...Model, FamilyMembers: Model.FamilyMembers.slice(0, 1) });
  for (const [one, other] of [
    [noah, ruth],
    [ruth, noah],
  ]) {
    const shown = (await admin.get(`Core/Member/Edit?id=${one.Id}`)).ResultData.Model;
    expect(shown).toMatchObject({ FamilyMembers: [], RelatedFamilyMembers: [{ MemberId: other.Id }] });
    expect(stored(one.Id).FamilyRole).toBe(FamilyRole.NotInFamily);
  }
  expect(await countFamilies()).toBe(families - 1);
});

test.each([
  ['no last name', { Name: { FirstName: 'Noah', SecondName: ' ' } }],
  ['a national id that is too short', { SSN: '123' }],
  ['a national id of somebody else', { SSN: 'taken' }],
  ['an address that is no e-mail address', { Email: 'noah' }],
  ['a birthday to come', { Birthdate: '2999-01-01' }],
])('a person with %s is refused with a text beside the form', async (_, fault) => {
  const { SSN } = service.store.find(people, (person) => person.SSN !== '')!;
  const sent = { Name: { FirstName: 'Noah', SecondName: 'Stone' }, ...fault };
  if ('SSN' in sent && sent.SSN === 'taken') sent.SSN = SSN;
  const answer = await admin.post('Core/Member/Create', sent);
  expect(answer).toMatchObject({ Type: 'modelStateError', ResultData: [expect.any(String)] });
});

test('a group leader finds whom they have added, also where the church hides the groups', async () => {
  const account = service.store.find(churchServices, (one) => one.Name === 'Grace Church')!;
  service.store.save(churchServices, { ...account, HiddenMemberFields: ['GroupName'] });
  const leader = await TestClient.signedIn(service, 'leader');
  const [{ Key: group }] = (await leader.get('Core/Member/New')).ResultData.MemberGroups;
  const added = { Name: { FirstName: 'Noah', SecondName: 'Stone' }, SelectedGroupsIds: [group] };
  const { Key } = (await leader.post('Core/Member/Create', added)).ResultData;
  expect((await leader.get(`Core/Member/Edit?id=${Key}`)).ResultData.Model.Id).toBe(Key);
});

test('members change their own record, but neither their groups nor somebody else', async () => {
  const member = await TestClient.signedIn(service, 'member');
  const own = personOf('member');
  const { GroupIds } = stored(own);
  const { Model } = (await member.get(`Member/Profile/Edit?id=${own}`)).ResultData;
  await member.post('Member/Profile/Update', {
    ...Model,
    Mobile: '571 555 0111',
    SelectedGroupsIds: service.store.all(groups).map((group) => group.Id),
    IsArchived: true,
  });
  expect(stored(own)).toMatchObject({ Mobile: '571 555 0111', GroupIds, IsArchived: false });

  const relatives = family(stored(own)).map((person) => person.Id);
  const stranger = service.store.find(people, (person) => person.Id !== own && !relatives.includes(person.Id))!;
  expect((await member.get(`Member/Profile/Edit?id=${stranger.Id}`)).ResultData.Model.Id).toBe(0);
  const refused = await member.post('Member/Profile/Update', { ...Model, Id: stranger.Id });
  expect(refused.Type).toBe('error');
  expect(stored(stranger.Id)).toEqual(stranger);
});

test('a member whose address only the office changes can ask for no messages there, and take that back', async () => {
  const own = personOf('member');
  const role = service.store.find(roles, ({ RoleType: type }) => type === RoleType.MemberAccessRole)!;
  const member = await TestClient.signedIn(service, 'member');
  const saveWith = async (Permissions: string[], changes: Partial<Person>) => {
    const rule = { Permissions, IsMandatory: false, IsInDirectory: false };
    service.store.save(roles, { ...role, Fields: { [MemberFieldKey.Email]: rule, [MemberFieldKey.Mobile]: rule } });
    const { Model } = (await member.get(`Member/Profile/Edit?id=${own}`)).ResultData;
    expect((await member.post('Member/Profile/Update', { ...Model, ...changes })).Type).toBe('success');
    return stored(own);
  };
  const { Email, Mobile } = stored(own);
  const wish = { Email, Mobile, UnsubscribeEmails: true, UnsubscribeSms: true };
  expect(await saveWith(['read'], { ...wish, Email: 'new@example.org', Mobile: '571 555 0111' })).toMatchObject(wish);
  // Here the form doesn't know of the wish.
  expect(await saveWith([], {})).toMatchObject(wish);
  expect(await saveWith(['read'], { UnsubscribeSms: false })).toMatchObject({ ...wish, UnsubscribeSms: false });
});

test("only what their form asks for is missing in a member's profile, so whoever marries or moves can save it", async () => {
  const own = personOf('member');
  const fieldOf = (alias: string) => service.store.find(customFields, ({ Alias }) => Alias === alias)!;
  const [way, pickUp] = [fieldOf('Way to Church'), fieldOf('Pick-up Place')];
  const mandatory = { Permissions: ['read', 'edit'], IsMandatory: true, IsInDirectory: false };
  const Fields = Object.fromEntries(
    [pickUp.Id, MemberFieldKey.EngagementDate, MemberFieldKey.Deacon, MemberFieldKey.Address].map((id) => [id, mandatory]),
  );
  const role = service.store.find(roles, ({ RoleType: type }) => type === RoleType.MemberAccessRole)!;
  // Asked only of those who register, so no profile has a field for it.
  const ofRegistration = { ...mandatory, Permissions: ['read', 'add'] };
  service.store.save(roles, { ...role, Fields: { ...Fields, [MemberFieldKey.MarriageDate]: ofRegistration } });
  const member = await TestClient.signedIn(service, 'member');
  const isMissing = async (changes: object) => {
    const { Model } = (await member.get(`Member/Profile/Edit?id=${own}`)).ResultData;
    const { Type, Message } = await member.post('Member/Profile/Update', { ...Model, ...changes });
    expect(Type, Message).toBe('success');
    return (await member.get('Member/Profile/HaveMissingData')).ResultData.IsMissingData;
  };
  const comes = (option: number) => ({
    CustomFieldList: [{ ChurchServiceMemberFieldId: way.Id, FieldKey: way.Id, Value: [option] }],
  });
  const { SpiritualInfo } = stored(own);
  const engaged = { SocialStatus: SocialStatus.Engaged, EngagementDate: '2026-01-10' };
  expect(await isMissing({ ...comes(1), ...engaged })).toBe(true);
  expect(await isMissing({ SpiritualInfo: { ...SpiritualInfo, IsDeacon: false } })).toBe(false);
  expect(await isMissing({ SocialStatus: SocialStatus.Married, EngagementDate: null })).toBe(false);
  const moved = {
    ...stored(own).Address,
    AddressLine: 'Old Mill Farm',
    Latitude: null,
    Longitude: null,
    GeoFormattedAddress: '',
  };
  expect(await isMissing({ Address: { Model: moved } })).toBe(false);
  expect(await isMissing(comes(2))).toBe(true);
});

test.each([
  ['member', 'Member/Profile'],
  ['leader', 'Core/Member'],
] as const)('a %s makes no stranger a relative, whose record would then be open to them', async (who, controller) => {
  const client = await TestClient.signedIn(service, who);
  const id = who === 'member' ? personOf(who) : ((await client.get('Core/Member/ListLightMembers?text=&mId=0')) as any)[0].Key;
  const stranger = service.store.find(people, (person) => !person.FamilyId && person.GroupIds.length === 0 && person.Id !== id)!;
  const { Model } = (await client.get(`${controller}/Edit?id=${id}`)).ResultData;
  const FamilyMembers = [...Model.FamilyMembers, { FamilyRole: FamilyRole.Child, MemberId: stranger.Id }];
  expect((await client.post(`${controller}/Update`, Model)).Type).toBe('success');
  expect((await client.post(`${controller}/Update`, { ...Model, FamilyMembers })).Type).toBe('error');
  expect(stored(stranger.Id)).toEqual(stranger);
});

test('who is taken off the related families stays off', async () => {
  const [person] = family(withFamily()[0]);
  const other = withFamily().find(({ FamilyId }) => FamilyId !== person.FamilyId)!;
  service.store.save(people, { ...person, RelatedFamilyIds: [other.FamilyId!] });
  const shown = async () => (await admin.get(`Core/Member/Edit?id=${person.Id}`)).ResultData.Model;
  const model = await shown();
  const RelatedFamilyMembers = model.RelatedFamilyMembers.slice(1);
  await admin.post('Core/Member/Update', { ...model, RelatedFamilyMembers });
  expect((await shown()).RelatedFamilyMembers).toEqual(RelatedFamilyMembers);
});

test('the family gets the home phone in one revision, which a leader of other people cannot read', async () => {
  const relatives = family(withFamily()[0]);
  for (const person of relatives) service.store.save(people, { ...person, GroupIds: [] });
  const { Model } = (await admin.get(`Core/Member/Edit?id=${relatives[0].Id}`)).ResultData;
  await admin.post('Core/Member/Update', { ...Model, Telephone: '703 555 0100', ApplyPhoneToAllFamily: true });
  const revisionId = service.store.all(revisions).at(-1)!.Id;
  const touched = async (client: TestClient) =>
    (await client.get(`Core/AuditLogs/MembersRevision?RevisionId=${revisionId}&Page=1&PageSize=20`)).ResultData.Data;
  expect(await touched(admin)).toMatchObject(relatives.map(({ Id }) => ({ MemberId: Id, HasMemberRevision: true })));
  expect(await touched(await TestClient.signedIn(service, 'leader'))).toEqual([]);
});

test.each([
  ['another field', { Mobile: '571 555 0133' }, {}],
  ['an emptied phone', { Telephone: '', ApplyPhoneToAllFamily: true }, {}],
  ['a phone that is for them all', { ApplyPhoneToAllFamily: true }, { Telephone: '703 555 0150' }],
])('of %s the family gets no more than was wished', async (_, change, ofRelatives) => {
  const [person, ...relatives] = family(withFamily()[0]);
  relatives.forEach(({ Id }, index) => {
    const Address = { ...stored(Id).Address, AddressLine: `${index} Own Street` };
    service.store.save(people, { ...stored(Id), Telephone: `703 555 010${index}`, Address });
  });
  service.store.save(people, { ...person, Telephone: '703 555 0150' });
  const before = relatives.map(({ Id }) => stored(Id));
  const { Model } = (await admin.get(`Core/Member/Edit?id=${person.Id}`)).ResultData;
  expect((await admin.post('Core/Member/Update', { ...Model, ...change })).Type).toBe('success');
  for (const relative of before) expect(stored(relative.Id)).toMatchObject({ ...relative, ...ofRelatives });
});

test('the form of a contact, which shows no family, changes nothing of the relatives', async () => {
  const [contact, relative] = family(withFamily()[0]);
  service.store.save(people, { ...contact, IsContact: true });
  const { Model } = (await admin.get(`Core/Contact/Edit?id=${contact.Id}`)).ResultData;
  Model.Address.Model.AddressLine = '9 Mill Lane';
  expect((await admin.post('Core/Contact/Update', Model)).Type).toBe('success');
  expect(stored(relative.Id)).toEqual(relative);
});
