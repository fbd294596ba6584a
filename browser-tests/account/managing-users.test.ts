import { readFileSync } from 'node:fs';
import { MemberFieldKey, RoleType } from '@app/core/enums/enums';
import { readSpreadsheet } from '../../service/framework/read-spreadsheet';
import { changeAnswers } from '../harness/answers';
import { newPerson, serviceClient } from '../harness/client';
import { sentMessages } from '../harness/outbox';
import { dialog, pressInDialog, read } from '../harness/steps';
import { accounts, expect, expectAccessible, pictures, signIn, signInByForm, test } from '../harness/test';
import { box, bulkAction, field, roleName, row, rowAction, select } from './dialog';

test.use({ sparse: true });

test('a user is edited and must then change the password before anything else', async ({ page, service }) => {
  const ask = await serviceClient(service);
  await ask('Core/Settings/Update', {
    ...(await ask('Core/Settings/GetChurchServiceSetting')),
    IsFirstLoginRequiredToChangePassword: true,
  });
  await signIn(page, 'administrator', '/Account/Users');
  await rowAction(page, accounts.leader.name, 'Edit');
  await expect(field(page, 'First Name')).toBeDisabled();
  await field(page, 'Username').fill('leader.two');
  await field(page, 'Password').fill('Office-2026');
  await pictures(page, 'edit-user');
  await pressInDialog(page, 'Save');
  await expect(row(page, 'leader.two')).toContainText('Group Leader');
  await page.getByRole('button', { name: 'Log Out' }).click();
  await expect(page).toHaveURL(/Login/);

  const leader = { name: 'leader.two', password: 'Office-2026' };
  const demand = page.getByText('Please change your password to start using the app.');
  // The service holds the user too, and must refuse nothing that the page around the form asks for.
  const refused: string[] = [];
  page.on('response', async (answer) => {
    const text = answer.url().includes('/api/') ? await answer.text().catch(() => '') : '';
    if (text.includes('You must use a new password.')) refused.push(answer.url());
  });
  await signInByForm(page, leader);
  await expect(demand).toBeVisible();
  await page.getByRole('button', { name: 'Cancel' }).click();
  await expect(page).toHaveURL(/Login/);

  await signInByForm(page, leader, '/Core/Member');
  await expect(demand).toBeVisible();
  await page.evaluate(() => history.back());
  await field(page, 'Old Password').fill('Wrong-2026');
  await field(page, 'New Password').fill('Mine-2026');
  await page.keyboard.press('Enter');
  await expect(page.getByText('The old password is incorrect.')).toBeVisible();
  const people = page.getByRole('navigation').getByText('People', { exact: true }).first();
  await expect(people).toBeHidden();
  expect(refused).toEqual([]);
  await expectAccessible(page);
  await pictures(page, 'forced-password');
  await field(page, 'Old Password').fill(leader.password);
  await page.keyboard.press('Enter');
  await expect(demand).toBeHidden();
  await expect(page.getByText('The old password is incorrect.')).toBeHidden();
  await people.click();
  await expect(page).toHaveURL(/Core\/Member/);
});

test('in a church without ministries, a group leader who steps down becomes a plain member', async ({ page, service }) => {
  const ask = await serviceClient(service);
  const ministry = (await ask('Core/Member/ListMinistries')).find(({ Value }: { Value: string }) => Value === 'Youth Ministry');
  await ask('Account/DeleteMinistry', { MinistryIdScrambled: String(ministry.Key) });
  await signIn(page, 'administrator', '/Account/Users');
  await rowAction(page, accounts.leader.name, 'Edit');
  await select(page, 'Role', 'Member');
  await pressInDialog(page, 'Save');
  await expect(dialog(page)).toHaveCount(0);
  await expect(row(page, accounts.leader.name)).toContainText('Member');
});

test('somebody of the people list is invited, by mail as the credit is short, and signs in', async ({ page, service }) => {
  await newPerson(await serviceClient(service), 'Aaa', { Email: 'aaa@example.org', Mobile: '5550100200' });
  await changeAnswers(page, /ListMembers/, { SmsCredit: 0 });
  await signIn(page, 'administrator', '/Core/Member/Index');
  await row(page, 'Aaa Whitfield').getByRole('checkbox').check();
  await bulkAction(page, 'Invite Users');
  await dialog(page).getByRole('radio', { name: 'Text Message' }).check();
  await expect(dialog(page).getByText('0 Available Credits')).toBeVisible();
  await expect(dialog(page).getByRole('button', { name: 'Invite', exact: true })).toBeDisabled();
  await expectAccessible(page);
  await pictures(page, 'invite-users');
  await dialog(page).getByRole('radio', { name: 'Email' }).check();
  await select(page, 'Role', 'Administrator');
  await pressInDialog(page, 'Invite');
  await expect(page.getByText('People invited: 1.')).toBeVisible();
  await page.getByRole('button', { name: 'Log Out' }).click();
  await expect(page).toHaveURL(/Login/);

  await page.goto((await sentMessages(service, { to: 'aaa@example.org' }))[0].Link!);
  await page.getByLabel('New Password').fill('Mine-2026');
  await page.getByLabel('Confirm Password').fill('Mine-2026');
  await page.keyboard.press('Enter');
  await expect(page.getByText('Password Changed Successfully')).toBeVisible();
  await signInByForm(page, { name: 'aaa@example.org', password: 'Mine-2026' });
  await expect(page).toHaveURL(/Dashboard$/);
});

test('a user of another church is invited as a group leader and accepts', async ({ page, service }) => {
  const priest = { name: 'priest@example.org', password: 'Priest-2026' };
  const names = { MeetingName: 'Elsewhere', FirstName: 'Paul', SecondName: 'Stray' };
  await page.request.post('/api/Account/Register', {
    data: { ...names, LoginUserEmail: priest.name, LoginUserPassword: 'First-2026' },
  });
  await signIn(page, 'administrator', '/Account/Users');
  await page.getByRole('button', { name: 'Add User' }).first().click();
  await select(page, 'Ministry', 'Youth Ministry');
  await select(page, 'Role', 'Group Leader');
  await select(page, 'Groups', 'Summer Camp');
  await page.keyboard.press('Escape');
  await field(page, 'Email').fill(priest.name);
  await pressInDialog(page, 'Next');
  await pressInDialog(page, 'Invite');
  await expect(row(page, priest.name)).toContainText('Summer Camp');

  const [{ Link }] = await sentMessages(service, { to: priest.name, text: 'invitation' });
  const { uid, t } = Object.fromEntries(new URL(Link!).searchParams);
  const chosen = { UserId: uid, PasswordResetToken: t, NewPassword: priest.password, ConfirmNewPassword: priest.password };
  await page.request.post('/api/Account/ResetPassword', { data: chosen });
  await signIn(page, priest);
  await page.getByRole('alert').getByRole('button', { name: 'Accept' }).click();
  const ask = await serviceClient(service);
  const found = () => ask('Account/ListChurchServiceUsers', { IncludeSubServices: true, SearchText: 'Stray' });
  await expect.poll(async () => (await found()).Total).toBe(1);
});

test('a user gets a role in a second ministry, which is changed and taken away', async ({ page }) => {
  await signIn(page, 'administrator', '/Account/Users');
  await rowAction(page, accounts.leader.name, 'Roles');
  await pressInDialog(page, 'Add Role');
  await select(page, 'Ministry', 'Youth Ministry');
  await select(page, 'Role', 'Administrator');
  await pressInDialog(page, 'Save');
  const youth = dialog(page).getByRole('group', { name: 'Youth Ministry' });
  await youth.getByRole('button', { name: 'Edit' }).click();
  await select(page, 'Role', 'Group Leader');
  await pressInDialog(page, 'Save');
  await expect(youth.getByRole('combobox', { name: 'Groups' })).toHaveAttribute('aria-invalid', 'true');
  await pictures(page, 'user-roles');
  await select(page, 'Groups', 'Summer Camp');
  await page.keyboard.press('Escape');
  await pressInDialog(page, 'Save');
  await expect(youth.getByRole('button', { name: 'Edit' })).toBeVisible();
  await expect(youth).toContainText('Summer Camp');
  await youth.getByRole('button', { name: 'Delete' }).click();
  await pressInDialog(page, 'Delete');
  await expect(youth).toBeHidden();
});

test('users are notified, all but one are exported, and one is deleted although the answer is lost', async ({ page }) => {
  await signIn(page, 'administrator', '/Account/Users');
  await page.getByRole('checkbox', { name: 'Select all' }).check();
  await row(page, accounts.member.name).getByRole('checkbox').uncheck();
  const download = page.waitForEvent('download');
  await bulkAction(page, 'Export');
  const rows = await readSpreadsheet({ name: 'Users.xlsx', type: '', bytes: readFileSync(await (await download).path()) });
  const isExported = (who: keyof typeof accounts) => rows.some((cells) => cells[1] === accounts[who].name);
  expect([isExported('administrator'), isExported('leader'), isExported('member')]).toEqual([true, true, false]);

  await row(page, accounts.member.name).getByRole('checkbox').check();
  await bulkAction(page, 'Send Notifications');
  await dialog(page).getByRole('textbox', { name: 'Subject' }).fill('Picnic');
  await dialog(page).getByRole('textbox', { name: 'Message' }).fill('At noon');
  await pressInDialog(page, 'Send');
  await expect(page.getByText('Sent. Recipients: 1.')).toBeVisible();

  await page.route(/DeleteMembership/, (route) => route.fetch().then(() => route.abort()), { times: 1 });
  const lost = page.waitForEvent('requestfailed', (request) => request.url().includes('DeleteMembership'));
  await rowAction(page, accounts.member.name, 'Delete');
  await pressInDialog(page, 'Delete');
  await lost;
  await rowAction(page, accounts.member.name, 'Delete');
  await pressInDialog(page, 'Delete');
  await expect(page.getByText('The account was removed.')).toBeVisible();
  await expect(row(page, accounts.member.name)).toBeHidden();
});

test('a built-in role is copied, looked at, renamed and deleted; a role in use stays', async ({ page }) => {
  await signIn(page, 'administrator', '/Account/UsersRoles');
  await rowAction(page, 'Administrator', 'Copy Role');
  await box(page, 'Contributions', 'View').uncheck();
  await expect(box(page, 'Forms', 'Manage')).toBeChecked();
  await roleName(page).fill('Office');
  await pressInDialog(page, 'Save');
  await page.getByRole('button', { name: 'Office', exact: true }).click();
  await expect(dialog(page).getByRole('group', { name: 'Contributions' }).getByRole('img').first()).toHaveAccessibleName('No');
  await expectAccessible(page);
  await pictures(page, 'role-details');
  await pressInDialog(page, 'Edit');
  await expect(box(page, 'Contributions', 'View')).not.toBeChecked();
  await roleName(page).fill('Secretary');
  await read(page);
  await pressInDialog(page, 'Save');
  await pictures(page, 'roles');
  await rowAction(page, 'Secretary', 'Delete');
  await pressInDialog(page, 'Delete');
  await expect(row(page, 'Secretary')).toBeHidden();
  await rowAction(page, 'Group Leader', 'Delete');
  await expect(dialog(page)).toContainText('You already have users with this role');
});

test("the members' role decides what the directory shows and what members must fill in", async ({ page, service }) => {
  await signIn(page, 'administrator', '/Account/UsersRoles');
  await rowAction(page, 'Member Access', 'Edit');
  await expect(roleName(page)).toBeDisabled();
  await box(page, 'Visible Fields', 'Mobile Phone').uncheck();
  await box(page, 'Mobile Phone', 'Mandatory').check();
  await expectAccessible(page);
  await pictures(page, 'member-role');
  await pressInDialog(page, 'Save');
  await expect(page.getByText('The role was saved.')).toBeVisible();

  const member = await serviceClient(service, 'member');
  const { MemberRoleFieldsConfigurations: fields } = await member('Account/GetMemberRoleFieldsConfigurations');
  const mobile = fields.find((one: any) => one.FieldConfigurationDto.ChurchServiceMemberFieldId === MemberFieldKey.Mobile);
  expect(mobile).toMatchObject({ IsMandatory: true, CanReadOnMemberDirectory: false });
});

test('an account whose name is an address with an apostrophe is saved as it is', async ({ page, service }) => {
  const ask = await serviceClient(service);
  const Email = "nora.o'brien@example.com";
  const role = await ask('Core/Role/CreateRole', { Name: 'Reader', RoleType: RoleType.CustomRole, Constructs: [] });
  const user = { Email, UserName: Email, FirstName: 'Nora', SecondName: "O'Brien", Password: 'First-2026' };
  await ask('Account/CreateUser', { ...user, SecurityRoleId: role });
  await signIn(page, 'administrator', '/Account/Users');
  await rowAction(page, Email, 'Edit');
  await expect(field(page, 'Username')).toHaveValue(Email);
  await pressInDialog(page, 'Save');
  await expect(page.getByRole('dialog')).toBeHidden();
});
