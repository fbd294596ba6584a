import { pressInDialog, pressLast } from '../harness/steps';
import { expect, expectAccessible, pictures, signIn, test } from '../harness/test';
import { choose, churchInMenu, fillSignUp, open } from './steps';

test('a hidden ministry is added, renamed and deleted, and another is switched to', async ({ page }) => {
  await signIn(page);
  await open(page, '/Core/Dashboard(modal:Services)');
  const card = (name: string) => page.getByRole('dialog').locator('.service', { hasText: name });
  await expect(card('Youth Ministry')).toBeVisible();
  await expectAccessible(page);
  await pressLast(page, 'Add Ministry');
  await page.getByLabel('Ministry Name').fill('Choir');
  await page.getByRole('radio', { name: 'Hidden' }).check();
  await page.getByRole('switch', { name: 'Forms' }).click();
  await expectAccessible(page);
  await pressLast(page, 'Save');
  await expect(card('Choir').getByRole('img', { name: 'Hidden' })).toBeVisible();
  await pictures(page, 'admin-ministries');

  await card('Choir').getByRole('button', { name: 'Actions' }).click();
  await page.getByRole('menuitem', { name: 'Edit' }).click();
  await expect(page.getByRole('switch', { name: 'Forms' })).not.toBeChecked();
  await page.getByLabel('Ministry Name').fill('Singers');
  await pressLast(page, 'Save');
  await card('Singers').getByRole('button', { name: 'Actions' }).click();
  await page.getByRole('menuitem', { name: 'Delete' }).click();
  await page.getByRole('dialog').last().locator('.btn-danger').click();
  await expect(card('Singers')).toHaveCount(0);

  await page.getByRole('dialog').getByLabel('Search by name').fill(' YOUTH ');
  await expect(card('Grace Church')).toHaveCount(0);
  await card('Youth Ministry').getByRole('button').first().click();
  await expect(churchInMenu(page)).toHaveText('Youth Ministry');
  await expect(page).not.toHaveURL(/modal/);
  await expect(page.getByRole('dialog')).toHaveCount(0);

  await pressLast(page, 'Switch View');
  await expect(page).toHaveURL(/home$/);
  await open(page, '/home(modal:Services)');
  await card('Grace Church').getByRole('button').first().click();
  await expect(page).toHaveURL(/Core\/Dashboard$/);
});

test('a ministry is added through the sign-up form', async ({ page }) => {
  await signIn(page);
  await open(page, '/Core/Dashboard(modal:Register)');
  await fillSignUp(page, 'Food Bank', 'admin@demo.church');
  await pressLast(page, 'Sign Up');
  await expect(churchInMenu(page)).toHaveText('Food Bank');
  await expect(page).not.toHaveURL(/modal/);
  await expect(page.getByRole('dialog')).toHaveCount(0);
});

test('a diocese adds, edits and deletes a church; a failed save keeps what was typed', async ({ page }) => {
  await signIn(page);
  await open(page, '/Core/Dashboard(modal:Services)');
  await page.getByRole('dialog').getByRole('button', { name: 'Diocese of Riverside' }).click();
  await expect(churchInMenu(page)).toHaveText('Diocese of Riverside');
  await expect(page).not.toHaveURL(/modal/);
  await page.getByRole('button', { name: 'Settings', exact: true }).click();
  await page.getByRole('link', { name: 'Churches' }).click();
  const row = (name: string) => page.getByRole('row', { name });
  await expect(row('St. Mark')).toBeVisible();
  await expectAccessible(page);
  await pictures(page, 'admin-churches');
  await pressLast(page, 'Add Church');
  const name = page.getByRole('textbox', { name: 'Name', exact: true });
  await name.fill('St. Luke');
  await page.route(/AddUpdateSubChurch/, (route) => route.abort(), { times: 1 });
  await pressLast(page, 'Save');
  await pressLast(page, 'Save');
  await expect(row('St. Luke')).toHaveCount(1);
  await expect(page.locator('pn-menu').getByRole('link', { name: 'St. Luke', includeHidden: true })).toHaveCount(1);

  await row('St. Luke').getByRole('button', { name: 'Actions' }).click();
  await page.getByRole('menuitem', { name: 'Edit' }).click();
  await name.fill('St. John');
  await expectAccessible(page);
  await pressLast(page, 'Save');
  await row('St. John').getByRole('button', { name: 'Actions' }).click();
  await page.getByRole('menuitem', { name: 'Delete' }).click();
  await expect(page.getByRole('dialog')).toContainText('People in St. John: 0. They are not deleted.');
  await page.getByRole('dialog').locator('.btn-danger').click();
  await expect(page.getByText('St. John was deleted.')).toBeVisible();
  await expect(row('St. John')).toHaveCount(0);
  await expect(row('St. Mark')).toBeVisible();
});

test('a church of a diocese gets a user, and keeps its own e-mail settings', async ({ page }) => {
  await signIn(page);
  await open(page, '/Core/Dashboard(modal:Services)');
  await page.getByRole('dialog').getByRole('button', { name: 'Diocese of Riverside' }).click();
  await expect(churchInMenu(page)).toHaveText('Diocese of Riverside');
  await expect(page).not.toHaveURL(/modal/);
  await open(page, '/Core/Churches');
  const row = page.getByRole('row', { name: 'St. Mary' });
  await row.getByRole('button', { name: 'Actions' }).click();
  await page.getByRole('menuitem', { name: 'Add User' }).click();
  const dialog = page.getByRole('dialog');
  await choose(page, 'Role', /^\s*Admin/);
  await dialog.getByRole('textbox', { name: 'Email' }).fill('martha@example.org');
  await pressLast(page, 'Next');
  await dialog.getByLabel('First Name').fill('Martha');
  await dialog.getByLabel('Last Name').fill('Lane');
  await dialog.getByRole('textbox', { name: 'Password' }).fill('First-2026');
  await pressLast(page, 'Save');
  await expect(row).toContainText('Martha Lane');
  await expect(page).not.toHaveURL(/modal/);

  await open(page, '/Core/Dashboard(modal:Services)');
  await dialog.getByRole('button', { name: 'St. Mary' }).click();
  await expect(churchInMenu(page)).toHaveText('St. Mary');
  await expect(page).not.toHaveURL(/modal/);
  await open(page, '/Core/ChurchSettings');
  const replyTo = page.getByLabel('Reply To Email');
  await page.getByRole('textbox', { name: 'Name', exact: true }).fill('St. Mary the Great');
  await page.getByRole('link', { name: 'Dashboard' }).click();
  await pressInDialog(page, 'Cancel');
  await replyTo.fill('office');
  await pressLast(page, 'Save Settings');
  await expect(page.getByText('Invalid e-mail address.')).toBeVisible();
  await expectAccessible(page);
  await pictures(page, 'admin-church-settings');
  await replyTo.fill(' office@stmary.example ');
  await pressLast(page, 'Save Settings');
  await expect(churchInMenu(page)).toHaveText('St. Mary the Great');
  await page.reload();
  await expect(replyTo).toHaveValue('office@stmary.example');
});
