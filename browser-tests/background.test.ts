import { expect, signIn, test } from './harness/test';

test('a long task lets the person move on, and says when it is done', async ({ page, context }) => {
  await signIn(page, 'administrator', '/Core/Member/Index');
  await page.getByRole('checkbox', { name: 'Select all' }).check();
  for (const at of [0, 1, 2]) await page.getByRole('checkbox', { name: 'Select row' }).nth(at).uncheck();

  let finish = () => {};
  const isHeld = new Promise<void>((resolve) => (finish = resolve));
  await context.route('**/ListMembers*', async (route) => {
    if (route.request().postDataJSON().OperationType === 5) await isHeld;
    await route.continue();
  });
  await page.getByRole('button', { name: 'BULK ACTIONS' }).click();
  await page.getByRole('menuitem', { name: 'Delete People' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).click();

  const working = page.getByRole('status').filter({ hasText: 'In Progress...' });
  await expect(working).toContainText('Deleting People');
  await page.getByRole('navigation', { name: 'Menu' }).getByRole('link', { name: 'Groups' }).click();
  await expect(page).toHaveURL(/\/Core\/Group/);
  await expect(working).toBeVisible();

  finish();
  await expect(working).toBeHidden();
  await page.getByRole('button', { name: 'Dismiss' }).press('Enter');
  await expect(page.getByRole('button', { name: 'Dismiss' })).toBeHidden();
});
