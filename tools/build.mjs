// Builds the client: the generated assets first, then the program. Nothing is built twice without a change.
import { spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { appendFileSync, existsSync, mkdirSync, readFileSync, renameSync, rmSync, writeFileSync } from 'node:fs';
import { basename, join } from 'node:path';
import { setTimeout as pause } from 'node:timers/promises';
import { fileURLToPath } from 'node:url';
import { promisify } from 'node:util';
import { brotliCompress, constants, gzipSync } from 'node:zlib';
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
  '.browserslistrc',
  'angular.json',
  'ngsw-config.json',
  'package-lock.json',
  'tsconfig.json',
  'tsconfig.app.json',
];

/** The highest quality takes much longer for little gain: it is for what a first visit waits for. */
const brotli = (quality) => ({ params: { [constants.BROTLI_PARAM_QUALITY]: quality } });

export const buildFolders = { production: 'dist', development: 'dist-dev', phone: 'dist-phone', empty: 'dist-empty' };

/** The maps of a build lie beside its folder, since whoever can read them can read the program. */
export const mapsOf = (folder) => `${folder}-maps`;

/** Packages of which a build ships icons, styles or fonts: the framework lists the licences of scripts only. */
const WITHOUT_SCRIPTS = ['@phosphor-icons/core', 'bootstrap', '@fontsource-variable/inter', '@fontsource-variable/vazirmatn'];

export async function generate() {
  for (const tool of GENERATORS) {
    const { code, output } = await run('node', [tool]);
    if (code !== 0) throw new Error(`${tool}: ${output}`);
  }
}

/** The commit that is built, for error reports. Without git, as in a source archive, it is empty. */
export function commitOfSources() {
  const { stdout } = spawnSync('git', ['describe', '--always', '--dirty', '--exclude=*'], { cwd: root, encoding: 'utf8' });
  return stdout?.trim() ?? '';
}

/** What the program says of itself: its release, and a text that changes with the style sheets that it loads by name. */
function definitions(commit) {
  const { version } = JSON.parse(readFileSync(join(root, 'package.json'), 'utf8'));
  const styles = fingerprint(filesUnder(['src/styles', 'package-lock.json'])).slice(0, 8);
  const values = { RELEASE: commit ? `${version}+${commit}` : version, STYLES_VERSION: styles };
  return Object.entries(values).flatMap(([name, value]) => ['--define', `${name}='${value}'`]);
}

function setMapsAside(folder) {
  const maps = join(root, mapsOf(folder));
  rmSync(maps, { recursive: true, force: true });
  mkdirSync(maps);
  for (const file of filesUnder([folder]).filter((name) => name.endsWith('.map')))
    renameSync(join(root, file), join(maps, basename(file)));
}

function addLicences(folder) {
  for (const name of WITHOUT_SCRIPTS) {
    const read = (file) => readFileSync(join(root, 'node_modules', name, file), 'utf8');
    const { license } = JSON.parse(read('package.json'));
    const notice = `Package: ${name}\nLicense: "${license}"\n\n${read('LICENSE').trim()}\n\n${'-'.repeat(80)}\n`;
    appendFileSync(join(root, folder, '3rdpartylicenses.txt'), notice);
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
      // Each deployment writes its settings into it.
      .filter((name) => !name.endsWith('assets/js/core.js'))
      .map(compress),
  );
}

const fingerprintOfSources = () => fingerprint(filesUnder(SOURCES).filter((file) => !file.endsWith('.test.ts')));
/** Tells from which sources, and for a release at which commit, a folder was built. */
const markOf = (configuration) => join(root, buildFolders[configuration], '.built');

/** Gives the folder of a build that `npm test` is making meanwhile. */
export async function untilBuilt(configuration) {
  const sources = fingerprintOfSources();
  while (!readIfThere(markOf(configuration))?.startsWith(sources)) {
    if (existsSync(join(root, `test-results/${configuration}-build.log`)))
      throw new Error(`The ${configuration} build has failed.`);
    await pause(500);
  }
  return buildFolders[configuration];
}

/**
 * Gives the folder that holds the built client. What is delivered names its commit; tests take a build of any.
 * A plain one does without `first-pages.mjs`, in case that fails with a new version of the framework.
 */
export async function build(configuration, { commit = '', isPlain = false } = {}) {
  const folder = buildFolders[configuration];
  const mark = markOf(configuration);
  const built = `${fingerprintOfSources()} ${commit}`;
  const last = readIfThere(mark);
  if (!isPlain && (commit ? last === built : last?.startsWith(built))) return folder;
  await generate();
  const withFirstPages = configuration === 'production' && !isPlain;
  const options = [...definitions(commit), ...(withFirstPages ? ['--stats-json'] : [])];
  const { code, output } = await run('ng', ['build', '--configuration', configuration, ...options]);
  if (code !== 0) throw new Error(errorsOf(output));
  if (configuration === 'production' || configuration === 'phone') {
    setMapsAside(folder);
    addLicences(folder);
  }
  if (withFirstPages) await (await import('./first-pages.mjs')).prepareFirstPages(folder, mapsOf(folder));
  if (configuration === 'phone') writeFileManifest(folder);
  else await compressFiles(folder, configuration !== 'development');
  if (!isPlain) writeFileSync(mark, built);
  return folder;
}

/** The table of files and the warnings come first, and would hide what matters. */
function errorsOf(output) {
  return output.slice(Math.max(0, output.search(/^.*\[ERROR\]/m)));
}

// `npm run build`, or with `-- phone` or `-- plain`
if (process.argv[1] === fileURLToPath(import.meta.url)) {
  const [asked = 'production'] = process.argv.slice(2);
  const isPlain = asked === 'plain';
  const configuration = isPlain ? 'production' : asked;
  try {
    if (!(configuration in buildFolders)) throw new Error('npm run build [-- phone | plain]');
    console.log(`The files are in ${await build(configuration, { commit: commitOfSources(), isPlain })}/.`);
  } catch (error) {
    console.error(error.message);
    process.exitCode = 1;
  }
}
