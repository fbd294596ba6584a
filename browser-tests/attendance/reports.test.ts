import { ScheduleFilter } from '../../src/app/core/enums/enums';
import { serviceClient } from '../harness/client';
import { expect, expectAccessible, moveClock, pictures, signIn, test } from '../harness/test';
import { occurrenceOf } from './occurrence';

test.use({ today: '2026-06-14T10:15' });

test('the recurring report shows the year, and the people behind a column', async ({ page }) => {
  const { EventId } = await occurrenceOf(page, 'Sunday Service');
  await page.goto(`/Meetings/Report/Recurring/${EventId}`);
  await expect(page.getByText('Meetings Held')).toBeVisible();
  await expect(page.getByRole('img', { name: 'Checked In' }).first()).toBeVisible();
  const chart = page.locator('#attendanceRateColumnChart');
  await expect(chart.getByText('Females').first()).toBeVisible();
  await pictures(page, 'recurring');
  await page.emulateMedia({ media: 'print' });
  await expect(page.getByRole('heading', { name: 'Sunday Service' })).toBeVisible();
  await expect(page.locator('#recurringGrid')).toBeHidden();
  await page.emulateMedia({ media: 'screen' });
  await chart.locator('path[fill="#F5A623" i]').first().click();
  await expect(page.getByRole('dialog').getByRole('row').nth(3)).toBeVisible();
  await expectAccessible(page);
});

test('the attendees of a year are found and exported', async ({ page }) => {
  await signIn(page, 'administrator', '/Meetings/Report/CheckIn');
  // Without a month, this would also find those who never came.
  await page.getByRole('checkbox', { name: /at least once since/ }).check();
  await page.getByRole('button', { name: 'Search', exact: true }).last().click();
  await expect(page.getByText('This field is required')).toBeVisible();
  await page.getByRole('radio', { name: 'Attendees' }).click();
  await page.getByRole('tab', { name: 'Search By Year' }).click();
  await expect(page.getByText('Attended in year 2026')).toBeVisible();
  await page.getByRole('button', { name: 'Search', exact: true }).last().click();
  await expect(
    page
      .locator('pn-table')
      .getByText(/^\d+%$/)
      .first(),
  ).toBeVisible();
  await pictures(page, 'check-in-report');
  await expectAccessible(page);
  await page.getByRole('button', { name: 'Export' }).click();
  const file = page.waitForEvent('download');
  await page
    .getByRole('dialog')
    .getByRole('button', { name: /^(Export|Download)$/ })
    .last()
    .click();
  expect((await file).suggestedFilename()).toMatch(/\.xlsx$/);

  const count = page.getByText('SELECTED');
  await page.getByRole('checkbox', { name: 'Select all' }).check();
  await expect(count).toBeVisible();
  await page.getByRole('button', { name: 'Search', exact: true }).last().click();
  await expect(count).toBeHidden();

  // A search that got no answer leaves the year's people on the screen: they are whom a text is for.
  await page.route(/ReadAttendanceDataReport/, (route) => route.abort());
  await page.getByRole('tab', { name: 'Search By Day' }).click();
  await page.getByRole('button', { name: 'Search', exact: true }).last().click();
  await expect(page.getByText('This could not be loaded.').first()).toBeVisible();
  const asking = page.waitForRequest(/AttendanceDataReportActions/);
  await page.getByRole('button', { name: /^Text/ }).first().click();
  expect((await asking).postDataJSON()).toMatchObject({ ScheduleFilter: ScheduleFilter.Year });
});

test('the one-time, rate and sessions reports', async ({ page, service }) => {
  const ask = await serviceClient(service);
  const events: { Id: number; EventName: string }[] = await ask(
    'Meetings/Event/ListEvents?StartDate=2026-01-01&EndDate=2026-12-31',
  );
  const concert = events.find(({ EventName }) => EventName === 'Choir Concert')!;
  await signIn(page, 'administrator', `/Meetings/Report/Instance/${concert.Id}`);
  await expect(page.getByRole('cell', { name: 'Attended' }).first()).toBeVisible();
  await expectAccessible(page);
  await pictures(page, 'one-time');
  await page.getByRole('textbox', { name: 'Search by name', exact: true }).fill('Fisher');
  await page.keyboard.press('Enter');
  await expect(page.getByRole('row').nth(1)).toContainText('Fisher');

  await page.goto('/Meetings/Report/AttendanceRate');
  await expect(page.locator('pn-chart .paper').getByText('Females')).toBeVisible();
  await expectAccessible(page);

  await moveClock(page, '2026-08-10T10:00');
  await signIn(page, 'administrator', '/Meetings/Report/Session');
  await expect(page.getByRole('row').nth(1)).toContainText('Dr. Miriam Okafor');
  await expectAccessible(page);
  await pictures(page, 'sessions');
});
