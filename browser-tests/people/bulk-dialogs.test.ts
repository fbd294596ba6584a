import type { Page } from '@playwright/test';
import { button, dialog, pressInDialog } from '../harness/steps';
import { expect, signIn, test } from '../harness/test';

const row = (page: Page, name: string) => page.getByRole('row').filter({ hasText: name });

/** Ticks the first of the people found, and chooses what is done with them. */
async function act(page: Page, found: string, count: number, entry: string): Promise<void> {
  await page.getByPlaceholder('Search by name, email or mobile').fill(found);
  await expect(row(page, found).first()).toBeVisible();
  for (let at = 0; at < count; at++) await row(page, found).nth(at).getByRole('checkbox').check();
  await page.getByRole('button', { name: 'Bulk Actions' }).click();
  await page.getByRole('menuitem', { name: entry, exact: true }).click();
}

test.beforeEach(async ({ page }) => {
  await signIn(page);
  await page.getByRole('link', { name: 'People', exact: true }).click();
});

test('two people get a new job and the day on which they joined', async ({ page }) => {
  await act(page, 'Fisher', 2, 'Bulk Update');
  await expect(dialog(page)).toContainText('applied to 2 people');
  for (const field of ['Job Title', 'Join Date', 'Job Title']) {
    // Taken out and chosen again.
    if (await button(dialog(page), `Remove: ${field}`).isVisible()) await pressInDialog(page, `Remove: ${field}`);
    await dialog(page).getByRole('combobox', { name: 'Select Field' }).click();
    await page.getByRole('option', { name: field, exact: true }).click();
  }
  await pressInDialog(page, 'Update');
  await expect(dialog(page).getByText('This field is required')).toHaveCount(2);
  await dialog(page)
    .getByLabel(/^Job Title/)
    .fill('Bell-ringer');
  await pressInDialog(page, 'Update');
  await expect(dialog(page).getByText('This field is required')).toHaveCount(1);
  await dialog(page).getByRole('textbox', { name: 'Join Date' }).fill('3/5/2024');
  await pressInDialog(page, 'Update');
  await pressInDialog(page, 'OK');
  await expect(page.getByText('People changed: 2.')).toBeVisible();

  await row(page, 'Fisher').first().getByRole('button', { name: 'More' }).click();
  await page.getByRole('menuitem', { name: 'Edit', exact: true }).click();
  await expect(dialog(page).getByLabel('Job Title', { exact: true })).toHaveValue('Bell-ringer');
  await expect(dialog(page).getByRole('textbox', { name: 'Join Date' })).toHaveValue('03/05/2024');
});

test('people are copied into a ministry and moved into one of its groups', async ({ page }) => {
  await act(page, 'Palmer', 2, 'Add to Ministry');
  await expect(dialog(page)).toContainText('2 people will be added to the selected ministry.');
  await pressInDialog(page, 'Add');
  await expect(page.getByText('People changed: 2.')).toBeVisible();

  await act(page, 'Palmer', 1, 'Move to Other Ministry');
  await dialog(page).getByRole('combobox', { name: 'Group' }).click();
  await page.getByRole('option', { name: 'Summer Camp' }).click();
  await pressInDialog(page, 'Move');
  await expect(page.getByText('People changed: 1.')).toBeVisible();

  await page.getByRole('button', { name: 'Grace Church' }).click();
  await page.getByRole('link', { name: 'Youth Ministry' }).click();
  await page.getByRole('link', { name: 'Groups', exact: true }).click();
  await expect(row(page, 'Summer Camp').getByRole('cell').nth(3)).toHaveText('1');
  // The service remembers for the next sign-in where the user was.
  await page.getByRole('link', { name: 'Grace Church' }).click();
  await expect(page.getByRole('button', { name: 'Grace Church' })).toBeVisible();
});

test('a person is invited with the national id and a password, and signs in with them', async ({ page }) => {
  await page.getByPlaceholder('Search by name, email or mobile').fill('Isaac Shaw');
  await row(page, 'Isaac Shaw').getByRole('button', { name: 'More' }).click();
  await page.getByRole('menuitem', { name: 'Invite to Member Access', exact: true }).click();
  const password = dialog(page).getByRole('textbox', { name: 'Password' });
  await password.fill('short');
  await pressInDialog(page, 'Save');
  await expect(dialog(page).getByText('Password must be at least 8 characters long.')).toBeVisible();
  await password.fill('Sunday morning ');
  const id = await dialog(page).getByLabel('Username').inputValue();
  await pressInDialog(page, 'Save');
  await expect(page.getByText('The account is ready.')).toBeVisible();

  await page.getByText('Log Out').click();
  await page.getByLabel('Username').fill(id);
  await page.getByRole('textbox', { name: 'Password' }).fill('Sunday morning ');
  await page.getByRole('button', { name: 'Log In' }).click();
  await page.waitForURL((url) => !url.pathname.includes('/Account/Login'));
});
