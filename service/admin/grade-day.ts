import { Call } from '../framework/call';
import { dayText } from '../framework/days';

/** This year's day on which the school grades move up; 29 February is 1 March in other years. */
export function gradeUpdateDate({ now, churchService }: Call): string {
  const [month, day] = churchService.GradesMoveUpOn.split('-').map(Number);
  return dayText(new Date(now.getFullYear(), month - 1, day));
}
