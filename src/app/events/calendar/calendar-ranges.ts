import { CalendarView } from '@app/core/enums/enums';
import { addDays } from '../repeat/day-number';

export const AGENDA_DAYS = 30;

/** A view's name from an address or from storage; anything else is none. */
export function knownView(name: unknown): CalendarView | undefined {
  return Object.values(CalendarView).find((view) => view === name);
}

/** The year's agenda lasts to the end of this year or, where less than a week is left of it, a year longer. */
export function yearAgendaEnd(firstDay: string, today: string): string {
  const weekLater = addDays(firstDay, 6);
  const yearsEnd = `${today.slice(0, 4)}-12-31`;
  return weekLater > yearsEnd ? addDays(weekLater, 365) : yearsEnd;
}

/** A date pattern without its year. */
export function trimYear(format: string): string {
  return format.replace(/^y{2,}.?|.y{2,}/, '');
}
