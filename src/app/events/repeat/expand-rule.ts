import { DAY_IN_MS, dayNumber, dayOfNumber, localMoment } from './day-number';

/** A repeating item, by its days. */
export interface Series {
  /** An iCalendar rule such as "FREQ=WEEKLY;INTERVAL=2;BYDAY=TU,TH", with any of its terms that tell days. */
  rule: string;
  start: string;
  /** Days that are left out. */
  exceptions?: readonly string[];
}

/** In the order of `Date.getDay`. */
export const DAY_CODES = ['SU', 'MO', 'TU', 'WE', 'TH', 'FR', 'SA'];

type Terms = Partial<Record<string, string>>;
type DayTest = (day: number) => boolean;

/** The days of the series from one day to another, both included. The calendar and the service both count with this. */
export function expandRule({ rule, start, exceptions = [] }: Series, from: string, to: string): string[] {
  const terms: Terms = Object.fromEntries(
    rule
      .replace(/^[^]*RRULE:/, '')
      .trim()
      .split(';')
      .map((term) => term.split('=')),
  );
  const first = dayNumber(start);
  const firstShown = Math.max(first, dayNumber(from));
  const last = Math.min(dayNumber(to), lastDayOf(terms['UNTIL'], start));
  const fallsOn = dayTest(terms, first);
  const leftOut = new Set(exceptions.map((moment) => dayNumber(localMoment(moment))));
  const days: string[] = [];
  // A number of times counts from the beginning, with those that are left out.
  let timesLeft = Number(terms['COUNT']) || Infinity;
  for (let day = terms['COUNT'] ? first : firstShown; day <= last && timesLeft > 0; day++) {
    if (!fallsOn(day)) continue;
    timesLeft--;
    if (day >= firstShown && !leftOut.has(day)) days.push(dayOfNumber(day));
  }
  return days;
}

/** On the day of a time that lies before the item's own there is no item any more. */
function lastDayOf(until: string | undefined, start: string): number {
  if (!until) return Infinity;
  const [end, time = ''] = localMoment(until).split('T');
  return time && time < start.slice(11, 19) ? dayNumber(end) - 1 : dayNumber(end);
}

function dayTest(terms: Terms, first: number): DayTest {
  const { FREQ = '', BYDAY, BYMONTH, BYMONTHDAY, BYYEARDAY, BYWEEKNO, BYSETPOS } = terms;
  const start = dateOf(first);
  // Day 0, the first of 1970, was a Thursday.
  const weekOf = (day: number) => Math.floor((day + 4 - DAY_CODES.indexOf(terms['WKST'] ?? 'MO')) / 7);
  /** A week belongs to the year that has most of it. */
  const middleOfWeek = (day: number) => dateOf(weekOf(day) * 7 - 1 + DAY_CODES.indexOf(terms['WKST'] ?? 'MO'));
  const periods: Partial<Record<string, (day: number) => number>> = {
    DAILY: (day) => day,
    WEEKLY: weekOf,
    MONTHLY: (day) => dateOf(day).getUTCFullYear() * 12 + dateOf(day).getUTCMonth(),
    YEARLY: (day) => (BYWEEKNO ? middleOfWeek(day) : dateOf(day)).getUTCFullYear(),
  };
  const periodOf = periods[FREQ];
  if (!periodOf) return (day) => day === first;

  const [firstPeriod, interval] = [periodOf(first), Number(terms['INTERVAL']) || 1];
  const tests: DayTest[] = [(day) => (periodOf(day) - firstPeriod) % interval === 0];
  const oneOf = (list: string | undefined, namesOf: (date: Date, day: number) => (number | string)[]) => {
    const wanted = list?.split(',').map((name) => name.replace('+', ''));
    if (wanted) tests.push((day) => namesOf(dateOf(day), day).some((name) => wanted.includes(String(name))));
  };
  const hasDays = BYDAY || BYMONTHDAY || BYYEARDAY || BYWEEKNO;
  const isYearly = FREQ === 'YEARLY';
  // What the rule leaves open is as at the start.
  const sameWeekday = (FREQ === 'WEEKLY' || BYWEEKNO) && DAY_CODES[start.getUTCDay()];
  const sameDay = (FREQ === 'MONTHLY' || isYearly) && !hasDays && String(start.getUTCDate());
  const sameMonth = isYearly && !hasDays && String(start.getUTCMonth() + 1);
  oneOf(BYMONTH ?? (sameMonth || undefined), (date) => [date.getUTCMonth() + 1]);
  oneOf(BYMONTHDAY ?? (sameDay || undefined), (date) => fromBothEnds(date, monthOf(date)));
  oneOf(BYYEARDAY, (date) => fromBothEnds(date, yearOf(date)));
  oneOf(BYWEEKNO, (_, day) => fromBothEnds(middleOfWeek(day), yearOf(middleOfWeek(day))).map(weeksFrom));
  oneOf(BYDAY ?? (sameWeekday || undefined), (date) => {
    // 27 March 2026 is "FR", in its month also "4FR" and "-1FR".
    const places = fromBothEnds(date, isYearly && !BYMONTH ? yearOf(date) : monthOf(date));
    return ['', ...places.map(weeksFrom)].map((place) => place + DAY_CODES[date.getUTCDay()]);
  });
  const fits: DayTest = (day) => tests.every((test) => test(day));
  if (!BYSETPOS) return fits;

  const wanted = BYSETPOS.split(',').map(Number);
  /** How many days of the same period fit, from this one on. */
  const fitting = (from: number, step: 1 | -1) => {
    let count = 0;
    for (let day = from; periodOf(day) === periodOf(from); day += step) if (fits(day)) count++;
    return count;
  };
  return (day) => fits(day) && (wanted.includes(fitting(day, -1)) || wanted.includes(-fitting(day, 1)));
}

const dateOf = (day: number): Date => new Date(day * DAY_IN_MS);

/** The first day of the date's month or year, and of the next one. */
const monthOf = (date: Date) => [0, 1].map((more) => Date.UTC(date.getUTCFullYear(), date.getUTCMonth() + more));
const yearOf = (date: Date) => [0, 1].map((more) => Date.UTC(date.getUTCFullYear() + more, 0));

/** The date's place in a span: the first day is 1, the last one -1. */
const fromBothEnds = (date: Date, [from, next]: number[]) => [
  (date.getTime() - from) / DAY_IN_MS + 1,
  (date.getTime() - next) / DAY_IN_MS,
];

/** The days 1 to 7 of a span are in its first week, the days -7 to -1 in its last one. */
const weeksFrom = (place: number) => Math.sign(place) * Math.ceil(Math.abs(place) / 7);
