/** Days as "YYYY-MM-DD". The pickers of a birthday range show no year, so only month and day count. */
type Day = string | null;

const HALF_YEAR = 183 * 86_400_000;

const dayOfYear = (day: string) => day.slice(5);

/** Among the days of one leap year. */
const timeOf = (day: string) => Date.parse(`2000-${dayOfYear(day)}`);

/**
 * Whether the two ends are in the wrong order, so that the other has to move to the one just chosen. From 20 December to
 * 10 January is in order: it is the shorter way round, across New Year.
 */
export function isBackwards(from: Day, to: Day): boolean {
  const gap = from && to ? timeOf(from) - timeOf(to) : 0;
  return gap > 0 && gap <= HALF_YEAR;
}

/** The last day as a request carries it, never before the first: in the year after it when the range crosses New Year. */
export function lastDayOf(from: Day, to: Day): Day {
  if (!from || !to || to >= from) return to;
  const day = dayOfYear(to) === '02-29' ? '02-28' : dayOfYear(to);
  return `${Number(from.slice(0, 4)) + Number(dayOfYear(from) > dayOfYear(to))}-${day}`;
}
