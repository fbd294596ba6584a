import type { Page } from '@playwright/test';
import { button, dialog, holdUp, press } from './harness/steps';
import { expect, signIn, test } from './harness/test';

test.use({ losesFiles: true });

const FILES = /\/chunk-[\w-]+\.js/;
const failure = (page: Page) => page.locator('.toast-error');

/** From now on no further file of the program arrives, until the function that it gives is called. */
async function loseFiles(page: Page): Promise<() => Promise<void>> {
  await page.waitForLoadState('networkidle');
  await page.route(FILES, (route) => route.abort());
  return () => page.unroute(FILES);
}

/** Presses in vain, and once more when the files arrive again. */
async function pressTwice(page: Page, pressIt: () => Promise<void>): Promise<void> {
  const findFiles = await loseFiles(page);
  await pressIt();
  await expect(failure(page)).toBeVisible();
  await findFiles();
  await pressIt();
}

test('a gift can be paid although the payment form was lost twice, without a new start', async ({ page }) => {
  let losses = 0;
  await page.route(FILES, async (route) => {
    const answer = await route.fetch();
    if (/selectors:\[\[.pn-stripe-select-payment/.test(await answer.text())) await route.abort().then(() => losses++);
    else await route.fulfill({ response: answer });
  });
  await page.goto('/Giving');
  // Whoever has looked around for a while has as many entries as the browser keeps.
  await page.evaluate(() => performance.setResourceTimingBufferSize(20));
  await page.getByLabel('Amount').fill('60');
  await page.getByRole('radio', { name: 'General Fund' }).check();
  await press(page, 'Add Fund');
  await expect(failure(page)).toBeVisible();
  await expect.poll(() => losses).toBe(2);
  await page.unroute(FILES);
  await expect(page.getByRole('textbox', { name: 'Card number' })).toBeVisible();
  await expect(button(page, 'Update Now')).toBeHidden();
});

test('a page whose files are lost at the start is the one that another try opens', async ({ page }) => {
  await page.route(FILES, async (route) => {
    const answer = await route.fetch();
    if ((await answer.text()).includes('amount-error')) await route.abort();
    else await route.fulfill({ response: answer });
  });
  await page.goto('/Giving');
  await expect(page.getByRole('alert')).toContainText('could not start');
  await page.unroute(FILES);
  await press(page, 'Try again');
  await expect(page.getByLabel('Amount')).toBeVisible();
});

test('a date field opens its calendar after a press in vain', async ({ page }) => {
  await signIn(page, 'administrator', '/Core/Contributions/Add');
  await pressTwice(page, () => button(page, 'Open the calendar').first().click());
  await expect(page.getByRole('dialog')).toBeVisible();
});

test('a dialog opens once, however often its button is pressed while its code is on the way', async ({ page }) => {
  await signIn(page, 'administrator', '/Core/Member/Index');
  await page.waitForLoadState('networkidle');
  await holdUp(page, FILES);
  await button(page, 'Add People').dblclick();
  await expect(dialog(page).getByLabel('Select Person')).toBeVisible();
  await expect(page.getByRole('dialog')).toHaveCount(1);
});

test('help opens with the second press, and so does its guide', async ({ page }) => {
  await signIn(page);
  const openHelp = () => press(page.getByRole('navigation', { name: 'Menu' }), 'Help');
  await pressTwice(page, openHelp);
  await expect(failure(page)).toBeHidden();
  const findFiles = await loseFiles(page);
  await press(page, 'Onboarding Guide');
  await expect(failure(page)).toBeVisible();
  await findFiles();
  await openHelp();
  await press(page, 'Onboarding Guide');
  await expect(page.locator('.driver-popover')).toBeVisible();
});

/** As after a deployment: the files of the version that is open are gone. */
async function deployNewVersion(page: Page): Promise<void> {
  await page.waitForLoadState('networkidle');
  await page.route(FILES, (route) => route.fulfill({ status: 404 }));
  await page.route(/index\.html/, (route) => route.fulfill({ body: '<script src="main-new.js"></script>' }));
}

test('after a newer version took the place of the files, it is offered, and what was typed stays', async ({ page }) => {
  await signIn(page, 'administrator', '/Core/Contributions/Add');
  const note = page.getByRole('textbox').last();
  await note.fill('For the roof');
  await deployNewVersion(page);
  await press(page.getByRole('navigation', { name: 'Menu' }), 'Help');
  await press(page, 'Update Now');
  await press(dialog(page), 'Cancel');
  await expect(note).toHaveValue('For the roof');
  const asked: string[] = [];
  page.on('dialog', (question) => (asked.push(question.message()), void question.accept()));
  await press(page.getByRole('navigation', { name: 'Menu' }), 'Help');
  await press(page, 'Update Now');
  await Promise.all([page.waitForEvent('load'), press(dialog(page), 'OK')]);
  // The person has said yes once.
  expect(asked).toEqual([]);
});

test('a page that a newer version left without its files starts again by itself, but only once', async ({ page }) => {
  let starts = 0;
  page.on('load', () => starts++);
  await deployNewVersion(page);
  await page.goto('/Giving');
  await expect(page.getByRole('alert')).toContainText('could not start');
  await expect.poll(() => starts).toBe(2);
});

test('a start without the program itself says so and offers another try', async ({ page }) => {
  await page.route(/\/main-/, (route) => route.abort());
  await page.goto('/Giving');
  await expect(page.getByRole('alert')).toContainText('could not start');
  await page.unroute(/\/main-/);
  await press(page, 'Try again');
  await expect(page.getByLabel('Amount')).toBeVisible();
});

test('a giver is asked before the new version comes, though the question is lost, too', async ({ page }) => {
  await page.goto('/Giving');
  await deployNewVersion(page);
  await page.getByLabel('Amount').fill('60');
  await page.getByRole('radio', { name: 'General Fund' }).check();
  await press(page, 'Add Fund');
  const question = page.waitForEvent('dialog');
  const isPressed = press(page, 'Update Now');
  expect((await question).message()).toContain('may not be saved');
  const isNew = page.waitForEvent('load');
  await (await question).accept();
  await Promise.all([isPressed, isNew]);
});

test('a giver who has typed the card as the new version comes reads that the gift was made', async ({ page }) => {
  await page.goto('/Giving');
  await page.getByLabel('Amount').fill('60');
  await press(page, 'Add Fund');
  const payer = { 'First Name': 'Ann', 'Last Name': 'Lee', 'Email Address': 'ann@example.org' };
  const card = { 'Card number': '4242424242424242', 'Expiry date': '1240', 'Security code': '123' };
  for (const [name, text] of Object.entries({ ...payer, ...card })) await page.getByRole('textbox', { name }).fill(text);
  await deployNewVersion(page);
  await press(page, 'Give $60.00');
  await expect(page.getByText('Thank you for your gift!')).toBeVisible();
});
