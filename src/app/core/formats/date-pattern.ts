import dayjs from 'dayjs';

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

/** The parts of a date that are typed as numbers; a month's name counts as its number. */
const NUMBERS = /D+|M+|Y+|[Hh]+|m+/g;
const AFTERNOON = /p|\u0645/i;
const NOON = 12;
const MONTHS = 12;
/** Two digits of a year mean the hundred years up to this many from now. */
const YEARS_AHEAD = 20;

/**
 * Reads what a person typed by a pattern of any style, with any marks between the numbers or none;
 * null when it is no such date. Month names are those of the language `culture`.
 */
export function readDateText(text: string, pattern: string, culture = 'en'): Date | null {
  const tokens = numberTokens(toLibraryPattern(pattern), culture);
  const numbers = numbersIn(inLatinDigits(withNumberedMonth(text, culture)), tokens);
  const part = (letter: string) => numbers[tokens.findIndex((token) => token[0] === letter)];
  const now = new Date();
  const day = part('D') ?? (part('M') ? 1 : now.getDate());
  const month = part('M') ?? now.getMonth() + 1;
  const hour = part('H') ?? hourOfHalfDay(part('h'), AFTERNOON.test(text));
  const read = new Date(fullYear(part('Y'), now.getFullYear()), month - 1, day, hour, part('m') ?? 0);
  const isWritten = numbers.length > 0 && read.getDate() === day && read.getMonth() === month - 1 && read.getHours() === hour;
  return isWritten ? read : null;
}

/** In the order in which `writeDate` writes them. */
function numberTokens(letters: string, culture: string): string[] {
  const tokens: string[] = letters.match(NUMBERS) ?? [];
  const parts = ownWriterOf(letters, culture)?.formatToParts(new Date());
  if (!parts) return tokens;
  const place = (token: string) => parts.findIndex(({ type }) => type[0] === token[0].toLowerCase());
  return tokens.sort((one, other) => place(one) - place(other));
}

function numbersIn(text: string, tokens: string[]): number[] {
  const written = text.match(/\d+/g) ?? [];
  if (written.length === tokens.length) return written.map(Number);
  const [digits = ''] = written;
  if (written.length !== 1) return [];
  // A time may be its hour alone.
  if (/h/i.test(tokens[0]) && digits.length <= 2) return [Number(digits)];
  return splitDigits(
    digits,
    tokens.map((token) => token.length),
  );
}

/** 05032024 by the lengths 2, 2 and 4; the first number may lack its zero. */
function splitDigits(digits: string, lengths: number[]): number[] {
  const total = lengths.reduce((sum, length) => sum + length, 0);
  if (digits.length > total || digits.length < total - 1) return [];
  const padded = digits.padStart(total, '0');
  let start = 0;
  return lengths.map((length) => Number(padded.slice(start, (start += length))));
}

function hourOfHalfDay(hour: number | undefined, isAfternoon: boolean): number {
  if (hour === undefined || hour > NOON) return hour ?? 0;
  return (hour % NOON) + (isAfternoon ? NOON : 0);
}

function fullYear(year: number | undefined, thisYear: number): number {
  if (year === undefined || year > 99) return year ?? thisYear;
  const inThisCentury = thisYear - (thisYear % 100) + year;
  return inThisCentury > thisYear + YEARS_AHEAD ? inThisCentury - 100 : inThisCentury;
}

export function inLatinDigits(text: string): string {
  return text.replace(/[\u0660-\u0669\u06F0-\u06F9]/g, (digit) => String(digit.charCodeAt(0) & 0xf));
}

/** Some languages bend a month's name when a day stands beside it. */
const MONTH_FORMS: Intl.DateTimeFormatOptions[] = [
  { month: 'long', day: 'numeric' },
  { month: 'long' },
  { month: 'short', day: 'numeric' },
  { month: 'short' },
];

function withNumberedMonth(text: string, culture: string): string {
  const typed = text.toLowerCase();
  for (const form of MONTH_FORMS) {
    for (let at = 0; at < MONTHS; at++) {
      const name = nameOf(new Date(2000, at, 1), { part: 'month', ...form }, culture).toLowerCase();
      if (/^\D+$/.test(name) && typed.includes(name)) return typed.replace(name, ` ${at + 1} `);
    }
  }
  return text;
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

/** Making a writer takes far longer than writing with it, and lists write the same names again and again. */
const writers = new Map<string, Intl.DateTimeFormat>();

function writerOf(culture: string, options: Intl.DateTimeFormatOptions): Intl.DateTimeFormat {
  const key = culture + JSON.stringify(options);
  let writer = writers.get(key);
  if (!writer) writers.set(key, (writer = new Intl.DateTimeFormat(culture, options)));
  return writer;
}

function nameOf(value: Date, { part, ...options }: Name, culture: string): string {
  return (
    writerOf(culture, options)
      .formatToParts(value)
      .find(({ type }) => type === part)?.value ?? ''
  );
}

/**
 * Patterns with a month's name are written in the English order. For another language they only say which parts show:
 * "MMMM dd, yyyy" is "05. März 2024" and "2024年3月05日".
 */
function ownWriterOf(letters: string, culture: string): Intl.DateTimeFormat | undefined {
  if (culture.startsWith('en') || !letters.includes('MMM') || /h/i.test(letters)) return undefined;
  return writerOf(culture, {
    numberingSystem: 'latn',
    month: letters.includes('MMMM') ? 'long' : 'short',
    ...(letters.includes('ddd') && { weekday: letters.includes('dddd') ? 'long' : 'short' }),
    ...(letters.includes('D') && { day: letters.includes('DD') ? '2-digit' : 'numeric' }),
    ...(letters.includes('Y') && { year: 'numeric' }),
  });
}

/** Writes a date by a pattern of any style, with the names of the language `culture` ("ar-EG"). */
export function writeDate(value: Date, pattern: string, culture: string): string {
  const letters = toLibraryPattern(pattern);
  const own = ownWriterOf(letters, culture);
  if (own) return own.format(value);
  // Chinese names the half of the day before the hour.
  const ordered = culture.startsWith('zh') ? letters.replace(/(h+:mm) A/, 'A $1') : letters;
  return ordered.replace(/[YMDdHhmsA]+/g, (token) =>
    NAMES[token] ? nameOf(value, NAMES[token], culture) : dayjs(value).format(token),
  );
}
