import { expectSpoken } from '../harness/accessibility';
import { sentMessages } from '../harness/outbox';
import { accounts, expect, expectAccessible, pictures, signIn, test } from '../harness/test';

test.use({ sparse: true });

test('a guest gives to two funds after a declined card, and staff see one payment', async ({ page }) => {
  await page.goto('/Giving');
  for (const [fund, amount] of [
    // The slash lies beside the point.
    ['General Fund', '60/00'],
    ['Missions', '40'],
  ]) {
    await page.getByLabel('Amount').fill(amount);
    await page.getByRole('radio', { name: fund }).check();
    await page.getByRole('button', { name: 'Add Fund' }).click();
  }
  // A further amount that can't be read isn't left out in silence.
  await page.getByLabel('Amount').fill('12 50');
  await page.getByRole('button', { name: 'Add Fund' }).click();
  await expect(page.getByText('This is not valid')).toBeVisible();
  await page.getByLabel('Amount').clear();
  const fields = {
    'First Name': 'Ann',
    'Last Name': 'Lee',
    'Email Address': 'ann@example.org',
    'Card number': '4000000000000002',
    'Expiry date': '1240',
    'Security code': '123',
  };
  for (const [name, text] of Object.entries(fields)) await page.getByRole('textbox', { name }).fill(text);
  await page.getByRole('switch', { name: 'Add $3.30' }).click();
  await page.getByRole('button', { name: 'Give $103.30' }).click();
  await expect(page.getByText('Your card was declined')).toBeVisible();
  await expectAccessible(page);
  await pictures(page, 'giving');
  await page.getByRole('textbox', { name: 'Card number' }).fill('4242424242424242');
  // The provider may also answer that the charge has failed, and say no more.
  const failed = { Type: 'success', ResultData: { StripeResponse: { Status: 2 } } };
  await page.route(/Giving\/ChargeAccount/, (route) => route.fulfill({ json: failed }), { times: 1 });
  await page.getByRole('button', { name: 'Give $103.30' }).click();
  await expect(page.getByRole('alert').filter({ hasText: 'The payment was not confirmed.' })).toBeVisible();
  await page.getByRole('button', { name: 'Give $103.30' }).click();
  await expect(page.getByText('Thank you for your gift!')).toBeVisible();

  await signIn(page, 'administrator', '/Core/Contributions/OnlineGiving');
  await expect(page.getByRole('row', { name: /Ann Lee.*\$103\.30/ })).toHaveCount(1);
  await page.getByRole('button', { name: 'Giving Settings' }).click();
  await page.getByRole('button', { name: 'Save Settings' }).click();
  await expect(page.getByText('Saved successfully.')).toBeVisible();
});

const WRONG_ADDRESS = { address: 'ann@example', forgotten: '', field: 'Email Address' };
const FORGOTTEN_AMOUNT = { address: 'ann@example.org', forgotten: '5', field: 'Amount' };
for (const [what, { address, forgotten, field }, width, height, counts] of [
  ['a triple press on "Give" that leads to a wrong address', WRONG_ADDRESS, 1366, 680, [1, 2, 3]],
  // A phone counts no taps.
  ['a double tap on "Give" that leads to a wrong address', WRONG_ADDRESS, 412, 732, [1, 1]],
  ['a double tap on "Give" that leads to a forgotten amount', FORGOTTEN_AMOUNT, 390, 560, [1, 1]],
] as const)
  test(`${what} changes nothing on its way`, async ({ page, context }) => {
    await page.setViewportSize({ width, height });
    await page.goto('/Giving');
    await page.getByLabel('Amount').fill('60');
    await page.getByRole('button', { name: 'Add Fund' }).click();
    for (const [name, text] of Object.entries({ 'First Name': 'Ann', 'Last Name': 'Lee', 'Email Address': address }))
      await page.getByRole('textbox', { name }).fill(text);
    await page.getByLabel('Amount').fill(forgotten);
    const give = page.getByRole('button', { name: 'Give $60.00' });
    await give.evaluate((button) => button.scrollIntoView({ block: 'center' }));
    const box = (await give.boundingBox())!;
    const at = { x: box.x + box.width / 2, y: box.y + box.height / 2, button: 'left' } as const;
    const mouse = await context.newCDPSession(page);
    // By their own times, the presses come 0.2 s apart.
    let timestamp = Date.now() / 1000;
    for (const clickCount of counts) {
      await mouse.send('Input.dispatchMouseEvent', { type: 'mousePressed', ...at, clickCount, timestamp });
      await mouse.send('Input.dispatchMouseEvent', { type: 'mouseReleased', ...at, clickCount, timestamp: timestamp + 0.05 });
      await expect(page.getByLabel(field)).toBeFocused();
      // Until the page has come to rest.
      await page.waitForTimeout(500);
      timestamp += 0.2;
    }
    await expect(page.getByRole('switch', { checked: true })).toHaveCount(0);
    await expect(give).toBeVisible();
  });

test('whoever signs in from the giving page comes back to it', async ({ page }) => {
  await page.goto('/Giving');
  await page.getByRole('button', { name: 'Log In' }).click();
  await page.getByLabel('Username').fill(accounts.member.name);
  await page.getByRole('textbox', { name: 'Password' }).fill(accounts.member.password);
  await page.getByRole('button', { name: 'Log In' }).click();
  await expect(page.getByText('Logged in as')).toBeVisible();
  await expect(page).toHaveURL(/\/Giving$/);
});

test('an administrator connects another account and comes back to the integrations', async ({ page }) => {
  await signIn(page, 'administrator', '/Core/Integration');
  await page.getByRole('button', { name: 'Disconnect' }).click();
  await page.getByRole('button', { name: 'Disconnect' }).last().click();
  await page.getByRole('button', { name: 'Configure' }).click();
  await page.getByRole('combobox', { name: 'Provider' }).click();
  await page.getByRole('option', { name: 'Stripe' }).click();
  await page.getByRole('dialog').getByRole('button', { name: 'Integrate' }).click();
  await page.getByLabel('Account name').fill('New Books');
  const exchanged = page.waitForResponse(/ConnectStripeAccount/, { timeout: 0 });
  await page.getByRole('button', { name: 'Connect' }).click();
  await exchanged;
  await expect(page.getByText('Account Name: New Books')).toBeVisible();
  await expectAccessible(page);
});

test('a gift every two weeks goes through PayPal and returns to the thanks', async ({ page, service }) => {
  await signIn(page, 'administrator', '/Core/Contributions/OnlineGiving/Settings');
  await page.getByRole('button', { name: 'Disconnect' }).click();
  await page.getByRole('button', { name: 'Disconnect' }).last().click();
  await page.getByRole('button', { name: 'Configure' }).click();
  await page.getByLabel('Business Email').fill('gifts+grace@demo.church');
  await page.getByRole('dialog').getByRole('button', { name: 'Integrate' }).click();
  const link = await page.getByLabel('Copy your giving link').inputValue();
  await page.goto(link);
  await page.getByLabel('Amount').fill('25');
  await page.getByRole('switch', { name: 'Recurring' }).click();
  await page.getByRole('combobox', { name: 'Frequency' }).click();
  await page.getByRole('option', { name: 'Every 2 Weeks' }).click();
  await pictures(page, 'giving-paypal');
  // The payment page is slow to come.
  const give = page.getByRole('button', { name: 'Give $25.00' });
  let open = () => {};
  const opened = new Promise<void>((resolve) => (open = resolve));
  await page.route(/\/service\/paypal/, (route) => opened.then(() => route.continue()));
  // Until that page is there, the browser answers no more questions about this one.
  const locked = give.evaluate(
    (button) => new Promise((done) => new MutationObserver(done).observe(button, { attributeFilter: ['disabled'] })),
  );
  await give.click({ noWaitAfter: true });
  await locked;
  open();
  await expect(page.getByText('25.00 USD every 2 weeks')).toBeVisible();
  for (const [name, text] of Object.entries({ 'First name': 'Ann', 'Last name': 'Lee', Email: 'ann@example.org' }))
    await page.getByLabel(name).fill(text);
  await page.getByRole('button', { name: 'Pay now' }).click();
  await expect(page.getByText('Thank you for your gift!')).toBeVisible();
  expect(await sentMessages(service, { to: 'ann@example.org' })).toHaveLength(1);
  // A friend is sent the address, and the giver opens it again next month.
  await expect(page).toHaveURL(/\/Giving\/\w+$/);
  await page.reload();
  await expect(page.getByLabel('Amount')).toBeVisible();

  // From a page of the church's own, in whose frame PayPal doesn't open.
  await page.goto('/3rdpartylicenses.txt');
  await page.setContent(`<iframe src="${link}?isEmbed=true" width="700" height="700"></iframe>`);
  const embedded = page.frameLocator('iframe');
  await embedded.getByLabel('Amount').fill('30');
  await embedded.getByRole('button', { name: 'Give $30.00' }).click();
  await expect(page.getByText('30.00 USD')).toBeVisible();
});

test('a member saves a bank account, verifies it and gives with it', async ({ page }) => {
  await signIn(page, 'member', '/Giving');
  // As it is at twice the size.
  await page.setViewportSize({ width: 700, height: 450 });
  await page.getByLabel('Amount').fill('100');
  await page.getByRole('button', { name: 'Add Fund' }).click();
  await expectSpoken(page, 'General Fund: $100.00');
  await expect(page.getByRole('listitem').filter({ hasText: '$100.00' })).toBeInViewport({ ratio: 0.9 });
  await page.getByRole('button', { name: 'Add Fund' }).click();
  await expect(page.getByText('This field is required')).toBeHidden();
  await page.setViewportSize({ width: 1400, height: 900 });
  await page.getByRole('combobox', { name: 'Payment Method' }).click();
  await page.getByRole('option', { name: 'ACH Bank Transfer' }).click();
  await page.getByLabel('Bank Routing Number').fill('110000000');
  const [number, repeated] = await page.getByLabel('Bank Account Number').all();
  // Copied from the bank's page, and then typed.
  await number.fill('000123456789 ');
  await repeated.fill('000123456789');
  await page.getByRole('button', { name: 'Continue' }).click();
  await page.getByRole('button', { name: 'Verify' }).click();
  await page.getByLabel('Micro-Deposit #1').fill('0.32');
  await page.getByLabel('Micro-Deposit #2').fill('45');
  await page.keyboard.press('Enter');
  await expect(page.getByRole('dialog')).toBeHidden();
  await page.getByText('6789').click();
  await page.getByRole('switch', { name: 'Add $0.81' }).click();
  await expectAccessible(page);
  await pictures(page, 'giving-member');
  await page.getByRole('button', { name: 'Give $100.81' }).click();
  await expect(page.getByText('Thank you for your gift!')).toBeVisible();
});
