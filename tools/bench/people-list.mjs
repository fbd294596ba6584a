import { median } from './measure.mjs';

const PASSWORD = 'Welcome-2026';
const HELD = 500;
const MANY = 20_000;
const BULK_UPDATE = 10;
/** In this time any search is through. */
const PATIENCE = 1500;

export async function openPeople(browser, { url }) {
  const page = await browser.newPage({ viewport: { width: 1400, height: 900 }, serviceWorkers: 'block' });
  await page.addInitScript(() => localStorage.setItem('dismissTourGuide', 'true'));
  await page.addInitScript(() => localStorage.setItem('fcmStatus', 'false'));
  await page.addInitScript(() => localStorage.setItem('appRatingReview', 'true'));
  await page.goto(`${url}/Core/Member/Index`);
  await page.getByLabel('Username').fill('admin@demo.church');
  await page.getByRole('textbox', { name: 'Password' }).fill(PASSWORD);
  await page.getByRole('button', { name: 'Log In' }).click();
  await page.getByRole('row').nth(20).waitFor();
  return page;
}

const search = (page) => page.getByRole('textbox', { name: 'Search by name, email or mobile' });

/** Has the page note how long each typed letter takes until the frame that shows other rows. */
async function watchKeystrokes(page) {
  await page.evaluate(() => {
    window.keystrokes = [];
    const rows = () => document.querySelector('pn-members-list tbody').textContent;
    let typed;
    addEventListener('keydown', () => (typed = { at: performance.now(), rows: rows() }), true);
    new MutationObserver(() => {
      if (!typed || typed.rows === rows()) return;
      const { at } = typed;
      typed = undefined;
      // The frame that is being prepared holds the change; a message sent from it arrives after it was drawn.
      requestAnimationFrame(() => {
        const { port1, port2 } = new MessageChannel();
        port1.onmessage = () => window.keystrokes.push(performance.now() - at);
        port2.postMessage(0);
      });
    }).observe(document.querySelector('pn-members-list'), { childList: true, characterData: true, subtree: true });
  });
}

/** Types the text anew several times and gives the usual time of its slowest letter. */
async function slowestLetter(page, text, runs) {
  await watchKeystrokes(page);
  const slowest = [];
  for (let run = 0; run < runs; run++) {
    await search(page).fill('');
    await page.waitForTimeout(PATIENCE);
    await page.evaluate(() => (window.keystrokes = []));
    await search(page).pressSequentially(text, { delay: 200 });
    await page.waitForTimeout(PATIENCE);
    slowest.push(Math.max(...(await page.evaluate(() => window.keystrokes))));
  }
  return median(slowest);
}

/** Turns pages and gives the longest time in which the table showed no rows, and the usual time to the next page. */
async function turnPages(page, turns) {
  await page.evaluate(() => {
    window.blank = 0;
    let emptySince = 0;
    const look = (now) => {
      const isEmpty = !document.querySelector('pn-members-list tbody tr');
      if (isEmpty) emptySince ||= now;
      else emptySince = 0;
      if (emptySince) window.blank = Math.max(window.blank, now - emptySince);
      requestAnimationFrame(look);
    };
    requestAnimationFrame(look);
  });
  const times = [];
  for (let turn = 2; turn < turns + 2; turn++) {
    const start = performance.now();
    await page.getByRole('button', { name: 'Next page' }).click();
    await page.getByText(`${(turn - 1) * 50 + 1} - ${turn * 50} of`).waitFor();
    times.push(performance.now() - start);
  }
  return { blank: await page.evaluate(() => window.blank), time: median(times) };
}

/** Selects everybody, unticks three and gives them a job; tells how many requests that took. */
async function updateAllButThree(page) {
  let requests = 0;
  page.on('request', (request) => {
    if (request.method() === 'POST' && request.postDataJSON()?.OperationType === BULK_UPDATE) requests++;
  });
  await page.getByRole('checkbox', { name: 'Select all' }).check();
  for (const at of [0, 1, 2]) await page.getByRole('checkbox', { name: 'Select row' }).nth(at).uncheck();
  await page.getByRole('button', { name: 'BULK ACTIONS' }).click();
  await page.getByRole('menuitem', { name: 'Bulk Update' }).click();
  const dialog = page.getByRole('dialog', { name: 'Bulk Update' });
  await dialog.getByRole('combobox').click();
  await page.getByRole('option', { name: 'Job' }).click();
  await dialog.getByRole('combobox', { name: 'Job Title' }).fill('Singer');
  await dialog.getByRole('button', { name: 'Update' }).click();
  await page.getByRole('button', { name: 'OK', exact: true }).click();
  await dialog.waitFor({ state: 'detached' });
  return requests;
}

/** A small church's list, which the page searches itself, and a large one's, which the service pages. */
export default async function ({ browser, startService }) {
  const small = await startService('dist', '--people', String(HELD));
  const held = await slowestLetter(await openPeople(browser, small), 'fish', 7);
  small.stop();
  const large = await startService('dist', '--people', String(MANY));
  const page = await openPeople(browser, large);
  const turned = await turnPages(page, 10);
  const searched = await slowestLetter(page, 'f', 3);
  await search(page).fill('');
  await page.getByText(`of ${MANY}`).waitFor();
  const requests = await updateAllButThree(page);
  large.stop();
  return [
    {
      what: `people list, ${HELD} people: slowest letter of a search until its rows are drawn`,
      value: held,
      unit: 'ms',
      bar: 100,
    },
    {
      what: `people list, ${MANY} people: a letter until the service's rows are drawn, a pause of 400 ms included`,
      value: searched,
      unit: 'ms',
    },
    { what: `people list, ${MANY} people: time to the next page`, value: turned.time, unit: 'ms' },
    { what: `people list, ${MANY} people: longest time without rows`, value: turned.blank, unit: 'ms', bar: 0 },
    { what: `people list, ${MANY} people: requests to update all but three`, value: requests, unit: '', bar: 1 },
  ];
}
