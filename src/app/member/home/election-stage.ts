import dayjs from 'dayjs';
import type { HomeElection } from './home.state';

/** Where an election stands on that day; the times of day don't count. */
export function electionStage(election: Pick<HomeElection, 'ElectionDate' | 'ResultDate' | 'NominationEndDate'>, today: Date) {
  const day = dayjs(today);
  return {
    isElectionDay: day.isSame(election.ElectionDate, 'day'),
    isResultView: !day.isBefore(election.ResultDate, 'day'),
    isNominationTimePassed: day.isAfter(election.NominationEndDate, 'day'),
  };
}
