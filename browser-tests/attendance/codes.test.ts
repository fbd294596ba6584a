import type { Page } from '@playwright/test';
import encodeQR from 'qr';
import { selfCheckInCode } from '@app/shared/qr-code/qr-code-data';
import { serviceClient } from '../harness/client';
import { expect, expectAccessible, moveClock, pictures, signIn, test } from '../harness/test';
import { attended, occurrenceOf } from './occurrence';

test.use({ today: '2026-06-14T10:15' });

/** The page's camera films a canvas from now on, and the code is held before it. */
async function holdUp(page: Page, code: string): Promise<void> {
  await page.evaluate(
    (rows) => {
      const canvas = ((window as { scene?: HTMLCanvasElement }).scene ??= document.createElement('canvas'));
      Object.assign(canvas, { width: 640, height: 480 });
      const pen = canvas.getContext('2d')!;
      pen.fillStyle = 'white';
      pen.fillRect(0, 0, 640, 480);
      pen.fillStyle = 'black';
      rows.forEach((row, y) => row.forEach((isDark, x) => isDark && pen.fillRect(170 + 10 * x, 90 + 10 * y, 10, 10)));
      navigator.mediaDevices.getUserMedia = async () => {
        const stream = canvas.captureStream();
        pen.drawImage(canvas, 0, 0);
        return stream;
      };
    },
    encodeQR(code, 'raw'),
  );
}

/** Opens the door's camera, which checks in the list's first person. Gives the second one. */
async function readFirstCard(page: Page) {
  const { door, ask, ScheduleId } = await occurrenceOf(page, 'Sunday Service');
  const [one, other] = (await ask(`Meetings/Schedule/ListQuickAttendanceMembers/${ScheduleId}`)).Model;
  await page.goto(door);
  await expect(page.locator('pn-list-members .person').first()).toBeVisible();
  await holdUp(page, String(one.MemberId));
  await page.locator('.bar button:has(pn-icon[icon=qrcode])').click();
  await expect(page.getByText(`${one.FullName} Attended Successfully`)).toBeVisible();
  return other;
}

test('the camera checks in one card after the other, each once', async ({ page }) => {
  const other = await readFirstCard(page);
  await page.waitForFunction(() => document.querySelector<HTMLVideoElement>('video')?.readyState);
  await pictures(page, 'camera');
  await holdUp(page, String(other.MemberId));
  await expect(page.getByText(`${other.FullName} Attended Successfully`)).toBeVisible();
  await expect(page.locator('.toast-warning')).toHaveCount(0);
  await page.getByRole('button', { name: 'Cancel' }).last().click();
  await expect(attended(page, 2)).toBeVisible();
});

test('a camera that was left open until the next Sunday makes way for the question about its list', async ({ page }) => {
  const other = await readFirstCard(page);
  await moveClock(page, '2026-06-21T10:15');
  await holdUp(page, String(other.MemberId));
  await page.getByRole('dialog', { name: 'Confirm' }).getByRole('button', { name: 'Check In' }).click();
  await expect(page.getByText(`${other.FullName} Attended Successfully`)).toBeVisible();
  await page.getByRole('dialog', { name: 'Scan QR code' }).getByRole('button', { name: 'Cancel' }).click();
  await expect(attended(page, 2)).toBeVisible();
});

test('a card that a dropped line kept out is read again while it is still held', async ({ page }) => {
  const { door, ask, ScheduleId } = await occurrenceOf(page, 'Sunday Service');
  const [one] = (await ask(`Meetings/Schedule/ListQuickAttendanceMembers/${ScheduleId}`)).Model;
  await page.goto(door);
  await expect(page.locator('pn-list-members .person').first()).toBeVisible();
  await page.route(/AddOrRemoveAttendance/, (route) => route.abort(), { times: 1 });
  await holdUp(page, String(one.MemberId));
  await page.locator('.bar button:has(pn-icon[icon=qrcode])').click();
  await expect(page.getByText(`${one.FullName} Attended Successfully`)).toBeVisible();
  await expect(page.locator('.toast-error:not(.toast-out)')).toHaveCount(0);
  await page.getByRole('button', { name: 'Cancel' }).last().click();
  await expect(attended(page, 1)).toBeVisible();
});

test("a booking that was made after the door opened is found by its code, and stands in the person's tab", async ({
  page,
  service,
}) => {
  const sunday = await occurrenceOf(page, 'Sunday Service');
  const { door, ask, ScheduleId } = await occurrenceOf(page, 'Community Supper', '2026-06-25');
  await page.goto(door);
  await expect(page.locator('no-data-result')).toBeVisible();
  await pictures(page, 'empty-door');
  const member = await serviceClient(service, 'member');
  const [{ MemberId }] = await member(`Member/Event/ListMemberFamilyForSelfCheckIn?scheduleId=${sunday.ScheduleId}`);
  await member('Member/Event/CreateBooking', { ScheduleId, MembersEntries: [{ MemberId }] });
  const [{ BookingId, FullName }] = (await ask(`Meetings/Schedule/ListQuickAttendanceMembers/${ScheduleId}`)).Model;
  await holdUp(page, `b${BookingId}`);
  await page.locator('.bar button:has(pn-icon[icon=qrcode])').click();
  // The supper is another day's.
  await page.getByRole('dialog').getByRole('button', { name: 'Check In' }).click();
  await page.getByRole('button', { name: `Check In: ${FullName}` }).click();
  await expect(attended(page, 1)).toBeVisible();

  // People read their registration's ID, and a reader types one code after the other into the box.
  const box = page.getByRole('searchbox', { name: /registration id/ });
  for (const code of [BookingId, `b${BookingId}`, `لا${BookingId}`]) {
    await box.fill(`${code}`);
    await box.press('Enter');
    await expect(page.locator('pn-list-members .person')).toContainText(FullName);
  }
  await page.keyboard.type('لا999999\n');
  await expect(page.locator('.toast-warning')).toContainText('NO DATA FOUND');
  await expect(box).toHaveValue('');

  await page.locator('pn-list-members .person').click();
  await page.getByRole('tab', { name: 'Events' }).click();
  const booked = page.locator('pn-member-meeting-dates .pn-card', { hasText: 'Community Supper' });
  await expect(booked).toBeVisible();
  await pictures(page, 'person-tab');
  await booked.getByRole('button').click();
  await expect(page).toHaveURL(/bookingId=\w/);
  await expect(page.getByRole('dialog')).toHaveCount(0);
});

test("a member checks in at the event, also after a lost request, and with the event's code but no other", async ({ page }) => {
  await signIn(page, 'member');
  const dialog = page.getByRole('dialog').last();
  const stored = page.waitForResponse(/CreateScheduleBeforeBooking/);
  await page.getByRole('button', { name: 'Check In: Youth Meeting' }).first().click();
  await expect(dialog).toContainText("This event didn't start yet");
  await dialog.getByRole('button', { name: 'Dismiss' }).click();

  await page.getByRole('button', { name: 'Check In: Sunday Service' }).first().click();
  await dialog.locator('.people button').first().click();
  await expectAccessible(page);
  await pictures(page, 'self-check-in');
  await page.route(/\/SelfCheckIn/, (route) => route.abort(), { times: 1 });
  await dialog.getByRole('button', { name: 'Check In' }).click();
  await expect(dialog.getByRole('alert')).toContainText('This may have been saved already');
  await dialog.getByRole('button', { name: 'Check In' }).click();
  await expect(dialog).toContainText('Checked in Successfully');
  await dialog.getByRole('button', { name: 'Dismiss' }).click();
  await page.getByRole('button', { name: 'Check In: Sunday Service' }).first().click();
  await dialog.locator('.people button').first().click();
  await dialog.getByRole('button', { name: 'Check In' }).click();
  await expect(dialog.getByRole('heading')).toHaveText('Saved');
  await dialog.getByRole('button', { name: 'Dismiss' }).click();

  await moveClock(page, '2026-06-19T18:45');
  await holdUp(page, 'c-another');
  await page.getByRole('button', { name: 'Check In: Youth Meeting' }).first().click();
  await expect(dialog).toContainText('QR code error');
  await dialog.getByRole('button', { name: 'Dismiss' }).click();
  await expect(page.getByRole('dialog')).toHaveCount(0);
  await holdUp(page, selfCheckInCode((await (await stored).json()).ResultData.EventInstanceScrambledId));
  await page.getByRole('button', { name: 'Check In: Youth Meeting' }).first().click();
  await expect(dialog.locator('.people button').first()).toBeVisible();
});
