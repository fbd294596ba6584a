// Finds the texts that screens and code ask for by key and that English doesn't have, and phrases put together in English order.
import { readdirSync, readFileSync } from 'node:fs';
import { join, relative } from 'node:path';
import { fileURLToPath } from 'node:url';
import { textsOf } from './texts.mjs';

const root = fileURLToPath(new URL('..', import.meta.url));

/** The places where a key stands; the first group holds the expression that it is part of. */
const PLACES = [
  // {{ 'a.b' | translate }}, [title]="(open ? 'a.b' : 'a.c') | translate"
  /(?:\{\{|="|\()((?:(?!\{\{|=")(?:\|\||[^;|]))*?)\|\s*translate\b/g,
  // translate.instant('a.b', values), translate.get(`a.${name}`)
  /\b(?:instant|instantHtml|translate\.get)\(([^,)]*)/g,
  // <pn-frame titleKey="a.b">, { titleKey: 'a.b' }
  /\b\w*[kK]ey\]?\s*[:=]\s*("[^"]*"|'[^']*')/g,
];

/** A key, or its beginning when the rest is made at run time. */
const KEY = /['"`]([A-Za-z]\w*(?:\.[\w-]+)*\.)(?:([\w-]+)['"`]|\$\{|['"`]\s*\+)/g;

/** A table of texts names its keys where nothing else tells them from other words: their first part is an area's name. */
const WORDS = /'([A-Za-z]\w*)((?:\.\w+)+)'/g;

/** A number, or another value, right before a text: no other language can put that into its own grammar. */
const GLUED = /\{\{(?:(?!\}\}|translate\b).)+\}\}\s+\{\{\s*'[\w.]+'\s*\|\s*translate\s*\}\}/gs;

function keysIn(source, areas) {
  const expressions = PLACES.flatMap((place) => [...source.matchAll(place)].map((match) => match[1]));
  const keys = expressions.flatMap((expression) => [...expression.matchAll(KEY)].map(([, group, name = '']) => group + name));
  const words = [...source.matchAll(WORDS)].filter(([, area]) => area in areas).map(([, area, rest]) => area + rest);
  return new Set([...keys, ...words]);
}

function hasText(texts, key) {
  const found = key.split('.').reduce((level, name) => (name ? level?.[name] : level), texts);
  return key.endsWith('.') ? typeof found === 'object' : typeof found === 'string';
}

const files = readdirSync(join(root, 'src/app'), { recursive: true, withFileTypes: true })
  .filter(({ name }) => /\.(ts|html)$/.test(name) && !name.endsWith('.test.ts'))
  .map(({ parentPath, name }) => join(parentPath, name));

/** One line for each missing text: the key and the file that asks for it. */
function missingTexts() {
  const texts = textsOf('en');
  return files.flatMap((file) =>
    [...keysIn(readFileSync(file, 'utf8'), texts)]
      .filter((key) => !hasText(texts, key))
      .map((key) => `${key} (${relative(root, file)})`),
  );
}

const missing = missingTexts();
if (missing.length) console.error(`English texts are missing:\n${missing.join('\n')}`);
const glued = files.flatMap((file) =>
  (readFileSync(file, 'utf8').match(GLUED) ?? []).map((phrase) => `${relative(root, file)}: ${phrase.replace(/\s+/g, ' ')}`),
);
if (glued.length) console.error(`One text with a {value} in it is needed for:\n${glued.join('\n')}`);
process.exitCode = missing.length || glued.length ? 1 : 0;
