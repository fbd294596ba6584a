import { attendeeKey } from '@app/attendance/records/attendee-key';
import { dayOf, occurrenceOfSchedule, StoredOccurrence } from '../events/occurrences';
import { schedules } from '../events/records';
import { staffSees } from '../events/scope';
import { Call } from '../framework/call';
import { Attendance, attendances, guestCounts } from './records';

/** An occurrence at which attendance was taken. Nobody counts as absent from any other. */
export interface Held {
  occurrence: StoredOccurrence;
  day: string;
  /** Where heads were only counted, nobody knows who was absent. */
  isByName: boolean;
  /** Those whom the caller may see, as at the door. */
  present: Readonly<Attendance>[];
  keys: Set<string>;
  guests: number;
}

/** The caller's occurrences that pass the test, by their start. */
export function heldOccurrences(call: Call, test: (occurrence: StoredOccurrence, day: string) => boolean): Held[] {
  const bySchedule = Map.groupBy(call.records(attendances), (one) => one.ScheduleId);
  const guests = new Map(call.records(guestCounts).map((one) => [one.ScheduleId, one.Count]));
  const seen = new Map<number, boolean>();
  const isSeen = (id: number) => seen.get(id) ?? seen.set(id, !!call.findPerson(id)).get(id);
  return call
    .records(schedules)
    .filter(({ Id }) => bySchedule.has(Id) || guests.has(Id))
    .map((schedule) => occurrenceOfSchedule(call.store, schedule))
    .filter((occurrence) => staffSees(call, occurrence.event) && test(occurrence, dayOf(occurrence.StartsOn)))
    .sort((a, b) => a.StartsOn.localeCompare(b.StartsOn))
    .map((occurrence) => {
      const { Id } = occurrence.schedule;
      const present = (bySchedule.get(Id) ?? []).filter(({ MemberId }) => !MemberId || isSeen(MemberId));
      return {
        occurrence,
        day: dayOf(occurrence.StartsOn),
        isByName: bySchedule.has(Id),
        present,
        keys: new Set(present.map(attendeeKey)),
        guests: guests.get(Id) ?? 0,
      };
    });
}

export const percent = (part: number, whole: number): number => (whole ? Math.round((100 * part) / whole) : 0);
