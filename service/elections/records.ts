import { CandidateStatus } from '@app/core/enums/enums';
import type { ElectionDates } from '@app/elections/records/election';
import { dayText } from '../framework/days';
import { personFields } from '../framework/person-fields';
import { Kind, kind, Store, Stored } from '../framework/store';

export interface Election extends Stored, ElectionDates {
  AccountId: number;
  Name: string;
  IsPaused: boolean;
}

/** An election as it is held in one church, with its own nominations, candidates and ballots. */
export interface ElectionChurch extends Stored {
  AccountId: number;
  ElectionId: number;
  ChurchId: number;
  /** The committee. */
  AdminIds: number[];
  /** Those of the committee whose mobile number its members aren't told. */
  UnlistedIds?: number[];
}

/** Whom one person nominated, or voted for. Only the account that cast it is ever told. */
export interface Paper extends Stored {
  ElectionId: number;
  ElectionChurchId: number;
  MemberId: number;
  /** Staff can give a person another account, or merge them into their own; neither opens the paper. */
  UserId: number | null;
  /** People's ids, so that the votes follow a person who is merged into another. */
  ChosenIds: number[];
}

export interface Candidate extends Stored {
  AccountId: number;
  ElectionChurchId: number;
  MemberId: number;
  Status: CandidateStatus;
  Bio: string;
  IsRejectedByCommittee: boolean;
  RejectedOn: string | null;
  RejectedBy: string;
  RejectionReason: string;
}

export const elections = kind<Election>('election');
export const electionChurches = kind<ElectionChurch>('electionChurch');
personFields(electionChurches, { AdminIds: 'clear', UnlistedIds: 'clear' });
// What was cast keeps counting when the one who cast it is gone.
export const nominations = kind<Paper>('electionNomination');
personFields(nominations, { MemberId: 'keep', ChosenIds: 'clear' }, { afterMerge: keepFirst(nominations) });
export const ballots = kind<Paper>('electionBallot');
personFields(ballots, { MemberId: 'keep', ChosenIds: 'keep' }, { afterMerge: keepFirst(ballots), erased: withoutVotesFor });
export const candidates = kind<Candidate>('electionCandidate');
personFields(
  candidates,
  { MemberId: 'remove' },
  { onePer: (candidate) => candidate.ElectionChurchId, isAnswered: ({ Status }) => Status !== CandidateStatus.Pending },
);

/** From now on nobody is told whom the account chose; what it cast still counts. */
export function sealPapers(store: Store, userId: number): void {
  for (const papers of [nominations, ballots])
    for (const paper of store.all(papers)) if (paper.UserId === userId) store.save(papers, { ...paper, UserId: null });
}

/** Who took part under two records counts once. An announced result stays, since its change would tell how they voted. */
function keepFirst(papers: Kind<Paper>) {
  return (store: Store, personId: number): void => {
    const own = store.all(papers).filter(({ MemberId }) => MemberId === personId);
    for (const [electionId, [, ...later]] of Map.groupBy(own, ({ ElectionId }) => ElectionId)) {
      if (!isAnnounced(store, electionId)) for (const { Id } of later) store.remove(papers, Id);
    }
  };
}

/** Once the result is announced, the votes for somebody who is erased stay, or the next in number would seem elected. */
function withoutVotesFor(ballot: Readonly<Paper>, personId: number, store: Store): Paper | undefined {
  if (!ballot.ChosenIds.includes(personId) || isAnnounced(store, ballot.ElectionId)) return undefined;
  return { ...ballot, ChosenIds: ballot.ChosenIds.filter((id) => id !== personId) };
}

function isAnnounced(store: Store, electionId: number): boolean {
  return dayText(store.clock.now) >= store.get(elections, electionId)!.ResultDate;
}
