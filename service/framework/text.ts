import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';

/** A sentence of the service in the languages it speaks; `{name}` stands for a value. */
export interface Text {
  en: string;
  ar: string;
}

export type Values = Record<string, string | number>;

/** Further languages: `<language>.json`, from the English sentence to its translation. The commands run in the project's folder. */
const CATALOGUE_FOLDER = join('service', 'texts');

const catalogues = new Map<string, Map<string, string>>();

function catalogueOf(language: string): Map<string, string> | undefined {
  if (!/^[a-z]{2}$/.test(language)) return undefined;
  if (!catalogues.has(language)) {
    const file = join(CATALOGUE_FOLDER, `${language}.json`);
    catalogues.set(language, new Map(existsSync(file) ? Object.entries(JSON.parse(readFileSync(file, 'utf8'))) : []));
  }
  return catalogues.get(language);
}

/** A language that lacks the sentence reads the English one. */
export function say(text: Text, language: string, values: Values = {}): string {
  const [code] = language.split('-');
  const sentence = code === 'ar' ? text.ar : (catalogueOf(code)?.get(text.en) ?? text.en);
  return sentence.replace(/\{(\w+)\}/g, (placeholder, name) => String(values[name] ?? placeholder));
}

export { escapeHtml } from '@app/core/translate/escape-values';
