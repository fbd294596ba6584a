import { signedInAsker } from './measure.mjs';
import { openPeople } from './people-list.mjs';

const PEOPLE = 20_000;
const FOLLOW_UPS = 2000;
/** A page that has answered at once for so long has drawn what it had to. */
const REST = 2000;

/** Runs in the page: notes the longest time in which it answered nobody. */
function watchStandstills() {
  let last = performance.now();
  window.longest = 0;
  const look = () => {
    const now = performance.now();
    window.longest = Math.max(window.longest, now - last);
    last = now;
    setTimeout(look);
  };
  look();
}

/** How long the page stands still from this step on, until it rests. */
async function standstill(page, step) {
  await page.evaluate(watchStandstills);
  await step();
  await page.waitForTimeout(REST);
  return page.evaluate(() => window.longest);
}

async function lookAfterMany(ask) {
  const { Model } = await ask('Core/FollowUp/NewFollowUp');
  const everybody = await ask('Core/Member/ListMembers', { OperationType: 6, SelectAll: true });
  const SelectedMemberIds = everybody.slice(0, FOLLOW_UPS).map(({ Key }) => Number(Key));
  await ask('Core/FollowUp/Create', { ...Model, SelectedMemberIds });
}

/** Chooses everybody in the list and opens something for them. */
async function forEverybody(page, item) {
  await page.getByRole('checkbox', { name: 'Select all' }).check();
  await page.getByRole('button', { name: 'BULK ACTIONS' }).click();
  await page.getByRole('menuitem', { name: item }).click();
  return page.getByRole('dialog');
}

/** The places of a large church in which everybody could be drawn at once. */
export default async function ({ browser, startService }) {
  const service = await startService('dist', '--people', String(PEOPLE));
  await lookAfterMany(await signedInAsker(service));
  const page = await openPeople(browser, service);
  const addressOf = (name) => page.url().replace(/Core\/.*/, `Core/${name}`);
  const people = page.url();

  const map = await standstill(page, async () => {
    const dialog = await forEverybody(page, 'Map People');
    await dialog.getByRole('listitem').nth(20).waitFor();
  });

  await page.goto(people);
  const dialog = await forEverybody(page, 'Export');
  await dialog.getByRole('combobox').click();
  await page.getByRole('option', { name: 'Name Tags' }).click();
  await page.context().addInitScript(() => (window.print = () => undefined));
  const nameTags = await standstill(page, async () => {
    await dialog.getByRole('button', { name: 'Download' }).click();
    await dialog.waitFor({ state: 'detached' });
  });

  await page.goto(addressOf('Calendar'));
  await page.locator('.calendar-entry').first().waitFor();
  const birthdays = await standstill(page, async () => {
    const read = page.waitForResponse(/Calendar\/.*end=/);
    await page.getByRole('button', { name: 'Agenda (Year)' }).click();
    await read;
  });

  await page.addInitScript(watchStandstills);
  await page.goto(addressOf('Dashboard'));
  await page.locator('pn-followUp-card pn-card-layout').first().waitFor();
  await page.waitForTimeout(REST);
  const startPage = await page.evaluate(() => window.longest);
  await page.close();
  await service.stop();
  return [
    { what: `longest standstill of the start page with ${FOLLOW_UPS} follow-ups`, value: startPage, unit: 'ms', bar: 1000 },
    { what: `… of the year's agenda with ${PEOPLE} birthdays`, value: birthdays, unit: 'ms', bar: 1000 },
    { what: `… of the map of ${PEOPLE} people`, value: map, unit: 'ms', bar: 1000 },
    { what: `… of ${PEOPLE} name tags on their way to paper`, value: nameTags, unit: 'ms', bar: 3000 },
  ];
}
