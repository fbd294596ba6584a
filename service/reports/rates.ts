import { Years } from '@app/core/constants/limits';
import { FrequencyType, Gender } from '@app/core/enums/enums';
import type { RateChartPoint, RatePeriod } from '@app/shared/rate-report/rate-records';
import { Call } from '../framework/call';
import { dayText } from '../framework/days';

/** A person on a day ("YYYY-MM-DD"): who joined, attended or confessed. */
export interface Counted {
  day: string;
  gender: Gender;
}

interface Span {
  label: string;
  /** Both days belong to it. */
  from: string;
  to: string;
}

/** The columns of a rate chart. Periods in which nothing happened have a column too. */
export function ratePoints(call: Call, period: RatePeriod, counted: readonly Counted[]): RateChartPoint[] {
  return spansOf(call, period, counted).map(({ label, from, to }) => {
    const within = counted.filter(({ day }) => day >= from && day <= to);
    const count = (wanted: Gender) => within.filter(({ gender }) => gender === wanted).length;
    const [MalesCount, FemalesCount] = [count(Gender.Male), count(Gender.Female)];
    return { Key: from, DateKeyString: label, MalesCount, FemalesCount, UnknownCount: within.length - MalesCount - FemalesCount };
  });
}

function spansOf(call: Call, { frequency, year, month }: RatePeriod, counted: readonly Counted[]): Span[] {
  const span = (label: string, from: Date, to: Date) => ({ label, from: dayText(from), to: dayText(to) });
  const monthName = (index: number) => new Date(year, index).toLocaleDateString(call.language || 'en', { month: 'short' });
  if (frequency === FrequencyType.Yearly) {
    const last = call.now.getFullYear();
    const earliest = counted.reduce((first, { day }) => Math.min(first, Number(day.slice(0, 4))), last);
    return numbers(Math.max(earliest, Years.minYear), last).map((one) => span(`${one}`, new Date(one, 0), new Date(one, 11, 31)));
  }
  if (frequency === FrequencyType.Weekly) {
    // Seven days each from the first of the month, so that the weeks add up to the month's column.
    const days = new Date(year, month, 0).getDate();
    return numbers(0, Math.ceil(days / 7) - 1).map((week) => {
      const [first, last] = [7 * week + 1, Math.min(7 * week + 7, days)];
      const label = `${first === last ? first : `${first}-${last}`} ${monthName(month - 1)}`;
      return span(label, new Date(year, month - 1, first), new Date(year, month - 1, last));
    });
  }
  return numbers(0, 11).map((index) => span(monthName(index), new Date(year, index), new Date(year, index + 1, 0)));
}

const numbers = (first: number, last: number) => Array.from({ length: last - first + 1 }, (_, index) => first + index);
