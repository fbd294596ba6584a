// The files of the pages on which visits begin. The build leaves hundreds of small ones, and on a phone's line each
// row of them is a wait: here they are put together so that such a page needs a few, and hardly any code besides its own.
import { readFileSync, rmSync, writeFileSync } from 'node:fs';
import { createRequire } from 'node:module';
import { basename, join } from 'node:path';
import { pathToFileURL } from 'node:url';
import { firstPages } from '../src/app/core/start/first-pages.ts';
import { readIfThere, root, run } from './shell.mjs';

/** The bundler that the framework's own build uses comes with it. */
const ofFramework = createRequire(createRequire(import.meta.url).resolve('@angular/build'));

/** One more file costs a page about as much as so many bytes of code that it doesn't use. */
const COST_OF_A_FILE = 10_000;

/** @typedef {{ files: Set<string>, pages: Set<string>, forStaff: boolean, bytes: number }} Group */

/** What the kit's parts follow in this program comes with the first area that uses them, not with the start. */
const KIT_SETTINGS = [
  { kit: '@angular/cdk/fesm2022/_overlay-module-chunk.mjs', settings: 'src/app/shared/dialogs/overlay-settings.ts' },
  { kit: '@angular/material/fesm2022/dialog.mjs', settings: 'src/app/shared/dialogs/dialog-settings.ts' },
  { kit: '@angular/material/fesm2022/_form-field-chunk.mjs', settings: 'src/app/shared/forms/field-settings.ts' },
];

/**
 * Runs when the program has arrived and before it begins, so that `first-requests` asks for the page's files meanwhile. It
 * has a file of its own because a request from within the program's long first turn takes much longer to send.
 */
const HERALD = { name: 'main-herald.js', code: 'globalThis.programIsHere?.();' };

/** Members never come to what lies behind these alone. */
const STAFF_DOORS = [
  'shell/core-pages/core-pages.module',
  'shell/dashboard/dashboard.module',
  'member-dashboard/member-dashboard.module',
];

/** Sources that would use a part of the kit before anything has told it how. */
export function sourcesWithoutSettings(inputs, { kit, settings }) {
  if (!Object.keys(inputs).some((file) => file.endsWith(kit)))
    throw new Error(`tools/first-pages.mjs: nothing uses ${kit} any more.`);
  const importsOf = (file, kind) => (inputs[file]?.imports ?? []).filter((one) => one.kind === kind).map(({ path }) => path);
  const without = [];
  const starts = new Set(['src/main.ts']);
  for (const start of starts) {
    const needed = new Set([start]);
    for (const file of needed) importsOf(file, 'import-statement').forEach((path) => needed.add(path));
    if (needed.has(settings)) continue;
    // The dialog in `core` is opened by the dialogs' own service.
    if ([...needed].some((file) => file.endsWith(kit)) && !start.startsWith('src/app/core/')) without.push(start);
    else for (const file of needed) importsOf(file, 'dynamic-import').forEach((path) => starts.add(path));
  }
  return without;
}

/** What each file of the build needs at once, and which begins with which source. */
function readStats(stats) {
  const entries = {};
  const files = {};
  for (const [name, { entryPoint, imports, bytes }] of Object.entries(stats.outputs)) {
    if (!name.endsWith('.js')) continue;
    const pathsOf = (wanted) => imports.filter(({ kind }) => kind === wanted).map(({ path }) => path);
    files[name] = { bytes, imports: pathsOf('import-statement'), opens: pathsOf('dynamic-import') };
    if (entryPoint) entries[entryPoint.replace(/^src\/(app\/)?|\.ts$/g, '')] = name;
  }
  const beginningWith = (source) => {
    if (!entries[source]) throw new Error(`No file of the build begins with src/app/${source}, which the first pages name.`);
    return entries[source];
  };
  return { beginningWith, files };
}

function filesFrom(start, files, found = new Set()) {
  for (const name of start) {
    if (found.has(name) || !files[name]) continue;
    found.add(name);
    filesFrom(files[name].imports, files, found);
  }
  return found;
}

/** What members and visitors may come to, at once or later. */
function filesForEverybody({ beginningWith, files }) {
  const doors = STAFF_DOORS.map(beginningWith);
  const found = new Set([beginningWith('main')]);
  for (const file of found) {
    const next = [...files[file].imports, ...files[file].opens].filter((name) => files[name] && !doors.includes(name));
    next.forEach((name) => found.add(name));
  }
  return found;
}

const union = (a, b) => new Set([...a, ...b]);

/** What all pages together load, in bytes. */
const costOf = ({ pages, bytes }) => pages.size * (bytes + COST_OF_A_FILE);

/** Two files that need each other could not start. */
function wouldCircle(a, b, groups, files) {
  const groupOf = new Map(groups.flatMap((group) => [...group.files].map((file) => [file, group])));
  const [joined, seen] = [new Set([a, b]), new Set()];
  const next = (group) => [...group.files].flatMap((file) => files[file].imports).map((file) => groupOf.get(file));
  const leadsBack = (group) => {
    if (joined.has(group)) return true;
    if (!group || seen.has(group)) return false;
    seen.add(group);
    return next(group).some(leadsBack);
  };
  return [a, b].some((start) => next(start).some((group) => !joined.has(group) && leadsBack(group)));
}

/** Puts together what the same pages use, then what costs them less as one file than as two. */
export function groupFiles(pages, files, forEverybody) {
  const bySharing = {};
  const first = new Set(pages.flatMap((page) => [...page.files]));
  for (const file of first) {
    const users = pages.filter((page) => page.files.has(file));
    const names = users.map(({ name }) => name);
    const forStaff = users.every((page) => page.forStaff) && !forEverybody.has(file);
    const group = (bySharing[[forStaff, ...names].join()] ??= { files: new Set(), pages: new Set(names), forStaff, bytes: 0 });
    group.files.add(file);
    group.bytes += files[file].bytes;
  }
  /** @type {Group[]} */
  let groups = Object.values(bySharing);
  for (;;) {
    const pairs = groups.flatMap((a, index) =>
      groups.slice(index + 1).map((b) => {
        const joined = { ...a, files: union(a.files, b.files), pages: union(a.pages, b.pages), bytes: a.bytes + b.bytes };
        return { a, b, joined, gain: costOf(a) + costOf(b) - costOf(joined) };
      }),
    );
    const best = pairs
      .filter(({ a, b, gain }) => gain > 0 && a.forStaff === b.forStaff)
      .sort((one, other) => other.gain - one.gain)
      .find(({ a, b }) => !wouldCircle(a, b, groups, files));
    if (!best) return groups;
    groups = [...groups.filter((group) => group !== best.a && group !== best.b), best.joined];
  }
}

function withMap(file, maps) {
  const map = readIfThere(join(maps, `${basename(file)}.map`));
  return map ? { code: readFileSync(file, 'utf8'), map } : null;
}

/** Builds the files anew from those that are there; the program itself stays one file. */
async function bundle(folder, maps, main, groups) {
  const { rolldown } = await import(pathToFileURL(ofFramework.resolve('rolldown')));
  const groupOf = new Map(groups.flatMap((group, index) => [...group.files].map((file) => [join(folder, file), `${index}`])));
  const build = await rolldown({
    input: { main: join(folder, main) },
    preserveEntrySignatures: 'allow-extension',
    // With the maps of the first step, those of this one lead to the sources.
    plugins: [{ name: 'maps', load: (file) => withMap(file, maps) }],
  });
  const { output } = await build.generate({
    minify: { mangle: true, compress: false },
    sourcemap: 'hidden',
    entryFileNames: '[name]-[hash].js',
    chunkFileNames: 'chunk-[hash].js',
    intro: ({ name }) => (name === 'main' ? `import './${HERALD.name}';` : ''),
    codeSplitting: {
      includeDependenciesRecursively: false,
      groups: [
        { name: 'main', tags: ['$initial'], priority: 1 },
        { name: (file) => groupOf.get(file) ?? null, debugName: 'first pages' },
      ],
    },
  });
  await build.close();
  return output.filter(({ type }) => type === 'chunk');
}

/** The script that asks for files, texts and data while the program is on its way. */
async function firstRequests(program, filesOfPages) {
  const { build } = await import('esbuild');
  const { outputFiles } = await build({
    absWorkingDir: root,
    entryPoints: ['src/app/core/start/first-requests.ts'],
    define: { PROGRAM: JSON.stringify([HERALD.name, program]), FILES_OF_FIRST_PAGES: JSON.stringify(filesOfPages) },
    bundle: true,
    minify: true,
    format: 'iife',
    target: 'es2022',
    write: false,
    logLevel: 'silent',
  });
  return outputFiles[0].text.trim().replaceAll('</', '<\\/');
}

/** Changes a production build, and the folder of its maps, in place. */
export async function prepareFirstPages(name, nameOfMaps) {
  const [folder, maps] = [join(root, name), join(root, nameOfMaps)];
  const statsFile = join(folder, 'browser-stats.json');
  const stats = JSON.parse(readFileSync(statsFile, 'utf8'));
  rmSync(statsFile);
  for (const part of KIT_SETTINGS) {
    const forgetful = sourcesWithoutSettings(stats.inputs, part);
    if (forgetful.length) throw new Error(`Import ${part.settings} in ${forgetful.join(', ')}.`);
  }
  const { beginningWith, files } = readStats(stats);
  const main = beginningWith('main');
  const program = filesFrom([main], files);
  const pages = firstPages.map(({ path, sources, forStaff = false }) => {
    const needed = filesFrom(sources.map(beginningWith), files);
    return { name: String(path), forStaff, files: new Set([...needed].filter((file) => !program.has(file))) };
  });

  const output = await bundle(folder, maps, main, groupFiles(pages, files, filesForEverybody({ beginningWith, files })));
  for (const file of Object.keys(files)) {
    if (!output.some(({ moduleIds }) => moduleIds.includes(join(folder, file)))) continue;
    rmSync(join(folder, file));
    rmSync(join(maps, `${file}.map`), { force: true });
  }
  for (const { fileName, code, map } of output) {
    writeFileSync(join(folder, fileName), code);
    writeFileSync(join(maps, `${fileName}.map`), JSON.stringify(map));
  }
  writeFileSync(join(folder, HERALD.name), HERALD.code);

  const newName = new Map(output.flatMap(({ fileName, moduleIds }) => moduleIds.map((file) => [file, fileName])));
  const newMain = newName.get(join(folder, main));
  const filesOf = (page) => {
    const own = new Set([...page.files].map((file) => newName.get(join(folder, file))));
    // The bundler's own helpers may lie in one more file.
    const needed = output.filter(({ fileName }) => own.has(fileName)).flatMap(({ imports }) => imports);
    return [...new Set([...own, ...needed])].filter((file) => file !== newMain);
  };
  const index = join(folder, 'index.html');
  const before = readFileSync(index, 'utf8').replaceAll(main, newMain);
  const place = /<script src="assets\/js\/server-config\.js"><\/script>/;
  if (!place.test(before))
    throw new Error('src/index.html no longer loads server-config.js the way that the first requests need.');
  const script = await firstRequests(newMain, pages.map(filesOf));
  writeFileSync(
    index,
    before.replace(place, (found) => `${found}<script>${script}</script>`),
  );

  // The service worker checks the files against its list.
  const { code, output: said } = await run('ngsw-config', [name, 'ngsw-config.json']);
  if (code !== 0) throw new Error(said);
}
