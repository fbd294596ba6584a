// What it takes to open the editor of a person of whom the church keeps much, above what any dialog takes, and to tick a box in it.
import { median } from './measure.mjs';

const RUNS = 8;
const SLOWDOWN = 4;
const MS = 1000;
/** Milliseconds without a script: everything that a step set off has run. */
const QUIET = 300;
/** By then the editor has begun to draw what lies below the first screen. */
const REST = 2500;
const OWN_FIELDS = 60;
const FIELDS_IN_SECTION = 12;
const RELATIVES = 7;

/** Kinds of field in turn: a text, a long text, a number, a date, a list, ticks and a single choice. */
const KINDS = [1, 2, 3, 4, 5, 6, 7];
const WITH_OPTIONS = [5, 6, 7];

/**
 * Opens a person as a dialog. Gives the milliseconds that scripts ran until what is in sight was there,
 * and those that they ran afterwards, in idle moments, for the rest.
 */
export async function opening(page, session, address, seen, { rest = REST } = {}) {
  const scriptTime = async () => {
    const { metrics } = await session.send('Performance.getMetrics');
    return metrics.find(({ name }) => name === 'ScriptDuration').value * MS;
  };
  const settled = async () => {
    let last = await scriptTime();
    for (let growth = 1; growth > 0.5;) {
      await page.waitForTimeout(QUIET);
      const now = await scriptTime();
      growth = now - last;
      last = now;
    }
    return last;
  };
  const dialog = page.locator('modal-dialog');
  const before = await scriptTime();
  await page.evaluate((url) => window.openUrlInModal(url), address);
  await dialog.getByText(seen).first().waitFor();
  const inSight = await settled();
  await page.waitForTimeout(rest);
  const all = await settled();
  await dialog.getByRole('button', { name: 'Close' }).click();
  await dialog.waitFor({ state: 'detached' });
  await settled();
  return { first: inSight - before, rest: all - inSight };
}

/** The milliseconds in which the browser works out styles for a tick in the opened editor: only the box should need any. */
async function stylesForTick(page, session, address) {
  const styleTime = async () => {
    const { metrics } = await session.send('Performance.getMetrics');
    return metrics.find(({ name }) => name === 'RecalcStyleDuration').value * MS;
  };
  await page.evaluate((url) => window.openUrlInModal(url), address);
  const box = page.locator('modal-dialog').getByLabel('Do Not Text');
  await box.hover();
  await page.waitForTimeout(REST);
  const times = [];
  for (let run = 0; run < RUNS; run++) {
    const before = await styleTime();
    await page.mouse.down();
    await page.mouse.up();
    await page.waitForTimeout(QUIET);
    times.push((await styleTime()) - before);
  }
  return median(times);
}

/** Gives the church its fields and a family, and answers the id of one of that family. */
async function fill(call) {
  const { ResultData: kept } = await call('Core/ManageMemberFields/GetServiceMemberFieldsConfigurations');
  const sections = kept.MemberFieldSections.map((section) => ({
    ...section,
    DependencyFields: [],
    MemberFieldsConfigurations: section.MemberFieldsConfigurations.map((field) => field.FieldConfigurationDto),
  }));
  const present = kept.MemberFieldSections.flatMap((section) => section.MemberFieldsConfigurations).filter(
    (field) => field.IsCustomField,
  );
  const fields = Array.from({ length: OWN_FIELDS - present.length }, (_, index) => {
    const ControlType = KINDS[index % KINDS.length];
    const options = WITH_OPTIONS.includes(ControlType) ? ['One', 'Two', 'Three'] : [];
    const MemberFieldListValues = options.map((Value, DisplayOrder) => ({ Key: 0, Value, DisplayOrder }));
    return {
      ChurchServiceMemberFieldId: 0,
      Alias: `Field ${index}`,
      ControlType,
      ColumnKey: 0,
      Order: index,
      IsShown: true,
      ExtraOptions: null,
      MemberFieldListValues,
    };
  });
  for (let from = 0; from < fields.length; from += FIELDS_IN_SECTION) {
    const MemberFieldsConfigurations = fields.slice(from, from + FIELDS_IN_SECTION);
    sections.push({ Id: 0, Title: `Section ${from}`, Order: from, Column: 1, MemberFieldsConfigurations, DependencyFields: [] });
  }
  await call('Core/ManageMemberFields/UpdateMemberFieldsConfigurations', sections);

  const person = (FirstName) => ({ Name: { FirstName, SecondName: 'Measure', ThirdName: '', FourthName: '' } });
  const relatives = Array.from({ length: RELATIVES }, (_, index) => ({ FamilyRole: 4, MemberData: person(`Child ${index}`) }));
  const family = [{ FamilyRole: 2, IsCurrentMember: true, MemberId: 0 }, ...relatives];
  const { ResultData: added } = await call('Core/Member/Create', { ...person('Parent'), FamilyMembers: family });
  return added.Key;
}

export default async function ({ browser, startService }) {
  const service = await startService('dist');
  const page = await browser.newPage({ viewport: { width: 1400, height: 900 }, serviceWorkers: 'block' });
  // The guided tour and the question how the program is liked would cover the page.
  await page.addInitScript(() => ['dismissTourGuide', 'appRatingReview'].forEach((key) => localStorage.setItem(key, 'true')));
  await page.addInitScript(() => localStorage.setItem('fcmStatus', 'false'));
  await page.goto(`${service.url}/Account/Login`);
  await page.getByLabel('Username').fill('admin@demo.church');
  await page.getByRole('textbox', { name: 'Password' }).fill('Welcome-2026');
  const signedIn = page.waitForRequest((request) => !!request.headers().authorization);
  await page.getByRole('button', { name: 'Log In' }).click();
  const { authorization } = (await signedIn).headers();
  const id = await fill(async (method, body) => {
    const headers = { 'Content-Type': 'application/json', Authorization: authorization };
    const answer = await fetch(`${service.url}/api/${method}`, {
      method: body ? 'POST' : 'GET',
      headers,
      body: body && JSON.stringify(body),
    });
    return answer.json();
  });

  const session = await page.context().newCDPSession(page);
  // The thread's own time: what else the machine does meanwhile doesn't count.
  await session.send('Performance.enable', { timeDomain: 'threadTicks' });
  await page.reload({ waitUntil: 'networkidle' });
  await session.send('Emulation.setCPUThrottlingRate', { rate: SLOWDOWN });
  const runs = [];
  for (let run = 0; run < RUNS; run++) {
    const empty = await opening(page, session, '/Core/Member/Edit/1', 'Apologies');
    runs.push({ empty, editor: await opening(page, session, `/Core/Member/Edit/${id}`, 'Mobile Phone') });
  }
  const styles = await stylesForTick(page, session, `/Core/Member/Edit/${id}`);
  await page.close();
  service.stop();
  const [cold, ...warm] = runs;
  const empty = median(warm.map((run) => run.empty.first));
  const person = `editor of a person with ${OWN_FIELDS} own fields and a family of ${RELATIVES + 1}`;
  return [
    { what: 'script time to open an empty dialog', value: empty, unit: 'ms' },
    {
      what: `more than that for the ${person}`,
      value: median(warm.map((run) => run.editor.first)) - empty,
      unit: 'ms',
      bar: 200,
    },
    { what: 'the same when it is opened for the first time', value: cold.editor.first - cold.empty.first, unit: 'ms' },
    { what: 'afterwards, in idle moments, for what lies below', value: median(warm.map((run) => run.editor.rest)), unit: 'ms' },
    { what: 'styles worked out for a tick in it', value: styles, unit: 'ms', bar: 60 },
  ];
}
