// `npm run bench`: figures of the production build in headless Chromium. Each file named below holds one measure.
// `npm run bench -- first-screen` runs one of them.
import { spawn } from 'node:child_process';
import { createInterface } from 'node:readline';
import { chromium } from '@playwright/test';
import { build } from './build.mjs';
import { findChromium } from './chromium.mjs';
import { root } from './shell.mjs';

const MEASURES = ['first-screen', 'people-list', 'person-editor'];

async function startService(client, ...args) {
  const child = spawn('tsx', ['service/main.ts', '--memory', '--port', '0', '--static', client, ...args], { cwd: root });
  for await (const line of createInterface(child.stdout)) {
    if (line.startsWith('{')) return { url: `http://127.0.0.1:${JSON.parse(line).port}`, stop: () => child.kill() };
  }
  throw new Error('The local service did not start.');
}

await build('production');
await build('empty');
const browser = await chromium.launch({ executablePath: await findChromium(), args: ['--disable-background-networking'] });
const asked = process.argv.slice(2);
let missed = 0;
for (const name of MEASURES.filter((measure) => !asked.length || asked.includes(measure))) {
  const { default: measure } = await import(`./bench/${name}.mjs`);
  for (const { what, value, unit, bar } of await measure({ browser, startService })) {
    const late = bar !== undefined && value > bar;
    if (late) missed++;
    console.log(
      `${late ? '✗' : ' '} ${what}: ${value.toFixed(value < 10 ? 1 : 0)} ${unit}${bar === undefined ? '' : ` (at most ${bar})`}`,
    );
  }
}
await browser.close();
process.exit(missed ? 1 : 0);
