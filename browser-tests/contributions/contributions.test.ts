import { sentMessages } from '../harness/outbox';
import { expect, expectAccessible, pictures, signIn, test } from '../harness/test';

test('a treasurer types a run of gifts by keyboard, splits one, edits it and closes the batch', async ({ page }) => {
  await signIn(page, 'administrator', '/Core/Contributions/Add');
  const giver = page.locator('#giver');
  const close = page.getByRole('button', { name: 'Close Batch' });
  await close.click();
  await expect(close).toBeDisabled();

  await giver.focus();
  await page.keyboard.type('101');
  await page.keyboard.press('Tab');
  await page.keyboard.press('Tab');
  await page.keyboard.type('25.10\n');
  await expect(page.locator('.batch')).toContainText('$25.10');
  await expect(giver).toBeFocused();
  await expect(giver).toHaveValue('');

  await page.keyboard.type('9999');
  await page.getByRole('button', { name: 'Add Envelope' }).click();
  await page.getByRole('dialog').getByRole('combobox').click();
  await page.getByRole('option', { disabled: false }).first().click();
  await page.getByRole('button', { name: 'Save' }).click();
  await expect(page.getByRole('dialog')).toBeHidden();
  await page.getByRole('switch', { name: 'Add multiple funds' }).click();
  await page.locator('#amount').focus();
  await page.keyboard.type('10\n5.05\n');
  await expect(page.locator('contribution-form li')).toHaveText([/\$15\.05 - General Fund/]);
  await expectAccessible(page);
  await pictures(page, 'gift-entry');
  await page.getByRole('button', { name: 'Add', exact: true }).click();
  await expect(page.locator('.batch')).toContainText('$40.15');

  await page.getByRole('button', { name: 'View Batch' }).click();
  await expect(page.getByText('Total Amount:')).toContainText('$40.15');
  await page.getByRole('row', { name: '9999' }).getByRole('button').first().click();
  await page.getByRole('dialog').getByRole('button', { name: 'Edit' }).click();
  await page.locator('#amount').fill('20');
  await page.getByRole('button', { name: 'Save' }).click();
  await expect(page.getByText('Total Amount:')).toContainText('$45.10');
  await expect(page.getByRole('row', { name: '9999' })).toContainText('$20.00');
});

test('the contributions page shows givers and charts, and prints and mails statements', async ({ page, service }) => {
  await signIn(page, 'administrator', '/Core/Contributions');
  await expect(page.getByText('Total Contributors')).toBeVisible();
  await pictures(page, 'contributions');
  await page.getByRole('button', { name: 'Print Statement' }).click();
  await page.getByRole('menuitem', { name: 'Print Statement' }).click();
  const file = page.waitForEvent('download');
  await page.getByRole('button', { name: 'Download' }).click();
  expect((await file).suggestedFilename()).toBe('Statements.html');

  await page.getByRole('button', { name: 'Email Statement' }).click();
  await page.getByRole('menuitem', { name: 'Email Statement' }).click();
  await expect(page.locator('.jodit-wysiwyg')).toContainText('Thank you for your support');
  await page.getByRole('button', { name: 'Send', exact: true }).click();
  await expect(page.getByText('Statements sent')).toBeVisible();
  expect(await sentMessages(service, { text: 'You gave' })).not.toEqual([]);

  await page.locator('pn-segment').getByText('Contributors').click();
  await expect(page.locator('pn-members-list').getByRole('row').nth(3)).toBeVisible();
  await page.locator('pn-segment').getByText('Chart').click();
  await expect(page.locator('pn-chart .paper svg')).toHaveCount(4);
  await expectAccessible(page);
});

test('a fund is added and deleted', async ({ page }) => {
  await signIn(page, 'administrator', '/Core/Contributions/Funds');
  await page.getByRole('button', { name: 'Add Fund' }).click();
  await page.getByLabel('Fund Name').fill('Organ');
  await expectAccessible(page);
  await page.keyboard.press('Enter');
  await page.getByRole('row', { name: 'Organ' }).getByRole('button', { name: ': Organ' }).click();
  await page.getByRole('menuitem', { name: 'Delete' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Delete' }).click();
  await expect(page.getByRole('dialog')).toBeHidden();
  await expect(page.getByRole('row', { name: 'Missions' })).toBeVisible();
  await expect(page.getByRole('row', { name: 'Organ' })).toBeHidden();
});

test('a giver’s dashboard shows what they gave', async ({ page }) => {
  await signIn(page, 'administrator', '/Core/Contributions');
  await page.locator('pn-giving-member-view').getByText('Joseph Brooks').first().click();
  const dashboard = page.getByRole('dialog');
  await dashboard.getByRole('tab', { name: 'Giving' }).click();
  await expect(dashboard.getByRole('status').filter({ hasText: 'Total Amount' })).toContainText('$');
  await expect(dashboard.getByRole('button', { name: 'Print Statement' })).toBeVisible();
});
