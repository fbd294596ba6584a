import { RoleType } from '@app/core/enums/enums';
import { sentMessages } from '../framework/outbox';
import { RunningService } from '../start';
import { startForTest, TestClient } from '../testing/client';
import { addDefaultRoles } from './default-roles';
import { roleAssignments, roles, users } from './records';

let service: RunningService;
beforeEach(async () => {
  service = await startForTest();
});
afterEach(() => service.stop());

const userOf = (name: string) => service.store.find(users, (user) => user.UserName === `${name}@demo.church`)!;
const heldBy = (name: string) => service.store.find(roleAssignments, (one) => one.UserId === userOf(name).Id)!;
const roleNamed = (name: string) => service.store.find(roles, (role) => role.Name === name)!;

const newUser = (more: object) => ({
  Email: 'nora@example.org',
  UserName: 'nora@example.org',
  FirstName: 'Nora',
  SecondName: 'Quill',
  Password: 'First-2026',
  ...more,
});

/** Gives the demo's leader a role that manages users and nothing else. */
function makeUserManager() {
  const Permissions = { account: ['read', 'add', 'edit', 'delete'] };
  const role = service.store.add(roles, {
    ...roleNamed('Group Leader'),
    Name: 'Desk',
    RoleType: RoleType.CustomRole,
    Permissions,
  });
  service.store.save(roleAssignments, { ...heldBy('leader'), RoleId: role.Id, GroupIds: [] });
  return role;
}

test.each([
  ['ownership', 'admin', () => ({ SecurityRoleId: roleNamed('Account Owner').Id }), 'roles'],
  ['more than one holds', 'leader', () => ({ SecurityRoleId: roleNamed('Administrator').Id }), 'roles'],
  ["another church's role", 'admin', () => ({ SecurityRoleId: addDefaultRoles(service.store, 9999).groupLeader.Id }), 'roles'],
  ['an unknown group', 'admin', () => ({ SecurityRoleId: roleNamed('Group Leader').Id, Groups: [{ Key: 99999 }] }), 'groups'],
] as const)('%s is not given to a new user', async (_, giver, wish, complaint) => {
  makeUserManager();
  const answer = await (await TestClient.signedIn(service, giver)).post('Account/CreateUser', newUser(wish()));
  expect([answer.Type, answer.Message]).toEqual(['error', expect.stringContaining(complaint)]);
  expect(service.store.find(users, (user) => user.Email === 'nora@example.org')).toBeUndefined();
});

test('"select all" spares the owner and oneself, and a right taken away is gone at the next request', async () => {
  const role = makeUserManager();
  const desk = await TestClient.signedIn(service, 'leader');
  await desk.post('Account/DeleteMembership', { SelectAll: true });
  expect(['admin', 'leader', 'member'].map((name) => !!userOf(name))).toEqual([true, true, false]);
  expect(await (await desk.fetch('Account/ListChurchServiceUsers', {})).text()).toContain('admin@demo.church');
  service.store.save(roles, { ...role, Permissions: {} });
  expect(await (await desk.fetch('Account/ListChurchServiceUsers', {})).text()).not.toContain('admin@demo.church');
});

test('with a generated password the sent one opens nothing and is not mailed', async () => {
  const wish = { SecurityRoleId: roleNamed('Administrator').Id, GeneratePasswordFlag: true };
  expect((await (await TestClient.signedIn(service, 'admin')).post('Account/CreateUser', newUser(wish))).Type).toBe('success');
  const signIn = await TestClient.visitor(service).post('Account/Login', {
    UserName: 'nora@example.org',
    Password: 'First-2026',
  });
  expect(signIn.Type).not.toBe('success');
  const mails = JSON.stringify(sentMessages(service.store, { to: 'nora@example.org' }));
  expect([mails.includes('ResetPassword'), mails.includes('First-2026')]).toEqual([true, false]);
});
