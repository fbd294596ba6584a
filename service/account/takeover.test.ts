/*
 * Drives a running service through its own requests and checks that invitations, passwords and
 * roles give nobody more than they should have. beforeEach starts a new service and signs in an
 * administrator, and both live in shared variables that the helpers read. Some helpers find or
 * rewrite records straight in the store, which sets up a state in one step, while the asynchronous
 * ones send the requests that a user would. Messages are read back from the outbox, so a link has
 * to be sent before choosePassword can follow it.
 */
import { AdvancedSearchUserStatus, EventPrivacy, InvitationType, RoleType } from '@app/core/enums/enums';
import { churchServices } from '../admin/records';
import { DEMO_PASSWORD } from '../demo/accounts';
import { churchEvents } from '../events/records';
import { sentMessages } from '../framework/outbox';
import { people } from '../people/records';
import { RunningService } from '../start';
import { startForTest, TestClient } from '../testing/client';
import { assignRole } from './new-user';
import { NO_PASSWORD } from './passwords';
import { Role, roleAssignments, roles, sessions, users } from './records';

const [ADMIN, LEADER, MEMBER] = ['admin', 'leader', 'member'].map((name) => `${name}@demo.church`);
const [STRANGER, PRIEST] = ['stranger@example.org', 'priest@example.org'];
const MANAGES_USERS = { account: ['read', 'add', 'edit', 'delete'] };

let service: RunningService;
let admin: TestClient;
beforeEach(async () => {
  service = await startForTest();
  admin = await TestClient.signedIn(service, 'admin');
});
afterEach(() => service.stop());

const userOf = (name: string) => service.store.find(users, (user) => user.UserName === name)!;
const place = (name: string) => service.store.find(churchServices, (one) => one.Name === name)!;
/**
 * An assignment joins one user to one church service, so somebody can hold different roles in the
 * church and in its ministry. The user and the place must exist, or reading their Id throws,
 * whereas a missing assignment gives undefined.
 */
const heldBy = (name: string, where = 'Grace Church') =>
  service.store.find(roleAssignments, (one) => one.UserId === userOf(name).Id && one.ChurchServiceId === place(where).Id)!;
/**
 * Roles are kept by account, so the place named here has to be the church whose Id is the
 * account's. Roles given in Youth Ministry are therefore looked up under Grace Church.
 */
const roleNamed = (name: string, where = 'Grace Church') =>
  service.store.find(roles, (role) => role.Name === name && role.AccountId === place(where).Id)!;
const addRole = (Name: string, parts: Partial<Role>) =>
  service.store.add(roles, { ...roleNamed('Group Leader'), Name, RoleType: RoleType.CustomRole, ...parts });
const give = (name: string, role: Role) => service.store.save(roleAssignments, { ...heldBy(name), RoleId: role.Id });
const giveInYouth = (name: string, role: Role) => assignRole(service.store, userOf(name), place('Youth Ministry'), role);

/**
 * The token arrives as JSON text inside the answer. Without one to parse the call rejects, so a
 * bare signIn in a test also proves that the password works.
 */
async function signIn(UserName: string, Password = DEMO_PASSWORD): Promise<TestClient> {
  const { ResultData } = await TestClient.visitor(service).post('Account/Login', { UserName, Password });
  return TestClient.withToken(service, JSON.parse(ResultData.Token).access_token);
}

/** Anybody can open a church of their own, under any address. */
async function openChurch(email: string): Promise<TestClient> {
  const names = { MeetingName: 'Elsewhere', FirstName: 'Sam', SecondName: 'Stray' };
  await TestClient.visitor(service).post('Account/Register', {
    ...names,
    LoginUserEmail: email,
    LoginUserPassword: DEMO_PASSWORD,
  });
  return signIn(email);
}

/**
 * Loads the form and posts it back with the change on top, so only the fields in the change differ
 * from what is stored. An empty change saves the user as they are.
 */
async function edit(by: TestClient, name: string, change: object): Promise<string> {
  const { ResultData } = await by.get(`Account/EditUser?id=${userOf(name).Id}`);
  return (await by.post('Account/UpdateUser', { ...ResultData.UserDto, ...change })).Type;
}

async function invite(by: TestClient, Email: string, to: string, role = 'Administrator'): Promise<string> {
  return (await by.post('Account/SendNewUserInvitation', { Email, SecurityRoleId: roleNamed(role, to).Id })).Type;
}

async function accept(by: TestClient, where: string): Promise<string> {
  return (await by.post('Account/AcceptRejectInvitation', { ChurchServiceId: place(where).Id, Status: 1 })).Type;
}

async function choosePassword(to: string, password: string): Promise<void> {
  // Takes the first message with such a link. Messages come newest first, so an earlier link to
  // the same receiver is passed over. The receiver can also be a mobile number, as for an
  // invitation by text.
  const { Link } = sentMessages(service.store, { to }).find((one) => one.Link?.includes('ResetPassword'))!;
  const query = new URL(Link!).searchParams;
  const sent = {
    UserId: query.get('uid'),
    PasswordResetToken: query.get('t'),
    NewPassword: password,
    ConfirmNewPassword: password,
  };
  // The answer isn't checked, so a refused reset passes silently here and a test has to sign in or
  // look at the store to learn the outcome.
  await TestClient.visitor(service).post('Account/ResetPassword', sent);
}

async function offeredTo(by: TestClient): Promise<string[]> {
  return (await by.get('Account/GetRolesByServiceId')).ResultData.Roles.map(({ Name }: Role) => Name);
}

describe('an invitation', () => {
  test('goes to whoever reads the mail, not to whoever claimed the address first', async () => {
    // The squatter gets a working account whose address nobody has confirmed. The single-time
    // token is fetched before the invitation, so that the end of the test can show it dying with
    // the session.
    const squatter = await openChurch(PRIEST);
    const { ResultData: wayBack } = await squatter.get('Account/GetSingleTimeToken');
    expect(await invite(admin, PRIEST, 'Grace Church')).toBe('success');
    expect(await accept(squatter, 'Grace Church')).toBe('error');

    // Following the mailed link proves who reads the mail. It ends the squatter's session with
    // 401, makes the earlier token worthless, and lets the same invitation be accepted.
    await choosePassword(PRIEST, 'Priest-2026');
    expect((await squatter.fetch('Account/GetCurrentUserSettings')).status).toBe(401);
    expect((await TestClient.visitor(service).get(`Account/GetUserToken?singleTimeToken=${wayBack}`)).ResultData).toBe('');
    expect(await accept(await signIn(PRIEST, 'Priest-2026'), 'Grace Church')).toBe('success');
  });

  test('is caught neither by a user name that looks like the address nor by changing the address afterwards', async () => {
    const squatter = await openChurch(PRIEST);
    await invite(admin, PRIEST, 'Grace Church');
    // Only the address changes, and the user name stays the priest's. The update takes back open
    // offers, so the pending assignment is gone from the store.
    expect(await edit(squatter, PRIEST, { Email: STRANGER, OldPassword: DEMO_PASSWORD })).toBe('success');
    expect(heldBy(PRIEST)).toBeUndefined();
    // userByEmail still finds this account by its user name, but isInvitable compares the stored
    // address, which is now the stranger's.
    expect(await invite(admin, PRIEST, 'Grace Church')).toBe('error');
  });

  test('names the address that it goes to, and where that may not be read goes to none that a leader wrote', async () => {
    const offered = async (by: TestClient): Promise<{ MemberId: number; FullName: string }[]> =>
      (await by.post('Account/GetMembersAllowedForUserInvitation', {})).ResultData;
    const [{ MemberId }] = await offered(admin);
    service.store.save(people, { ...service.store.get(people, MemberId)!, Email: LEADER, UnconfirmedEmail: LEADER });
    expect((await offered(admin))[0].FullName).toContain(`(${LEADER})`);

    give(LEADER, addRole('Registrar', { Permissions: MANAGES_USERS }));
    const found = await offered(await signIn(LEADER));
    expect(found.length).toBeGreaterThan(0);
    expect(found.map((one) => one.MemberId)).not.toContain(MemberId);
    expect(JSON.stringify(found)).not.toContain('@');
  });

  test.each([
    ['Account/BulkInviteUsers', (Id: number) => ({ IsMemberAccessRole: true, InvitedMembersIds: [Id] })],
    ['Core/Member/CreateUpdateAccountUsingSsn', (MemberId: number) => ({ MemberId, Password: 'Sunday-2026' })],
  ])("from the diocese's list makes a member of the person's own church: %s", async (method, sent) => {
    // St. Mark is the person's home church, while the request runs in the diocese, whose Id leads
    // the path. The account and its role must land in the home church all the same.
    const { Id: HomeChurchId } = place('St. Mark');
    const person = service.store.find(people, (one) => one.HomeChurchId === HomeChurchId)!;
    service.store.save(people, { ...person, Email: 'mark@example.org', SSN: '29001011234567' });
    expect((await admin.post(`${place('Diocese of Riverside').Id}/${method}`, sent(person.Id))).Type).toBe('success');
    const user = service.store.find(users, ({ MemberId }) => MemberId === person.Id)!;
    expect(user.ChurchServiceId).toBe(HomeChurchId);
    expect(heldBy(user.UserName, 'St. Mark')).toBeDefined();
  });

  test("leaves the misspelt address as soon as the office corrects it in the person's form", async () => {
    const [{ MemberId }] = (await admin.post('Account/GetMembersAllowedForUserInvitation', {})).ResultData;
    const correct = async (Email: string) => {
      const { Model } = (await admin.get(`Core/Member/Edit?id=${MemberId}`)).ResultData;
      expect((await admin.post('Core/Member/Update', { ...Model, Email })).Type).toBe('success');
    };
    await correct('misspelt@example.org');
    expect(sentMessages(service.store, { to: 'misspelt@example.org' })).toEqual([]);
    await admin.post('Account/BulkInviteUsers', { InvitedMembersIds: [MemberId], IsMemberAccessRole: true });
    // Nobody has followed the first link yet, so correcting the person also moves the account and
    // sends a new link. choosePassword would throw if the corrected address had got none.
    await correct(PRIEST);
    await choosePassword('misspelt@example.org', 'Stranger-2026');
    await choosePassword(PRIEST, 'Priest-2026');
    await signIn(PRIEST, 'Priest-2026');
    // Whoever has come keeps the address that they sign in with, also while a new password waits to be chosen.
    service.store.save(users, { ...userOf(PRIEST), PasswordHash: NO_PASSWORD });
    await correct(STRANGER);
    expect(sentMessages(service.store, { to: STRANGER })).toEqual([]);
    expect(userOf(PRIEST)).toMatchObject({ MemberId, Email: PRIEST, IsEmailConfirmed: true });
  });

  test("from a stranger keeps a church neither from setting its user's password nor from removing the account", async () => {
    const stranger = await openChurch(STRANGER);
    for (const name of [LEADER, MEMBER]) expect(await invite(stranger, name, 'Elsewhere')).toBe('success');
    // Saving a new password withdraws the user's open offers, which is why accepting fails right
    // after.
    expect(await edit(admin, LEADER, { Password: 'Office-2026' })).toBe('success');
    expect(await accept(await signIn(LEADER, 'Office-2026'), 'Elsewhere')).toBe('error');
    // The request takes the person's MemberId, not the user's Id. A pending offer from Elsewhere
    // must not count as a second membership, or the account would survive.
    await admin.post('Account/DeleteMembership', { SelectedOrExcludedIds: [userOf(MEMBER).MemberId] });
    expect(userOf(MEMBER)).toBeUndefined();
  });

  test('by text confirms no e-mail address, and the search tells invited from failed and from made by hand', async () => {
    const [reached, missed, byHand] = (await admin.post('Account/GetMembersAllowedForUserInvitation', {})).ResultData.map(
      ({ MemberId }: { MemberId: number }) => service.store.get(people, MemberId)!,
    );
    service.store.save(people, { ...reached, Mobile: '5550100200' });
    service.store.save(people, { ...missed, Mobile: '55' });
    const byText = { InvitedMembersIds: [reached.Id, missed.Id], IsMemberAccessRole: true, InvitationType: InvitationType.Sms };
    await admin.post('Account/BulkInviteUsers', byText);
    const account = { Email: PRIEST, UserName: PRIEST, Password: DEMO_PASSWORD, SecurityRoleId: roleNamed('Member Access').Id };
    await admin.post('Account/CreateUser', { ...account, MemberId: byHand.Id });

    const { Invited, InvitationFailed, Pending } = AdvancedSearchUserStatus;
    for (const [status, person] of [
      [Invited, reached],
      [InvitationFailed, missed],
      [Pending, byHand],
    ]) {
      const { Data } = await admin.post<{ Data: { Id: number }[] }>('Core/Member/ListMembers', {
        IsAdvancedSearch: true,
        AdvancedSearchUserStatus: status,
      });
      // Keeps just these three from the answer, as others may have the same status. Comparing with
      // one person proves that the right one is listed and the other two aren't.
      expect([reached, missed, byHand].filter((one) => Data.some(({ Id }) => Id === one.Id))).toEqual([person]);
    }
    // This link went out by text, so choosing a password through it proves who has the phone and
    // says nothing about the mailbox.
    await choosePassword('5550100200', 'Texted-2026');
    const user = service.store.find(users, ({ MemberId }) => MemberId === reached.Id)!;
    await signIn(user.UserName, 'Texted-2026');
    expect(user.IsEmailConfirmed).toBe(false);
  });
});

describe("one's own sign-in", () => {
  test("isn't changed from an open screen without the old password, and the old address learns of a change", async () => {
    const before = userOf(ADMIN);
    // Each change is tried alone, first without the old password and then with a wrong one, and
    // afterwards the record must still equal the copy taken before.
    for (const change of [
      { Password: 'Taken-2026' },
      { Email: STRANGER },
      { UserName: STRANGER },
      { GeneratePasswordFlag: true },
    ]) {
      expect(await edit(admin, ADMIN, change)).toBe('error');
      expect(await edit(admin, ADMIN, { ...change, OldPassword: 'a guess' })).toBe('error');
    }
    expect(userOf(ADMIN)).toEqual(before);
    await edit(admin, ADMIN, { Password: 'Mine-2026', OldPassword: DEMO_PASSWORD });
    await edit(admin, ADMIN, { Email: 'new@demo.church', OldPassword: 'Mine-2026' });
    // The address changed last, yet its message stands first, because the outbox lists the newest
    // first. Both messages reached the old address.
    expect(sentMessages(service.store, { to: ADMIN }).map(({ Subject }) => Subject)).toEqual([
      'Your email address was changed',
      'Your password was changed',
    ]);
  });

  test('ends everywhere with its session: also a waiting change of the password, and a token to sign in elsewhere', async () => {
    const thief = await signIn(ADMIN);
    const { ResultData: token } = await thief.get('Account/GetSingleTimeToken');
    // All five are sent at once and none is awaited. Only the last has the right old password, and
    // it must still be waiting when the sessions are removed.
    const tries = ['a', 'b', 'c', 'd', DEMO_PASSWORD].map((OldPassword) =>
      thief.fetch('Account/ChangePassword', { OldPassword, NewPassword: 'Taken-2026' }),
    );
    // Without this pause the requests might be turned away on arrival, and the test would say
    // nothing about a change that is already under way.
    await new Promise((resolve) => setTimeout(resolve, 100));
    service.store.removeWhere(sessions, ({ UserId }) => UserId === userOf(ADMIN).Id);
    // The old password is right here, so 401 means that the session is looked at again after the
    // wait. Signing in at the end with the demo password shows that none of the five took effect.
    expect((await tries.at(-1)!).status).toBe(401);
    await Promise.all(tries);
    expect((await TestClient.visitor(service).get(`Account/GetUserToken?singleTimeToken=${token}`)).ResultData).toBe('');
    await signIn(ADMIN);
  });
});

describe('a password', () => {
  test('of a user of two churches is set by neither, nor by the second once the first has let them go', async () => {
    const stranger = await openChurch(STRANGER);
    await invite(stranger, MEMBER, 'Elsewhere', 'Member Access');
    await accept(await signIn(MEMBER), 'Elsewhere');
    const { MemberId, PasswordHash } = userOf(MEMBER);
    service.store.save(people, { ...service.store.get(people, MemberId)!, SSN: '29001011234567' });

    await edit(admin, MEMBER, { Password: 'Taken-2026' });
    await admin.post('Core/Member/CreateUpdateAccountUsingSsn', { MemberId, Password: 'Taken-2026' });
    // The first church lets the member go, which leaves the second as their only one. It still may
    // not set the password that they brought along.
    await admin.post('Account/DeleteMembership', { SelectedOrExcludedIds: [MemberId] });
    await edit(stranger, MEMBER, { Password: 'Taken-2026' });
    expect(userOf(MEMBER)?.PasswordHash).toBe(PasswordHash);
  });

  test("of the owner isn't set by an administrator", async () => {
    give(LEADER, roleNamed('Administrator'));
    const leader = await signIn(LEADER);
    for (const change of [{ Password: 'Taken-2026' }, { Email: STRANGER }])
      expect(await edit(leader, ADMIN, change)).toBe('error');
    // The same leader can save a form, so the refusals above come from whose account it is and not
    // from a missing right to edit.
    expect(await edit(leader, LEADER, {})).toBe('success');
  });

  test('that must be changed opens nothing but the way to a new one', async () => {
    give(LEADER, roleNamed('Administrator'));
    service.store.save(users, { ...userOf(LEADER), IsChangingPasswordRequired: true });
    const leader = await signIn(LEADER);
    const { Id } = service.store.find(churchEvents, ({ Name }) => Name === 'Sunday Service')!;
    service.store.save(churchEvents, { ...service.store.get(churchEvents, Id)!, Privacy: EventPrivacy.Members });
    const outcomes = async () => [
      (await leader.get(`Account/EditUser?id=${userOf(LEADER).Id}`)).Type,
      (await leader.get('Account/GetSingleTimeToken')).Type,
      (await leader.post(`Member/Event/CreateScheduleBeforeBooking?eventId=${Id}&scheduleDate=2026-06-14`, {})).Type,
    ];
    expect(await outcomes()).toEqual(['error', 'error', 'error']);
    // A gift would be in nobody's name.
    expect((await leader.post('Giving/ChargeAccount', {})).Message).toBe('You must use a new password.');
    expect((await leader.get('Account/GetUserStateVm')).ResultData.CurrentUserSettings.IsChangingPasswordRequired).toBe(true);
    await leader.post('Account/ChangePassword', { OldPassword: DEMO_PASSWORD, NewPassword: 'Mine-2026' });
    expect(await outcomes()).toEqual(['success', 'success', 'success']);
  });
});

// The right to delete people is enough for a user with Member Access, but not for a group leader.
// Managing users as well doesn't help against an administrator. An administrator can delete
// another one, but not the owner.
test.each([
  ['people', 'Member Access', true],
  ['people', 'Group Leader', false],
  ['people', 'Administrator', false],
  ['people and users', 'Administrator', false],
  ['everything', 'Administrator', true],
  ['everything', 'Account Owner', false],
] as const)('whoever may delete %s deletes the person of a user with the role %s: %s', async (rights, held, isDeleted) => {
  const members = ['read', 'delete'];
  const role = {
    people: () => addRole('Desk', { Permissions: { members } }),
    'people and users': () => addRole('Desk', { Permissions: { members, ...MANAGES_USERS } }),
    everything: () => roleNamed('Administrator'),
  };
  give(LEADER, role[rights]());
  give(MEMBER, roleNamed(held));
  const { MemberId } = userOf(MEMBER);
  const { Type } = await (await signIn(LEADER)).post(`Core/Member/Delete/${MemberId}`, {});
  // A deleted person stays in the store with IsDeleted set, so the record can be read either way.
  // Checking it beside the answer catches a refusal that deletes all the same.
  expect([Type, service.store.get(people, MemberId)!.IsDeleted]).toEqual([isDeleted ? 'success' : 'error', isDeleted]);
});

describe('a role', () => {
  test('can still be given when the church has switched a feature off', async () => {
    service.store.save(churchServices, { ...place('Grace Church'), FeaturesOff: ['followUp'] });
    expect(await offeredTo(admin)).toEqual(['Administrator', 'Group Leader']);
  });

  test('that narrows an administrator in one ministry is got round neither by them nor by that ministry', async () => {
    const narrow = addRole('Narrow', { Permissions: { groups: ['read'] } });
    give(LEADER, roleNamed('Administrator'));
    giveInYouth(LEADER, narrow);
    const leader = await signIn(LEADER);
    expect(await offeredTo(leader)).toEqual(['Group Leader', 'Narrow']);
    expect((await leader.post('Core/Role/UpdateRole', { Id: narrow.Id, Name: 'Wide', RoleType: 4 })).Message).toContain(
      "can't change",
    );

    // Now the ministry's side: a member who manages users there tries to take the narrow role from
    // the leader, who would then fall back on being an administrator in the ministry.
    giveInYouth(MEMBER, addRole('Desk', { Permissions: { ...MANAGES_USERS, groups: ['read'] } }));
    const sent = { UserId: userOf(LEADER).Id, SecurityUserRoleId: heldBy(LEADER, 'Youth Ministry').Id };
    const answer = await (await signIn(MEMBER)).post(`${place('Youth Ministry').Id}/Account/DeleteUserRole`, sent);
    expect(answer.Message).toContain("can't change");
  });

  test('with picked fields gives away no role with all fields, opens no directory and sends no texts', async () => {
    const Permissions = { ...MANAGES_USERS, members: ['read'] };
    // Reader and Desk have the same permissions and differ, besides the name, in
    // EnableCustomFieldsSecurity, so that field alone keeps Reader out of the offer below.
    addRole('Reader', { Permissions });
    give(LEADER, addRole('Desk', { Permissions, EnableCustomFieldsSecurity: true }));
    const desk = await signIn(LEADER);
    expect(await offeredTo(desk)).toEqual(['Desk']);
    const { ResultData: ofMembers } = await desk.get(`Core/Role/GetRoleDetailsById?id=${roleNamed('Member Access').Id}`);
    expect((await desk.post('Core/Role/UpdateRole', ofMembers)).Type).toBe('error');
    const byText = { IsMemberAccessRole: true, InvitationType: InvitationType.Sms };
    expect((await desk.post('Account/BulkInviteUsers', byText)).Type).toBe('error');
  });

  test('in a deleted ministry makes a member of whoever had no other', async () => {
    const youth = place('Youth Ministry').Id;
    // Moves the member's assignment into the ministry, so nothing is left for them in the church.
    // The leader gets a second one and keeps the first, and so needs no replacement later.
    service.store.save(roleAssignments, { ...heldBy(MEMBER), ChurchServiceId: youth });
    giveInYouth(LEADER, roleNamed('Administrator'));
    await admin.post('Account/DeleteMinistry', { MinistryIdScrambled: String(youth) });
    expect(heldBy(MEMBER)).toMatchObject({ ChurchServiceId: place('Grace Church').Id, RoleId: roleNamed('Member Access').Id });
    expect(heldBy(LEADER)).toMatchObject({ RoleId: roleNamed('Group Leader').Id });
  });
});
