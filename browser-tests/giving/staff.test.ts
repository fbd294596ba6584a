import { serviceClient } from '../harness/client';
import { read } from '../harness/steps';
import { expect, expectAccessible, pictures, signIn, test } from '../harness/test';

const PAGE = '/Core/Contributions/OnlineGiving';

test('staff make a contact of a monthly guest, find the giving under them and export it', async ({ page }) => {
  await signIn(page, 'administrator', PAGE);
  const rows = page.getByRole('row', { name: /Nora Quinlan/ });
  await expect(rows).toHaveCount(3);
  await expectAccessible(page);
  await pictures(page, 'online-payments');
  await page.getByRole('combobox', { name: 'Filter by' }).click();
  await page.getByRole('option', { name: 'Not Linked' }).click();
  await expect(page.getByRole('table').getByText('For the new roof')).toBeHidden();
  await rows.first().getByRole('button', { name: 'Actions' }).click();
  await page.getByRole('menuitem', { name: 'Add Contact' }).click();
  await expect(rows.getByRole('button', { name: 'Link With Person' })).toHaveCount(0);
  await expect(page.getByRole('button', { name: 'Link With Person' })).toHaveCount(1);

  await page.getByRole('radio', { name: 'Recurring' }).click();
  await page.getByRole('combobox', { name: 'Filter by' }).click();
  await page.getByRole('option', { name: 'Linked', exact: true }).click();
  await expect(page.getByRole('row', { name: /Monthly.*Nora Quinlan.*\$40\.00/ })).toBeVisible();
  const download = page.waitForEvent('download');
  await page.getByRole('button', { name: 'Export' }).click();
  expect((await download).suggestedFilename()).toMatch(/^Recurring.*\.xlsx$/);
});

test('a giver changes and then cancels their own recurring giving', async ({ page, service }) => {
  const ask = await serviceClient(service);
  await ask('Giving/ChargeAccount', {
    FundAmounts: [{ Key: (await ask('Giving/GetInitGivingPage')).Funds[0].Key, Value: 30 }],
    Amount: 30,
    PeriodType: 1,
    PaymentCustomer: { FirstName: 'Ann', LastName: 'Lee', Email: 'ann@example.org', Token: 'tok_card_pays_4242_12/40_1' },
  });
  await signIn(page, 'administrator', PAGE);
  await page.getByRole('radio', { name: 'Recurring' }).click();
  const own = page.getByRole('row', { name: /Weekly/ });
  await own.getByRole('button', { name: 'Actions' }).click();
  await page.getByRole('menuitem', { name: 'Edit' }).click();
  await page.getByRole('spinbutton', { name: 'Amount' }).fill('45.5');
  await expectAccessible(page);
  await page.keyboard.press('Enter');
  await expect(own).toContainText('$45.50');
  await own.getByRole('button', { name: 'Actions' }).click();
  await page.getByRole('menuitem', { name: 'Cancel' }).click();
  await expect(page.getByRole('dialog').getByRole('button')).toHaveText(['', 'No', 'Yes']);
  await page.getByRole('dialog').getByRole('button', { name: 'Yes' }).click();
  await expect(page.getByText('The recurring giving was cancelled.')).toBeVisible();
  await expect(own).toHaveCount(0);
});

test('the settings say what is missing, and the giving page follows them', async ({ page }) => {
  await signIn(page, 'administrator', `${PAGE}/Settings`);
  const sender = page.getByLabel('Send the Receipt From');
  await sender.fill('office@nowhere');
  await page.getByRole('checkbox', { name: 'Youth Camp Fees' }).uncheck();
  await page.getByRole('button', { name: 'Make Default' }).first().click();
  await page.getByRole('button', { name: 'Save Settings' }).click();
  await expect(sender).toBeFocused();
  await sender.fill('gifts@demo.church');
  await page.getByRole('combobox', { name: 'Add to the Email' }).click();
  await page.getByRole('option', { name: 'Church' }).click();
  await page.getByRole('button', { name: 'Add to the Email' }).click();
  const saved = page.waitForRequest(/UpdateOnlineGivingSettings\?/);
  await page.getByRole('button', { name: 'Save Settings' }).click();
  expect((await saved).postDataJSON().EmailTemplate.match(/\[Church]/g)).toHaveLength(2);
  await expect(page.getByText('Saved successfully.')).toBeVisible();
  await expectAccessible(page);
  await pictures(page, 'giving-settings');

  await page.goto(await page.getByLabel('Copy your giving link').inputValue());
  await expect(page.getByRole('radio', { name: 'Building Fund' })).toBeChecked();
  await expect(page.getByRole('radio', { name: 'Youth Camp Fees' })).toHaveCount(0);
  await page.goBack();
  await page.getByRole('button', { name: 'Deactivate Online Giving' }).click();
  await expect(page.getByRole('button', { name: 'Activate Online Giving', exact: true })).toBeVisible();
  // A provider's code that nobody here has asked for changes nothing.
  await page.goto('/Core/Contributions/OnlineGiving/Settings?code=stale');
  await expect(page.getByRole('button', { name: 'Activate Online Giving', exact: true })).toBeVisible();
  await page.goto('/Giving');
  await expect(page.getByText('Online giving is currently disabled.')).toBeVisible();
});

test('online giving that a colleague switches off, and their fee, stay so when its texts are saved', async ({
  page,
  service,
}) => {
  const ask = await serviceClient(service);
  const stored = async () => (await ask('Giving/GetOnlineGivingSettings')).Model;
  const write = async (change: object) => ask('Giving/UpdateOnlineGivingSettings', { ...(await stored()), ...change });
  await write({ GivingAchPercentageFee: 0 });
  await signIn(page, 'administrator', `${PAGE}/Settings`);
  await page.getByRole('button', { name: 'Deactivate Online Giving' }).click();
  await read(page);
  await page.getByRole('button', { name: 'Activate Online Giving', exact: true }).click();
  await expect(page.getByRole('button', { name: 'Deactivate Online Giving' })).toBeVisible();
  const news = { IsEnabled: false, GivingAchPercentageFee: 1.2 };
  await write(news);
  await page.getByLabel('Send the Receipt From').fill('gifts@demo.church');
  await page.getByRole('button', { name: 'Save Settings' }).click();
  await expect.poll(async () => (await stored()).SenderEmail).toBe('gifts@demo.church');
  expect(await stored()).toMatchObject(news);
});
