import { randomBytes } from 'node:crypto';
import { VolunteerStatus } from '@app/core/enums/enums';
import { Schedule } from '../events/records';
import { newScrambledId } from '../events/scrambled-id';
import { Store } from '../framework/store';
import { EventRole, eventRoles, ScheduleRole, scheduleRoles, Volunteer, volunteers } from './records';

export function rolesOfEvent(store: Store, eventId: number): Readonly<EventRole>[] {
  return store
    .all(eventRoles)
    .filter(({ EventId }) => EventId === eventId)
    .sort((a, b) => a.Order - b.Order);
}

/** The occurrence's copies of its event's roles, in their order; those that it lacks are made. */
export function ensureScheduleRoles(
  store: Store,
  { Id: ScheduleId, EventId, ChurchServiceId }: Readonly<Schedule>,
): Readonly<ScheduleRole>[] {
  const copies = store.all(scheduleRoles).filter((copy) => copy.ScheduleId === ScheduleId);
  return rolesOfEvent(store, EventId).map(
    ({ Id: RoleId }) =>
      copies.find((copy) => copy.RoleId === RoleId) ??
      store.add(scheduleRoles, { ChurchServiceId, EventId, ScheduleId, RoleId, Count: null, Reminder: null }),
  );
}

export function removeRole(store: Store, roleId: number): void {
  const copyIds = new Set(store.all(scheduleRoles).flatMap(({ Id, RoleId }) => (RoleId === roleId ? Id : [])));
  store.removeWhere(volunteers, ({ ScheduleRoleId }) => copyIds.has(ScheduleRoleId));
  store.removeWhere(scheduleRoles, ({ Id }) => copyIds.has(Id));
  store.remove(eventRoles, roleId);
}

export function addVolunteer(
  store: Store,
  { Id, ChurchServiceId, EventId, ScheduleId }: Readonly<ScheduleRole>,
  MemberId: number,
  Status = VolunteerStatus.Pending,
): Volunteer {
  return store.add(volunteers, {
    ChurchServiceId,
    EventId,
    ScheduleId,
    ScheduleRoleId: Id,
    MemberId,
    Status,
    AnswerNumber: newAnswerNumber(),
    LinkKey: newScrambledId(),
    IsReminded: false,
  });
}

/** 52 random bits: as many as a JSON number carries safely, above every id that is counted. */
function newAnswerNumber(): number {
  return 2 ** 52 + Number(randomBytes(8).readBigUInt64BE() >> 12n);
}
