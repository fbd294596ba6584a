import { median, untilNothingLoads } from './measure.mjs';

/** Not everybody in the demo church has a mobile number. */
const PEOPLE = 30_000;
const SLOWDOWN = 4;

/** The text dialog for a whole large church: how soon it is ready, and how soon a typed letter shows. */
export default async function ({ browser, startService }) {
  const service = await startService('dist', '--people', String(PEOPLE));
  const page = await browser.newPage({ viewport: { width: 1400, height: 900 }, serviceWorkers: 'block' });
  await page.addInitScript(() =>
    Object.assign(localStorage, { dismissTourGuide: true, appRatingReview: true, fcmStatus: false }),
  );
  await page.goto(`${service.url}/Core/Member/Index`);
  await page.getByLabel('Username').fill('admin@demo.church');
  await page.getByRole('textbox', { name: 'Password' }).fill('Welcome-2026');
  await page.getByRole('button', { name: 'Log In' }).click();
  await page.getByRole('row').nth(20).waitFor();
  await page.getByRole('checkbox', { name: 'Select all' }).check();
  await page.getByRole('button', { name: 'Bulk Actions' }).click();
  const entry = page.getByRole('menuitem', { name: 'Text People' });
  await entry.hover();
  await untilNothingLoads(page);
  const start = performance.now();
  await entry.click();
  const [count] = /\d[\d,]*/.exec(await page.getByText('Text will be sent to').textContent());
  const ready = performance.now() - start;

  await (await page.context().newCDPSession(page)).send('Emulation.setCPUThrottlingRate', { rate: SLOWDOWN });
  await page.evaluate(() => {
    window.letters = [];
    // A task that is set from a frame runs after that frame was drawn.
    const note = ({ timeStamp }) =>
      requestAnimationFrame(() => setTimeout(() => window.letters.push(performance.now() - timeStamp)));
    addEventListener('keydown', note, true);
  });
  await page.getByRole('textbox', { name: 'Message' }).pressSequentially('The service begins at ten', { delay: 150 });
  const letter = median(await page.evaluate(() => window.letters));
  await page.close();
  await service.stop();
  return [
    { what: `text dialog, ${count} recipients: until it is ready`, value: ready, unit: 'ms', bar: 1000 },
    { what: `text dialog, ${count} recipients: a typed letter at ${SLOWDOWN}-fold slowdown`, value: letter, unit: 'ms', bar: 50 },
  ];
}
