// Opens every page that the menu, the report index and the tools lead to. `SHOTS=1` keeps a picture of each in `.pictures/pages/`.
import type { Page } from '@playwright/test';
import type { MenuItem, UserMenu } from '@app/core/state/user-settings';
import { countryId } from '../service/people/places';
import { textsOf } from '../tools/texts.mjs';
import { flatten } from '../tools/translations.mjs';
import { axeFindings } from './harness/accessibility';
import { waitUntilAtRest } from './harness/at-rest';
import { accounts, expect, signIn, test } from './harness/test';

const NEW_CHURCH = { name: 'ruth@example.org', password: 'Sunrise-2026' };
const MS_PER_PAGE = 15_000;
const GROUPS_OF_KEYS = [...new Set([...flatten(textsOf('en')).keys()].map((key) => key.split('.')[0]))];
const KEY = new RegExp(
  `(?<![\\w@./-])(?:${GROUPS_OF_KEYS.join('|')})\\.(?!(?:org|com|church|png)\\b)[A-Za-z][\\w.]+|\\{\\w+(?:,|\\})`,
  'g',
);

type Visitor = keyof typeof accounts | 'new church';

const VIEWS: [who: Visitor, width: number, language: string][] = [
  ...(['administrator', 'leader', 'member'] as const).flatMap((who) =>
    [1400, 390].flatMap((width) => ['en', 'ar'].map((language): [Visitor, number, string] => [who, width, language])),
  ),
  ['new church', 1400, 'en'],
];

const urlsOf = (items: Pick<MenuItem, 'Url' | 'Children'>[] = []): string[] =>
  items.flatMap(({ Url, Children }) => [Url, ...urlsOf(Children)]).filter((url) => url?.startsWith('/'));

async function addressesFor(page: Page): Promise<string[]> {
  const token = JSON.parse((await page.evaluate(() => localStorage.getItem('preferences.access_token')))!);
  const ask = async (method: string) => {
    const answer = await page.request.get(`/api/${method}`, { headers: { Authorization: `Bearer ${token}` } });
    return answer.ok() ? (await answer.json()).ResultData : undefined;
  };
  const menu: UserMenu = (await ask('Account/GetCurrentUserSettings')).Menu;
  const own = urlsOf([...menu.MenuItems, ...menu.NotVisibleItems]);
  const linked = async (index: string, method: string) => (own.includes(index) ? urlsOf(await ask(method)) : []);
  return [
    ...new Set([
      ...own,
      ...(await linked('/Core/Report', 'Core/Report/GetReportsLinks')),
      ...(await linked('/Core/Tools', 'Account/GetToolsLinks')),
    ]),
  ];
}

/** Gives the function that waits until nothing is on its way; streams of live changes stay open and don't count. */
function watchRequests(page: Page, faults: string[]): () => Promise<void> {
  const open = new Set<object>();
  let made = 0;
  page.on('request', (request) => (open.add(request), made++));
  page.on('requestfinished', (request) => open.delete(request));
  page.on('requestfailed', (request) => open.delete(request));
  page.on('response', (response) => {
    if (response.headers()['content-type']?.includes('event-stream')) open.delete(response.request());
    if (response.status() >= 400) faults.push(`${response.status()} for ${new URL(response.url()).pathname}`);
  });
  return async () => {
    for (let seen = -1; seen !== made;) {
      await expect.poll(() => open.size, { intervals: [20], timeout: MS_PER_PAGE * 2 }).toBe(0);
      seen = made;
      await waitUntilAtRest(page);
      await page.evaluate(() => new Promise((drawn) => requestAnimationFrame(() => requestAnimationFrame(drawn))));
    }
  };
}

/** Runs in the page. Tables and strips of tabs scroll in a box of their own; the page itself must not. */
function tooWide(): string[] {
  return [document.documentElement, ...document.querySelectorAll('.app-page')]
    .filter((box) => box.scrollWidth > box.clientWidth + 1)
    .map((box) => `${box.scrollWidth} pixels wide in ${box.clientWidth}`);
}

for (const [who, width, language] of VIEWS) {
  test(`every page is sound: ${who}, ${width} pixels, ${language}`, async ({ page, service }) => {
    await page.setViewportSize({ width, height: 900 });
    // Maps and players of other sites are not what is looked at.
    await page.route(
      (url) => !url.href.startsWith(service.url),
      (route) => route.fulfill({ body: '' }),
    );
    await page.addInitScript((code) => {
      if (window === top) for (const key of ['language', 'preferences.language']) localStorage.setItem(key, JSON.stringify(code));
    }, language);
    if (who === 'new church') {
      const names = { FirstName: 'Ruth', SecondName: 'Miller', MeetingName: 'Hillside Chapel' };
      const CountryId = countryId('US');
      await page.request.post('/api/Account/Register', {
        data: { ...names, CountryId, LoginUserEmail: NEW_CHURCH.name, LoginUserPassword: NEW_CHURCH.password },
      });
    }
    const faults: string[] = [];
    const settled = watchRequests(page, faults);
    page.on('console', (message) => message.type() === 'error' && faults.push(`console: ${message.text().slice(0, 200)}`));
    await signIn(page, who === 'new church' ? NEW_CHURCH : who);
    const addresses = await addressesFor(page);
    expect(addresses.length).toBeGreaterThan(5);
    test.setTimeout(60_000 + addresses.length * MS_PER_PAGE);

    const found: Record<string, string[]> = {};
    for (const address of addresses) {
      await page.evaluate((url) => (window as unknown as { navigateByUrl(url: string): unknown }).navigateByUrl(url), address);
      await settled();
      if (/\/Error\/|\/Login/.test(page.url())) faults.push(`ends at ${new URL(page.url()).pathname}`);
      faults.push(...(await page.locator('.toast-error').allInnerTexts()), ...(await page.evaluate(tooWide)));
      faults.push(...((await page.locator('body').innerText()).match(KEY) ?? []), ...(await axeFindings(page)));
      if (process.env['SHOTS'])
        await page.screenshot({
          path: `.pictures/pages/${who}-${width}-${language}/${address.replace(/\W+/g, '-').slice(1)}.png`,
        });
      if (faults.length) found[address] = faults.splice(0);
    }
    expect(found).toEqual({});
  });
}
