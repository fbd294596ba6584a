import { build } from '../build.mjs';
import { firstScreen, median } from './measure.mjs';

const RUNS = 7;
const KB = 1000;

/** The way to the sign-in page beside the same for an empty page of the same framework, in turns. */
export default async function ({ browser, startService }) {
  await build('empty');
  const services = { 'sign-in page': await startService('dist'), 'empty page': await startService('dist-empty') };
  const seen = { 'sign-in page': 'input[type=password]', 'empty page': 'h1' };
  const runs = { 'sign-in page': [], 'empty page': [] };
  for (let turn = 0; turn < RUNS; turn++) {
    for (const [name, { url }] of Object.entries(services)) {
      runs[name].push(await firstScreen(browser, `${url}/${name === 'empty page' ? '' : 'Account/Login'}`, seen[name]));
    }
  }
  for (const service of Object.values(services)) service.stop();
  return Object.entries(runs).flatMap(([name, all]) => [
    { what: `${name}: time to the first usable screen`, value: median(all.map((run) => run.time)), unit: 'ms' },
    {
      what: `${name}: scripts and styles, compressed`,
      value: median(all.map((run) => run.codeBytes)) / KB,
      unit: 'kB',
      ...(name === 'sign-in page' && { bar: 300 }),
    },
    { what: `${name}: all that was transferred`, value: median(all.map((run) => run.bytes)) / KB, unit: 'kB' },
    { what: `${name}: requests`, value: median(all.map((run) => run.requests)), unit: '' },
    { what: `${name}: heap`, value: median(all.map((run) => run.heap)) / KB / KB, unit: 'MB' },
  ]);
}
