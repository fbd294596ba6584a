import type { Page } from '@playwright/test';
import { expect, expectAccessible, pictures, signIn, test } from '../harness/test';

const press = (page: Page, name: string | RegExp) => page.getByRole('button', { name, exact: true }).last().click();

/** The retreat is six weeks ahead; a link names it by an id that only the service knows. */
async function retreatId(page: Page): Promise<string> {
  const asking = page.waitForRequest(/ListEvents/);
  await signIn(page, 'administrator', '/Core/Event');
  const asked = await asking;
  const ask = async (path: string) =>
    (await (await page.request.get(asked.url().replace(/ListEvents.*/, path), { headers: asked.headers() })).json()).ResultData;
  const events: { Id: number; EventName: string }[] = await ask('ListEvents?StartDate=2026-06-01&EndDate=2026-12-31');
  const { Id } = events.find(({ EventName }) => EventName === 'Weekend Retreat')!;
  return (await ask(`EventDetails?eventId=${Id}`)).InstancesViewModels[0].ScrambledScheduleId;
}

async function chooseTicket(page: Page, ticket: RegExp): Promise<void> {
  await page.getByRole('button', { name: 'Select', exact: true }).first().click();
  await page.getByRole('menuitem', { name: ticket }).click();
  await expect(page.getByRole('menu')).toHaveCount(0);
}

test('a visitor books with a donation, pays a part by card and later the rest', async ({ page: staff, browser, baseURL }) => {
  const id = await retreatId(staff);
  const page = await (await browser.newContext({ baseURL })).newPage();
  await page.goto(new URL(`/events/${id}`, staff.url()).href);
  await press(page, 'Register');
  await page.getByRole('textbox', { name: 'First Name' }).fill(' Ann ');
  await page.getByRole('textbox', { name: 'Last Name' }).fill('Lee');
  await press(page, 'Save');
  await expect(page.getByText('This field is required')).toHaveCount(2);
  await page.getByRole('textbox', { name: 'Email' }).fill('ann@example.org');
  await page.getByRole('textbox', { name: 'Mobile' }).fill('+1 555 010 0199');
  await press(page, 'Save');
  await chooseTicket(page, /Adult/);
  await page.getByLabel('Help another family come').fill('10');
  await expectAccessible(page);
  await pictures(page, 'booking-form');
  await press(page, 'Proceed to Payment');

  const payByCard = async () => {
    const card = { 'Card number': '4242424242424242', 'Expiry date': '1240', 'Security code': '123' };
    for (const [name, text] of Object.entries(card)) await page.getByRole('textbox', { name }).fill(text);
    await press(page, 'Pay Now');
  };
  await page.getByRole('switch', { name: 'Partial Payment' }).click();
  await payByCard();
  await expect(page.locator('dl')).toHaveText(/ending with 4242.*\$130.*Paid\s*\$40.*Remaining\s*\$80/s);
  await expectAccessible(page);
  await pictures(page, 'booking-made');
  await page.reload();
  await press(page, 'Pay Now');
  await payByCard();
  await expect(page.locator('dl')).toHaveText(/Paid\s*\$120.*Remaining\s*\$0/s);
});

test('a member books the family, cancels one person and then all', async ({ page }) => {
  const id = await retreatId(page);
  await signIn(page, 'member', `/event/${id}`);
  await press(page, 'Register Your Place');
  await chooseTicket(page, /Adult/);
  await press(page, 'Add People');
  await page.getByRole('checkbox', { checked: false }).first().click();
  await expectAccessible(page);
  await press(page, 'Add');
  await chooseTicket(page, /Child/);
  await press(page, 'Proceed to Payment');
  await expect(page.getByRole('textbox', { name: 'Card number' })).toBeVisible();
  await page.reload();
  await press(page, 'Cancel Registration');
  await page.getByRole('menuitem').nth(1).click();
  await press(page, 'Confirm');
  await expect(page.locator('dl')).toHaveText(/Remaining\s*\$120/);
  await press(page, 'Cancel Registration');
  await press(page, 'Confirm');
  await expect(page.getByRole('button', { name: 'Register Your Place' })).toBeEnabled();
  await expect(page).not.toHaveURL(/bookingId/);
});

test('staff correct a payment in the list and open the booking', async ({ page }) => {
  await signIn(page, 'administrator', `/event/${await retreatId(page)}`);
  await page.locator('pn-occurrence-tools').getByRole('button', { name: 'More' }).click();
  await page.getByRole('menuitem', { name: 'People & Tickets' }).click();
  await expect(page.locator('pn-members-list').getByRole('row')).toHaveCount(21);
  await page.getByRole('tab', { name: 'Payments' }).click();
  const row = page.locator('pn-event-payments-report').getByRole('row').nth(1);
  await row.getByRole('button', { name: 'More' }).click();
  await page.getByRole('menuitem', { name: 'Edit' }).click();
  await page.getByLabel('Amount').fill('33');
  await press(page, 'Save');
  await expect(row).toContainText('$33');
  await expectAccessible(page);
  await pictures(page, 'ticket-payments');
  await row.getByRole('button', { name: /^\d+$/ }).click();
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await expect(page.locator('dl')).toHaveText(/Paid\s*\$33/);

  await press(page, 'Register Another Place');
  await press(page, 'Add People');
  await page.getByRole('combobox', { name: 'Select Person' }).fill('a');
  await page.getByRole('option').first().click();
  await expect(page.getByRole('checkbox').first()).toBeVisible();
});
