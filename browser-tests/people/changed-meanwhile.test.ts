import type { Page } from '@playwright/test';
import { newPerson, serviceClient } from '../harness/client';
import { dialog, press, pressInDialog } from '../harness/steps';
import { expect, signIn, test } from '../harness/test';

const rows = (page: Page) => page.locator('pn-table tbody tr');

async function deleteAllListed(page: Page): Promise<void> {
  await page.getByRole('checkbox', { name: 'Select all' }).check();
  await page.getByRole('button', { name: 'BULK ACTIONS' }).click();
  await page.getByRole('menuitem', { name: 'Delete People' }).click();
}

test('whoever a colleague adds to the list is found, and not deleted with those who were asked about', async ({
  page,
  service,
}) => {
  const ask = await serviceClient(service);
  await signIn(page, 'administrator', '/Core/Member/Index');
  await expect(page.locator('pn-table-pager')).toContainText('of 300');
  for (const name of ['Zoe', 'Yara']) await newPerson(ask, name);
  await page.getByRole('textbox', { name: 'Search by name, email or mobile' }).fill('Whitfield');
  await expect(rows(page)).toHaveCount(2);

  await newPerson(ask, 'Xenia');
  await deleteAllListed(page);
  await expect(dialog(page)).toContainText('delete 2 people');
  await pressInDialog(page, 'Delete');
  await expect(rows(page)).toHaveText([/Xenia/]);
});

test.describe('in a large church', () => {
  test.use({ people: 600 });

  test('where the list has more people by now than were asked about, nothing is done, and the new number is asked', async ({
    page,
    service,
  }) => {
    const ask = await serviceClient(service);
    await signIn(page, 'administrator', '/Core/Member/Index');
    await expect(page.locator('pn-table-pager')).toContainText('of 600');
    await newPerson(ask, 'Xenia');
    await deleteAllListed(page);
    await expect(dialog(page)).toContainText('500/600 people');
    await pressInDialog(page, 'Delete');
    await expect(page.getByText('The list has changed, so nothing was done.')).toBeVisible();
    await expect(page.locator('pn-table-pager')).toContainText('of 601');
    await deleteAllListed(page);
    await expect(dialog(page)).toContainText('500/601 people');
    await press(dialog(page), 'Cancel');
  });
});
