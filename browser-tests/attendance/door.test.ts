import type { Page } from '@playwright/test';
import { expect, expectAccessible, pictures, signIn, test } from '../harness/test';

test.use({ today: '2026-06-14T10:15' });

/** From the dashboard's list, so the ids are the demo's own. */
async function occurrenceOf(page: Page, name: string) {
  const answer = page.waitForResponse(/ListDashboardSchedules/);
  await signIn(page);
  const response = await answer;
  const { EventId } = (await response.json()).ResultData.find((one: { Name: string }) => one.Name === name);
  const headers = { Authorization: (await response.request().allHeaders())['authorization'] };
  const stored = await page.request.get(
    `/api/Meetings/Schedule/CreateScheduleBeforeQuickAttendanceOrBooking/${EventId}?eventInstanceDate=2026-06-14`,
    { headers },
  );
  return { EventId, headers, door: `/Meetings/Schedule/QuickAttendance/${(await stored.json()).ResultData.scheduleId}` };
}

const attended = (page: Page, count: number) => page.getByRole('tab', { name: new RegExp(`Attended People\\s\\(${count}\\)`) });

test('a family checked in on one device shows on the other; guests are counted', async ({ page, context }) => {
  const { door } = await occurrenceOf(page, 'Sunday Service');
  const other = await context.newPage();
  await Promise.all([page.goto(door), other.goto(door)]);
  await expect(other.locator('.person').first()).toBeVisible();
  await page.locator('pn-check-in-out-btn button', { hasText: /\d/ }).first().click();
  await page.getByRole('menuitemcheckbox').nth(0).click();
  await page.getByRole('menuitemcheckbox').nth(1).click();
  await page.getByRole('menuitem', { name: 'Check In' }).click();
  await expect(attended(page, 2)).toBeVisible();
  await expect(attended(other, 2)).toBeVisible();
  await pictures(page, 'door');
  await expectAccessible(page);

  await page.getByRole('button', { name: 'Add People' }).click();
  await page.getByRole('menuitem', { name: 'Add Guests' }).click();
  await page.getByLabel('Number of Guests').fill('5');
  await expect(page.getByText('7 Total Attendance')).toBeVisible();
  await page.getByRole('button', { name: 'Update' }).click();
  await expect(page.getByRole('dialog')).toBeHidden();
});

test('a lost check-in is put back; a saved one prints two tags with one code', async ({ page }) => {
  const { door } = await occurrenceOf(page, 'Sunday School');
  await page.addInitScript(() => (window.print = () => undefined));
  await page.goto(door);
  const button = page.getByRole('button', { name: /^Check In: / }).first();
  await page.route(/AddOrRemoveAttendance/, (route) => route.abort(), { times: 1 });
  await button.click();
  await expect(page.locator('.toast-error')).toBeVisible();
  await expect(attended(page, 0)).toBeVisible();
  await button.click();
  const codes = page.frameLocator('iframe[title="Child Tags"]').locator('.unique-card-key');
  await expect(codes).toHaveCount(2);
  expect(new Set(await codes.allTextContents()).size).toBe(1);
  const checkOut = page.getByRole('button', { name: /^Check Out: / });
  await checkOut.click();
  await expect(checkOut).toHaveAttribute('aria-pressed', 'true');
});

test('the reports show the year of attendance', async ({ page }) => {
  const { EventId } = await occurrenceOf(page, 'Sunday Service');
  await page.goto(`/Meetings/Report/Recurring/${EventId}`);
  await expect(page.getByText('Meetings Held')).toBeVisible();
  await expect(page.getByRole('img', { name: 'Checked In' }).first()).toBeVisible();
  await expect(page.locator('#attendanceRateColumnChart').getByText('Females').first()).toBeVisible();
  await pictures(page, 'recurring');
  await page.goto('/Meetings/Report/CheckIn');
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
});

test('a family answers the check-in form page by page, and a lost answer keeps the page', async ({ page }) => {
  const { EventId, headers, door } = await occurrenceOf(page, 'Sunday Service');
  const read = async (method: string) =>
    (await (await page.request.get(`/api/Meetings/Event/${method}`, { headers })).json()).ResultData;
  const form = (await read('GetFormListForEvents')).find((one: { Value: string }) => one.Value === 'Visitor Card');
  const data = { ...(await read(`Edit?eventId=${EventId}`)), CheckInFormId: form.Key };
  expect((await (await page.request.post('/api/Meetings/Event/Update', { headers, data })).json()).Type).toBe('success');
  await page.goto(door);
  await page.locator('pn-check-in-out-btn button', { hasText: /\d/ }).first().click();
  const names = (await page.getByRole('menuitemcheckbox').allTextContents()).map((name) => name.trim());
  await page.getByRole('menuitemcheckbox').nth(0).click();
  await page.getByRole('menuitemcheckbox').nth(1).click();
  await page.getByRole('menuitem', { name: 'Check In' }).click();
  const dialog = page.getByRole('dialog');
  await expect(dialog.getByText(names[0])).toBeVisible();
  await expectAccessible(page);
  await dialog.getByRole('button', { name: 'Next' }).click();
  await expect(dialog.getByText(names[1])).toBeVisible();
  await page.route(/AddOrRemoveAttendance/, (route) => route.abort(), { times: 1 });
  await dialog.getByRole('button', { name: 'Check In' }).click();
  await expect(page.locator('.toast-error')).toBeVisible();
  await dialog.getByRole('button', { name: 'Check In' }).click();
  await expect(attended(page, 2)).toBeVisible();
});

test('a mobile number with Enter checks in, an unknown number says so, and the person has it in their tab', async ({ page }) => {
  await page.goto((await occurrenceOf(page, 'Sunday Service')).door);
  const mobile = (await page.locator('.facts bdi').first().textContent())!.replace(/\D/g, '');
  const box = page.getByRole('searchbox', { name: /registration id/ });
  await box.fill('99999999');
  await box.press('Enter');
  await expect(page.locator('.toast-warning')).toContainText('NO DATA FOUND');
  await box.fill(mobile);
  await box.press('Enter');
  await expect(page.getByText('Attended Successfully')).toBeVisible();
  await attended(page, 1).click();
  await page.locator('.person .name').click();
  await page.getByRole('tab', { name: 'Events' }).click();
  await expect(page.locator('pn-member-meeting-dates .pn-card', { hasText: '06/14/2026' })).toContainText('Checked In');
});
