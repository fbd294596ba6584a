import { CandidateStatus } from '@app/core/enums/enums';
import type { ElectionNomineeDto } from '@app/elections/records/election';
import type { PicturedPerson } from '@app/elections/records/member-election';
import { Call } from '../framework/call';
import { Kind, Store } from '../framework/store';
import { fullName } from '../people/names';
import { people, Person } from '../people/records';
import { GONE } from '../people/revisions';
import { shownPhoto } from '../shared/photo';
import { ballots, Candidate, candidates, Election, ElectionChurch, Paper } from './records';
import { BOARD_SIZE, isMember } from './rules';

type Held = Readonly<ElectionChurch>;

export function pictured(call: Call, person: Readonly<Person>): PicturedPerson {
  return { FullName: fullName(person.Name, call.churchService), PhotoUrl: shownPhoto(person) };
}

export function papersOf(store: Store, kind: Kind<Paper>, held: Held): Readonly<Paper>[] {
  return store.all(kind).filter((paper) => paper.ElectionChurchId === held.Id);
}

/** A person has one paper of a kind in the whole election, even after moving to another of its churches. */
export function paperOf(store: Store, kind: Kind<Paper>, held: Held, personId: number): Readonly<Paper> | undefined {
  return store.find(kind, (paper) => paper.ElectionId === held.ElectionId && paper.MemberId === personId);
}

/** Whom the caller chose with their present account. */
export function ownChoice({ store, user }: Call, kind: Kind<Paper>, held: Held): readonly number[] {
  return store.find(kind, (paper) => paper.ElectionId === held.ElectionId && paper.UserId === user.Id)?.ChosenIds ?? [];
}

export function hasBallots(store: Store, electionId: number): boolean {
  return !!store.find(ballots, ({ ElectionId }) => ElectionId === electionId);
}

/** All voters get the same ballot, also when election day is put off after the first vote. */
export function areCandidatesFinal({ store, today }: Call, election: Readonly<Election>): boolean {
  return today >= election.ElectionDate || hasBallots(store, election.Id);
}

/** How often each person is named on the papers, the most often first. No sum is stored: every answer is a recount. */
export function tally(call: Call, kind: Kind<Paper>, held: Held): ElectionNomineeDto[] {
  const counts = new Map<number, number>();
  for (const { ChosenIds } of papersOf(call.store, kind, held)) {
    for (const id of ChosenIds) counts.set(id, (counts.get(id) ?? 0) + 1);
  }
  return [...counts]
    .map(([MemberId, NominationCount]) => {
      const person = call.store.get(people, MemberId);
      // Whoever was elected and is gone for good keeps the place, without a name.
      if (!person) return { MemberId: 0, Name: call.say(GONE), PhotoPath: shownPhoto({}), NominationCount };
      const { FullName: Name, PhotoUrl: PhotoPath } = pictured(call, person);
      return { MemberId, Name, PhotoPath, NominationCount };
    })
    .sort((a, b) => b.NominationCount - a.NominationCount || a.Name.localeCompare(b.Name));
}

/** The six with the most votes. Those who tie for the last seat are all named: the church decides between them. */
export function electedBoard(call: Call, held: Held): ElectionNomineeDto[] {
  const votes = tally(call, ballots, held);
  const needed = votes[BOARD_SIZE - 1]?.NominationCount ?? 0;
  return votes.filter(({ NominationCount }) => NominationCount >= needed);
}

export function candidatesOf(store: Store, held: Held): Readonly<Candidate>[] {
  return store.all(candidates).filter((candidate) => candidate.ElectionChurchId === held.Id);
}

/** Who can be voted for: those who accepted and still belong to the church. */
export function standing(store: Store, held: Held): Readonly<Candidate>[] {
  return candidatesOf(store, held).filter(
    ({ Status, MemberId }) => Status === CandidateStatus.Accept && isMember(store.get(people, MemberId)!, held.ChurchId),
  );
}
