// A secretary keeps the program open all day: what a page or a dialog held must go with it.
import { watchRequests } from '../page-requests.mjs';
import { signedInAsker } from './measure.mjs';
import { openPeople } from './people-list.mjs';

const ROUNDS = 20;
const MB = 1_000_000;
/** In milliseconds, for a page to come to rest. */
const LIMIT = 60_000;

const urlsOf = (items = []) =>
  items.flatMap(({ Url, Children }) => [Url, ...urlsOf(Children)]).filter((url) => url?.startsWith('/'));

async function everyAddress(service) {
  const ask = await signedInAsker(service);
  const { Menu } = await ask('Account/GetCurrentUserSettings');
  const linked = await Promise.all([ask('Core/Report/GetReportsLinks'), ask('Account/GetToolsLinks')]);
  return [...new Set(urlsOf([...Menu.MenuItems, ...Menu.NotVisibleItems, ...linked.flat()]))];
}

/** Gives the function that waits until nothing is on its way. */
function settling(page) {
  const requests = watchRequests(page);
  return async () => {
    const until = performance.now() + LIMIT;
    for (let seen = -1; seen !== requests.made || requests.running.size;) {
      if (performance.now() > until) throw new Error(`${page.url()} doesn't come to rest.`);
      seen = requests.made;
      await page.evaluate(() => new Promise((drawn) => requestAnimationFrame(() => requestAnimationFrame(drawn))));
    }
  };
}

// These three run in the page: an element that the driver has touched may stay in the heap for its sake.
const go = async (address) => void (await window.navigateByUrl(address));
const hasDialog = () => !!document.querySelector('mat-dialog-container');
function pressAdd() {
  const buttons = [...document.querySelectorAll('main button')];
  const add = buttons.find((one) => one.offsetParent && !one.ariaHasPopup && /^(Add|New|Create)\b/i.test(one.innerText.trim()));
  add?.click();
  return !!add;
}

/** Opens every page and the dialog of its "Add" button; gives the number of dialogs. */
async function round(page, addresses, settled) {
  let dialogs = 0;
  for (const address of addresses) {
    await page.evaluate(go, address);
    await settled();
    if (!(await page.evaluate(pressAdd))) continue;
    await settled();
    if (!(await page.evaluate(hasDialog))) continue;
    dialogs++;
    await page.evaluate(() =>
      [...document.querySelectorAll('mat-dialog-container [aria-label=Close]')].findLast((one) => one.offsetParent).click(),
    );
    await page.waitForFunction(() => !document.querySelector('mat-dialog-container'));
    await settled();
  }
  return dialogs;
}

/**
 * What the program holds, in MB. The browser makes more and more functions fast while they are used, and their machine code
 * counts as heap, too: several MB that no page has left behind.
 */
async function heldBy(session) {
  const chunks = [];
  const take = ({ chunk }) => chunks.push(chunk);
  session.on('HeapProfiler.addHeapSnapshotChunk', take);
  await session.send('HeapProfiler.takeHeapSnapshot');
  session.off('HeapProfiler.addHeapSnapshotChunk', take);
  const { snapshot, nodes } = JSON.parse(chunks.join(''));
  const { node_fields: fields, node_types: types } = snapshot.meta;
  const [type, size] = ['type', 'self_size'].map((field) => fields.indexOf(field));
  let held = 0;
  for (let node = 0; node < nodes.length; node += fields.length) {
    if (types[type][nodes[node + type]] !== 'code') held += nodes[node + size];
  }
  return held / MB;
}

export default async function ({ browser, startService }) {
  const service = await startService('dist');
  const addresses = await everyAddress(service);
  const page = await openPeople(browser, service);
  await page.route(
    (url) => !url.href.startsWith(service.url),
    (route) => route.fulfill({ body: '' }),
  );
  const settled = settling(page);
  const session = await page.context().newCDPSession(page);
  const heaps = [];
  const held = [];
  let dialogs;
  for (let done = 0; done < ROUNDS; done++) {
    dialogs = await round(page, addresses, settled);
    await page.evaluate(go, addresses[0]);
    await settled();
    await session.send('HeapProfiler.collectGarbage');
    heaps.push((await session.send('Runtime.getHeapUsage')).usedSize / MB);
    if (done === 0 || done === ROUNDS - 1) held.push(await heldBy(session));
  }
  await page.close();
  service.stop();
  return [
    { what: `heap after ${addresses.length} pages and ${dialogs} dialogs`, value: heaps[0], unit: 'MB' },
    { what: `its growth until round ${ROUNDS}`, value: heaps.at(-1) - heaps[0], unit: 'MB', bar: 10 },
    { what: 'what of it the program holds', value: held[1] - held[0], unit: 'MB' },
  ];
}
