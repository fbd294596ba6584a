import type { ElectionCandidateDto, ElectionDetailsVm } from '@app/elections/records/election';
import { Call } from '../framework/call';
import { people } from '../people/records';
import { candidatesOf, electedBoard, pictured, tally } from './count';
import { Election, ElectionChurch, nominations } from './records';
import { isResultOut } from './rules';
import { daysOf } from './save-election';

/** Staff get no votes before the result day either: a running count would tell how the last voter chose. */
export function electionDetails(call: Call, election: Readonly<Election>, held: Readonly<ElectionChurch>): ElectionDetailsVm {
  const Nominations = tally(call, nominations, held);
  const Candidates = candidatesOf(call.store, held).map((candidate): ElectionCandidateDto => {
    const { Id, MemberId, Bio, Status, IsRejectedByCommittee, RejectedOn, RejectedBy, RejectionReason } = candidate;
    const { FullName, PhotoUrl } = pictured(call, call.store.get(people, MemberId)!);
    return {
      CandidateId: Id,
      MemberId,
      Name: FullName,
      PhotoPath: PhotoUrl,
      VotesCount: Nominations.find((nominee) => nominee.MemberId === MemberId)?.NominationCount ?? 0,
      ...{ Bio, Status, IsRejectedByCommittee, RejectedOn, RejectedBy, RejectionReason },
    };
  });
  return {
    ElectionName: election.Name,
    ElectionDatesVm: daysOf(election),
    Nominations,
    Candidates,
    FinalResult: isResultOut(election, call.today) ? electedBoard(call, held) : [],
  };
}
