import { expect, expectAccessible, pictures, signIn, test } from '../harness/test';
import { choose, confirm, downloadOf, fromRowMenu, totalOf } from './steps';

test.beforeEach(async ({ page }) => {
  await signIn(page, 'administrator', '/Core/Contributions');
  await expect(page.getByText('Total Contributors')).toBeVisible();
});

test('the gifts are filtered, sorted, exported, printed and shown as givers and charts', async ({ page, context }) => {
  const [panel, summary] = [page.locator('pn-contributions-filter'), page.locator('pn-contributions-summary')];
  await pictures(page, 'contributions');
  await choose(page, panel.getByLabel('Fund', { exact: true }), 'Building Fund');
  await page.keyboard.press('Escape');
  await panel.locator('#least').fill('100');
  await panel.getByRole('button', { name: 'Apply' }).click();
  await expect(summary).not.toContainText('General Fund');
  await page.getByRole('columnheader', { name: 'Amount' }).click();
  await expect(page.getByRole('row').nth(1)).toContainText('Building Fund ($100.00)');
  const total = await totalOf(page).locator('strong').innerText();
  await summary.scrollIntoViewIfNeeded();
  await pictures(page, 'contributions-summary');

  await context.addInitScript(() => (window.print = () => undefined));
  const [sheet] = await Promise.all([page.waitForEvent('popup'), summary.getByRole('button', { name: 'Print' }).click()]);
  await expect(sheet.locator('.sum')).toHaveText(`Total: ${total}`);
  await sheet.close();

  await page.getByRole('button', { name: 'Export' }).press('Enter');
  await expect(page.getByRole('menu').locator(':focus')).toBeVisible();
  for (const key of ['ArrowDown', 'ArrowDown', 'Enter']) await page.keyboard.press(key);
  await expect(page.getByRole('menuitemradio', { name: 'Group by Family', exact: true })).toBeChecked();
  const request = page.waitForRequest(/ExportContribution/);
  expect((await downloadOf(page, page.getByRole('menuitem', { name: 'Export' }))).name).toMatch(/^Contributions.*\.xlsx$/);
  expect((await request).postDataJSON()).toMatchObject({ GroupByOption: 3, MinAmount: 100, Funds: [expect.any(Number)] });

  await panel.getByRole('button', { name: 'Clear', exact: true }).last().click();
  await expect(summary).toContainText('General Fund');
  await page.locator('pn-segment').getByText('Contributors').click();
  await expect(page.locator('pn-members-list').getByRole('row').nth(3)).toBeVisible();
  await pictures(page, 'contributors');
  await page.locator('pn-segment').getByText('Chart').click();
  await expect(page.locator('pn-chart .paper svg')).toHaveCount(4);
  await expectAccessible(page);
  await pictures(page, 'contribution-charts');
});

test('the givers are as many as the overview says; a search starts them anew and takes "all" back', async ({ page }) => {
  const panel = page.locator('pn-contributions-filter');
  await panel.getByRole('button', { name: 'Clear', exact: true }).last().click();
  const overview = page.locator('pn-contributions-summary').getByText('Total Contributors').locator('..');
  const count = (await overview.locator('strong').innerText()).trim();
  await page.locator('pn-segment').getByText('Contributors').click();
  const pager = page.locator('pn-members-list pn-table-pager');
  await expect(pager).toContainText(`of ${count}`);
  await pager.getByRole('button', { name: 'Next page' }).click();
  await expect(pager).toContainText('21 - ');

  const search = panel.getByPlaceholder('Search by name');
  await search.fill('a');
  await expect(pager).toContainText(/(^|\D)1 - /);
  await page.getByRole('columnheader').getByRole('checkbox').check();
  await expect(page.getByText(/selected/i).first()).toBeVisible();
  await search.fill('');
  await expect(pager).toContainText(`of ${count}`);
  await expect(page.getByRole('checkbox', { checked: true })).toHaveCount(0);
});

test('a guest becomes a person with all her monthly gifts, and another is linked to somebody', async ({ page }) => {
  const search = page.locator('pn-contributions-filter').getByPlaceholder('Search by name');
  const rows = page.getByRole('row').filter({ has: page.locator('pn-giving-member-view') });
  await search.fill('Quinlan');
  await expect(rows).toHaveCount(3);
  await pictures(page, 'guest-gifts');
  await rows.first().getByRole('button', { name: 'Add Person' }).click();
  await expect(page.getByRole('button', { name: 'Link With Person' })).toHaveCount(0);

  await search.fill('Underhill');
  await expect(rows).toHaveCount(1);
  await fromRowMenu(page, rows, 'Link With Person');
  await page.getByRole('dialog').getByRole('combobox').waitFor();
  await expectAccessible(page);
  await page.getByRole('dialog').getByRole('combobox').pressSequentially('Joseph Bro');
  await page.getByRole('option', { name: 'Joseph Brooks' }).first().click();
  await confirm(page, 'Link');
  await rows.getByText('Joseph Brooks').click();
  const dashboard = page.getByRole('dialog');
  await dashboard.getByRole('tab', { name: 'Giving' }).click();
  await expect(dashboard.getByRole('row', { name: 'Joseph Brooks' }).filter({ hasText: '$25.00' }).first()).toBeVisible();
  await expect(dashboard.getByRole('button', { name: 'Print Statement' })).toBeVisible();
  await pictures(page, 'giving-tab');
});

test('a person’s dashboard shows their monthly giving beside their payments', async ({ page }) => {
  await page.locator('pn-contributions-filter').getByPlaceholder('Search by name').fill('Quinlan');
  const row = page.getByRole('row', { name: 'Nora Quinlan' }).first();
  await expect(page.getByRole('row')).toHaveCount(4);
  await row.getByRole('button', { name: 'Add Person' }).click();
  await expect(row.getByRole('button', { name: 'Add Person' })).toBeHidden();
  await row.getByText('Nora Quinlan').click();
  const dashboard = page.getByRole('dialog');
  await dashboard.getByRole('tab', { name: 'Giving' }).click();
  await expect(totalOf(page).last()).toContainText('$120.00');
  await dashboard.locator('pn-segment').getByText('Recurring').click();
  await expect(dashboard.locator('pn-list-giving-recurrent')).toContainText('$40.00');
  await pictures(page, 'giving-tab-recurring');
});
