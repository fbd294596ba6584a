import { occurrenceOfSchedule } from '../events/occurrences';
import { schedules } from '../events/records';
import { Call } from '../framework/call';
import { attendances } from './records';

/** The people who came to an occurrence from that day on. No calendars stand for all. */
export function attendedSince(call: Call, day: string, calendarIds: readonly number[] = []): Set<number | null> {
  const counted = new Set(
    call
      .records(schedules)
      .map((schedule) => occurrenceOfSchedule(call.store, schedule))
      .filter(({ event, StartsOn }) => StartsOn >= day && (!calendarIds.length || calendarIds.includes(event.CalendarId)))
      .map(({ schedule }) => schedule.Id),
  );
  return new Set(call.store.all(attendances).flatMap((one) => (counted.has(one.ScheduleId) ? one.MemberId : [])));
}
