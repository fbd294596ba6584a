// Holds every language to English: the same texts of the client, the same sentences of the service, and in each the same
// values, choices and markup. `node tools/translations.mjs de ru` looks at these languages only.
import { readFileSync } from 'node:fs';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import ts from 'typescript';
import { filesUnder, readIfThere, root } from './shell.mjs';
import { languages, textsOf } from './texts.mjs';

const ARABIC = /\p{Script=Arabic}/u;
/** Who writes the family name first greets with the whole name. */
const WHOLE_NAME = /\[FULL_NAME\]|\[LAST_NAME\]\[FIRST_NAME\]/g;
const MOST_SHOWN = 40;

/** `{ a: { b: 'Text' } }` as a map from 'a.b'. */
export function flatten(texts, path = '') {
  return new Map(
    Object.entries(texts).flatMap(([name, value]) =>
      typeof value === 'object' ? [...flatten(value, `${path}${name}.`)] : [[path + name, value]],
    ),
  );
}

/** The service's sentences by their English one or what tells it apart, each with its file: `{ en, ar }`, or the two side by side in a call. */
export function serviceSentences() {
  const found = new Map();
  for (const file of filesUnder(['service']).filter((name) => /(?<!\.test)\.ts$/.test(name))) {
    const add = (en, ar, as) =>
      en &&
      ar &&
      ts.isStringLiteralLike(en) &&
      ts.isStringLiteralLike(ar) &&
      found.set(as?.text ?? en.text, { en: en.text, ar: ar.text, file });
    const visit = (node) => {
      if (ts.isObjectLiteralExpression(node)) {
        add(...['en', 'ar', 'as'].map((language) => node.properties.find(({ name }) => name?.text === language)?.initializer));
      } else if (ts.isCallExpression(node) && !file.includes('demo')) {
        const at = node.arguments.findIndex(({ text }) => ARABIC.test(text ?? ''));
        if (at > 0) add(node.arguments[at - 1], node.arguments[at]);
      }
      ts.forEachChild(node, visit);
    };
    visit(ts.createSourceFile(file, readFileSync(join(root, file), 'utf8'), ts.ScriptTarget.Latest));
  }
  return found;
}

/** The values and choices that a text names. Plural forms differ from language to language, so they don't count. */
function valuesIn(text) {
  return braced(text).flatMap(({ inner }) => {
    const [, name, kind, cases = ''] = /^\s*(\w+)\s*(?:,\s*(plural|select)\s*,(.*))?$/s.exec(inner) ?? [];
    if (!name) return [`unreadable {${inner}}`];
    const choices = braced(cases);
    if (kind && !choices.some(({ before }) => before === 'other')) return [`{${name}} without "other"`];
    return [
      `{${name}}`,
      ...choices.flatMap(({ before, inner }) => [...(kind === 'select' ? [`${name}=${before}`] : []), ...valuesIn(inner)]),
    ];
  });
}

/** What stands in the outermost braces, with the words before each pair. */
function braced(text) {
  const pairs = [];
  let [depth, start, end] = [0, 0, 0];
  for (const { 0: sign, index } of text.matchAll(/[{}]/g)) {
    if (sign === '{' && depth++ === 0) start = index;
    if (sign === '}' && --depth === 0) {
      pairs.push({ before: text.slice(end, start).trim(), inner: text.slice(start + 1, index) });
      end = index + 1;
    }
  }
  return depth ? [...pairs, { before: '', inner: '…' }] : pairs;
}

export function shapeOf(text) {
  // A language that runs from right to left may isolate a value with <bdi>.
  const markup = text.replace(WHOLE_NAME, '[FIRST_NAME]').match(/<(?!\/?bdi)\/?[a-z][^<>]*>|\[[A-Z]\w+\]/g) ?? [];
  return [...new Set([...valuesIn(text), ...markup])].sort().join(' ');
}

function differences(english, translated) {
  const faults = [...translated.keys()].filter((key) => !english.has(key)).map((key) => `English has no such text: ${key}`);
  for (const [key, text] of english) {
    const own = translated.get(key);
    if (own === undefined || (text && !own)) faults.push(`missing: ${key}`);
    else if (shapeOf(own) !== shapeOf(text)) faults.push(`${key}: has "${shapeOf(own)}" where English has "${shapeOf(text)}"`);
  }
  return faults;
}

/** The service's sentences in another language, by the same keys. */
export function translatedSentences(language, sentences) {
  if (language === 'ar') return new Map([...sentences].map(([key, { ar }]) => [key, ar]));
  return new Map(Object.entries(JSON.parse(readIfThere(join(root, `service/texts/${language}.json`)) ?? '{}')));
}

function faultsOf(language, sentences) {
  return [
    ...differences(flatten(textsOf('en')), flatten(textsOf(language))).map((fault) => `src/texts/${language}: ${fault}`),
    ...differences(new Map([...sentences].map(([key, { en }]) => [key, en])), translatedSentences(language, sentences)).map(
      (fault) => `service/texts/${language}.json: ${fault}`,
    ),
  ];
}

if (process.argv[1] === fileURLToPath(import.meta.url)) {
  const named = process.argv.slice(2);
  const sentences = serviceSentences();
  for (const language of named.length ? named : languages.filter((one) => one !== 'en')) {
    const faults = faultsOf(language, sentences);
    if (!faults.length) continue;
    console.error(faults.slice(0, MOST_SHOWN).join('\n'), faults.length > MOST_SHOWN ? `\n… ${faults.length} in all` : '');
    process.exitCode = 1;
  }
}
