/*
 * Adds two elections to the demo church and fills them with papers. Both get their dates from one
 * plan, moved by a number of days, so one is over and the other has just begun. The finished one
 * gets nominations, then candidates who accept or are rejected, then ballots for those who
 * accepted; the running one gets nominations alone before its vetting is planned. Users who sign
 * in are kept out of the crowd, and the demo member is added by hand where needed.
 */
import { CandidateStatus } from '@app/core/enums/enums';
import { ELECTION_DAYS, type ElectionDates } from '@app/elections/records/election';
import { ballots, candidates, ElectionChurch, electionChurches, elections, nominations, Paper } from '../elections/records';
import { BOARD_SIZE, membersOfAge, STANDING_AGE } from '../elections/rules';
import { newCandidate, planVetting } from '../elections/vetting';
import { daysFrom, dayText } from '../framework/days';
import { Kind } from '../framework/store';
import { fullName } from '../people/names';
import { Person } from '../people/records';
import type { DemoWorld } from './demo';

/** Days from the first day of nomination, in the order of `ELECTION_DAYS`. */
const PLAN = [0, 13, 14, 20, 21, 27, 28, 29];
/**
 * Also sets how many people are needed: each election has its own favourites, so the crowd has to
 * hold twice this number.
 */
const FAVOURITES = 9;
const BIOS = [
  'I have taught Sunday school for eleven years, and would like our young families to have a voice on the board.',
  'I keep the books of a small firm, and would gladly keep an eye on ours.',
  'I joined this church as a student.\nThe roof and the garden are what I would look after first.',
  '',
];

/** One election in its nomination stage, in which the demo member has yet to nominate, and one that is over. */
export function addElections(world: DemoWorld): void {
  const { store, random, today, users } = world;
  const past = addElection(world, 'Building Committee Election', -40);
  const running = addElection(world, 'Church Board Election', -4);
  // Age counts on the first day of the past election, and the same adults serve for both
  // elections.
  const adults = membersOfAge(store, past.held, STANDING_AGE, dayText(daysFrom(today, -40)));
  const signsIn = ({ Id }: Readonly<Person>) => Object.values(users).some(({ MemberId }) => MemberId === Id);
  const others = adults.filter((person) => !signsIn(person));
  // A list of one, or an empty one if the member isn't among the adults, so that it can be spread
  // into the calls below.
  const member = adults.filter(({ Id }) => Id === users.member!.MemberId);

  const cast = (
    kind: Kind<Paper>,
    held: ElectionChurch,
    from: Readonly<Person>[],
    choose: (place: number) => Readonly<Person>[],
  ) =>
    from.forEach(({ Id: MemberId }, place) => {
      // Duplicates go before the cut, since the random extra name may be one of the favourites
      // already chosen. The other way round, a paper could lose a name for nothing.
      const ChosenIds = [...new Set(choose(place).map(({ Id }) => Id))].slice(0, BOARD_SIZE);
      const UserId = MemberId === users.member!.MemberId ? users.member!.Id : null;
      store.add(kind, { ElectionId: held.ElectionId, ElectionChurchId: held.Id, MemberId, UserId, ChosenIds });
    });
  // Going round the favourites gives each of them enough nominations; a few other names come by chance.
  const nominateAmong = (favourites: Readonly<Person>[]) => (place: number) => [
    ...[0, 1, 2, 3].map((step) => favourites[(place + step) % favourites.length]),
    random.pick(random.chance(0.3) ? others : favourites),
  ];
  // Takes every second person: 0 gives the places 0, 2, 4 up to 16, and 1 gives 1, 3, 5 up to 17,
  // so the two sets share nobody.
  const spread = (first: number) => others.filter((_, place) => place % 2 === first).slice(0, FAVOURITES);
  // In a small church both elections stay, but without papers or candidates.
  if (others.length < 2 * FAVOURITES) return;

  const stood = spread(0);
  cast(nominations, past.held, [...member, ...others.slice(0, 30)], nominateAmong(stood));
  // Of the nine, the last one declines and the one before is removed, which leaves seven who
  // accept.
  const [declined, removed, ...accepted] = [...stood].reverse();
  accepted.forEach(({ Id }, place) =>
    store.add(candidates, { ...newCandidate(past.held, Id), Status: CandidateStatus.Accept, Bio: BIOS[place % BIOS.length] }),
  );
  const owner = world.people.find(({ Id }) => Id === users.owner!.MemberId)!;
  for (const [person, by, RejectionReason] of [
    [declined, declined, 'I will be abroad for most of next year.'],
    [removed, owner, 'Is employed by the church, and so cannot sit on this committee.'],
  ] as const) {
    store.add(candidates, {
      ...newCandidate(past.held, person.Id),
      Status: CandidateStatus.Reject,
      IsRejectedByCommittee: person !== by,
      RejectedOn: `${past.election.VetNomineesEndDate}T10:00:00`,
      RejectedBy: fullName(by.Name, world.church),
      RejectionReason,
    });
  }
  // The first choice goes round the accepted, so no ballot is empty. The chance of the others
  // falls from 0.8 for the first to 0.2 for the seventh, which gives the result a clear order.
  cast(ballots, past.held, [...member, ...others.slice(0, 90)], (place) => [
    accepted[place % accepted.length],
    ...accepted.filter((_, rank) => random.chance(0.8 - rank * 0.1)),
  ]);

  // The demo member takes the place of the first favourite and is nominated by others, but isn't
  // among those who nominate here.
  cast(nominations, running.held, others.slice(0, 18), nominateAmong([...member, ...spread(1).slice(1)]));
  planVetting({ store, churchService: world.church }, running.election);
}

function addElection({ store, today, church, users }: DemoWorld, Name: string, firstDay: number) {
  // Pairs each name with the number at the same place in `PLAN`, so both lists need the same
  // length. The past election starts at -40 and ends at -40 + 29, which is 11 days ago.
  const days = Object.fromEntries(ELECTION_DAYS.map((day, place) => [day, dayText(daysFrom(today, firstDay + PLAN[place]))]));
  const election = store.add(elections, { AccountId: church.Id, Name, ...(days as ElectionDates), IsPaused: false });
  const AdminIds = [users.owner!.MemberId, users.groupLeader!.MemberId];
  const held = store.add(electionChurches, { AccountId: church.Id, ElectionId: election.Id, ChurchId: church.Id, AdminIds });
  return { election, held };
}
