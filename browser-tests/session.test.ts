import { Page } from '@playwright/test';
import { serviceClient } from './harness/client';
import { accounts, expect, signIn, test } from './harness/test';

const LOGIN = /\/Account\/Login/;
const BUSY = { Type: 'error', Message: 'Something went wrong.', ResultData: null };

const menu = (page: Page) => page.getByRole('navigation', { name: 'Menu' });
const sessionToken = (page: Page) => page.evaluate(() => JSON.parse(sessionStorage.getItem('access_token') ?? 'null'));

/** Moves the page's clock to five seconds before the end of its token. */
async function workUntilTokenEnds(page: Page): Promise<void> {
  const end = await page.evaluate(() => JSON.parse(sessionStorage.getItem('expires_in')!));
  await page.clock.setSystemTime(Date.parse(end) - 5000);
}

async function signInForSession(page: Page, who: keyof typeof accounts, address = '/Account/Login'): Promise<void> {
  await page.goto(address);
  await page.getByLabel('Username').fill(accounts[who].name);
  await page.getByRole('textbox', { name: 'Password' }).fill(accounts[who].password);
  await page.getByLabel('Remember').uncheck();
  await page.getByRole('button', { name: 'Log In' }).click();
  await expect(page.getByRole('button', { name: 'Log Out' })).toBeVisible();
}

test('two tabs stay signed in through one renewal of the token, and leave together', async ({ page, context }) => {
  await signIn(page);
  const signOut = page.getByRole('button', { name: 'Log Out' });
  await expect(signOut).toBeVisible();
  const other = await context.newPage();
  await other.goto(page.url());
  await expect(other.getByRole('button', { name: 'Log Out' })).toBeVisible();

  const renewals: string[] = [];
  context.on('request', (request) => request.url().includes('RefreshUserToken') && renewals.push(request.url()));
  await page.evaluate(() => localStorage.setItem('preferences.expires_in', JSON.stringify(new Date(0))));
  await Promise.all([page.reload(), other.reload()]);
  await expect(signOut).toBeVisible();
  await expect(other.getByRole('button', { name: 'Log Out' })).toBeVisible();
  expect(renewals).toHaveLength(1);

  // What was typed in the other tab can't keep a signed-out person's page open.
  await other.goto('/Core/MemberAccess');
  await other.getByLabel('Website Link').fill('https://grace.church');
  await signOut.click();
  await expect(page).toHaveURL(LOGIN);
  await expect(other).toHaveURL(LOGIN);
});

test('a token at its end is renewed once for all requests, and a second tab of the session follows', async ({
  page,
  context,
}) => {
  const other = await context.newPage();
  await other.goto('/Account/Login');
  await expect(other.getByLabel('Username')).toBeVisible();
  await signInForSession(page, 'administrator', '/Core/Group');
  await expect(page.getByRole('row', { name: 'Choir' })).toBeVisible();
  const old = await sessionToken(page);
  await expect.poll(() => sessionToken(other)).toBe(old);
  await other.reload();
  await expect(other.getByRole('button', { name: 'Log Out' })).toBeVisible();

  let renewals = 0;
  const sentWith: string[] = [];
  context.on('request', (request) => request.url().includes('RefreshUserToken') && renewals++);
  page.on(
    'request',
    (request) =>
      request.url().includes('/api/') &&
      /\/Core\/Member/.test(request.url()) &&
      sentWith.push(request.headers()['authorization']),
  );
  await workUntilTokenEnds(page);
  await menu(page).getByRole('link', { name: 'People' }).click();
  await expect(page.getByRole('checkbox', { name: 'Select row' }).first()).toBeVisible();
  const renewed = await sessionToken(page);
  expect([renewals, renewed === old, new Set(sentWith)]).toEqual([1, false, new Set([`Bearer ${renewed}`])]);
  await expect.poll(() => sessionToken(other)).toBe(renewed);
  expect(await page.evaluate(() => Object.keys(localStorage).filter((key) => key.includes('_token')))).toEqual([]);

  await page.getByRole('button', { name: 'Log Out' }).click();
  await expect(page).toHaveURL(LOGIN);
  await expect(other).toHaveURL(LOGIN);
});

test('a page opens after one busy answer to the renewal, and the sign-in after two', async ({ page }) => {
  const choir = page.getByRole('row', { name: 'Choir' });
  await signIn(page, 'administrator', '/Core/Group');
  for (const [times, shown] of [
    [1, choir],
    [2, page.getByLabel('Username')],
  ] as const) {
    await expect(choir).toBeVisible();
    await page.route(/RefreshUserToken/, (route) => route.fulfill({ json: BUSY }), { times });
    await page.evaluate(() => localStorage.setItem('preferences.expires_in', JSON.stringify(new Date(0))));
    await page.reload();
    await expect(shown).toBeVisible();
    await expect(page.getByText(BUSY.Message)).toHaveCount(0);
  }
  await page.reload();
  await expect(page.getByLabel('Username')).toBeVisible();
});

test('a link signs in once and opens its page', async ({ page, service }) => {
  const ask = await serviceClient(service);
  const link = `/Core/Group?stt=${await ask('Account/GetSingleTimeToken')}`;
  await page.goto(link);
  await expect(page.getByRole('row', { name: 'Choir' })).toBeVisible();
  await page.getByRole('button', { name: 'Log Out' }).click();
  await expect(page).toHaveURL(LOGIN);

  await page.goto(link);
  await expect(page).toHaveURL(LOGIN);
  await expect(page.getByLabel('Username')).toBeVisible();
});

test("a tab leaves one person's pages when another signs in beside it", async ({ page, context, service }) => {
  await signIn(page, 'administrator', '/Core/Group');
  await expect(page.getByRole('row', { name: 'Choir' })).toBeVisible();
  const ask = await serviceClient(service, 'member');
  const other = await context.newPage();
  await other.goto(`/home?stt=${await ask('Account/GetSingleTimeToken')}`);
  await expect(page).toHaveURL(/\/home$/);
  await expect(page.getByRole('button', { name: 'Log Out' })).toBeVisible();
  await expect(menu(page).getByRole('link', { name: 'People' })).toHaveCount(0);
});
