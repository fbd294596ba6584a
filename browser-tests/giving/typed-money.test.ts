import { expect, test } from '../harness/test';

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
