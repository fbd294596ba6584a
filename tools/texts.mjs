// Puts the texts of all areas together: src/texts/<language>/<area>.json → generated/app/translate/app.<language>.json
import { mkdirSync, readdirSync, readFileSync, writeFileSync } from 'node:fs';
import { fileURLToPath } from 'node:url';
import { join } from 'node:path';

const root = fileURLToPath(new URL('..', import.meta.url));
export const languages = ['ar', 'da', 'de', 'en', 'es', 'fr', 'it', 'pt', 'ro', 'ru', 'zh'];

/** A key that two areas give different texts stops the build. */
function merge(into, from, path, file) {
  for (const [name, value] of Object.entries(from)) {
    const key = [...path, name];
    if (typeof value === 'object') merge((into[name] ??= {}), value, key, file);
    else if (name in into && into[name] !== value) throw new Error(`${file}: ${key.join('.')} has another text elsewhere.`);
    else into[name] = value;
  }
}

export function textsOf(language) {
  const folder = join(root, 'src/texts', language);
  const texts = {};
  let files = [];
  try {
    files = readdirSync(folder)
      .filter((name) => name.endsWith('.json'))
      .sort();
  } catch {
    // A language without texts of its own falls back to English.
  }
  for (const name of files) merge(texts, JSON.parse(readFileSync(join(folder, name), 'utf8')), [], `${language}/${name}`);
  return texts;
}

/** English stands in for what a language lacks, so that a browser loads one file. */
function filledUp(own = {}, english) {
  const fill = ([name, text]) => [name, typeof text === 'object' ? filledUp(own[name], text) : (own[name] ?? text)];
  return { ...own, ...Object.fromEntries(Object.entries(english).map(fill)) };
}

export function writeTexts() {
  const target = join(root, 'generated/app/translate');
  mkdirSync(target, { recursive: true });
  const english = textsOf('en');
  for (const language of languages) {
    writeFileSync(join(target, `app.${language}.json`), JSON.stringify(filledUp(textsOf(language), english)));
  }
}

if (process.argv[1] === fileURLToPath(import.meta.url)) writeTexts();
