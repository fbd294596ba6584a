import type { Page, Route } from '@playwright/test';
import { AttendeeType } from '../../src/app/core/enums/enums';
import { changeAnswers, loseAnswer } from '../harness/answers';
import { newPerson, serviceClient } from '../harness/client';
import { sentMessages } from '../harness/outbox';
import { pressLast } from '../harness/steps';
import { expect, expectAccessible, pictures, signIn, test } from '../harness/test';
import { choose, demoEvent, eventId, figures } from './steps';

const RETREAT = 'Weekend Retreat';

async function useTool(page: Page, name: string): Promise<void> {
  await page.locator('pn-occurrence-tools').getByRole('button', { name: 'More' }).click();
  await page.getByRole('menuitem', { name, exact: true }).click();
}

async function pick(page: Page, box: string, option: string | RegExp, typed?: string): Promise<void> {
  const field = page.getByRole('combobox', { name: box });
  await (typed ? field.fill(typed) : field.click());
  await page.getByRole('option', { name: option }).click();
}

test('staff book somebody at the desk and take a check, and the door finds the code', async ({ page, service }) => {
  const { id, ScheduleId, ask } = await demoEvent(service, RETREAT);
  await newPerson(ask, 'Zora', { Mobile: '+1 555 010 0199' });
  await newPerson(ask, 'Yann');
  await signIn(page, 'administrator', `/event/${id}`);
  await expect(page.getByRole('button', { name: 'Edit' })).toBeVisible();
  await pictures(page, 'staff-event');
  await pressLast(page, 'Register');
  await pressLast(page, 'Add People');
  await pick(page, 'Select Person', /Yann/, 'Yann');
  await expect(page.getByRole('checkbox', { name: /Yann/ })).toBeChecked();
  let answer!: () => void;
  const isAnswered = new Promise<void>((resolve) => (answer = resolve));
  await page.route(/ListMemberFamilyForBooking/, (route) => isAnswered.then(() => route.continue()));
  // Two people may have one name.
  await pick(page, 'Select Person', /Zora.*0199/, 'Zora');
  // It would still add Yann.
  await expect(page.getByRole('button', { name: 'Add', exact: true })).toBeDisabled();
  answer();
  await expect(page.getByRole('checkbox', { name: /Zora/ })).toBeChecked();
  await pictures(page, 'staff-choose');
  await pressLast(page, 'Add');
  await choose(page, /Select/, /Adult/);
  await pressLast(page, 'Confirm Registration');
  await pressLast(page, 'Edit Payment');
  await page.getByLabel('Amount').fill('70');
  await pick(page, 'Payment Method', 'Check');
  await page.getByLabel('Check Number').fill('881');
  await expectAccessible(page);
  await pictures(page, 'edit-payment');
  await pressLast(page, 'Save');
  await expect(figures(page)).toHaveText(/Check.*Paid\s*\$70.*Remaining\s*\$50/s);
  const code = await page.locator('pn-stored-booking img').getAttribute('alt');

  await pressLast(page, 'Register Another Place');
  await expect(page.getByText('Ticket Count: 0')).toBeVisible();
  await expect(page.getByText('29 Available').first()).toBeVisible();
  await pressLast(page, 'Cancel');
  await useTool(page, 'Disable Registration');
  await expect(page.getByRole('button', { name: 'Registration Disabled' })).toBeDisabled();
  await pressLast(page, 'Check In');
  await expect(page).toHaveURL(new RegExp(`QuickAttendance/${ScheduleId}`));
  await page.getByRole('searchbox', { name: /registration id/ }).fill(code!);
  await expect(page.getByRole('button', { name: /^Check In: / })).toHaveAccessibleName(/Zora/);
});

test('staff correct a payment, act on all bookings but one, and open a booking', async ({ page, service }) => {
  await signIn(page, 'administrator', `/event/${(await demoEvent(service, RETREAT)).id}`);
  await useTool(page, 'People & Tickets');
  await page.getByRole('tab', { name: 'Payments' }).click();
  const report = page.locator('pn-event-payments-report');
  const rows = report.getByRole('row').filter({ has: page.getByRole('cell') });
  await page.setViewportSize({ width: 820, height: 900 });
  await page.getByRole('dialog').getByRole('button', { name: 'Filter' }).click();
  await pick(page, 'Payment Status', 'Unpaid');
  await pressLast(page, 'Close');
  await page.setViewportSize({ width: 1400, height: 900 });
  await expect(rows).toHaveCount(3);
  const rowAction = async (name: string) => {
    await rows.first().getByRole('button', { name: 'More' }).click();
    await page.getByRole('menuitem', { name }).click();
  };
  await rowAction('Edit');
  await page.getByLabel('Amount').fill('33');
  await pressLast(page, 'Save');
  await expect(rows.first()).toContainText(/Cash.*\$33\.00/s);
  await expectAccessible(page);
  await pictures(page, 'ticket-payments');
  await rowAction('Registration Link');
  await expect(page.getByRole('textbox', { name: 'Link' })).toHaveValue(/^http.*[^/]\/event\/\w+\?bookingId=\w+$/);
  await pressLast(page, 'Close');

  await pick(page, 'Payment Method', 'Check');
  await expect(rows).toHaveCount(0);
  await expect(report.getByText('Remaining:')).toBeVisible();
  await pick(page, 'Payment Method', 'All');
  await pick(page, 'Payment Status', 'All');
  await expect(rows).toHaveCount(12);
  // On paper, a column that finds no room makes the sheet smaller; what cuts it off would take the donations away.
  await page.emulateMedia({ media: 'print' });
  const cutBy = report.evaluate((table) => {
    let box: Element | null = table;
    while (box && getComputedStyle(box).overflowX === 'visible') box = box.parentElement;
    return box?.className;
  });
  expect(await cutBy).toBeUndefined();
  await page.emulateMedia({ media: null });
  await report.getByRole('checkbox').first().check();
  await rows.first().getByRole('checkbox').uncheck();
  await choose(page, /bulk actions/i, 'Resend Confirmation');
  const sent = await page.getByText(/Confirmations sent: \d+/).innerText();
  expect(await sentMessages(service, { text: 'Registration ID' })).toHaveLength(Number(sent.match(/\d+/)));
  const download = page.waitForEvent('download');
  await pressLast(page, 'Export');
  expect((await download).suggestedFilename()).toMatch(/^Ticket Payments.*\.xlsx$/);

  await rows.filter({ hasText: '$33.00' }).getByRole('button', { name: /^\d+$/ }).click();
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await expect(figures(page)).toHaveText(/Paid\s*\$33/);
});

test('staff make a person of a guest and cancel a ticket, whose seat is free again', async ({ page, service }) => {
  const { id, ScheduleId, ask } = await demoEvent(service, RETREAT);
  const MembersEntries = ['Ann', 'Tim'].map((FirstName) => ({ TicketId: 1, GuestDto: { FirstName, LastName: 'Quill' } }));
  await ask('Meetings/Schedule/CreateBooking', { ScheduleId, MembersEntries });
  await signIn(page, 'administrator', `/event/${id}`);
  await useTool(page, 'People & Tickets');
  const rows = page.locator('pn-members-list').getByRole('row');
  await expect(rows).toHaveCount(21);
  await page.getByPlaceholder('Search by name, email or registration Id').fill('Quill');
  await expect(rows).toHaveCount(3);
  await rows.nth(1).getByRole('button', { name: 'Add Person' }).click();
  await expect(rows.getByRole('button', { name: 'Add Person' })).toHaveCount(1);
  await expectAccessible(page);
  await pictures(page, 'participants');
  await rows.last().getByRole('button').last().click();
  await expect(page.getByRole('menuitem', { name: 'Cancel All Tickets in This Registration (2)' })).toBeVisible();
  await page.getByRole('menuitem', { name: 'Cancel This Ticket' }).click();
  await pressLast(page, 'Delete');
  await expect(rows).toHaveCount(2);
  await pressLast(page, 'Close');
  await expect(page.getByText('29 Available').first()).toBeVisible();
});

test('two helpers take money for one registration, and none of it is lost', async ({ page, service }) => {
  const { id, ScheduleId, ask } = await demoEvent(service, RETREAT);
  const MembersEntries = [{ TicketId: 1, GuestDto: { FirstName: 'Ann', LastName: 'Quill' } }];
  const { BookingId, ScrambledBookingId } = await ask('Meetings/Schedule/CreateBooking', { ScheduleId, MembersEntries });
  const otherHelperEnters = (Amount: number) => ask('Meetings/Schedule/ChangeBookingPaidAmount', { BookingId, Amount });
  await signIn(page, 'administrator', `/event/${id}?bookingId=${ScrambledBookingId}`);
  const amount = page.getByLabel('Amount');
  await expect(figures(page)).toHaveText(/Paid\s*\$0/);
  await otherHelperEnters(10);
  await pressLast(page, 'Edit Payment');
  await expect(amount).toHaveValue(/^\$?10/);
  await pressLast(page, 'Cancel');
  await expect(figures(page)).toHaveText(/Paid\s*\$10/);
  await pressLast(page, 'Edit Payment');
  await expect(amount).toHaveValue(/^\$?10/);

  const savesAfterAWarning = async (typed: string, paid: string) => {
    await amount.fill(typed);
    await page.getByRole('button', { name: 'Save' }).last().dblclick();
    await expect(page.getByText(`Paid now: $${paid}.00`)).toBeVisible();
    await pressLast(page, 'OK');
    await expect(amount).toHaveValue(new RegExp(`^\\$?${paid}`));
  };
  await otherHelperEnters(50);
  await savesAfterAWarning('40', '50');
  // Both press at the same moment: the other one is first by a hair.
  await page.route(/ChangeBookingPaidAmount/, (route) => otherHelperEnters(60).then(() => route.fallback()), { times: 1 });
  await savesAfterAWarning('90', '60');
  await loseAnswer(page, /ChangeBookingPaidAmount/);
  await savesAfterAWarning('100', '100');
  await pressLast(page, 'Cancel');
  await expect(figures(page)).toHaveText(/Paid\s*\$100.*Remaining\s*\$20/s);
});

test('what is given back for cancelled tickets is owed by nobody, and until then the event stays', async ({ page, service }) => {
  const { id, ScheduleId, ask } = await demoEvent(service, RETREAT);
  const MembersEntries = ['Ann', 'Tim'].map((FirstName) => ({ TicketId: 1, GuestDto: { FirstName, LastName: 'Quill' } }));
  const { BookingId, ScrambledBookingId } = await ask('Meetings/Schedule/CreateBooking', { ScheduleId, MembersEntries });
  await ask('Meetings/Schedule/ChangeBookingPaidAmount', { BookingId, Amount: 240 });
  await signIn(page, 'administrator', `/event/${id}`);
  await useTool(page, 'People & Tickets');
  await page.getByRole('tab', { name: 'Payments' }).click();
  const row = page.locator('pn-event-payments-report').getByRole('row').filter({ hasText: 'Quill' });
  const more = row.getByRole('button', { name: 'More' });
  await more.click();
  await page.getByRole('menuitem', { name: 'Cancel Registration' }).click();
  await expect(page.getByRole('dialog').last()).toContainText('To give back: $240.00');
  await pressLast(page, 'Delete');
  await expect(row).toHaveText(/Quill\s*\d+\s*0\s*Cash\s*\$240\.00\s*To give back:\s+\$240\.00/);
  await more.click();
  await expect(page.getByRole('menuitem', { name: 'Cancel Registration' })).toHaveCount(0);
  await page.getByRole('menuitem', { name: 'Edit' }).click();
  await page.getByLabel('Amount').fill('100');
  await pressLast(page, 'Save');
  await expect(row).toHaveText(/\$100\.00\s*To give back:\s+\$100\.00/);
  await page.goto(`/event/${id}?bookingId=${ScrambledBookingId}`);
  await expect(page.getByText('This registration is cancelled. To give back: $100.00')).toBeVisible();
  await pictures(page, 'to-give-back');
});

test('people are added to an event by name, and removed', async ({ page, service }) => {
  const { id, ask } = await demoEvent(service, 'Church Picnic', () => ({ AttendeeType: AttendeeType.Individuals }));
  await newPerson(ask, 'Zora');
  await signIn(page, 'administrator', `/event/${id}`);
  await useTool(page, 'People');
  const box = page.getByRole('combobox', { name: 'Select Person' });
  const row = page.getByRole('row', { name: /Zora/ });
  for (const refusal of [{ json: { Type: 'error', Message: 'Not now' } }, null]) {
    await pick(page, 'Select Person', /Zora/, 'Zora');
    let answer!: () => void;
    const isAnswered = new Promise<void>((resolve) => (answer = resolve));
    const end = (route: Route) => (refusal ? route.fulfill(refusal) : route.continue());
    await page.route(/AddEventParticipant/, (route) => isAnswered.then(() => end(route)), { times: 1 });
    await pressLast(page, 'Add');
    await expect(box).toHaveValue('');
    await box.pressSequentially('Xen');
    answer();
    await expect(refusal ? page.getByText('Not now') : row).toBeVisible();
    // The next name is being typed.
    await expect(box).toHaveValue('Xen');
    await box.clear();
  }
  await expectAccessible(page);
  await pictures(page, 'named-participants');
  await row.getByRole('button').last().click();
  await page.getByRole('menuitem', { name: 'Remove' }).click();
  await expect(row).toHaveCount(0);
});

test('in a tab of its own, a full date says so, and a deleted one leads to the events', async ({ page, service }) => {
  const ask = await serviceClient(service);
  const { scrambledScheduleId: id } = await ask(
    `Meetings/Schedule/CreateScheduleBeforeQuickAttendanceOrBooking/${await eventId(ask, 'Community Supper')}?eventInstanceDate=2026-06-25`,
  );
  await signIn(page);
  const tab = await page.context().newPage();
  await changeAnswers(tab, /GetEventInstanceDetails/, { NumberOfAvailableSeats: 0 });
  await tab.goto(`/event/${id}`);
  await expect(tab.getByRole('button', { name: 'Fully Registered' })).toBeDisabled();
  await pressLast(tab, 'Delete');
  await pressLast(tab, 'Delete');
  await expect(tab).toHaveURL(/\/Core\/Event$/);
});

test('a link for one person books them at one supper of the series, whose list follows the day', async ({ page, service }) => {
  const ask = await serviceClient(service);
  const zora = await newPerson(ask, 'Zora');
  const { scrambledScheduleId: id } = await ask(
    `Meetings/Schedule/CreateScheduleBeforeQuickAttendanceOrBooking/${await eventId(ask, 'Community Supper')}?eventInstanceDate=2026-06-25`,
  );
  await signIn(page, 'administrator', `/event/${id}?mid=${zora.Id}`);
  await pressLast(page, 'Confirm Registration');
  await expect(page.locator('pn-stored-booking')).toContainText('Zora');

  await page.goto(`/event/${id}`);
  await useTool(page, 'People & Tickets');
  const row = page.getByRole('row', { name: /Zora/ });
  const day = page.getByRole('dialog').getByLabel('Date', { exact: true });
  for (const [text, count] of [
    ['07/30/2026', 0],
    ['06/25/2026', 1],
  ] as const) {
    await expect(row).toHaveCount(1 - count);
    await day.fill(text);
    await day.press('Tab');
    await expect(row).toHaveCount(count);
  }
  await row.getByRole('button').last().click();
  await page.getByRole('menuitem', { name: 'Registration Details' }).click();
  await expect(page.locator('pn-stored-booking')).toContainText('Zora');
});

test('on a phone, too, all bookings but one get their confirmation again', async ({ page, service }) => {
  await signIn(page, 'administrator', `/event/${(await demoEvent(service, RETREAT)).id}`);
  await useTool(page, 'People & Tickets');
  await page.getByRole('tab', { name: 'Payments' }).click();
  await page.setViewportSize({ width: 390, height: 800 });
  const photo = page.locator('pn-event-payments-report').getByRole('button', { name: /^Select row/ });
  await photo.first().click();
  await page.getByRole('button', { name: 'Select All' }).click();
  await photo.nth(1).click();
  await choose(page, /bulk actions/i, 'Resend Confirmation');
  await expect(page.getByText('Confirmations sent: 11.')).toBeVisible();
  await photo.first().click();
  await pressLast(page, 'Back');
  await expect(page.getByRole('dialog')).toHaveCount(0);
});
