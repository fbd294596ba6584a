// The list at the door of a large church on a slow device, and the report of its year.
import { median, untilNothingLoads } from './measure.mjs';
import { openPeople } from './people-list.mjs';

const MANY = 5000;
const REPORTED = 1000;
const RUNS = 9;
/** Between two letters of a quick typist. */
const PAUSE = 200;
const SUNDAY = '2026-06-14';

/** Signs in and gives the addresses of the Sunday service's door and of its report. */
async function sundayService(browser, service) {
  const page = await openPeople(browser, service);
  const listed = page.waitForResponse(/ListDashboardSchedules/);
  await page.goto(`${service.url}/Core/Dashboard`);
  const answer = await listed;
  const { EventId } = (await answer.json()).ResultData.find(({ Name }) => Name === 'Sunday Service');
  const stored = await page.request.get(
    `${service.url}/api/Meetings/Schedule/CreateScheduleBeforeQuickAttendanceOrBooking/${EventId}?eventInstanceDate=${SUNDAY}`,
    { headers: { Authorization: (await answer.request().allHeaders()).authorization } },
  );
  const door = `${service.url}/Meetings/Schedule/QuickAttendance/${(await stored.json()).ResultData.scheduleId}`;
  return { page, door, report: `${service.url}/Meetings/Report/Recurring/${EventId}` };
}

/** A church's photos are JPEG files. The demo's are drawings, and the browser lays out each of those as a document. */
async function showPhotographs(page) {
  const body = await page.screenshot({ type: 'jpeg', clip: { x: 0, y: 0, width: 300, height: 300 } });
  await page.route('**/api/files/*.svg*', (route) => route.fulfill({ contentType: 'image/jpeg', body }));
}

async function openDoor(page, door) {
  const listening = page.waitForResponse(/Realtime\/Children/);
  await page.goto(door);
  await Promise.all([listening, page.locator('pn-list-members .person').first().waitFor()]);
}

/** From a letter, or without one from a tap, to the frame in which the rows are others. */
function timeOf(page, text) {
  return page.evaluate(async (typed) => {
    const frame = () => new Promise(requestAnimationFrame);
    const rows = () => document.querySelector('cdk-virtual-scroll-viewport').textContent;
    const [before, start] = [rows(), performance.now()];
    if (typed) Object.assign(document.querySelector('pn-list-members input'), { value: typed }).dispatchEvent(new Event('input'));
    else document.querySelector('[role=menu] [role=menuitem]').click();
    do await frame();
    while (rows() === before && performance.now() - start < 30_000);
    // The frame that is being prepared holds the change; a message sent from it arrives after it was drawn.
    const { port1, port2 } = new MessageChannel();
    await new Promise((drawn) => ((port1.onmessage = drawn), port2.postMessage(0)));
    return performance.now() - start;
  }, text);
}

/** A brisk scroll of two lines a frame; counts the frames in which the rows don't fill the list. */
function blankFrames(page) {
  return page.evaluate(async () => {
    const list = document.querySelector('cdk-virtual-scroll-viewport');
    let blank = 0;
    for (let frame = 0; frame < 100; frame++) {
      list.scrollTop += 160;
      await new Promise((drawn) => requestAnimationFrame(() => setTimeout(drawn)));
      const [rows, view] = [list.firstElementChild, list].map((one) => one.getBoundingClientRect());
      if (rows.top > view.top || rows.bottom < view.bottom) blank++;
    }
    list.scrollTop = 0;
    return blank;
  });
}

async function measureDoor(browser, service) {
  const { page, door } = await sundayService(browser, service);
  const other = await openPeople(browser, service);
  // On another day the list would ask first.
  await Promise.all([page, other].map((one) => one.clock.setFixedTime(`${SUNDAY}T12:00`)));
  await Promise.all([page, other].map(showPhotographs));
  await openDoor(page, door);
  await openDoor(other, door);
  await Promise.all([page, other].map(untilNothingLoads));
  for (const one of [page, other])
    await (await one.context().newCDPSession(one)).send('Emulation.setCPUThrottlingRate', { rate: 4 });
  const blank = await blankFrames(page);
  const [letters, taps, arrivals] = [[], [], []];
  for (const letter of 'mersalnio') {
    await page.waitForTimeout(PAUSE);
    letters.push(await timeOf(page, letter));
  }
  for (let run = 1; run <= RUNS; run++) {
    await page.locator('pn-check-in-out-btn [aria-haspopup]').first().click();
    await page.getByRole('menuitemcheckbox').first().click();
    await page.locator('[role=menu] [role=menuitem]:enabled').waitFor();
    const seen = other.waitForFunction(
      (count) => document.querySelector('[role=tab]:last-child').textContent.includes(`(${count})`),
      run,
    );
    const start = performance.now();
    taps.push(await timeOf(page));
    await seen;
    arrivals.push(performance.now() - start);
    await page.getByRole('menu').waitFor({ state: 'detached' });
  }
  await Promise.all([page.close(), other.close()]);
  return [
    { what: `a letter in the door's search among ${MANY} people`, value: median(letters), unit: 'ms', bar: 100 },
    { what: `a tap on Check In among ${MANY} people`, value: median(taps), unit: 'ms', bar: 100 },
    { what: 'frames with blank rows while the list at the door scrolls', value: blank, unit: 'of 100', bar: 0 },
    { what: 'a check-in shows on the second device', value: median(arrivals), unit: 'ms', bar: 1000 },
  ];
}

async function measureReport(browser, service) {
  const { page, report } = await sundayService(browser, service);
  await page.goto(report);
  await page.locator('#attendanceRateColumnChart svg path').first().waitFor({ state: 'attached' });
  await page.getByLabel('Start Date').first().fill('06/14/2025');
  await page.keyboard.press('Tab');
  const value = await page.evaluate(async () => {
    const times = () => document.querySelectorAll('#attendanceRateColumnChart svg path').length;
    const start = performance.now();
    document.querySelector('[apply-action-btn]').click();
    do await new Promise(requestAnimationFrame);
    while ((document.querySelectorAll('#recurringGrid th').length < 52 || times() < 104) && performance.now() - start < 30_000);
    await new Promise((drawn) => setTimeout(drawn));
    return performance.now() - start;
  });
  await page.close();
  return [{ what: `the recurring report of 52 occurrences and ${REPORTED} people`, value, unit: 'ms', bar: 2000 }];
}

export default async function ({ browser, startService }) {
  const figures = [];
  for (const [people, measure] of [
    [MANY, measureDoor],
    [REPORTED, measureReport],
  ]) {
    const service = await startService('dist', '--people', String(people), '--today', SUNDAY);
    figures.push(...(await measure(browser, service).finally(() => service.stop())));
  }
  return figures;
}
