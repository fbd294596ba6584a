import { attendeeKey } from '@app/attendance/records/attendee-key';
import type { EventReportFilter } from '@app/attendance/records/reports';
import { Gender } from '@app/core/enums/enums';
import { typedTest } from '@app/core/utilities/spelling.utility';
import { dateFormats } from '../admin/application-settings';
import { dayOf, occurrenceOfSchedule, schedulesOf } from '../events/occurrences';
import type { ChurchEvent } from '../events/records';
import { findEvent, staffSees } from '../events/scope';
import { Call } from '../framework/call';
import { writtenDay } from '../framework/days';
import * as is from '../framework/schema';
import { cleanText } from '../people/search';
import { Held, heldOccurrences } from './held';
import { rosterOfAll } from './roster';
import { Described, describer } from './rows';

const sentFilter = is.record({
  EventId: is.id,
  From: is.day,
  To: is.day,
  Gender: is.oneOf(Gender, Gender.All),
  GroupId: is.id,
  SearchText: is.text(),
} satisfies is.FieldsOf<EventReportFilter>);

export interface ReportedPerson extends Described {
  key: string;
  /** One for each of the report's occurrences. */
  came: boolean[];
  sum: number;
}

/** The one table that every figure of an event's report is counted from, so that they agree. */
export function eventFigures(call: Call) {
  const filter = call.read(sentFilter);
  const event = findEvent(call, filter.EventId, staffSees);
  const held = event.Repeat
    ? heldOccurrences(
        call,
        (one, day) => one.event.Id === event.Id && day >= (filter.From ?? '') && day <= (filter.To ?? day),
      ).filter(({ isByName }) => isByName)
    : onlyOccurrence(call, event);
  const listed = rosterOfAll(call, held);
  const describe = describer(call);
  const isNamed = typedTest(cleanText(filter.SearchText));
  const persons = [...listed.values()]
    .map((who): ReportedPerson => {
      const key = attendeeKey(who);
      const came = held.map(({ keys }) => keys.has(key));
      return { ...describe(who), key, came, sum: came.filter(Boolean).length };
    })
    .filter(
      ({ gender, person }) =>
        (!filter.Gender || gender === filter.Gender) && (!filter.GroupId || person?.GroupIds.includes(filter.GroupId)),
    )
    .filter(({ name }) => isNamed(cleanText(name)))
    .sort((a, b) => a.name.localeCompare(b.name));
  const dates = held.map(({ day }) => writtenDay(day, dateFormats[call.churchService.DateFormatMode]));
  return { event, held, dates, persons, groupId: filter.GroupId };
}

export function countAt(persons: readonly ReportedPerson[], index: number): number {
  return persons.filter(({ came }) => came[index]).length;
}

/** A one-time event is reported whenever it is, also before anybody has come. */
function onlyOccurrence(call: Call, event: Readonly<ChurchEvent>): Held[] {
  const held = heldOccurrences(call, (one) => one.event.Id === event.Id);
  if (held.length) return held;
  return schedulesOf(call.store, event.Id)
    .map((schedule) => occurrenceOfSchedule(call.store, schedule))
    .map((occurrence) => ({
      occurrence,
      day: dayOf(occurrence.StartsOn),
      isByName: false,
      present: [],
      keys: new Set(),
      guests: 0,
    }));
}
