import { AttendanceSheet } from '../attendance/recording';
import { guestCounts } from '../attendance/records';
import { isInAudience } from '../attendance/roster';
import { occurrenceOfSchedule } from '../events/occurrences';
import { schedules } from '../events/records';
import { dayText, momentText } from '../framework/days';
import type { DemoWorld } from './demo';

/** A larger demo church would take long to build, so only so many of its people have a past. */
const MOST_PEOPLE = 1000;
/** How often a household comes: some nearly always, some hardly ever. */
const HABITS = [0.9, 0.8, 0.7, 0.55, 0.4, 0.2, 0.05];

/** Who came to what has taken place. Families come together. */
export function addAttendance({ store, random, people, today }: DemoWorld): void {
  const households = [...Map.groupBy(people.slice(0, MOST_PEOPLE), (person) => person.FamilyId ?? person.Id).values()].map(
    (members) => ({ members, habit: random.pick(HABITS) }),
  );
  const near = (moment: string, from: number, to: number) =>
    momentText(new Date(new Date(moment).getTime() + random.integer(from, to) * 60_000));
  for (const schedule of store.all(schedules).filter(({ Day }) => Day < dayText(today))) {
    const occurrence = occurrenceOfSchedule(store, schedule);
    const { event, StartsOn, EndsOn } = occurrence;
    const sheet = new AttendanceSheet(store, occurrence);
    for (const { members, habit } of households) {
      const expected = members.filter((person) => isInAudience(event, person));
      if (!expected.length || !random.chance(habit)) continue;
      const arrival = near(StartsOn, -15, 10);
      for (const { Id } of expected.filter(() => random.chance(0.9))) {
        const attendance = sheet.checkIn({ MemberId: Id }, arrival);
        if (event.IsCheckOutEnabled) sheet.checkOut(attendance, near(EndsOn, 0, 10));
      }
    }
    if (sheet.all.length < 50) continue;
    const { ChurchServiceId, EventId, Id: ScheduleId } = schedule;
    store.add(guestCounts, { ChurchServiceId, EventId, ScheduleId, Count: random.integer(2, 12) });
  }
}
