// Days are counted, not timed: neither a time zone nor a change of the clocks can then move one.

export const DAY_IN_MS = 86_400_000;

/** The days since 1970 of a text that begins with "YYYY-MM-DD". */
export function dayNumber(day: string): number {
  return Date.parse(`${day.slice(0, 10)}T00:00:00Z`) / DAY_IN_MS;
}

/** "2026-06-14T10:00:00" for whatever a calendar file may write: "20260614T100000", or another zone's "2026-06-14T14:00:00Z". */
export function localMoment(text: string): string {
  const [, day, time, zone] = /^(\d{4}-?\d\d-?\d\d)(?:T(\d\d:?\d\d(?::?\d\d)?)(?:\.\d+)?(Z|[+-]\d\d:?\d\d)?)?/.exec(text) ?? [];
  if (!day) return text;
  const written = [day.replace(/^(\d{4})-?(\d\d)-?/, '$1-$2-'), time?.match(/\d\d/g)?.join(':')].filter(Boolean).join('T');
  if (!zone) return written;
  const moment = new Date(written + zone.replace(/^(...)(\d\d)$/, '$1:$2'));
  return new Date(moment.getTime() - moment.getTimezoneOffset() * 60_000).toISOString().slice(0, 19);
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
