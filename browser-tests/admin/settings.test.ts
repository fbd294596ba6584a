import { pressLast } from '../harness/steps';
import { expect, expectAccessible, pictures, signIn, siteOf, test } from '../harness/test';
import { choose, churchInMenu, fillSignUp, open } from './steps';

test('saved settings reach the menu; a refused save stays unsaved', async ({ page }) => {
  await signIn(page, 'administrator', '/Core/Settings');
  const name = page.getByRole('textbox', { name: 'Name', exact: true });
  await name.fill('Grace Chapel');
  await expectAccessible(page);
  await page.getByRole('switch', { name: 'Events' }).click();
  await expect(page.getByRole('switch', { name: 'Calendar' })).toBeDisabled();
  await choose(page, 'Date Format', /yyyy-MM-dd/);
  await page.getByRole('combobox', { name: 'City' }).fill('Smallville');
  await expect(page.locator('a[href$="/Core/Event"]')).not.toHaveCount(0);
  await pressLast(page, 'Save Settings');
  await expect(page.getByRole('dialog')).toContainText('also goes off in the churches and ministries below');
  await pressLast(page, 'Save');
  await expect(page.locator('a[href$="/Core/Event"]')).toHaveCount(0);
  await page.reload();
  await expect(name).toHaveValue('Grace Chapel');
  await expect(page.getByRole('combobox', { name: 'City' })).toHaveValue('Smallville');
  await expect(page.getByRole('combobox', { name: 'Date Format' })).toContainText('yyyy-MM-dd');

  await page.getByLabel('URL').fill('riverside');
  await pressLast(page, 'Save Settings');
  await expect(page.getByRole('dialog')).toContainText('Every link to your old web address stops working');
  await expectAccessible(page);
  await pressLast(page, 'Save');
  await expect(page.locator('form').getByText('Another church has this web address.')).toBeVisible();
  await page.locator('a[href$="/Core/Dashboard"]:visible').first().click();
  await expect(page.getByText('Changes you made may not be saved.')).toBeVisible();
  await pressLast(page, 'OK');
  await expect(page).toHaveURL(/Dashboard/);
});

test('a new church signs up, stands on its dashboard, and cancels its account', async ({ page }) => {
  await page.goto('/Account/Register');
  await fillSignUp(page, 'Hillside Chapel', 'admin@demo.church');
  await expect(page.getByText('The email already exists')).toBeVisible();
  await expectAccessible(page);
  await page.getByRole('textbox', { name: 'Email' }).fill('ruth@example.org');
  await pressLast(page, 'Sign Up');
  await expect(page).toHaveURL(/\/\w+\/Core\/Dashboard/);

  await open(page, '/Core/Settings');
  await page.getByRole('textbox', { name: 'Name', exact: true }).fill('Unsaved');
  await pressLast(page, 'Cancel Account');
  const password = page.getByRole('dialog').getByLabel('Password');
  await password.fill('wrong');
  await page.getByLabel('Additional Comments').fill('Only a trial');
  await pressLast(page, 'Delete');
  await expect(page.getByText('The password is incorrect.')).toBeVisible();
  await expectAccessible(page);
  await password.fill('Sunrise-2026');
  await pressLast(page, 'Delete');
  await expect(page).toHaveURL(/Account\/Login/);
});

test('a monthly birthday report is kept, and counts as unsaved while the service is out of reach', async ({ page }) => {
  await signIn(page, 'administrator', '/Core/NotificationsSettings');
  await choose(page, 'Ministry', 'Youth Ministry');
  await page.locator('a[href$="/Core/Dashboard"]:visible').first().click();
  await pressLast(page, 'Cancel');
  await choose(page, 'Ministry', 'Grace Church');
  // Not `check()`, which wants a switch to have turned before the next frame is drawn.
  await page.getByRole('switch', { name: 'Birthdays' }).click();
  const birthdays = page.getByRole('group', { name: 'Birthdays' });
  await birthdays.getByRole('radio', { name: 'Monthly' }).check();
  await birthdays.getByRole('combobox').click();
  await page.getByRole('option', { name: '15th' }).click();
  await page.route(/SaveUserNotificationSettings/, (route) => route.abort(), { times: 1 });
  await pressLast(page, 'Save');
  await page.locator('a[href$="/Core/Dashboard"]:visible').first().click();
  await pressLast(page, 'Cancel');
  await Promise.all([page.waitForResponse(/SaveUserNotificationSettings/), pressLast(page, 'Save')]);
  await page.reload();
  await expect(birthdays.getByRole('combobox')).toContainText('15th');
  await expectAccessible(page);
  await pictures(page, 'admin-notifications');
});

test('the tools lead to a page that the service draws, and its content can switch the menu', async ({ page }) => {
  await signIn(page, 'administrator', '/Core/Tools');
  await page.getByRole('link', { name: 'Import People' }).click();
  await page.getByRole('link', { name: 'Back to Tools' }).click();
  await expect(page).toHaveURL(/Core\/Tools/);
  await open(page, '/Admin/ChurchServices');
  await page.locator('pn-drawn-page').getByRole('button', { name: 'Youth Ministry' }).click();
  await expect(churchInMenu(page)).toHaveText('Youth Ministry');
  await expect(page).toHaveURL(/Admin\/ChurchServices/);
});

test('a colour shows at once and goes with Reset; a saved photo, colour and date format reach the other pages', async ({
  page,
}) => {
  await signIn(page, 'administrator', '/Core/Settings');
  const shownColor = () =>
    page.evaluate(() => getComputedStyle(document.documentElement).getPropertyValue('--primary-hex').trim().toLowerCase());
  const name = page.getByRole('textbox', { name: 'Name', exact: true });
  const pickColor = () => page.locator('input[type=color]').fill('#7a1f5c');
  await name.fill('Typed');
  await pictures(page, 'admin-settings');
  await pickColor();
  await expect.poll(shownColor).toBe('#7a1f5c');
  await pressLast(page, 'Reset');
  await expect.poll(shownColor).toBe('#139eab');
  await expect(name).toHaveValue('Grace Church');

  const photo = await page.screenshot();
  await pressLast(page, 'Change the photo');
  const [chooser] = await Promise.all([page.waitForEvent('filechooser'), page.getByRole('menuitem', { name: 'Edit' }).click()]);
  await chooser.setFiles({ name: 'logo.png', mimeType: 'image/png', buffer: photo });
  await pressLast(page, 'Apply');
  await pickColor();
  await choose(page, 'Date Format', /yyyy-MM-dd/);
  await pressLast(page, 'Save Settings');
  await expect(page.locator('pn-menu .church img').first()).not.toHaveAttribute('src', /logo-grace/);
  await page.locator('a[href$="/Core/FollowUp"]:visible').first().click();
  await expect(page.getByRole('cell', { name: /2026-\d\d-\d\d/ }).first()).toBeVisible();
  expect(await shownColor()).toBe('#7a1f5c');
});

test('a church that changes its web address moves there', async ({ page, service }) => {
  await signIn(page, 'administrator', `${siteOf(service, 'grace')}/Core/Settings`);
  await page.getByLabel('URL').fill('Chapel');
  await pressLast(page, 'Save Settings');
  await pressLast(page, 'Save');
  await expect(page).toHaveURL(/\/\/chapel\.localhost/);
  await expect(page.getByRole('button', { name: 'Log In' })).toBeVisible();
});
