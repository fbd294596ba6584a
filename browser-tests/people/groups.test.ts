import type { Page } from '@playwright/test';
import { dialog } from '../harness/steps';
import { expect, signIn, test } from '../harness/test';

const row = (page: Page, name: string) => page.getByRole('row').filter({ hasText: name });

async function choose(page: Page, entry: string): Promise<void> {
  await page.getByRole('menuitem', { name: entry, exact: true }).click();
}

async function openGroups(page: Page): Promise<void> {
  await page.getByRole('link', { name: 'Groups', exact: true }).click();
  await expect(row(page, 'Choir')).toBeVisible();
}

test("staff look after a group's people, move everybody to another group and delete the empty one", async ({ page }) => {
  await signIn(page);
  await openGroups(page);
  const count = async (name: string) => Number(await row(page, name).getByRole('cell').nth(3).textContent());
  const [team, study] = [await count('Welcome Team'), await count('Bible Study')];

  await page.getByRole('button', { name: 'Welcome Team', exact: true }).click();
  const items = (total: number) => expect(page.getByText(`${total} items`)).toBeVisible();
  await items(team);
  await page.getByRole('button', { name: 'Add People', exact: true }).first().click();
  await dialog(page).getByRole('button', { name: 'Add', exact: true }).click();
  await expect(dialog(page).getByText('This field is required')).toBeVisible();
  await dialog(page).getByRole('combobox', { name: 'Select Person' }).fill('Olivia Lambert');
  await page.getByRole('option', { name: 'Olivia Lambert' }).click();
  await dialog(page).getByRole('button', { name: 'Add', exact: true }).click();
  await items(team + 1);

  await row(page, 'Olivia Lambert').getByRole('button', { name: 'More' }).click();
  await choose(page, 'Remove from group');
  await dialog(page).getByRole('button', { name: 'Remove' }).click();
  await items(team);

  await openGroups(page);
  await page.getByRole('button', { name: 'Transfer People' }).click();
  const transfer = dialog(page).getByRole('button', { name: 'Transfer', exact: true });
  const select = async (label: string, group: string) => {
    await dialog(page).getByRole('combobox', { name: label }).click();
    await page.getByRole('option', { name: group }).click();
  };
  await select('Transfer From', 'Welcome Team');
  await transfer.click();
  await expect(page.getByText('Please choose two different groups.')).toBeVisible();
  await select('Transfer To', 'Bible Study');
  await transfer.click();
  await expect(row(page, 'Welcome Team').getByRole('cell').nth(3)).toHaveText('0');
  expect(await count('Bible Study')).toBeGreaterThan(study);

  await page.getByPlaceholder('Search by name', { exact: true }).fill('team');
  await expect(row(page, 'Choir')).toHaveCount(0);
  const file = page.waitForEvent('download');
  await page.getByRole('button', { name: 'Export' }).click();
  expect((await file).suggestedFilename()).toBe('Groups.xlsx');

  await row(page, 'Welcome Team').getByRole('button', { name: 'More' }).click();
  await expect(page.getByRole('menuitem')).toHaveText(['Add Person', 'Edit', 'Delete']);
  await choose(page, 'Delete');
  await dialog(page).getByRole('button', { name: 'Delete' }).click();
  await expect(page.getByText('The group was deleted.')).toBeVisible();
  await expect(row(page, 'Welcome Team')).toHaveCount(0);
  await expect(page.getByRole('button', { name: 'Export' })).toHaveCount(0);
});

test('a group leader takes somebody out of the choir, who then leaves the list of people', async ({ page }) => {
  await signIn(page, 'leader');
  await openGroups(page);
  await expect(page.getByRole('row')).toContainText(['Group Name', 'Choir', 'Youth Group']);
  await expect(row(page, 'Bible Study')).toHaveCount(0);
  await page.getByRole('link', { name: 'People', exact: true }).click();

  await row(page, 'Abigail Reed').getByRole('checkbox').check();
  await page.getByRole('button', { name: 'Bulk Actions' }).click();
  await expect(page.getByRole('menuitem').last()).toHaveText('Bulk Update');
  await choose(page, 'Remove from Groups');
  await dialog(page).getByRole('combobox', { name: 'Groups' }).click();
  await expect(page.getByRole('option')).toHaveText(['Choir', 'Youth Group']);
  await page.getByRole('option', { name: 'Choir' }).click();
  await page.keyboard.press('Escape');
  await dialog(page).getByRole('button', { name: 'Remove', exact: true }).click();
  await expect(page.getByText('People changed: 1.')).toBeVisible();
  await expect(row(page, 'Abigail Reed')).toHaveCount(0);
});

test('what the service refuses is told by its name, and stays as it was typed until it is corrected', async ({ page }) => {
  await signIn(page, 'administrator', '/Core/Group');
  await page.getByRole('button', { name: 'Add Group' }).click();
  await dialog(page).getByLabel('Group Name').fill('Gardeners');
  const description = dialog(page).getByLabel('Description');
  await description.fill('We plant. '.repeat(2500));
  await dialog(page).getByRole('button', { name: 'Save' }).click();
  await expect(page.locator('.toast-error')).toContainText('The value of "Description" is too long.');
  await expect(description).toHaveValue(/^We plant/);
  await description.fill('We plant.');
  await dialog(page).getByRole('button', { name: 'Save' }).click();
  await expect(row(page, 'Gardeners')).toBeVisible();
});
