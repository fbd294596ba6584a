import { EventDetailsVm } from '../records/event-views';

/** An event's `EndDate`, which comes in the church's date format, as "YYYY-MM-DD"; empty when it has none. */
export function lastDayOf({ EndDate: written }: Pick<EventDetailsVm, 'EndDate'>, dateFormat = ''): string {
  const numbers = written?.match(/\d+/g) ?? [];
  const order = [...dateFormat.matchAll(/y+|M+|d+/g)].map(([token]) => token[0]);
  const parts = ['y', 'M', 'd'].map((letter) => numbers[order.indexOf(letter)]?.padStart(2, '0'));
  return parts.every(Boolean) ? parts.join('-') : '';
}
