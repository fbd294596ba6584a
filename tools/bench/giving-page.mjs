import { firstScreen } from './measure.mjs';

/** What a visitor fetches before an amount can be typed. */
export default async function ({ browser, startService }) {
  const service = await startService('dist');
  const { codeBytes } = await firstScreen(browser, `${service.url}/Giving`, '#amount');
  service.stop();
  return [{ what: 'giving page: scripts and styles, compressed', value: codeBytes / 1000, unit: 'kB', bar: 450 }];
}
