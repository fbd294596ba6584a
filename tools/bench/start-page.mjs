import { signedInAsker } from './measure.mjs';
import { openPeople } from './people-list.mjs';

const PEOPLE = 2500;
const FOLLOW_UPS = 2000;

/** Runs in the page: notes the longest time in which it answered nobody. */
function watchStandstills() {
  window.longest = 0;
  const note = (list) => list.getEntries().forEach(({ duration }) => (window.longest = Math.max(window.longest, duration)));
  new PerformanceObserver(note).observe({ type: 'longtask', buffered: true });
}

/** How long the start page stands still for somebody who is to look after many people. */
export default async function ({ browser, startService }) {
  const service = await startService('dist', '--people', String(PEOPLE));
  const ask = await signedInAsker(service);
  const { Model } = await ask('Core/FollowUp/NewFollowUp');
  const everybody = await ask('Core/Member/ListMembers', { OperationType: 6, SelectAll: true });
  const SelectedMemberIds = everybody.slice(0, FOLLOW_UPS).map(({ Key }) => Number(Key));
  await ask('Core/FollowUp/Create', { ...Model, SelectedMemberIds });

  const page = await openPeople(browser, service);
  await page.addInitScript(watchStandstills);
  await page.goto(page.url().replace(/Core\/.*/, 'Core/Dashboard'));
  await page.locator('pn-followUp-card pn-card-layout').first().waitFor();
  await page.waitForTimeout(2000);
  const value = await page.evaluate(() => window.longest);
  await page.close();
  await service.stop();
  return [{ what: `start page with ${FOLLOW_UPS} follow-ups: its longest standstill`, value, unit: 'ms', bar: 1000 }];
}
