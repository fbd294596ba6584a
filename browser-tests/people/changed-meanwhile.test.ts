import type { Page } from '@playwright/test';
import { newPerson, serviceClient } from '../harness/client';
import { dialog, press, pressInDialog } from '../harness/steps';
import { expect, signIn, test } from '../harness/test';

const rows = (page: Page) => page.locator('pn-table tbody tr');

async function withAllListed(page: Page, entry: string): Promise<void> {
  await page.getByRole('checkbox', { name: 'Select all' }).check();
  await page.getByRole('button', { name: 'BULK ACTIONS' }).click();
  await page.getByRole('menuitem', { name: entry, exact: true }).click();
}

const deleteAllListed = (page: Page) => withAllListed(page, 'Delete People');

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

  test('a dialog for all of them stays as it was filled in, shows the new number, and goes on with that', async ({
    page,
    service,
  }) => {
    const ask = await serviceClient(service);
    await signIn(page, 'administrator', '/Core/Member/Index');
    await expect(page.locator('pn-table-pager')).toContainText('of 600');
    let count = 600;
    const steps: [entry: string, fill: () => Promise<void>, action: string][] = [
      [
        'Add to Groups',
        async () => {
          await dialog(page).getByRole('combobox').click();
          await page.getByRole('option', { name: 'Welcome Team' }).click();
          await page.keyboard.press('Escape');
        },
        'Add',
      ],
      [
        'Bulk Update',
        async () => {
          await dialog(page).getByRole('combobox', { name: 'Select Field' }).click();
          await page.getByRole('option', { name: 'Job Title', exact: true }).click();
          await dialog(page)
            .getByLabel(/^Job Title/)
            .fill('Bell-ringer');
        },
        'Update',
      ],
      ['Add to Ministry', async () => {}, 'Add'],
    ];
    for (const [entry, fill, action] of steps) {
      await withAllListed(page, entry);
      await expect(dialog(page)).toContainText(`${count} people`);
      await fill();
      await newPerson(ask, 'Xenia');
      const send = async () => {
        await pressInDialog(page, action);
        if (entry !== 'Bulk Update') return;
        await expect(dialog(page)).toContainText(`${count} people`);
        await pressInDialog(page, 'OK');
      };
      await send();
      count++;
      await expect(dialog(page)).toContainText(`${count} people`);
      await send();
      await expect(page.getByText(`People changed: ${count}.`)).toBeVisible();
      await expect(page.getByRole('dialog')).toHaveCount(0);
      await expect(page.getByRole('checkbox', { name: 'Select all' })).not.toBeChecked();
    }
  });
});
