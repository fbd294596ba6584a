import type { AttendeeRow } from '@app/events';
import { attendeeKey } from '../records/attendee-key';

/**
 * Gives each drawn person the number of a row element. A person who stays in sight keeps the element, also at another place.
 * A new person takes over the element of somebody who has gone: changing its texts is much cheaper than drawing a new one.
 */
export class DrawnRows {
  private numbers = new Map<string, number>();
  private count = 0;

  change(people: readonly AttendeeRow[]): void {
    const before = [...this.numbers];
    const keys = people.map(attendeeKey);
    const staying = new Set(keys);
    const leftAt = (place: number) => {
      const [key, number] = before[place] ?? [];
      return key === undefined || staying.has(key) ? undefined : number;
    };
    this.numbers = new Map(keys.map((key, place) => [key, this.numbers.get(key) ?? leftAt(place) ?? this.count++]));
  }

  numberOf(person: AttendeeRow): number | undefined {
    return this.numbers.get(attendeeKey(person));
  }
}
