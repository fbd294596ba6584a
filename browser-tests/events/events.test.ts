import type { Page } from '@playwright/test';
import { demoEvent } from '../booking/steps';
import { serviceClient } from '../harness/client';
import { dialog, press } from '../harness/steps';
import { expect, expectAccessible, pictures, signIn, test } from '../harness/test';

test.use({ sparse: true });

const row = (page: Page, name: string) => page.locator('.event', { hasText: name });
const card = (page: Page, day: string) => page.locator('pn-card-layout', { hasText: day });

async function openEvent(page: Page, name: string): Promise<void> {
  await signIn(page, 'administrator', '/Core/Event?startDate=2026-06-01&endDate=2026-08-31');
  await page.getByRole('link', { name }).click();
  await expect(page.locator('pn-event-header').getByRole('heading', { name })).toBeVisible();
}

async function fromCard(page: Page, day: string, name: string): Promise<void> {
  await press(card(page, day), 'Actions');
  await page.getByRole('menuitem', { name, exact: true }).click();
}

async function fromMenu(page: Page, name: string): Promise<void> {
  await page.getByLabel('More', { exact: true }).click();
  await page.getByRole('menuitem', { name, exact: true }).click();
}

async function closeDialog(page: Page): Promise<void> {
  await dialog(page).getByRole('button', { name: 'Close' }).first().click();
  await expect(page.getByRole('dialog')).toHaveCount(0);
}

test('a new event joins the list, and the filter outlasts a reload, a later visit and its calendar', async ({ page }) => {
  await signIn(page, 'administrator', '/Core/Event');
  await expect(row(page, 'Bible Study')).toContainText('Every 2 Weeks On Wednesday');
  await expect(row(page, 'Community Supper')).toContainText('Every Last Thursday');
  await expectAccessible(page);
  await pictures(page, 'events-list');
  await press(page, 'Add Event');
  await dialog(page).getByLabel('Title').fill('Work Day');
  await press(dialog(page), 'Save');
  await expect(row(page, 'Work Day')).toContainText('Once');

  await page.getByRole('button', { name: /^Calendars/ }).click();
  for (const name of ['Events', 'Worship', 'Children and Youth', 'Church Life'])
    await page.getByRole('menuitemcheckbox', { name }).click();
  await page.keyboard.press('Escape');
  await page.getByLabel('End Date').fill('12/12/2026');
  await press(page, 'Filter');
  const names = page.locator('.event').getByRole('link');
  const ofStudy = ['Bible Study', 'Family Life Conference'];
  await expect(names).toHaveText(ofStudy);
  await page.reload();
  await expect(names).toHaveText(ofStudy);
  await page.goto('/Core/Event');
  await expect(names).toHaveText(ofStudy);
  await expect(page).toHaveURL(/endDate=2026-12-12/);

  await press(page, 'Add Event');
  await press(dialog(page), 'Manage Calendars');
  await press(dialog(page).getByRole('listitem').filter({ hasText: 'Study' }), /^Delete/);
  await expect(page.getByRole('dialog', { name: 'Confirm' })).toContainText('Its attendance');
  await press(page.getByRole('dialog', { name: 'Confirm' }), 'Delete');
  await expect(row(page, 'Bible Study')).toHaveCount(0);
  await page.goto('/Core/Event');
  await expect(row(page, 'Sunday Service')).toBeVisible();
});

test('an old range shows its dates, and hides neither what is to come nor a new calendar on a later visit', async ({
  page,
  service,
}) => {
  await signIn(page, 'administrator', '/Core/Event');
  await page.getByLabel('Start Date').fill('03/01/2026');
  await page.getByLabel('End Date').fill('03/31/2026');
  await press(page, 'Filter');
  await page.getByRole('link', { name: 'Sunday Service' }).click();
  await expect(page.locator('pn-card-layout')).toHaveCount(5);

  const ask = await serviceClient(service);
  const calendars = await ask('Core/Calendar/Create', { Name: 'Outings', Color: '#0B8043' });
  const { Id: CalendarId } = calendars.find(({ Name }: { Name: string }) => Name === 'Outings');
  await demoEvent(service, 'Church Picnic', () => ({ CalendarId }));
  await page.goto('/Core/Event');
  await expect(row(page, 'Church Picnic')).toBeVisible();
});

test('one occurrence is changed, closed and deleted without touching the rest', async ({ page }) => {
  await openEvent(page, 'Community Supper');
  await expect(page.locator('pn-card-layout')).toHaveCount(3);
  await expect(page.locator('pn-event-info')).toContainText('25 Per Family');
  await expectAccessible(page);
  await pictures(page, 'event-repeating');

  await fromCard(page, '30 Jul', 'Edit');
  await dialog(page).getByLabel('Title').fill('Summer Barbecue');
  await dialog(page).getByLabel('Available Ticket Count').fill('40');
  await pictures(page, 'editor-occurrence');
  await press(dialog(page), 'Save');
  await expect(card(page, '30 Jul')).toContainText(/Summer Barbecue.*Available: 40/);
  await expect(card(page, '27 Aug')).toContainText('Available: 25');

  await fromCard(page, '27 Aug', 'Disable Registration');
  await expect(card(page, '27 Aug').getByRole('button', { name: 'Register' })).toBeHidden();
  await fromCard(page, '27 Aug', 'Enable Registration');
  await expect(card(page, '27 Aug').getByRole('button', { name: 'Register' })).toBeVisible();
  await fromCard(page, '25 Jun', 'Delete');
  await press(dialog(page), 'Delete');
  await expect(page.locator('pn-card-layout')).toHaveCount(2);

  await page.getByLabel('End Date').fill('10/10/2026');
  await press(page, 'Filter');
  await expect(card(page, '24 Sep')).toBeVisible();
  await page.reload();
  await expect(page.locator('pn-card-layout')).toHaveCount(3);
  await page.getByLabel('End Date').fill('10/10/2046');
  await press(page, 'Filter');
  await expect(page.getByText('at most 10 years')).toBeVisible();
  await expect(page.locator('pn-card-layout')).toHaveCount(3);
  await fromCard(page, '24 Sep', 'Delete');
  await press(dialog(page), 'Delete');
  await expect(card(page, '24 Sep')).toHaveCount(0);
});

test('the buttons of a card lead to people, volunteers, sharing, registration and check-in', async ({ page }) => {
  await openEvent(page, 'Community Supper');
  await fromCard(page, '25 Jun', 'People & Tickets');
  await expect(page).toHaveURL(/EventParticipants.*2026-06-25/);
  await closeDialog(page);
  await fromCard(page, '25 Jun', 'Volunteers');
  await expect(dialog(page)).toContainText('Volunteers');
  await closeDialog(page);
  await fromCard(page, '30 Jul', 'Share');
  await expect(dialog(page).getByLabel('Link', { exact: true })).toHaveValue(/\/events\/[0-9a-f]{20}$/);
  await expectAccessible(page);
  await pictures(page, 'share-event');
  await closeDialog(page);

  await page.route(/CreateScheduleBefore/, (route) => route.abort(), { times: 1 });
  await Promise.all([page.waitForEvent('requestfailed'), press(card(page, '27 Aug'), 'Register')]);
  await press(card(page, '27 Aug'), 'Register');
  await expect(page).toHaveURL(/\/event\/[0-9a-f]{20}$/);
  await expect(page.locator('pn-event-date-time')).toContainText(/27\s*Aug/);
  await page.goBack();
  await press(card(page, '25 Jun'), 'Check In');
  await expect(page).toHaveURL(/QuickAttendance\/\d+$/);
  await expect(page.getByText('Community Supper').first()).toBeVisible();
  await page.goBack();
  await press(page, 'Reports');
  await expect(page).toHaveURL(/Report\/Recurring\/\d+/);
});

test('a one-time event shows its facts, is edited, and leaves the list when it is deleted', async ({ page }) => {
  await openEvent(page, 'Family Life Conference');
  await expect(page.locator('pn-event-header')).toContainText(/Sat 22 Aug\s*09 AM To 04 PM/);
  await expect(page.locator('pn-event-info')).toContainText(/150 Per Person.*Faith at the Kitchen Table/);
  await expectAccessible(page);
  await pictures(page, 'event-once');
  await fromMenu(page, 'Edit');
  await dialog(page).getByLabel('Title').fill('Family Day');
  await press(dialog(page), 'Save');
  await expect(page.locator('pn-event-header')).toContainText('Family Day');
  await fromMenu(page, 'Disable Registration');
  await expect(page.getByRole('button', { name: 'Register' })).toBeHidden();
  await fromMenu(page, 'Delete');
  await press(dialog(page), 'Delete');
  await expect(row(page, 'Sunday Service')).toBeVisible();
  await expect(row(page, 'Family Day')).toHaveCount(0);
});

test('a deletion names what goes with it, and is refused while places are paid', async ({ page }) => {
  await openEvent(page, 'Weekend Retreat');
  await fromMenu(page, 'Delete');
  await expect(dialog(page)).toContainText('Its attendance, registrations and volunteer assignments are deleted, too.');
  await press(dialog(page), 'Delete');
  await expect(page.getByText(/People have paid \$[\d,.]+ for "Weekend Retreat"/)).toBeVisible();
  await expect(page.locator('pn-event-header')).toContainText('Weekend Retreat');
});

test('on a phone the facts and the range are in menus, and a check-in code can be saved', async ({ page }) => {
  await page.setViewportSize({ width: 390, height: 800 });
  await openEvent(page, 'Youth Meeting');
  await fromMenu(page, 'Event Information');
  await expect(dialog(page)).toContainText('Youth Group');
  await expectAccessible(page);
  await page.keyboard.press('Escape');
  await press(page, 'Filter');
  await dialog(page).getByLabel('End Date').fill('06/15/2026');
  await press(dialog(page), 'Apply');
  await expect(page.locator('pn-card-layout')).toHaveCount(2);
  await fromCard(page, '12 Jun', 'Check In QR Code');
  const download = page.waitForEvent('download');
  await press(dialog(page), 'Download');
  expect((await download).suggestedFilename()).toMatch(/^Youth Meeting-.*2026\.png$/);
});
