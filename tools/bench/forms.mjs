import { firstScreen, median } from './measure.mjs';
import { openPeople } from './people-list.mjs';

const KB = 1000;

/** The visitor card's public address, as staff get it. */
async function publicAddress(browser, service) {
  const page = await openPeople(browser, service);
  await page.getByRole('link', { name: 'Forms', exact: true }).click();
  await page.getByRole('row').filter({ hasText: 'Visitor Card' }).getByRole('button', { name: 'More' }).click();
  await page.getByRole('menuitem', { name: 'Form Link' }).click();
  const link = await page.getByLabel('You can now start sharing').inputValue();
  await page.close();
  return service.url + new URL(link).pathname;
}

/** What a public form costs a visitor. */
export default async function ({ browser, startService }) {
  const service = await startService('dist');
  const address = await publicAddress(browser, service);
  const runs = [];
  for (let turn = 0; turn < 3; turn++) runs.push(await firstScreen(browser, address, 'custom-field input'));
  service.stop();
  const value = median(runs.map((run) => run.codeBytes)) / KB;
  return [{ what: 'public form: scripts and styles, compressed', value, unit: 'kB', bar: 450 }];
}
