import type { FrequencyType } from '@app/core/enums/enums';

/** In the order of `Date.getDay`. The English names travel, whatever the language. */
export const WEEK_DAYS = ['Sunday', 'Monday', 'Tuesday', 'Wednesday', 'Thursday', 'Friday', 'Saturday'] as const;

export type WeekDay = (typeof WEEK_DAYS)[number];

/** Which of a month's Sundays, Mondays and so on is meant. */
export enum OccurrenceIndex {
  First = 0,
  Second = 1,
  Third = 2,
  Fourth = 3,
  Last = 4,
}

export interface RepeatSpan {
  /** The event's start, "YYYY-MM-DDTHH:mm". */
  StartDateTime: string;
  /** The last day, "YYYY-MM-DD"; absent when the repeat has no end. */
  EndDateTime?: string | null;
}

/** The repeat fields of an event. Only the part that `FrequencyType` names counts. */
export interface RepeatRule {
  IsRecurrence: boolean;
  /** Every two weeks travels as Weekly with a `WeeksInterval` of 2. */
  FrequencyType: FrequencyType;
  DailyRecurrentEvent?: (RepeatSpan & { DaysInterval: number }) | null;
  WeeklyRecurrentEvent?: (RepeatSpan & { WeeksInterval: number; SelectedDays: WeekDay[] }) | null;
  MonthlyRecurrentEvent?: (RepeatSpan & { MonthInterval: number; DatePartOne: OccurrenceIndex; DatePartTwo: WeekDay }) | null;
}
