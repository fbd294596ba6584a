import type { EventAttendanceReport, GroupAttendanceStatistics } from '@app/attendance/records/reports';
import { Gender } from '@app/core/enums/enums';
import { eventsFor, findEvent, findSchedule, staffSees } from '../events/scope';
import { Bare, NotAllowed } from '../framework/answer';
import { Call } from '../framework/call';
import { ageOn } from '../framework/days';
import { Controller, download, get, post } from '../framework/method';
import * as is from '../framework/schema';
import { spreadsheet } from '../framework/spreadsheet';
import { Text } from '../framework/text';
import { readableFields } from '../people/member-fields';
import { listPage, peopleList } from '../people/people-list';
import { peopleRequest } from '../people/people-request';
import { countAt, eventFigures } from './event-figures';
import { Held, heldOccurrences, percent } from './held';
import { attendanceAt } from './recording';
import { groupChoices, mayReport } from './report.controller';
import { describer } from './rows';
import { words } from './words';

const GENDERS = [
  [Gender.Male, words.males],
  [Gender.Female, words.females],
  [Gender.Unknown, words.unknown],
] as const;

/** Where each age group begins. */
const AGES = [0, 6, 13, 19, 26, 36, 51, 66];

export const eventReportsController: Controller = {
  GetLastInstanceDateByEventId: get(mayReport, (call) => heldOfEvent(call).at(-1)?.day ?? null),
  ListEventGroups: get(mayReport, (call) => groupChoices(call, findEvent(call, call.id, staffSees).GroupIds)),
  ListAllRecurringEvents: get(mayReport, (call) =>
    eventsFor(call, staffSees).flatMap(({ Id, Name, Repeat }) => (Repeat ? { Key: Id, Value: Name } : [])),
  ),

  GetEventCards: get(mayReport, (call) => {
    const held = heldOfEvent(call);
    const totals = held.map(({ present, guests }) => present.length + guests);
    const card = (title: Text, CardValue: number, text?: Text) => ({
      CardTitle: call.say(title),
      CardValue,
      CardText: text ? call.say(text) : '',
      Class: '',
      Currency: '',
      PageUrl: '',
      PercentageValue: 0,
      SecondValue: null,
      SecondText: '',
      SecondPageUrl: '',
    });
    if (!held[0]?.occurrence.event.Repeat)
      return [card(words.attendees, held[0]?.present.length ?? 0), card(words.guests, held[0]?.guests ?? 0)];
    return [
      card(words.meetings, held.length),
      card(words.latest, totals.at(-1)!, words.withGuests),
      card(words.average, Math.round(totals.reduce((sum, one) => sum + one) / totals.length), words.withGuests),
      card(words.highest, Math.max(...totals), words.withGuests),
    ];
  }),

  GetEventAttendanceReport: post(mayReport, attendanceTable),

  ExportEventAttendance: download(mayReport, (call) => {
    const { dates, persons } = eventFigures(call);
    return spreadsheet(call, words.attendance, [
      [call.say(words.name), call.say(words.sum), ...dates],
      ...persons.map(({ name, sum, came }) => [name, sum, ...came.map(Number)]),
      [call.say(words.sum), null, ...dates.map((_, index) => countAt(persons, index))],
    ]);
  }),

  GetEventAttendanceCounts: get(mayReport, (call) => {
    const { persons } = eventFigures(call);
    const came = persons.filter(({ sum }) => sum).length;
    return [
      { Key: came, Value: call.say(words.attendees) },
      { Key: persons.length - came, Value: call.say(words.absentees) },
    ];
  }),

  GetGenderAttendanceCounts: get(mayReport, (call) => {
    const came = attendees(call);
    return GENDERS.map(([gender, name]) => ({
      Key: came.filter((one) => one.gender === gender).length,
      Value: call.say(name),
    })).filter(({ Key }) => Key);
  }),

  GetAgeAttendanceCounts: get(mayReport, (call) => {
    const came = attendees(call);
    const ages = readableFields(call)('BirthDate')
      ? came.flatMap(({ person }) => (person?.Birthdate ? ageOn(call.now, person.Birthdate) : []))
      : [];
    return AGES.map((from, index) => {
      const next = AGES[index + 1];
      return {
        Key: next ? `${from}-${next - 1}` : `${from}+`,
        Value: ages.filter((age) => age >= from && age < (next ?? Infinity)).length,
      };
    });
  }),

  GetEventGenderAttendanceRates: post(mayReport, (call) => {
    const { held, dates, persons } = eventFigures(call);
    const byGender = GENDERS.map(([gender]) => persons.filter((one) => one.gender === gender));
    const points = held.map(({ occurrence }, index) => {
      const [MalesCount, FemalesCount, UnknownCount] = byGender.map((some) => countAt(some, index));
      return { Key: String(occurrence.schedule.Id), DateKeyString: dates[index], MalesCount, FemalesCount, UnknownCount };
    });
    return new Bare(points);
  }),

  /** How many people came once, twice and so on. */
  GetNumberOfAttendanceChart: post(mayReport, (call) => {
    const { held, persons } = eventFigures(call);
    return new Bare(
      held.map((_, index) => ({ Key: String(index + 1), Value: persons.filter(({ sum }) => sum === index + 1).length })),
    );
  }),

  GetGroupsAttendanceStatistics: post(mayReport, (call) => {
    const { event, dates, persons, groupId } = eventFigures(call);
    const statistics = groupChoices(call, groupId ? [groupId] : event.GroupIds).flatMap(
      ({ Key, Value }): GroupAttendanceStatistics[] => {
        const members = persons.filter(({ person }) => person?.GroupIds.includes(Key));
        const points = dates
          .map((_, index) => countAt(members, index))
          .map((Counts) => ({ Counts, TotalCount: members.length, Percentage: percent(Counts, members.length) }));
        return members.length ? [{ Name: Value, Dates: dates, ScheduleGroupStatistics: points }] : [];
      },
    );
    return new Bare(statistics);
  }),

  GetScheduleAttendedMembers: post(mayReport, (call) => listPage(call, peopleOfColumn(call), call.read(peopleRequest)).body),
  ScheduleAttendedMembersBulkActions: peopleList(peopleOfColumn),
};

function heldOfEvent(call: Call) {
  const { Id } = findEvent(call, call.read(is.record({ eventId: is.id })).eventId, staffSees);
  return heldOccurrences(call, ({ event }) => event.Id === Id);
}

const attendees = (call: Call) => eventFigures(call).persons.filter(({ sum }) => sum);

/** A repeating event's cells name an icon and its last row holds the totals; a one-time event's cell is a text to show. */
function attendanceTable(call: Call): EventAttendanceReport {
  const { event, held, dates, persons } = eventFigures(call);
  const keys = dates.map((date) => `d_${date.replace(/\D/g, 'X')}`);
  // Two occurrences may have been moved to one day.
  const fields = keys.map((key, index) => key + ' '.repeat(keys.slice(0, index).filter((other) => other === key).length));
  const cell = (came: boolean, { isByName }: Held) => {
    if (event.Repeat) return came ? 'check' : '';
    return isByName ? call.say(came ? words.attended : words.absent) : '';
  };
  const cells = (value: (index: number) => string | number) =>
    Object.fromEntries(fields.map((field, index) => [field, value(index)]));
  const Data = persons.map(({ person, name, photo, sum, came }) => ({
    MemberId: person?.Id ?? 0,
    Name: name,
    Photo: photo,
    Sum: sum,
    ...cells((index) => cell(came[index], held[index])),
  }));
  if (event.Repeat && Data.length)
    Data.push({ MemberId: 0, Name: '', Photo: '', Sum: 0, ...cells((index) => countAt(persons, index)) });
  const Columns = ['MemberId', 'Photo', 'Name', ...fields].map((field) => ({ Key: field, Value: field }));
  return { EventName: event.Name, Columns, Data, Total: Data.length, ServerPaging: false };
}

function peopleOfColumn(call: Call) {
  if (!mayReport(call)) throw new NotAllowed();
  const sent = call.read(is.record({ ScheduleId: is.id, Gender: is.oneOf(Gender, Gender.All), GroupId: is.id }));
  const { schedule } = findSchedule(call, sent.ScheduleId, staffSees);
  return attendanceAt(call.store, schedule.Id)
    .filter(({ MemberId }) => call.findPerson(MemberId))
    .map(describer(call))
    .filter(
      ({ gender, person }) =>
        (!sent.Gender || gender === sent.Gender) && (!sent.GroupId || person!.GroupIds.includes(sent.GroupId)),
    )
    .sort((a, b) => a.name.localeCompare(b.name))
    .map(({ person }) => person!);
}
