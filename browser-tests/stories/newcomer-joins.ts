import type { Locator, Page } from '@playwright/test';
import decodeQR from 'qr/decode.js';
import { attended } from '../attendance/occurrence';
import { choose, figures, fill, payByCard } from '../booking/steps';
import { formPath } from '../forms/steps';
import { followServiceClock } from '../harness/clock';
import { sentMessages } from '../harness/outbox';
import { dialog, pressInDialog } from '../harness/steps';
import { expect, moveClock, signIn, signInByForm } from '../harness/test';
import { select } from '../member-dashboard/steps';
import { fillIn, openReport, pressFilter } from '../reports/steps';
import { ACCOUNT, NOA, RETREAT, Story } from './newcomer';
import { button, closed, closeDialog, goTo, openPerson, row, tabOf } from './steps';

export async function becomeMember({ office, noa, service }: Story): Promise<void> {
  await noa.goto(await formPath(service, 'Visitor Card'));
  await fill(noa, { 'First Name': 'Noa', 'Last Name': 'Newcomer', Email: ACCOUNT.name, 'may pray for': 'For a good start' });
  await button(noa, 'Submit').click();
  await expect(noa.getByText('We are glad that you came.')).toBeVisible();

  await goTo(office, 'Forms');
  await button(office, 'Visitor Card').click();
  await row(office, NOA).getByRole('checkbox').check();
  await office.getByRole('button', { name: 'Bulk Actions' }).click();
  await office.getByRole('menuitem', { name: 'Add People' }).click();
  await pressInDialog(office, 'Add');
  await expect(button(row(office, NOA), 'Unlink Person')).toBeVisible();

  await openPerson(office, NOA);
  const followUps = await tabOf(office, 'Follow Ups');
  await button(followUps, 'Add Follow Up').click();
  await dialog(office).getByRole('textbox', { name: 'Notes' }).fill('Invited to the retreat');
  await pressInDialog(office, 'Save');
  await button(followUps, 'Actions').click();
  await office.getByRole('menuitem', { name: 'Done' }).click();
  await expect(followUps.locator('.status')).toHaveText('Done');

  await closeDialog(office);
  await openReport(office, 'Follow Ups');
  await select(office.locator('pn-report-filter'), 'Follow Up Status', 'Followed up');
  await pressFilter(office);
  await expect(row(office, NOA)).toContainText('Invited to the retreat');

  await openPerson(office, NOA);
  await pressInDialog(office, 'Manage Account');
  await office.getByRole('menuitem', { name: 'Create Account' }).click();
  await expect(dialog(office).getByRole('textbox', { name: 'Email' })).toHaveValue(ACCOUNT.name);
  await select(dialog(office), 'Role', 'Member Access');
  await dialog(office).getByRole('textbox', { name: 'Username' }).fill(ACCOUNT.name);
  await dialog(office).getByRole('textbox', { name: 'Password' }).fill(ACCOUNT.password);
  await pressInDialog(office, 'Save');
  await closed(office);

  await signInByForm(noa, ACCOUNT);
  await expect(noa.getByRole('heading', { name: 'Hello Noa,' })).toBeVisible();
}

export async function bookAndCome({ office, noa, service, retreatPages }: Story): Promise<void> {
  // The member's list of events looks two weeks ahead.
  await goToDay(office, noa, '2026-06-24T12:00');
  await noa.getByRole('link', { name: 'Events', exact: true }).first().click();
  await noa
    .locator('.occurrence', { hasText: RETREAT })
    .getByRole('button', { name: /^Register/ })
    .click();
  await button(noa, 'Register Your Place').click();
  await choose(noa, /Select/, /Adult/);
  await button(noa, 'Proceed to Payment').click();
  await payByCard(noa);
  await expect(figures(noa)).toHaveText(/Paid\s*\$120.*Remaining\s*\$0/s);
  expect(await sentMessages(service, { to: ACCOUNT.name, text: 'You are registered' })).toHaveLength(1);
  expect(await sentMessages(service, { to: ACCOUNT.name, text: 'We have received $120.00' })).toHaveLength(1);
  const eventPage = /\/event\/\w+/.exec(noa.url())![0];
  await button(noa, 'QR Code').click();
  const code = await scan(dialog(noa).getByRole('img', { name: 'QR Code' }));

  await goToDay(office, noa, '2026-07-03T17:05');
  await button(office.locator('pn-card-layout', { hasText: RETREAT }), 'Check In').click();
  await office.getByRole('searchbox', { name: /registration id/ }).fill(code);
  await expect(office.getByRole('button', { name: /^Check In: / })).toHaveCount(1);
  await button(office, `Check In: ${NOA}`).click();
  await expect(attended(office, 1)).toBeVisible();
  retreatPages.push(new URL(office.url()).pathname, eventPage);
}

export async function volunteer({ office, noa }: Story): Promise<void> {
  await openVolunteers(office);
  await button(readers(office), 'Assign').click();
  await dialog(office).getByRole('combobox').click();
  await office.locator('pn-option-filter input').fill(NOA);
  await office.getByRole('option', { name: NOA }).click();
  await office.keyboard.press('Escape');
  await pressInDialog(office, 'Add');
  await expect(readers(office).getByRole('listitem')).toHaveText([/Noa Newcomer.*No Response/]);
  await closeDialog(office);

  await noa.getByRole('link', { name: /Volunteering/ }).click();
  const request = noa.locator('pn-volunteer-schedule').filter({ visible: true });
  await expect(request).toContainText('Reader');
  await request.getByRole('button', { name: /^Accept/ }).click();
  await expect(request).toContainText('Accepted');
}

/** Each step shows with the person, and in the reports and logs. */
export async function findInRecords({ office }: Story): Promise<void> {
  await expectWholeRecord(office);
  const openSinceFirstVisit = async (report: string) => {
    await openReport(office, report);
    await fillIn(office.getByRole('textbox', { name: 'Start Date' }), '06/10/2026');
    await pressFilter(office);
  };
  await openSinceFirstVisit('User Access Log');
  await expect(row(office, NOA).first()).toContainText('Log In');
  await openSinceFirstVisit('Events Registration Log');
  await expect(row(office, NOA)).toHaveText([/Weekend Retreat.*\$120/, /Weekend Retreat.*\$120/]);
  await openSinceFirstVisit('People Log');
  await button(row(office, 'Add'), 'Details').click();
  await expect(dialog(office)).toContainText(NOA);
  await closeDialog(office);

  await openReport(office, 'Attendance');
  await office.getByRole('radio', { name: 'Attendees' }).click();
  await button(office.locator('.criteria'), 'Search').click();
  await expect(office.locator('tbody tr')).toHaveText([/Noa Newcomer/]);
}

export async function expectWholeRecord(office: Page): Promise<void> {
  await openPerson(office, NOA);
  await expect(dialog(office)).toContainText(ACCOUNT.name);
  await expect(dialog(office).getByRole('img', { name: /^Has .* account/ })).toBeVisible();
  await expect(await tabOf(office, 'Follow Ups')).toContainText(/Done.*Invited to the retreat/);
  const retreat = (await tabOf(office, 'Events')).locator('.pn-card', { hasText: RETREAT });
  await expect(retreat.getByRole('img', { name: 'Checked In' })).toBeVisible();
  await expect(retreat.getByRole('button')).toBeVisible();
  await button(await tabOf(office, 'Forms'), 'Visitor Card').click();
  await expect(dialog(office)).toContainText('For a good start');
  await pressInDialog(office, 'Close');
  await expect(office.getByText('For a good start')).toBeHidden();
  await closeDialog(office);

  await openVolunteers(office);
  await expect(readers(office).getByRole('listitem')).toHaveText([/Noa Newcomer.*Accepted/]);
  await closeDialog(office);
}

export const readers = (office: Page) => office.getByRole('group', { name: 'Reader', exact: true });

export async function openVolunteers(office: Page): Promise<void> {
  await goTo(office, 'Events');
  await office.getByRole('link', { name: 'Sunday Service' }).click();
  await button(office, 'Volunteers').click();
}

/** Both come back on a later day. */
async function goToDay(office: Page, noa: Page, now: string): Promise<void> {
  await Promise.all([office.goto('/service/outbox'), noa.goto('/service/outbox')]);
  await moveClock(office, now);
  await followServiceClock(noa.context());
  await signIn(office, 'administrator');
  await signIn(noa, ACCOUNT);
}

/** Reads a code off the screen, as the reader at the door does. */
async function scan(picture: Locator): Promise<string> {
  const SIDE = 240;
  const data = await picture.evaluate(async (image: HTMLImageElement, side) => {
    await image.decode();
    const pen = new OffscreenCanvas(side, side).getContext('2d')!;
    pen.fillStyle = 'white';
    pen.fillRect(0, 0, side, side);
    pen.drawImage(image, 20, 20, side - 40, side - 40);
    return pen.getImageData(0, 0, side, side).data.join();
  }, SIDE);
  return decodeQR({ width: SIDE, height: SIDE, data: Uint8Array.from(data.split(','), Number) });
}
