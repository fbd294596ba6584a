import {
  MOST_NEEDED,
  type ScheduleVolunteerRolesInfo,
  type ScheduleVolunteersDto,
  type VolunteerDto,
} from '@app/volunteers/records/volunteer-records';
import { ensureStored, Occurrence } from '../events/occurrences';
import { findEvent, findSchedule, isGroupLeader, staffEdits, staffSees } from '../events/scope';
import { Refusal } from '../framework/answer';
import { Call } from '../framework/call';
import { Controller, download, get, post } from '../framework/method';
import * as is from '../framework/schema';
import { Text } from '../framework/text';
import { readableFields } from '../people/member-fields';
import { fullName } from '../people/names';
import { nearestOccurrence, neighboursOf } from './dates';
import { scheduleRoles, Volunteer } from './records';
import { ensureScheduleRoles } from './roles';
import { Roster } from './roster';
import { coordinator, findRoleToEdit } from './scope';
import { sheetFile, sheetOf } from './sheet';

const NO_OCCURRENCE: Text = { en: 'The event has no such occurrence.', ar: 'ليس للحدث هذا الموعد.' };

export const scheduleVolunteerController: Controller = {
  GetScheduleVolunteers: get(coordinator, (call): ScheduleVolunteersDto => {
    const { eventId, scheduleId } = call.read(is.record({ eventId: is.id, scheduleId: is.id }));
    const event = findEvent(call, eventId, staffSees);
    const occurrence =
      scheduleId > 0 ? findSchedule(call, scheduleId, staffSees) : nearestOccurrence(call.store, event, call.today);
    if (occurrence?.event.Id !== event.Id) throw new Refusal(NO_OCCURRENCE);
    return {
      ScheduleVolunteerRolesInfo: rolesInfo(call, occurrence),
      IsGroupLeaderAllowToAccess: isGroupLeader(call) && staffEdits(call, event),
    };
  }),

  GetNextScheduleVolunteers: get(coordinator, (call) => neighbourInfo(call, 'next')),
  GetPreviousScheduleVolunteers: get(coordinator, (call) => neighbourInfo(call, 'previous')),

  UpdateScheduleEventVolunteerRole: post(coordinator, (call) => {
    const sent = call.read(is.record({ ScheduleEventVolunteerRoleId: is.id, Count: is.integer(0, MOST_NEEDED) }));
    call.store.save(scheduleRoles, { ...findRoleToEdit(call, sent.ScheduleEventVolunteerRoleId), Count: sent.Count });
  }),

  GetVolunteersSheet: get(coordinator, sheetOf),
  ExportVolunteersSheet: download(coordinator, sheetFile),
};

export function volunteerRow(call: Call, roster: Roster, volunteer: Readonly<Volunteer>): VolunteerDto {
  const person = roster.personOf(volunteer);
  const isInReach = !!call.findPerson(person.Id);
  return {
    Id: volunteer.Id,
    MemberId: isInReach ? person.Id : 0,
    MemberName: fullName(person.Name, call.churchService),
    Photopath: isInReach && readableFields(call)('Photo') ? person.PhotoPath : null,
    Status: volunteer.Status,
    IsConflicted: roster.isConflicted(volunteer),
  };
}

function neighbourInfo(call: Call, side: 'previous' | 'next'): ScheduleVolunteerRolesInfo {
  const { scheduleId } = call.read(is.record({ scheduleId: is.id }));
  const neighbour = neighboursOf(call.store, findSchedule(call, scheduleId, staffSees))[side];
  if (!neighbour) throw new Refusal(NO_OCCURRENCE);
  return rolesInfo(call, neighbour);
}

/** The screen needs ids to go on with, so looking at an occurrence stores it. Looking again changes nothing. */
function rolesInfo(call: Call, occurrence: Occurrence): ScheduleVolunteerRolesInfo {
  const { store } = call;
  const { schedule, StartsOn, Name } = ensureStored(store, occurrence);
  const { previous, next } = neighboursOf(store, occurrence);
  const roster = new Roster(store);
  return {
    ScheduleId: schedule.Id,
    ScheduleDate: StartsOn,
    EventName: Name,
    HasPrevious: !!previous,
    HasNext: !!next,
    Roles: ensureScheduleRoles(store, schedule).map(({ Id }) => {
      const { Name, Count } = roster.roleOf(Id);
      return { Id, Name, Count, Volunteers: roster.inRole(Id).map((one) => volunteerRow(call, roster, one)) };
    }),
  };
}
