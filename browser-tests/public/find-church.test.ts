import { expect, siteOf, test } from '../harness/test';

test("a visitor finds a church by a part of its name or by its ID and gets to the church's own site", async ({
  page,
  service,
}) => {
  const shared = siteOf(service);
  await page.goto('/Account/Login');
  await page.getByRole('link', { name: 'Find My Church' }).click();
  const field = page.getByLabel('Find My Church');
  await field.fill('nowhere & nobody');
  await field.press('Enter');
  await expect(page.getByText('NO DATA FOUND')).toBeVisible();
  await field.fill('race ch');
  await field.press('Enter');
  await page.getByRole('button', { name: 'Grace Church' }).click();
  await expect(page).toHaveURL(`${siteOf(service, 'grace')}/guest`);

  await page.goto(`${shared}/Account/churchAccess`);
  await field.fill('Grace');
  await field.press('Enter');
  await expect(page).toHaveURL(`${siteOf(service, 'grace')}/guest`);
  await page.goto(`${siteOf(service, 'grace')}/Account/churchAccess`);
  await expect(page).toHaveURL(/\/Account\/Login$/);
});

test('a diocese lists its churches at once, and each has its own guest page and login there', async ({ page, service }) => {
  await page.goto(`${siteOf(service, 'riverside')}/Account/churchAccess`);
  await expect(page.getByRole('heading')).toHaveText('Diocese of Riverside');
  await page.getByRole('button', { name: 'St. Mark' }).click();
  await expect(page).toHaveURL(/\/stmark\/guest$/);
  await expect(page.getByRole('heading')).toHaveText('St. Mark');
  await page.getByRole('button', { name: 'Log In' }).click();
  await expect(page).toHaveURL(/\/stmark\/Account\/Login$/);
  await expect(page.getByRole('link', { name: 'Find My Church' })).toHaveCount(0);
});
