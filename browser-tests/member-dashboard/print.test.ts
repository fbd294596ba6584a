import { serviceClient } from '../harness/client';
import { dialog, pressInDialog } from '../harness/steps';
import { expect, signIn, test } from '../harness/test';
import { select } from './steps';

const SHEETS = [
  { format: 'Mailing Labels', count: 30, pages: 1 },
  { format: 'Mailing Labels', count: 31, pages: 2 },
  { format: 'Name Tags', count: 60, pages: 2 },
  { format: 'QR Card', count: 11, pages: 2 },
  { format: 'Directory', count: 12, pages: 2 },
];

for (const { format, count, pages } of SHEETS) {
  test(`${format} of ${count} people take ${pages} pages`, async ({ page, context, service }) => {
    const { Data } = await (await serviceClient(service))('Core/Member/ListMembers', { OperationType: 20, SelectAll: true });
    const records = [{ ...Data[0], Name: '<i>Ann</i>', ServiceLogoPath: '' }, ...Data.slice(1, count)];
    await signIn(page);
    // The printed window stays open, to be looked at.
    await page.evaluate(() => {
      const open = window.open.bind(window);
      window.open = (...how) => Object.assign(open(...how)!, { print() {}, close() {} });
    });
    await page.getByRole('link', { name: 'People', exact: true }).click();
    await page.getByRole('row').nth(1).getByRole('checkbox').check();
    await page.getByRole('button', { name: 'Bulk Actions' }).click();
    await page.getByRole('menuitem', { name: 'Export', exact: true }).click();
    await select(dialog(page), 'Format', format);
    await page.route(/ListMembers(\?|$)/, async (route) => {
      if (!route.request().postDataJSON().ExtraInfo) return route.fallback();
      await route.fulfill({ json: { Data: records } });
      // While the browser's requests are intercepted, a blank window loads no pictures.
      await page.unrouteAll();
    });
    const opened = context.waitForEvent('page');
    await pressInDialog(page, 'Download');

    const sheet = await opened;
    await expect(sheet.locator('.block-form')).toHaveCount(count);
    await expect(sheet.getByText('<i>Ann</i>')).toBeVisible();
    // No grey placeholder for a church without a picture.
    await expect(sheet.locator('.logo').first()).toBeHidden();
    await expect(page.getByRole('dialog')).toHaveCount(0);
    await sheet.waitForFunction(() => [...document.images].every((picture) => picture.naturalWidth > 0));
    const pdf = await sheet.pdf({ preferCSSPageSize: true });
    expect(pdf.toString('latin1').match(/\/Type \/Page\b/g)).toHaveLength(pages);
  });
}
