import { withParents } from '../admin/hierarchy';
import { churchServices } from '../admin/records';
import { Refusal } from '../framework/answer';
import { Call } from '../framework/call';
import { Text } from '../framework/text';
import { Person } from '../people/records';
import { Candidate, candidates, Election, ElectionChurch, elections } from './records';
import { churchesOf, churchOfPerson } from './rules';
import { texts } from './texts';

const IS_PAUSED: Text = { en: 'This election is paused.', ar: 'هذه الانتخابات متوقفة مؤقتًا.' };

/** The caller in one election. Everybody acts for themselves alone, never for their family. */
export interface Participation {
  person: Readonly<Person>;
  election: Readonly<Election>;
  held: Readonly<ElectionChurch>;
}

/** The elections of the caller's own church, paused ones too. */
export function participations(call: Call): Participation[] {
  const { store } = call;
  const person = call.ownPerson();
  return call.records(elections).flatMap((election) => {
    const held = churchOfPerson(churchesOf(store, election.Id), person);
    const church = store.get(churchServices, held?.ChurchId);
    const isSwitchedOn = church && withParents(store, church).every(({ IsElectionEnabled }) => IsElectionEnabled);
    return held && isSwitchedOn ? { person, election, held } : [];
  });
}

export function participation(call: Call, electionChurchId = call.number('electionChurchId')): Participation {
  const found = participations(call).find(({ held }) => held.Id === electionChurchId);
  if (!found) throw new Refusal(texts.notFound);
  if (found.election.IsPaused) throw new Refusal(IS_PAUSED);
  return found;
}

export function candidacyOf({ store }: Call, { person, held }: Participation): Readonly<Candidate> | undefined {
  return store.find(candidates, ({ ElectionChurchId, MemberId }) => ElectionChurchId === held.Id && MemberId === person.Id);
}

/** The caller's own candidacy, unless the committee has ended it. */
export function ownCandidacy(call: Call, candidateId: number | undefined): Participation & { candidate: Readonly<Candidate> } {
  const candidate = call.findRecord(candidates, candidateId);
  if (candidate?.MemberId !== call.user.MemberId) throw new Refusal(texts.noCandidate);
  if (candidate.IsRejectedByCommittee) throw new Refusal(texts.removed);
  return { ...participation(call, candidate.ElectionChurchId), candidate };
}
