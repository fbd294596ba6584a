import type { Page } from '@playwright/test';
import { expectFocus, expectSpoken } from '../harness/accessibility';
import { serviceClient } from '../harness/client';
import { drawLate } from '../harness/clock';
import { dialog, pressInDialog } from '../harness/steps';
import { accounts, expect, expectAccessible, pictures, signIn, siteOf, test } from '../harness/test';
import { fillName, formPath, openForms, row } from './steps';

const submit = (page: Page) => page.getByRole('button', { name: 'Submit' }).click();

async function readNewest(page: Page, form: string): Promise<void> {
  await openForms(page);
  await page.getByRole('button', { name: form, exact: true }).click();
  await row(page, 'Noa Newcomer').getByRole('button', { name: 'View Submission' }).click();
}

test('a visitor on a phone hands in a file and a signature, which staff see and keep when they correct', async ({
  page,
  service,
}) => {
  await page.setViewportSize({ width: 390, height: 800 });
  await drawLate(page);
  await page.goto(await formPath(service, 'Camp Registration'));
  // The page leads there as it draws the errors: a quick second press would come before anything later.
  await page.getByRole('textbox', { name: 'First Name' }).evaluate((field) => {
    const note = () => (field.dataset['isLedTo'] ??= String(document.activeElement === field));
    new MutationObserver(note).observe(field, { attributeFilter: ['aria-invalid'] });
  });
  await submit(page);
  await expect(page.getByRole('textbox', { name: 'First Name' })).toHaveAttribute('data-is-led-to', 'true');
  await fillName(page);
  await page.getByRole('combobox', { name: 'T-shirt size' }).click();
  await page.getByRole('option', { name: 'M', exact: true }).click();
  await page.getByRole('radio', { name: 'No' }).check();
  await page.locator('canvas').hover();
  await page.mouse.down();
  await page.locator('canvas').hover({ position: { x: 30, y: 30 } });
  await page.locator('canvas').hover({ position: { x: 200, y: 40 } });
  await page.mouse.up();

  // The line drops.
  await page.route(/UploadFieldFile/, (route) => route.abort(), { times: 1 });
  await page
    .locator('input[type=file]')
    .setInputFiles({ name: 'card.pdf', mimeType: 'application/pdf', buffer: Buffer.from('%PDF') });
  const again = page.getByRole('button', { name: 'Try again' });
  await expect(again).toBeVisible();
  await submit(page);
  await expect(page.getByText("This file isn't attached.")).toBeVisible();
  await expect(page.getByRole('button', { name: 'Select File' })).toBeFocused();

  let arrive = () => {};
  const arrived = new Promise<void>((resolve) => (arrive = resolve));
  await page.route(/UploadFieldFile/, (route) => arrived.then(() => route.continue()));
  await again.click();
  await submit(page);
  const wait = page.getByText('Please wait until the file has been uploaded, then try again.');
  await expect(wait).toBeVisible();
  arrive();
  await expect(wait).toBeHidden();
  await pictures(page, 'form-camp');
  await expectAccessible(page);
  await submit(page);
  await expect(page.getByText('The form was submitted successfully.')).toBeVisible();

  await page.setViewportSize({ width: 1400, height: 900 });
  await readNewest(page, 'Camp Registration');
  const signature = dialog(page).getByRole('img', { name: "Parent's signature" });
  await pressInDialog(page, 'Edit');
  await expect(signature).toHaveAttribute('src', /api\/files/);
  await pressInDialog(page, 'Save');
  await expect(dialog(page)).toContainText('Submission Details');
  await expect(signature).toBeVisible();
  await pictures(page, 'form-submission');
  const file = page.waitForEvent('download');
  await pressInDialog(page, 'card.pdf');
  expect((await file).suggestedFilename()).toBe('card.pdf');
});

test('an English form leaves a visitor, and their other tabs, the language that they read in', async ({ page, service }) => {
  await page.goto(`${siteOf(service, 'grace')}/guest`);
  await page.getByRole('button', { name: 'English' }).click();
  await page.getByRole('radio', { name: 'Español' }).click();
  await pressInDialog(page, 'Apply');
  await expect(page.getByText('Crear cuenta')).toBeVisible();
  await page.getByText('Plan your first visit').click();
  await page.getByText('Tell us that you are coming').click();
  await expect(page.getByRole('button', { name: 'Submit' })).toBeVisible();
  const other = await page.context().newPage();
  await other.goto(`${siteOf(service, 'grace')}/guest`);
  await other.getByRole('button', { name: 'Español' }).click();
  await other.getByRole('radio', { name: 'Français' }).click();
  await pressInDialog(other, 'Aplicar');
  await expect(other.getByRole('button', { name: 'Français' })).toBeVisible();
  await page.goBack();
  await expect(page.getByRole('button', { name: 'Atrás' })).toBeVisible();
  await other.reload();
  await expect(other.getByRole('button', { name: 'Français' })).toBeVisible();
});

test('a submission whose answer got lost is sent again and counts once, with its answer of 0', async ({ page, service }) => {
  await page.goto(await formPath(service, 'Visitor Card'));
  await fillName(page);
  await page.getByLabel('How many children').fill('0');
  await page.route(/SaveUserEntry/, (route) => route.fetch().then(() => route.abort()), { times: 1 });
  const lost = page.waitForEvent('requestfailed');
  await submit(page);
  await lost;
  await expect(page.getByRole('alert').getByRole('button', { name: 'OK' })).toBeVisible();
  await submit(page);
  await expect(page.getByText('We are glad that you came.')).toBeVisible();

  await readNewest(page, 'Visitor Card');
  await expect(dialog(page).locator('custom-field', { hasText: 'How many children' }).locator('.value')).toHaveText('0');
  await pressInDialog(page, 'Close');
  await expect(row(page, 'Noa Newcomer')).toHaveCount(1);
});

const ONCE_FOR_MEMBERS = { IsVisibleToMemberAccess: true, LimitFormToOnlyMembers: true, LimitMemberResponses: 1 };

test("a form leaves the member's menu with their last answer, and then apologizes", async ({ page, service }) => {
  const path = await formPath(service, 'Visitor Card', ONCE_FOR_MEMBERS);
  await signIn(page, 'member');
  const item = page.getByRole('link', { name: 'Visitor Card' });
  await item.click();
  await expect(page.getByRole('textbox', { name: 'First Name' })).not.toBeEmpty();
  await pictures(page, 'form-member');
  await submit(page);
  await expect(page.getByText('We are glad that you came.')).toBeVisible();
  await expect(item).toHaveCount(0);
  await page.goto(path);
  await expect(page.getByText('You have reached the maximum number')).toBeVisible();
  await expectAccessible(page);
});

test('a member who opened a form by its link gets home from it, also after the thanks', async ({ page, service }) => {
  const path = await formPath(service, 'Visitor Card');
  await signIn(page, 'member', path);
  await page.getByRole('button', { name: 'Back' }).click();
  await expect(page).toHaveURL(/\/home$/);
  // A new tab.
  const tab = await page.context().newPage();
  await tab.goto(path);
  await fillName(tab);
  await submit(tab);
  await expect(tab.getByRole('heading', { name: 'Thank You' })).toBeVisible();
  await tab.getByRole('button', { name: 'Back' }).click();
  await expect(tab).toHaveURL(/\/home$/);
});

test('a form for members leads through signing in and back, and says so when it is closed meanwhile', async ({
  page,
  service,
}) => {
  const { CurrentChurchServiceId: church } = await (await serviceClient(service))('Account/GetCurrentUserSettings');
  await page.goto(`/${church}${await formPath(service, 'Visitor Card')}`);
  await expect(page.getByRole('button', { name: 'Submit' })).toBeVisible();
  await page.getByRole('button', { name: 'Log In' }).click();
  await expect(page.getByLabel('Username')).toBeVisible();
  await page.goto(await formPath(service, 'Visitor Card', ONCE_FOR_MEMBERS));
  await expect(page.getByText('Please login to be able to access the form.')).toBeVisible();
  await page.getByRole('button', { name: 'Log In' }).click();
  await page.getByLabel('Username').fill(accounts.member.name);
  await page.getByRole('textbox', { name: 'Password' }).fill(accounts.member.password);
  await page.getByRole('button', { name: 'Log In' }).click();
  await expect(page.getByRole('radio', { name: 'A friend' })).toBeVisible();
  await formPath(service, 'Visitor Card', { IsShared: false });
  await submit(page);
  await expect(page.getByText('This form is no longer available.')).toBeVisible();
});

test('who has only a keyboard signs by typing their name, which staff see as a picture', async ({ page, service }) => {
  await page.goto(await formPath(service, 'Camp Registration'));
  const isSigned = () =>
    page.locator('canvas').evaluate((canvas: HTMLCanvasElement) => {
      const { data } = canvas.getContext('2d')!.getImageData(0, 0, canvas.width, canvas.height);
      return new Set(new Uint32Array(data.buffer)).size > 1;
    });
  const name = page.getByRole('textbox', { name: "Parent's signature" });
  await name.fill('Grace Hayes');
  expect(await isSigned()).toBe(true);
  await pictures(page, 'typed-signature');
  await name.fill('');
  expect(await isSigned()).toBe(false);

  await fillName(page);
  const size = page.getByRole('combobox', { name: 'T-shirt size' });
  for (const key of ['Enter', 'ArrowDown', 'ArrowDown', 'Enter']) await size.press(key);
  await page.getByRole('radio', { name: 'No' }).press('Space');
  await name.fill('Grace Hayes');
  await page.getByRole('button', { name: 'Submit' }).press('Enter');
  await expectSpoken(page, 'The form was submitted successfully.');
  await expectFocus(page);
  await readNewest(page, 'Camp Registration');
  const signature = dialog(page).getByRole('img', { name: "Parent's signature" });
  await expect(signature).toHaveJSProperty('complete', true);
  expect(await signature.evaluate((picture: HTMLImageElement) => picture.naturalWidth)).toBeGreaterThan(100);
});
