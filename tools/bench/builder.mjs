// How smoothly a control is dragged among many others in the builder.
import { median } from './measure.mjs';

const CONTROLS = 100;
const FRAMES = 240;
/** Kinds of field in turn: a text, a long text, a number, a date, a list, ticks and a single choice. */
const KINDS = [1, 2, 3, 4, 5, 6, 7];

function section() {
  const MemberFieldListValues = ['One', 'Two', 'Three'].map((Value, DisplayOrder) => ({ Key: 0, Value, DisplayOrder }));
  const MemberFieldsConfigurations = Array.from({ length: CONTROLS }, (_, Order) => ({
    Alias: `Field ${Order}`,
    ControlType: KINDS[Order % KINDS.length],
    Order,
    IsShown: true,
    MemberFieldListValues,
  }));
  return { Id: 0, Title: 'Many', Order: -1, Column: 1, MemberFieldsConfigurations };
}

/** Runs in the page: moves the pointer up and down once in each frame, and gives the time between the frames. */
async function sweep({ x, y, frames }) {
  const times = [];
  for (let frame = 0; frame <= frames; frame++) {
    times.push(await new Promise(requestAnimationFrame));
    const clientY = y + 250 * Math.sin(frame / 12);
    document.dispatchEvent(new MouseEvent('mousemove', { clientX: x, clientY, buttons: 1, bubbles: true }));
  }
  return times.slice(1).map((time, index) => time - times[index]);
}

export default async function ({ browser, startService }) {
  const service = await startService('dist');
  const page = await browser.newPage({ baseURL: service.url, viewport: { width: 1400, height: 900 }, serviceWorkers: 'block' });
  // The guided tour and the questions about a rating and about push messages would cover the page.
  await page.addInitScript(() =>
    Object.assign(localStorage, { dismissTourGuide: true, appRatingReview: true, fcmStatus: false }),
  );
  await page.goto('/Account/Login');
  await page.getByLabel('Username').fill('admin@demo.church');
  await page.getByRole('textbox', { name: 'Password' }).fill('Welcome-2026');
  const signedIn = page.waitForRequest((request) => !!request.headers().authorization);
  await page.getByRole('button', { name: 'Log In' }).click();
  const headers = { authorization: (await signedIn).headers().authorization };
  await page.request.post('/api/Core/ManageMemberFields/UpdateMemberFieldsConfigurations', { headers, data: [section()] });
  await page.waitForURL(/Core/);
  await page.goto(page.url().replace(/Core.*/, 'Core/ManageMemberFields'));

  const handle = page.getByRole('group', { name: `Field ${CONTROLS / 2}`, exact: true }).locator('.kind');
  await handle.evaluate((element) => element.scrollIntoView({ block: 'center' }));
  await handle.hover();
  const box = await handle.boundingBox();
  const [x, y] = [box.x + box.width / 2, box.y + box.height];
  await page.mouse.down();
  await page.mouse.move(x, y, { steps: 3 });
  await page.locator('.cdk-drag-preview').waitFor();
  const frames = await page.evaluate(sweep, { x, y, frames: FRAMES });
  await page.close();
  service.stop();
  return [
    { what: `builder: median frame while dragging among ${CONTROLS} controls`, value: median(frames), unit: 'ms', bar: 17 },
    { what: 'the slowest of those frames', value: Math.max(...frames), unit: 'ms' },
  ];
}
