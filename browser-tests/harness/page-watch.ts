import { expect, type Page, type Response, test } from '@playwright/test';
import type { MenuItem, UserMenu } from '@app/core/state/user-settings';
import { watchRequests } from '../../tools/page-requests.mjs';
import { textsOf } from '../../tools/texts.mjs';
import { flatten } from '../../tools/translations.mjs';
import { axeFindings } from './accessibility';
import { waitUntilAtRest } from './at-rest';

const MS_PER_PAGE = 15_000;
const GROUPS_OF_KEYS = [...new Set([...flatten(textsOf('en')).keys()].map((key) => key.split('.')[0]))];
const KEY = new RegExp(
  `(?<![\\w@./-])(?:${GROUPS_OF_KEYS.join('|')})\\.(?!(?:org|com|church|png)\\b)[A-Za-z][\\w.]+|\\{\\w+(?:,|\\})`,
  'g',
);

const urlsOf = (items: Pick<MenuItem, 'Url' | 'Children'>[] | null = []): string[] =>
  (items ?? []).flatMap(({ Url, Children }) => [Url, ...urlsOf(Children)]).filter((url) => url?.startsWith('/'));

/** Whatever the menu, the report index and the tools of the signed-in user lead to. */
export async function addressesFor(page: Page): Promise<string[]> {
  const token = JSON.parse((await page.evaluate(() => localStorage.getItem('preferences.access_token')))!);
  const ask = async (method: string) => {
    const answer = await page.request.get(`/api/${method}`, { headers: { Authorization: `Bearer ${token}` } });
    return answer.ok() ? (await answer.json()).ResultData : undefined;
  };
  const menu: UserMenu = (await ask('Account/GetCurrentUserSettings')).Menu;
  const own = [...urlsOf(menu.MenuItems), ...urlsOf(menu.NotVisibleItems)];
  const linked = async (index: string, method: string) => (own.includes(index) ? urlsOf(await ask(method)) : []);
  return [
    ...new Set([
      ...own,
      ...(await linked('/Core/Report', 'Core/Report/GetReportsLinks')),
      ...(await linked('/Core/Tools', 'Account/GetToolsLinks')),
    ]),
  ];
}

/** Runs in the page. Tables and strips of tabs scroll in a box of their own; the page itself must not. */
function tooWide(): string[] {
  return [document.documentElement, ...document.querySelectorAll('.app-page')]
    .filter((box) => box.scrollWidth > box.clientWidth + 1)
    .map((box) => `${box.scrollWidth} pixels wide in ${box.clientWidth}`);
}

/** Runs in the page. Its search box and its main button are offered once: by the page or by the header and the corner. */
function notOfferedOnce(): string[] {
  const seen = (selector: string) =>
    [...document.querySelectorAll(selector)].filter((one) => one.checkVisibility({ visibilityProperty: true })).length;
  const has = (selector: string) => !!document.querySelector(`.layout-content ${selector}`);
  const isInHeader = document.body.classList.contains('pn-search-in-header');
  const searches =
    seen('.layout-content pn-search') +
    (isInHeader ? seen('quick-search .box, header .icon-button.action:not([aria-haspopup])') : 0);
  const mainButtons = seen('.layout-content [fab-button]') + seen('fab-button > button:first-child');
  return [
    ...(has('pn-search') && searches !== 1 ? [`${searches} search boxes`] : []),
    ...(has('[fab-button]') && mainButtons !== 1 ? [`${mainButtons} main buttons`] : []),
  ];
}

interface Round {
  /** With `SHOTS=1`, the folder in `.pictures/pages/` that keeps a picture of each page. */
  name: string;
  /** Axe takes most of a round's time: pages that it has seen elsewhere can do without. */
  withAxe?: boolean;
}

/** Notes what goes wrong in a page from its start on: failed requests, errors of the service and of the console. */
export class PageWatch {
  private readonly faults: string[] = [];
  private readonly requests: ReturnType<typeof watchRequests>;

  constructor(private readonly page: Page) {
    this.requests = watchRequests(page);
    page.on('response', (response) => this.noteAnswer(response));
    page.on('console', (message) => {
      // A Chrome with windows looks for an icon of pages that name none, such as the outbox.
      if (message.type() !== 'error' || message.location().url.endsWith('/favicon.ico')) return;
      this.faults.push(`console: ${message.text().slice(0, 200)}`);
    });
  }

  /** Goes to a page without loading the program anew, and waits until nothing is on its way. */
  async open(address: string): Promise<void> {
    await this.go(address);
    await this.settle();
  }

  async go(address: string): Promise<void> {
    await this.page.evaluate((url) => (window as unknown as { navigateByUrl(url: string): unknown }).navigateByUrl(url), address);
  }

  /** Waits until nothing is on its way, and all is drawn. */
  async settle(): Promise<void> {
    const { page, requests } = this;
    for (let seen = -1; seen !== requests.made;) {
      await expect.poll(() => requests.running.size, { intervals: [20], timeout: MS_PER_PAGE * 2 }).toBe(0);
      seen = requests.made;
      await waitUntilAtRest(page);
    }
  }

  /** Opens the pages one after the other; what went wrong before the first counts as its fault. */
  async expectSound(addresses: string[], { name, withAxe = true }: Round): Promise<void> {
    const { page, faults } = this;
    test.setTimeout(test.info().timeout + addresses.length * MS_PER_PAGE);
    const found: Record<string, string[]> = {};
    for (const address of addresses) {
      await this.open(address);
      if (/\/Error\/|\/Login/.test(page.url())) faults.push(`ends at ${new URL(page.url()).pathname}`);
      faults.push(...(await page.locator('.toast-error').allInnerTexts()), ...(await page.evaluate(tooWide)));
      faults.push(...(await page.evaluate(notOfferedOnce)));
      faults.push(...((await page.locator('body').innerText()).match(KEY) ?? []), ...(withAxe ? await axeFindings(page) : []));
      if (process.env['SHOTS'])
        await page.screenshot({ path: `.pictures/pages/${name}/${address.replace(/\W+/g, '-').slice(1)}.png` });
      if (faults.length) found[address] = faults.splice(0);
    }
    expect(found).toEqual({});
  }

  private async noteAnswer(response: Response): Promise<void> {
    const [type, path] = [response.headers()['content-type'] ?? '', new URL(response.url()).pathname];
    if (response.status() >= 400) this.faults.push(`${response.status()} for ${path}`);
    if (!path.startsWith('/api/') || !type.includes('json')) return;
    const answer = await response.json().catch(() => null);
    if (answer?.Type === 'error') this.faults.push(`${path}: ${answer.Message}`);
  }
}
