import { existsSync, readdirSync, readFileSync } from 'node:fs';
import { join } from 'node:path';
import { MemberFieldConfiguration } from '@app/core/state/member-fields';
import { Call } from '../framework/call';

type Names = Partial<Record<string, string>>;

/** The client's texts, which name every field of a person. The commands run in the project's folder. */
const SCREEN_TEXTS = join('src', 'texts');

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

/** What a field is called in headings, choices and messages: as the person's form calls it. */
export function fieldName(
  call: Call,
  { IsCustomField, ColumnKeyString, FieldConfigurationDto }: MemberFieldConfiguration,
): string {
  if (IsCustomField) return FieldConfigurationDto.Alias;
  const [language] = call.language.split('-');
  return namesIn(language)[ColumnKeyString] ?? namesIn('en')[ColumnKeyString] ?? ColumnKeyString;
}
