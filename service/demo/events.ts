import { AttendeeType, EventPrivacy, FrequencyType } from '@app/core/enums/enums';
import { churchEvents } from '../events/records';
import { daysFrom, dayText } from '../framework/days';
import type { DemoWorld } from './demo';

/** Name, weekday (0 is Sunday), times, rule and colour. */
const EVENTS: [name: string, weekday: number, from: string, to: string, rule: FrequencyType, colour: string][] = [
  ['Sunday Service', 0, '10:00', '11:30', FrequencyType.Weekly, '#139EAB'],
  ['Sunday School', 0, '11:45', '12:45', FrequencyType.Weekly, '#C98A1B'],
  ['Youth Meeting', 5, '18:00', '20:00', FrequencyType.Weekly, '#7A4B6D'],
  ['Bible Study', 3, '19:00', '20:30', FrequencyType.Every2Weeks, '#4D7C4A'],
  ['Church Picnic', 6, '12:00', '16:00', FrequencyType.None, '#B5533C'],
];

export function addEvents({ store, today, church }: DemoWorld): void {
  for (const [Name, weekday, from, to, RecurrenceType, CalendarColor] of EVENTS) {
    const isOnce = RecurrenceType === FrequencyType.None;
    const daysToWeekday = (weekday - today.getDay() + 7) % 7;
    const first = dayText(daysFrom(today, isOnce ? daysToWeekday + 7 : daysToWeekday - 7 * 26));
    store.add(churchEvents, {
      ChurchServiceId: church.Id,
      Name,
      CalendarColor,
      StartsOn: `${first}T${from}:00`,
      EndsOn: `${first}T${to}:00`,
      RecurrenceType,
      Privacy: EventPrivacy.Public,
      AttendeeType: AttendeeType.All,
    });
  }
}
