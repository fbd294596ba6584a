import { Election as Limits } from '@app/core/constants/limits';
import { ElectionStatus } from '@app/core/enums/enums';
import type { ElectionDay, StageDays } from '@app/elections/records/election';
import { ageOn } from '../framework/days';
import { Store } from '../framework/store';
import { people, Person } from '../people/records';
import { revisions } from '../people/revisions';
import { Election, ElectionChurch, electionChurches, elections } from './records';

export const VOTING_AGE = 18;
export const STANDING_AGE = 21;
/** The seats of the board, the most names on one paper, and the nominations that make a candidate. */
export const BOARD_SIZE = Limits.eligibleCandidatesMinNomination;

export const STAGES = {
  nomination: { start: 'NominationStartDate', end: 'NominationEndDate' },
  vetting: { start: 'VetNomineesStartDate', end: 'VetNomineesEndDate' },
  display: { start: 'DisplayNomineesStartDate', end: 'DisplayNomineesEndDate' },
  voting: { start: 'ElectionDate', end: 'ElectionDate' },
  result: { start: 'ResultDate', end: 'ResultDate' },
} as const satisfies Record<string, Required<StageDays>>;

export function isRunning(election: Readonly<Election>, stage: keyof typeof STAGES, today: string): boolean {
  return election[STAGES[stage].start] <= today && today <= election[STAGES[stage].end];
}

export function isResultOut(election: Readonly<Election>, today: string): boolean {
  return !election.IsPaused && today >= election.ResultDate;
}

/** A paused election stays so past its last day, so that it can be taken up again. */
export function statusOf(election: Readonly<Election>, today: string): ElectionStatus {
  if (election.IsPaused) return ElectionStatus.Paused;
  return today > election.ResultDate ? ElectionStatus.Finished : ElectionStatus.Published;
}

export function areStagesInOrder(days: Record<ElectionDay, string>): boolean {
  return Object.values(STAGES).every(
    ({ start, end }, index, all) => days[start] <= days[end] && (index === 0 || days[all[index - 1].end] < days[start]),
  );
}

/** Somebody whose birthday isn't known can't be shown to be old enough. */
export function hasAge({ Birthdate }: Pick<Person, 'Birthdate'>, years: number, day: string): boolean {
  return !!Birthdate && ageOn(new Date(`${day}T12:00`), Birthdate) >= years;
}

/**
 * The birthdate that the church has of somebody: what the family has written since the election began doesn't count in it,
 * nor what somebody gave who has registered since then, until the office has accepted or changed the new record.
 */
export function birthdateKnown(store: Store, electionId: number): (person: Readonly<Person>) => Pick<Person, 'Birthdate'> {
  const start = new Date(`${store.get(elections, electionId)!.NominationStartDate}T00:00`).toISOString();
  const earlier = new Map<number, string>();
  const newcomers = new Set<number>();
  const familyOf = (id: number) => store.get(people, id)?.FamilyId || -id;
  for (const { Date: day, Action, ChangedById, Members } of store.all(revisions)) {
    if (day < start) continue;
    const writer = store.get(people, ChangedById);
    // The office has looked at whom it accepts or saves, but not at everybody whom it puts into a group.
    const isOfOneFamily = new Set(Members.map(({ MemberId }) => familyOf(MemberId))).size === 1;
    for (const { MemberId, MainFields } of Members) {
      const isOwn = Action === 'profile' || familyOf(MemberId) === familyOf(ChangedById);
      const isSeen = !isOwn && (isOfOneFamily || Action === 'check');
      if (Action === 'register') newcomers.add(MemberId);
      else if (isSeen) newcomers.delete(MemberId);
      const change = writer && MainFields.find(({ Field }) => Field === 'BirthDate');
      // Where there was none, the office needn't type the same again.
      if ((change && !isOwn) || (isSeen && !earlier.get(MemberId))) earlier.delete(MemberId);
      else if (change && !earlier.has(MemberId)) earlier.set(MemberId, change.OldValue);
    }
  }
  // Whoever was merged with an older record was there before.
  const isNew = ({ Id, CreatedOn }: Readonly<Person>) => newcomers.has(Id) && CreatedOn >= start;
  return (person) => ({ Birthdate: isNew(person) ? null : (earlier.get(person.Id) ?? person.Birthdate) });
}

export function isMember(person: Readonly<Person>, churchId: number): boolean {
  const isCurrent = !(person.IsContact || person.IsArchived || person.IsDeleted || person.IsPendingApproval);
  return isCurrent && person.ChurchServiceIds.includes(churchId);
}

export function churchesOf(store: Store, electionId: number): Readonly<ElectionChurch>[] {
  return store.all(electionChurches).filter((held) => held.ElectionId === electionId);
}

/** The one church in which a person takes part: of those that they belong to, the home church comes first. */
export function churchOfPerson(
  churches: Readonly<ElectionChurch>[],
  person: Readonly<Person>,
): Readonly<ElectionChurch> | undefined {
  const own = churches.filter(({ ChurchId }) => isMember(person, ChurchId));
  return own.find(({ ChurchId }) => ChurchId === person.HomeChurchId) ?? own[0];
}

/** The church's members who have reached the age on the day. */
export function membersOfAge(store: Store, held: Readonly<ElectionChurch>, years: number, day: string): Readonly<Person>[] {
  const churches = churchesOf(store, held.ElectionId);
  const known = birthdateKnown(store, held.ElectionId);
  return store
    .all(people)
    .filter((person) => churchOfPerson(churches, person)?.Id === held.Id && hasAge(known(person), years, day));
}
