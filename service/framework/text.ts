import { existsSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { fillText } from '@app/core/translate/fill-text';

/** A sentence of the service in the languages it speaks; `{name}` stands for a value, and plurals are written as in the client. */
export interface Text {
  en: string;
  ar: string;
  /** Tells two sentences apart that are equal in English only: the other languages find theirs under this. */
  as?: string;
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
  const sentence = code === 'ar' ? text.ar : catalogueOf(code)?.get(text.as ?? text.en);
  return fillText(sentence ?? text.en, values, code || 'en', (placeholder) => placeholder);
}

export { escapeHtml } from '@app/core/translate/escape-values';
