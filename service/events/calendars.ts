import { SystemCalendar } from '@app/core/enums/enums';
import { Store } from '../framework/store';
import { say, Text } from '../framework/text';
import { Calendar, calendars, ChurchEvent } from './records';

/** A stored calendar or a built-in one. */
export type AnyCalendar = Readonly<Calendar> & { IsSystem: boolean };

const BUILT_IN: [id: SystemCalendar, name: Text, color: string][] = [
  [SystemCalendar.Birthday, { en: 'Birthdays', ar: 'أعياد الميلاد' }, '#AD1457'],
  [SystemCalendar.FollowUp, { en: 'Follow Ups', ar: 'الافتقادات' }, '#EF6C00'],
  [SystemCalendar.MeetingDates, { en: 'Events', ar: 'الأحداث' }, '#3F51B5'],
];

/** The built-in calendars, then the church service's own. */
export function calendarsOf(store: Store, churchServiceId: number, language = 'en'): AnyCalendar[] {
  const builtIn = BUILT_IN.map(([Id, name, Color]) => ({
    Id,
    ChurchServiceId: churchServiceId,
    Name: say(name, language),
    Color,
    LimitDays: 0,
    ScrambledId: String(Id),
    IsSystem: true,
  }));
  const own = store.all(calendars).filter((calendar) => calendar.ChurchServiceId === churchServiceId);
  return [...builtIn, ...own.map((calendar) => ({ ...calendar, IsSystem: false }))];
}

/** Birthdays and follow-ups fill their calendars by themselves. */
export function takesEvents({ Id }: AnyCalendar): boolean {
  return Id !== SystemCalendar.Birthday && Id !== SystemCalendar.FollowUp;
}

/** Every event has one: a calendar is deleted together with its events. */
export function calendarOfEvent(store: Store, event: Readonly<ChurchEvent>, language = 'en'): AnyCalendar {
  const own = store.get(calendars, event.CalendarId);
  if (own) return { ...own, IsSystem: false };
  return calendarsOf(store, event.ChurchServiceId, language).find(({ Id }) => Id === SystemCalendar.MeetingDates)!;
}
