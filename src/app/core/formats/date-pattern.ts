import dayjs from 'dayjs';
import customParseFormat from 'dayjs/plugin/customParseFormat';

dayjs.extend(customParseFormat);

/**
 * Date patterns come in three styles: churches' settings write "dd/MM/yyyy hh:mm tt", the framework
 * "dd/MM/yyyy hh:mm a", the date library "DD/MM/YYYY hh:mm A". No letters mean two things between
 * them, so any style is read as it stands and turned into the one that a formatter needs.
 */
const LETTERS = /y+|Y+|d+|D+|E+|tt|[aA]/g;

const isWeekday = (letters: string) => letters[0] === 'E' || letters.length > 2;

function framework(letters: string): string {
  if (/^(tt|[aA])$/.test(letters)) return 'a';
  if (/^y/i.test(letters)) return letters.toLowerCase();
  return isWeekday(letters) ? 'E'.repeat(letters.length) : letters.toLowerCase();
}

function library(letters: string): string {
  if (/^(tt|[aA])$/.test(letters)) return 'A';
  if (/^y/i.test(letters)) return letters.toUpperCase();
  return isWeekday(letters) ? 'd'.repeat(Math.max(letters.length, 3)) : letters.toUpperCase();
}

export const toFrameworkPattern = (pattern: string): string => pattern.replace(LETTERS, framework);
export const toLibraryPattern = (pattern: string): string => pattern.replace(LETTERS, library);

/** Reads what a person typed by a pattern of any style; null when it is no such date. */
export function readDateText(text: string, pattern: string): Date | null {
  const read = dayjs(text.trim(), toLibraryPattern(pattern));
  return read.isValid() ? read.toDate() : null;
}

type Name = Intl.DateTimeFormatOptions & { part: Intl.DateTimeFormatPartTypes };

/** The names that a language gives to a month, a weekday and the halves of the day. */
const NAMES: Readonly<Record<string, Name>> = {
  MMMM: { part: 'month', month: 'long' },
  MMM: { part: 'month', month: 'short' },
  dddd: { part: 'weekday', weekday: 'long' },
  ddd: { part: 'weekday', weekday: 'short' },
  A: { part: 'dayPeriod', hour: 'numeric', hour12: true },
};

function nameOf(value: Date, { part, ...options }: Name, culture: string): string {
  return new Intl.DateTimeFormat(culture, options).formatToParts(value).find(({ type }) => type === part)?.value ?? '';
}

/** Writes a date by a pattern of any style, with the names of the language `culture` ("ar-EG"). */
export function writeDate(value: Date, pattern: string, culture: string): string {
  const letters = toLibraryPattern(pattern);
  // Some languages bend a month's name when a day stands beside it.
  const beside: Intl.DateTimeFormatOptions = letters.includes('D') ? { day: 'numeric' } : {};
  return letters.replace(/[YMDdHhmsA]+/g, (token) => {
    const name = NAMES[token];
    if (!name) return dayjs(value).format(token);
    return nameOf(value, name.part === 'month' ? { ...name, ...beside } : name, culture);
  });
}
