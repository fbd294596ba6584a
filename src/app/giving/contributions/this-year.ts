import { DateUtility } from '@app/core/utilities/date.utility';

/** From 1 January until today. */
export function thisYear(): [from: string, to: string] {
  const today = new DateUtility().getDateMomentFormat(new Date())!;
  return [`${today.slice(0, 4)}-01-01`, today];
}
