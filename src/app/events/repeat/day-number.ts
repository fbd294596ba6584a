// Days are counted, not timed: neither a time zone nor a change of the clocks can then move one.

export const DAY_IN_MS = 86_400_000;

/** The days since 1970 of a text that begins with "YYYY-MM-DD". */
export function dayNumber(day: string): number {
  return Date.parse(`${day.slice(0, 10)}T00:00:00Z`) / DAY_IN_MS;
}

export function dayOfNumber(number: number): string {
  return new Date(number * DAY_IN_MS).toISOString().slice(0, 10);
}

/** Moves a day, or a local moment with its time of day kept. */
export function addDays(dayOrMoment: string, days: number): string {
  return dayOfNumber(dayNumber(dayOrMoment) + days) + dayOrMoment.slice(10);
}

export function daysBetween(from: string, to: string): number {
  return dayNumber(to) - dayNumber(from);
}
