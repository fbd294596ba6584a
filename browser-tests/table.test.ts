import type { Locator } from '@playwright/test';
import { expect, test } from './harness/test';

const bottomOf = async (element: Locator) => {
  const box = (await element.boundingBox())!;
  return box.y + box.height;
};

test('a table keeps its pager in view and scrolls its rows inside, also when the page above it grows', async ({ page }) => {
  await page.goto('/gallery/table?bare=1');
  const table = page.locator('pn-table').first();
  const pager = table.locator('pn-table-pager');
  await table.getByText('Mariam Girgis 1', { exact: true }).waitFor();
  await expect.poll(() => bottomOf(pager)).toBeLessThanOrEqual(900);

  await page.getByText('0 selected').evaluate((line) => (line.style.height = '200px'));
  await expect.poll(() => bottomOf(pager)).toBeLessThanOrEqual(900);

  await table.getByText('Hannah Weiss 20').scrollIntoViewIfNeeded();
  await expect(pager).toBeInViewport({ ratio: 1 });
  await expect(table.getByRole('columnheader', { name: 'Name' })).toBeInViewport();
  await pager.getByRole('button', { name: 'Page 3' }).click();
  await expect(table.getByRole('row').nth(1)).toBeInViewport();
});

test('on a phone the actions for ticked rows take the place of the header', async ({ page }) => {
  await page.setViewportSize({ width: 390, height: 800 });
  await page.goto('/gallery/table?bare=1');
  await page.evaluate(() => document.body.prepend(document.createElement('header')));
  const tick = page.getByRole('checkbox', { name: 'Select row' }).first();
  const exporting = page.getByRole('button', { name: 'Export' });
  await tick.check();
  await expect(page.locator('header')).toHaveClass(/hide-header/);
  expect(await bottomOf(exporting)).toBeLessThanOrEqual(50);
  await tick.uncheck();
  await expect(page.locator('header')).not.toHaveClass(/hide-header/);
  await expect(exporting).toBeHidden();
});
