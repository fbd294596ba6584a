/*
 * Signs in once, enters the same gift nine times in one page and returns the median time from
 * pressing Enter to the emptied form, next to a bar of 150 ms.
 */
import { median } from './measure.mjs';

/**
 * Odd, so the median is the one middle run: index 4 of the 9 sorted times.
 */
const GIFTS = 9;

/** How soon after Enter the entry form is empty and ready for the next gift. */
export default async function ({ browser, startService }) {
  const service = await startService('dist');
  const page = await browser.newPage({ viewport: { width: 1400, height: 900 }, serviceWorkers: 'block' });
  await page.addInitScript(() =>
    Object.assign(localStorage, { dismissTourGuide: true, appRatingReview: true, fcmStatus: false }),
  );
  await page.goto(`${service.url}/Core/Contributions/Add`);
  await page.getByLabel('Username').fill('admin@demo.church');
  await page.getByRole('textbox', { name: 'Password' }).fill('Welcome-2026');
  await page.getByRole('button', { name: 'Log In' }).click();
  await page.getByText('Total Entries').waitFor();
  const times = [];
  for (let count = 0; count < GIFTS; count++) {
    await page.locator('#giver').focus();
    await page.keyboard.type('101');
    await page.locator('#amount').fill('25');
    const start = performance.now();
    await page.keyboard.press('Enter');
    // Before Enter the focus is in the amount and the giver holds 101, so this cannot come true
    // too early.
    await page.waitForFunction(() => document.activeElement.id === 'giver' && !document.activeElement.value);
    times.push(performance.now() - start);
  }
  await page.close();
  service.stop();
  return [{ what: 'gift entry: from "Add" to the empty form', value: median(times), unit: 'ms', bar: 150 }];
}
