import { addDays } from '@app/events/repeat/day-number';
import { dayOf, Occurrence, occurrencesOf } from '../events/occurrences';
import { ChurchEvent } from '../events/records';
import { Store } from '../framework/store';

/** A repeat may have no end, so the search for a neighbouring occurrence needs one. */
const REACH_IN_DAYS = 731;

/** The event's occurrences that start after the moment, the nearest first. */
export function occurrencesAfter(store: Store, event: Readonly<ChurchEvent>, moment: string): Occurrence[] {
  const day = dayOf(moment);
  return occurrencesOf(store, event, day, addDays(day, REACH_IN_DAYS)).filter(({ StartsOn }) => StartsOn > moment);
}

/** The occurrences before and after this one, where there are any. */
export function neighboursOf(store: Store, { event, day, StartsOn }: Occurrence): { previous?: Occurrence; next?: Occurrence } {
  const start = dayOf(StartsOn);
  const around = occurrencesOf(store, event, addDays(start, -REACH_IN_DAYS), addDays(start, REACH_IN_DAYS));
  const index = around.findIndex((one) => one.day === day);
  return { previous: around[index - 1], next: around[index + 1] };
}

/** Today's occurrence or the next; of an event that is over, the last. */
export function nearestOccurrence(store: Store, event: Readonly<ChurchEvent>, today: string): Occurrence | undefined {
  const start = dayOf(event.StartsOn);
  const [next] = occurrencesOf(store, event, today, addDays(start > today ? start : today, REACH_IN_DAYS));
  return next ?? occurrencesOf(store, event, addDays(start, -REACH_IN_DAYS), today).at(-1);
}
