import { MemberFieldKey, RoleType } from '@app/core/enums/enums';
import { newPerson, serviceClient } from '../harness/client';
import { sentMessages } from '../harness/outbox';
import type { RunningService } from '../harness/service';
import { button, dialog, holdUp, pressInDialog } from '../harness/steps';
import { accounts, expect, signIn, test } from '../harness/test';
import { box, bulkAction, field, row, rowAction } from './dialog';

test.use({ sparse: true });

/** A colleague, who works on the demo's group leader elsewhere. */
async function colleague(service: RunningService) {
  const ask = await serviceClient(service);
  const { Data } = await ask('Account/ListChurchServiceUsers', { Page: 1, PageSize: 50 });
  const { MemberShipId: id } = Data.find((one: any) => one.UserName === accounts.leader.name);
  const held = async () => (await ask(`Account/GetUserRolesOnAllMinistries/${id}`)).UserRoles[0];
  const { Roles, Groups } = await ask(`Account/GetRolesByServiceId?serviceId=${(await held()).ServiceId}`);
  const give = async (name: string, ...groups: string[]) => {
    const Key = (group: string) => ({ Key: Number(Groups.find((one: any) => one.Value === group).Key) });
    const { Id: SecurityRoleId } = Roles.find((one: any) => one.Name === name);
    await ask('Account/AddUpdateUserRole', { ...(await held()), SecurityRoleId, Groups: groups.map(Key) });
  };
  const role = async () => {
    const { RoleName, Groups: led } = await held();
    return [RoleName, ...(led ?? []).map(({ Value }: any) => Value)];
  };
  return { ask, id, give, role, groups: Groups.map(({ Value }: any) => Value) as string[] };
}

test('a corrected address, and a role that is saved unchanged, leave the role that a colleague has given meanwhile', async ({
  page,
  service,
}) => {
  const other = await colleague(service);
  await signIn(page, 'administrator', '/Account/Users');
  await rowAction(page, accounts.leader.name, 'Edit');
  await expect(field(page, 'Email')).toHaveValue(accounts.leader.name);
  await other.give('Administrator');
  await field(page, 'Email').fill('lea@example.org');
  await pressInDialog(page, 'Save');
  await expect(dialog(page)).toHaveCount(0);
  expect(await other.role()).toEqual(['Administrator']);
  expect((await other.ask(`Account/EditUser?id=${other.id}`)).UserDto.Email).toBe('lea@example.org');

  await rowAction(page, 'lea@example.org', 'Roles');
  await pressInDialog(page, /^Edit/);
  await expect(dialog(page).getByRole('combobox', { name: 'Role' })).toContainText('Administrator');
  await other.give('Group Leader', other.groups[0]);
  await pressInDialog(page, 'Save');
  await expect(button(dialog(page), /^Edit/)).toBeVisible();
  expect(await other.role()).toEqual(['Group Leader', other.groups[0]]);
});

test('account information whose answer was lost goes out once, whatever a colleague has changed since', async ({
  page,
  service,
}) => {
  const other = await colleague(service);
  await signIn(page, 'administrator', '/Account/Users');
  await rowAction(page, accounts.leader.name, 'Edit');
  await dialog(page).getByRole('checkbox', { name: 'Send account information' }).check();
  await page.route(/UpdateUser/, (route) => route.fetch().then(() => route.abort()), { times: 1 });
  await pressInDialog(page, 'Save');
  await expect(dialog(page).getByText('This may have been saved already')).toBeVisible();
  await other.give('Administrator');
  await pressInDialog(page, 'Save');
  await expect(dialog(page)).toHaveCount(0);
  expect(await sentMessages(service, { to: accounts.leader.name })).toHaveLength(1);
  expect(await other.role()).toEqual(['Administrator']);
  await expect(row(page, accounts.leader.name)).toContainText('Administrator');
});

test('what an empty box of a role refuses is refused, and what a colleague allows meanwhile is allowed', async ({
  page,
  service,
}) => {
  const ask = await serviceClient(service);
  const { Data } = await ask('Core/Role/GetServiceUserRoles?Page=1&PageSize=50');
  const { Id } = Data.find((one: any) => one.RoleType === RoleType.MemberAccessRole);
  const stored = () => ask(`Core/Role/GetRoleDetailsById?id=${Id}`);
  const mayEdit = (role: any, field: MemberFieldKey) =>
    role.MemberFields.find((one: any) => one.FieldKey === field).Permissions.find((one: any) => one.Slug === 'edit');
  // Members change nothing, and then the church adds fields, for which their role has no rule yet.
  const before = await stored();
  before.Constructs[0].Permissions.find((one: any) => one.Slug === 'edit').IsChecked = false;
  await ask('Core/Role/UpdateRole', before);
  const rights = async () => {
    const role = await stored();
    return [MemberFieldKey.Mobile, MemberFieldKey.Email].map((field) => mayEdit(role, field).IsChecked);
  };
  expect(await rights()).toEqual([true, true]);

  await signIn(page, 'administrator', '/Account/UsersRoles');
  await rowAction(page, 'Member Access', 'Edit');
  await expect(box(page, 'Mobile Phone', 'Edit')).not.toBeChecked();
  await box(page, 'My Profile', 'Edit').check();
  await box(page, 'Email', 'Edit').check();
  await pressInDialog(page, 'Save');
  await expect(dialog(page)).toHaveCount(0);
  expect(await rights()).toEqual([false, true]);
  const allowed = await stored();

  await ask('Core/Role/UpdateRole', before);
  await rowAction(page, 'Member Access', 'Edit');
  await expect(box(page, 'Email', 'Edit')).not.toBeChecked();
  await ask('Core/Role/UpdateRole', allowed);
  await box(page, 'Visible Fields', 'Mobile Phone').uncheck();
  await pressInDialog(page, 'Save');
  await expect(dialog(page)).toHaveCount(0);
  expect(await rights()).toEqual([false, true]);
});

test('a colleague who was invited at a misspelt address is invited at the right one', async ({ page, service }) => {
  const ask = await serviceClient(service);
  const { Id } = await newPerson(ask, 'Nora', { Email: 'nora@exmaple.org' });
  const [{ Key: SecurityRoleId }] = await ask('Account/GetChurchServiceRolesKeyValue');
  await ask('Account/BulkInviteUsers', { InvitedMembersIds: [Id], IsMemberAccessRole: true, SecurityRoleId });
  await signIn(page, 'administrator', '/Account/Users');
  // The dialog learns that she has never signed in when the right address stands there already.
  await holdUp(page, /ListChurchServiceUsers/);
  await rowAction(page, 'nora@exmaple.org', 'Edit');
  const sends = dialog(page).getByRole('checkbox', { name: 'Send account information' });
  await expect(sends).not.toBeChecked();
  await field(page, 'Email').fill("nora.o'hara@example.org");
  await expect(field(page, 'Username')).toHaveValue("nora.o'hara@example.org");
  await expect(sends).toBeChecked();
  await field(page, 'Email').fill('nora@exmaple.org');
  await expect(sends).not.toBeChecked();
  await field(page, 'Email').fill("nora.o'hara@example.org");
  await pressInDialog(page, 'Save');
  await expect(dialog(page)).toHaveCount(0);
  const [{ Text }] = await sentMessages(service, { to: "nora.o'hara@example.org" });
  expect(Text).toContain("nora.o'hara@example.org");

  const { Data } = await ask('Account/ListChurchServiceUsers', { Page: 1, PageSize: 50, SearchText: 'nora' });
  const stored = async () => (await ask(`Account/EditUser?id=${Data[0].MemberShipId}`)).UserDto;
  await ask('Account/UpdateUser', { ...(await stored()), UserName: 'nora.ohara' });
  await rowAction(page, 'Nora', 'Edit');
  await expect(field(page, 'Username')).toHaveValue('nora.ohara');
  await field(page, 'Email').fill('');
  await expect(sends).toBeChecked();
  await field(page, 'Email').pressSequentially('nora.ohara@example.org');
  await expect(field(page, 'Username')).toHaveValue('nora.ohara');
});

test('an own new password whose answer was lost is saved by the second press', async ({ page }) => {
  const { name, password } = accounts.administrator;
  await signIn(page, 'administrator', '/Account/Users');
  await rowAction(page, name, 'Edit');
  await expect(field(page, 'Email')).toHaveValue(name);
  await field(page, 'Email').fill('george@example.org');
  await field(page, 'Password').fill('Mine-2026');
  await field(page, 'Old Password').fill(password);
  await page.route(/UpdateUser/, (route) => route.fetch().then(() => route.abort()), { times: 1 });
  await pressInDialog(page, 'Save');
  await expect(dialog(page).getByText('This may have been saved already')).toBeVisible();
  await pressInDialog(page, 'Save');
  await expect(dialog(page)).toHaveCount(0);
});

test('"all" users, whose deletion got no answer, are not those of the new list, where a colleague has invited somebody', async ({
  page,
  service,
}) => {
  const ask = await serviceClient(service);
  await signIn(page, 'administrator', '/Account/Users');
  await page.getByRole('checkbox', { name: 'Select all' }).check();
  const { Id } = await newPerson(ask, 'Nora', { Email: 'nora@example.org' });
  const [{ Key: SecurityRoleId }] = await ask('Account/GetChurchServiceRolesKeyValue');
  await ask('Account/BulkInviteUsers', { InvitedMembersIds: [Id], IsMemberAccessRole: true, SecurityRoleId });
  await page.route(/DeleteMembership/, (route) => route.abort(), { times: 1 });
  await bulkAction(page, 'Delete Users');
  await pressInDialog(page, 'Delete');
  await expect(row(page, 'nora@example.org').getByRole('checkbox')).not.toBeChecked();
});
