// What a public form costs a visitor, how a long one follows the keys, and how staff read very many answers.
import { firstScreen, median } from './measure.mjs';
import { openPeople } from './people-list.mjs';

const KB = 1000;
const FIELDS = 100;
const CONDITIONS = 30;
const ANSWERS = 20_000;
const AT_ONCE = 20;
const RUNS = 3;
/** Kinds of field in turn: a text, a long text, a number, a date, a list, ticks and a single choice. */
const KINDS = [1, 2, 3, 4, 5, 6, 7];

/** Opens the list of forms, and gives a function that posts to the forms' methods as the same user. */
async function openForms(browser, service) {
  const page = await openPeople(browser, service);
  const listed = page.waitForRequest(/ListForms/);
  await page.getByRole('link', { name: 'Forms', exact: true }).click();
  const headers = { authorization: (await listed).headers().authorization, 'content-type': 'application/json' };
  const post = async (method, data) => {
    const response = await fetch(`${service.url}/api/Core/Form/${method}`, {
      method: 'POST',
      headers,
      body: JSON.stringify(data),
    });
    const { Type, Message, ResultData } = await response.json();
    if (Type === 'error') throw new Error(`${method}: ${Message}`);
    return ResultData;
  };
  return { page, post };
}

/** Every third field waits for an answer to the text field before it. */
function longForm() {
  const FormFieldOptions = ['One', 'Two', 'Three'].map((Value, DisplayOrder) => ({ Value, DisplayOrder }));
  const FormFields = Array.from({ length: FIELDS }, (_, at) => ({
    Guid: `field-${at}`,
    Alias: `Field ${at}`,
    ControlType: KINDS[at % KINDS.length],
    DisplayOrder: at,
    FormFieldOptions,
  }));
  const DependencyFields = Array.from({ length: CONDITIONS }, (_, turn) => turn * 3 + 2).map((at) => ({
    FieldId: `field-${at}`,
    DependOnFieldId: `field-${at - (at % KINDS.length || KINDS.length)}`,
    DependOnOptionId: '0',
  }));
  return { Name: 'Long', IsShared: true, FormFields, DependencyFields };
}

/** The time from each key to the frame that shows it. The first key also brings the fields that waited for it. */
async function keystrokes(browser, address) {
  const page = await browser.newPage({ viewport: { width: 390, height: 800 }, serviceWorkers: 'block' });
  await page.goto(address);
  const box = page.getByLabel('Field 0', { exact: true });
  await box.click();
  await page.evaluate(() => {
    window.keystrokes = [];
    // The program's own frames and listeners would have the whole page checked once more.
    window.Zone.root.run(() =>
      addEventListener('keydown', ({ timeStamp }) =>
        requestAnimationFrame(() => setTimeout(() => window.keystrokes.push(performance.now() - timeStamp))),
      ),
    );
  });
  await (await page.context().newCDPSession(page)).send('Emulation.setCPUThrottlingRate', { rate: 4 });
  await box.pressSequentially('the quick brown fox jumps', { delay: 250 });
  const times = await page.evaluate(() => window.keystrokes);
  await page.close();
  return times;
}

/** Visitors' answers to the visitor card's name, choice, number and wish. */
async function addAnswers({ url }, FormId) {
  const entry = (at) => ({
    FormId,
    FormUserFieldText: [
      { FormFieldId: 2, Value: JSON.stringify({ firstName: 'Guest', lastName: `Number ${at}` }) },
      { FormFieldId: 7, Value: `Wish ${at}` },
    ],
    FormUserFieldList: [{ FormFieldId: 4, Value: [(at % 3) + 1] }],
    FormUserFieldNumbers: [{ FormFieldId: 6, Value: at % 5 }],
  });
  const request = { method: 'POST', headers: { 'content-type': 'application/json' } };
  const send = async (body) => (await fetch(`${url}/api/Core/Form/SaveUserEntry`, { ...request, body })).json();
  for (let first = 0; first < ANSWERS; first += AT_ONCE) {
    await Promise.all(Array.from({ length: AT_ONCE }, (_, at) => send(JSON.stringify(entry(first + at)))));
  }
}

/** Runs in the page: clicks and waits for the frame in which what the selector names is there or reads otherwise. */
function timeToChange(button, selector) {
  const read = () => document.querySelector(selector)?.textContent;
  const [before, start] = [read(), performance.now()];
  button.click();
  return new Promise((resolve) =>
    window.Zone.root.run(function look() {
      if (read() !== undefined && read() !== before) setTimeout(() => resolve(performance.now() - start));
      else requestAnimationFrame(look);
    }),
  );
}

async function readAnswers(page) {
  const button = (name) => page.getByRole('button', { name, exact: true });
  await button('Visitor Card').click();
  await page.getByText('Guest Number').first().waitFor();
  const [pages, statistics] = [[], []];
  for (let run = 0; run < RUNS; run++) {
    pages.push(await button('Next page').evaluate(timeToChange, 'pn-table tbody pn-member-info'));
    statistics.push(
      await button('Statistics').evaluate(timeToChange, 'pn-field-statistics pn-chart :is(canvas, [_echarts_instance_])'),
    );
    await page.keyboard.press('Escape');
    await page.getByRole('dialog').waitFor({ state: 'detached' });
  }
  await page.close();
  return { page: median(pages), statistics: median(statistics) };
}

export default async function ({ browser, startService }) {
  const service = await startService('dist');
  const { page, post } = await openForms(browser, service);
  await page.close();
  const { Data } = await post('ListForms', {});
  const [card, camp] = ['Visitor Card', 'Camp Registration'].map((name) => Data.find(({ Name }) => Name === name));
  const addressOf = (scrambledId) => `${service.url}/forms/${scrambledId}`;
  const weigh = async (form, last) => (await firstScreen(browser, addressOf(form.FromIdEncrypted), last)).codeBytes / KB;
  const plain = await weigh(card, 'custom-field input');
  const rich = await weigh(camp, 'form:has(pn-uploader) canvas');
  const keys = await keystrokes(browser, addressOf((await post('SaveForm', longForm())).Value));
  await addAnswers(service, card.Id);
  const read = await readAnswers((await openForms(browser, service)).page);
  await service.stop();
  return [
    { what: 'public form: scripts and styles, compressed', value: plain, unit: 'kB', bar: 450 },
    { what: 'the same with a file and a signature', value: rich, unit: 'kB', bar: 450 },
    { what: `form of ${FIELDS} fields, four times slower: a key until it shows`, value: median(keys), unit: 'ms', bar: 50 },
    { what: 'the slowest of those keys', value: Math.max(...keys), unit: 'ms' },
    { what: `${ANSWERS} answers: the next page of the list`, value: read.page, unit: 'ms', bar: 300 },
    { what: `${ANSWERS} answers: the statistics, with their chart`, value: read.statistics, unit: 'ms', bar: 1000 },
  ];
}
