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
const NOON = 12;
/** Two digits of a year mean the hundred years up to this many from now. */
const YEARS_AHEAD = 20;

/** What a day without a year is meant for: something planned, a filter, a gift, a follow-up, or what may as well lie back as ahead. */
export type YearMeant = 'planned' | 'current' | 'given' | 'followUp' | 'either';

/** So many months this year's day may lie back and ahead; beyond that next or last year's is meant. */
const REACH: Record<YearMeant, readonly [back: number, ahead: number]> = {
  planned: [1, 12],
  current: [12, 12],
  given: [12, 1],
  // Most are still to be done, and those written down afterwards were so lately.
  followUp: [3, 9],
  either: [9, 9],
};

/** The digits of a date by the letter of their part: `{ D: '5', M: '3' }`. */
type Parts = Readonly<Record<string, string | undefined>>;

/**
 * Reads what a person typed by a pattern of any style, with any marks between the numbers or none; null when it is no
 * such date. Month names are English or those of the language `culture`.
 */
export function readDateText(text: string, pattern: string, culture = 'en', meant: YearMeant = 'planned'): Date | null {
  const letters = numberLetters(toLibraryPattern(pattern), culture);
  const typed = inLatinDigits(text).toLowerCase();
  const parts = (letters.includes('M') && besideMonthName(typed, letters, culture)) || partsOf(typed, letters);
  const now = new Date();
  const year = parts && fullYear(parts['Y'], now.getFullYear());
  if (!parts || !year) return null;
  const part = (letter: string) => (parts[letter] === undefined ? undefined : Number(parts[letter]));
  const day = part('D') ?? (parts['M'] ? 1 : now.getDate());
  const month = part('M') ?? now.getMonth() + 1;
  const typedHour = part('H') ?? part('h');
  const hour = typedHour === undefined ? 0 : hourOfDay(typedHour, typed);
  const isYearLeftOut = letters.includes('Y') && !parts['Y'];
  const read = new Date(year + (isYearLeftOut ? yearsUntil(month, day, now, meant) : 0), month - 1, day, hour, part('m') ?? 0);
  // Where summer time begins at midnight, that day begins at one o'clock.
  const isHour = typedHour === undefined || read.getHours() === hour;
  return read.getDate() === day && read.getMonth() === month - 1 && isHour ? read : null;
}

function yearsUntil(month: number, day: number, now: Date, meant: YearMeant): number {
  const months = dayjs(new Date(now.getFullYear(), month - 1, day)).diff(dayjs(now).startOf('day'), 'month', true);
  const [back, ahead] = REACH[meant];
  return months > ahead ? -1 : Number(months < -back);
}

/** In the order in which `writeDate` writes them. */
function numberLetters(pattern: string, culture: string): string[] {
  const letters = (pattern.match(NUMBERS) ?? []).map(([letter]) => letter);
  const parts = ownWriterOf(pattern, culture)?.formatToParts(new Date());
  if (!parts) return letters;
  const place = (letter: string) => parts.findIndex(({ type }) => type[0] === letter.toLowerCase());
  return letters.sort((one, other) => place(one) - place(other));
}

function partsOf(text: string, letters: string[]): Parts | null {
  const written = text.match(/\d+/g) ?? [];
  const [first = ''] = written;
  if (written.length === 1 && letters.length > 1) return partsOfDigits(first, letters);
  if (written.length === 3 && letters.includes('D')) {
    // These two have one order everywhere.
    if (first.length === 4) return zip(['Y', 'M', 'D'], written);
    if (/\d\s*\.\s*\d+\s*\.\s*\d/.test(text)) return zip(['D', 'M', 'Y'], written);
  }
  const isDayFirst = written.length === 2 && /\d\s*\.\s*(0?\d|1[0-2])\s*\.\s*$/.test(text);
  if (isDayFirst && letters.includes('D')) return zip(['D', 'M'], written);
  return zip(letters, written) ?? zip(withoutYear(letters), written);
}

/** 05032024, 050324 or 0503; the first number may lack its zero. A time may be its hour alone. */
function partsOfDigits(digits: string, letters: string[]): Parts | null {
  if (/h/i.test(letters[0]) && digits.length <= 2) return { [letters[0]]: digits };
  const isYear = /^(19|20)\d\d$/.test(digits);
  for (const yearLength of isYear ? [4, 2] : [4, 2, 0]) {
    const taken = yearLength ? letters : withoutYear(letters);
    const lengths = taken.map((letter) => (letter === 'Y' ? yearLength : 2));
    const total = lengths.reduce((sum, length) => sum + length, 0);
    if (digits.length > total || digits.length < total - 1) continue;
    const padded = digits.padStart(total, '0');
    let start = 0;
    return zip(
      taken,
      lengths.map((length) => padded.slice(start, (start += length))),
    );
  }
  return null;
}

const withoutYear = (letters: string[]) => letters.filter((letter) => letter !== 'Y');

function zip(letters: string[], numbers: string[]): Parts | null {
  if (!numbers.length || letters.length !== numbers.length) return null;
  return Object.fromEntries(letters.map((letter, at) => [letter, numbers[at]]));
}

/** What a clock with twelve hours adds to the number, in any of the languages. */
const MORNING = /\d[\s\u200e\u200f]*[a\u0635]|\u4e0a\u5348/;
const AFTERNOON = /\d[\s\u200e\u200f]*[p\u0645]|\u4e0b\u5348/;

/** Behind "06:15 AM", a typed " pm" takes its place. */
const REPLACED = /([ap]\.?\s?m\.?|[\u0635\u0645])(?=[\s\u200e\u200f]*[ap\u0635\u0645])/g;

function hourOfDay(hour: number, typed: string): number {
  const text = typed.replace(REPLACED, '');
  if (AFTERNOON.test(text) && hour < NOON) return hour + NOON;
  return MORNING.test(text) && hour === NOON ? 0 : hour;
}

/** Null when no year is written like that. */
function fullYear(digits: string | undefined, thisYear: number): number | null {
  if (!digits) return thisYear;
  const year = Number(digits);
  if (digits.length === 4 && year >= 1000) return year;
  if (digits.length !== 2) return null;
  const inThisCentury = thisYear - (thisYear % 100) + year;
  return inThisCentury > thisYear + YEARS_AHEAD ? inThisCentury - 100 : inThisCentury;
}

export function inLatinDigits(text: string): string {
  return text.replace(/[\u0660-\u0669\u06F0-\u06F9\uFF10-\uFF19]/g, (digit) => String(digit.charCodeAt(0) & 0xf));
}

/** Some languages bend a month's name when a day stands beside it. */
const MONTH_FORMS: Intl.DateTimeFormatOptions[] = [
  { month: 'long', day: 'numeric' },
  { month: 'long' },
  { month: 'short', day: 'numeric' },
  { month: 'short' },
];
const MONTHS = Array.from({ length: 12 }, (_, at) => at);

/** "5 Jan 2026" or "Jan 5" in whatever order the pattern has, as the name says which number is no month. */
function besideMonthName(text: string, letters: string[], culture: string): Parts | null {
  const numbered = /(\d+)\s*\u6708/.exec(text);
  const month = numbered ? Number(numbered[1]) : monthNamedIn(text, culture);
  if (!month) return null;
  const written = text.replace(numbered?.[0] ?? '', ' ').match(/\d+/g) ?? [];
  const rest = letters.includes('D') ? ['D'] : [];
  if (written.length > rest.length) rest.push('Y');
  if (written[0]?.length === 4) rest.reverse();
  if (!written.length && !rest.length) return { M: String(month) };
  const parts = zip(rest, written);
  return parts && { ...parts, M: String(month) };
}

function monthNamedIn(text: string, culture: string): number | null {
  // From three letters on, the beginning of a name stands for it.
  const words = bare(text).match(/\p{L}{3,}/gu) ?? [];
  for (const language of new Set([culture, 'en'])) {
    const names = MONTHS.map((at) =>
      MONTH_FORMS.map((form) => bare(nameOf(new Date(2000, at, 1), { part: 'month', ...form }, language)).replace('.', '')),
    );
    const monthOf = (isNamed: (name: string, word: string) => boolean) =>
      names.findIndex((forms) => forms.some((name) => words.some((word) => isNamed(name, word)))) + 1;
    const month = monthOf((name, word) => name === word) || monthOf((name, word) => name.startsWith(word));
    if (month) return month;
  }
  return null;
}

/** Without the small marks that hasty writers leave out. */
const bare = (text: string) => text.toLowerCase().normalize('NFD').replace(/\p{M}/gu, '');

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
