import { type BrowserContext, type CDPSession, expect, type Page, test as base } from '@playwright/test';
import { TEST_DAY } from '../../service/framework/clock';
import { buildFolders, untilBuilt } from '../../tools/build.mjs';
import { buildFor, builtMeanwhile } from '../../tools/walks.mjs';
import { followServiceClock } from './clock';
import { USUAL_CHURCH } from './prepare';
import { RunningService, startService } from './service';

export { expectAccessible } from './accessibility';
export { moveClock } from './clock';
export { pictures } from './pictures';
export { accounts, signIn, signInByForm } from './sign-in';

/** The address of a church's own site, or of the one that all share. */
export function siteOf({ url }: RunningService, church?: string): string {
  return url.replace('127.0.0.1', church ? `${church}.localhost` : 'localhost');
}

/** A context that the walk opens itself, and in which somebody signs in, asks for this too. */
export async function answerPrompts(context: BrowserContext): Promise<void> {
  await context.addInitScript(() => {
    if (window !== top || !location.host) return;
    localStorage.setItem('appRatingReview', JSON.stringify({ date: new Date() }));
    localStorage.setItem('downloadAppReminder', JSON.stringify(new Date(9999, 0)));
    if (!localStorage.getItem('fcmStatus')) localStorage.setItem('fcmStatus', 'false');
  });
}

/** The folder of the build that a file's walks run on. */
async function clientFor(file: string): Promise<string> {
  const configuration = buildFor(file);
  return builtMeanwhile.includes(configuration) ? untilBuilt(configuration) : buildFolders[configuration];
}

/** Runs in the page: some 250 files less for each start of the program, which loads features in the background otherwise. */
function saveData(): void {
  Object.defineProperty(navigator, 'connection', { value: { saveData: true } });
}

/** Runs in the page: signs of loading stand still, since each of their frames takes a part of a walk's time. */
function stopAnimations(): void {
  const sheet = new CSSStyleSheet();
  sheet.replaceSync('*, ::before, ::after { animation-duration: 0s !important; animation-iteration-count: 1 !important }');
  document.adoptedStyleSheets.push(sheet);
}

/** Through which Playwright itself talks to the browser about a page. */
interface Session {
  send?: (command: string, values?: { cacheDisabled?: boolean }) => Promise<unknown>;
}

/** These fields are private: another version of Playwright may lack one, and the walks only take longer then. */
function sessionOf(page: Page): Session | undefined {
  const inner = page as unknown as {
    _connection?: { toImpl?(page: Page): { delegate?: { _mainFrameSession?: { _client?: Session } } } | undefined };
  };
  return inner._connection?.toImpl?.(page)?.delegate?._mainFrameSession?._client;
}

/**
 * Playwright empties the browser's caches between walks and for each `route`, and the program then takes twice the time to start.
 * Nothing in them tells of the walk before: they hold the program's files, and what the browser has compiled of them.
 */
function keepCaches(page: Page, isWanted = true): void {
  const session = sessionOf(page);
  if (!session?.send) return;
  delete session.send;
  if (!isWanted) return;
  const send = session.send!.bind(session);
  session.send = (command, values) =>
    values?.cacheDisabled || command === 'Network.clearBrowserCache' ? Promise.resolve() : send(command, values);
}

/** A `route` would ask the walk about each request of the program, too. */
async function cutOffOtherSites(session: CDPSession): Promise<void> {
  const responseHeaders = [{ name: 'Access-Control-Allow-Origin', value: '*' }];
  session.on('Fetch.requestPaused', ({ requestId }) =>
    session.send('Fetch.fulfillRequest', { requestId, responseCode: 200, responseHeaders }).catch(() => undefined),
  );
  await session.send('Fetch.enable', { patterns: [{ urlPattern: 'https://*' }] });
}

interface Fixtures {
  /** The size of the demo church: `test.use({ people: 600 })`. */
  people: number;
  /** Where the clocks of the service and the browser start: `test.use({ today: '2026-12-31T23:30' })`. */
  today: string;
  /** The service sends null for whatever is empty: `test.use({ sparse: true })`. */
  sparse: boolean;
  /** The demo church of this one test: what others change doesn't reach it. */
  service: RunningService;
  /** A new administrator is offered the guided tour, which covers the page: `test.use({ isNewUser: true })`. */
  isNewUser: boolean;
  knowsTour: void;
  /** Whether features load in the background, as they do for most people: `test.use({ loadsAhead: true })`. */
  loadsAhead: boolean;
  /** The walk's `route` is for files of the program or pictures, which come from the browser's cache otherwise. */
  losesFiles: boolean;
  /** Maps and players of other sites are not always what is looked at: without them, their answers are empty. */
  withOtherSites: boolean;
  /** The questions about a rating, the phone app and push messages come by the clock, in the middle of a slow walk. */
  hasAnsweredPrompts: void;
  /** Fails the test when the page threw an error that nobody caught. */
  noPageErrors: void;
}

export const test = base.extend<Fixtures>({
  people: [USUAL_CHURCH.people, { option: true }],
  today: [USUAL_CHURCH.today, { option: true }],
  sparse: [!!process.env['SPARSE'], { option: true }],
  service: [
    async ({ people, today, sparse, timezoneId }, use, { file }) => {
      const client = process.env['CLIENT'] ?? (await clientFor(file));
      const service = await startService(client, { people, today, sparse, timeZone: timezoneId });
      await use(service);
      await service.stop();
    },
    // It may have to wait for its build.
    { timeout: 600_000 },
  ],
  context: async ({ context, loadsAhead }, use) => {
    await followServiceClock(context);
    await context.addInitScript(stopAnimations);
    if (!loadsAhead) await context.addInitScript(saveData);
    await use(context);
  },
  // It is the page of the walk before, emptied; Back must not lead there. What a walk allows or cuts off, it takes back itself.
  page: async ({ page, context, losesFiles, withOtherSites }, use) => {
    keepCaches(page, !losesFiles);
    const session = await context.newCDPSession(page);
    await session.send('Page.resetNavigationHistory');
    if (!withOtherSites) await cutOffOtherSites(session);
    await use(page);
    // A page that is still on its way somewhere would come into the next walk.
    await page.goto('about:blank').catch(() => undefined);
    await session.detach().catch(() => undefined);
    if (!page.isClosed()) keepCaches(page);
  },
  baseURL: async ({ service }, use) => use(service.url),
  isNewUser: [false, { option: true }],
  loadsAhead: [false, { option: true }],
  losesFiles: [false, { option: true }],
  withOtherSites: [true, { option: true }],
  knowsTour: [
    async ({ page, isNewUser }, use) => {
      if (!isNewUser) await page.addInitScript(() => window === top && localStorage.setItem('dismissTourGuide', 'true'));
      await use();
    },
    { auto: true },
  ],
  hasAnsweredPrompts: [
    async ({ context }, use) => {
      await answerPrompts(context);
      await use();
    },
    { auto: true },
  ],
  noPageErrors: [
    async ({ page }, use) => {
      const errors: string[] = [];
      page.on('pageerror', (error) => errors.push(error.message));
      await use();
      expect(errors).toEqual([]);
    },
    { auto: true },
  ],
});

export { expect, TEST_DAY };
