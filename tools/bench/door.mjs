// The list at the door of a large church, on a slow device.
import { median } from './measure.mjs';
import { openPeople } from './people-list.mjs';

const MANY = 5000;
const RUNS = 5;

/** From the event to the frame after the list has changed. */
function timeOf(page, text) {
  return page.evaluate(async (typed) => {
    const box = document.querySelector('pn-list-members input');
    const start = performance.now();
    if (typed) Object.assign(box, { value: typed }).dispatchEvent(new Event('input'));
    else document.querySelector('[role=menu] [role=menuitem]').click();
    await new Promise((drawn) => requestAnimationFrame(() => setTimeout(drawn)));
    return performance.now() - start;
  }, text);
}

export default async function ({ browser, startService }) {
  const service = await startService('dist', '--people', String(MANY), '--today', '2026-06-14');
  const page = await openPeople(browser, service);
  const listed = page.waitForResponse(/ListDashboardSchedules/);
  await page.goto(`${service.url}/Core/Dashboard`);
  const answer = await listed;
  const { EventId } = (await answer.json()).ResultData.find(({ Name }) => Name === 'Sunday Service');
  const stored = await page.request.get(
    `${service.url}/api/Meetings/Schedule/CreateScheduleBeforeQuickAttendanceOrBooking/${EventId}?eventInstanceDate=2026-06-14`,
    { headers: { Authorization: (await answer.request().allHeaders()).authorization } },
  );
  await page.goto(`${service.url}/Meetings/Schedule/QuickAttendance/${(await stored.json()).ResultData.scheduleId}`);
  await page.locator('.person').first().waitFor();
  await (await page.context().newCDPSession(page)).send('Emulation.setCPUThrottlingRate', { rate: 4 });
  const [letters, taps] = [[], []];
  for (const letter of 'mersa') letters.push(await timeOf(page, letter));
  for (let run = 0; run < RUNS; run++) {
    await page.locator('pn-check-in-out-btn button', { hasText: /\d/ }).first().click();
    await page.getByRole('menuitemcheckbox').first().click();
    taps.push(await timeOf(page));
    await page.getByRole('menu').waitFor({ state: 'detached' });
  }
  await page.close();
  service.stop();
  return [
    { what: `a letter in the door's search among ${MANY} people`, value: median(letters), unit: 'ms', bar: 100 },
    { what: `a tap on Check In among ${MANY} people`, value: median(taps), unit: 'ms', bar: 100 },
  ];
}
