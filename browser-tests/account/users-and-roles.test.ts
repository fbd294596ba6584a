import { sentMessages } from '../harness/outbox';
import { dialog, pressInDialog } from '../harness/steps';
import { accounts, expect, expectAccessible, pictures, signIn, test } from '../harness/test';
import { box, field, roleName, row, select } from './dialog';

test('a new role is given to a new user, who reads people without their mobile numbers', async ({ page }) => {
  await signIn(page, 'administrator', '/Account/UsersRoles');
  await page.getByRole('button', { name: 'Add Role' }).first().click();
  await box(page, 'People', 'Delete').check();
  await expect(box(page, 'People', 'View')).toBeChecked();
  await expect(box(page, 'Ministries', 'Add People')).toBeDisabled();
  await box(page, 'People', 'Add').uncheck();
  await expect(box(page, 'People', 'Delete')).not.toBeChecked();
  await dialog(page).getByRole('switch', { name: 'Profile Fields' }).click();
  await box(page, 'Email', 'View').check();
  await box(page, 'Mobile Phone', 'View').uncheck();
  await roleName(page).fill('Administrator');
  await pressInDialog(page, 'Save');
  await expect(page.getByText('You already have a role with the same name.')).toBeVisible();
  await expectAccessible(page);
  await roleName(page).fill('R&D');
  await pressInDialog(page, 'Save');
  await expect(row(page, 'R&D')).toBeVisible();

  await page.goto('/Account/Users');
  await page.getByRole('button', { name: 'Add User' }).first().click();
  await select(page, 'Role', 'R&D');
  await field(page, 'Email').fill(accounts.leader.name);
  await pressInDialog(page, 'Next');
  await expect(page.getByText('The email already exists')).toBeVisible();
  await field(page, 'Email').fill('nora@example.org');
  await pressInDialog(page, 'Next');
  await field(page, 'First Name').fill('Nora');
  await field(page, 'Last Name').fill('Quill');
  await field(page, 'Password').fill('First-2026');
  await expectAccessible(page);
  await pressInDialog(page, 'Save');
  await expect(row(page, 'Nora Quill')).toContainText('R&D');

  const listed = page.waitForResponse(/Core\/Member\/ListMembers/);
  await signIn(page, { name: 'nora@example.org', password: 'First-2026' }, '/Core/Member');
  const { Data } = (await (await listed).json()) as { Data: { Mobile?: string }[] };
  expect(Data.length).toBeGreaterThan(0);
  expect(Data.filter((person) => person.Mobile)).toEqual([]);
});

test('a person is invited by name, and a leader keeps member access when the last role goes', async ({ page, service }) => {
  await signIn(page, 'administrator', '/Account/Users');
  await page.getByRole('button', { name: 'Toggle Dropdown' }).click();
  await page.getByRole('menuitem', { name: 'Invite Users' }).click();
  await dialog(page).getByRole('combobox', { name: 'Select rec' }).fill('a');
  await page.getByRole('option').first().click();
  await select(page, 'Role', 'Administrator');
  await pressInDialog(page, 'Invite');
  await expect(row(page, 'Administrator')).toBeVisible();
  expect((await sentMessages(service, { channel: 'mail' }))[0].Link).toContain('/Account/ResetPassword');

  await row(page, accounts.leader.name).getByRole('button', { name: 'Group Leader' }).click();
  await pressInDialog(page, 'Delete: Group Leader, Grace Church');
  await pressInDialog(page, 'Keep Member Access');
  await expect(dialog(page).getByRole('group', { name: 'Grace Church' })).toContainText('Member Access');
  await expectAccessible(page);
  await pressInDialog(page, 'Close');

  await page.getByRole('checkbox', { name: 'Select all' }).check();
  await page.getByRole('button', { name: 'Bulk actions' }).click();
  await page.getByRole('menuitem', { name: 'Delete Users' }).click();
  await pressInDialog(page, 'Delete');
  await expect(row(page, accounts.leader.name)).toHaveCount(0);
  await expect(row(page, accounts.administrator.name)).toBeVisible();
  await pictures(page, 'users');
});

test('the own password is changed to one that differs', async ({ page }) => {
  await signIn(page, 'leader', '/Account/ChangePassword');
  await field(page, 'Old Password').fill(accounts.leader.password);
  await field(page, 'New Password').fill(`${accounts.leader.password} `);
  await page.keyboard.press('Enter');
  await expect(page.getByText('You must use a new password.')).toBeVisible();
  await field(page, 'New Password').fill('Another-2026');
  await page.locator('form').getByRole('button', { name: 'Change Password' }).click();
  await expect(page.getByText('Your password was changed.')).toBeVisible();
  await signIn(page, { name: accounts.leader.name, password: 'Another-2026' });
});
