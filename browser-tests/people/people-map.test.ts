import { Page } from '@playwright/test';
import { expect, signIn, test } from '../harness/test';

const dialogOf = (page: Page) => page.getByRole('dialog', { name: 'Map People' });
const mapOf = (page: Page) => dialogOf(page).getByRole('region');
const namesOf = (page: Page) => dialogOf(page).getByRole('listitem');

const selectThree = async (page: Page) => {
  for (const row of [1, 2, 3]) await page.getByRole('row').nth(row).getByRole('checkbox').check();
};

/** Gives the people that the service answers. */
async function openMap(page: Page): Promise<{ Latitude: number | null }[]> {
  const answer = page.waitForResponse(/ListMembers/);
  await page.getByRole('button', { name: 'BULK ACTIONS' }).click();
  await page.getByRole('menuitem', { name: 'Map People' }).click();
  return (await (await answer).json()).ResultData;
}

test('where new people live is looked up and kept; the list beside the map names who is in view', async ({ page }) => {
  await signIn(page);
  await page.goto(page.url().replace('Dashboard', 'Member?Created=ThisYear'));
  await selectThree(page);
  const stored = page.waitForResponse(/AddGeoLocations/);
  expect((await openMap(page)).map(({ Latitude }) => Latitude)).toEqual([null, null, null]);
  await stored;
  await expect(dialogOf(page).getByRole('progressbar')).toBeHidden();
  await expect(namesOf(page)).toHaveCount(3);
  await expect(async () => {
    await mapOf(page).getByRole('button', { name: 'Zoom in' }).click();
    expect(await namesOf(page).count()).toBeLessThan(3);
  }).toPass();

  await dialogOf(page).getByRole('button', { name: 'Close' }).click();
  expect((await openMap(page)).every(({ Latitude }) => Latitude)).toBe(true);
});

test('people that could not be loaded are missing in their dialog, not on the page below', async ({ page }) => {
  await signIn(page);
  await page.goto(page.url().replace('Dashboard', 'Member'));
  await selectThree(page);
  await page.route(/ListMembers/, (route) => route.abort());
  await page.getByRole('button', { name: 'BULK ACTIONS' }).click();
  await page.getByRole('menuitem', { name: 'Map People' }).click();
  const missing = page.getByText('This could not be loaded.');
  await expect(missing).toBeVisible();
  await dialogOf(page).getByRole('button', { name: 'Close' }).click();
  await expect(dialogOf(page)).toBeHidden();
  await expect(missing).toHaveCount(0);
});

test('the map can fill the window, and a pin leads to its people', async ({ page }) => {
  await signIn(page);
  await page.goto(page.url().replace('Dashboard', 'Member'));
  await selectThree(page);
  await openMap(page);
  await expect(namesOf(page)).toHaveCount(3);
  const name = (await namesOf(page).last().textContent())!.trim();
  const height = async () => (await mapOf(page).boundingBox())!.height;
  const before = await height();
  await dialogOf(page).getByRole('button', { name: 'Full screen' }).click();
  await expect.poll(height).toBeGreaterThan(before);

  await mapOf(page).getByRole('button', { name }).click();
  await mapOf(page)
    .getByRole('button', { name })
    .filter({ has: page.locator('img') })
    .click();
  await expect(dialogOf(page)).toBeHidden();
  await expect(page).toHaveURL(/MemberDashboard/);
});
