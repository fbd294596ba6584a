// A phone on the road: what the measures of first pages share.
import { median } from './measure.mjs';

/** Slow 4G, and a processor a quarter as fast as this machine's. */
const LINE = { offline: false, latency: 150, downloadThroughput: 1_600_000 / 8, uploadThroughput: 750_000 / 8 };
const SLOWER = 4;
const PATIENCE = 120_000;

/** Runs in the page before anything else, and says when all is drawn: until then nobody else takes the page's time. */
function watchDrawing(content) {
  /** With nothing larger for so long, a page is taken for drawn. */
  const QUIET = 2500;
  performance.setResourceTimingBufferSize(10_000);
  const seen = { sight: 0, largest: 0, element: '', shift: 0, moved: [] };
  window.drawn = seen;
  const finish = () => {
    const rest = Math.max(seen.sight, seen.largest) + QUIET - performance.now();
    if (rest > 0) setTimeout(finish, rest);
    else console.debug('all is drawn');
  };
  const look = () => {
    if (document.querySelector(content)?.getClientRects().length) {
      seen.sight = performance.now();
      finish();
    } else requestAnimationFrame(look);
  };
  requestAnimationFrame(look);
  new PerformanceObserver((list) => {
    for (const { startTime, element } of list.getEntries()) {
      Object.assign(seen, { largest: startTime, element: element?.outerHTML.slice(0, 120) ?? '' });
    }
  }).observe({ type: 'largest-contentful-paint', buffered: true });
  new PerformanceObserver((list) => {
    for (const { value, hadRecentInput, sources } of list.getEntries()) {
      if (hadRecentInput) continue;
      seen.shift += value;
      seen.moved.push(...sources.map(({ node }) => `${value.toFixed(3)} ${node?.nodeName} ${node?.className ?? ''}`));
    }
  }).observe({ type: 'layout-shift', buffered: true });
}

/** A phone's page on the slow line, with nothing kept from an earlier visit. */
async function openOnRoad(browser, content) {
  const context = await browser.newContext({ viewport: { width: 390, height: 844 }, serviceWorkers: 'block' });
  const page = await context.newPage();
  const session = await context.newCDPSession(page);
  await session.send('Network.enable');
  await session.send('Network.emulateNetworkConditions', LINE);
  await session.send('Emulation.setCPUThrottlingRate', { rate: SLOWER });
  await page.addInitScript(watchDrawing, content);
  const isDrawn = page.waitForEvent('console', { predicate: (said) => said.text() === 'all is drawn', timeout: PATIENCE });
  return { page, isDrawn };
}

/** How many of the requests had to wait for one another: the longest row in which each begins after the one before has ended. */
function requestsInARow(requests) {
  let [row, end] = [0, -1];
  for (const request of [...requests].sort((a, b) => a.end - b.end)) {
    if (request.start < end) continue;
    row++;
    end = request.end;
  }
  return row;
}

/** How the page got to where it was at a time. */
async function wayTo(page, time, since = 0) {
  const waterfall = await page.evaluate(() =>
    [...performance.getEntriesByType('navigation'), ...performance.getEntriesByType('resource')].map((entry) => ({
      name: entry.name,
      start: entry.startTime,
      end: entry.responseEnd,
      bytes: entry.transferSize,
    })),
  );
  const needed = waterfall.filter(({ start, end }) => start >= since && end && end <= time);
  return { requests: needed.length, inARow: requestsInARow(needed), waterfall };
}

/** Opens an address and waits until its content is there and nothing larger is drawn any more. */
export async function drawnOnRoad(browser, url, content) {
  const { page, isDrawn } = await openOnRoad(browser, content);
  await page.goto(url, { waitUntil: 'commit' });
  await isDrawn;
  const drawn = await page.evaluate(() => ({
    ...window.drawn,
    sign: performance.getEntriesByName('first-contentful-paint')[0]?.startTime,
  }));
  // The sign of loading may be the largest thing that such a page ever draws.
  const time = Math.max(drawn.sight, drawn.largest);
  const way = await wayTo(page, time);
  await page.context().close();
  return { ...drawn, ...way, time };
}

/** From the tap on the button to the first sight of the person's own page. */
export async function signedInOnRoad(browser, url, { user, password, content }) {
  const { page, isDrawn } = await openOnRoad(browser, content);
  await page.goto(url, { waitUntil: 'commit' });
  await page.getByLabel('Username').fill(user, { timeout: PATIENCE });
  await page.locator('input[type=password]').fill(password);
  const start = await page.evaluate(() => performance.now());
  await page.keyboard.press('Enter');
  await isDrawn;
  const { sight } = await page.evaluate(() => window.drawn);
  const way = await wayTo(page, sight, start);
  await page.context().close();
  return { ...way, time: sight - start };
}

/** The median of each figure. */
export function medians(runs) {
  const figures = Object.keys(runs[0]).filter((name) => typeof runs[0][name] === 'number');
  return Object.fromEntries(figures.map((name) => [name, median(runs.map((run) => run[name]))]));
}
