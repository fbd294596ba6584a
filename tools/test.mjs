// `npm test`: lint, types, unit tests, tests of the service and walks through the browser, side by side where they allow it.
import { mkdirSync, readFileSync, rmSync } from 'node:fs';
import { join } from 'node:path';
import { build, generate } from './build.mjs';
import { findChromium } from './chromium.mjs';
import { root, run } from './shell.mjs';

const results = join(root, 'test-results');
const totals = { passed: 0, failed: 0 };

function report(name, seconds, { passed, failed }, output) {
  totals.passed += passed;
  totals.failed += failed;
  console.log(`${failed ? '✗' : '✓'} ${name} (${seconds.toFixed(0)} s)`);
  if (failed) console.log(output);
}

/** Runs one step; `count` reads how many tests it held, a step without tests counts as one. */
async function step(name, command, args, { count, env } = {}) {
  const begun = performance.now();
  const { code, output } = await run(command, args, { env });
  const counted = count?.() ?? { passed: code === 0 ? 1 : 0, failed: 0 };
  // A runner that fails without naming a failed test has failed all the same.
  if (code !== 0 && counted.failed === 0) counted.failed = 1;
  report(name, (performance.now() - begun) / 1000, counted, output);
}

function readJson(file) {
  try {
    return JSON.parse(readFileSync(join(results, file), 'utf8'));
  } catch {
    return {};
  }
}

const ofVitest = (file) => () => {
  const { numPassedTests = 0, numFailedTests = 0 } = readJson(file);
  return { passed: numPassedTests, failed: numFailedTests };
};
const ofPlaywright = (file) => () => {
  const { expected = 0, flaky = 0, unexpected = 0 } = readJson(file).stats ?? {};
  return { passed: expected + flaky, failed: unexpected };
};

rmSync(results, { recursive: true, force: true });
mkdirSync(results, { recursive: true });

try {
  await generate();
  const chromium = findChromium();
  await Promise.all([
    step('lint', 'eslint', ['.', '--max-warnings', '0']),
    step('format', 'prettier', ['--check', '--log-level=warn', '.']),
    step('English texts', 'node', ['tools/missing-texts.mjs']),
    step('types of the service and the browser tests', 'tsc', ['-p', 'tsconfig.service.json']),
    step('types of the unit tests', 'tsc', ['-p', 'tsconfig.test.json', '--noEmit']),
    step('unit tests', 'ng', ['test', '--reporters=default', '--reporters=json', '--output-file=test-results/unit.json'], {
      count: ofVitest('unit.json'),
    }),
    step(
      'tests of the service',
      'vitest',
      [
        'run',
        '--config',
        'vitest.service.config.ts',
        '--reporter=default',
        '--reporter=json',
        '--outputFile.json=test-results/service.json',
      ],
      {
        count: ofVitest('service.json'),
      },
    ),
  ]);
  const client = await build('development');
  const phoneClient = await build('phone');
  await step('walks through the browser', 'playwright', ['test'], {
    count: ofPlaywright('browser.json'),
    env: { CHROMIUM: await chromium, CLIENT: client, PHONE_CLIENT: phoneClient },
  });
} catch (error) {
  console.error(error.message);
  totals.failed++;
}

console.log(`${totals.passed} passed, ${totals.failed} failed`);
process.exit(totals.failed ? 1 : 0);
