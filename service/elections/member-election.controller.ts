import { LONG_ENOUGH_NAME, SHORTEST_PHONE } from '@app/core/constants/limits';
import { CandidateStatus } from '@app/core/enums/enums';
import { inLatinDigits } from '@app/core/formats/date-pattern';
import { typedTest } from '@app/core/utilities/spelling.utility';
import type {
  AllowedNomineeDto,
  CandidateDetailsVm,
  ElectionCandidatesVm,
  ElectionCommitteeMemberDto,
  FinalResultVm,
  MemberElectionsVm,
  MemberNominationDetailsVm,
} from '@app/elections/records/member-election';
import { Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { daysFrom, dayText, momentText } from '../framework/days';
import { Controller, get, post, signedIn } from '../framework/method';
import * as is from '../framework/schema';
import { Kind } from '../framework/store';
import { Text } from '../framework/text';
import { people, Person } from '../people/records';
import { cleanName, cleanText } from '../people/search';
import { areCandidatesFinal, candidatesOf, electedBoard, ownChoice, paperOf, pictured, standing } from './count';
import { candidacyOf, ownCandidacy, Participation, participation, participations } from './participation';
import { ballots, candidates, nominations, Paper } from './records';
import { birthdateKnown, BOARD_SIZE, hasAge, isResultOut, isRunning, membersOfAge, STANDING_AGE, VOTING_AGE } from './rules';
import { texts as shared } from './texts';
import { NOT_REJECTED } from './vetting';

const DAYS_OF_RESULT_ON_HOME = 30;
const MOST_FOUND = 24;

const texts = {
  ...shared,
  notNominating: { en: 'Nomination is not open today.', ar: 'الترشيح غير متاح اليوم.' },
  notVetting: { en: 'The time for answering the nomination is over.', ar: 'انتهى وقت الرد على الترشيح.' },
  notVoting: { en: 'Voting is open on election day only.', ar: 'التصويت متاح في يوم الانتخابات فقط.' },
  noResultYet: { en: 'The result has not been announced yet.', ar: 'لم تُعلن النتيجة بعد.' },
  tooYoung: {
    en: 'To take part you must be {age} or older, and your church must have had your birthdate before the election began.',
    ar: 'للمشاركة يجب أن تكون قد بلغت {age, plural, one{سنة واحدة} two{سنتين} few{# سنوات} many{# سنة} other{# سنة}} وأن يكون تاريخ ميلادك مسجلًا لدى كنيستك قبل بدء الانتخابات.',
  },
  hasNominated: { en: 'You have already nominated in this election.', ar: 'لقد شاركت في الترشيح لهذه الانتخابات من قبل.' },
  hasVoted: { en: 'You have already voted in this election.', ar: 'لقد أدليت بصوتك في هذه الانتخابات من قبل.' },
  wrongNumber: { en: 'Choose from 1 to {most} different people.', ar: 'اختر أشخاصًا مختلفين، من 1 إلى {most}.' },
  notEligible: { en: 'One of the people you chose cannot be nominated.', ar: 'أحد من اخترتهم لا يمكن ترشيحه.' },
  notStanding: { en: 'One of the people you chose is not a candidate.', ar: 'أحد من اخترتهم ليس مرشحًا.' },
  answerSaved: { en: 'Your answer was saved.', ar: 'تم حفظ ردك.' },
  bioSaved: { en: 'Your bio was saved.', ar: 'تم حفظ النبذة.' },
} satisfies Record<string, Text>;

const { Accept, Pending, Reject } = CandidateStatus;
const sentSearch = is.record({ SearchText: is.text(), ElectionChurchId: is.id });
const sentNomination = is.record({ ElectionChurchId: is.id, ElectorNomineesIds: is.list(is.id) });
const sentVote = is.record({ ElectionChurchId: is.id, CandidateIds: is.list(is.id) });
const sentBio = is.record({ CandidateId: is.id, Bio: is.text(5000) });
const sentAnswer = is.record({ CandidateId: is.id, Status: is.oneOf({ Accept, Reject }), RejectionReason: is.text(2000) });

function checkAge(call: Call, { person, election }: Participation): void {
  if (!hasAge(birthdateKnown(call.store, election.Id)(person), VOTING_AGE, call.today))
    throw new Refusal(texts.tooYoung, { age: VOTING_AGE });
}

/** Whom the caller may nominate today. */
function eligible(call: Call, part: Participation): Readonly<Person>[] {
  if (!isRunning(part.election, 'nomination', call.today)) throw new Refusal(texts.notNominating);
  checkAge(call, part);
  return membersOfAge(call.store, part.held, STANDING_AGE, call.today);
}

/** Looking for an earlier paper and storing this one are one transaction, so of two requests at once only one counts. */
function cast(call: Call, kind: Kind<Paper>, { person, held }: Participation, ChosenIds: number[], whenRepeated: Text): void {
  if (paperOf(call.store, kind, held, person.Id)) throw new Refusal(whenRepeated);
  if (!ChosenIds.length || ChosenIds.length > BOARD_SIZE || new Set(ChosenIds).size < ChosenIds.length) {
    throw new Refusal(texts.wrongNumber, { most: BOARD_SIZE });
  }
  call.store.add(kind, {
    ElectionId: held.ElectionId,
    ElectionChurchId: held.Id,
    MemberId: person.Id,
    UserId: call.user.Id,
    ChosenIds,
  });
}

function isFoundBy(call: Call, text: string): (person: Readonly<Person>) => boolean {
  const digitsOf = (number: string | null) => inLatinDigits(number ?? '').replace(/\D/g, '');
  const [isNamed, number] = [typedTest(cleanText(text)), digitsOf(text)];
  return (person) =>
    isNamed(cleanName(person, call.churchService)) ||
    // A shorter piece of a number would let a member work out other people's numbers digit by digit.
    (number.length >= SHORTEST_PHONE && digitsOf(person.Mobile).endsWith(number));
}

const byName = (a: { FullName: string }, b: { FullName: string }) => a.FullName.localeCompare(b.FullName);

export const memberElectionController: Controller = {
  GetMemberElections: get(signedIn, (call): MemberElectionsVm => {
    const { store, today } = call;
    const oldest = dayText(daysFrom(call.now, -DAYS_OF_RESULT_ON_HOME));
    const shown = participations(call)
      .filter(({ election }) => !election.IsPaused && election.NominationStartDate <= today && election.ResultDate >= oldest)
      .sort((a, b) => b.election.ResultDate.localeCompare(a.election.ResultDate));
    const named = ({ election, held }: Participation) => ({ ElectionChurchId: held.Id, ElectionName: election.Name });
    return {
      Elections: shown.map((part) => ({
        ...named(part),
        NominationStartDate: part.election.NominationStartDate,
        NominationEndDate: part.election.NominationEndDate,
        ElectionDate: part.election.ElectionDate,
        ResultDate: part.election.ResultDate,
        IsNominationCompleted: !!paperOf(store, nominations, part.held, part.person.Id),
        IsMemberElectedCandidates: !!paperOf(store, ballots, part.held, part.person.Id),
      })),
      Nominations: shown
        .filter((part) => today < part.election.ElectionDate && candidacyOf(call, part)?.IsRejectedByCommittee === false)
        .map(named),
    };
  }),

  GetMembersAllowedToBeNominated: get(signedIn, (call): AllowedNomineeDto[] => {
    const { SearchText, ElectionChurchId } = call.read(sentSearch);
    const allowed = eligible(call, participation(call, ElectionChurchId));
    if (!LONG_ENOUGH_NAME.test(SearchText)) return [];
    return allowed
      .filter(isFoundBy(call, SearchText))
      .map((person) => {
        const { FullName, PhotoUrl } = pictured(call, person);
        return { ElectorId: person.Id, FullName, PhotoPath: PhotoUrl };
      })
      .sort(byName)
      .slice(0, MOST_FOUND);
  }),

  Nominate: post(signedIn, (call) => {
    const { ElectionChurchId, ElectorNomineesIds: ids } = call.read(sentNomination);
    const part = participation(call, ElectionChurchId);
    const allowed = new Set(eligible(call, part).map(({ Id }) => Id));
    if (!ids.every((id) => allowed.has(id))) throw new Refusal(texts.notEligible);
    cast(call, nominations, part, ids, texts.hasNominated);
    return null;
  }),

  GetMemberNominationDetails: get(signedIn, (call): MemberNominationDetailsVm => {
    const ids = ownChoice(call, nominations, participation(call).held);
    return { NominatedMembers: ids.map((id) => pictured(call, call.store.get(people, id)!)) };
  }),

  GetCandidateDetails: get(signedIn, (call): CandidateDetailsVm => {
    const { election, candidate } = ownCandidacy(call, candidacyOf(call, participation(call))?.Id);
    const { Id, Status, Bio, RejectionReason } = candidate;
    return { CandidateId: Id, ElectionName: election.Name, Status, Bio, RejectionReason };
  }),

  AddCandidateBio: post(signedIn, (call) => {
    const { CandidateId, Bio } = call.read(sentBio);
    const { election, candidate } = ownCandidacy(call, CandidateId);
    if (areCandidatesFinal(call, election)) throw new Refusal(texts.listIsFinal);
    call.store.save(candidates, { ...candidate, Bio });
    return new Success(null, { message: texts.bioSaved });
  }),

  ChangeCandidateStatus: post(signedIn, (call) => {
    const { CandidateId, Status, RejectionReason } = call.read(sentAnswer);
    const { election, candidate, person } = ownCandidacy(call, CandidateId);
    // Whoever was asked late, as after a pause, can still answer.
    const isAwaited = candidate.Status === Pending && !areCandidatesFinal(call, election);
    if (!isAwaited && !isRunning(election, 'vetting', call.today)) throw new Refusal(texts.notVetting);
    if (Status === Reject && !RejectionReason) throw new Refusal(texts.noReason);
    const declined = { RejectionReason, RejectedOn: momentText(call.now), RejectedBy: pictured(call, person).FullName };
    call.store.save(candidates, { ...candidate, Status, ...(Status === Reject ? declined : NOT_REJECTED) });
    return new Success(null, { message: texts.answerSaved });
  }),

  GetElectionCommittees: get(signedIn, (call): ElectionCommitteeMemberDto[] => {
    const { AdminIds, UnlistedIds } = participation(call).held;
    return AdminIds.map((id) => call.store.get(people, id)!)
      .filter(({ IsDeleted }) => !IsDeleted)
      .map((person) => ({
        ...pictured(call, person),
        Mobile: (!UnlistedIds?.includes(person.Id) && person.Mobile) || '',
      }));
  }),

  GetMemberElectionCandidates: get(signedIn, (call): ElectionCandidatesVm => {
    const { store, today } = call;
    const { election, held, person } = participation(call);
    const ballot = paperOf(store, ballots, held, person.Id);
    const areShown = isRunning(election, 'display', today) || isRunning(election, 'voting', today);
    const chosenIds = ownChoice(call, ballots, held);
    const chosen = ballot && candidatesOf(store, held).filter(({ MemberId }) => chosenIds.includes(MemberId));
    return {
      ElectionName: election.Name,
      IsMemberElectedCandidates: !!ballot,
      Candidates: (chosen ?? (areShown ? standing(store, held) : []))
        .map(({ Id, MemberId, Bio }) => ({ CandidateId: Id, ...pictured(call, store.get(people, MemberId)!), Bio }))
        .sort(byName),
    };
  }),

  Elect: post(signedIn, (call) => {
    const { ElectionChurchId, CandidateIds } = call.read(sentVote);
    const part = participation(call, ElectionChurchId);
    if (!isRunning(part.election, 'voting', call.today)) throw new Refusal(texts.notVoting);
    checkAge(call, part);
    const personOf = new Map(standing(call.store, part.held).map(({ Id, MemberId }) => [Id, MemberId]));
    if (!CandidateIds.every((id) => personOf.has(id))) throw new Refusal(texts.notStanding);
    cast(
      call,
      ballots,
      part,
      CandidateIds.map((id) => personOf.get(id)!),
      texts.hasVoted,
    );
    return null;
  }),

  GetFinalResult: get(signedIn, (call): FinalResultVm => {
    const { election, held } = participation(call);
    if (!isResultOut(election, call.today)) throw new Refusal(texts.noResultYet);
    return {
      ElectedPersons: electedBoard(call, held).map(({ Name, PhotoPath, NominationCount }) => ({
        Name,
        PhotoPath,
        NominationCount,
      })),
    };
  }),
};
