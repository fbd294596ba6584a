import type { Locator, Page } from '@playwright/test';
import encodeQR from 'qr';
import { pressOften } from './harness/steps';
import { expect, signIn, test } from './harness/test';

test('a dialog takes the focus, keeps it, and gives it back', async ({ page }) => {
  await page.goto('/gallery/dialogs');
  const opener = page.getByRole('button', { name: 'Editor', exact: true });
  await opener.focus();
  await page.keyboard.press('Enter');
  const dialog = page.getByRole('dialog', { name: 'Edit Mariam Girgis' });
  await expect(dialog).toBeVisible();
  for (let step = 0; step < 20; step++) {
    await page.keyboard.press('Tab');
    expect(await dialog.evaluate((element) => element.contains(document.activeElement))).toBe(true);
  }
  await page.keyboard.press('Escape');
  await expect(dialog).toBeHidden();
  await expect(opener).toBeFocused();
});

test("the browser's Back closes one dialog of two; what the other saves is in the list, and the address is clean", async ({
  page,
}) => {
  await signIn(page, 'administrator', '/Core/Member/Index');
  await page.getByRole('row', { name: 'Abigail Fisher' }).getByRole('button', { name: 'More' }).click();
  const list = page.url();
  await page.getByRole('menuitem', { name: 'Edit', exact: true }).click();
  const dialogs = page.getByRole('dialog');
  const person = page.locator('modal-dialog').first();
  await person.getByLabel('First Name').fill('Aaa');
  await person.locator('pn-member-family').scrollIntoViewIfNeeded();
  await person.getByRole('button', { name: 'New Person' }).click();
  await expect(page).toHaveURL(/extraModal:/);
  await expect(dialogs).toHaveCount(2);

  await page.goBack();
  await expect(dialogs).toHaveCount(1);
  await expect(person.getByLabel('First Name')).toHaveValue('Aaa');
  await person.getByRole('button', { name: 'Save' }).click();
  await expect(page.getByRole('row', { name: 'Aaa Fisher' })).toBeVisible();
  await expect(page).toHaveURL(list);
});

test('a person’s open record is printed to its end, and without the list behind it', async ({ page }) => {
  await signIn(page, 'administrator', '/Core/Member/Index');
  await page.getByRole('row', { name: 'Abigail Fisher' }).getByText('Abigail Fisher').click();
  const end = page.getByRole('dialog').getByText('Family', { exact: true });
  await end.scrollIntoViewIfNeeded();
  await page.emulateMedia({ media: 'print' });
  await page.setViewportSize({ width: 700, height: 500 });
  await expect(page.locator('main')).toBeHidden();
  const sheets = () => page.evaluate(() => document.documentElement.scrollHeight / innerHeight);
  await expect.poll(sheets).toBeGreaterThan(2);
  await page.emulateMedia({ media: null });
});

/** As a person does who presses everything twice: what opens or closes after the first half lies under the second. */
async function pressTwice(page: Page, button: Locator): Promise<void> {
  await button.click({ trial: true });
  await pressOften(page, button, 2, 100);
}

test('a double click opens one dialog, and closes one', async ({ page }) => {
  await signIn(page, 'administrator', '/Core/Member/Index');
  const dialogs = page.getByRole('dialog');
  await pressTwice(page, page.getByRole('button', { name: 'Add People' }));
  await expect(dialogs.getByLabel('Select Person')).toBeFocused();
  await expect(dialogs).toHaveCount(1);
  await page.keyboard.press('Escape');
  await expect(dialogs).toHaveCount(0);

  await page.getByRole('row', { name: 'Abigail Fisher' }).getByRole('button', { name: 'More' }).click();
  await pressTwice(page, page.getByRole('menuitem', { name: 'Edit', exact: true }));
  await page.getByRole('button', { name: 'New Person' }).click();
  await expect(dialogs).toHaveCount(2);
  const relative = dialogs.last();
  await relative.getByLabel('First Name').fill('Zadok');
  await relative.getByLabel('Last Name').fill('Fisher');
  await pressTwice(page, relative.getByRole('button', { name: 'Add', exact: true }));
  await expect(dialogs.getByText('Zadok Fisher')).toBeVisible();
  await expect(dialogs).toHaveCount(1);
});

test('a press counts, although the field that it leaves then says what is missing', async ({ page }) => {
  await signIn(page, 'administrator', '/Account/UsersRoles');
  await page.getByRole('button', { name: 'Add Role' }).click();
  await expect(page.getByLabel('Role Name').last()).toBeFocused();
  const box = page.getByRole('checkbox', { name: 'Delete' }).first();
  // A finger takes longer than the page needs to draw a message.
  await box.click({ delay: 100 });
  await expect(box).toBeChecked();
  await expect(page.getByText('This field is required')).toBeVisible();
});

test.describe('on a phone', () => {
  test.use({ viewport: { width: 390, height: 700 } });

  test("a page's filter opens from the title bar and comes back to its place", async ({ page }) => {
    await page.goto('/gallery/dialogs');
    await expect(page.getByLabel('City')).toBeHidden();
    await page.getByRole('button', { name: 'More actions' }).click();
    await page.getByRole('menuitem', { name: 'Filter' }).click();
    await page.getByLabel('City').fill('Leeds');
    await page.getByRole('button', { name: 'Apply' }).click();
    await expect(page.getByText('Applied: Leeds')).toBeVisible();
    await expect(page.locator('[action-menu-filter] + p')).toContainText('Applied');
  });

  test('a dialog fills the screen with its buttons in its title bar', async ({ page }) => {
    await page.goto('/gallery/dialogs');
    await page.getByRole('button', { name: 'Editor', exact: true }).click();
    const dialog = page.getByRole('dialog');
    await expect(dialog.locator('header').getByRole('button', { name: 'Save' })).toBeVisible();
    expect(await dialog.boundingBox()).toMatchObject({ x: 0, width: 390, height: 700 });
  });
});

test('a QR code is read from the camera', async ({ page }) => {
  const dots = encodeQR('c-4711', 'raw');
  // A drawing of the code stands in for the camera.
  await page.addInitScript((code: boolean[][]) => {
    navigator.mediaDevices.getUserMedia = async () => {
      const canvas = document.createElement('canvas');
      canvas.width = canvas.height = (code.length + 8) * 8;
      const context = canvas.getContext('2d')!;
      setInterval(() => {
        context.fillStyle = 'white';
        context.fillRect(0, 0, canvas.width, canvas.height);
        context.fillStyle = 'black';
        code.forEach((row, y) => row.forEach((dark, x) => dark && context.fillRect((x + 4) * 8, (y + 4) * 8, 8, 8)));
      }, 50);
      return canvas.captureStream();
    };
  }, dots);
  await page.goto('/gallery/dialogs');
  await page.getByRole('button', { name: 'Scan' }).click();
  await expect(page.getByText('c-4711')).toBeVisible();
  await expect(page.getByRole('dialog')).toBeHidden();
});
