// `npm test`: lint, types, unit tests, tests of the service and walks through the browser.
// `npm test -- events people` does the same for these areas only; ARCHITECTURE.md tells of the switches.
import { mkdirSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { parseArgs } from 'node:util';
import { build, generate } from './build.mjs';
import { findChromium } from './chromium.mjs';
import { cacheFolder, filesUnder, readIfThere, root, run } from './shell.mjs';
import { TEST_TIME_ZONE } from './test-service.mjs';
import { buildsFor } from './walks.mjs';

const KINDS = ['lint', 'types', 'unit', 'service', 'walks'];
const MOST_LINES = 120;

const { values: options, positionals: areas } = parseArgs({
  allowPositionals: true,
  options: {
    ...Object.fromEntries(KINDS.map((kind) => [kind, { type: 'boolean' }])),
    grep: { type: 'string', short: 'g' },
    pictures: { type: 'boolean' },
  },
});
if (options.pictures) process.env.PICTURES = '1';
process.env.TZ = TEST_TIME_ZONE;

/** Areas whose client and service carry different names, or that live on each other's records. */
const TOGETHER = [
  ['giving', 'contributions'],
  ['events', 'booking'],
  ['admin', 'imports'],
];

const isWhole = areas.length === 0;
const files = [...new Set(filesUnder(isWhole ? ['src', 'service', 'browser-tests'] : areas.flatMap(pathsOf)))];
const testsIn = (folder) => files.filter((file) => file.startsWith(folder) && file.endsWith('.test.ts'));
/** Belongs to every area: a field that `answers.json` lacks would be emptied by the next save. */
const ANSWERS_TEST = 'service/framework/given.test.ts';
const totals = { passed: 0, failed: 0 };

/** An area is its folders and its demo file, and those of the area that belongs to it; a path is taken as it stands. */
function pathsOf(name) {
  const area = name.replace(/^\.\/|\/$/g, '');
  const paths = /^(src|service|browser-tests)(\/|$)/.test(area)
    ? [area]
    : (TOGETHER.find((areas) => areas.includes(area)) ?? [area]).flatMap((one) =>
        ['src/app', 'service', 'service/demo', 'browser-tests'].flatMap((folder) =>
          ['', '.ts', '.test.ts'].map((ending) => `${folder}/${one}${ending}`),
        ),
      );
  if (filesUnder(paths).length) return paths;
  console.error(`There is no area or file "${name}".`);
  process.exit(1);
}

/** Named kinds hold. Without any, a title or a list of test files asks for tests alone, and anything else for all. */
function isWanted(kind) {
  if (KINDS.some((one) => options[one])) return !!options[kind];
  if (options.pictures) return kind === 'walks';
  const asksForTests = options.grep || (!isWhole && areas.every((area) => area.endsWith('.test.ts')));
  return !asksForTests || !['lint', 'types'].includes(kind);
}

/** `work` gives the exit code, the output and, where it ran tests, their numbers; any other step counts as one. */
async function step(name, work) {
  const begun = performance.now();
  const { code, output, counted, notes = [] } = await work().catch((error) => ({ code: 1, output: error.message }));
  const passed = counted?.passed ?? (code === 0 ? 1 : 0);
  // A runner that fails without naming a failed test has failed all the same.
  const failed = counted?.failed || (code === 0 ? 0 : 1);
  totals.passed += passed;
  totals.failed += failed;
  const seconds = `${((performance.now() - begun) / 1000).toFixed(0)} s`;
  console.log(`${failed ? '✗' : '✓'} ${name} (${counted ? `${passed} passed, ` : ''}${seconds})`);
  if (failed) printFailure(name, output);
  for (const note of notes) console.log(`  ${note}`);
  return !failed;
}

function printFailure(name, output) {
  const log = `test-results/${name.replace(/\W+/g, '-')}.log`;
  writeFileSync(join(root, log), output);
  const lines = output.split('\n').filter((line) => line.trim());
  const isCut = !isWhole && lines.length > MOST_LINES;
  console.log(isCut ? `${lines.slice(0, MOST_LINES).join('\n')}\n… the rest is in ${log}` : output);
}

const readReport = (name) => JSON.parse(readIfThere(join(root, 'test-results', name)) ?? '{}');
const titleFilter = (flag) => (options.grep ? [flag, options.grep] : []);

async function vitest(command, args, report) {
  const { code, output } = await run(command, args);
  const { numPassedTests: passed = 0, numFailedTests: failed = 0 } = readReport(report);
  // What the tests themselves printed comes before the account of the failures.
  const failures = output.search(/^⎯+ (Failed|Unhandled)/m);
  return { code, output: output.slice(Math.max(0, failures)), counted: { passed, failed } };
}

function specsOf({ specs = [], suites = [] }) {
  return [...specs, ...suites.flatMap(specsOf)];
}

async function playwright(walks, environment) {
  const args = ['test', ...(isWhole ? ['--retries=1'] : walks), ...titleFilter('--grep'), '--pass-with-no-tests'];
  const { code, output } = await run('playwright', args, { env: { CHROMIUM: await findChromium(), QUIET: '1', ...environment } });
  const report = readReport('browser.json');
  const { expected = 0, flaky = 0, unexpected = 0 } = report.stats ?? {};
  const named = (status, words) =>
    specsOf(report)
      .filter((spec) => spec.tests.some((test) => test.status === status))
      .map(({ file, line, title }) => `${words}: browser-tests/${file}:${line} ${title}`);
  const pictures = output.match(/^Pictures: .*/gm) ?? [];
  const notes = [...named('unexpected', 'failed'), ...named('flaky', 'passed only on its second try'), ...pictures];
  return { code, output, counted: { passed: expected + flaky, failed: unexpected }, notes };
}

async function lint() {
  if (!isWanted('lint')) return;
  const cached = (tool) => ['--cache', '--cache-strategy', 'content', '--cache-location', join(cacheFolder, `${tool}.cache`)];
  const linted = isWhole ? ['.'] : files.filter((file) => /\.(ts|html)$/.test(file));
  // The project's own rules are no part of the cache's key, so the whole check does without it.
  const args = [...linted, '--max-warnings', '0', '--no-warn-ignored', ...(isWhole ? [] : cached('eslint'))];
  // By its file: a long list of names doesn't fit into the command line of Windows' shell.
  if (linted.length) await step('lint', () => run('node', ['node_modules/eslint/bin/eslint.js', ...args]));
  if (isWhole) await step('format', () => run('prettier', ['--check', '--log-level=warn', ...cached('prettier'), '.']));
  await step('English texts', () => run('node', ['tools/missing-texts.mjs']));
  await step('translations', () => run('node', ['tools/translations.mjs']));
  if (isWhole) await step('phone projects', () => run('node', ['tools/phone.mjs', '--check']));
}

/** Builds check the client's types, and the unit tests their own. */
async function types() {
  if (!isWanted('types')) return;
  const args = ['-p', 'tsconfig.service.json', '--noEmit', '--incremental', '--tsBuildInfoFile', '.angular/service.tsbuildinfo'];
  await step('types of the service and the walks', () => run('tsc', args));
}

async function serviceTests() {
  const tests = new Set([...testsIn('service/'), ...(isWanted('types') ? [ANSWERS_TEST] : [])]);
  if (!isWanted('service') || !tests.size) return;
  const reporters = ['--reporter=dot', '--reporter=json', '--outputFile.json=test-results/service.json'];
  const args = ['run', '--config', 'vitest.service.config.ts', ...reporters, ...titleFilter('-t'), ...(isWhole ? [] : tests)];
  await step('tests of the service', () => vitest('vitest', args, 'service.json'));
}

async function unitTests() {
  const tests = testsIn('src/');
  if (!isWanted('unit') || !tests.length) return;
  const reporters = ['--reporters=json', '--reporters=dot', '--output-file=test-results/unit.json'];
  const args = ['test', ...reporters, ...titleFilter('--filter'), ...(isWhole ? [] : tests.map((file) => `--include=${file}`))];
  await step('unit tests', () => vitest('ng', args, 'unit.json'));
}

async function builds(configurations) {
  for (const configuration of configurations) {
    if (!(await step(`${configuration} build`, () => build(configuration).then(() => ({ code: 0 }))))) return false;
  }
  return true;
}

/** Walks begin as soon as the build that most of them need is there; the others wait for theirs. */
async function walksThroughBrowser() {
  const walks = isWanted('walks') ? testsIn('browser-tests/') : [];
  if (!walks.length) return clientTypes();
  const needed = buildsFor(walks);
  const meanwhile = isWhole ? needed.filter((one) => one !== 'production') : [];
  if (!(await builds(needed.filter((one) => !meanwhile.includes(one))))) return;
  const walking = step('walks through the browser', () => playwright(walks, { BUILT_MEANWHILE: meanwhile.join() }));
  // Also after one has failed: the walks of the next would wait for it without end.
  for (const configuration of meanwhile) await builds([configuration]);
  await walking;
}

/** A build checks them, templates included: only where nothing is built they are checked apart. */
async function clientTypes() {
  if (!isWanted('types') || !files.some((file) => file.startsWith('src/'))) return;
  await step('types of the client', () => run('ngc', ['-p', 'tsconfig.app.json', '--noEmit']));
}

rmSync(join(root, 'test-results'), { recursive: true, force: true });
for (const folder of [join(root, 'test-results'), cacheFolder]) mkdirSync(folder, { recursive: true });
await generate();

if (isWhole) {
  await Promise.all([lint().then(types).then(serviceTests), unitTests(), walksThroughBrowser()]);
} else {
  // One after the other, the quick ones first: whoever checks an area has other work running beside it.
  for (const next of [lint, types, serviceTests, unitTests, walksThroughBrowser]) await next();
}

console.log(`${totals.passed} passed, ${totals.failed} failed`);
process.exit(totals.failed || !totals.passed ? 1 : 0);
