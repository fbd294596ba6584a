import { fillSignUp } from '../admin/steps';
import { fill } from '../booking/steps';
import { totalOf } from '../contributions/steps';
import { sentMessages } from '../harness/outbox';
import { addressesFor, PageWatch } from '../harness/page-watch';
import { dialog, pressInDialog } from '../harness/steps';
import { expect, test } from '../harness/test';
import { select } from '../member-dashboard/steps';
import { fillIn } from '../reports/steps';
import { addGift, button, closeDialog, goTo, openPerson, row, savePerson, tabOf } from './steps';

test.use({ withOtherSites: false });

test('a new church signs up, finds every page sound while it is empty, and begins its records', async ({ page }) => {
  test.slow();
  const watch = new PageWatch(page);
  await page.goto('/Account/Register');
  await fillSignUp(page, 'Hillside Chapel', 'ruth@example.org');
  await button(page, 'Sign Up').click();
  await expect(page).toHaveURL(/\/\w+\/Core\/Dashboard/);
  const addresses = await addressesFor(page);
  expect(addresses.length).toBeGreaterThan(30);
  await watch.expectSound(addresses, { name: 'new-church' });

  await goTo(page, 'People');
  await button(page, 'Add Person').click();
  await savePerson(page, { 'First Name': 'Eli', 'Last Name': 'Brandt' });
  // Nobody of another church is among them.
  await expect(page.locator('tbody tr')).toHaveText([/Eli Brandt/, /Ruth Miller/]);

  await goTo(page, 'Groups');
  await button(page, 'Add Group').click();
  await dialog(page).getByRole('textbox', { name: 'Group Name' }).fill('Choir');
  await pressInDialog(page, 'Save');
  await button(page, 'Choir').click();
  await button(page, 'Add People').click();
  await dialog(page).getByRole('combobox', { name: 'Select Person' }).fill('Eli');
  await page.getByRole('option', { name: 'Eli Brandt' }).click();
  await pressInDialog(page, 'Add');
  await expect(page.locator('tbody tr')).toHaveText([/Eli Brandt/]);

  await goTo(page, 'Events');
  await button(page, 'Add Event').click();
  await dialog(page).getByLabel('Title').fill('First Service');
  await fillIn(page.locator('#event-day'), '06/14/2026');
  await pressInDialog(page, 'Save');
  await expect(page.locator('.event', { hasText: 'First Service' })).toContainText('Once');
  await goTo(page, 'Calendar');
  await expect(page.getByText('First Service')).toBeVisible();

  await goTo(page, 'Funds', 'Contributions');
  await button(page, 'Add Fund').click();
  await page.getByLabel('Fund Name').fill('Roof');
  await pressInDialog(page, 'Save');
  await expect(row(page.locator('pn-table'), 'Roof')).toBeVisible();
  await addGift(page, 'Eli Brandt', '25');
  await goTo(page, 'Contributions', 'Contributions');
  await expect(totalOf(page)).toContainText('$25.00');
  await openPerson(page, 'Eli Brandt');
  await expect(dialog(page)).toContainText('Choir');
  await expect(row(await tabOf(page, 'Giving'), '$25.00')).toBeVisible();
  await closeDialog(page);

  await goTo(page, 'Dashboard');
  await expect(page.locator('pn-dashboard-card')).toContainText([
    /^2\s*People/,
    /^2\s*New People/,
    /\$25.*Contributions/,
    /^1\s*Groups/,
  ]);
  await expect(page.getByText('First Service')).toBeVisible();
  await watch.expectSound(['/Core/Dashboard'], { name: 'begun-church' });
});

test('a new church confirms its address, connects its card payments and gets its first gift', async ({ page, service }) => {
  test.slow();
  await page.goto('/Account/Register');
  await fillSignUp(page, 'Hillside Chapel', 'ruth@example.org');
  await button(page, 'Sign Up').click();
  const unconfirmed = page.getByText('You have not yet verified your email address');
  await expect(unconfirmed).toBeVisible();
  const [mail] = await sentMessages(service, { to: 'ruth@example.org' });
  await page.goto(mail.Link!);
  await expect(page.getByText('Your email address is confirmed.')).toBeVisible();
  await expect(page).toHaveURL(/Core\/Dashboard$/);
  await expect(unconfirmed).toBeHidden();

  await goTo(page, 'Online Giving', 'Contributions');
  await button(page, 'Giving Settings').click();
  await button(page, 'Configure').click();
  await select(dialog(page), 'Provider', 'Stripe');
  await pressInDialog(page, 'Integrate');
  await page.getByLabel('Account name').fill('Hillside Books');
  await button(page, 'Connect').click();
  await expect(page.getByText('Account Name: Hillside Books')).toBeVisible();
  await button(page, 'Add Fund').click();
  await page.getByLabel('Fund Name').fill('Roof');
  await pressInDialog(page, 'Save');
  await page.getByRole('checkbox', { name: 'Roof' }).check();
  await page.getByLabel('Send the Receipt From').fill('ruth@example.org');
  await button(page, 'Save Settings').click();
  await expect(page.getByText('Saved successfully.')).toBeVisible();

  const link = await page.getByLabel('Copy your giving link').inputValue();
  await page.goto(link);
  await page.getByLabel('Amount').fill('25');
  await button(page, 'Add Fund').click();
  await fill(page, { 'First Name': 'Ann', 'Last Name': 'Lee', 'Email Address': 'ann@example.org' });
  await fill(page, { 'Card number': '4242424242424242', 'Expiry date': '1240', 'Security code': '123' });
  await button(page, 'Give $25.00').click();
  await expect(page.getByText('Thank you for your gift')).toBeVisible();
  await page.goto('/Core/Contributions/OnlineGiving');
  await expect(row(page, '$25.00')).toBeVisible();
});
