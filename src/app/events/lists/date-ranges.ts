import { dayNumber, dayOfNumber } from '../repeat/day-number';

/** A day of a month that lies so many months from today's; the day 0 is the last of the month before. */
export function dayOfMonth(monthsAhead: number, day: number, today = new Date()): string {
  return new Date(Date.UTC(today.getFullYear(), today.getMonth() + monthsAhead, day)).toISOString().slice(0, 10);
}

/** A value of the address or of storage, when it is a day that exists. */
export function dayIn(value: unknown): string | undefined {
  const number = typeof value === 'string' && /^\d{4}-\d\d-\d\d$/.test(value) ? dayNumber(value) : NaN;
  return Number.isNaN(number) || dayOfNumber(number) !== value ? undefined : value;
}

/** The days that an event's occurrences are first listed for: from before the last month only when they also end before it. */
export function occurrencesRange(query: Record<string, unknown>, today = new Date()): { StartDate: string; EndDate: string } {
  const earliest = dayOfMonth(-1, 1, today);
  const end = dayIn(query['endDate']) ?? dayOfMonth(2, 0, today);
  const start = dayIn(query['startDate']);
  if (!start || (start <= earliest && end >= earliest)) return { StartDate: earliest, EndDate: end };
  const first = new Date(`${start}T00:00`);
  return { StartDate: start, EndDate: start > end ? dayOfMonth(1, first.getDate(), first) : end };
}
