import { Election } from '@app/core/constants/limits';

/** With how many votes people tie for the last places of the board; 0 when nobody does. All of them are named. */
export function tiedVotes(board: readonly { NominationCount: number }[] | null | undefined): number {
  const votes = (board ?? []).map(({ NominationCount }) => NominationCount);
  return votes.length > Election.eligibleCandidatesMinNomination ? Math.min(...votes) : 0;
}
