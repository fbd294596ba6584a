import { followServiceClock, HURRY, hurryTimers } from './harness/clock';
import { press } from './harness/steps';
import { answerPrompts, expect, pictures, signIn, test } from './harness/test';

test('the question about push messages waits until nobody types and no dialog is open', async ({ page }) => {
  test.slow();
  await page.addInitScript(() => localStorage.setItem('fcmStatus', 'null'));
  await hurryTimers(page);
  await signIn(page, 'administrator', '/Core/Member/Index');
  await press(page, 'More');
  await page.getByRole('menuitem', { name: 'Add New Person' }).click();
  const name = page.getByLabel('First Name');
  const question = page.getByText(/would like to send/);
  await name.pressSequentially('Maximiliana', { delay: 1000 / HURRY });
  await expect(name).toHaveValue('Maximiliana');
  // Long after it would have come, and with nobody typing.
  await page.waitForTimeout(8000 / HURRY);
  await expect(question).toBeHidden();
  await page.getByRole('dialog').getByRole('button', { name: 'Close' }).click();
  await press(page, 'No');
  await expect(question).toBeVisible({ timeout: 20_000 });
  await expect(page.getByRole('dialog')).toHaveCount(1);
});

const ANDROID =
  'Mozilla/5.0 (Linux; Android 15; Pixel 9) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/140.0.0.0 Mobile Safari/537.36';

test("the phone app is offered in a phone's browser, and not in a computer's narrow window", async ({
  page,
  browser,
  baseURL,
}) => {
  test.slow();
  const size = { width: 390, height: 800 };
  const phone = await browser.newContext({ baseURL, viewport: size, userAgent: ANDROID, hasTouch: true, isMobile: true });
  await followServiceClock(phone);
  await answerPrompts(phone);
  await page.setViewportSize(size);
  const pages = [await phone.newPage(), page];
  for (const one of pages) {
    await one.addInitScript(() => localStorage.removeItem('downloadAppReminder'));
    await hurryTimers(one);
    await signIn(one, 'member', '/home');
  }
  const buttons = pages[0].getByRole('dialog', { name: /Download the Mobile App/ }).getByRole('button');
  await expect(buttons).toHaveText(['Remind Me Later', 'Download'], { timeout: 40_000 });
  const tops = await buttons.evaluateAll((all) => all.map((button) => button.getBoundingClientRect().top));
  expect(tops[0]).toBe(tops[1]);
  await pictures(pages[0], 'download-question');
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await phone.close();
});
