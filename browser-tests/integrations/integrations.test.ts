import { Page } from '@playwright/test';
import { expect, expectAccessible, pictures, signIn, test } from '../harness/test';

async function choose(page: Page, name: string, option: string): Promise<void> {
  await page.getByRole('dialog').getByRole('combobox', { name }).click();
  await page.getByRole('option', { name: option, exact: true }).click();
}

const refuse = (page: Page, method: RegExp) =>
  page.route(method, (route) => route.fulfill({ json: { Type: 'error', Message: 'Not now.' } }), { times: 1 });

test.beforeEach(({ page }) => signIn(page, 'administrator', '/Core/Integration'));

test('a text provider is connected, replaced and removed, and its secret never shows', async ({ page }) => {
  const card = page.getByRole('region', { name: 'Bulk text/voice service' });
  const dialog = page.getByRole('dialog');
  await card.getByRole('button', { name: 'Integrate' }).click();
  for (const [label, text] of Object.entries({ AccountSId: 'AC1', 'Auth Token': '  ', Number: '+15550100' }))
    await dialog.getByLabel(label).fill(text);
  await dialog.getByRole('button', { name: 'Save' }).click();
  await expect(dialog.getByText('This field is required')).toHaveCount(1);
  await expectAccessible(page);
  await dialog.getByLabel('Auth Token').fill('secret-9876');
  await dialog.getByRole('button', { name: 'Save' }).click();
  await expect(card).toContainText(/Twilio.*•9876.*AC1/);

  await card.getByRole('button', { name: 'Edit Integration' }).click();
  await choose(page, 'Bulk text/voice service', 'Eazismspro');
  await expect(dialog.getByLabel('Sender Id')).toHaveValue('');
  await dialog.getByLabel('API Key').fill('secret-4321');
  await dialog.getByLabel('Sender Id').fill('Grace');
  await dialog.getByRole('button', { name: 'Save' }).click();
  await expect(dialog).toBeHidden();
  await page.reload();
  await expect(card).toContainText(/Eazismspro.*2.*•4321.*Grace/);
  await pictures(page, 'integrations-text');

  await refuse(page, /SaveSmsIntegration/);
  await card.getByRole('button', { name: 'Remove Integration' }).click();
  await expect(page.getByText('Not now.')).toBeVisible();
  await card.getByRole('button', { name: 'Remove Integration' }).click();
  await expect(card.getByRole('button', { name: 'Integrate' })).toBeVisible();
});

test('a mailing list is linked to a group, and opens again with what was chosen', async ({ page }) => {
  const card = page.getByRole('region', { name: 'Mailchimp' });
  const dialog = page.getByRole('dialog');
  await card.getByRole('button', { name: 'Integrate' }).click();
  await dialog.getByLabel('API Key').fill('secret-us21');
  await dialog.getByLabel('API Key').press('Enter');
  await choose(page, 'MailChimp Audience', 'Newsletter');
  await choose(page, 'Tags', 'Volunteers');
  await choose(page, 'Link Audience', 'Groups');
  await dialog.getByRole('button', { name: 'Save' }).click();
  await expect(dialog.getByText('This field is required')).toBeVisible();
  await expectAccessible(page);
  await dialog.getByRole('combobox', { name: 'Groups', exact: true }).click();
  const group = (await page.getByRole('option').first().innerText()).trim();
  await page.getByRole('option').first().click();
  await page.keyboard.press('Tab');
  await dialog.getByRole('button', { name: 'Save' }).click();
  await expect(card).toContainText(/Status: In Progress.*•us21/);
  await expect(dialog).toBeHidden();
  await expectAccessible(page);

  await card.getByRole('button', { name: 'Edit Integration' }).click();
  await page.getByRole('menuitem', { name: 'Edit' }).click();
  for (const chosen of ['Newsletter', 'Volunteers', group]) await expect(dialog).toContainText(chosen);
  await pictures(page, 'integrations-mail');
});

test('the API key is changed only after a yes, and stays when the change is refused', async ({ page }) => {
  const key = page.getByLabel('API Key:');
  const change = async () => {
    await page.getByRole('button', { name: 'Change Key' }).click();
    await page.getByRole('dialog').getByRole('button', { name: 'Change Key' }).click();
    await expect(page.getByRole('dialog')).toBeHidden();
  };
  await expect(page.getByText('Account Name:')).toBeVisible();
  await page.getByRole('button', { name: 'Get API' }).click();
  const first = await key.inputValue();
  await refuse(page, /CreateAccountPublicApiKey/);
  await change();
  await expect(page.getByText('Not now.')).toBeVisible();
  await expect(key).toHaveValue(first);
  await change();
  await expect(key).not.toHaveValue(first);
});

test("a link with somebody else's code is not sent on, also after a try that was broken off, and the page loads", async ({
  page,
}) => {
  const sent: string[] = [];
  page.on('request', (request) => sent.push(request.url()));
  await page.getByRole('button', { name: 'Disconnect' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Disconnect' }).click();
  await page.getByRole('button', { name: 'Configure' }).click();
  await choose(page, 'Provider', 'Stripe');
  await page.getByRole('dialog').getByRole('button', { name: 'Integrate' }).click();
  await expect(page.getByLabel('Account name')).toBeVisible();
  await page.goto('/Core/Integration?code=ac_foreign');
  await expect(page.getByRole('button', { name: 'Configure' })).toBeVisible();
  await expect(page).toHaveURL(/Integration$/);
  expect(sent.filter((address) => address.includes('ConnectStripeAccount'))).toEqual([]);
});
