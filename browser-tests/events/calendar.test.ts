import { readFile } from 'node:fs/promises';
import type { Page } from '@playwright/test';
import { serviceClient } from '../harness/client';
import { press } from '../harness/steps';
import { expect, expectAccessible, pictures, signIn, test } from '../harness/test';

const entries = (page: Page, title: string) => page.locator('.calendar-entry', { hasText: title });
const churchOf = (page: Page) => new URL(page.url()).pathname.split('/')[1];

async function fromMenu(page: Page, name: string): Promise<void> {
  await press(page, 'Calendar options');
  await page.getByRole('menuitem', { name }).click();
}

async function tick(page: Page, ...names: string[]): Promise<void> {
  await page.getByRole('button', { name: /^Calendars/ }).click();
  for (const name of names) await page.getByRole('menuitemcheckbox', { name }).click();
  await page.keyboard.press('Escape');
  await expect(page.getByRole('menu')).toBeHidden();
}

test('the chosen calendars, view and details are kept, and an entry leads to its page', async ({ page }) => {
  await signIn(page, 'administrator', '/Core/Calendar');
  await expect(page.getByRole('heading', { name: 'Wednesday, June 10, 2026 - Thursday, July 09, 2026' })).toBeVisible();
  await expect(entries(page, 'Sunday Service')).toHaveCount(4);
  await expect(entries(page, 'Bible Study')).toHaveCount(0);
  await tick(page, 'Worship', 'Study', 'Church Life');
  await expect(entries(page, 'Sunday Service').first()).toContainText('10:00 AM - 11:30 AM');
  await expectAccessible(page);
  await pictures(page, 'calendar-agenda');
  await press(page, 'Agenda (Year)');
  // The year is drawn as far as one has scrolled.
  await expect(async () => {
    await entries(page, '').last().scrollIntoViewIfNeeded();
    expect(await entries(page, 'Sunday Service').count()).toBe(29);
  }).toPass();
  await press(page, 'Week');
  await expect(entries(page, 'Sunday Service')).toHaveCount(1);
  await expectAccessible(page);
  await pictures(page, 'calendar-week');
  await press(page, 'Month');
  await expectAccessible(page);
  await pictures(page, 'calendar-month');
  await page.getByRole('checkbox', { name: 'Details' }).check();
  await expect(entries(page, 'Turns').first()).toBeVisible();

  await page.reload();
  await expect(page.getByRole('heading', { name: 'June 2026' })).toBeVisible();
  await entries(page, 'Turns').filter({ visible: true }).first().click();
  await expect(page).toHaveURL(/Report\/Birthday\?date=2026-0\d-\d\d&memberId=\d+/);
  await page.goBack();
  await press(page, 'Agenda');
  await expect(entries(page, 'Bible Study').first()).toBeVisible();
  const followUp = entries(page, 'Follow up: ').first();
  const person = (await followUp.locator('.entry-title').innerText()).replace('Follow up: ', '');
  await followUp.click();
  await expect(page.getByRole('row').filter({ hasText: person })).toBeVisible();
  await page.goBack();
  await entries(page, 'Sunday Service').last().click();
  await expect(page).toHaveURL(/\/event\/[0-9a-f]{20}$/);
});

test('a free slot opens the editor at its time, and the new event shows at once and on paper', async ({ page }) => {
  await signIn(page, 'administrator', '/Core/Calendar');
  await press(page, 'Day');
  await press(page, 'Next');
  await expect(page.getByRole('heading', { name: 'Thursday, June 11, 2026' })).toBeVisible();
  // The day's column lies over its rows.
  await page.locator('[data-time="14:30:00"]').last().click({ force: true });
  const editor = page.getByRole('dialog');
  await editor.getByLabel('Title').fill('Tea <b>& Talk</b>');
  await editor.getByRole('button', { name: 'Manage Calendars' }).click();
  const calendars = page.getByRole('dialog', { name: 'Calendars' });
  await calendars.getByLabel('Name').fill('Visits');
  await press(page, 'Add');
  await expect(calendars.getByRole('listitem').filter({ hasText: /^\s*Visits\s*$/ })).toBeVisible();
  await calendars.getByRole('button', { name: 'Close' }).click();
  await editor.getByRole('combobox', { name: 'Calendar' }).click();
  await page.getByRole('option', { name: 'Visits' }).click();
  await editor.getByRole('button', { name: 'Save' }).click();
  await expect(entries(page, 'Tea <b>& Talk</b>')).toContainText('02:30 PM');

  const download = page.waitForEvent('download');
  await fromMenu(page, 'Print');
  expect((await download).suggestedFilename()).toBe('Calendar Export.pdf');
  expect(await readFile(await (await download).path(), 'latin1')).toMatch(/^%PDF/);
});

test('a calendar is added, renamed and deleted, and the page follows', async ({ page }) => {
  await signIn(page, 'administrator', '/Core/Calendar');
  await tick(page, 'Worship');
  await expect(entries(page, 'Day of Prayer')).toHaveCount(1);
  await fromMenu(page, 'Manage Calendars');
  const dialog = page.getByRole('dialog');
  const row = (name: string) => dialog.getByRole('listitem').filter({ hasText: name });
  await dialog.getByLabel('Name').fill(' worship ');
  await press(page, 'Add');
  await expect(dialog.getByText('Name already exists')).toBeVisible();
  await press(page, 'Correct');
  await dialog.getByLabel('Name').fill('Choir');
  await press(page, 'Add');
  await expect(dialog.getByLabel('Name')).toHaveValue('');
  await row('Choir').getByRole('button', { name: 'Edit' }).click();
  await expectAccessible(page);
  await pictures(page, 'calendars');
  await row('Choir').getByLabel('Name').fill('Music');
  await press(page, 'Save');
  await expect(row('Music').getByRole('button', { name: 'Edit' })).toBeVisible();
  await row('Worship').getByRole('button', { name: 'Delete' }).click();
  await page.getByRole('dialog', { name: 'Confirm' }).getByRole('button', { name: 'Delete' }).click();
  await expect(row('Worship')).toBeHidden();
  await dialog.getByRole('button', { name: 'Close' }).click();
  await expect(page.getByRole('button', { name: /^Calendars.*Music/ })).toBeVisible();
  await expect(entries(page, 'Day of Prayer')).toHaveCount(0);
});

test('the shared frame shows a visitor the public events and nothing else', async ({ page, context }) => {
  await signIn(page, 'administrator', '/Core/Calendar');
  await fromMenu(page, 'Share');
  const dialog = page.getByRole('dialog');
  await dialog.getByRole('combobox', { name: 'Default View' }).click();
  await page.getByRole('option', { name: 'Month' }).click();
  await dialog.getByRole('radio', { name: 'Specific' }).check();
  await dialog.getByRole('combobox', { name: 'Calendars' }).click();
  await page.getByRole('option', { name: 'Worship' }).click();
  await expect(dialog.getByLabel('Upcoming Events Link')).toHaveValue(/\/events\?pnId=\w+&cals=[0-9a-f]{20}$/);
  await page.keyboard.press('Escape');
  await expect(page.getByRole('option')).toHaveCount(0);
  await expectAccessible(page);
  await pictures(page, 'share-calendar');
  const feed = await page.request.get(await dialog.getByLabel('My Follow Ups').inputValue());
  expect(await feed.text()).toContain('BEGIN:VCALENDAR');
  const code = await dialog.getByLabel('Embed', { exact: true }).inputValue();
  const link = await dialog.getByLabel('Link', { exact: true }).inputValue();
  expect(code).toContain(`/Calendar/${churchOf(page)}?isEmbed=true&color=`);

  await page.evaluate(() => [localStorage, sessionStorage].forEach((storage) => storage.clear()));
  await context.clearCookies();
  await page.goto(`${link}?defaultView=nonsense&color=red`);
  await expect(entries(page, 'Sunday Service')).toHaveCount(4);
  await expect(page.getByRole('heading', { level: 1 })).toBeVisible();
  await expectAccessible(page);
  await pictures(page, 'public-calendar');

  await page.goto(link.replace(/\/Calendar\/\w+/, '/Calendar/0123456789abcdef0123'));
  await expect(page.getByText('This calendar is no longer available.')).toBeVisible();

  const site = new URL('/assets/site.html', link).href;
  await page.route(site, (route) => route.fulfill({ contentType: 'text/html', body: code }));
  await page.goto(site);
  const frame = page.frameLocator('iframe');
  await expect(frame.getByRole('heading')).toHaveText('June 2026');
  await expect(frame.getByText('Church Picnic')).toBeAttached();
  await expect(frame.getByText(/Staff Meeting|Bible Study/)).toHaveCount(0);
  const opened = context.waitForEvent('page');
  await frame.getByText('Church Picnic').click();
  await expect(await opened).toHaveURL(/\/events\/[0-9a-f]{20}$/);
  await frame.getByText('Sunday Service').last().click();
  await expect.poll(() => page.frames()[1].url()).toMatch(/\/events\/[0-9a-f]{20}$/);
});

test('in Arabic the whole calendar goes to the browser’s own printing', async ({ page }) => {
  await page.addInitScript(() => {
    for (const key of ['language', 'preferences.language']) localStorage.setItem(key, '"ar"');
    window.print = () => {
      const { clientWidth, scrollHeight } = document.querySelector('#calendarScheduler')!;
      document.body.dataset['printed'] = String(clientWidth <= 900 && scrollHeight > innerHeight);
      return new Promise(() => {});
    };
  });
  await signIn(page, 'administrator', '/Core/Calendar');
  await expect(entries(page, 'Sunday Service')).toHaveCount(4);
  await page.locator('.no-print > .icon-button').click();
  await page.getByRole('menuitem').first().click();
  await expect(page.locator('body')).toHaveAttribute('data-printed', 'true');

  // An upright sheet has all days and the hours.
  await page.setViewportSize({ width: 700, height: 1000 });
  await page.emulateMedia({ media: 'print' });
  expect((await page.locator('pn-event-scheduler').boundingBox())!.x).toBeGreaterThanOrEqual(0);
  await expect(entries(page, 'Sunday Service').first().locator('.entry-time')).toBeVisible();
  await page.emulateMedia({ media: null });
});

test('paper shows all of a crowded day, and the screen afterwards what fits', async ({ page, service }) => {
  const ask = await serviceClient(service);
  const [{ Id: CalendarId }] = (await ask('Meetings/Event/InitEventPage')).CalendarsList;
  const day = { StartDate: '2026-06-12T00:00', EndTime: '2026-06-12T01:00', IsAllDayEvent: true, CalendarId };
  for (const number of [1, 2, 3, 4, 5, 6]) await ask('Meetings/Event/Create', { Name: `Tea ${number}`, ...day });
  // In Arabic, the browser prints.
  await page.addInitScript(() => {
    for (const key of ['language', 'preferences.language']) localStorage.setItem(key, '"ar"');
    window.print = () =>
      (document.body.dataset['printed'] = document.querySelector<HTMLElement>('#calendarScheduler')!.innerText);
  });
  await signIn(page, 'administrator', '/Core/Calendar');
  await page.locator('.views button').nth(2).click();
  await expect(entries(page, 'Tea 1')).toBeVisible();
  await expect(entries(page, 'Tea 6')).toBeHidden();
  await page.locator('.no-print > .icon-button').click();
  await page.getByRole('menuitem').first().click();
  await expect(page.locator('body')).toHaveAttribute('data-printed', /Tea 6/);
  await expect(entries(page, 'Tea 6')).toBeHidden();
});

test('the frame of coming events takes the height that it reports, and nobody else’s', async ({ page }) => {
  await signIn(page, 'administrator', '/Core/Calendar');
  await fromMenu(page, 'Share');
  const code = await page.getByLabel('Upcoming Events Embed').inputValue();
  await page.evaluate(() => localStorage.clear());
  const site = new URL('/assets/site.html', page.url()).href;
  const body = `${code.replace('<iframe', '<iframe id="upcoming-events"')}<script src="js/calendar-embed.js"></script>`;
  await page.route(site, (route) => route.fulfill({ contentType: 'text/html', body }));
  await page.goto(site);
  await expect(page.frameLocator('iframe').getByText('Church Picnic')).toBeVisible();
  const isAsTold = ({ style, offsetHeight }: HTMLElement) => style.height === `${offsetHeight}px`;
  await expect.poll(() => page.locator('iframe').evaluate(isAsTold)).toBe(true);
  await page.evaluate(() => new Promise((heard) => (addEventListener('message', heard), postMessage({ height: 5 }, '*'))));
  await expect(page.locator('iframe')).toHaveAttribute('style', /[ ;]height: \d{3,}px/);
});

test('a member’s calendar has the events for members too', async ({ page }) => {
  await signIn(page, 'member', '/calendar');
  await expect(entries(page, 'Bible Study').first()).toBeVisible();
  await expect(entries(page, 'Staff Meeting')).toHaveCount(0);
});
