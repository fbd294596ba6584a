import { expect, signIn, test } from '../harness/test';

/** Types as somebody who knows the program: each key comes that many milliseconds after the one before. */
const QUICK = { delay: 80 };

test('two sums typed one after the other are two sums, also when the page is too busy to be drawn before Enter', async ({
  page,
}) => {
  await page.goto('/Giving');
  const amount = page.getByLabel('Amount');
  const lines = page.locator('section li');
  await amount.evaluate((box: HTMLInputElement) => {
    box.value = '33,33';
    box.dispatchEvent(new Event('input', { bubbles: true }));
    box.form!.requestSubmit();
  });
  await page.getByRole('radio', { name: 'Missions' }).check();
  await amount.pressSequentially('66.67\n', QUICK);
  await expect(lines).toHaveText([/33\.33/, /66\.67/]);
  await expect(page.getByRole('button', { name: 'Give $100.00' })).toBeVisible();
});

test('digits that a Japanese input method composes are given once, and with their point', async ({ page }) => {
  await page.goto('/Giving');
  await page.getByLabel('Amount').click();
  const device = await page.context().newCDPSession(page);
  for (const text of ['30', '30。', '30。50'])
    await device.send('Input.imeSetComposition', { text, selectionStart: text.length, selectionEnd: text.length });
  await device.send('Input.insertText', { text: '30。50' });
  await page.getByRole('button', { name: 'Add Fund' }).click();
  await expect(page.getByRole('button', { name: 'Give $30.50' })).toBeVisible();
});

test('an amount that was typed but not added is asked about before the gift goes out', async ({ page }) => {
  await signIn(page, 'member', '/Giving');
  const amount = page.getByLabel('Amount');
  await amount.pressSequentially('50\n', QUICK);
  await amount.pressSequentially('20', QUICK);
  const charges: unknown[] = [];
  page.on('request', (request) => /ChargeAccount/.test(request.url()) && charges.push(request.postDataJSON().Amount));
  await page.getByRole('button', { name: 'Give $50.00' }).click();
  await expect(page.getByRole('alert').filter({ hasText: 'Not added yet' })).toBeVisible();
  await expect(amount).toBeFocused();
  await amount.press('Enter');
  await expect(page.getByText('Not added yet')).toBeHidden();
  for (const [name, text] of Object.entries({
    'Card number': '4242424242424242',
    'Expiry date': '1240',
    'Security code': '123',
  }))
    await page.getByRole('textbox', { name }).fill(text);
  await page.getByRole('button', { name: 'Give $70.00' }).click();
  await expect(page.getByText('Thank you for your gift!')).toBeVisible();
  expect(charges).toEqual([70]);
});

/** Runs in the page, as browsers translate: new elements take the place of each text, and the program's own is gone. */
function translatePage(): void {
  const texts = document.createTreeWalker(document.body, NodeFilter.SHOW_TEXT);
  const found: Text[] = [];
  while (texts.nextNode()) found.push(texts.currentNode as Text);
  for (const text of found) {
    if (!text.data.trim() || text.parentElement!.closest('[translate=no], script, style')) continue;
    text.replaceWith(Object.assign(document.createElement('font'), { textContent: text.data }));
  }
}

test('in a page that the browser has translated the button names the sum that is charged', async ({ page }) => {
  await page.goto('/Giving');
  const add = async (fund: string, amount: string) => {
    await page.getByLabel('Amount').fill(amount);
    await page.getByRole('radio', { name: fund }).check();
    await page.getByRole('button', { name: 'Add Fund' }).click();
  };
  await add('General Fund', '60');
  await expect(page.getByRole('button', { name: 'Give $60.00' })).toBeVisible();
  await page.evaluate(translatePage);
  await add('Missions', '40');
  await expect(page.getByRole('button', { name: 'Give $100.00' })).toBeVisible();
});
