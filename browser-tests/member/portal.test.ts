import { sentMessages } from '../harness/outbox';
import { expect, expectAccessible, pictures, signIn, siteOf, test } from '../harness/test';

test('a visitor registers on a phone, is accepted, follows the mail and is at home', async ({ page, service }) => {
  await page.setViewportSize({ width: 390, height: 844 });
  await page.goto('/Register');
  await page.getByLabel('Email').fill('member@demo.church');
  await page.getByRole('button', { name: 'Next' }).click();
  await expect(page.getByText('An account with this email address already exists.')).toBeVisible();
  await page.getByLabel('Email').fill(' noah@example.org');
  await page.getByRole('button', { name: 'Next' }).click();
  await page.getByLabel('First Name').fill('Noah');
  await page.getByLabel('Last Name').fill('<i>Stone</i>');
  await expectAccessible(page);
  await page.getByRole('button', { name: 'Create Account' }).click();
  await expect(page.getByText('Your registration was successful!')).toBeVisible();

  const [mail] = await sentMessages(service, { to: 'noah@example.org' });
  await page.goto(mail.Link!);
  await expect(page.locator('input[type=password]')).toHaveCount(2);
  for (const field of await page.locator('input[type=password]').all()) await field.fill('Stone-2026');
  await page.keyboard.press('Enter');
  await expect(page).toHaveURL(/ShowNotification/);

  const staff = await (await page.context().browser()!.newContext({ baseURL: service.url })).newPage();
  await signIn(staff, 'administrator', '/Core/MemberRequests');
  await staff.getByRole('button', { name: /^Flagged: Noah/ }).click();
  await expectAccessible(staff);
  await pictures(staff, 'member-requests');
  await staff.getByRole('button', { name: 'Accept', exact: true }).click();
  await expect(staff.getByRole('dialog')).toContainText('from Noah <i>Stone</i>?');
  await staff.getByRole('dialog').getByRole('button', { name: 'Accept' }).click();
  await expect(staff.getByText('The request was accepted.')).toBeVisible();
  await staff.context().close();

  await page.goto('/Account/Login');
  await page.getByLabel('Username').fill('noah@example.org');
  await page.locator('input[type=password]').fill('Stone-2026');
  await page.keyboard.press('Enter');
  await expect(page.getByRole('heading', { name: 'Hello Noah,' })).toBeVisible();
  await expect(page.getByText('Your account is pending approval.')).toHaveCount(0);
  await expectAccessible(page);
  await pictures(page, 'member-home');
  await page.getByRole('button', { name: 'Add Family Members' }).click();
  await expect(page).toHaveURL(/profile.*Edit/);
});

test('an administrator opens registration with the profile form, and a visitor uses it', async ({ page, service }) => {
  await signIn(page, 'administrator', '/Core/MemberAccess');
  await page.getByRole('switch', { name: /using profile fields/ }).click();
  await expect(page.getByRole('switch', { name: /existing profiles/ })).toBeDisabled();
  await expect(page.getByLabel('Invitation Link')).toHaveValue(/\/en\/Register$/);
  await page.getByRole('button', { name: 'Save Settings' }).click();
  await expect(page.getByText('Your changes were saved.')).toBeVisible();
  await expectAccessible(page);
  await pictures(page, 'member-access');

  await page.goto(`${siteOf(service, 'grace').replace(/\/$/, '')}/Register`);
  await expect(page).toHaveURL(/\/en\/Register$/);
  await page.getByLabel('First Name').fill('Noah');
  await page.getByLabel('Last Name').fill('Stone');
  await page.getByRole('textbox', { name: 'Email' }).fill('noah@example.org');
  await pictures(page, 'family-registration');
  await page.getByRole('button', { name: 'Register', exact: true }).click();
  await expect(page.getByText('Thank you, Noah.')).toBeVisible();
});

test('a member looks somebody up, comes back to the same search, and hides from the directory', async ({ page }) => {
  await signIn(page, 'member', '/member-directory');
  const cards = page.locator('pn-member-directory-card');
  const name = await cards.nth(4).getByRole('link').innerText();
  await expectAccessible(page);
  await pictures(page, 'member-directory');
  await page.getByPlaceholder('Search', { exact: true }).fill(name.toUpperCase());
  await expect(cards.first()).toContainText(name);
  await cards.first().getByRole('link').click();
  await expect(page.locator('pn-member-data')).toContainText(name);
  await pictures(page, 'directory-profile');
  await page.getByRole('link', { name: 'Back' }).click();
  await expect(cards.first()).toContainText(name);

  await page.goto('/profile');
  await page.getByRole('button', { name: 'Directory Settings' }).click();
  const dialog = page.getByRole('dialog');
  await dialog.getByRole('button', { name: 'Edit' }).click();
  await dialog.getByRole('switch').click();
  await expect(dialog.getByRole('checkbox').first()).toBeDisabled();
  await expectAccessible(page);
  await dialog.getByRole('button', { name: 'Save' }).click();
  await expect(dialog).toBeHidden();
});

test('a member finds groups, givings, payment methods and the push switch', async ({ page }) => {
  await signIn(page, 'member', '/groups');
  await expect(page.locator('article')).toHaveCount(5);
  await expectAccessible(page);
  await pictures(page, 'member-groups');
  await page.getByPlaceholder('Search', { exact: true }).fill('choir');
  await expect(page.locator('article')).toHaveCount(1);

  await page.goto('/givings');
  await expect(page.locator('pn-member-payments')).toContainText('Family');
  await page.goto('/payments');
  await page.getByRole('button', { name: 'Add Payment Method' }).click();
  await expect(page.getByRole('dialog')).toBeVisible();
  await page.goto('/notification-settings');
  await expect(page.getByRole('switch', { name: 'Allow Notifications' })).not.toBeChecked();
});
