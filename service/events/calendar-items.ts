import { Constants } from '@app/core/constants/constants';
import { SystemCalendar } from '@app/core/enums/enums';
import type { CalendarItem } from '@app/events/records/calendar-item';
import { FollowUp } from '../follow-up/records';
import { liesBetween, visibleFollowUps } from '../follow-up/scope';
import { Call } from '../framework/call';
import { Text } from '../framework/text';
import { readableFields } from '../people/member-fields';
import { fullName } from '../people/names';
import { people } from '../people/records';
import { currentPeople } from '../people/scope';
import { byRule, dayOf, Occurrence, occurrenceOfSchedule } from './occurrences';
import { ChurchEvent, Schedule, schedules } from './records';
import { ruleText } from './repeat';
import { DayRange } from './sent-range';

const { Constructs, Permissions } = Constants.Security;

const FOLLOW_UP: Text = { en: 'Follow up: {name}', ar: 'افتقاد: {name}' };
const TURNS: Text = { en: 'Turns {age}', ar: 'السن: {age}' };

/** A repeating event comes as one series; its stored occurrences, which may differ, are left out of it and come by themselves. */
export function eventItems({ store }: Call, events: readonly Readonly<ChurchEvent>[], { from, to }: DayRange): CalendarItem[] {
  const storedByEvent = Map.groupBy(store.all(schedules), (schedule) => schedule.EventId);
  return events.flatMap((event) => {
    const stored = storedByEvent.get(event.Id) ?? [];
    const singles = stored
      .map((schedule) => itemOf(occurrenceOfSchedule(store, schedule)))
      .filter(({ Start, End }) => dayOf(Start) <= to && dayOf(End) >= from);
    return [...seriesOf(event, stored), ...singles];
  });
}

export function birthdayItems(call: Call, { from, to }: DayRange): CalendarItem[] {
  if (!call.may(Constructs.Members, Permissions.Read) || !readableFields(call)('BirthDate')) return [];
  const [first, last] = [from, to].map((day) => Number(day.slice(0, 4)));
  const years = Array.from({ length: Math.max(last - first + 1, 0) }, (_, count) => first + count);
  return currentPeople(call.store, call.access!).flatMap(({ Id, Name, Birthdate }) =>
    years.flatMap((year) => {
      if (!Birthdate) return [];
      const [day, age] = [birthdayIn(year, Birthdate), year - Number(Birthdate.slice(0, 4))];
      if (age < 1 || day < from || day > to) return [];
      const [Title, Description] = [fullName(Name, call.churchService), call.say(TURNS, { age })];
      const Start = `${day}T00:00:00`;
      return { Id, OwnerID: SystemCalendar.Birthday, TaskId: Id, Title, Description, IsAllDay: true, Start, End: Start };
    }),
  );
}

/** The caller's own, since an entry leads to the list of those. */
export function followUpItems(call: Call, { from, to }: DayRange): CalendarItem[] {
  return visibleFollowUps(call)
    .filter((followUp) => followUp.FollowerId === call.user.MemberId && liesBetween(followUp, from, to))
    .map((followUp) => followUpItem(call, followUp));
}

/** Without its notes: they are confidential, and a feed leaves the house. */
export function followUpItem(call: Call, { Id, MemberId, Date: day, StartTime, EndTime }: Readonly<FollowUp>): CalendarItem {
  const [Start, end] = [StartTime, EndTime].map((time) => `${dayOf(day)}T${time.slice(11, 16) || '00:00'}:00`);
  return {
    Id,
    OwnerID: SystemCalendar.FollowUp,
    TaskId: Id,
    Title: call.say(FOLLOW_UP, { name: fullName(call.store.get(people, MemberId)!.Name, call.churchService) }),
    Description: '',
    IsAllDay: Start === end && Start.endsWith('T00:00:00'),
    Start,
    End: end > Start ? end : Start,
  };
}

function seriesOf(event: Readonly<ChurchEvent>, stored: readonly Readonly<Schedule>[]): CalendarItem[] {
  if (!event.Repeat) return [];
  const RecurrenceException = [...event.DeletedDays, ...stored.map(({ Day }) => Day)].join(',');
  return [{ ...itemOf(byRule(event, event.Repeat.FirstDay)), RecurrenceRule: ruleText(event.Repeat), RecurrenceException }];
}

function itemOf({ event, schedule, Name, Description, StartsOn, EndsOn }: Occurrence): CalendarItem {
  return {
    Id: schedule?.Id ?? event.Id,
    OwnerID: event.CalendarId,
    TaskId: schedule?.ScrambledId ?? event.Id,
    Title: Name,
    Description,
    IsAllDay: event.IsAllDay,
    Start: StartsOn,
    End: EndsOn,
  };
}

/** Who was born on 29 February celebrates on the 28th in other years. */
function birthdayIn(year: number, birthdate: string): string {
  const isLeapYear = new Date(Date.UTC(year, 1, 29)).getUTCDate() === 29;
  const day = birthdate.slice(4, 10);
  return year + (day === '-02-29' && !isLeapYear ? '-02-28' : day);
}
