import { BulkOperationType, FamilyRole } from '@app/core/enums/enums';
import { users } from '../account/records';
import { churchServices } from '../admin/records';
import { forms, submissionsOf } from '../forms/records';
import { sentMessages } from '../framework/outbox';
import { families, people } from '../people/records';
import { RunningService } from '../start';
import { startForTest, TestClient } from '../testing/client';
import { accessSettingsOf, saveAccessSettings } from './church-info';

let service: RunningService;
let visitor: TestClient;
beforeEach(async () => {
  service = await startForTest();
  visitor = TestClient.visitor(service);
  const church = service.store.find(churchServices, (one) => one.Name === 'Grace Church')!;
  service.store.save(churchServices, {
    ...church,
    Registration: { IsCustom: false, IsNewAllowed: true, IsExistingAllowed: true },
  });
});
afterEach(() => service.stop());

const withoutAccount = () => {
  const taken = service.store.all(users).map((user) => user.MemberId);
  return service.store.find(people, (person) => person.Email !== '' && !taken.includes(person.Id))!;
};

test('an address decides whether somebody gets an account, is asked for a name, or has one already', async () => {
  const person = withoutAccount();
  const status = async (email: string) =>
    (await visitor.post('Member/Accounts/RegisterExistingMember', email)).ResultData.RegistrationStatus;
  expect(await status(person.Email.toUpperCase())).toBe(2);
  expect(service.store.find(users, (user) => user.MemberId === person.Id)).toBeDefined();
  expect(await status(person.Email)).toBe(6);
  expect(await status('new@example.org')).toBe(5);
  expect(await status('not an address')).toBe(4);
});

test('a new account is opened with the link of the message, which carries no password, also where profiles have no address', async () => {
  const church = service.store.find(churchServices, (one) => one.Name === 'Grace Church')!;
  service.store.save(churchServices, { ...church, HiddenMemberFields: ['Email'] });
  const answer = await visitor.post('Member/Accounts/RegisterNewMember', {
    LoginUserEmail: 'new@example.org',
    FirstName: 'Noah',
    SecondName: 'Stone',
    Gender: 1,
  });
  expect(answer.Type).toBe('success');
  const [mail] = sentMessages(service.store, { channel: 'mail' });
  expect(mail.To).toBe('new@example.org');
  const link = new URL(mail.Link!).searchParams;
  const password = {
    NewPassword: 'Stone-2026',
    ConfirmNewPassword: 'Stone-2026',
    UserId: link.get('uid'),
    PasswordResetToken: link.get('t'),
  };
  await visitor.post('Account/ResetPassword', password);
  const login = await visitor.post('Account/Login', { UserName: 'new@example.org', Password: 'Stone-2026' });
  expect(login.Type).toBe('success');
});

test("a family's one address gets a parent in, not the child, and each mail there says whose account it is", async () => {
  const admin = await TestClient.signedIn(service, 'admin');
  const known = { ...withoutAccount(), Email: 'home@example.org', UnconfirmedEmail: '' };
  const FamilyId = service.store.add(families, { AccountId: known.AccountId }).Id;
  const [ben, , ann] = Object.entries({ Ben: FamilyRole.Child, Tom: FamilyRole.Primary, Ann: FamilyRole.Spouse }).map(
    ([FirstName, role]) =>
      service.store.add(people, { ...known, Name: { ...known.Name, FirstName }, FamilyId, FamilyRole: role }),
  );
  const mailsNaming = (name: string) => sentMessages(service.store, { to: 'home@example.org', text: `(${name} ` }).length;
  await visitor.post('Member/Accounts/RegisterExistingMember', 'home@example.org');
  expect(['Tom', 'Ann', 'Ben'].map(mailsNaming)).toEqual([1, 0, 0]);
  await admin.post('Account/BulkInviteUsers', { InvitedMembersIds: [ann.Id, ben.Id], IsMemberAccessRole: true });
  expect(['Tom', 'Ann', 'Ben'].map(mailsNaming)).toEqual([1, 1, 1]);

  // Whether they have followed their links or not. Ann's own user name was never told to anybody but this mailbox, and the site
  // that all churches share doesn't know hers.
  const elsewhere = TestClient.visitor({ ...service, url: service.url.replace('127.0.0.1', 'localhost') });
  await elsewhere.post('Account/ForgetPassword', { Username: 'home@example.org' });
  expect(['Tom', 'Ann', 'Ben'].map(mailsNaming)).toEqual([2, 2, 2]);
});

test("an address that stands with a child alone may be a parent's, so the mail says whose account it opens", async () => {
  const child = { ...withoutAccount(), FamilyRole: FamilyRole.Child };
  service.store.save(people, child);
  await visitor.post('Member/Accounts/RegisterExistingMember', child.Email);
  expect(sentMessages(service.store, { to: child.Email })[0].Text).toContain(`(${child.Name.FirstName} `);
});

test('a mail for a new password names whom the office has invited, also where a group leader has typed the address', async () => {
  const child = { ...withoutAccount(), FamilyRole: FamilyRole.Child };
  service.store.save(people, { ...child, UnconfirmedEmail: child.Email });
  const admin = await TestClient.signedIn(service, 'admin');
  await admin.post('Account/BulkInviteUsers', { InvitedMembersIds: [child.Id], IsMemberAccessRole: true });
  await visitor.post('Account/ForgetPassword', { Username: child.Email });
  expect(sentMessages(service.store, { to: child.Email, text: `(${child.Name.FirstName} ` })).toHaveLength(2);
});

test.each([
  ['as a member whom nobody looks at', 'Member/Accounts/RegisterNewMember', { Gender: 1 }],
  ['as the owner of a new church', 'Account/Register', { MeetingName: 'New Church', LoginUserPassword: 'Stone-2026' }],
])('a stranger who signs somebody else up %s writes them nothing in the name of the church', async (_, path, form) => {
  const { Email: LoginUserEmail, HomeChurchId } = withoutAccount();
  const settings = accessSettingsOf(service.store, HomeChurchId);
  saveAccessSettings(service.store, HomeChurchId, { ...settings, EnableAutoApproval: true });
  const names = { FirstName: 'Your account is blocked.', SecondName: 'Call 0900 555' };
  expect((await visitor.post(path, { LoginUserEmail, ...names, ...form })).Type).toBe('success');
  await visitor.post('Account/ForgetPassword', { Username: LoginUserEmail });
  expect(sentMessages(service.store, { to: LoginUserEmail })).toHaveLength(2);
  expect(sentMessages(service.store, { to: LoginUserEmail, text: 'blocked' })).toEqual([]);
});

test('an account with a national id never takes over the account of staff', async () => {
  const admin = await TestClient.signedIn(service, 'admin');
  const invite = (id: number) =>
    admin.post('Core/Member/CreateUpdateAccountUsingSsn', { MemberId: id, Password: 'Stone-2026', SendCredentials: false });
  const leader = service.store.find(users, (user) => user.UserName === 'leader@demo.church')!;
  service.store.save(people, { ...service.store.get(people, leader.MemberId)!, SSN: '29001018800001' });
  expect((await invite(leader.MemberId)).Type).toBe('error');

  const person = { ...withoutAccount(), SSN: '29001018800002' };
  service.store.save(people, person);
  expect((await invite(person.Id)).Type).toBe('success');
  expect((await visitor.post('Account/Login', { UserName: person.SSN, Password: 'Stone-2026' })).Type).toBe('success');

  await visitor.post('Account/ForgetPassword', { Username: person.SSN });
  const FamilyId = service.store.add(families, { AccountId: person.AccountId }).Id;
  for (const id of [person.Id, leader.MemberId]) service.store.save(people, { ...service.store.get(people, id)!, FamilyId });
  service.store.save(users, { ...leader, UserName: person.Email, Email: person.Email });
  await visitor.post('Account/ForgetPassword', { Username: person.Email });
  expect(sentMessages(service.store, { to: person.Email })).toHaveLength(2);
  expect(sentMessages(service.store, { to: person.Email, text: person.SSN })).toEqual([]);
});

test('an address that a leader wrote into a record opens no account, until staff who open accounts enter it', async () => {
  const [admin, leader] = [await TestClient.signedIn(service, 'admin'), await TestClient.signedIn(service, 'leader')];
  const led = (await leader.post('Core/Member/ListMembers', {})) as unknown as { Data: { Id: number }[] };
  const taken = service.store.all(users).map((user) => user.MemberId);
  const person = led.Data.map(({ Id }) => service.store.get(people, Id)!).find(({ Id, Email }) => Email && !taken.includes(Id))!;
  const write = async (by: TestClient, Email: string) => {
    const { Model } = (await by.get(`Core/Member/Edit?id=${person.Id}`)).ResultData;
    expect((await by.post('Core/Member/Update', { ...Model, Email })).Type).toBe('success');
  };
  const register = async (email: string) => {
    await visitor.post('Member/Accounts/RegisterExistingMember', email);
    return service.store.find(users, (user) => user.MemberId === person.Id)?.Email;
  };
  await write(leader, 'mine@example.org');
  expect(await register('mine@example.org')).toBeUndefined();
  expect(sentMessages(service.store, { to: person.Email })[0].Subject).toBe('Your email address was changed');
  await write(admin, 'theirs@example.org');
  expect(await register('theirs@example.org')).toBe('theirs@example.org');
});

describe('an address that a stranger gave opens no account of somebody who was there before,', () => {
  const STRANGER = 'stranger@example.org';
  const card = () => service.store.find(forms, ({ Name }) => Name === 'Visitor Card')!;
  const account = (MemberId: number) => service.store.find(users, (user) => user.MemberId === MemberId);
  const register = () => visitor.post('Member/Accounts/RegisterExistingMember', STRANGER);
  const named = (FirstName: string) => service.store.all(people).filter(({ Name }) => Name.FirstName === FirstName);
  let admin: TestClient;
  beforeEach(async () => void (admin = await TestClient.signedIn(service, 'admin')));

  const fillCard = async (firstName: string, lastName: string) => {
    const FormUserFieldText = [
      { FormFieldId: 2, Value: JSON.stringify({ firstName, lastName }) },
      { FormFieldId: 3, Value: STRANGER },
    ];
    await visitor.post('Core/Form/SaveUserEntry', { FormId: card().Id, FormUserFieldText });
    return submissionsOf(service.store, card().Id).at(-1)!.Id;
  };
  const fromCard = async () => {
    const Id = await fillCard('Zoe', 'Newcomer');
    const chosen = { FormId: card().Id, SelectedOrExcludedIds: [Id], ExtraInfo: JSON.stringify({ groupsIds: '' }) };
    await admin.post('Core/Form/BulkOperationsFromUserEntries', { ...chosen, OperationType: BulkOperationType.AddBulk });
  };
  const fromDoor = async () => {
    const Id = await fillCard('Zoe', 'Newcomer');
    await admin.post('Meetings/Event/AddMemberFromGuestDetailsBySubmissionId', Id);
  };
  const fromContacts = async () => {
    const contact = { FullName: 'Zoe Newcomer', Email: STRANGER, Mobile: '', Telephone: '', Birthday: '', PhotoFile: null };
    await admin.post('Core/Import/UploadContacts', [contact]);
    await admin.post('Core/Import/ImportDataFile', { GroupsIds: [] });
  };

  test('when it is copied into the profile, until the office invites them; the old address is told', async () => {
    const person = withoutAccount();
    const UserEntryId = await fillCard(person.Name.FirstName, person.Name.SecondName);
    await admin.post('Core/Form/LinkUserEntryMember', { FormUserEntryId: UserEntryId, MemberId: person.Id });
    expect((await admin.post('Core/Form/UpdatePerson', { UserEntryId, FormFieldIds: [3] })).Type).toBe('success');
    expect(service.store.get(people, person.Id)!.Email).toBe(STRANGER);
    expect(sentMessages(service.store, { to: person.Email })[0].Subject).toBe('Your email address was changed');
    await register();
    expect(account(person.Id)).toBeUndefined();

    await admin.post('Account/BulkInviteUsers', { InvitedMembersIds: [person.Id], IsMemberAccessRole: true, InvitationType: 1 });
    expect(account(person.Id)).toMatchObject({ Email: STRANGER });
  });

  test.each([
    ['an answer', fromCard],
    ['the list of an event', fromDoor],
    ['an address book', fromContacts],
  ])('when a newcomer from %s is merged with them; the newcomer alone gets one', async (_, add) => {
    const { Id: _id, ...known } = withoutAccount();
    for (const { keepsNewcomer, Email } of [
      { keepsNewcomer: false, Email: '' },
      { keepsNewcomer: true, Email: 'old@example.org' },
    ]) {
      await add();
      const [newcomer] = named('Zoe');
      const member = service.store.add(people, { ...known, Email });
      const [from, to] = keepsNewcomer ? [member.Id, newcomer.Id] : [newcomer.Id, member.Id];
      expect((await admin.post('Core/Member/FixMergeMemberManually', { from, to })).Type).toBe('success');
      expect(service.store.get(people, to)!.Email).toBe(STRANGER);
      await register();
      expect(account(to)).toBeUndefined();
      service.store.remove(people, to);
    }
    expect(sentMessages(service.store, { to: 'old@example.org' })).toHaveLength(1);

    await add();
    await register();
    const [{ Id: from }] = named('Zoe');
    expect(account(from)).toBeDefined();
    const to = service.store.add(people, { ...known, Email: '' }).Id;
    const answer = await admin.post('Core/Member/FixMergeMemberManually', { from, to });
    expect(answer.Message).toContain('Please remove the account first');
    service.store.remove(people, to);
  });

  test.each([
    ['the newcomer', ''],
    ['the newcomer', 'second@example.org'],
    ['the member', ''],
  ])('also after %s was merged into a second card with the address "%s"', async (first, Email) => {
    const { Id: _, ...known } = { ...withoutAccount(), Email: '' };
    const member = service.store.add(people, known);
    await fromCard();
    await register();
    const [newcomer] = named('Zoe');
    const CreatedOn = new Date(service.store.clock.now.getTime() + 60_000).toISOString();
    const card = service.store.add(people, { ...known, Email, CreatedOn }).Id;
    const merge = (from: number, to: number) => admin.post('Core/Member/FixMergeMemberManually', { from, to });
    const [merged, other] = first === 'the newcomer' ? [newcomer, member] : [member, newcomer];
    expect((await merge(merged.Id, card)).Type).toBe('success');
    expect((await merge(other.Id, card)).Message).toContain('Please remove the account first');
  });

  test('but whom the office has invited from its address book is merged with a double entry', async () => {
    await fromContacts();
    const [{ Id: from }] = named('Zoe');
    await admin.post('Account/BulkInviteUsers', { InvitedMembersIds: [from], IsMemberAccessRole: true });
    expect(account(from)).toBeDefined();
    const { Id: _, ...known } = withoutAccount();
    const to = service.store.add(people, { ...known, Email: '' }).Id;
    expect((await admin.post('Core/Member/FixMergeMemberManually', { from, to })).Type).toBe('success');
  });
});
