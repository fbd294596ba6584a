import { median } from './measure.mjs';
import { openPeople } from './people-list.mjs';

const PEOPLE = 20_000;
const RUNS = 3;

const REPORTS = [
  'Birthdays',
  'Wedding Anniversaries',
  'Families',
  'Households',
  'People Count',
  'Geographical Distribution',
  'Archived People',
  'Deleted People Log',
  'Text History',
  'Email History',
  'People Log',
  'Events Registration Log',
  'User Access Log',
];

/** Runs in the page: clicks the link and waits for the frame that shows the report's first rows. */
function timeToRows(link) {
  const start = performance.now();
  link.click();
  return new Promise((resolve) => {
    const look = () => {
      if (document.querySelector('pn-table tbody tr')?.getClientRects().length)
        setTimeout(() => resolve(performance.now() - start));
      else requestAnimationFrame(look);
    };
    look();
  });
}

/** How soon each report of a large church is drawn after the click in the index. */
export default async function ({ browser, startService }) {
  const service = await startService('dist', '--people', String(PEOPLE));
  const page = await openPeople(browser, service);
  const results = [];
  for (const name of REPORTS) {
    const times = [];
    for (let run = 0; run < RUNS; run++) {
      await page.getByRole('link', { name: 'Reports', exact: true }).click();
      times.push(await page.locator('pn-list-items').getByRole('link', { name, exact: true }).evaluate(timeToRows));
    }
    results.push({ what: `${PEOPLE} people: ${name}`, value: median(times), unit: 'ms', bar: 1000 });
  }
  await page.close();
  await service.stop();
  return results;
}
