// How quickly a box of the permission matrix shows its tick on a slow device.
import { median } from './measure.mjs';

/** Runs in the page: the time from a click to the end of the frame that shows it. */
async function tick(box) {
  const start = performance.now();
  box.click();
  await new Promise((drawn) => requestAnimationFrame(() => setTimeout(drawn)));
  return performance.now() - start;
}

export default async function ({ browser, startService }) {
  const service = await startService('dist');
  const page = await browser.newPage({ baseURL: service.url, viewport: { width: 1400, height: 900 }, serviceWorkers: 'block' });
  await page.addInitScript(() =>
    Object.assign(localStorage, { dismissTourGuide: true, appRatingReview: true, fcmStatus: false }),
  );
  await page.goto('/Account/Login');
  await page.getByLabel('Username').fill('admin@demo.church');
  await page.getByRole('textbox', { name: 'Password' }).fill('Welcome-2026');
  await page.getByRole('button', { name: 'Log In' }).click();
  await page.waitForURL(/Core/);
  await page.goto(page.url().replace(/Core.*/, 'Account/UsersRoles'));
  await page.getByRole('button', { name: 'Add Role' }).first().click();
  await page.getByRole('switch', { name: 'Profile Fields' }).click();

  await (await page.context().newCDPSession(page)).send('Emulation.setCPUThrottlingRate', { rate: 4 });
  const box = page.getByRole('group', { name: 'People', exact: true }).getByRole('checkbox', { name: 'Edit', exact: true });
  const times = [];
  for (let turn = 0; turn < 11; turn++) times.push(await box.evaluate(tick));
  await page.close();
  service.stop();
  return [{ what: 'roles: median tick in the matrix at four-fold slowdown', value: median(times), unit: 'ms', bar: 100 }];
}
