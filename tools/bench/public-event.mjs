import { firstScreen } from './measure.mjs';

/** What a visitor loads to read an event's page from a shared link. */
export default async function ({ browser, startService }) {
  const { url, stop } = await startService('dist');
  const { ResultData } = await (await fetch(`${url}/api/Member/Event/GetPublicEventsPage`)).json();
  const { ScrambledScheduleId } = ResultData.find((one) => one.ScrambledScheduleId);
  const { codeBytes } = await firstScreen(browser, `${url}/events/${ScrambledScheduleId}`, 'article h2');
  stop();
  return [{ what: 'public event: scripts and styles, compressed', value: codeBytes / 1000, unit: 'kB', bar: 450 }];
}
