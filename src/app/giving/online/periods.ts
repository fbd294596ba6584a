import { PeriodType } from '@app/core/enums/enums';

export const PERIODS = [
  { period: PeriodType.Week, key: 'schedulePage.recurrenceTypeWeekly' },
  { period: PeriodType.Every2Weeks, key: 'schedulePage.recurrenceTypeTwoWeeks' },
  { period: PeriodType.Month, key: 'schedulePage.recurrenceTypeMonthly' },
  { period: PeriodType.Year, key: 'accountSubscription.cycleYearly' },
];

export function periodKey(type: PeriodType): string {
  return PERIODS.find(({ period }) => period === type)?.key ?? 'schedulePage.recurrenceTypeNone';
}
