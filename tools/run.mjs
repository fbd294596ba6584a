// The door of all that `package.json` lists under `scripts`, but for `ng`.
// It runs under whatever Node.js the machine has, installs what is missing and goes on under the one that the project brings.
import { spawn } from 'node:child_process';
import { copyFileSync, existsSync, readFileSync, rmSync } from 'node:fs';
import { delimiter, join } from 'node:path';
import { fileURLToPath } from 'node:url';

const root = fileURLToPath(new URL('..', import.meta.url));
const modules = join(root, 'node_modules');
const lock = join(root, 'package-lock.json');
const installedLock = join(modules, '.lock-seen');
const startedBy = process.ppid;

const [major, minor] = process.versions.node.split('.').map(Number);
if (major < 20 || (major === 20 && minor < 19)) {
  console.error(`Node.js 20.19 or later is needed; this is ${process.version}.`);
  process.exit(1);
}

/** Without `args`, `command` is a line for the shell. */
function run(command, args = [], end = 'SIGTERM') {
  const PATH = [join(modules, 'node', 'bin'), join(modules, '.bin'), process.env.PATH].join(delimiter);
  const child = spawn(command, args, { cwd: root, stdio: 'inherit', env: { ...process.env, PATH }, shell: !args.length });
  // Whoever ends npm or this process means the child, too. Ctrl+C reaches it by itself.
  process.on('SIGTERM', () => child.kill(end));
  // npm would go on installing for a while, into the folder that the next start fills anew.
  if (end === 'SIGKILL') process.on('SIGINT', () => child.kill(end));
  // npm hands the signal to its shell, which ends without handing it on.
  if (process.env.npm_lifecycle_event)
    setInterval(() => process.ppid === startedBy || child.killed || child.kill(end), 500).unref();
  return new Promise((resolve) => {
    child.on('error', (error) => {
      console.error(error.message);
      resolve(1);
    });
    child.on('close', (code) => resolve(code ?? 1));
  });
}

const isInstalled = existsSync(installedLock) && readFileSync(installedLock, 'utf8') === readFileSync(lock, 'utf8');
if (!isInstalled) {
  console.log('Installing what the program is built with …');
  const install = ['npm', 'ci', '--no-audit', '--no-fund', '--loglevel=error'];
  // On Windows only a shell starts npm.
  const [command, ...args] = process.platform === 'win32' ? [install.join(' ')] : install;
  if ((await run(command, args, 'SIGKILL')) !== 0) process.exit(1);
  copyFileSync(lock, installedLock);
  // npm would run this file under the project's own Node.js, which Windows then doesn't let the next install replace.
  rmSync(join(modules, '.bin', 'node.cmd'), { force: true });
}

const [task = 'start', ...rest] = process.argv.slice(2);
process.exit(await run('node', [join(root, 'tools', `${task}.mjs`), ...rest]));
