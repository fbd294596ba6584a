import type { Locator, Page } from '@playwright/test';
import { newPerson, serviceClient } from '../harness/client';
import { hurryTimers } from '../harness/clock';
import type { RunningService } from '../harness/service';
import { dialog, pressInDialog } from '../harness/steps';
import { expect, expectAccessible, pictures, signIn, test, TEST_DAY } from '../harness/test';
import { select } from '../member-dashboard/steps';
import { openDialog } from '../people/open-dialog';

const rows = (page: Page) => page.locator('.app-page tbody tr');
const button = (within: Page | Locator, name: string) => within.getByRole('button', { name, exact: true });
const notes = (page: Page) => dialog(page).getByRole('textbox', { name: 'Notes' });
const closed = (page: Page) => expect(page.getByRole('dialog')).toHaveCount(0);

/** Zoe and Yara, each with one confession, and overdue for the next. */
async function twoPeople(service: RunningService) {
  const ask = await serviceClient(service);
  const [exercise] = await ask('Confessions/Confession/ListSpiritualExercises?text=psalm');
  const ids: number[] = [];
  for (const name of ['Zoe', 'Yara']) {
    const { Id } = await newPerson(ask, name, { Mobile: `202555019${ids.length}` });
    await ask('Confessions/Confession/CreateConfession', {
      MemberId: Id,
      ConfessionDate: '2022-02-02',
      NextConfessionDate: '2022-03-03',
      Notes: `About ${name}`,
      SelectedSpiritualExerciseIds: [exercise.Key],
    });
    ids.push(Id);
  }
  return { ask, zoe: ids[0] };
}

async function choosePerson(page: Page, name: string): Promise<void> {
  await dialog(page).getByRole('combobox', { name: 'Person' }).fill(`${name} Whit`);
  await page.getByRole('option', { name: `${name} Whitfield` }).click();
}

async function fromMenu(row: Locator, entry: string): Promise<void> {
  await row.getByRole('button', { name: 'More actions' }).click();
  await row.page().getByRole('menuitem', { name: entry }).click();
}

async function remove(row: Locator): Promise<void> {
  await fromMenu(row, 'Delete');
  await confirm(row.page());
}

const confirm = (page: Page) =>
  dialog(page)
    .getByRole('button', { name: /^(Delete|Yes|OK)$/ })
    .click();

async function exported(page: Page, within: Page | Locator = page): Promise<string> {
  const file = page.waitForEvent('download');
  await button(within, 'Export').click();
  return (await file).suggestedFilename();
}

test('a priest adds a confession from the last one, then filters, edits, exports and deletes', async ({ page, service }) => {
  await twoPeople(service);
  await signIn(page, 'administrator', '/Confessions/Confession');
  await expect(rows(page)).toHaveCount(20);
  await expectAccessible(page);
  await pictures(page, 'confessions-register');
  await button(page, 'Add Confession').click();
  await pressInDialog(page, 'Save');
  await expect(dialog(page).getByText('This field is required')).toBeVisible();
  await choosePerson(page, 'Zoe');
  await expect(notes(page)).toHaveValue('About Zoe');
  await expect(dialog(page)).toContainText(/No of Confessions: 1.*A psalm every day/);
  await notes(page).fill('Much calmer');
  await expectAccessible(page);
  await pictures(page, 'confessions-editor');
  await page.route(/CreateConfession/, (route) => route.fulfill({ json: { Type: 'error', Message: 'Not now' } }), { times: 1 });
  await pressInDialog(page, 'Save');
  await expect(page.getByText('Not now')).toBeVisible();
  await pressInDialog(page, 'Save');
  await expect(rows(page).first()).toContainText(/Zoe.*Much calmer/);
  await closed(page);

  await page.getByLabel('End Date').fill('02/02/2022');
  await button(page, 'Filter').click();
  await expect(rows(page)).toHaveText([/Yara/, /Zoe/]);
  // An older confession keeps its own notes.
  await fromMenu(rows(page).last(), 'Edit');
  await expect(dialog(page).getByRole('combobox', { name: 'Person' })).toHaveValue('Zoe Whitfield');
  await expect(notes(page)).toHaveValue('About Zoe');
  await pressInDialog(page, 'Cancel');
  await closed(page);
  await fromMenu(rows(page).first(), 'Edit');
  await expect(dialog(page).getByRole('combobox', { name: 'Person' })).toHaveValue('Yara Whitfield');
  await expect(page.locator('#confession-next-date')).toHaveValue('03/03/2022');
  await notes(page).fill('Corrected');
  await pressInDialog(page, 'Save');
  await expect(rows(page).first()).toContainText('Corrected');
  await closed(page);
  expect(await exported(page)).toMatch(/^Confessions.*\.xlsx$/);
  await remove(rows(page).first());
  await expect(rows(page)).toHaveText([/Zoe/]);
  expect(await page.evaluate(() => JSON.stringify([localStorage, sessionStorage]))).not.toMatch(/About Zoe|Much calmer/);
});

test("one person's notes never stand in another's form", async ({ page, service }) => {
  const { zoe } = await twoPeople(service);
  await signIn(page, 'administrator', '/Confessions/Confession');
  await button(page, 'Add Confession').click();
  const summaryOfZoe = new RegExp(`Infromation\\?memberId=${zoe}\\b`);
  let release = () => {};
  const released = new Promise<void>((resolve) => (release = resolve));
  const delivered = new Promise<void>((resolve) => {
    void page.route(summaryOfZoe, (route) => released.then(() => route.continue()).finally(resolve), { times: 1 });
  });
  await choosePerson(page, 'Zoe');
  // The overlay stops the mouse, but not the keyboard.
  await dialog(page).getByRole('combobox', { name: 'Person' }).fill('Yara Whit');
  await page.getByRole('option', { name: 'Yara Whitfield' }).dispatchEvent('click');
  await expect(notes(page)).toHaveValue('About Yara');
  release();
  await delivered;
  await notes(page).click();
  await expect(notes(page)).toHaveValue('About Yara');

  await page.route(summaryOfZoe, (route) => route.fulfill({ json: { Type: 'error', Message: 'Not now' } }));
  await choosePerson(page, 'Zoe');
  await expect(page.getByText('Not now')).toBeVisible();
  await expect(notes(page)).toHaveValue('');
  await expect(dialog(page)).not.toContainText('A psalm every day');
});

test('what a priest has written anew goes along to another person, or is asked about', async ({ page, service }) => {
  await twoPeople(service);
  await signIn(page, 'administrator', '/Confessions/Confession');
  await button(page, 'Add Confession').click();
  const person = dialog(page).getByRole('combobox', { name: 'Person' });
  await choosePerson(page, 'Zoe');
  await expect(notes(page)).toHaveValue('About Zoe');
  await notes(page).fill('Found work');
  await choosePerson(page, 'Yara');
  await expect(dialog(page)).toContainText('may not be saved');
  await pressInDialog(page, 'Cancel');
  await expect(person).toHaveValue('Zoe Whitfield');
  await expect(notes(page)).toHaveValue('Found work');
  await choosePerson(page, 'Yara');
  await pressInDialog(page, 'OK');
  await expect(notes(page)).toHaveValue('About Yara');
  await expect(person).toHaveValue('Yara Whitfield');

  await notes(page).fill('About Yara. Found work');
  await choosePerson(page, 'Zoe');
  await expect(notes(page)).toHaveValue('. Found work');
});

test('one changes the day of a confession while another adds a sentence to its notes', async ({ page, service }) => {
  const { ask, zoe } = await twoPeople(service);
  const [{ Id }] = (await ask(`Confessions/Confession/ListConfessionForUser?MemberId=${zoe}`)).Data;
  const stored = () => ask(`Confessions/Confession/EditConfession?confessionId=${Id}`);
  await signIn(page);
  await openDialog(page, 'ManageConfession', `/Confessions/Confession/UpdateConfession?confessionId=${Id}`);
  await expect(notes(page)).toHaveValue('About Zoe');
  const before = await stored();
  const Notes = 'About Zoe. Found work.';
  await ask('Confessions/Confession/UpdateConfession', { Id, ...before, Notes });
  await page.locator('#confession-next-date').fill('04/04/2022');
  await pressInDialog(page, 'Save');
  await closed(page);
  expect(await stored()).toEqual({ ...before, Notes, NextConfessionDate: expect.stringContaining('2022-04-04') });
});

test('a secretary without the right to notes edits a confession, and queues people on a phone', async ({ page, service }) => {
  const { ask, zoe } = await twoPeople(service);
  const rights = { members: ['read'], confessions: ['read', 'edit'], waitingList: ['read', 'add'] };
  const Constructs = Object.entries(rights).map(([Slug, slugs]) => ({
    Slug,
    Permissions: slugs.map((Slug) => ({ Slug, IsChecked: true })),
  }));
  const SecurityRoleId = await ask('Core/Role/CreateRole', { Name: 'Secretary', RoleType: 4, Constructs });
  const { CurrentLoggedInUserId } = await (await serviceClient(service, 'leader'))('Account/GetCurrentUserSettings');
  const { UserRoles } = await ask(`Account/GetUserRolesOnAllMinistries/${CurrentLoggedInUserId}`);
  await ask('Account/AddUpdateUserRole', { ...UserRoles[0], SecurityRoleId, Groups: [] });

  await signIn(page, 'leader', '/Confessions/Confession');
  await page.getByLabel('End Date').fill('02/02/2022');
  await button(page, 'Filter').click();
  await expect(rows(page)).toHaveText([/Yara/, /Zoe/]);
  await expect(page.locator('pn-confessions')).not.toContainText(/Notes|About|Add Confession|Exercises|Notification Settings/);
  await fromMenu(rows(page).last(), 'Edit');
  await expect(page.locator('#confession-date')).toHaveValue('02/02/2022');
  await expect(dialog(page)).not.toContainText(/Notes|Exercises/);
  await page.locator('#confession-date').fill('02/01/2022');
  await pressInDialog(page, 'Save');
  await expect(rows(page).last()).toContainText('02/01/2022');
  expect(await ask(`Confessions/Confession/ListConfessionForUser?MemberId=${zoe}`)).toMatchObject({
    Data: [{ Notes: 'About Zoe' }],
  });
  await closed(page);

  await page.getByRole('link', { name: 'Waiting List' }).click();
  await button(page, 'Arrived Member').click();
  await page.setViewportSize({ width: 390, height: 800 });
  await choosePerson(page, 'Zoe');
  await pictures(page, 'confessions-walk-in');
  await dialog(page).locator('.dialog-content').getByRole('button', { name: 'Save & Add New' }).click();
  await expect(dialog(page).getByRole('combobox', { name: 'Person' })).toHaveValue('');
  await expect(dialog(page).locator('[data-unsaved]')).toHaveCount(0);
  await pressInDialog(page, 'Back');
  await expect(rows(page).filter({ hasText: 'Zoe' })).toContainText('min');
  await expect(rows(page).getByRole('button', { name: /Move up|More actions|Arrived/ })).toHaveCount(0);
});

test('staff keep the spiritual exercises and the reminder', async ({ page }) => {
  await signIn(page, 'administrator', '/Confessions/Confession');
  await expect(rows(page)).toHaveCount(20);
  await button(page, 'Spiritual Exercises').click();
  const [listed, name] = [dialog(page).getByRole('listitem'), dialog(page).getByRole('textbox', { name: 'Name', exact: true })];
  await name.fill('Silence');
  await pressInDialog(page, 'Save');
  await expect(listed).toHaveCount(6);
  await expect(name).toHaveValue('');
  await expectAccessible(page);
  await pictures(page, 'confessions-exercises');
  await dialog(page).getByPlaceholder('Search by name').fill('sil');
  await expect(listed).toHaveCount(1);
  await pressInDialog(page, 'Edit: Silence');
  await listed.getByRole('textbox').fill('Silent hour');
  await button(listed, 'Save').click();
  await expect(listed).toHaveText([/Silent hour/]);
  expect(await exported(page, dialog(page))).toMatch(/^Spiritual Exercises/);
  await pressInDialog(page, 'Delete: Silent hour');
  await confirm(page);
  await expect(page.locator('mat-dialog-container no-data-result')).toBeVisible();
  await expect(page.locator('mat-dialog-container')).toHaveCount(1);
  await page.keyboard.press('Escape');
  await closed(page);

  await button(page, 'Notification Settings').click();
  const days = page.locator('#reminder-days');
  await expect(days).toBeDisabled();
  await dialog(page).getByRole('switch').click();
  await days.fill('5');
  await pressInDialog(page, 'Update');
  await expect(dialog(page).getByText('This field is required')).toBeVisible();
  await dialog(page).getByRole('textbox', { name: 'Message' }).fill('See you soon');
  await expectAccessible(page);
  await pictures(page, 'confessions-reminder');
  await pressInDialog(page, 'Update');
  await closed(page);
  await button(page, 'Notification Settings').click();
  await expect(days).toHaveValue('5');
});

test('the waiting list is run from arrival to confession, and follows another device', async ({ page, service }) => {
  const { ask } = await twoPeople(service);
  await signIn(page, 'administrator', '/Confessions/ConfessionsWaiting');
  const row = (name: string) => rows(page).filter({ hasText: name });
  await expect(rows(page)).toHaveCount(4);
  await button(page, 'Arrived Member').click();
  const person = dialog(page).getByRole('combobox', { name: 'Person' });
  await pressInDialog(page, 'Save & Add New');
  await expect(person).toBeFocused();
  await choosePerson(page, 'Zoe');
  await pressInDialog(page, 'Save & Add New');
  await expect(person).toHaveValue('');
  await person.fill('Xavier, a guest');
  await person.press('Tab');
  await pressInDialog(page, 'Save');
  await closed(page);
  await expect(button(row('Xavier'), 'Add Confession')).toHaveCount(0);

  await button(page, 'New Appointment').click();
  await choosePerson(page, 'Yara');
  await page.locator('#waiting-time').fill('7:15 PM');
  await page.locator('#waiting-time').press('Tab');
  await expectAccessible(page);
  await pictures(page, 'confessions-appointment');
  await pressInDialog(page, 'Save');
  await closed(page);
  await fromMenu(row('Yara'), 'Edit');
  await expect(page.locator('#waiting-time')).toHaveValue(/7:15/);
  await page.locator('#waiting-time').fill('7:45 PM');
  await page.locator('#waiting-time').press('Tab');
  await pressInDialog(page, 'Save');
  await expect(row('Yara')).toContainText('7:45');
  await closed(page);
  await expectAccessible(page);
  await pictures(page, 'confessions-waiting');

  await page.setViewportSize({ width: 390, height: 800 });
  await button(row('Yara'), 'Arrived').click();
  await expect(row('Yara')).toContainText('0 min');
  await page.setViewportSize({ width: 1400, height: 900 });
  await row('Yara').getByRole('button', { name: 'Move up' }).click();
  await expect(rows(page).nth(4)).toContainText('Yara');
  await page.getByRole('radio', { name: 'Arrived' }).click();
  await expect(rows(page)).toHaveText([/min/, /min/, /Zoe/, /Yara/, /Xavier/]);
  // Whoever has an appointment and isn't there yet stands between them, unseen.
  await row('Zoe').getByRole('button', { name: 'Move up' }).click();
  await expect(rows(page)).toHaveText([/min/, /Zoe/, /min/, /Yara/, /Xavier/]);
  await button(row('Zoe'), 'Add Confession').click();
  await expect(notes(page)).toHaveValue('About Zoe');
  await expect(person).toBeDisabled();
  await pressInDialog(page, 'Save');
  await expect(row('Zoe')).toHaveCount(0);
  await closed(page);

  // Another device has put Xavier in front of Yara, which this one doesn't show yet.
  const { Data: queue } = await ask('Confessions/ConfessionsWaiting/List?waitingListFilter=1');
  const xavier = queue.find(({ MemberName }: { MemberName: string }) => MemberName.startsWith('Xavier'));
  await ask(`Confessions/ConfessionsWaiting/UpdateWaitingSequence?currentSeqId=${xavier.SequenceNumber}&isUp=true`, null);
  await row('Yara').getByRole('button', { name: 'Move up' }).click();
  await expect(page.locator('.blockui, pn-block-ui')).toHaveCount(0);
  await expect(rows(page)).toHaveText([/min/, /min/, /Yara/, /Xavier/]);

  // The list looks for changes now and then.
  await hurryTimers(page);
  await page.reload();
  await expect(row('Xavier')).toBeVisible();
  await ask('Confessions/ConfessionsWaiting/New', { MemberName: 'Walter', Filter: 1, ComingDate: `${TEST_DAY}T12:00` });
  await row('Xavier').getByRole('button', { name: 'More actions' }).click();
  await expect(row('Walter')).toHaveCount(1, { timeout: 30_000 });
  await page.getByRole('menuitem', { name: 'Delete' }).click();
  await confirm(page);
  await expect(row('Xavier')).toHaveCount(0);
});

test('the reports show who stays away, the rate and who is late', async ({ page, service }) => {
  await twoPeople(service);
  await signIn(page, 'administrator', '/Core/Report');
  const open = (name: string) => page.getByRole('link', { name, exact: true }).click();
  await open('Confession Report');
  await expect(rows(page)).toHaveCount(20);
  await button(page, 'Number of Confessions').click();
  await page.getByLabel('End Date').fill('03/03/2022');
  await button(page, 'Apply').click();
  await expect(rows(page)).toHaveText([/Whitfield/, /Whitfield/]);
  await expectAccessible(page);
  expect(await exported(page)).toMatch(/^Confession Report/);
  await page.getByRole('button', { name: 'Send Text To All' }).click();
  await expect(dialog(page)).toContainText('Zoe Whitfield');
  await pressInDialog(page, 'Cancel');
  await closed(page);
  await button(page, 'Clear').click();
  await expect(rows(page)).toHaveCount(20);
  await pictures(page, 'confessions-report');

  await open('Reports');
  await open('Confession Rate Report');
  await expect(page.locator('pn-chart .paper').getByText('Dec', { exact: true })).toBeVisible();
  await select(page.locator('pn-report-filter'), 'Period', 'Yearly');
  await expect(page.locator('pn-chart .paper').getByText('2022')).toBeVisible();

  await open('Reports');
  await open('Late Confession People Report');
  await expect(rows(page).first()).toContainText(/Whitfield.*02\/02\/2022.*03\/03\/2022/);
  await expectAccessible(page);
  await pictures(page, 'confessions-late');
  await rows(page).filter({ hasText: 'Zoe Whitfield' }).getByRole('checkbox').check();
  await page.getByRole('button', { name: 'Bulk Actions' }).click();
  await page.getByRole('menuitem', { name: /Follow Up/ }).click();
  await expect(dialog(page)).toContainText('Zoe Whitfield');
  await pressInDialog(page, 'Cancel');
  await closed(page);

  // Whoever works down the list sees whom they have done.
  await button(rows(page), 'Zoe Whitfield').click();
  await page.getByRole('tab', { name: 'Confessions' }).click();
  await pressInDialog(page, 'Add Confession');
  await expect(notes(page)).toHaveValue('About Zoe');
  await pressInDialog(page, 'Save');
  await expect(rows(page).filter({ hasText: 'Zoe Whitfield' })).toHaveCount(0);
});

test("a person's dashboard shows their confessions, and follows a new one and a deletion", async ({ page, service }) => {
  const { zoe } = await twoPeople(service);
  await signIn(page);
  await openDialog(page, 'MemberDashboard', `/Core/Member/MemberDashboard/${zoe}`);
  await page.getByRole('tab', { name: 'Confessions' }).click();
  const [listed, cards] = [
    page.locator('pn-member-confessions tbody tr'),
    page.locator('pn-member-confessions pn-dashboard-card'),
  ];
  await expect(cards).toHaveText([/First/, /Last/, /1\s*No of/, /03\/03\/2022/]);
  await expect(page.locator('pn-member-spiritual-exercises')).toContainText('A psalm every day');
  await expectAccessible(page);
  await pictures(page, 'confessions-tab');
  await pressInDialog(page, 'Add Confession');
  await expect(notes(page)).toHaveValue('About Zoe');
  await pressInDialog(page, 'Save');
  await expect(cards).toHaveText([/First/, /Last/, /2\s*No of/]);
  await expect(listed).toHaveCount(2);
  await remove(listed.first());
  await expect(cards).toHaveCount(4);
});

test('an upright tablet shows what was spoken about, and how long somebody waits', async ({ page }) => {
  await page.setViewportSize({ width: 820, height: 1180 });
  const hiddenWidth = () => page.locator('.pn-table-body').evaluate((table) => table.scrollWidth - table.clientWidth);
  await signIn(page, 'administrator', '/Confessions/Confession');
  await expect(page.getByRole('columnheader', { name: 'Notes' })).toBeVisible();
  await expect.poll(hiddenWidth).toBe(0);
  await page.goto('/Confessions/ConfessionsWaiting');
  await expect(page.getByRole('cell', { name: /min/ }).first()).toBeVisible();
  await expect.poll(hiddenWidth).toBe(0);
});

test('a list printed in Arabic runs out at the right, where the browser makes it fit: no column is cut off', async ({ page }) => {
  await page.addInitScript(() => {
    for (const key of ['language', 'preferences.language']) localStorage.setItem(key, '"ar"');
  });
  await signIn(page, 'administrator', '/Confessions/Confession');
  await expect(rows(page).nth(3)).toBeVisible();
  // They fill one sheet, and their count needs no second.
  const margin = { top: '1cm', right: '1cm', bottom: '1cm', left: '1cm' };
  const sheets = (await page.pdf({ format: 'A4', margin })).toString('latin1').match(/\/Type\s*\/Page\b/g);
  expect(sheets).toHaveLength(1);
  await page.emulateMedia({ media: 'print' });
  const [sheet, list] = await page.evaluate(() => {
    document.documentElement.style.width = '500px';
    return [document.documentElement, document.querySelector('.app-page table')!].map((part) => part.getBoundingClientRect());
  });
  expect(list.width).toBeGreaterThan(sheet.width);
  expect(list.left).toBeGreaterThanOrEqual(sheet.left);
  await page.emulateMedia({ media: null });
});

test('a text goes to those whom the report lists, whatever was typed into its fields since', async ({ page, service }) => {
  const { ask, zoe } = await twoPeople(service);
  const ConfessionDate = '2026-03-01';
  await ask('Confessions/Confession/CreateConfession', { MemberId: zoe, ConfessionDate, SelectedSpiritualExerciseIds: [] });
  await signIn(page, 'administrator', '/Confessions/Report/Confession');
  await page.getByRole('textbox', { name: 'Search by name, mobile' }).fill('Whitfield');
  await expect(rows(page)).toHaveCount(2);
  await page.locator('#confess-since').fill('200');
  await button(page, 'Apply').click();
  await expect(rows(page)).toHaveText([/Yara/]);
  await page.locator('#confess-since').fill('30');
  await button(page, 'Send Text To All Report People Who Have Mobile Number').click();
  await expect(dialog(page)).toContainText('Yara Whitfield');
  await expect(dialog(page)).not.toContainText('Zoe');
});
