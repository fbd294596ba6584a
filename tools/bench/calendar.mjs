// What a visitor loads for the public calendar, and how fast the next month is drawn in a church with many repeating events.
import { firstScreen, median } from './measure.mjs';

const EVENTS = 200;
const RUNS = 7;
const KB = 1000;
const DAYS = ['Sunday', 'Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday'];

/** Adds the public weekly events and answers the church service's id. */
async function fill(browser, url) {
  const page = await browser.newPage({ serviceWorkers: 'block' });
  await page.goto(`${url}/Account/Login`);
  await page.getByLabel('Username').fill('admin@demo.church');
  await page.getByRole('textbox', { name: 'Password' }).fill('Welcome-2026');
  // The wait is set up before the click, as the first request with a token may leave right after
  // it. Its authorization header then serves the calls below.
  const signedIn = page.waitForRequest((request) => !!request.headers().authorization);
  await page.getByRole('button', { name: 'Log In' }).click();
  const headers = { authorization: (await signedIn).headers().authorization };
  await page.waitForURL(/\/\d+\/Core/);
  for (let index = 0; index < EVENTS; index++) {
    const StartDate = '2020-01-05T18:00';
    // The events take the weekdays in turn: index 0 meets on Sunday, index 8 on Monday. With 200
    // events, 28 or 29 fall on each day.
    const WeeklyRecurrentEvent = { StartDateTime: StartDate, WeeksInterval: 1, SelectedDays: [DAYS[index % DAYS.length]] };
    const repeat = { IsRecurrence: true, FrequencyType: 2, WeeklyRecurrentEvent };
    const data = { Name: `Meeting ${index}`, CalendarId: 3, Privacy: 2, StartDate, EndTime: '2020-01-05T19:00', ...repeat };
    const answer = await (await page.request.post(`${url}/api/Meetings/Event/Create`, { headers, data })).json();
    // Success is read from the answer's body. One refused event ends the measure, so that no
    // calendar with fewer events is timed.
    if (answer.Type !== 'success') throw new Error(answer.Message);
  }
  // A path such as /12/Core splits into an empty string, 12 and Core, so the id is at index 1. The
  // wait for that address above makes this hold.
  const churchId = new URL(page.url()).pathname.split('/')[1];
  await page.close();
  return churchId;
}

/** Runs in the page: from the press on "Next" to the frame after the month's last row has entries. */
async function nextMonth() {
  const frame = () => new Promise(requestAnimationFrame);
  const lastDay = () => [...document.querySelectorAll('[data-date]')].at(-1);
  const before = lastDay().dataset.date;
  const start = performance.now();
  document.querySelector('[aria-label=Next]').click();
  // Both conditions are needed, as the dates can change before the entries are drawn. The elements
  // are looked up anew in each frame, since the old ones may have been replaced.
  while (lastDay().dataset.date === before || !lastDay().parentElement.querySelector('.calendar-entry')) await frame();
  await frame();
  return performance.now() - start;
}

export default async function ({ browser, startService }) {
  const service = await startService('dist');
  const address = `${service.url}/Calendar/${await fill(browser, service.url)}?defaultView=month`;
  const { codeBytes } = await firstScreen(browser, address, '.calendar-entry');
  const page = await browser.newPage({ viewport: { width: 1400, height: 900 }, serviceWorkers: 'block' });
  await page.goto(address);
  await page.locator('.calendar-entry:visible').first().waitFor();
  const runs = [];
  // Each run presses Next once more, so the runs time seven successive months.
  for (let run = 0; run < RUNS; run++) runs.push(await page.evaluate(nextMonth));
  await page.close();
  service.stop();
  return [
    { what: 'public calendar: scripts and styles, compressed', value: codeBytes / KB, unit: 'kB', bar: 450 },
    { what: `the next month with ${EVENTS} weekly events`, value: median(runs), unit: 'ms', bar: 300 },
  ];
}
