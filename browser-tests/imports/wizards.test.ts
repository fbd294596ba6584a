import { readFileSync } from 'node:fs';
import type { Page } from '@playwright/test';
import { readSheet } from 'read-excel-file/node';
import { choose } from '../admin/steps';
import { button, pressLast } from '../harness/steps';
import { expect, expectAccessible, pictures, signIn, test } from '../harness/test';

const upload = (page: Page, name: string, content: string | Buffer) =>
  page.locator('pn-uploader input').setInputFiles({ name, mimeType: 'application/octet-stream', buffer: Buffer.from(content) });

async function template(page: Page) {
  const [file] = await Promise.all([page.waitForEvent('download'), pressLast(page, 'Download Template File')]);
  return readSheet(readFileSync(await file.path()));
}

test('attendance of a repeating event goes from the template to the import', async ({ page }) => {
  await signIn(page, 'administrator', '/Core/Tools');
  await page.getByRole('link', { name: 'Import Attendance' }).click();
  await choose(page, 'Events', 'Sunday Service');
  await pressLast(page, 'Download Template File');
  await expect(page.getByText('This field is required')).toHaveCount(2);
  for (const [label, day] of [
    ['Start Date', '05/30/2026'],
    ['End Date', '06/08/2026'],
  ]) {
    await page.getByLabel(label).fill(day);
    await page.getByLabel(label).blur();
  }
  const [headings, ...listed] = await template(page);
  const marked = listed.slice(0, 20).map(([id, name]) => `${id},${name},+,+\n`);
  expect(headings).toHaveLength(4);
  await expectAccessible(page);
  await pictures(page, 'import-attendance');

  await pressLast(page, 'Next');
  await upload(page, 'filled.csv', `Person ID,Name,05/31/2026,06/01/2026\n${marked.join('')},Nobody Here,+,`);
  await pressLast(page, 'Next');
  await expect(page.getByText('Event: Sunday Service')).toBeVisible();
  await expect(page.getByText('05/31/2026: (20)')).toBeVisible();
  await expect(page.getByRole('list', { name: 'Incorrect Meeting Dates' })).toHaveText('06/01/2026');
  await expect(page.getByRole('list', { name: 'People Not Found' })).toContainText('Nobody Here');
  await pictures(page, 'import-attendance-summary');
  await pressLast(page, 'Import');
  await expect(page.getByText(/records imported: [1-9]\d*\. Already there: \d+\./)).toBeVisible();
});

test('contributions are imported once, also when the answer is lost', async ({ page }) => {
  await signIn(page, 'administrator', '/Core/Import/Contributions');
  expect((await template(page))[0]).toContain('Amount');
  await pressLast(page, 'Next');
  await expect(button(page, 'Next')).toBeDisabled();
  await upload(page, 'good.csv', 'Date,Name,Amount\n2025-03-01,,5');
  await expect(button(page, 'Next')).toBeEnabled();
  await upload(page, 'books.csv', 'Title,Author\nPsalms,David');
  await expect(page.locator('pn-uploader')).toContainText('This file has no column "Date".');
  await expect(button(page, 'Next')).toBeDisabled();
  await expectAccessible(page);
  await pictures(page, 'import-upload');

  await upload(page, 'gifts.xlsx', readFileSync('service/imports/samples/gifts.xlsx'));
  await pressLast(page, 'Next');
  await expect(page.locator('pn-import-figures')).toContainText(/Contributions:\s*\$1,310\.69\s*\(4\)/);
  await expect(page.getByRole('list', { name: 'Errors' }).getByRole('listitem')).toHaveCount(3);
  await expect(page.getByRole('list', { name: 'Warnings' })).toContainText('will be added as a contact');
  await expectAccessible(page);
  await pictures(page, 'import-contributions');
  await page.route(/\/ImportContributions/, (route) => route.fetch().then(() => route.abort()), { times: 1 });
  await Promise.all([page.waitForEvent('requestfailed'), pressLast(page, 'Import')]);
  await pressLast(page, 'Import');
  await expect(page.getByText('Contributions imported: 4 ($1,310.69).')).toBeVisible();
  await pressLast(page, 'Import');
  await expect(page.getByText('There is nothing to import')).toBeVisible();
});

test('envelopes: a file of errors imports nothing, a good one survives a narrow window', async ({ page }) => {
  await signIn(page, 'administrator', '/Core/Tools');
  await page.getByRole('link', { name: 'Import Envelopes' }).click();
  const [headings, [id, name]] = await template(page);
  await pressLast(page, 'Next');
  await upload(page, 'taken.csv', `${headings}\n${id},${name},101`);
  await pressLast(page, 'Next');
  await expect(page.getByRole('list', { name: 'Errors' })).toContainText('already in use');
  await expect(button(page, 'Import')).toBeDisabled();

  await page.reload();
  await pressLast(page, 'Next');
  await upload(page, 'free.csv', `${headings}\n${id},${name},900`);
  await pressLast(page, 'Next');
  await page.setViewportSize({ width: 390, height: 800 });
  await expect(page.getByText("This feature isn't available on mobile for now")).toBeVisible();
  await page.setViewportSize({ width: 1400, height: 900 });
  await pressLast(page, 'Import');
  await expect(page.getByText('Envelopes imported: 1.')).toBeVisible();
});

test('the note leads to the settings, and a browser has no phone contacts', async ({ page }) => {
  await signIn(page, 'administrator', '/Core/Import/Envelopes');
  await page.getByRole('link', { name: 'Account Settings' }).last().click();
  await expect(page).toHaveURL(/\w+\/Core\/Settings/);
  await page.goto('/Core/Import/contacts');
  await expect(page.getByText('This feature is available only from the mobile app')).toBeVisible();
});
