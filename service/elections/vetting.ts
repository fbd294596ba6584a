import { Actions } from '@app/core/constants/actions';
import { CandidateStatus } from '@app/core/enums/enums';
import { addDays } from '@app/events/repeat/day-number';
import { send } from '../communication/send';
import { Call } from '../framework/call';
import { job } from '../framework/jobs';
import { Asker, inAccount } from '../framework/later-call';
import { people } from '../people/records';
import { areCandidatesFinal, candidatesOf, tally } from './count';
import { Candidate, candidates, Election, ElectionChurch, elections, nominations } from './records';
import { BOARD_SIZE, churchesOf, isMember } from './rules';
import { texts } from './texts';

export const NOT_REJECTED = { IsRejectedByCommittee: false, RejectedOn: null, RejectedBy: '', RejectionReason: '' };

export function newCandidate({ Id, AccountId }: Readonly<ElectionChurch>, MemberId: number): Omit<Candidate, 'Id'> {
  return { AccountId, ElectionChurchId: Id, MemberId, Status: CandidateStatus.Pending, Bio: '', ...NOT_REJECTED };
}

const vetting = job<{ ElectionId: number }>('electionVetting', (call, { ElectionId }) => {
  const election = call.store.get(elections, ElectionId);
  if (!election || areCandidatesFinal(call, election)) return;
  for (const held of churchesOf(call.store, ElectionId)) askNominees(call.inChurchService(held.ChurchId), election, held);
  // Whoever was recorded twice may have enough nominations only once the records are merged.
  vetting.schedule(call, new Date(`${addDays(call.today, 1)}T00:00`), { ElectionId });
});

/** Follows every change of an election's dates or status. Whoever wasn't asked in time, as after a pause, is asked then. */
export function planVetting(by: Asker, election: Readonly<Election>): void {
  cancelVetting(by, election);
  if (election.IsPaused) return;
  vetting.schedule(inAccount(by), new Date(`${election.VetNomineesStartDate}T00:00`), { ElectionId: election.Id });
}

export function cancelVetting({ store }: Asker, { Id }: Readonly<Election>): void {
  vetting.cancel(store, ({ ElectionId }) => ElectionId === Id);
}

/** Those with enough nominations become candidates and are asked whether they will serve, each once. */
function askNominees(call: Call, election: Readonly<Election>, held: Readonly<ElectionChurch>): void {
  const { store } = call;
  const known = new Set(candidatesOf(store, held).map(({ MemberId }) => MemberId));
  const asked = tally(call, nominations, held)
    .filter(({ MemberId, NominationCount }) => NominationCount >= BOARD_SIZE && !known.has(MemberId))
    .map(({ MemberId }) => store.get(people, MemberId)!)
    .filter((person) => isMember(person, held.ChurchId));
  if (!asked.length) return;
  for (const person of asked) store.add(candidates, newCandidate(held, person.Id));
  const notice = {
    Subject: call.say(texts.nominated),
    Body: call.say(texts.pleaseAnswer, { election: election.Name }),
    // It names no church: a nominee's account may be in another one.
    Link: `/${Actions.Elections.vetNominationFullUrl}/${held.Id}`,
  };
  send(call, { Kind: 'notification', IsSystem: true, ...notice }, asked);
}
