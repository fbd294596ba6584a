import type { AttendeeRow } from '@app/events';
import { attendeeKey } from '../records/attendee-key';

/**
 * Knows the drawn rows by numbers. Whoever stays keeps their row, also in another place. Who comes into the place of somebody who
 * is gone takes over that row, since other texts in it cost much less than another row.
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
