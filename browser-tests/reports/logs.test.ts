import type { Locator } from '@playwright/test';
import { demoEvent } from '../booking/steps';
import { expect, expectAccessible, pictures, signIn, test } from '../harness/test';
import { choose, closeDialog, exportedRows, fillIn, openReport, pressFilter, rowsOf } from './steps';

test('the log of people begins a week ago and leads to whom a change concerned', async ({ page }) => {
  await signIn(page);
  await openReport(page, 'People Log');
  const start = page.getByRole('textbox', { name: 'Start Date' });
  await expect(start).toHaveValue('06/03/2026');
  await expect(rowsOf(page)).toHaveText([/Delete/, /Archive/]);
  await expect(page.getByLabel('Include All Logs')).toHaveCount(0);
  await expectAccessible(page);

  await fillIn(start, '');
  await expect(page.getByText('This field is required')).toBeVisible();
  await fillIn(start, '01/01/2026');
  await pressFilter(page);
  await expect(rowsOf(page)).toHaveCount(5);
  await rowsOf(page).first().getByRole('button', { name: 'Details' }).click();
  await expect(page.getByRole('dialog')).toContainText('Quentin Yelverton');
});

test('the access log shows a wrong password by its outcome', async ({ page }) => {
  await page.request.post('/api/Account/Login', { data: { UserName: 'leader@demo.church', Password: 'wrong' } });
  await signIn(page);
  await openReport(page, 'User Access Log');
  await expect(rowsOf(page).first().getByRole('img', { name: 'Success' })).toBeVisible();
  await expectAccessible(page);
  await choose(page, 'Status', 'Failed');
  await fillIn(page.getByRole('textbox', { name: 'Start Date' }), '06/10/2026');
  await pressFilter(page);
  await expect(rowsOf(page)).toHaveCount(1);
  expect((await exportedRows(page))[0].slice(2, 4)).toEqual(['Log In', 'Failed']);
  await rowsOf(page).getByRole('button').click();
  await expect(page.getByRole('dialog')).toContainText('leader@demo.church');
});

test("a visitor's registration, its payment and its cancellation stand in the registration log", async ({ page, service }) => {
  const { ScheduleId, ask } = await demoEvent(service, 'Weekend Retreat');
  const GuestDto = { FirstName: 'Ann', LastName: 'Lee', Email: 'ann@example.org' };
  const data = { ScheduleId, MembersEntries: [{ TicketId: 1, GuestDto }] };
  const booked = await page.request.post('/api/Member/Event/CreateBooking', { data });
  const { BookingId, ScrambledBookingId } = (await booked.json()).ResultData;
  await ask('Meetings/Schedule/ChangeBookingPaidAmount', { BookingId, Amount: 12.5 });
  const [{ SubmissionId }] = (await ask(`Member/Event/GetBookingDetails?bookingId=${ScrambledBookingId}`)).BookingPageInit
    .BookingMembers;
  await ask('Member/Event/CancelBooking', { SubmissionId, ScrambledBookingId });

  await signIn(page);
  await openReport(page, 'Events Registration Log');
  await expect(page.getByRole('textbox', { name: 'Start Date' })).toHaveValue('05/10/2026');
  await expect(rowsOf(page).filter({ hasText: String(BookingId) })).toHaveText([
    /Weekend Retreat.*George.*Cancelled\s*\$120/s,
    /George.*Payment Updated\s*\$12.5/s,
    /ـــ.*Registered\s*\$120/s,
  ]);
  await expectAccessible(page);
  await pictures(page, 'registration-log');

  const dialog = page.getByRole('dialog');
  const openPeople = (row: Locator) => row.getByRole('button', { name: /^\d+$/ }).click();
  await openPeople(rowsOf(page).first());
  await expect(rowsOf(dialog)).toHaveText([/Ann Lee.*ann@example.org/s]);
  await expect(rowsOf(dialog).getByRole('button')).toHaveCount(0);
  await closeDialog(page);
  await openPeople(rowsOf(page).last());
  const email = await rowsOf(dialog).first().getByRole('cell').last().innerText();
  await pictures(page, 'registration-people');
  await closeDialog(page);

  await choose(page, 'Status', 'Payment Updated');
  await pressFilter(page);
  await expect(rowsOf(page)).toHaveCount(1);
  expect((await exportedRows(page))[0].slice(5)).toEqual(['Ann Lee', 'Payment Updated', 12.5]);
  await choose(page, 'Status', 'All');
  const [{ Value: name }] = await ask(`Core/Member/ListLightMembers?text=${email}`);
  await page.getByRole('combobox', { name: 'Person' }).fill(email);
  await page.getByRole('option', { name }).click();
  await pressFilter(page);
  await expect(rowsOf(page)).toHaveText([/Registered/]);
  await expect(page.getByRole('columnheader', { name: 'People' })).toHaveCount(0);
});

test('the log of home churches follows a change that is made in a dialog over it', async ({ page }) => {
  await signIn(page);
  const [, church] = new URL(page.url()).pathname.split('/');
  // The demo's diocese is made right after its church.
  const diocese = church.replace(/\d+$/, (id) => String(Number(id) + 1).padStart(id.length, '0'));
  await page.goto(`/${diocese}/Core/Report/HomeChurchLogs`);
  await expect(rowsOf(page)).toHaveText([/St. Mark\s*St. Mary.*Moved across the river/]);
  await expectAccessible(page);
  await rowsOf(page).getByRole('button').click();
  await page.getByRole('button', { name: 'Change Home Church' }).click();
  await choose(page, 'New Church', 'St. Mark');
  await page.getByLabel('Reason').fill('Came back');
  await page.getByRole('button', { name: 'Change', exact: true }).click();
  await expect(page.locator('pn-report-page tbody tr').first()).toContainText('Came back');
});
