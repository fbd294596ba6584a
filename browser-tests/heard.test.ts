import { expectFocus, expectSpoken } from './harness/accessibility';
import { dialog } from './harness/steps';
import { expect, signIn, test } from './harness/test';

test("a secretary's morning by keyboard alone", async ({ page }) => {
  const { keyboard } = page;
  await signIn(page, 'administrator', '/Core/Member/Index');
  await expect(page.getByRole('row').nth(3)).toBeVisible();

  await keyboard.press('Tab');
  await expect(page.getByRole('button', { name: 'Skip to content' })).toBeFocused();
  await keyboard.press('Enter');
  await expect(page.getByRole('main')).toBeFocused();

  const tick = page.getByRole('checkbox', { name: /^Select row .*Abigail Fisher/ });
  await tick.focus();
  await keyboard.press('Space');
  await expectSpoken(page, /^1 /);
  await keyboard.press('Space');

  await page.getByRole('button', { name: 'Last page' }).focus();
  await keyboard.press('Enter');
  await expect(page.getByRole('button', { name: 'Last page' })).toHaveAttribute('aria-disabled', 'true');
  await expect(page.getByRole('button', { name: 'Last page' })).toBeFocused();

  await page.getByRole('searchbox').or(page.getByPlaceholder('Search by name')).first().focus();
  await keyboard.type('zzzz');
  await expectSpoken(page, /no data|nothing|no result/i);

  await page.getByRole('navigation').getByRole('link', { name: 'Groups' }).first().focus();
  await keyboard.press('Enter');
  await expect(page.getByRole('heading', { level: 1 })).toHaveText('Groups');
  await expect(page.getByRole('heading', { level: 1 })).toBeFocused();

  const rows = page.locator('pn-table tbody tr');
  const [first, second] = [await rows.nth(1).innerText(), await rows.nth(2).innerText()];
  await rows.nth(1).getByRole('button', { name: 'More' }).focus();
  await keyboard.press('Enter');
  await page.getByRole('menuitem', { name: 'Delete' }).focus();
  await keyboard.press('Enter');
  await expect(dialog(page)).toHaveAccessibleDescription(/delete/i);
  await keyboard.press('Enter');
  await expect(rows.filter({ hasText: first.split('\n')[0] })).toHaveCount(0);
  await expectFocus(page);
  await expect(rows.nth(1)).toBeFocused();
  expect(await rows.nth(1).innerText()).toBe(second);
});
