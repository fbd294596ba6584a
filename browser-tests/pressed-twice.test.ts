import type { Locator, Page } from '@playwright/test';
import { churchInMenu } from './admin/steps';
import { button, dialog, pressOften } from './harness/steps';
import { accounts, expect, signIn, siteOf, test } from './harness/test';
import { paletteItem } from './pages/builder-steps';

const menu = (page: Page) => page.getByRole('navigation', { name: 'Menu' });

/** In milliseconds, between the two presses. */
const GAP = 200;

/** After a quick answer. */
async function pressSecondHalf(page: Page): Promise<void> {
  await page.mouse.down({ clickCount: 2 });
  await page.mouse.up({ clickCount: 2 });
  await page.waitForTimeout(500);
}

test('whoever presses everything twice, as many older people do, gets what they pressed, and once', async ({ page }) => {
  const pressTwice = async (name: string, within = page.locator('body')) => {
    await expect(button(within, name)).toBeVisible();
    await pressOften(page, button(within, name), 2, GAP);
    await page.waitForTimeout(500);
  };
  await signIn(page, 'administrator', '/Core/Contributions/OnlineGiving/Settings');
  await pressOften(page, button(page, 'Deactivate Online Giving'), 1, 0);
  await expect(button(page, 'Activate Online Giving')).toBeVisible();
  await pressSecondHalf(page);
  await expect(button(page, 'Activate Online Giving')).toBeVisible();

  await page.goto('/FormsList');
  await page.getByRole('button', { name: 'Create Form' }).click();
  await expect(paletteItem(page, 'Text Entry')).toBeVisible();
  const questions = dialog(page).locator('pn-com');
  const before = await questions.count();
  await pressOften(page, paletteItem(page, 'Text Entry'), 2, GAP);
  await page.waitForTimeout(500);
  await expect(questions).toHaveCount(before + 1);

  // On a phone, "Save" stands in the title bar.
  for (const width of [1400, 390]) {
    await page.setViewportSize({ width, height: 800 });
    await page.goto('/Core/Dashboard(modal:ManageSchedule/%2FMeetings%2FSchedule%2FNew)');
    await dialog(page).getByLabel('Title').fill('Gala');
    await button(dialog(page), 'Add Session').click();
    await dialog(page).getByRole('textbox', { name: 'Topic' }).fill('Welcome');
    await pressTwice('Save', dialog(page));
    await expect(button(dialog(page), 'Add Session')).toBeVisible();
  }

  await page.goto('/articles/add');
  for (const name of ['More: Text', 'Text']) await pressTwice(name, page.locator('pn-editor'));
  await expect(page.locator('.jodit-color-picker')).toBeVisible();
  await page.setViewportSize({ width: 1400, height: 900 });

  await page.goto('/Core/Dashboard');
  await pressTwice('Confessions', menu(page));
  await expect(button(menu(page), 'Confessions')).toHaveAttribute('aria-expanded', 'true');
  await pressTwice('Grace Church', menu(page));
  const youth = menu(page).getByRole('link', { name: 'Youth Ministry' });
  await expect(youth).toBeVisible();
  await pressOften(page, youth, 2, GAP);
  await expect(churchInMenu(page)).toHaveText('Youth Ministry');
  await page.waitForTimeout(500);
  await expect(churchInMenu(page)).toHaveText('Youth Ministry');
});

test('a password that was changed by a double press is told as changed, and nothing else', async ({ page }) => {
  await signIn(page, 'leader', '/Account/ChangePassword');
  await page.getByRole('textbox', { name: 'Old Password' }).fill(accounts.leader.password);
  await page.getByRole('textbox', { name: 'New Password' }).fill('Another-2026');
  await pressOften(page, button(page.locator('form'), 'Change Password'), 1, 0);
  await expect(page.getByText('Your password was changed.')).toBeVisible();
  await pressSecondHalf(page);
  await expect(page.getByText('The old password is incorrect.')).toBeHidden();
});

test('a hand that trembles presses what it means, and drags nothing', async ({ page, service }) => {
  const press = async (target: Locator) => {
    await target.click({ trial: true });
    const { x, y, width, height } = (await target.boundingBox())!;
    await page.mouse.move(x + width / 2, y + height / 2);
    await page.mouse.down();
    await page.mouse.move(x + width / 2 + 6, y + height / 2 + 3, { steps: 3 });
    await page.mouse.up();
  };
  await page.goto(siteOf(service, 'grace'));
  await press(page.getByRole('link', { name: 'Plan your first visit' }).locator('img'));
  await expect(page.getByText('Come as you are')).toBeVisible();

  await signIn(page);
  await press(menu(page).getByRole('link', { name: 'Forms', exact: true }));
  await button(page, 'Create Form').click();
  const questions = dialog(page).locator('pn-com');
  await expect(paletteItem(page, 'Text Entry')).toBeVisible();
  const before = await questions.count();
  await press(paletteItem(page, 'Text Entry'));
  await expect(questions).toHaveCount(before + 1);
});
