// `npm run bench`: figures of the production build in headless Chromium. Each default export in `bench/` is one measure.
// `npm run bench -- first-screen` runs one of them.
import { readdirSync } from 'node:fs';
import { basename, join } from 'node:path';
import { chromium } from '@playwright/test';
import { build } from './build.mjs';
import { findChromium } from './chromium.mjs';
import { root } from './shell.mjs';
import { bundleService, spawnService } from './test-service.mjs';

const names = readdirSync(join(root, 'tools/bench'))
  .filter((file) => file.endsWith('.mjs'))
  .map((file) => basename(file, '.mjs'));
const asked = process.argv.slice(2);
const unknown = asked.find((name) => !names.includes(name));
if (unknown) {
  console.error(`There is no tools/bench/${unknown}.mjs.`);
  process.exit(1);
}

/** The browser of a measure runs on the machine's time and in its zone, and so does the service. */
function startService(client, ...args) {
  return spawnService(['--memory', '--static', client, ...args], Intl.DateTimeFormat().resolvedOptions().timeZone);
}

// What a failed measure still waits for must not end the others.
process.on('unhandledRejection', () => undefined);

/** A measure that fails is named, and the others go on. */
async function figuresOf(name) {
  const { default: measure } = await import(`./bench/${name}.mjs`);
  try {
    return (await measure?.({ browser, startService })) ?? [];
  } catch (error) {
    failed++;
    console.log(`✗ ${name} failed: ${error.message}`);
    return [];
  }
}

await bundleService();
await build('production');
const browser = await chromium.launch({ executablePath: await findChromium(), args: ['--disable-background-networking'] });
let failed = 0;
for (const name of asked.length ? asked : names) {
  for (const { what, value, unit, bar } of await figuresOf(name)) {
    const late = bar !== undefined && value > bar;
    if (late) failed++;
    console.log(
      `${late ? '✗' : ' '} ${what}: ${value.toFixed(value < 10 ? 1 : 0)} ${unit}${bar === undefined ? '' : ` (at most ${bar})`}`,
    );
  }
}
await browser.close();
process.exit(failed ? 1 : 0);
