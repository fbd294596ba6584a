import type { Page } from '@playwright/test';
import { newPerson, serviceClient } from '../harness/client';
import { sentMessages } from '../harness/outbox';
import { button, dialog, pressInDialog, read } from '../harness/steps';
import { expect, expectAccessible, pictures, signIn, test, TEST_DAY } from '../harness/test';
import { select } from '../member-dashboard/steps';
import { openDialog } from '../people/open-dialog';

type Ask = Awaited<ReturnType<typeof serviceClient>>;

const rows = (page: Page) => page.locator('pn-followup-list-view tbody tr');
const search = (page: Page, text: string) => page.getByPlaceholder('Search by name, mobile').fill(text);

async function addFollowUps(ask: Ask, SelectedMemberIds: number[], more = {}): Promise<void> {
  const { Model } = await ask('Core/FollowUp/NewFollowUp');
  await ask('Core/FollowUp/Create', { ...Model, SelectedMemberIds, ...more });
}

async function bulk(page: Page, entry: string): Promise<void> {
  await page.getByRole('button', { name: 'Bulk Actions' }).click();
  await page.getByRole('menuitem', { name: entry }).click();
}

async function callFromProfile(page: Page, id: number): Promise<void> {
  await openDialog(page, 'MemberDashboard', `/Core/Member/MemberDashboard/${id}`);
  await page.evaluate(() =>
    addEventListener('click', (click) => (click.target as Element).closest('[href^="tel:"]') && click.preventDefault()),
  );
  await dialog(page).locator('a[href^="tel:"]').first().click();
}

test('staff add a follow-up for two people, then give one of them a new action', async ({ page, service }) => {
  const ask = await serviceClient(service);
  for (const name of ['Zoe', 'Yara']) await newPerson(ask, name);
  await signIn(page, 'administrator', '/Core/FollowUp');
  await expect(rows(page)).toHaveCount(20);
  await expectAccessible(page);
  await button(page, 'Add Follow Up').click();
  for (const name of ['Zoe Whitfield', 'Yara Whitfield']) {
    await dialog(page).locator('pn-autocomplete-multiselect input').fill(name);
    // Too early for the list: it waits.
    await page.keyboard.press('Enter');
    await expect(dialog(page).locator('mat-chip', { hasText: name })).toBeVisible();
  }
  await page.locator('#follow-up-date').fill('01/01/2026');
  await page.locator('#follow-up-start').fill('10:00 AM');
  await page.getByRole('textbox', { name: 'Notes' }).fill('Bring flowers');
  await expect(page.locator('#follow-up-end')).toHaveValue(/10:30/);
  await expect(page.getByRole('checkbox', { name: 'Done' })).toBeChecked();
  await expectAccessible(page);
  await pictures(page, 'follow-up-dialog');
  await page.route(/FollowUp\/Create/, (route) => route.fulfill({ json: { Type: 'error', Message: 'Not now' } }), { times: 1 });
  await pressInDialog(page, 'Save');
  await expect(page.getByText('Not now')).toBeVisible();
  await pressInDialog(page, 'Save');
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await search(page, 'Whitfield');
  await expect(rows(page)).toHaveText([/Yara.*10:00.*Bring flowers.*Done/, /Zoe.*10:00.*Bring flowers.*Done/]);

  await rows(page).first().getByRole('button', { name: /2026/ }).click();
  await pressInDialog(page, 'Edit');
  await pressInDialog(page, 'Actions');
  await dialog(page).getByRole('textbox', { name: 'Name' }).fill('prayed together');
  await pressInDialog(page, 'Save');
  await expect(page.getByText('Name already exists')).toBeVisible();
  await pressInDialog(page, 'Correct');
  await dialog(page).getByRole('textbox', { name: 'Name' }).fill('Sent a card');
  await pressInDialog(page, 'Save');
  await expect(dialog(page).getByRole('group', { name: 'Sent a card' })).toBeVisible();
  await expectAccessible(page);
  await pressInDialog(page, 'Back');
  await select(dialog(page), 'Action', 'Sent a card');
  await page.locator('#follow-up-end').fill('11:30 AM');
  await page.locator('#follow-up-start').fill('2:00 PM');
  await page.keyboard.press('Tab');
  await expect(page.locator('#follow-up-end')).toHaveValue(/3:30/);
  await pressInDialog(page, 'Save');
  await expect(rows(page).filter({ hasText: 'Sent a card' })).toHaveText([/Yara/]);

  await rows(page).first().getByRole('button', { name: /2026/ }).click();
  await pressInDialog(page, 'Edit');
  await pressInDialog(page, 'Actions');
  // The new action is the last by name.
  const actions = page.locator('pn-follow-up-actions');
  await actions.getByRole('button', { name: 'Edit' }).last().click();
  const newName = actions.getByRole('group', { name: 'Sent a card' }).getByRole('textbox');
  await expect(newName).toHaveValue('Sent a card');
  await newName.fill('Sent flowers');
  await newName.press('Enter');
  await expect(actions.getByText('Sent flowers')).toBeVisible();
  await actions.getByRole('button', { name: 'Delete' }).last().click();
  await pressInDialog(page, 'Delete');
  await expect(actions).not.toContainText('Sent');
  await expect(rows(page).first()).not.toContainText('Sent');
});

test('a link filters the list; a row is marked done only when the service agrees', async ({ page }) => {
  await signIn(page, 'administrator', '/Core/FollowUp?followUpStatus=Pending&thisMonth=1');
  await expect(rows(page)).toHaveText(Array(10).fill(/Pending/));
  await expect(page.getByRole('combobox', { name: 'Follow Up Status' })).toHaveText('Pending');
  await expectAccessible(page);
  await expect(rows(page).first().getByRole('button').last()).toBeInViewport({ ratio: 1 });
  await pictures(page, 'follow-up-list');
  const done = rows(page).first().getByRole('button', { name: /^Done/ });
  await page.route(/UpdateIsDone/, (route) => route.fulfill({ json: { Type: 'error', Message: 'Not now' } }), { times: 1 });
  await done.click();
  await expect(page.getByText('Not now')).toBeVisible();
  await done.click();
  await expect(rows(page).first().locator('.status')).toHaveText('Done');
  await button(page, 'Apply').click();
  await expect(rows(page)).toHaveCount(9);
  await button(page, 'Clear').click();
  await expect(rows(page)).toHaveCount(20);

  await page.setViewportSize({ width: 390, height: 800 });
  await page.getByRole('button', { name: 'Filter' }).click();
  await pressInDialog(page, 'Follow Up Status');
  await select(dialog(page), 'Follow Up Status', 'Pending');
  const listed = page.waitForRequest(/FollowUp\/List/);
  await pressInDialog(page, 'Apply');
  expect((await listed).postDataJSON()).toMatchObject({ FollowUpStatus: 0, StartDate: null, Page: 1 });
});

test('"all" ends with the search that it was ticked in, and a deletion takes what was confirmed', async ({ page, service }) => {
  const ask = await serviceClient(service);
  const ids = [];
  for (const [at, name] of ['Zoe', 'Yara', 'Xenia'].entries())
    ids.push((await newPerson(ask, name, { Mobile: `571555018${at}` })).Id);
  await addFollowUps(ask, ids);
  await signIn(page, 'administrator', '/Core/FollowUp');
  const selectAllFound = async () => {
    await search(page, 'Whitfield');
    await expect(rows(page)).toHaveCount(3);
    await page.getByRole('checkbox', { name: 'Select all' }).check();
  };
  await selectAllFound();
  await search(page, '');
  await expect(rows(page)).toHaveCount(20);
  await expect(page.getByRole('button', { name: 'Bulk Actions' })).toBeHidden();

  await selectAllFound();
  const file = page.waitForEvent('download');
  await bulk(page, 'Export');
  expect((await file).suggestedFilename()).toMatch(/Follow Ups.*xlsx/);
  await page.getByRole('checkbox', { name: 'Select all' }).check();
  await rows(page).filter({ hasText: 'Zoe' }).getByRole('checkbox').uncheck();
  await bulk(page, 'Text People');
  await expect(dialog(page)).toContainText('Yara Whitfield');
  await expect(dialog(page)).not.toContainText('Zoe');
  await pressInDialog(page, 'Close');
  await bulk(page, 'Delete Follow Ups');
  await expect(dialog(page)).toContainText('delete 2 follow up?');
  await pressInDialog(page, 'Delete');
  await expect(rows(page)).toHaveText([/Zoe/]);
});

test('a leader adds a follow-up over a lost answer, and writes to its person from the list', async ({ page, service }) => {
  const { Data } = await (await serviceClient(service, 'leader'))('Core/Member/ListMembers', {});
  const { FullName, Email } = Data.find((person: { Email: string }) => person.Email);
  await signIn(page, 'leader', '/Core/FollowUp');
  await button(page, 'Add Follow Up').click();
  await dialog(page).locator('pn-autocomplete-multiselect input').fill(FullName);
  await page.getByRole('option', { name: FullName }).first().click();
  await page.getByRole('textbox', { name: 'Notes' }).fill('Ask about the exam');
  await expect(button(page, 'Actions')).toHaveCount(0);
  await page.route(/FollowUp\/Create/, (route) => route.fetch().then(() => route.abort()), { times: 1 });
  const lost = page.waitForEvent('requestfailed', (request) => request.url().includes('FollowUp/Create'));
  await pressInDialog(page, 'Save');
  await lost;
  await pressInDialog(page, 'Save');
  const row = rows(page).filter({ hasText: 'Ask about the exam' });
  await expect(row).toHaveCount(1);
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await expect(button(page, 'Reports')).toHaveCount(0);
  await pictures(page, 'follow-up-leader');

  await row.getByRole('checkbox').check();
  await page.getByRole('button', { name: 'Bulk Actions' }).click();
  await expect(page.getByRole('menuitem')).toHaveText([/Export/, /Text People/, /Email People/, /Send Notifications/]);
  await page.getByRole('menuitem', { name: 'Email People' }).click();
  await dialog(page).getByRole('textbox', { name: 'Subject' }).fill('Thinking of you');
  await dialog(page).locator('[contenteditable=true]').fill('All the best');
  await pressInDialog(page, 'Send');
  await expect.poll(() => sentMessages(service, { text: 'All the best' })).toMatchObject([{ To: Email }]);
  await expect(page.getByRole('button', { name: 'Bulk Actions' })).toBeHidden();
});

test("a leader moves a visit and takes its action off, and the visitor's notes and times stay", async ({ page, service }) => {
  const ask = await serviceClient(service);
  const { Id: memberId } = await newPerson(ask, 'Zoe');
  const [{ Id: ActionId }] = (await ask('Core/FollowUp/NewFollowUp')).FollowupActions;
  const times = { Date: '2026-07-01T00:00', StartTime: '2026-07-01T10:00', EndTime: '2026-07-01T10:30' };
  await addFollowUps(ask, [memberId], { ...times, ActionId });
  const [{ Id }] = await ask(`Core/FollowUp/ListFollowUpsForUser?memberId=${memberId}`);
  const withoutZone = (record: object) => JSON.parse(JSON.stringify(record).replaceAll('-04:00', ''));
  const stored = async () => withoutZone((await ask(`Core/FollowUp/EditFollowUp?id=${Id}`)).Model);
  await signIn(page, 'administrator', '/Core/FollowUp');
  await search(page, 'Whitfield');
  await rows(page).first().getByRole('button', { name: /2026/ }).click();
  await pressInDialog(page, 'Edit');
  const before = await stored();
  const written = { Notes: 'She needs a lift', IsDone: true };
  const timesOn = (day: string) => ({ Date: `${day}T00:00`, StartTime: `${day}T14:00`, EndTime: `${day}T15:00` });
  await ask('Core/FollowUp/Update', { ...before, ...written, ...timesOn('2026-07-01') });
  await page.locator('#follow-up-date').fill('07/08/2026');
  await select(dialog(page), 'Action', 'Choose');
  await pressInDialog(page, 'Save');
  await expect(page.getByRole('dialog')).toHaveCount(0);
  expect(await stored()).toEqual({ ...before, ...written, ...timesOn('2026-07-08'), ActionId: null });
});

test('51 and more people of a list are counted, and each gets a follow-up', async ({ page, service }) => {
  const ask = await serviceClient(service);
  const total = async () => (await ask('Core/FollowUp/List', { Page: 1, PageSize: 1 })).Total;
  const before = await total();
  await signIn(page, 'administrator', '/Core/Member/Index');
  await page.getByRole('checkbox', { name: 'Select all' }).check();
  await bulk(page, 'Follow Up');
  const count = Number(/\d+/.exec(await page.getByText('Follow Up will be created to').innerText()));
  await pressInDialog(page, 'Save');
  await expect(page.getByRole('dialog')).toHaveCount(0);
  expect([count > 50, await total()]).toEqual([true, before + count]);
});

test('a call is offered as a follow-up for the person called, whoever is on the screen by then', async ({ page, service }) => {
  const ask = await serviceClient(service);
  const zoe = await newPerson(ask, 'Zoe', { Mobile: '5715550188' });
  const yara = await newPerson(ask, 'Yara');
  await signIn(page);
  await callFromProfile(page, zoe.Id);
  // Whoever has begun to write a note by then finishes it.
  await page.getByRole('tab', { name: 'Notes' }).click();
  await pressInDialog(page, 'Add Note');
  await dialog(page).getByRole('textbox', { name: 'Note' }).fill('Needs a lift');
  const asked = page.waitForResponse(/IsMemberHasPendingFollowUps/);
  await page.evaluate(() => dispatchEvent(new Event('focus')));
  await asked;
  await read(page);
  await pressInDialog(page, 'Save');
  await expect(page.locator('member-notes')).toContainText('Needs a lift');
  await openDialog(page, 'MemberDashboard', `/Core/Member/MemberDashboard/${yara.Id}`);
  await expect(page.locator('pn-member-data')).toBeAttached();
  await page.evaluate(() => dispatchEvent(new Event('focus')));
  await expect(dialog(page)).toContainText(/You just made a call with\s*Zoe Whitfield/);
  await expectAccessible(page);
  await pressInDialog(page, 'Yes, Add to followup');
  await expect(page.locator('pn-manage-followUp')).toContainText('Zoe Whitfield');
  await expect(page.getByRole('checkbox', { name: 'Done' })).toBeChecked();
  await pressInDialog(page, 'Save');
  const card = page.locator('member-FollowUps pn-card-layout');
  await expect(card).toContainText('Phone - Done');
  await expectAccessible(page);
  await pictures(page, 'follow-up-tab');
  expect(await ask(`Core/FollowUp/ListFollowUpsForUser?memberId=${zoe.Id}`)).toMatchObject([
    { Date: expect.stringContaining(`${TEST_DAY}T12:`) },
  ]);
  const file = page.waitForEvent('download');
  await pressInDialog(page, 'Export');
  expect((await file).suggestedFilename()).toMatch(/^Follow Ups.*xlsx$/);

  await card.getByRole('button', { name: 'Actions' }).click();
  await page.getByRole('menuitem', { name: 'Delete' }).click();
  await pressInDialog(page, 'Delete');
  await expect(page.locator('member-FollowUps no-data-result')).toBeVisible();
});

test('the report turns from who was missed to who was reached, and texts those', async ({ page, service }) => {
  const ask = await serviceClient(service);
  await addFollowUps(ask, [(await newPerson(ask, 'Zoe', { Mobile: '5715550188' })).Id], { IsDone: true, Notes: 'Had tea' });
  await signIn(page, 'administrator', '/Core/Report/FollowUp');
  await expect(page.getByRole('columnheader')).toHaveText(['Name', 'Mobile', 'Email']);
  await select(page.locator('pn-report-filter'), 'Follow Up Status', 'Followed up');
  await button(page, 'Filter').click();
  await expect(page.getByRole('row', { name: 'Zoe Whitfield' })).toContainText('Had tea');
  await expectAccessible(page);
  await pictures(page, 'follow-up-report');
  const file = page.waitForEvent('download');
  await button(page, 'Export').click();
  expect((await file).suggestedFilename()).toMatch(/xlsx$/);
  await page.getByRole('button', { name: 'Send Text To All' }).click();
  await expect(dialog(page)).toContainText('Zoe Whitfield');
});

test('the statistics go from all ministries to the groups of one, as a table and as charts', async ({ page, service }) => {
  const ask = await serviceClient(service);
  const { Total } = await ask('Core/FollowUp/List', { StartDate: '2026-04-01', EndDate: '2026-05-31', Page: 1, PageSize: 1 });
  await signIn(page, 'administrator', '/Core/FollowUp');
  await button(page, 'Reports').click();
  await expect(page.getByRole('heading', { name: 'Ministries Follow Ups' })).toBeVisible();
  await expect(page.locator('tfoot td').nth(2)).toHaveText(String(Total));
  await select(page.locator('pn-report-filter'), 'Ministry', 'Grace Church');
  await button(page, 'Filter').click();
  await expect(page.getByRole('cell', { name: 'Choir' })).toBeVisible();
  const chart = page.getByRole('img', { name: 'Groups Follow Ups' });
  await expect(chart).toContainText('Choir');
  await expectAccessible(page);
  await pictures(page, 'follow-up-statistics');
  const file = page.waitForEvent('download');
  await page.locator('pn-chart-toolbar').last().getByRole('button').click();
  expect((await file).suggestedFilename()).toBe('Groups Follow Ups.pdf');
  const figures = page.waitForEvent('download');
  await page.locator('pn-table').getByRole('button', { name: 'Export' }).click();
  expect((await figures).suggestedFilename()).toMatch(/^Follow Ups Statistics.*xlsx$/);

  await page.setViewportSize({ width: 390, height: 800 });
  await expect(chart).toBeHidden();
  await page.getByRole('radio', { name: 'Chart' }).click();
  await expect(chart).toBeVisible();
  await expect(page.locator('pn-table')).toBeHidden();
});

test('a call that was never answered for is not offered to the next user of the device', async ({ page, service }) => {
  await signIn(page);
  await callFromProfile(page, (await newPerson(await serviceClient(service), 'Zoe', { Mobile: '5715550188' })).Id);
  const remembered = () => page.evaluate(() => localStorage.getItem('smartFollowUpObj'));
  expect(await remembered()).toContain('Zoe');
  await signIn(page, 'leader');
  await expect.poll(remembered).toBeNull();
  await expect(page.getByText('Zoe Whitfield')).toBeHidden();
});
