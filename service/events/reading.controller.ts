import { Constants } from '@app/core/constants/constants';
import { AttendeeType, FrequencyType } from '@app/core/enums/enums';
import { EventDetailsVm, EventHeaderVm, EventListItemVm, EventSchedulesVm } from '@app/events/records/event-views';
import { OccurrenceIndex, WEEK_DAYS } from '@app/events/records/repeat-rule';
import { dateFormats } from '../admin/application-settings';
import { Call } from '../framework/call';
import { writtenDay } from '../framework/days';
import { Controller, get, may } from '../framework/method';
import * as is from '../framework/schema';
import { Text } from '../framework/text';
import { groups, people } from '../people/records';
import { calendarOfEvent } from './calendars';
import { occurrenceCard, spokenTime, writtenTime } from './occurrence-card';
import { dayOf, occurrencesOf, occurrencesOfAll } from './occurrences';
import { ChurchEvent } from './records';
import { eventsFor, findEvent, isGroupLeader, staffEdits, staffSees } from './scope';
import { sentRange } from './sent-range';

const { Constructs, Permissions } = Constants.Security;

const UNTIL: Text = { en: 'until {day}', ar: 'حتى {day}' };
const ALL_DAY: Text = { en: 'All day', ar: 'طوال اليوم' };

const mayRead = may(Constructs.ScheduleDates, Permissions.Read);
const sentFilter = is.record({ StartDate: is.day, EndDate: is.day, CalendarsIds: is.ids, eventId: is.id });

/** The staff's list of events, and the page of one. */
export const eventReading: Controller = {
  ListEvents: get(mayRead, listEvents),
  EventDetails: get(mayRead, (call) =>
    eventDetails(call, findEvent(call, call.read(is.record({ eventId: is.id })).eventId, staffSees)),
  ),
  ListEventSchedules: get(mayRead, (call): EventSchedulesVm => {
    const sent = call.read(sentFilter);
    const event = findEvent(call, sent.eventId, staffSees);
    const { from, to } = sentRange(sent.StartDate, sent.EndDate);
    return {
      SchedulesList: occurrencesOf(call.store, event, from, to).map((occurrence) => occurrenceCard(call, occurrence)),
      IsBookingEnabled: event.IsBookingEnabled,
      EventHeaderItems: eventHeader(call, event),
    };
  }),
};

/** In the order in which they first take place within the range. */
function listEvents(call: Call): EventListItemVm[] {
  const sent = call.read(sentFilter);
  const { from, to } = sentRange(sent.StartDate, sent.EndDate);
  const chosen = eventsFor(call, staffSees).filter(
    (event) => !sent.CalendarsIds.length || sent.CalendarsIds.includes(event.CalendarId),
  );
  const happening = new Set(occurrencesOfAll(call.store, chosen, from, to).map(({ event }) => event));
  return [...happening].map((event) => ({ ...eventHeader(call, event), Id: event.Id, IsBookingEvent: event.IsBookingEnabled }));
}

export function eventHeader(call: Call, event: Readonly<ChurchEvent>): EventHeaderVm {
  const repeat = event.Repeat;
  const [DetailsPartOne, DetailsPartTwo] = whenOf(call, event);
  return {
    EventName: event.Name,
    CalendarColor: calendarOfEvent(call.store, event).Color,
    Privacy: event.Privacy,
    IsRecurrence: repeat !== null,
    RecurrenceType: repeat?.Frequency ?? FrequencyType.None,
    WeeksInterval: repeat?.Frequency === FrequencyType.Weekly ? repeat.WeeksInterval : 0,
    DetailsPartOne,
    DetailsPartTwo,
  };
}

/** The second text is HTML; nothing that a person typed goes into it. */
function whenOf(call: Call, event: Readonly<ChurchEvent>): [string, string] {
  const { Repeat: repeat, StartsOn, EndsOn } = event;
  const [start, end] = [StartsOn, EndsOn].map((moment) => spokenTime(call, moment));
  const times = event.IsAllDay ? call.say(ALL_DAY) : `${start} – ${end}`;
  // The times keep their order beside words of the other direction.
  const timesHtml = `<bdi>${times}</bdi>`;
  if (!repeat) return [[...new Set([written(call, StartsOn), written(call, EndsOn)])].join(' – '), timesHtml];
  const until = repeat.LastDay ? call.say(UNTIL, { day: written(call, repeat.LastDay) }) : '';
  if (repeat.Frequency === FrequencyType.Daily) return [times, until];
  const days =
    repeat.Frequency === FrequencyType.Weekly
      ? WEEK_DAYS.filter((day) => repeat.Days.includes(day))
      : [OccurrenceIndex[repeat.Index], repeat.Day];
  return [days.join(','), `${timesHtml} ${until}`.trim()];
}

function eventDetails(call: Call, event: Readonly<ChurchEvent>): EventDetailsVm {
  const { store, churchService } = call;
  const lastDay = event.Repeat ? event.Repeat.LastDay : event.EndsOn;
  const onlyOne = event.Repeat ? [] : occurrencesOf(store, event, dayOf(event.StartsOn), dayOf(event.EndsOn));
  return {
    Id: event.Id,
    EventHeaderItems: eventHeader(call, event),
    InstancesViewModels: onlyOne.map((occurrence) => occurrenceCard(call, occurrence)),
    StartDate: event.StartsOn,
    EndDate: lastDay ? written(call, lastDay) : '',
    StartTime: writtenTime(event.StartsOn, churchService),
    EndTime: writtenTime(event.EndsOn, churchService),
    IsAllDayEvent: event.IsAllDay,
    Photo: event.Photo && { Path: event.Photo.Path, AltText: event.Photo.AltText },
    Description: event.Description,
    Location: event.Location,
    CalendarName: calendarOfEvent(store, event, call.language).Name,
    AttendeeType: event.AttendeeType,
    EventGroups: isGroupLeader(call) ? '' : event.GroupIds.flatMap((id) => store.get(groups, id)?.Name ?? []).join(','),
    IsBookingEnabled: event.IsBookingEnabled,
    IsBookingPerSchedules: event.IsBookingPerSchedules,
    IsAllowPayment: event.Payment !== null,
    MaxSeats: event.MaxSeats,
    SeatsType: event.SeatsType,
    SessionViewModels: event.Sessions.map(({ Notes: _, ...session }) => ({
      ...session,
      MemberIsDeleted: !!session.MemberId && (store.get(people, session.MemberId)?.IsDeleted ?? true),
    })),
    ShowReportBtn: event.AttendeeType !== AttendeeType.NoAttendee && call.may(Constructs.ScheduleDates, Permissions.Reports),
    IsGroupLeaderCanEditEvent: isGroupLeader(call) && staffEdits(call, event),
  };
}

function written({ churchService }: Call, moment: string): string {
  return writtenDay(dayOf(moment), dateFormats[churchService.DateFormatMode]);
}
