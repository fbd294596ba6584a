import { VolunteerStatus } from '@app/core/enums/enums';
import { dayOf, occurrenceOfSchedule, spanOf, StoredOccurrence } from '../events/occurrences';
import { schedules } from '../events/records';
import { dayText } from '../framework/days';
import { Store } from '../framework/store';
import { people, Person } from '../people/records';
import { EventRole, eventRoles, ScheduleRole, scheduleRoles, Volunteer, volunteers } from './records';

export const isServing = ({ Status }: Readonly<Volunteer>): boolean => Status !== VolunteerStatus.Refused;

/**
 * Who serves where, as it stands when this is made. People who were deleted are left out, and are back once restored. On the
 * days to come, so are those who were archived or have left the church service: nobody asks them, so their place is free.
 */
export class Roster {
  readonly all: readonly Readonly<Volunteer>[];
  private readonly byRole: Map<number, Readonly<Volunteer>[]>;
  private readonly byPerson: Map<number, Readonly<Volunteer>[]>;
  private readonly occurrences = new Map<number, StoredOccurrence>();

  constructor(private readonly store: Store) {
    this.all = store.all(volunteers).filter((one) => this.isThere(one));
    this.byRole = Map.groupBy(this.all, ({ ScheduleRoleId }) => ScheduleRoleId);
    this.byPerson = Map.groupBy(this.all, ({ MemberId }) => MemberId);
  }

  inRole(scheduleRoleId: number): Readonly<Volunteer>[] {
    return this.byRole.get(scheduleRoleId) ?? [];
  }

  ofPerson(personId: number): Readonly<Volunteer>[] {
    return this.byPerson.get(personId) ?? [];
  }

  personOf({ MemberId }: Readonly<Volunteer>): Readonly<Person> {
    return this.store.get(people, MemberId)!;
  }

  /** The event's role with the number that this occurrence needs. */
  roleOf(scheduleRoleId: number): EventRole {
    const copy = this.store.get(scheduleRoles, scheduleRoleId)!;
    const role = this.store.get(eventRoles, copy.RoleId)!;
    return { ...role, Count: copy.Count ?? role.Count };
  }

  occurrenceOf({ ScheduleId }: { ScheduleId: number }): StoredOccurrence {
    if (!this.occurrences.has(ScheduleId))
      this.occurrences.set(ScheduleId, occurrenceOfSchedule(this.store, this.store.get(schedules, ScheduleId)!));
    return this.occurrences.get(ScheduleId)!;
  }

  /** By the start of their occurrence, then in the order of the roles. */
  inOrder(assignments: readonly Readonly<Volunteer>[]): Readonly<Volunteer>[] {
    return assignments.toSorted(
      (a, b) =>
        this.occurrenceOf(a).StartsOn.localeCompare(this.occurrenceOf(b).StartsOn) ||
        this.roleOf(a.ScheduleRoleId).Order - this.roleOf(b.ScheduleRoleId).Order,
    );
  }

  /** Whether the person serves in another role during this one. An event that begins as the other ends is no conflict. */
  isTaken(personId: number, role: Pick<ScheduleRole, 'Id' | 'ScheduleId'>): boolean {
    const { start, end } = spanOf(this.occurrenceOf(role));
    return this.ofPerson(personId).some((other) => {
      if (other.ScheduleRoleId === role.Id || !isServing(other)) return false;
      const span = spanOf(this.occurrenceOf(other));
      return span.start === start || (span.start < end && start < span.end);
    });
  }

  isConflicted(volunteer: Readonly<Volunteer>): boolean {
    return (
      isServing(volunteer) && this.isTaken(volunteer.MemberId, { Id: volunteer.ScheduleRoleId, ScheduleId: volunteer.ScheduleId })
    );
  }

  private isThere(one: Readonly<Volunteer>): boolean {
    const person = this.store.get(people, one.MemberId);
    if (!person || person.IsDeleted) return false;
    const isCurrent = !person.IsArchived && person.ChurchServiceIds.includes(one.ChurchServiceId);
    return isCurrent || dayOf(this.occurrenceOf(one).EndsOn) < dayText(this.store.clock.now);
  }
}
