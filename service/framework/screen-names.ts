import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';

type Names = Partial<Record<string, string>>;

/** The client's texts, which name every field of a person. The commands run in the project's folder. */
const SCREEN_TEXTS = join('src', 'texts');

/** Parts that say less than what they belong to; which label the later names have is each church's choice. */
const VAGUE = ['Name', 'SecondName', 'ThirdName', 'FourthName'];

const known = new Map<string, Names>();

function namesIn(language: string): Names {
  const found = known.get(language);
  if (found) return found;
  const folder = join(SCREEN_TEXTS, language);
  const files = /^[a-z]{2}$/.test(language) && existsSync(folder) ? readdirSync(folder) : [];
  const areas = files
    .filter((name) => name.endsWith('.json'))
    .map((name) => JSON.parse(readFileSync(join(folder, name), 'utf8')));
  const names: Names = Object.assign({}, ...areas.map((texts) => texts.manageMemberFields?.fields));
  known.set(language, names);
  return names;
}

/** What the person's form calls a field. */
export function screenName(language: string, field: string): string | undefined {
  return namesIn(language.split('-')[0])[field] ?? namesIn('en')[field];
}

/** What the screen calls the value at a path such as "Name.FirstName"; its last name in words where no form names it. */
export function nameOfPath(language: string, path: string): string {
  // Records spell this one field otherwise than the screens' texts.
  const parts = path.split('.').map((part) => (part === 'Birthdate' ? 'BirthDate' : part));
  const telling = parts.filter((part) => !VAGUE.includes(part)).findLast((part) => screenName(language, part));
  return screenName(language, telling ?? (parts.includes('Name') ? 'Name' : '')) ?? inWords(parts);
}

/** "Sender Name" for "Guests.0.SenderName". */
function inWords(parts: string[]): string {
  const name = parts.findLast((part) => Number.isNaN(Number(part))) ?? '';
  return name.replace(/(?<=[a-z])(?=[A-Z])/g, ' ');
}
