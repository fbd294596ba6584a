/*
 * Adds the calendars and events of the demo church. Regular events begin about a year ago and
 * repeat without an end, while one-time events are placed a number of weeks from today. Both kinds
 * are first built as plain parts, which need the ids of the calendars and the groups and users of
 * the world; then `addEvents` stores each of them in one loop, together with its past occurrences.
 * Days are handled as text throughout, and times are joined to them at the end.
 */
import { AttendeeType, EventPrivacy, FrequencyType, SeatsType } from '@app/core/enums/enums';
import type { EventSession } from '@app/events/records/event-edit-vm';
import { OccurrenceIndex, WEEK_DAYS, WeekDay } from '@app/events/records/repeat-rule';
import { addDays } from '@app/events/repeat/day-number';
import { addEvent, EventParts } from '../events/new-event';
import { ensureStored, ruleDays } from '../events/occurrences';
import { calendars, RepeatPattern } from '../events/records';
import { firstDayOf } from '../events/repeat';
import { newScrambledId } from '../events/scrambled-id';
import { dayText } from '../framework/days';
import { fullName } from '../people/names';
import type { DemoWorld } from './demo';

/**
 * The church is left out here because `addEvents` fills it in for all events alike.
 */
type DemoEvent = Omit<EventParts, 'ChurchServiceId'>;
type CalendarIds = Record<'worship' | 'youth' | 'study' | 'life', number>;

const { Public, Members, Users } = EventPrivacy;

/**
 * A year of regular events behind the church, and months of plans ahead. The best known ones stay in the built-in
 * calendar, the only one of events that the calendar page ticks at a first visit.
 */
export function addEvents(world: DemoWorld): void {
  const { store, church } = world;
  const today = dayText(world.today);
  const calendar = (Name: string, Color: string) =>
    store.add(calendars, { ChurchServiceId: church.Id, Name, Color, LimitDays: 0, ScrambledId: newScrambledId() }).Id;
  // The calendars have to be stored before the events, which refer to them by these ids.
  const ids = {
    worship: calendar('Worship', '#00796B'),
    youth: calendar('Children and Youth', '#8E24AA'),
    study: calendar('Study', '#0B8043'),
    life: calendar('Church Life', '#B5533C'),
  };
  for (const parts of [...regularEvents(world, ids), ...oneTimeEvents(world, ids)]) {
    // The owner counts as the creator, by the id of the person and not of the user.
    const event = addEvent(store, { ChurchServiceId: church.Id, CreatedById: world.users.owner!.MemberId, ...parts });
    // What has taken place is stored, so that attendance can be recorded on it.
    for (const day of ruleDays(event, event.StartsOn, addDays(today, -1))) ensureStored(store, { event, day });
  }
}

function regularEvents({ today, groups }: DemoWorld, ids: CalendarIds): DemoEvent[] {
  // 364 days are 52 whole weeks, so this is the same day of the week as today.
  const yearAgo = addDays(dayText(today), -364);
  // The start of the event and the first day of its rule come from one value, so they can't
  // differ. The pattern decides which day that is: a Sunday for the service, the last Thursday of
  // a month for the supper.
  const repeats = (pattern: RepeatPattern, from: string, to: string) => {
    const FirstDay = firstDayOf(pattern, yearAgo);
    return { ...span(FirstDay, from, to), Repeat: { ...pattern, FirstDay, LastDay: null } };
  };
  // An interval of 2 makes the Bible Study meet every other week; the other weekly events leave it
  // at 1.
  const weekly = (day: WeekDay, WeeksInterval = 1): RepeatPattern => ({
    Frequency: FrequencyType.Weekly,
    WeeksInterval,
    Days: [day],
  });
  // The name has to match one in `GROUPS` letter for letter. A name that isn't found raises no
  // error but leaves `GroupIds` empty.
  const forGroup = (name: string) => ({
    AttendeeType: AttendeeType.Groups,
    GroupIds: groups.filter((group) => group.Name === name).map((group) => group.Id),
  });
  return [
    {
      Name: 'Sunday Service',
      Privacy: Public,
      ...repeats(weekly('Sunday'), '10:00', '11:30'),
      Description: '<p>Everyone is welcome. Stay for coffee in the hall afterwards.</p>',
      IsSelfCheckInEnabled: true,
      IsFamilyCheckinEnabled: true,
    },
    {
      Name: 'Sunday School',
      CalendarId: ids.youth,
      Privacy: Public,
      ...repeats(weekly('Sunday'), '11:45', '12:45'),
      ...forGroup('Sunday School'),
      IsCheckOutEnabled: true,
      IsNameTagEnabled: true,
    },
    {
      Name: 'Youth Meeting',
      CalendarId: ids.youth,
      Privacy: Members,
      ...repeats(weekly('Friday'), '18:30', '20:30'),
      ...forGroup('Youth Group'),
      IsSelfCheckInEnabled: true,
      IsQRRequiredForSelfCheckIn: true,
    },
    {
      Name: 'Bible Study',
      CalendarId: ids.study,
      Privacy: Members,
      ...repeats(weekly('Wednesday', 2), '19:00', '20:30'),
      ...forGroup('Bible Study'),
    },
    {
      Name: 'Community Supper',
      CalendarId: ids.life,
      Privacy: Public,
      ...repeats({ Frequency: FrequencyType.Monthly, Index: OccurrenceIndex.Last, Day: 'Thursday' }, '18:00', '20:00'),
      Description: '<p>A warm meal for everybody. Bring a neighbour.</p>',
      IsBookingEnabled: true,
      IsBookingPerSchedules: true,
      MaxSeats: 25,
      SeatsType: SeatsType.Family,
    },
    {
      Name: 'Staff Meeting',
      Privacy: Users,
      ...repeats({ Frequency: FrequencyType.Monthly, Index: OccurrenceIndex.First, Day: 'Tuesday' }, '09:00', '10:00'),
      AttendeeType: AttendeeType.NoAttendee,
    },
  ];
}

function oneTimeEvents({ today, people, users, church }: DemoWorld, ids: CalendarIds): DemoEvent[] {
  // Finds the next such day, today included, and moves it by whole weeks. `getDay` counts from
  // Sunday as 0, so `WEEK_DAYS` has to begin with Sunday too. On a Wednesday, Friday with 3 weeks
  // gives (5 - 3 + 7) % 7 = 2, plus 21, so 23 days ahead. Saturday with -9 gives 3 - 63, so 60
  // days back. Adding 7 keeps the remainder from being negative when the day comes earlier in the
  // week than today.
  const on = (day: WeekDay, weeksAhead: number) =>
    addDays(dayText(today), ((WEEK_DAYS.indexOf(day) - today.getDay() + 7) % 7) + 7 * weeksAhead);
  // The page of events begins with this month and the next one.
  const [retreat, conference] = [on('Friday', 3), on('Saturday', 10)];
  // The owner was picked from this list of people, so the search finds somebody.
  const host = people.find((person) => person.Id === users.owner!.MemberId)!;
  const byHost = { MemberId: host.Id, MemberName: fullName(host.Name, church) };
  // A guest isn't on the list of people, so there is a name but no id. Both kinds of speaker have
  // the same two properties and can be spread into a session alike.
  const byGuest = { MemberId: null, MemberName: 'Dr. Miriam Okafor' };
  const session = (
    Id: number,
    Subject: string,
    from: string,
    to: string,
    speaker: typeof byHost | typeof byGuest,
  ): EventSession => {
    // Sessions take their day from the conference, so they move along with it; their times have to
    // stay within its hours, 09:00 to 16:00.
    const { StartsOn, EndsOn } = span(conference, from, to);
    return { Id, Subject, StartDateTime: StartsOn, EndDateTime: EndsOn, Notes: '', ...speaker };
  };
  // `LastPartId` is the highest id given out by hand within an event: 2 for the two tickets of the
  // retreat, 3 for the three sessions of the conference. It has to grow when a ticket or session
  // is added.
  return [
    { Name: 'Choir Concert', CalendarId: ids.worship, Privacy: Public, ...span(on('Saturday', -9), '19:00', '21:00') },
    { Name: 'Church Picnic', Privacy: Public, ...span(on('Saturday', 1), '12:00', '16:00') },
    {
      Name: 'Day of Prayer',
      CalendarId: ids.worship,
      Privacy: Members,
      ...span(on('Monday', 3), '00:00', '00:30'),
      IsAllDay: true,
    },
    {
      Name: 'Weekend Retreat',
      CalendarId: ids.life,
      Privacy: Public,
      ...span(retreat, '17:00', '14:00', addDays(retreat, 2)),
      Description: '<p>Three days by the lake, with talks, walks and time to rest. The price includes <b>room and meals</b>.</p>',
      Location: { Latitude: 41.5036, Longitude: -74.0104, GeoFormattedAddress: 'Lakeside Retreat House' },
      ManagerIds: [host.Id],
      IsBookingEnabled: true,
      MaxSeats: 60,
      CancelLimitHours: 48,
      LastPartId: 2,
      Payment: {
        IsAllowPayment: true,
        IsPayLaterEnabled: true,
        MinAllowedPaymentAmount: 0,
        PaymentAccountId: null,
        Tickets: [
          { Id: 1, Label: 'Adult', Price: 120, Order: 1 },
          { Id: 2, Label: 'Child', Price: 45, Order: 2 },
        ],
      },
    },
    {
      Name: 'Family Life Conference',
      CalendarId: ids.study,
      Privacy: Public,
      ...span(conference, '09:00', '16:00'),
      Description: '<p>A day for parents and grandparents. Lunch and child care are provided.</p>',
      IsBookingEnabled: true,
      IsAnonymousBookingAllowed: true,
      MaxSeats: 150,
      LastPartId: 3,
      Sessions: [
        session(1, 'Welcome and Morning Prayer', '09:00', '09:45', byHost),
        session(2, 'Faith at the Kitchen Table', '10:00', '12:00', byGuest),
        session(3, 'Questions from Parents', '13:30', '16:00', byGuest),
      ],
    },
  ];
}

/**
 * Ends on the day it starts unless a last day is given. The retreat needs one: it runs from Friday
 * 17:00 to Sunday 14:00, and on a single day its end would come before its start. The order of the
 * two times isn't checked.
 */
function span(day: string, from: string, to: string, lastDay = day) {
  return { StartsOn: `${day}T${from}:00`, EndsOn: `${lastDay}T${to}:00` };
}
