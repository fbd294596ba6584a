import type { CalendarItem } from '../records/calendar-item';
import { addDays, daysBetween, localMoment } from '../repeat/day-number';
import { expandRule } from '../repeat/expand-rule';

/** One thing on the calendar. */
export interface CalendarEntry extends CalendarItem {
  /** It exists only through a repeat rule; the service has no record of it yet. */
  isVirtual: boolean;
}

/** Turns each series into its occurrences that touch the days from `from` to `to`. */
export function entriesOf(items: readonly CalendarItem[], from: string, to: string): CalendarEntry[] {
  return items.flatMap((item): CalendarEntry[] => {
    const { RecurrenceRule: rule, RecurrenceException } = item;
    if (!rule) return [{ ...item, isVirtual: false }];
    // The hour stays the same when the clocks change.
    const [start, End] = [item.Start, item.End].map(localMoment);
    const exceptions = RecurrenceException?.split(/[,;\s]+/).filter(Boolean);
    return expandRule({ rule, start, exceptions }, addDays(from, -daysBetween(start, End)), to).map((day) => {
      const later = daysBetween(start, day);
      return { ...item, Start: addDays(start, later), End: addDays(End, later), isVirtual: true };
    });
  });
}
