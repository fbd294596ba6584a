import { defineConfig } from '@playwright/test';
import { findChromium } from './tools/chromium.mjs';
import { filesUnder } from './tools/shell.mjs';
import { TEST_TIME_ZONE } from './tools/test-service.mjs';
import { buildFor } from './tools/walks.mjs';

// The walks' own code counts days as the service and the browser do.
process.env.TZ = TEST_TIME_ZONE;

/** The longest walks; begun last, they would be waited for alone. */
const LONG = ['stories/**/*.test.ts', 'every-page.test.ts', 'shared/next-entry.test.ts'];

/** Their build may still be on its way when the others begin. */
const LATE = filesUnder(['browser-tests'])
  .filter((file: string) => file.endsWith('.test.ts') && buildFor(file) !== 'production')
  .map((file: string) => `**/${file}`);

export default defineConfig({
  testDir: 'browser-tests',
  projects: process.env.PICTURES_OF
    ? [{ name: 'pictures', testMatch: 'harness/take-pictures.ts' }]
    : [
        { name: 'long', testMatch: LONG },
        { name: 'others', testMatch: '**/*.test.ts', testIgnore: [...LONG, ...LATE] },
        { name: 'late', testMatch: LATE, testIgnore: LONG },
      ],
  globalSetup: './browser-tests/harness/prepare.ts',
  fullyParallel: true,
  // A walk keeps more than one core busy: with one for each core, all are slower and none is done sooner.
  workers: process.env.WORKERS ? Number(process.env.WORKERS) : '75%',
  retries: process.env.CI ? 1 : 0,
  // A walk has many steps, and a busy machine draws a page late. What is missing fails at its step.
  timeout: 120_000,
  expect: { timeout: 10_000 },
  reporter: [[process.env.QUIET ? 'dot' : 'list'], ['json', { outputFile: 'test-results/browser.json' }]],
  outputDir: 'test-results/browser',
  use: {
    actionTimeout: 20_000,
    navigationTimeout: 30_000,
    viewport: { width: 1400, height: 900 },
    timezoneId: TEST_TIME_ZONE,
    // Nothing is waited for that only fades or slides.
    contextOptions: { reducedMotion: 'reduce' },
    // The walks of a worker share the browser's process, which starts the program in half the time; nothing stored is kept.
    reuseContext: true,
    // What the service worker fetches can't be seen or changed by a walk.
    serviceWorkers: 'block',
    launchOptions: {
      // After each press, in milliseconds: no person looks or presses before the page has drawn what the last press did.
      slowMo: 20,
      executablePath: await findChromium(),
      args: [
        '--disable-quic',
        '--no-first-run',
        '--disable-background-networking',
        '--disable-component-update',
        '--disable-sync',
        // A walk calls a function a few times only: making it fast takes longer than it saves.
        '--js-flags=--no-opt --no-maglev',
      ],
    },
    // Recording makes every walk a third slower: `--trace on` records the one that is looked into.
    trace: 'on-first-retry',
    screenshot: 'only-on-failure',
  },
});
