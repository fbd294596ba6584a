import { daysBetween } from '@app/events/repeat/day-number';
import { Refusal } from '../framework/answer';
import { Text } from '../framework/text';

const NO_RANGE: Text = { en: 'Please choose a start and an end date.', ar: 'من فضلك اختر تاريخ البداية والنهاية.' };
const TOO_LONG: Text = {
  en: 'Please choose a range of at most {years} years.',
  ar: 'من فضلك اختر مدة لا تزيد عن {years, plural, one{سنة واحدة} two{سنتين} few{# سنوات} many{# سنة} other{# سنة}}.',
};
const MOST_YEARS = 10;

export interface DayRange {
  from: string;
  to: string;
}

/** A repeat without an end has occurrences in any range, so the range is what limits the work. */
export function sentRange(from: string | null, to: string | null): DayRange {
  if (!from || !to) throw new Refusal(NO_RANGE);
  if (daysBetween(from, to) > MOST_YEARS * 366) throw new Refusal(TOO_LONG, { years: MOST_YEARS });
  return { from, to };
}
