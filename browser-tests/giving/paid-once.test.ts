import { Page } from '@playwright/test';
import { loseAnswer } from '../harness/answers';
import { serviceClient } from '../harness/client';
import { RunningService } from '../harness/service';
import { expect, signIn, test } from '../harness/test';

const give = (page: Page) => page.getByRole('button', { name: 'Give $77.00' });
const thanks = (page: Page) => page.getByText('Thank you for your gift!');

async function addGift(page: Page): Promise<void> {
  await page.getByLabel('Amount').fill('77');
  await page.getByRole('button', { name: 'Add Fund' }).click();
}

async function enterCard(page: Page, number: string): Promise<void> {
  const payer = { 'First Name': 'Ann', 'Last Name': 'Lee', 'Email Address': 'ann@example.org' };
  const card = { 'Card number': number, 'Expiry date': '1240', 'Security code': '123' };
  for (const [name, text] of Object.entries({ ...payer, ...card })) await page.getByRole('textbox', { name }).fill(text);
}

async function booked(service: RunningService): Promise<number> {
  const { Data } = await (await serviceClient(service))('Core/Contribution/ListOnlineGivingContributions', {});
  return Data.filter(({ Amount }: { Amount: number }) => Amount === 77).length;
}

test('after a lost answer the gift stays as it was sent, and giving again books it once', async ({ page, service }) => {
  await page.goto('/Giving');
  await addGift(page);
  await enterCard(page, '4242424242424242');
  await loseAnswer(page, /ChargeAccount/);
  await give(page).click();
  await expect(page.getByText('look for it in your givings')).toBeVisible();
  await expect(page.locator('.toast-error')).toHaveCount(0);
  await expect(page.locator('[inert] textarea')).toHaveCount(1);
  await give(page).click();
  await expect(page.getByRole('dialog').getByText('you may be charged a second time')).toBeVisible();
  await page.getByRole('button', { name: 'Yes' }).dblclick();
  await expect(thanks(page)).toBeVisible();
  expect(await booked(service)).toBe(1);
});

test('a card that asks is booked and saved only once its holder confirms, and then pays again', async ({ page, service }) => {
  await signIn(page, 'member');
  await page.getByRole('button', { name: 'Donate' }).click();
  await addGift(page);
  await enterCard(page, '4000002500003155');
  await page.getByLabel('Securely save this credit card').check();
  await give(page).click();
  // Back neither leaves a payment that is on its way nor asks about it.
  await page.getByRole('button', { name: 'Refuse' }).waitFor();
  await page.goBack();
  await page.getByRole('button', { name: 'Refuse' }).click();
  await expect(give(page)).toBeEnabled();
  expect(await booked(service)).toBe(0);
  await loseAnswer(page, /stripe\/confirm/);
  await give(page).click();
  await page.getByRole('button', { name: 'Confirm' }).click();
  await expect(thanks(page)).toBeVisible();
  expect(await booked(service)).toBe(1);

  // With the bank form in the card form's place, the saved card is still confirmed, and at the card's fee.
  await page.reload();
  await addGift(page);
  await page.getByRole('button', { name: 'Add Payment Method' }).click();
  await page.getByRole('combobox', { name: 'Payment Method' }).click();
  await page.getByRole('option', { name: 'ACH Bank Transfer' }).click();
  await expect(give(page)).toBeDisabled();
  await page.getByRole('button', { name: 'Cancel' }).click();
  await page.getByRole('button', { name: 'Credit Card - 3155' }).click();
  await expect(page.getByRole('switch', { name: 'Add $2.61' })).toBeVisible();
  await give(page).click();
  await page.getByRole('button', { name: 'Confirm' }).click();
  await expect(thanks(page)).toBeVisible();
  expect(await booked(service)).toBe(2);
});

test("without the provider's script the page opens and says so in place of the card form", async ({ page }) => {
  await page.route(/stripe\/v3/, (route) => route.abort());
  await page.goto('/Giving');
  await addGift(page);
  await expect(page.getByText('The secure payment form could not be loaded.')).toBeVisible();
});
