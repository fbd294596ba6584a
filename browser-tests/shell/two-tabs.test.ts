import type { Page } from '@playwright/test';
import { demoEvent } from '../booking/steps';
import { expect, signIn, signInByForm, siteOf, test } from '../harness/test';

const signOut = (page: Page) => page.getByRole('button', { name: 'Log Out' });

test("a visitor's tab that is left open signs nobody out who has signed in beside it", async ({ page, context, service }) => {
  const site = siteOf(service, 'grace');
  await page.goto(`${site}/guest`);
  const logIn = page.getByRole('button', { name: 'Log In' });
  await expect(logIn).toBeVisible();

  const staff = await context.newPage();
  await signInByForm(staff, 'administrator', `${site}/Account/Login`);
  await expect(signOut(staff)).toBeVisible();
  await logIn.click();
  await expect(page).toHaveURL(/\/Core\/Dashboard$/);
  await staff.reload();
  await expect(signOut(staff)).toBeVisible();
});

test("an event's public link, opened in a second tab, takes nothing from the staff's first one", async ({
  page,
  context,
  service,
}) => {
  const { id } = await demoEvent(service, 'Weekend Retreat');
  await signIn(page, 'administrator', '/Core/Group');
  await expect(page.getByRole('row', { name: 'Choir' })).toBeVisible();

  const member = await context.newPage();
  await member.goto(`/events/${id}`);
  await expect(member).toHaveURL(/\/event\//);
  for (const reloads of [false, true]) {
    if (reloads) await page.reload();
    await page.getByRole('link', { name: 'People', exact: true }).click();
    await expect(page.getByRole('row', { name: 'Aaron Morgan' })).toBeVisible();
    await page.getByRole('link', { name: 'Groups', exact: true }).click();
    await expect(page.getByRole('row', { name: 'Choir' })).toBeVisible();
  }
  const next = await context.newPage();
  await next.goto('/');
  await expect(next).toHaveURL(/\/Core\/Dashboard$/);
});

test("a church's calendar keeps its events while another church's is open in a second tab", async ({ page, context }) => {
  const events = page.locator('.calendar-entry', { hasText: 'Sunday Service' });
  await signIn(page, 'administrator', '/Core/Calendar');
  await expect(events).toHaveCount(4);
  const other = await context.newPage();
  await other.goto('/');
  await other.getByRole('button', { name: 'Grace Church' }).click();
  await other.getByRole('link', { name: 'Youth Ministry' }).click();
  await expect(other.getByRole('button', { name: 'Youth Ministry' })).toBeVisible();
  const dashboard = other.url();
  await other.getByRole('link', { name: 'Calendar', exact: true }).click();
  await other.getByRole('button', { name: /^Calendars/ }).click();
  await other.getByRole('menuitemcheckbox', { name: 'Events' }).click();

  // In a walk all tabs have the focus, and all are seen.
  await page.evaluate(() => dispatchEvent(new Event('focus')));
  await page.getByRole('link', { name: 'Groups', exact: true }).click();
  await expect(page.getByRole('row', { name: 'Choir' })).toBeVisible();
  const behind = await context.newPage();
  await behind.addInitScript(() => Object.defineProperty(document, 'visibilityState', { value: 'hidden' }));
  await behind.goto(dashboard);
  await expect(behind.getByRole('button', { name: 'Youth Ministry' })).toBeVisible();
  await page.getByRole('link', { name: 'Calendar', exact: true }).click();
  await expect(events).toHaveCount(4);
});

test('Back brings the view in which a page was shown', async ({ page }) => {
  const title = page.locator('header').getByRole('heading');
  await signIn(page, 'administrator', '/Core/Group');
  await expect(page.getByRole('row', { name: 'Choir' })).toBeVisible();
  await page.getByRole('button', { name: 'Switch View' }).click();
  await page.getByRole('button', { name: 'Yes Switch' }).click();
  await expect(title).toHaveText('Home');
  await page.goBack();
  await expect(page.getByRole('row', { name: 'Choir' })).toBeVisible();
  await expect(page.getByRole('link', { name: 'People', exact: true })).toBeVisible();
  await page.goForward();
  await expect(title).toHaveText('Home');
  await expect(page.getByRole('link', { name: 'My Bookings' })).toBeVisible();
});
