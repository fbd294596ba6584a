import type { Locator } from '@playwright/test';
import { expect, signIn, test } from './harness/test';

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
  await expect.poll(() => bottomOf(exporting)).toBeLessThanOrEqual(50);
  await tick.uncheck();
  await expect(page.locator('header')).not.toHaveClass(/hide-header/);
  await expect(exporting).toBeHidden();
});

test('a list is paged and sorted, all but two are selected, and a column stays off on the next visit', async ({ page }) => {
  await page.goto('/gallery/table?bare=1');
  const table = page.locator('pn-table').first();
  const firstRow = table.getByRole('row').nth(1);
  const ticks = table.getByRole('checkbox', { name: 'Select row' });
  await expect(firstRow).toContainText('Mariam Girgis 1');
  await table.getByRole('checkbox', { name: 'Select all' }).check();
  await ticks.first().uncheck();
  await table.getByRole('button', { name: 'Page 5' }).click();
  await expect(firstRow).toContainText('person81@');
  await expect(ticks.first()).toBeChecked();
  await ticks.first().uncheck();
  await expect(page.getByText('4998 selected')).toBeVisible();

  await table.getByRole('button', { name: 'Email' }).click();
  await expect(firstRow).toContainText('person1@');
  await expect(table.getByRole('status')).toContainText('1 - 20');
  await expect(ticks.first()).not.toBeChecked();

  await table.getByRole('button', { name: 'Columns' }).click();
  await page.getByRole('menuitemcheckbox', { name: 'Email' }).click();
  await expect(page.getByRole('menuitemcheckbox', { name: 'Email' })).not.toBeChecked();
  await page.reload();
  await expect(table.getByRole('columnheader')).toHaveText(['', 'Name', 'Visits']);
});

test('many columns scroll sideways beside the fixed one, with their words whole', async ({ page }) => {
  await page.goto('/gallery/table?bare=1');
  const table = page.locator('pn-table', { hasText: 'Week 26' });
  const last = table.getByRole('columnheader', { name: 'Week 26' });
  await table.scrollIntoViewIfNeeded();
  await expect(last).not.toBeInViewport();
  await last.scrollIntoViewIfNeeded();
  await expect(table.getByText('Daniel Okafor 2')).toBeInViewport();
});

test('on a phone a list waits with grey rows, shows cards, and gives its header to the ticked ones', async ({ page }) => {
  await page.setViewportSize({ width: 390, height: 800 });
  let answer!: () => void;
  const asked = new Promise<void>((resolve) => (answer = resolve));
  await page.route(/ListMembers/, async (route) => asked.then(() => route.continue()));
  await signIn(page, 'administrator', '/Core/Member/Index');
  await expect(page.locator('pn-skeleton').first()).toBeVisible();
  answer();
  const card = page.getByRole('row').first();
  await expect(card.getByRole('cell')).toHaveCount(1);
  await expect(page.locator('pn-skeleton')).toHaveCount(0);

  const header = page.locator('header').first();
  await card.getByRole('button', { name: 'Select row' }).click();
  await expect(header).toHaveClass(/hide-header/);
  // An upright tablet has these cards, too, without tick boxes.
  await page.setViewportSize({ width: 768, height: 1024 });
  await page.getByRole('button', { name: 'Select All' }).click();
  await expect(page.locator('pn-selection-count').getByText('300', { exact: true })).toBeVisible();
  await page.locator('pn-toolbar .close-selected').click();
  await expect(header).not.toHaveClass(/hide-header/);
});
