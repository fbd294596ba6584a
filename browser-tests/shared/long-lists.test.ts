import { newPerson, serviceClient } from '../harness/client';
import { expect, signIn, test } from '../harness/test';

test('of nine chosen people eight stand as chips; the ninth is taken out in the menu, and the rest are added', async ({
  page,
  service,
}) => {
  const ask = await serviceClient(service);
  const names = [...'abcdefghi'].map((letter) => `Zy${letter}ra`);
  for (const name of names) await newPerson(ask, name);
  await signIn(page);
  await page.getByRole('link', { name: 'Groups', exact: true }).click();
  await page.getByRole('button', { name: 'Welcome Team', exact: true }).click();
  const range = page.locator('pn-table-pager').getByRole('status');
  await expect(page.getByRole('heading', { name: 'Welcome Team' })).toBeVisible();
  await expect(range).toHaveText(/^\d+ items/);
  const before = parseInt(await range.innerText());

  await page.getByRole('button', { name: 'Add People', exact: true }).first().click();
  const dialog = page.getByRole('dialog');
  const chips = dialog.locator('mat-chip');
  for (const [at, name] of names.entries()) {
    await dialog.getByRole('combobox', { name: 'Select Person' }).fill(name);
    await page.getByRole('option', { name }).click();
    await expect(chips).toHaveCount(Math.min(at + 1, 8));
  }
  await dialog.getByRole('button', { name: '+1' }).click();
  await page.getByRole('menuitemcheckbox', { name: names[8] }).click();
  await expect(dialog.getByRole('button', { name: '+1' })).toHaveCount(0);
  await dialog.getByRole('button', { name: 'Add', exact: true }).click();
  await expect(range).toContainText(`${before + 8} items`);
});

test('an endless list brings its pages while it is scrolled, and misses no row after one is removed', async ({ page }) => {
  let ids = Array.from({ length: 70 }, (_, at) => at + 1);
  await page.route(/\/GetUserNotifications/, async (route) => {
    const { Page, PageSize } = route.request().postDataJSON();
    const Data = ids.slice((Page - 1) * PageSize, Page * PageSize).map((Id) => ({
      Id,
      NotificationId: Id,
      Title: `Note ${Id}`,
      Body: '',
      RecipientStatus: 1,
      Date: '2026-03-08',
      Time: '2026-03-08T10:00:00',
    }));
    await route.fulfill({
      json: { Type: 'success', ResultData: { Data, Total: ids.length, ServerPaging: true, NotificationsNotReadCount: 0 } },
    });
  });
  await page.route(/\/DeleteUserNotification\?/, async (route) => {
    ids = ids.filter((id) => id !== route.request().postDataJSON());
    await route.fulfill({ json: { Type: 'success' } });
  });
  await signIn(page);
  await page.getByRole('link', { name: /^Notifications/ }).click();
  const rows = page.locator('pn-notifications .item');
  await rows.nth(1).getByRole('button', { name: 'More actions' }).click();
  await page.getByRole('menuitem', { name: 'Remove' }).click();
  await expect(rows.nth(1)).toContainText('Note 3');
  await expect(async () => {
    await page.locator('.layout-content').evaluate((content) => content.scrollTo(0, content.scrollHeight));
    expect(await rows.locator('b').allTextContents()).toEqual(ids.map((id) => `Note ${id}`));
  }).toPass({ timeout: 40_000 });

  await page.goBack();
  await expect(rows).toHaveCount(0);
  await page.getByRole('link', { name: /^Notifications/ }).click();
  await expect(rows.nth(1)).toContainText('Note 3');
});
