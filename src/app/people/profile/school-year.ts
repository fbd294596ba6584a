import dayjs from 'dayjs';
import type { DateInput } from '@app/core/utilities/date.utility';

/** The school year of a day, such as "2024-2025"; grades move up on the same day of every year. */
export function schoolYear(gradesMoveUp: DateInput, today: Date): string {
  const year = today.getFullYear();
  const isAhead = dayjs(gradesMoveUp).year(year).diff(dayjs(today).startOf('day'), 'day') >= 1;
  return isAhead ? `${year - 1}-${year}` : `${year}-${year + 1}`;
}
