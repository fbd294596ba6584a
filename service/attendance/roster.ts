import { attendeeKey } from '@app/attendance/records/attendee-key';
import { Constants } from '@app/core/constants/constants';
import { AttendeeType } from '@app/core/enums/enums';
import { seesPlace } from '../booking/scope';
import { dayOf, type StoredOccurrence } from '../events/occurrences';
import { type ChurchEvent, schedules } from '../events/records';
import { EventTest, staffSees } from '../events/scope';
import { submissionsOf } from '../forms/records';
import { Call } from '../framework/call';
import { dayText } from '../framework/days';
import { Store } from '../framework/store';
import { people, Person } from '../people/records';
import { attendances, Attendee } from './records';

const { Constructs, Permissions } = Constants.Security;

/** Somebody who is expected at an occurrence. */
export interface Expected extends Attendee {
  BookingId?: number;
  ScrambledBookingId?: string;
}

type ExpectedSource = (store: Store, occurrence: StoredOccurrence) => Expected[];

const sources: ExpectedSource[] = [];

/** An area that puts people on an occurrence's list, as bookings and an event's participants do, names them here. */
export function expectedComeFrom(source: ExpectedSource): void {
  sources.push(source);
}

export const staffTakesAttendance: EventTest = (call, event) =>
  staffSees(call, event) &&
  [Permissions.CheckIn, Permissions.ViewAttendance].some((one) => call.may(Constructs.ScheduleDates, one));

/** Whether the event is for this person by its audience alone, without a booking or a form. */
export function isInAudience(event: Readonly<ChurchEvent>, person: Readonly<Person>): boolean {
  if (event.IsBookingEnabled || person.IsContact || person.IsArchived || person.IsDeleted || person.IsPendingApproval)
    return false;
  if (!person.ChurchServiceIds.includes(event.ChurchServiceId)) return false;
  if (event.AttendeeType === AttendeeType.Groups) return person.GroupIds.some((id) => event.GroupIds.includes(id));
  return event.AttendeeType === AttendeeType.All;
}

/** Nobody has missed what was held before the church knew them: by their entry, their join date or their first visit. */
export function isExpected(call: Call, { event, StartsOn }: StoredOccurrence, person: Readonly<Person>): boolean {
  if (!isInAudience(event, person)) return false;
  const day = dayOf(StartsOn);
  const added = dayText(new Date(person.CreatedOn));
  return added <= day || (person.JoinDate ?? added) <= day || (firstVisits(call).get(`${person.Id} ${event.Id}`) ?? added) <= day;
}

const visitsByCall = new WeakMap<Call, Map<string, string>>();

/** The day on which each person first came to each event, read once for a request. A guest of a supper has missed no service. */
function firstVisits(call: Call): Map<string, string> {
  const known = visitsByCall.get(call);
  if (known) return known;
  const days = new Map(call.store.all(schedules).map(({ Id, Day }) => [Id, Day]));
  const visits = new Map<string, string>();
  for (const { MemberId, EventId, ScheduleId } of call.store.all(attendances)) {
    const visit = `${MemberId} ${EventId}`;
    const [day, first] = [days.get(ScheduleId), visits.get(visit)];
    if (day && (!first || day < first)) visits.set(visit, day);
  }
  visitsByCall.set(call, visits);
  return visits;
}

/** Those who are expected by name: they have booked, were chosen, or have filled the event's form. */
export function namedAt(store: Store, occurrence: StoredOccurrence): Expected[] {
  const { event } = occurrence;
  const respondents = event.AttendeeType === AttendeeType.FormSubmissions && !event.IsBookingEnabled;
  return [
    ...(respondents ? submissionsOf(store, event.FormId) : []).map(({ Id, MemberId }) => ({
      MemberId,
      SubmissionId: MemberId ? null : Id,
    })),
    ...sources.flatMap((source) => source(store, occurrence)),
  ];
}

/** The occurrence's list as the caller may see it: who is expected, and who came besides. */
export function rosterOf(call: Call, occurrence: StoredOccurrence, present: readonly Attendee[]): Map<string, Expected> {
  return rosterOfAll(call, [{ occurrence, present }]);
}

/**
 * The list to tick: also people who were entered after the day, as a church that begins with its people on a Tuesday needs, and
 * those who have booked and left since, as they may have paid.
 */
export function rosterAtDoor(call: Call, occurrence: StoredOccurrence, present: readonly Attendee[]): Map<string, Expected> {
  const roster = rosterOfAll(call, [{ occurrence, present }], ({ event }, person) => isInAudience(event, person));
  for (const one of namedAt(call.store, occurrence)) if (one.BookingId && seesPlace(call, one)) roster.set(attendeeKey(one), one);
  return roster;
}

/** Everybody who is on the list of one of these occurrences, which are of one event. */
export function rosterOfAll(
  call: Call,
  held: readonly { occurrence: StoredOccurrence; present: readonly Attendee[] }[],
  isListed = (occurrence: StoredOccurrence, person: Readonly<Person>) => isExpected(call, occurrence, person),
): Map<string, Expected> {
  const roster = new Map<string, Expected>();
  const add = (one: Expected) => roster.set(attendeeKey(one), one);
  for (const person of held.length ? call.store.all(people) : [])
    if (held.some(({ occurrence }) => isListed(occurrence, person))) add({ MemberId: person.Id, SubmissionId: null });
  for (const { occurrence, present } of held) [...present, ...namedAt(call.store, occurrence)].forEach(add);
  return new Map([...roster].filter(([, { MemberId }]) => !MemberId || call.findPerson(MemberId)));
}
