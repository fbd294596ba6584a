import type { Page } from '@playwright/test';
import { expect, test } from '../harness/test';

/** Uploads the file into a form's field and clicks it where the form is read; the service calls it otherwise. */
async function openStored(page: Page, name: string, mimeType: string, buffer: Buffer): Promise<void> {
  const headers = {
    'Content-Type': mimeType,
    'Content-Disposition': `attachment; filename*=UTF-8''${encodeURIComponent(`مريم ${name}`)}`,
  };
  await page.route(/Form\/GetFile/, (route) => route.fulfill({ headers, body: buffer }));
  await page.goto('/gallery/fields?bare=1');
  const form = page.getByRole('region', { name: 'Form' });
  await form.locator('input[type=file]').first().setInputFiles({ name, mimeType, buffer });
  await expect(page.locator('#values')).toContainText('AttachmentId');
  await page.getByRole('button', { name: 'View' }).click();
  await form.getByRole('button', { name }).click();
}

test("a stored picture opens in the preview, from where a phone too can keep it; a document is saved under the service's name", async ({
  page,
}) => {
  await page.setViewportSize({ width: 390, height: 800 });
  await openStored(page, 'card.png', 'image/png', await page.screenshot());
  const preview = page.getByRole('dialog', { name: 'Preview' });
  await expect(preview.getByRole('img', { name: 'card.png' })).toBeVisible();
  const picture = page.waitForEvent('download');
  await preview.getByRole('button', { name: 'Download' }).click();
  expect((await picture).suggestedFilename()).toBe('مريم card.png');

  const document = page.waitForEvent('download');
  await openStored(page, 'insurance.pdf', 'application/pdf', Buffer.from('%PDF-1.4'));
  expect((await document).suggestedFilename()).toBe('مريم insurance.pdf');
});
