import { AttendeeType, BookingMemberStatus } from '@app/core/enums/enums';
import { typedTest } from '@app/core/utilities/spelling.utility';
import type { BookingMemberVm } from '@app/events/booking/booking-records';
import { daysBetween } from '@app/events/repeat/day-number';
import { calendarOfEvent } from '../events/calendars';
import { Occurrence, occurrenceOfSchedule } from '../events/occurrences';
import { schedules } from '../events/records';
import { Call } from '../framework/call';
import { Store } from '../framework/store';
import { relativesOf } from '../people/family';
import { personChoice } from '../people/person-choice';
import { Person } from '../people/records';
import { currentPeople } from '../people/scope';
import { cleanName, cleanText } from '../people/search';
import { heldPlaces, placesAt } from './places';
import { staffBooks, Visit } from './scope';

const MOST_FOUND = 30;

/** Whether somebody can be booked at the occurrence, and if not, why. */
export function statusAt(store: Store, occurrence: Occurrence): (person: Readonly<Person>) => BookingMemberStatus {
  const { event } = occurrence;
  const booked = new Set(placesAt(store, occurrence).map((place) => place.MemberId));
  const waiting = bookedNearby(store, occurrence);
  return ({ Id, ChurchServiceIds, GroupIds }) => {
    if (booked.has(Id)) return BookingMemberStatus.Active;
    if (!ChurchServiceIds.includes(event.ChurchServiceId)) return BookingMemberStatus.NotInMinistry;
    if (event.AttendeeType === AttendeeType.Groups && !GroupIds.some((id) => event.GroupIds.includes(id)))
      return BookingMemberStatus.NotInGroup;
    return waiting.has(Id) ? BookingMemberStatus.Prevented : BookingMemberStatus.Allowed;
  };
}

/** Those who have a place at another occurrence of the calendar, within its limit of days. */
function bookedNearby(store: Store, { event, schedule, StartsOn }: Occurrence): Set<number | null> {
  const { LimitDays } = calendarOfEvent(store, event);
  if (!LimitDays || schedule?.IsRestrictionRemoved) return new Set();
  const isNear = (scheduleId: number) => {
    const other = occurrenceOfSchedule(store, store.get(schedules, scheduleId)!);
    return other.event.CalendarId === event.CalendarId && Math.abs(daysBetween(other.StartsOn, StartsOn)) < LimitDays;
  };
  const bySchedule = Map.groupBy(heldPlaces(store), (place) => place.ScheduleId);
  return new Set([...bySchedule].flatMap(([id, places]) => (isNear(id) ? places.map((place) => place.MemberId) : [])));
}

/** Staff book those whom they see, everybody else their own family. */
export function bookablePerson({ call, occurrence }: Visit, id: number | null | undefined): Readonly<Person> | undefined {
  const isApproved = !call.findOwnPerson(call.identity.user?.MemberId)?.IsPendingApproval;
  const person = (staffBooks(call, occurrence.event) && call.findPerson(id)) || call.findOwnPerson(id);
  return person && isApproved && !person.IsArchived && !person.IsPendingApproval ? person : undefined;
}

/** The person first, then the relatives whom the caller can book. */
export function familyToBook(visit: Visit, id: number | null | undefined): BookingMemberVm[] {
  const person = bookablePerson(visit, id);
  if (!person) return [];
  const relatives = relativesOf(visit.call, person.FamilyId).filter(
    (one) => one.Id !== person.Id && bookablePerson(visit, one.Id),
  );
  return asCandidates(visit, [person, ...relatives]);
}

/** For staff alone. */
export function peopleNamed(call: Call, text: string, isLeftOut = (_: Readonly<Person>) => false): Readonly<Person>[] {
  const isNamed = typedTest(cleanText(text));
  return currentPeople(call.store, call.access!)
    .filter((person) => !isLeftOut(person) && isNamed(cleanName(person, call.churchService)))
    .slice(0, MOST_FOUND);
}

export function asCandidates({ call, occurrence }: Visit, found: readonly Readonly<Person>[]): BookingMemberVm[] {
  const statusOf = statusAt(call.store, occurrence);
  return found.map((person) => {
    const { Value: MemberFullName, Description: MemberName } = personChoice(call, person);
    return {
      MemberId: person.Id,
      MemberName,
      MemberFullName,
      MemberFamilyRole: person.FamilyId ? person.FamilyRole : null,
      BookingMemberStatus: statusOf(person),
    };
  });
}
