import { Constants } from '@app/core/constants/constants';
import { StoredOccurrence } from '../events/occurrences';
import { EventTest, findSchedule, staffEdits, staffSees } from '../events/scope';
import { Call } from '../framework/call';
import { may } from '../framework/method';
import { ScheduleRole, scheduleRoles, Volunteer, volunteers } from './records';

const { Constructs, Permissions } = Constants.Security;

/** The right of every staff method; changing roles, numbers and reminders also takes `staffEdits` on the event. */
export const coordinator = may(Constructs.ScheduleDates, Permissions.volunteers);

export function findScheduleRole(
  call: Call,
  id: number,
  test: EventTest = staffSees,
): { role: Readonly<ScheduleRole>; occurrence: StoredOccurrence } {
  const role = call.record(scheduleRoles, id);
  return { role, occurrence: findSchedule(call, role.ScheduleId, test) };
}

export function findRoleToEdit(call: Call, id: number): Readonly<ScheduleRole> {
  return findScheduleRole(call, id, staffEdits).role;
}

/** A group leader sees everybody who serves, but acts only for the people of their own groups. */
export function findVolunteer(call: Call, id: number): Readonly<Volunteer> {
  const volunteer = call.record(volunteers, id);
  findSchedule(call, volunteer.ScheduleId, staffSees);
  call.person(volunteer.MemberId);
  return volunteer;
}
