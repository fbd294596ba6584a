import type { Locator, Page } from '@playwright/test';
import { readSheet } from 'read-excel-file/node';
import { loseAnswer } from '../harness/answers';
import { newPerson, serviceClient } from '../harness/client';
import { followServiceClock } from '../harness/clock';
import { sentMessages } from '../harness/outbox';
import { button, holdUp, press } from '../harness/steps';
import { expect, expectAccessible, moveClock, pictures, signIn, test } from '../harness/test';

const role = (page: Page, name: string) => page.getByRole('group', { name, exact: true });
const row = (within: Locator, name: string) => within.getByRole('listitem').filter({ hasText: name });
const roleNames = (page: Page) => page.getByRole('textbox', { name: 'Role' });

async function openVolunteers(page: Page, eventName: string): Promise<void> {
  await signIn(page, 'administrator', '/Core/Event');
  await page.getByRole('link', { name: eventName }).click();
  await press(page, 'Volunteers');
}

async function assign(page: Page, roleName: string, ...names: string[]): Promise<void> {
  await press(role(page, roleName), 'Assign');
  const menu = page.getByRole('dialog', { name: 'Assign' });
  await menu.getByRole('combobox').click();
  for (const name of names) {
    await page.locator('pn-option-filter input').fill(name);
    await page.getByRole('option', { name }).click();
  }
  await page.keyboard.press('Escape');
  await press(menu, 'Add');
  await expect(menu).toBeHidden();
}

async function act(page: Page, volunteer: Locator, action: string): Promise<void> {
  await press(volunteer, 'Actions');
  await page.getByRole('menuitem', { name: action }).click();
}

async function write(page: Page, subject: string, body: string, field: string): Promise<void> {
  await page.getByLabel('Subject').fill(subject);
  await page.getByRole('textbox', { name: 'Body' }).pressSequentially(body);
  await page.getByRole('combobox', { name: 'Add to body' }).click();
  await page.getByRole('option', { name: field, exact: true }).click();
  await page.locator('pn-placeholder-picker button.icon-button').click();
}

test('a coordinator sets up roles, fills them and walks the occurrences', async ({ page, service }) => {
  const ask = await serviceClient(service);
  for (const name of ['Zelda', 'Zoltan']) await newPerson(ask, name);
  await openVolunteers(page, 'Sunday School');
  await expect(page.getByText('Please first configure volunteer roles.')).toBeVisible();
  await page.getByRole('button', { name: 'Configure Roles' }).first().click();
  await press(page, 'Save');
  await expect(page.getByText('This field is required')).toHaveCount(3);
  for (const [index, name] of ['Helper', 'Spare', 'Teacher'].entries()) await roleNames(page).nth(index).fill(name);
  await page.getByLabel('Needed Volunteers').last().fill('2');
  await page.getByRole('combobox', { name: 'Leader' }).last().click();
  await page.getByRole('option', { name: 'Zelda' }).click();
  await page.getByRole('button', { name: 'Remove' }).first().click();
  await press(page, 'Add Role');
  await expect(roleNames(page).last()).toBeFocused();
  await page.keyboard.type('Snacks');
  const handles = page.getByRole('button', { name: /^Move:/ });
  const top = (await handles.first().boundingBox())!;
  await handles.nth(1).hover();
  await page.mouse.down();
  await page.mouse.move(top.x + 10, top.y, { steps: 10 });
  await page.mouse.up();
  await expect(roleNames(page).first()).toHaveValue('Teacher');
  await expectAccessible(page);
  await pictures(page, 'volunteers-setup');
  await press(page, 'Save');
  await expect(page.getByRole('heading', { level: 4 })).toHaveText([/Teacher\s*\(0\/2\)/, /Helper\s*\(0\)/, /Snacks\s*\(0\)/]);

  const [teacher, helper] = [role(page, 'Teacher'), role(page, 'Helper')];
  await assign(page, 'Teacher', 'Zelda', 'Zoltan');
  await press(helper, 'Assign');
  await expect(page.getByRole('dialog', { name: 'Assign' }).getByRole('combobox')).toBeFocused();
  await page.keyboard.type('Zelda', { delay: 70 });
  await expect(page.locator('pn-option-filter input')).toHaveValue('Zelda');
  await expect(page.getByRole('listbox')).toContainText('already assigned to another role');
  await page.getByRole('option', { name: 'Zelda' }).click();
  await page.keyboard.press('Escape');
  await expect(page.getByRole('listbox')).toBeHidden();
  await expectAccessible(page);
  await pictures(page, 'volunteers-assign');
  let answer!: () => void;
  const isAnswered = new Promise<void>((resolve) => (answer = resolve));
  await page.route(/AssignVolunteerToRole/, (route) => isAnswered.then(() => route.continue()));
  await press(page, 'Add');
  const menu = page.getByRole('dialog', { name: 'Assign' });
  await menu.getByRole('combobox').click();
  await page.locator('pn-option-filter input').fill('Zoltan');
  await page.getByRole('option', { name: 'Zoltan' }).click();
  await page.keyboard.press('Escape');
  answer();
  await expect(row(teacher, 'Zelda')).toContainText('already assigned to another role');
  // Whoever was chosen meanwhile is still to be added.
  await expect(menu).toContainText('Zoltan');
  await page.keyboard.press('Escape');
  await act(page, row(teacher, 'Zoltan'), 'Rejected');
  await press(teacher, 'Needed Volunteers');
  await page.getByRole('spinbutton').fill('5');
  await page.keyboard.press('Enter');
  await expect(teacher.getByRole('heading')).toContainText('(1/5)');
  await expectAccessible(page);
  await pictures(page, 'volunteers-roles');

  // A role that is removed and then cancelled survives the next save, with its people.
  await press(page, 'Configure Roles');
  await page.getByRole('button', { name: 'Remove' }).first().click();
  await press(page, 'Cancel');
  await press(page, 'Configure Roles');
  await expect(page.getByRole('combobox', { name: 'Leader' }).first()).toContainText('Zelda');
  await roleNames(page).last().fill('Tea');
  await press(page, 'Save');
  await expect(role(page, 'Tea')).toBeVisible();
  await act(page, row(helper, 'Zelda'), 'Remove');
  await press(page.getByRole('dialog').last(), 'Remove');
  await expect(helper).toContainText('No volunteers are assigned yet!');
  await expect(row(teacher, 'Zelda')).not.toContainText('already assigned');

  const firstAddress = page.url();
  await press(page, 'Next occurrence');
  await expect(teacher.getByRole('heading')).toContainText('(0/2)');
  await expect(page).not.toHaveURL(firstAddress);
  await page.reload();
  await expect(page.locator('pn-volunteer-roles .date')).toContainText('21');
  await press(page, 'Previous occurrence');
  await expect(teacher.getByRole('heading')).toContainText('(1/5)');

  await press(page, 'Configure Roles');
  await press(page, 'Remove Helper');
  await press(page, 'Save');
  const question = page.getByRole('dialog').last();
  await expect(question).toContainText('The volunteers of Helper are removed, too, on all dates, past ones included.');
  await press(question, 'Cancel');
  await press(page, 'Save');
  await press(question, 'Delete');
  await expect(helper).toHaveCount(0);
  await expect(row(teacher, 'Zelda')).toBeVisible();
  await page.goBack();
  await expect(page.getByRole('dialog')).toHaveCount(0);
});

test('rows that answer out of order, or not at all, each end in their own state', async ({ page }) => {
  await openVolunteers(page, 'Sunday Service');
  await press(page, 'Previous occurrence');
  const rows = role(page, 'Coffee').getByRole('listitem');
  await expect(rows).toHaveCount(4);
  const held = Promise.withResolvers<void>();
  let sent = 0;
  await page.route(/ChangeVolunteerStatus/, async (route) => {
    const turn = ++sent;
    if (turn === 1) await held.promise;
    await (turn === 3 ? route.abort() : route.continue());
  });
  await act(page, rows.nth(0), 'Rejected');
  await act(page, rows.nth(1), 'No Response');
  await expect(rows.nth(1)).toContainText('No Response');
  await act(page, rows.nth(2), 'Rejected');
  held.resolve();
  await expect(rows).toContainText(['Rejected', 'No Response', 'Accepted', 'Accepted']);
  await expect(rows.getByRole('button', { name: 'Actions' })).toHaveCount(4);
  await expect(role(page, 'Coffee').getByRole('heading')).toContainText('(3/4)');
});

test('changes whose answers are lost are shown as the service has them', async ({ page }) => {
  await openVolunteers(page, 'Sunday Service');
  await press(page, 'Previous occurrence');
  const rows = role(page, 'Coffee').getByRole('listitem');
  await expect(rows).toHaveCount(4);
  await page.route(/DeleteVolunteer|SetupEventVolunteerRole|GetVolunteersSheet/, async (route) => {
    await route.fetch();
    await route.abort();
  });
  await act(page, rows.first(), 'Remove');
  await press(page.getByRole('dialog').last(), 'Remove');
  await expect(rows).toHaveCount(3);

  await press(page, 'Configure Roles');
  await press(page, 'Add Role');
  await expect(roleNames(page)).toHaveCount(5);
  await roleNames(page).last().fill('Flowers');
  const lost = page.waitForEvent('requestfailed', (request) => request.url().includes('SetupEventVolunteerRole'));
  await press(page, 'Save');
  await lost;
  await press(page, 'Cancel');
  await expect(role(page, 'Flowers')).toBeVisible();

  await press(page, 'Volunteer Sheet');
  await expect(page.getByText('This could not be loaded.')).toBeVisible();
  await expect(page.getByRole('button', { name: 'Download' })).toBeDisabled();
  await page.unrouteAll();
  await press(page, 'Try Again');
  await expect(page.locator('pn-volunteer-sheet section').first()).toContainText('Flowers');
});

test('a coordinator sets a reminder, writes to chosen volunteers and downloads the sheet', async ({ page, service }) => {
  await newPerson(await serviceClient(service), 'Zelda', { Email: 'zelda@example.org' });
  await openVolunteers(page, 'Sunday Service');
  await assign(page, 'Reader', 'Zelda');
  await press(role(page, 'Reader'), 'Reminder');
  await press(page, 'Save');
  await expect(page.getByText('This field is required')).toHaveCount(2);
  await write(page, 'Soon', 'You are our ', 'Role');
  await page.getByLabel('Days before the event').fill('');
  await press(page, 'Save');
  await expect(page.getByText('This field is required')).toHaveCount(1);
  await page.getByLabel('Days before the event').fill('5');
  await expectAccessible(page);
  await pictures(page, 'volunteers-reminder');
  await press(page, 'Save');
  await press(role(page, 'Reader'), 'Reminder');
  await expect(page.getByLabel('Days before the event')).toHaveValue('5');
  await expect(page.getByRole('textbox', { name: 'Body' })).toContainText('[ROLE_NAME]');
  await press(page, 'Cancel');
  await expect
    .poll(() => sentMessages(service, { to: 'zelda@example.org' }))
    .toMatchObject([{ Text: expect.stringMatching(/^You are our\sReader/) }]);

  await press(page, 'Send Email');
  await page.getByRole('menuitem', { name: 'Email Volunteers' }).click();
  await page.getByRole('radio', { name: 'Specific Volunteers' }).check();
  await page.getByRole('combobox', { name: 'Select volunteers' }).click();
  for (const other of await page.getByRole('option').filter({ hasNotText: 'Zelda' }).all()) await other.click();
  await page.keyboard.press('Escape');
  await write(page, 'Parking', 'Dear ', 'First Name');
  await expectAccessible(page);
  await pictures(page, 'volunteers-email');
  await loseAnswer(page, /\/EmailVolunteers/);
  await Promise.all([
    page.waitForEvent('requestfailed', (request) => request.url().includes('/EmailVolunteers')),
    press(page, 'Send'),
  ]);
  await press(page, 'Send');
  await expect(page.getByRole('dialog')).toHaveCount(1);
  expect((await sentMessages(service)).filter(({ Subject }) => Subject === 'Parking')).toMatchObject([
    { To: 'zelda@example.org', Text: expect.stringMatching(/^Dear\sZelda/) },
  ]);

  await press(page, 'Volunteer Sheet');
  const days = page.locator('pn-volunteer-sheet section');
  await expect(days).toHaveCount(5);
  await expect(days.first()).toContainText('Zelda');
  await expectAccessible(page);
  await pictures(page, 'volunteers-sheet');
  await page.getByLabel(/^From/).fill('');
  await page.keyboard.press('Tab');
  await expect(page.getByRole('button', { name: 'Download' })).toBeDisabled();
  await page.getByLabel(/^From/).fill('06/06/2026');
  await page.keyboard.press('Tab');
  await expect(days).toHaveCount(6);
  const download = page.waitForEvent('download');
  await press(page, 'Download');
  const lines = await readSheet(await (await download).path());
  expect(lines.find((line) => String(line[3]).includes('Zelda'))?.slice(1, 3)).toEqual(['Reader', 2]);
});

test('a volunteer answers from the link of the mailed schedule without signing in', async ({ page, browser, service }) => {
  await openVolunteers(page, 'Sunday Service');
  await press(page, 'Send Email');
  await page.getByRole('menuitem', { name: 'Email the Schedule' }).click();
  await page.getByRole('radio', { name: 'Multiple Occurrences' }).check();
  const sundays = page.getByRole('switch', { name: /^Sunday/ });
  await press(page, 'Show More...');
  await expect(sundays).toHaveCount(20);
  await expect(sundays.nth(10)).toBeInViewport();
  await sundays.first().click();
  await sundays.last().click();
  await press(page, 'Send');
  await expect(page.getByText('There are no volunteers to email in this choice.')).toBeVisible();
  for (const index of [0, 1]) await sundays.nth(index).click();
  await expectAccessible(page);
  await pictures(page, 'volunteers-schedule');
  await press(page, 'Send');
  await expect(page.getByRole('dialog')).toHaveCount(1);

  const [mail] = await sentMessages(service, { channel: 'mail', to: 'member@demo.church' });
  const context = await browser.newContext();
  await followServiceClock(context);
  const guest = await context.newPage();
  await guest.goto(/http\S+/.exec(mail.Text)![0]);
  const requests = guest.locator('pn-volunteer-schedule');
  await expect(requests).toHaveCount(2);
  await press(requests.first(), /^Accept/);
  await expect(requests.first()).toContainText('Accepted');
  await expectAccessible(guest);
  await pictures(guest, 'volunteers-link');
  await press(requests.last(), /^Reject/);
  await expect(requests.last()).toContainText('Rejected');
  await press(guest, 'Home');
  await expect(guest).toHaveURL(/Account\/Login/);
  await context.close();

  await page.reload();
  await expect(role(page, 'Welcome').getByRole('listitem').first()).toContainText('Accepted');
});

test('a member answers requests while the menu counts along', async ({ page }) => {
  await signIn(page, 'member', '/Core/Notifications');
  const menuItem = page.getByRole('link', { name: /Volunteering/ });
  await expect(menuItem).toContainText('3');
  await menuItem.click();
  const requests = page.locator('pn-volunteer-schedule').filter({ visible: true });
  const assigned = Number(/(\d+)\/\d+ Volunteers/.exec(await requests.nth(1).innerText())![1]);
  // On a slow line, the list that is read again doesn't stand in the way of the next answer.
  await holdUp(page, /GetUpcomingVolunteerRoles/);
  await press(requests.nth(0), /^Accept/);
  await expect(button(requests.nth(0), 'Undo')).toBeVisible();
  // The second half of a double press doesn't take the answer back.
  for (const half of ['down', 'up'] as const) await page.mouse[half]({ clickCount: 2 });
  const { x, y } = (await button(requests.nth(1), /^Reject/).boundingBox())!;
  await page.mouse.click(x + 5, y + 5);
  await expect(requests.nth(1)).toContainText(`${assigned - 1}/4 Volunteers Assigned`);
  await expect(menuItem).toContainText('1');
  await expectAccessible(page);
  await pictures(page, 'volunteers-member');
  await press(requests.nth(0), 'Undo');
  await expect(menuItem).toContainText('2');

  await page.getByRole('radio', { name: 'Past' }).click();
  await expect(requests).toHaveCount(20);
  await requests.last().scrollIntoViewIfNeeded();
  await expect(requests).toHaveCount(25);
  await expect(requests.getByRole('button')).toHaveCount(0);
});

test('a list that stayed open since last Sunday shows what comes next', async ({ page }) => {
  await signIn(page, 'member', '/member-volunteers');
  const next = page.locator('pn-volunteer-schedule').first();
  await expect(next).toContainText('06/14/2026');
  await moveClock(page, '2026-06-15T09:00');
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  await expect(next).toContainText('06/20/2026');
});
