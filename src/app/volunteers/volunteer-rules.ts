import { DateUtility } from '@app/core/utilities/date.utility';

/** "2/5", or "2" where no number is needed. */
export function countLabel(assigned: number, needed: number): string {
  return needed > 0 ? `${assigned}/${needed}` : String(assigned);
}

/** What began less than a whole day ago still counts. */
export function isUpcoming(date: string): boolean {
  return new DateUtility().diffDates(date, new Date(), 'days') >= 0;
}
