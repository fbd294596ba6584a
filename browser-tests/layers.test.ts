import type { Locator, Page } from '@playwright/test';
import { newPerson, serviceClient } from './harness/client';
import { button, dialog, holdUp, press, pressInDialog, pressOften, read } from './harness/steps';
import { accounts, expect, signIn, test } from './harness/test';
import { openDashboard } from './member-dashboard/steps';

const dialogs = (page: Page) => page.getByRole('dialog');

for (const gap of [150, 250]) {
  test(`an open menu or list takes one press, and the next one counts, ${gap} ms later`, async ({ page }) => {
    await signIn(page, 'administrator', '/Core/Member/Index');
    const add = page.getByText('Add People', { exact: true }).first();
    await page.getByRole('row', { name: 'Abigail Fisher' }).getByRole('button', { name: 'More' }).click();
    await expect(page.getByRole('menu')).toBeVisible();
    await pressOften(page, add, 6, gap);
    await expect(dialogs(page)).toHaveCount(1);

    await page.goto('/Core/Member/Index');
    const more = page.locator('pn-table').getByRole('button', { name: 'More' });
    await more.nth(3).click();
    await expect(page.getByRole('menu')).toBeVisible();
    await pressOften(page, more.nth(1), 2, gap);
    await expect(more.nth(1)).toHaveAttribute('aria-expanded', 'true');

    await page.goto('/Core/Contributions/Add');
    await page.getByRole('combobox', { name: 'Method' }).click();
    await expect(page.getByRole('listbox')).toBeVisible();
    const several = page.getByRole('switch', { name: 'Add multiple funds' });
    await pressOften(page, several, 2, gap);
    await expect(several).toBeChecked();

    await page.goto('/Core/Dashboard(modal:ManageSchedule/%2FMeetings%2FSchedule%2FNew)');
    await dialog(page).getByLabel('Title').fill('Gala');
    const save = button(dialogs(page).first(), 'Save');
    await dialog(page).getByRole('button', { name: 'Open the calendar' }).first().click();
    await expect(dialogs(page)).toHaveCount(2);
    await pressOften(page, save, 2, gap);
    await expect(dialogs(page)).toHaveCount(0);

    await page.goto('/Core/Member/Index');
    await page.locator('pn-table').getByRole('checkbox').nth(1).check();
    await press(page, /bulk actions/i);
    await page.getByRole('menuitem', { name: 'Add to Groups' }).click();
    await dialog(page).getByRole('combobox').click();
    await expect(page.getByRole('listbox')).toBeVisible();
    await page.mouse.move(8, 450);
    for (const clickCount of [1, 2]) {
      await page.mouse.down({ clickCount });
      await page.mouse.up({ clickCount });
      await page.waitForTimeout(gap);
    }
    await expect(page.getByRole('listbox')).toBeHidden();
    await page.waitForTimeout(500);
    await expect(dialogs(page)).toHaveCount(1);

    await page.setViewportSize({ width: 390, height: 800 });
    await page.goto('/Core/Member/Index');
    await page.locator('pn-table').getByRole('button', { name: 'More' }).first().click();
    await expect(page.getByRole('menu')).toBeVisible();
    await pressOften(page, page.locator('app-menu-tabs button').first(), 2, gap);
    await expect(page).toHaveURL(/Dashboard/);
  });
}

test('whoever presses a menu or a drop-down twice has it open, and one press beside it closes it', async ({ page }) => {
  const isClosedBeside = async (list: Locator) => {
    await expect(list).toBeVisible();
    await page.mouse.click(5, 5);
    await expect(list).toBeHidden();
  };
  await signIn(page, 'administrator', '/Core/Member/Index');
  const more = page.getByRole('row', { name: 'Abigail Fisher' }).getByRole('button', { name: 'More' });
  await expect(more).toBeVisible();
  await pressOften(page, more, 2, 250);
  await isClosedBeside(page.getByRole('menu'));
  await page.goto('/Core/Contributions/Add');
  await expect(page.getByRole('combobox', { name: 'Method' })).toBeVisible();
  await pressOften(page, page.getByRole('combobox', { name: 'Method' }), 2, 250);
  await isClosedBeside(page.getByRole('listbox'));
});

test('a dialog that has closed takes the second half of a double click, and the next press counts', async ({ page }) => {
  await page.setViewportSize({ width: 820, height: 1100 });
  await signIn(page, 'administrator', '/Account/UsersRoles');
  await press(page, 'Add Role');
  await expect(dialog(page).getByLabel('Role Name')).toBeFocused();
  // The list's own field stands below it.
  const name = page.locator('main').getByLabel('Role Name');
  await pressOften(page, button(dialog(page), 'Back'), 2, 250);
  await expect(dialogs(page)).toHaveCount(0);
  await expect(name).not.toBeFocused();
  await press(page, 'Add Role');
  await expect(dialog(page).getByLabel('Role Name')).toBeFocused();
  await pressOften(page, button(dialog(page), 'Back'), 3, 250);
  await expect(name).toBeFocused();
});

test('of a gift, its new giver and their relative, each dialog closes alone and keeps what was typed', async ({ page }) => {
  await signIn(page, 'administrator', '/Core/Contributions');
  await page.locator('pn-contributions-table').getByRole('button', { name: 'More' }).first().click();
  await page.getByRole('menuitem', { name: 'Edit' }).click();
  await expect(page).toHaveURL(/modal:ManageContribution/);
  const gift = page.url();
  await dialog(page).getByRole('combobox').first().fill('Zadok');
  await page.getByRole('option', { name: 'Add Person' }).click();
  await expect(dialogs(page)).toHaveCount(2);
  // Forward opens it over the gift again, which loses nothing by that.
  await page.goBack();
  await expect(dialogs(page)).toHaveCount(1);
  await page.goForward();
  await expect(dialogs(page)).toHaveCount(2);
  const giver = page.locator('modal-dialog').nth(1);
  await giver.getByLabel('First Name').fill('Zadok');
  await giver.getByLabel('Last Name').fill('Newman');

  for (const leave of ['Add', 'Back'] as const) {
    await press(giver, 'New Person');
    await expect(dialogs(page)).toHaveCount(3);
    // Who hears the page would type Ada's name into this form, which looks the same.
    await giver.getByLabel('First Name').focus();
    await expect(giver.getByLabel('First Name')).not.toBeFocused();
    await dialog(page).getByLabel('First Name').fill('Ada');
    await dialog(page).getByLabel('Last Name').fill('Newman');
    if (leave === 'Add') await pressInDialog(page, 'Add');
    else {
      await page.goBack();
      await pressInDialog(page, 'No');
    }
    await expect(dialogs(page)).toHaveCount(2);
    await expect(button(giver, 'New Person')).toBeFocused();
    await expect(giver.getByLabel('Last Name')).toHaveValue('Newman');
    await expect(giver.getByText('Ada Newman')).toHaveCount(1);
  }
  await press(giver, 'Save');
  await expect(dialogs(page)).toHaveCount(1);
  await expect(dialog(page).getByRole('combobox').first()).toHaveValue(/Zadok Newman/);
  await expect(page).toHaveURL(gift);
});

test('whoever signs in again stays signed in, also when Back leads to the sign-in page', async ({ page }) => {
  const menu = page.getByRole('navigation', { name: 'Menu' });
  await signIn(page, 'administrator', '/Core/Group');
  await menu.getByText('Events', { exact: true }).click();
  await expect(page).toHaveURL(/Core\/Event/);
  await press(page, 'Log Out');
  await expect(page.getByLabel('Username')).toBeVisible();
  await page.goBack();
  await expect(page).toHaveURL(/Login\?returnUrl/);
  await page.getByLabel('Username').fill(accounts.administrator.name);
  await page.getByRole('textbox', { name: 'Password' }).fill(accounts.administrator.password);
  await press(page, 'Log In');
  await expect(button(page, 'Log Out')).toBeVisible();
  await menu.getByText('Events', { exact: true }).click();
  await expect(page).toHaveURL(/Core\/Event/);
  for (let step = 0; step < 2; step++) {
    await page.goBack();
    await page.waitForTimeout(500);
  }
  await page.reload();
  await expect(button(page, 'Log Out')).toBeVisible();
});

test('Back leads to the filter that was chosen last', async ({ page }) => {
  await signIn(page, 'administrator', '/Core/Event?startDate=2026-06-01&endDate=2026-08-31');
  await page.getByRole('button', { name: /^Calendars/ }).click();
  await page.getByRole('menuitemcheckbox', { name: 'Worship' }).click();
  await page.keyboard.press('Escape');
  await press(page, 'Filter');
  await expect(page).toHaveURL(/calendarsIds/);
  const filtered = page.url();
  await page.locator('.event').getByRole('link').first().click();
  await expect(page).not.toHaveURL(filtered);
  await page.goBack();
  await expect(page).toHaveURL(filtered);
});

test("what a page has just stored isn't asked about any longer", async ({ page }) => {
  await signIn(page, 'administrator', '/Core/Dashboard');
  await page.evaluate(() => (window as any).navigateByUrl('/Core/MemberAccess'));
  await page.getByLabel('Website Link').fill('https://changed.church');
  await holdUp(page, /MemberAccessSettings\/Update/);
  await page.getByRole('button', { name: /^Save/ }).last().click();
  await page.goBack();
  await expect(page.getByText('Changes you made may not be saved.')).toBeVisible();
  await expect(dialogs(page)).toHaveCount(0);
  await page.goBack();
  await expect(page).toHaveURL(/Dashboard$/);
});

test('Save and then Back before the answer comes end where the form was opened, with nothing left to ask', async ({
  page,
  service,
}) => {
  const ask = await serviceClient(service);
  const { Id } = await newPerson(ask, 'Zoe');
  await signIn(page, 'administrator', '/Core/Group');
  const row = (name: string) => page.getByRole('row').filter({ hasText: name });
  await row('Choir').getByRole('button', { name: 'More' }).click();
  await page.getByRole('menuitem', { name: 'Edit', exact: true }).click();
  await dialogs(page).getByRole('textbox', { name: 'Group Name' }).fill('Chorale');
  await holdUp(page, /Group\/Update|Member\/Update/);
  await press(page, 'Save');
  await page.goBack();
  await expect(page.getByText('Changes you made may not be saved.')).toBeVisible();
  await expect(row('Chorale')).toBeVisible();
  await expect(dialogs(page)).toHaveCount(0);

  await openDashboard(page, Id);
  await page.evaluate(() => ((window as any).isSameStart = true));
  await press(page, 'Edit');
  const name = page.locator('modal-dialog').last().getByLabel('First Name');
  await name.fill('Zora');
  await read(page);
  await press(page, 'Save');
  await page.goBack();
  await expect(page.getByText('Do you want to save')).toBeVisible();
  await expect(page.getByRole('heading', { name: 'Zora Whitfield' })).toBeVisible();
  await expect(dialogs(page)).toHaveCount(1);
  await page.waitForTimeout(500);
  expect(await page.evaluate(() => (window as any).isSameStart)).toBe(true);
});
