/*
 * Signs a member in twice, each time in a fresh browser context, and weighs the scripts and styles
 * loaded up to the start page: first with background loading held back, then with all of it let
 * through. The second set of files is also searched in the built output for components from the
 * staff folders. The same page then opens the directory, where scrolling is checked for blank rows
 * and a search is timed. File lists come from the page's resource timings, which start anew with
 * each document, so they are read before that move.
 */
import { readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { root } from '../shell.mjs';

const PEOPLE = 20_000;
/**
 * Taken off the measured search time, so it has to match the pause the page makes: 650 ms measured
 * would be reported as 250.
 */
const SEARCH_PAUSE = 400;

/** Longer than the pause before each round of loading in the background. */
const QUIET = 6000;

/** Where the screens are that only staff open. */
const STAFF_FOLDERS = [
  'account/roles',
  'account/users',
  'admin',
  'attendance/door',
  'attendance/reports',
  'confessions',
  'elections/editor',
  'events/editor',
  'events/lists',
  'follow-up',
  'forms/builder',
  'forms/list',
  'giving/contributions',
  'integrations',
  'member/access-settings',
  'member/requests',
  'pages/builder',
  'people/groups',
  'people/list',
  'reports',
  'shell/dashboard',
];

/** Parts from those folders that the member's own pages show too. */
const SHARED = [
  'pn-light-event',
  'pn-member-contributions',
  'pn-member-payments',
  'pn-giving-member-view',
  'pn-contribution-list-funds',
];

/**
 * Reads the first selector of each component file; a file without one adds nothing. A folder that
 * no longer exists makes readdirSync throw, so a move cannot quietly shorten the list.
 */
function staffSelectors() {
  return STAFF_FOLDERS.map((folder) => join(root, 'src/app', folder)).flatMap((folder) =>
    readdirSync(folder, { recursive: true })
      .filter((file) => file.endsWith('.component.ts'))
      .flatMap((file) => /selector: '([\w-]+)'/.exec(readFileSync(join(folder, file), 'utf8'))?.[1] ?? []),
  );
}

/** The staff's components that the loaded scripts hold. */
function staffScreensIn(files) {
  const code = files
    .map(({ path }) => readFileSync(join(root, 'dist', path), 'utf8'))
    .join('')
    .replaceAll('`', '"');
  // The start page's own component must be found. Without this check, a changed notation in the
  // built scripts would match no staff screen and look like a perfect 0.
  if (!code.includes('selectors:[["pn-home"]]')) throw new Error('Components are no longer recognised in the built scripts.');
  return staffSelectors().filter((selector) => !SHARED.includes(selector) && code.includes(`selectors:[["${selector}"]]`));
}

/** Runs in the page. Loading in the background waits on long intervals, so how much of it a count caught hung on the machine's speed. */
function holdBackgroundLoading() {
  // Long intervals still start and return a real id, so clearing them works, but their work is
  // dropped. This has to run before the page's own scripts.
  const start = window.setInterval;
  window.setInterval = (work, pause, ...more) => (pause >= 1000 ? start(() => {}, pause) : start(work, pause, ...more));
}

function loadedCode(page) {
  return page.evaluate(() =>
    performance
      .getEntriesByType('resource')
      .map(({ name, encodedBodySize }) => ({ path: new URL(name).pathname, bytes: encodedBodySize }))
      .filter(({ path }) => /\.(js|css)$/.test(path)),
  );
}

/** Everything, once nothing more comes. */
async function settledCode(page) {
  // Starting at -1 forces at least one wait. With 40 files, then 55, then 55 again, it ends after
  // the second wait.
  let [before, files] = [-1, await loadedCode(page)];
  while (files.length > before) {
    await page.waitForTimeout(QUIET);
    [before, files] = [files.length, await loadedCode(page)];
  }
  return files;
}

const kilobytes = (files) => files.reduce((sum, { bytes }) => sum + bytes, 0) / 1000;

async function openSignIn(browser, url, script) {
  const context = await browser.newContext({ viewport: { width: 1400, height: 900 }, serviceWorkers: 'block' });
  // Browsers keep only 250 resource entries by default and drop later ones, which would make the
  // totals too small.
  await context.addInitScript(() => performance.setResourceTimingBufferSize(10_000));
  if (script) await context.addInitScript(script);
  const page = await context.newPage();
  await page.goto(`${url}/Account/Login`);
  await page.getByLabel('Username').fill('member@demo.church');
  await page.locator('input[type=password]').fill('Welcome-2026');
  return page;
}

async function signIn(page) {
  await page.keyboard.press('Enter');
  await page.locator('pn-home .bio').waitFor();
}

/** What a member loads from the sign-in to the start page, and how soon a large directory answers a search. */
export default async function ({ browser, startService }) {
  const { url, stop } = await startService('dist', '--people', String(PEOPLE));
  const direct = await openSignIn(browser, url, holdBackgroundLoading);
  await signIn(direct);
  const needed = await settledCode(direct);
  await direct.context().close();

  // A member who takes their time, on the sign-in page too.
  const page = await openSignIn(browser, url);
  // Only the wait matters here; the files loaded so far are counted again after the sign-in.
  await settledCode(page);
  await signIn(page);
  const everything = await settledCode(page);
  const staffScreens = staffScreensIn(everything);

  await page.goto(`${url}/member-directory`);
  await page.locator('pn-member-directory-card').first().waitFor();
  const blankFrames = await page.evaluate(async () => {
    const list = document.querySelector('cdk-virtual-scroll-viewport');
    const edge = (element) => element.getBoundingClientRect().bottom;
    let blank = 0;
    for (let frame = 0; frame < 200; frame++) {
      list.scrollBy(0, 400);
      await new Promise(requestAnimationFrame);
      // A frame is blank when the last drawn row ends above the lower edge of the list.
      if (edge(list.querySelector('.line:last-of-type')) < edge(list)) blank++;
    }
    return blank;
  });
  const searchTime = await page.evaluate(async () => {
    const names = () => document.querySelector('cdk-virtual-scroll-viewport')?.textContent;
    const before = names();
    const box = document.querySelector('pn-search input');
    const start = performance.now();
    box.value = 'mar';
    box.dispatchEvent(new Event('input', { bubbles: true }));
    // The list may vanish while it loads, so missing text counts as not yet answered. The search
    // must change the text, or this loop never ends.
    while (!names() || names() === before) await new Promise(requestAnimationFrame);
    return performance.now() - start;
  });
  await page.context().close();
  stop();
  return [
    { what: 'member home: scripts and styles that it needs, compressed', value: kilobytes(needed), unit: 'kB', bar: 550 },
    { what: 'member home: with all that follows in the background', value: kilobytes(everything), unit: 'kB' },
    { what: "member home: staff's screens among all that", value: staffScreens.length, unit: staffScreens.join(' '), bar: 0 },
    { what: 'directory of 20,000: frames with blank rows while scrolling', value: blankFrames, unit: 'of 200', bar: 0 },
    { what: 'directory of 20,000: a search, after its pause', value: searchTime - SEARCH_PAUSE, unit: 'ms', bar: 300 },
  ];
}
