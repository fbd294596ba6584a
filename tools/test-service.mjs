// The local service for tests and measures: bundled once, with demo churches that are built once and then copied.
import { fork, spawn } from 'node:child_process';
import { once } from 'node:events';
import { existsSync, mkdirSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { createInterface } from 'node:readline';
import { DatabaseSync } from 'node:sqlite';
import { cacheFolder, readIfThere, root } from './shell.mjs';

/** West of Greenwich and with summer time, so that code which takes a local day for a UTC day fails. */
export const TEST_TIME_ZONE = 'America/New_York';

const folder = join(root, 'dist-service');
const bundle = join(folder, 'main.mjs');
const hostBundle = join(folder, 'host.mjs');
const quietStart = '--disable-warning=ExperimentalWarning';
const environment = (timeZone) => ({ ...process.env, TZ: timeZone, NODE_COMPILE_CACHE: join(cacheFolder, 'node') });

/** A changed service also drops the demo churches that the old one built. */
export async function bundleService() {
  const { build } = await import('esbuild');
  const { outputFiles } = await build({
    absWorkingDir: root,
    entryPoints: ['service/main.ts', 'service/testing/host.ts'],
    outdir: folder,
    entryNames: '[name]',
    outExtension: { '.js': '.mjs' },
    tsconfig: 'tsconfig.service.json',
    bundle: true,
    platform: 'node',
    format: 'esm',
    // These load on first use, which most walks never reach.
    external: ['read-excel-file', 'write-excel-file'],
    banner: { js: "import { createRequire as requireFrom } from 'node:module'; const require = requireFrom(import.meta.url);" },
    write: false,
    logLevel: 'silent',
  });
  if (outputFiles.every(({ path, text }) => readIfThere(path) === text)) return;
  rmSync(folder, { recursive: true, force: true });
  mkdirSync(folder);
  for (const { path, text } of outputFiles) writeFileSync(path, text);
}

/**
 * Starts the bundled service on a free port.
 * @param {string[]} args
 */
export async function spawnService(args, timeZone = TEST_TIME_ZONE) {
  const child = spawn(process.execPath, [quietStart, bundle, '--port', '0', ...args], {
    cwd: root,
    env: environment(timeZone),
    stdio: ['ignore', 'pipe', 'pipe'],
  });
  let errors = '';
  child.stderr.on('data', (data) => (errors += data)).pipe(process.stderr, { end: false });
  const closed = once(child, 'close');
  const port = await new Promise((resolve, reject) => {
    closed.then(() => reject(new Error(`The local service did not start.\n${errors}`)), reject);
    createInterface(child.stdout).on('line', (line) => line.startsWith('{"port"') && resolve(JSON.parse(line).port));
  });
  async function stop() {
    child.kill();
    await closed;
  }
  return { url: `http://127.0.0.1:${port}`, stop };
}

/** By time zone, the process in which this one's services run. */
const hosts = new Map();

/** One question at a time. */
function ask(host, question) {
  return new Promise((resolve, reject) => {
    const ended = () => reject(new Error('The local service has ended.'));
    host.once('exit', ended);
    host.once('message', ({ url, error }) => {
      host.off('exit', ended);
      if (error) reject(new Error(error));
      else resolve(url);
    });
    host.send(question);
  });
}

/**
 * Starts a service in a process that stays for the next ones: a new process takes longer to start and to warm up than most
 * walks keep it busy.
 * @param {{ data: string, today: string, client: string, sparse?: boolean }} options
 */
export async function hostService(options, timeZone = TEST_TIME_ZONE) {
  if (!hosts.get(timeZone)?.connected) {
    hosts.set(timeZone, fork(hostBundle, { cwd: root, env: environment(timeZone), execArgv: [quietStart] }));
  }
  const host = hosts.get(timeZone);
  const url = await ask(host, { start: options });
  return { url, stop: () => ask(host, { stop: url }) };
}

/**
 * The file of a demo church, to be copied; whoever asks first builds it.
 * @param {{ people: number, today: string, timeZone?: string }} church
 */
export async function demoFile({ people, today, timeZone = TEST_TIME_ZONE }) {
  const file = join(folder, `${['demo', people, today, timeZone].join('-').replace(/\W/g, '-')}.sqlite`);
  if (existsSync(file)) return file;
  // Another process may be building the same one: none of them may see half a file.
  const draft = `${file}.${crypto.randomUUID()}`;
  const service = await spawnService(['--data', draft, '--people', String(people), '--today', today], timeZone);
  await service.stop();
  // Windows ends a process without a word to it: its last records then still lie beside the file.
  const database = new DatabaseSync(draft);
  database.exec('PRAGMA wal_checkpoint(TRUNCATE)');
  database.close();
  renameSync(draft, file);
  return file;
}
