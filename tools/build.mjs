// Builds the client: the generated assets first, then the program. Nothing is built twice without a change.
import { createHash } from 'node:crypto';
import { existsSync, readFileSync, readdirSync, statSync, writeFileSync } from 'node:fs';
import { join } from 'node:path';
import { newest, root, run } from './shell.mjs';

const SOURCES = ['src', 'public', 'tools', 'angular.json', 'package-lock.json', 'tsconfig.json', 'tsconfig.app.json'];

/** Every tool of this folder that writes into `generated/`. */
const GENERATORS = ['texts.mjs', 'icons.mjs'];

export async function generate() {
  const present = new Set(readdirSync(join(root, 'tools')));
  for (const tool of GENERATORS.filter((name) => present.has(name))) {
    const { code, output } = await run('node', [join('tools', tool)]);
    if (code !== 0) throw new Error(`${tool}: ${output}`);
  }
}

const folders = { production: 'dist', development: 'dist-dev', phone: 'dist-phone', empty: 'dist-empty' };

/** What the phone shell's live update checks the files of a build against. */
function writeFileManifest(folder) {
  const base = join(root, folder);
  const names = readdirSync(base, { recursive: true }).filter((name) => statSync(join(base, name)).isFile());
  const entries = names.map((name) => {
    const data = readFileSync(join(base, name));
    const integrity = ['sha256', 'sha384', 'sha512'].map((kind) => `${kind}-${createHash(kind).update(data).digest('base64')}`);
    return { href: name.replaceAll('\\', '/'), size: data.length, integrity: integrity.join(' ') };
  });
  writeFileSync(join(base, 'pro-manifest.json'), JSON.stringify(entries));
}

/** Gives the folder that holds the built client. */
export async function build(configuration) {
  const folder = folders[configuration];
  const mark = join(root, folder, '.built');
  if (existsSync(mark) && statSync(mark).mtimeMs > newest(SOURCES)) return folder;
  await generate();
  const { code, output } = await run('ng', ['build', '--configuration', configuration]);
  if (code !== 0) throw new Error(output);
  if (configuration === 'phone') writeFileManifest(folder);
  writeFileSync(mark, '');
  return folder;
}
