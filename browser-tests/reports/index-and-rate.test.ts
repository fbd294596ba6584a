import { readFileSync } from 'node:fs';
import { expect, signIn, test } from '../harness/test';

test('an administrator finds the rate of new people in the index, changes its period and saves it', async ({ page }) => {
  await signIn(page);
  await page.getByRole('link', { name: 'Reports' }).click();
  const messages = page.locator('pn-list-items section').filter({ hasText: 'Messages' });
  await expect(messages.getByRole('link')).toHaveText(['Email History', 'Notification History', 'Text History']);
  const firstRead = page.waitForRequest(/NewMembersRateRead\?year=\d{4}&newMembersRateFilter=3&month=1/);
  await page.getByRole('link', { name: 'New People Rate' }).click();
  await firstRead;
  await expect(page).toHaveURL(/\/\w+\/Core\/Report\/NewMembersRate$/);
  const chart = page.locator('pn-chart');
  await expect(chart.locator('.paper').getByText('Dec', { exact: true })).toBeVisible();

  const choose = async (period: string) => {
    await page.locator('pn-report-filter pn-select').first().click();
    await page.getByRole('option', { name: period }).click();
  };
  await choose('Weekly');
  await expect(chart.locator('.paper').getByText('29-31 Jan')).toBeVisible();
  await expect(page.locator('pn-report-filter pn-select')).toHaveCount(2);
  await choose('Yearly');
  await expect(chart.locator('.paper').getByText('Years')).toBeVisible();
  await expect(page.getByRole('spinbutton')).toHaveCount(0);

  const saved = page.waitForEvent('download');
  await chart.getByRole('button', { name: 'Export' }).click();
  const file = await saved;
  expect(file.suggestedFilename()).toMatch(/^New People Rate Report\.(pdf|png)$/);
  expect(readFileSync(await file.path()).length).toBeGreaterThan(10_000);
});

test('a misspelt page of the member area ends on the page that says so', async ({ page }) => {
  await signIn(page, 'member');
  await page.goto(page.url().replace(/home.*/, 'bookingz'));
  await expect(page).toHaveURL(/HttpError404/);
});

test('on a phone the period is chosen in the filter dialog', async ({ page }) => {
  await page.setViewportSize({ width: 390, height: 800 });
  await signIn(page);
  await page.goto(page.url().replace(/Dashboard.*/, 'Report/NewMembersRate'));
  await expect(page.locator('pn-chart .paper').getByText('Months')).toBeVisible();
  await page.getByRole('button', { name: 'Filter' }).click();
  await page.getByRole('dialog').locator('pn-select').click();
  await page.getByRole('option', { name: 'Weekly' }).click();
  await expect(page.getByRole('dialog').locator('pn-select')).toHaveCount(2);
  await page.locator('pn-dialog header button').click();
  await expect(page.locator('pn-chart .paper').getByText('1-7 Jan')).toBeVisible();
});

test('staff who open their profile by its address get the rights of members loaded first', async ({ page }) => {
  await signIn(page);
  const loaded = page.waitForRequest(/MemberRoleFieldsConfigurations/i);
  await page.goto(page.url().replace(/Core\/Dashboard.*/, 'profile'));
  await loaded;
  await expect(page).toHaveURL(/\/profile$/);
});
