import { FrequencyType } from '@app/core/enums/enums';
import { OccurrenceIndex, WEEK_DAYS, WeekDay } from '@app/events/records/repeat-rule';
import { addDays } from '@app/events/repeat/day-number';
import { DAY_CODES, expandRule } from '@app/events/repeat/expand-rule';
import { Repeat, RepeatPattern } from './records';

/** No pattern leaves a longer gap than that between two last Fridays. */
const LONGEST_GAP_IN_DAYS = 35;

const codeOf = (day: WeekDay): string => DAY_CODES[WEEK_DAYS.indexOf(day)];

/** The pattern as an iCalendar rule without an end. */
export function patternText(pattern: RepeatPattern): string {
  switch (pattern.Frequency) {
    case FrequencyType.Daily:
      return 'FREQ=DAILY';
    case FrequencyType.Weekly: {
      const days = WEEK_DAYS.filter((day) => pattern.Days.includes(day)).map(codeOf);
      return `FREQ=WEEKLY;INTERVAL=${pattern.WeeksInterval};WKST=SU;BYDAY=${days.join(',')}`;
    }
    case FrequencyType.Monthly:
      return `FREQ=MONTHLY;BYDAY=${pattern.Index === OccurrenceIndex.Last ? -1 : pattern.Index + 1}${codeOf(pattern.Day)}`;
  }
}

/** The iCalendar rule of a series that begins on `FirstDay`. Its end is a local time and includes the last day. */
export function ruleText(repeat: Repeat): string {
  return patternText(repeat) + (repeat.LastDay ? `;UNTIL=${repeat.LastDay.replaceAll('-', '')}T235959` : '');
}

/** The first day from the start on that fits; with `inStepWith`, in the same turn of weeks as that day. */
export function firstDayOf(pattern: RepeatPattern, start: string, inStepWith?: string): string {
  const isWeekly = pattern.Frequency === FrequencyType.Weekly;
  let series = { rule: patternText(isWeekly ? { ...pattern, WeeksInterval: 1 } : pattern), start };
  if (isWeekly && inStepWith) {
    series = { rule: patternText(pattern), start: inStepWith };
    while (series.start > start) series.start = addDays(series.start, -7 * pattern.WeeksInterval);
  }
  return expandRule(series, start, addDays(start, LONGEST_GAP_IN_DAYS))[0];
}
