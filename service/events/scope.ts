import { Constants } from '@app/core/constants/constants';
import { AttendeeType, EventPrivacy, RoleType } from '@app/core/enums/enums';
import { isFeatureOn, isOffered } from '../admin/features';
import { NotAllowed, Refusal } from '../framework/answer';
import { Call } from '../framework/call';
import { Text } from '../framework/text';
import { areEventsHiddenFrom } from '../member/church-info';
import { groups } from '../people/records';
import { Occurrence, occurrenceOfSchedule, occurrenceOn, StoredOccurrence } from './occurrences';
import { ChurchEvent, churchEvents, schedules } from './records';

const { Constructs, Permissions } = Constants.Security;

const NO_EVENT: Text = { en: 'This event was not found.', ar: 'لم يتم العثور على هذا الحدث.' };
const NO_OCCURRENCE: Text = { en: 'The event does not take place on this day.', ar: 'لا يُقام الحدث في هذا اليوم.' };

/** Says whether the caller may reach an event; every look-up below takes one. */
export type EventTest = (call: Call, event: Readonly<ChurchEvent>) => boolean;

/** Whether the church offers events to the caller at all. */
export function showsEvents(call: Call): boolean {
  return isFeatureOn(call.store, call.churchService, Constructs.ScheduleDates) && !areEventsHiddenFrom(call);
}

/** Staff see their church service's events: a manager those they manage, a group leader none that is for other groups only. */
export const staffSees: EventTest = (call, event) => {
  if (event.ChurchServiceId !== call.knownChurch?.Id || !call.may(Constructs.ScheduleDates, Permissions.Read)) return false;
  const { role, assignment } = call.access!;
  if (isInCharge(call, event)) return true;
  if (role.RoleType === RoleType.Manager) return false;
  if (role.RoleType !== RoleType.GroupLeader || event.AttendeeType !== AttendeeType.Groups) return true;
  return event.GroupIds.some((id) => assignment.GroupIds.includes(id));
};

/** What links, frames and feeds show, whoever opens them. */
export const isPublic: EventTest = ({ store }, event) =>
  event.Privacy === EventPrivacy.Public && isOffered(store, event.ChurchServiceId, Constructs.ScheduleDates);

/** Visitors see the public events, members also those for members (unless the church hides them until approval), staff also what `staffSees`. */
export const callerSees: EventTest = (call, event) => {
  if (isPublic(call, event)) return true;
  const isOwnChurch = call.access !== undefined && event.ChurchServiceId === call.churchService.Id;
  return (isOwnChurch && event.Privacy === EventPrivacy.Members && showsEvents(call)) || staffSees(call, event);
};

/** A group leader changes what they are in charge of and, with the right to edit, what is for their own groups alone. */
export const staffEdits: EventTest = (call, event) => {
  if (!staffSees(call, event)) return false;
  const mayEdit = call.may(Constructs.ScheduleDates, Permissions.Edit);
  if (!isGroupLeader(call)) return mayEdit;
  return isInCharge(call, event) || (mayEdit && isForOwnGroups(call, event));
};

export const staffDeletes: EventTest = (call, event) =>
  staffSees(call, event) &&
  call.may(Constructs.ScheduleDates, Permissions.Delete) &&
  (!isGroupLeader(call) || isInCharge(call, event) || isForOwnGroups(call, event));

export function isGroupLeader(call: Call): boolean {
  return call.access?.role.RoleType === RoleType.GroupLeader;
}

/** The events of the call's church service that pass the test. */
export function eventsFor(call: Call, test: EventTest): Readonly<ChurchEvent>[] {
  return call.records(churchEvents).filter((event) => test(call, event));
}

export function findEvent(call: Call, eventId: number, test: EventTest): Readonly<ChurchEvent> {
  const event = call.store.get(churchEvents, eventId);
  if (!event || !test(call, event)) throw event && staffSees(call, event) ? new NotAllowed() : new Refusal(NO_EVENT);
  return event;
}

/** A stored occurrence by its id or, given a text, by its scrambled id. */
export function findSchedule(call: Call, id: number | string, test: EventTest): StoredOccurrence {
  const { store } = call;
  const schedule = typeof id === 'string' ? store.find(schedules, (one) => one.ScrambledId === id) : store.get(schedules, id);
  if (!schedule) throw new Refusal(NO_EVENT);
  findEvent(call, schedule.EventId, test);
  return occurrenceOfSchedule(store, schedule);
}

/** An occurrence as requests name it: by its `scheduleId` when that is above 0, else by its event and day (read with `is.day`). */
export function findOccurrence(
  call: Call,
  { scheduleId, eventId, day }: { scheduleId?: number | null; eventId?: number | null; day?: string | null },
  test: EventTest,
): Occurrence {
  if (scheduleId) return findSchedule(call, scheduleId, test);
  const event = findEvent(call, eventId ?? 0, test);
  const occurrence = day && occurrenceOn(call.store, event, day);
  if (!occurrence) throw new Refusal(NO_OCCURRENCE);
  return occurrence;
}

/** A group leader who created an event is in charge of it until all of its groups are led by others. */
function isInCharge(call: Call, { ManagerIds, CreatedById, GroupIds }: Readonly<ChurchEvent>): boolean {
  const { store, user, access } = call;
  if (ManagerIds.includes(user.MemberId)) return true;
  if (CreatedById !== user.MemberId) return false;
  const remaining = GroupIds.filter((id) => store.get(groups, id));
  return !isGroupLeader(call) || !remaining.length || remaining.some((id) => access!.assignment.GroupIds.includes(id));
}

function isForOwnGroups({ access }: Call, event: Readonly<ChurchEvent>): boolean {
  return event.AttendeeType === AttendeeType.Groups && event.GroupIds.every((id) => access!.assignment.GroupIds.includes(id));
}
