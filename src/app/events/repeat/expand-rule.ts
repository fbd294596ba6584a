import { DAY_IN_MS, dayNumber, dayOfNumber } from './day-number';

/** A repeating item. Days are written "YYYY-MM-DD"; a time behind them is ignored. */
export interface Series {
  /**
   * An iCalendar rule such as "FREQ=WEEKLY;INTERVAL=2;BYDAY=TU,TH". Understood are FREQ from DAILY to YEARLY, INTERVAL,
   * BYDAY (in a month also "2SU" or "-1FR"), BYMONTHDAY, UNTIL and WKST.
   */
  rule: string;
  start: string;
  /** Days that are left out. */
  exceptions?: readonly string[];
}

/** In the order of `Date.getDay`. */
export const DAY_CODES = ['SU', 'MO', 'TU', 'WE', 'TH', 'FR', 'SA'];

type Terms = Partial<Record<string, string>>;

/** The days of the series from one day to another, both included. The calendar and the service both count with this. */
export function expandRule({ rule, start, exceptions = [] }: Series, from: string, to: string): string[] {
  const terms: Terms = Object.fromEntries(
    rule
      .replace(/^RRULE:/, '')
      .split(';')
      .map((term) => term.split('=')),
  );
  const until = terms['UNTIL'] ? dayNumber(terms['UNTIL'].replace(/^(\d{4})(\d\d)/, '$1-$2-')) : Infinity;
  const first = dayNumber(start);
  const last = Math.min(dayNumber(to), until);
  const fallsOn = dayTest(terms, first);
  const leftOut = new Set(exceptions.map(dayNumber));
  const days: string[] = [];
  for (let day = Math.max(first, dayNumber(from)); day <= last; day++) {
    if (fallsOn(day) && !leftOut.has(day)) days.push(dayOfNumber(day));
  }
  return days;
}

function dayTest(terms: Terms, first: number): (day: number) => boolean {
  const interval = Number(terms['INTERVAL']) || 1;
  const byDay = terms['BYDAY']?.split(',');
  const start = dateOf(first);
  const isInTurn = (periodsSinceStart: number) => periodsSinceStart % interval === 0;
  const monthsSinceStart = (date: Date) =>
    (date.getUTCFullYear() - start.getUTCFullYear()) * 12 + date.getUTCMonth() - start.getUTCMonth();
  const monthDays = terms['BYMONTHDAY']?.split(',').map(Number) ?? [start.getUTCDate()];
  const isDayOfMonth = (date: Date) =>
    byDay ? namesInMonth(date).some((name) => byDay.includes(name)) : monthDays.includes(date.getUTCDate());

  switch (terms['FREQ']) {
    case 'DAILY':
      return (day) => isInTurn(day - first);
    case 'WEEKLY': {
      const weekStart = first - ((start.getUTCDay() - DAY_CODES.indexOf(terms['WKST'] ?? 'MO') + 7) % 7);
      const weekdays = byDay ?? [codeOf(start)];
      return (day) => isInTurn(Math.floor((day - weekStart) / 7)) && weekdays.includes(codeOf(dateOf(day)));
    }
    case 'MONTHLY':
      return (day) => isInTurn(monthsSinceStart(dateOf(day))) && isDayOfMonth(dateOf(day));
    case 'YEARLY':
      return (day) => isInTurn(monthsSinceStart(dateOf(day)) / 12) && isDayOfMonth(dateOf(day));
    default:
      return (day) => day === first;
  }
}

/** What a rule may call the day: 27 March 2026 is "FR", "4FR" and "-1FR". */
function namesInMonth(date: Date): string[] {
  const daysInMonth = new Date(Date.UTC(date.getUTCFullYear(), date.getUTCMonth() + 1, 0)).getUTCDate();
  const fromStart = Math.ceil(date.getUTCDate() / 7);
  const fromEnd = Math.ceil((daysInMonth - date.getUTCDate() + 1) / 7);
  return ['', fromStart, -fromEnd].map((count) => count + codeOf(date));
}

const dateOf = (day: number): Date => new Date(day * DAY_IN_MS);
const codeOf = (date: Date): string => DAY_CODES[date.getUTCDay()];
