import dayjs from 'dayjs';
import type { DateInput } from '@app/core/utilities/date.utility';

/** The school year of a day, such as "2024-2025"; grades move up on the same day of every year. */
export function schoolYear(gradesMoveUp: DateInput, today: Date): string {
  const year = today.getFullYear();
  // The person's form asks with every key, and dates in between would take a fifth of its time.
  const movedUp = dayjs(gradesMoveUp).toDate();
  const isAhead = new Date(year, movedUp.getMonth(), movedUp.getDate()) > today;
  return isAhead ? `${year - 1}-${year}` : `${year}-${year + 1}`;
}
