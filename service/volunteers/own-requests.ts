import { VolunteerStatus } from '@app/core/enums/enums';
import type { MemberVolunteerScheduleDto } from '@app/volunteers/records/volunteer-records';
import { dayOf } from '../events/occurrences';
import { Call } from '../framework/call';
import { Volunteer } from './records';
import { isServing, Roster } from './roster';

/** The signed-in person's assignments in this church service. One stays upcoming until its last day is over. */
export function ownAssignments(call: Call, roster: Roster, when: 'upcoming' | 'past'): Readonly<Volunteer>[] {
  const isUpcoming = (one: Readonly<Volunteer>) => dayOf(roster.occurrenceOf(one).EndsOn) >= call.today;
  return roster
    .ofPerson(call.user.MemberId)
    .filter((one) => one.ChurchServiceId === call.churchService.Id && isUpcoming(one) === (when === 'upcoming'));
}

/** For the badge of the menu. */
export function unansweredCount(call: Call): number {
  return ownAssignments(call, new Roster(call.store), 'upcoming').filter(({ Status }) => Status === VolunteerStatus.Pending)
    .length;
}

/** One person's assignments by occurrence, the earliest first. Only for that person: it holds the numbers that answer. */
export function requestsByOccurrence(roster: Roster, assignments: readonly Readonly<Volunteer>[]): MemberVolunteerScheduleDto[] {
  return [...Map.groupBy(roster.inOrder(assignments), (one) => roster.occurrenceOf(one))].map(([{ Name, StartsOn }, own]) => ({
    Name,
    Date: StartsOn,
    Volunteers: own.map((one) => {
      const role = roster.roleOf(one.ScheduleRoleId);
      return {
        VolunteerId: one.AnswerNumber,
        RoleName: role.Name,
        NeededVolunteersCount: role.Count,
        AssignedVolunteersCount: roster.inRole(one.ScheduleRoleId).filter(isServing).length,
        IsConflicted: roster.isConflicted(one),
        Status: one.Status,
      };
    }),
  }));
}
