// Builds the client: the generated assets first, then the program. Nothing is built twice without a change.
import { createHash } from 'node:crypto';
import { existsSync, readFileSync, writeFileSync } from 'node:fs';
import { basename, join } from 'node:path';
import { setTimeout as pause } from 'node:timers/promises';
import { fileURLToPath } from 'node:url';
import { promisify } from 'node:util';
import { brotliCompress, constants, gzipSync } from 'node:zlib';
import { prepareFirstPages } from './first-pages.mjs';
import { filesUnder, fingerprint, readIfThere, root, run } from './shell.mjs';

/** The tools that write into `generated/`. */
const GENERATORS = ['tools/texts.mjs', 'tools/icons.mjs'];

const SOURCES = [
  ...GENERATORS,
  'src',
  'public',
  'tools/build.mjs',
  'tools/first-pages.mjs',
  'tools/bench/empty',
  'angular.json',
  'ngsw-config.json',
  'package-lock.json',
  'tsconfig.json',
  'tsconfig.app.json',
];

/** The highest quality takes much longer for little gain: it is for what a first visit waits for. */
const brotli = (quality) => ({ params: { [constants.BROTLI_PARAM_QUALITY]: quality } });

export const buildFolders = { production: 'dist', development: 'dist-dev', phone: 'dist-phone', empty: 'dist-empty' };

export async function generate() {
  for (const tool of GENERATORS) {
    const { code, output } = await run('node', [tool]);
    if (code !== 0) throw new Error(`${tool}: ${output}`);
  }
}

/** What the phone shell's live update checks the files of a build against. */
function writeFileManifest(folder) {
  const entries = filesUnder([folder]).map((file) => {
    const data = readFileSync(join(root, file));
    const integrity = ['sha256', 'sha384', 'sha512'].map((kind) => `${kind}-${createHash(kind).update(data).digest('base64')}`);
    return { href: file.slice(folder.length + 1), size: data.length, integrity: integrity.join(' ') };
  });
  writeFileSync(join(root, folder, 'pro-manifest.json'), JSON.stringify(entries));
}

/** Spares the service compressing the same files for every visitor. */
async function compressFiles(folder, withBrotli) {
  const startPage = readIfThere(join(root, folder, 'index.html'));
  const compress = async (file) => {
    const data = readFileSync(join(root, file));
    writeFileSync(join(root, `${file}.gz`), gzipSync(data));
    const isForStart = startPage.includes(basename(file)) || file.includes('/translate/');
    if (withBrotli) writeFileSync(join(root, `${file}.br`), await promisify(brotliCompress)(data, brotli(isForStart ? 11 : 10)));
  };
  await Promise.all(
    filesUnder([folder])
      .filter((name) => /\.(js|css|json|svg)$/.test(name))
      .map(compress),
  );
}

const fingerprintOfSources = () => fingerprint(filesUnder(SOURCES).filter((file) => !file.endsWith('.test.ts')));
/** Tells from which sources a folder was built. */
const markOf = (configuration) => join(root, buildFolders[configuration], '.built');

/** Gives the folder of a build that `npm test` is making meanwhile. */
export async function untilBuilt(configuration) {
  const sources = fingerprintOfSources();
  while (readIfThere(markOf(configuration)) !== sources) {
    if (existsSync(join(root, `test-results/${configuration}-build.log`)))
      throw new Error(`The ${configuration} build has failed.`);
    await pause(500);
  }
  return buildFolders[configuration];
}

/** Gives the folder that holds the built client. */
export async function build(configuration) {
  const folder = buildFolders[configuration];
  const mark = markOf(configuration);
  const sources = fingerprintOfSources();
  if (readIfThere(mark) === sources) return folder;
  await generate();
  const forBrowsers = configuration === 'production';
  const { code, output } = await run('ng', ['build', '--configuration', configuration, ...(forBrowsers ? ['--stats-json'] : [])]);
  if (code !== 0) throw new Error(errorsOf(output));
  if (forBrowsers) await prepareFirstPages(folder);
  if (configuration === 'phone') writeFileManifest(folder);
  else await compressFiles(folder, configuration !== 'development');
  writeFileSync(mark, sources);
  return folder;
}

/** The table of files and the warnings come first, and would hide what matters. */
function errorsOf(output) {
  return output.slice(Math.max(0, output.search(/^.*\[ERROR\]/m)));
}

// `npm run build`, or `npm run build -- phone`
if (process.argv[1] === fileURLToPath(import.meta.url)) {
  const [configuration = 'production'] = process.argv.slice(2);
  try {
    if (!(configuration in buildFolders)) throw new Error('npm run build [-- phone]');
    console.log(`The files are in ${await build(configuration)}/.`);
  } catch (error) {
    console.error(error.message);
    process.exitCode = 1;
  }
}
