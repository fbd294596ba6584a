// Small pieces that the tools share.
import { createHash } from 'node:crypto';
import { existsSync, readdirSync, readFileSync, statSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { stripVTControlCharacters } from 'node:util';
import spawn from 'cross-spawn';

export const root = fileURLToPath(new URL('..', import.meta.url));

/** Where the tools keep what makes their next run quicker. */
export const cacheFolder = join(root, '.angular');

/** Runs a program of the project and gives its exit code with all that it printed. */
export function run(command, args, { show = false, env = {}, cwd = root } = {}) {
  return new Promise((resolve) => {
    const child = spawn(command, args, { cwd, env: { NODE_COMPILE_CACHE: join(cacheFolder, 'node'), ...process.env, ...env } });
    let output = '';
    for (const stream of [child.stdout, child.stderr]) {
      stream.on('data', (data) => {
        output += data;
        if (show) process.stdout.write(data);
      });
    }
    child.on('error', (error) => resolve({ code: 1, output: error.message }));
    child.on('close', (code) => resolve({ code: code ?? 1, output: stripVTControlCharacters(output) }));
  });
}

/** Every file at or below the paths, which begin at the project's folder; a path that doesn't exist has none. */
export function filesUnder(paths) {
  return paths.flatMap((path) => {
    const stat = statSync(join(root, path), { throwIfNoEntry: false });
    if (!stat?.isDirectory()) return stat ? [path] : [];
    return filesUnder(
      readdirSync(join(root, path))
        .toSorted()
        .map((name) => `${path}/${name}`),
    );
  });
}

/** Changes with the files' names and contents, not with their times, which git moves without a change. */
export function fingerprint(files) {
  const hash = createHash('sha256');
  for (const file of files) hash.update(file).update(readFileSync(join(root, file)));
  return hash.digest('hex');
}

export function readIfThere(file) {
  return existsSync(file) ? readFileSync(file, 'utf8') : undefined;
}
