import type { Locator } from '@playwright/test';
import { occurrenceOf } from './attendance/occurrence';
import { eventId } from './booking/steps';
import { expectFocus, expectSpoken } from './harness/accessibility';
import { serviceClient } from './harness/client';
import { dialog } from './harness/steps';
import { expect, signIn, test } from './harness/test';
import { openDialog } from './people/open-dialog';

test("a secretary's morning by keyboard alone", async ({ page }) => {
  const { keyboard } = page;
  const row = (name: string) => page.getByRole('row', { name });
  const title = page.getByRole('banner').getByRole('heading', { level: 1 });
  await signIn(page, 'administrator', '/Core/Member/Index');
  await expect(row('Abigail Fisher')).toBeVisible();
  await keyboard.press('Tab');
  await expect(page.getByRole('button', { name: 'Skip to content' })).toBeFocused();
  await keyboard.press('Enter');
  await expect(page.getByRole('main')).toBeFocused();

  const search = page.getByRole('button', { name: 'Advanced Search' });
  await search.press('Enter');
  // It stands behind the list.
  await expect(page.getByRole('complementary', { name: 'Advanced Search' })).toBeFocused();
  await search.press('Enter');

  await page.getByRole('checkbox', { name: 'Select row Abigail Fisher' }).focus();
  await keyboard.press('Space');
  await expectSpoken(page, /^1 selected/im);
  await page.getByRole('button', { name: 'Clear selection' }).focus();
  await keyboard.press('Enter');
  await expectFocus(page);

  const last = page.getByRole('button', { name: 'Last page' });
  await last.focus();
  await keyboard.press('Enter');
  await expect(last).toBeDisabled();
  await expect(last).toBeFocused();
  await page.getByRole('textbox', { name: 'Search by name, email or mobile' }).focus();
  await keyboard.type('zzzz');
  await expectSpoken(page, /no data/i);
  // Another search that finds nothing answers, too.
  await keyboard.type('z');
  await expectSpoken(page, /no data.*\n.*no data/i);

  await page.getByRole('navigation').getByRole('link', { name: 'Groups' }).focus();
  await keyboard.press('Enter');
  await expect(title).toHaveText('Groups');
  await expect(title).toBeFocused();
  const groups = page.locator('pn-table tbody tr');
  const next = await groups.nth(2).innerText();
  await groups.nth(1).getByRole('button', { name: 'More' }).focus();
  await keyboard.press('Enter');
  await page.getByRole('menuitem', { name: 'Delete' }).focus();
  await keyboard.press('Enter');
  await expect(dialog(page).getByRole('button', { name: 'Delete' })).toHaveAccessibleDescription(/delete/i);
  // Sooner, it would be the second half of a double press.
  await page.waitForTimeout(250);
  await keyboard.press('Enter');
  // The row itself: a second Enter would press its button for another group.
  await expect(groups.nth(1)).toBeFocused();
  expect(await groups.nth(1).innerText()).toBe(next);
});

test('a dialog that was opened by its address leaves the keyboard at the title of the page below', async ({ page }) => {
  await signIn(page, 'administrator', '/Core/Group(modal:ManageMember/%2FCore%2FMember%2FNew)');
  await expect(page.getByRole('textbox', { name: 'First Name' })).toBeFocused();
  await page.keyboard.press('Tab');
  await dialog(page).getByRole('button', { name: 'Close' }).press('Enter');
  await expect(page.getByRole('banner').getByRole('heading', { level: 1 })).toBeFocused();
});

test('who is asked by mouse keeps the page as it is', async ({ page }) => {
  await signIn(page, 'administrator', '/Core/Member/Index');
  await page.getByRole('navigation').getByRole('link', { name: 'Groups' }).click();
  const title = page.getByRole('banner').getByRole('heading', { level: 1 });
  await expect(title).toHaveText('Groups');
  await expect(page.getByRole('row', { name: 'Choir' })).toBeVisible();
  await expect(title).not.toBeFocused();
});

test('Escape leads back to the button that was pressed, also where a press gives no focus', async ({ page }) => {
  await signIn(page, 'administrator', '/articles');
  // As in Safari.
  await page.evaluate(() => addEventListener('mousedown', (press) => press.preventDefault()));
  const remove = page.getByRole('button', { name: /^Delete/ }).last();
  await remove.click();
  await expect(dialog(page)).toBeVisible();
  await page.keyboard.press('Escape');
  await expect(remove).toBeFocused();
});

test("a page that a row's menu opens begins at its title", async ({ page }) => {
  await signIn(page, 'administrator', '/FormsList');
  await page.getByRole('row').getByRole('button', { name: 'More' }).first().press('Enter');
  await page.getByRole('menuitem', { name: 'View Submissions' }).press('Enter');
  await expect(page.getByRole('heading', { name: 'Submissions', level: 1 })).toBeFocused();
});

test('after a save in vain the keyboard is on its button again', async ({ page, service }) => {
  const retreat = await eventId(await serviceClient(service), 'Weekend Retreat');
  await signIn(page);
  await page.route(/SaveFund|Event\/Update/, (route) =>
    new Promise((resolve) => setTimeout(resolve, 600)).then(() => route.abort()),
  );
  const saveInVain = async (editor: Locator) => {
    const save = editor.getByRole('button', { name: 'Save' });
    await save.press('Enter');
    await expect(save).toBeDisabled();
    await expect(save).toBeEnabled();
    await expect(save).toBeFocused();
  };
  const fund = await openDialog(page, 'ManageFund', '0');
  await fund.getByLabel('Fund Name').fill('Roof');
  await saveInVain(fund);
  // It has no payment account of its own, which is therefore no missing field.
  const event = await openDialog(page, 'ManageSchedule', `/Meetings/Schedule/Edit/${retreat}`);
  await event.getByLabel('Ticket Name').first().fill('Grown-up');
  await saveInVain(event);
});

test('the keyboard stays at a date of an event that was moved, and goes on at the next one when it is deleted', async ({
  page,
}) => {
  await page.goto(`/Core/EventDetails/${(await occurrenceOf(page, 'Sunday School')).EventId}`);
  const dates = page.locator('pn-instance-card').getByRole('group');
  const actions = (date: Locator) => date.getByRole('button', { name: 'Actions' });
  await actions(dates.filter({ hasText: '21 Jun' })).press('Enter');
  await page.getByRole('menuitem', { name: 'Edit' }).press('Enter');
  await dialog(page).getByLabel('Date', { exact: true }).fill('06/22/2026');
  // Sooner, it would be the second half of the press that has opened the dialog.
  await page.waitForTimeout(250);
  await dialog(page).getByRole('button', { name: 'Save' }).press('Enter');
  await expect(actions(dates.filter({ hasText: '22 Jun' }))).toBeFocused();

  const next = await dates.nth(3).innerText();
  await actions(dates.nth(2)).press('Enter');
  await page.getByRole('menuitem', { name: 'Delete' }).press('Enter');
  await expect(dialog(page).getByRole('button', { name: 'Delete' })).toBeFocused();
  // A second Enter right after the first one answers no question.
  await page.waitForTimeout(1000);
  await page.keyboard.press('Enter');
  await expect(dates.nth(2)).toHaveText(next, { useInnerText: true });
  await expect(dates.nth(2)).toBeFocused();
});

test('a screen reader reads on past an empty field', async ({ page }) => {
  await page.goto('/Account/Login');
  const name = page.getByRole('textbox', { name: 'Username' });
  await name.focus();
  await page.keyboard.press('Tab');
  await name.focus();
  // Its cursor goes to the text behind the field, and takes the focus out of it.
  await name.blur();
  await page.waitForTimeout(500);
  await expect(name).not.toBeFocused();

  // A long list draws others in place of the person whom it has left.
  await signIn(page, 'member', '/member-directory');
  const people = page.locator('cdk-virtual-scroll-viewport');
  const person = people.getByRole('link').nth(2);
  await person.focus();
  await person.blur();
  await page.waitForTimeout(500);
  await people.hover();
  for (let part = 0; part < 5; part++) {
    await page.mouse.wheel(0, 700);
    await page.waitForTimeout(300);
  }
  await expect(people).not.toBeFocused();
});

test('a save in vain leads to what is missing', async ({ page }) => {
  await signIn(page, 'administrator', '/Account/ChangePassword');
  await page.getByRole('button', { name: 'Change Password' }).press('Enter');
  await expect(page.getByRole('textbox', { name: 'Old Password' })).toBeFocused();
  // No form, but its main button saves it as one.
  const church = await openDialog(page, 'ManageChurch', '0');
  const name = church.getByRole('textbox', { name: 'Name', exact: true });
  await expect(name).toBeVisible();
  await church.getByRole('button', { name: 'Save' }).press('Enter');
  await expect(name).toBeFocused();
  await page.goto('/Core/Member/transfer');
  await page.getByRole('button', { name: 'Add Transfer' }).press('Enter');
  await expect(page.getByRole('combobox', { name: 'Ministry' }).first()).toBeFocused();
  await page.goto('/articles/add');
  await page.getByRole('button', { name: 'Publish' }).press('Enter');
  const ways = page.getByRole('menuitem', { name: 'Publish', exact: true });
  await ways.press('Enter');
  await expect(page.getByRole('textbox', { name: 'Title' })).toBeFocused();
  await page.keyboard.type('Easter');
  await page.getByRole('button', { name: 'Publish' }).press('Enter');
  await ways.press('Enter');
  await expect(page.locator('pn-editor').getByRole('textbox')).toBeFocused();
});

test('a session is saved beside an event that still lacks its title, and the keyboard goes on at the sessions', async ({
  page,
}) => {
  await signIn(page);
  const event = await openDialog(page, 'ManageSchedule', '/Meetings/Schedule/New');
  const save = event.getByRole('button', { name: 'Save' });
  await save.press('Enter');
  await expect(event.getByRole('textbox', { name: 'Title' })).toBeFocused();
  await event.getByRole('button', { name: 'Add Session' }).press('Enter');
  await save.press('Enter');
  await expect(event.getByRole('textbox', { name: 'Topic' })).toBeFocused();
  await page.keyboard.type('Welcome');
  await save.press('Enter');
  await expect(event.getByRole('button', { name: 'Add Session' })).toBeFocused();
});

test("a person's record says whose it is once it is there", async ({ page }) => {
  await signIn(page, 'administrator', '/Core/Dashboard');
  await page.getByRole('button', { name: 'Grace Hayes' }).first().press('Enter');
  await expectSpoken(page, /^Grace Hayes/m);
});

test('a search bar that is folded away leaves the keyboard on the page', async ({ page }) => {
  await page.setViewportSize({ width: 390, height: 800 });
  await signIn(page, 'administrator', '/Core/Member/Index');
  const header = page.locator('header');
  await header.getByRole('button', { name: 'Search' }).press('Enter');
  await expect(header.getByRole('textbox')).toBeFocused();
  await header.getByRole('button', { name: 'Back' }).press('Enter');
  await expect(header.getByRole('textbox')).toBeHidden();
  await expectFocus(page);
});
