import { Constants } from '@app/core/constants/constants';
import { ServiceType } from '@app/core/enums/enums';
import { ELECTION_DAYS, type ElectionDates, type ElectionDay, ElectionDto } from '@app/elections/records/election';
import { accessTo } from '../account/access';
import { users } from '../account/records';
import { ChurchService } from '../admin/records';
import { Refusal } from '../framework/answer';
import { Call } from '../framework/call';
import * as is from '../framework/schema';
import { Store } from '../framework/store';
import { Text } from '../framework/text';
import { readableFields } from '../people/member-fields';
import { hasBallots, papersOf } from './count';
import { churchesInReach, electionToChange, heldInReach } from './reach';
import { ballots, candidates, Election, ElectionChurch, electionChurches, elections, nominations } from './records';
import { areStagesInOrder, churchesOf, STAGES } from './rules';
import { cancelVetting, planVetting } from './vetting';

const { Edit } = Constants.Security.Permissions;

const texts = {
  incomplete: {
    en: 'An election needs a name and the dates of all its stages.',
    ar: 'من فضلك أدخل اسم الانتخابات وتواريخ كل مراحلها.',
  },
  outOfOrder: { en: 'Each stage must start after the one before it ends.', ar: 'يجب أن تبدأ كل مرحلة بعد انتهاء التي قبلها.' },
  stageIsOver: { en: 'The dates of a stage that is over cannot be changed.', ar: 'لا يمكن تغيير تواريخ مرحلة انتهت.' },
  votingBegun: {
    en: 'Voting has begun, so election day cannot be moved into the past.',
    ar: 'بدأ التصويت، لذلك لا يمكن نقل يوم الانتخابات إلى الماضي.',
  },
  noChurch: {
    en: 'Choose at least one church in which the election is held.',
    ar: 'اختر كنيسة واحدة على الأقل تُجرى فيها الانتخابات.',
  },
  otherChurch: { en: 'You cannot hold an election in this church.', ar: 'لا يمكنك إجراء انتخابات في هذه الكنيسة.' },
  noAccount: { en: 'An election admin needs an account in the church.', ar: 'يجب أن يكون لمسؤول الانتخابات حساب في الكنيسة.' },
  hasBegun: {
    en: 'A church whose members have already nominated cannot be taken out of the election.',
    ar: 'لا يمكن إخراج كنيسة من الانتخابات بعد أن بدأ أعضاؤها الترشيح.',
  },
} satisfies Record<string, Text>;

const sentElection = is.record({
  Id: is.id,
  Name: is.text(200),
  ...(Object.fromEntries(ELECTION_DAYS.map((day) => [day, is.day])) as Record<ElectionDay, typeof is.day>),
  ChurchAdmins: is.list(is.record({ ChurchId: is.id, Members: is.list(is.record({ Key: is.id }), 100) })),
} satisfies is.FieldsOf<ElectionDto>);

type SentChurches = is.Output<typeof sentElection>['ChurchAdmins'];

export function daysOf(election: ElectionDates): ElectionDates {
  return Object.fromEntries(ELECTION_DAYS.map((day) => [day, election[day]])) as ElectionDates;
}

export function saveElection(call: Call): void {
  const { store } = call;
  const sent = call.read(sentElection);
  const stored = sent.Id ? electionToChange(call, sent.Id) : undefined;
  if (!sent.Name || ELECTION_DAYS.some((day) => !sent[day])) throw new Refusal(texts.incomplete);
  const days = daysOf(sent as ElectionDates);
  if (!areStagesInOrder(days)) throw new Refusal(texts.outOfOrder);
  if (stored && movesPastStage(stored, days, call.today)) throw new Refusal(texts.stageIsOver);
  // That would let the result out while only a few have voted, and shut out the rest.
  const isBackdated = stored && days.ElectionDate !== stored.ElectionDate && days.ElectionDate < call.today;
  if (isBackdated && hasBallots(store, stored.Id)) throw new Refusal(texts.votingBegun);

  const fields = { AccountId: call.accountId, Name: sent.Name, ...days, IsPaused: stored?.IsPaused ?? false };
  const election = stored ? { ...fields, Id: stored.Id } : store.add(elections, fields);
  if (stored) store.save(elections, election);
  saveChurches(call, election, sent.ChurchAdmins);
  planVetting(call, election);
}

export function deleteElection(call: Call, election: Readonly<Election>): void {
  for (const held of churchesOf(call.store, election.Id)) removeChurch(call.store, held);
  cancelVetting(call, election);
  call.store.remove(elections, election.Id);
}

function movesPastStage(stored: Readonly<Election>, days: ElectionDates, today: string): boolean {
  return Object.values(STAGES).some(
    ({ start, end }) => stored[end] < today && (stored[start] !== days[start] || stored[end] !== days[end]),
  );
}

function saveChurches(call: Call, election: Readonly<Election>, sent: SentChurches): void {
  const { store } = call;
  const reached = churchesInReach(call, Edit);
  const before = heldInReach(call, election.Id, Edit);
  const showsNumbers = readableFields(call)('Mobile');
  // A single church holds its elections whether or not a committee was named.
  const isChoice = sent.length > 0 || call.churchService.ServiceType === ServiceType.Diocese;
  const churchIds = new Set(isChoice ? sent.map(({ ChurchId }) => ChurchId) : reached.map(({ Id }) => Id));
  if (!churchIds.size) throw new Refusal(reached.length ? texts.noChurch : texts.otherChurch);

  for (const held of before.filter(({ ChurchId }) => !churchIds.has(ChurchId))) {
    if (papersOf(store, nominations, held).length) throw new Refusal(texts.hasBegun);
    removeChurch(store, held);
  }
  for (const ChurchId of churchIds) {
    const church = reached.find(({ Id }) => Id === ChurchId);
    if (!church) throw new Refusal(texts.otherChurch);
    const held = before.find((one) => one.ChurchId === ChurchId);
    const named = sent.filter((one) => one.ChurchId === ChurchId).flatMap(({ Members }) => Members.map(({ Key }) => Key));
    const AdminIds = [...new Set(named)];
    const isNew = (id: number) => !held?.AdminIds.includes(id);
    if (AdminIds.some((id) => isNew(id) && !hasAccount(store, id, church))) throw new Refusal(texts.noAccount);
    // Members call the committee, so naming somebody would tell their number.
    const UnlistedIds = showsNumbers ? [] : AdminIds.filter((id) => isNew(id) || held?.UnlistedIds?.includes(id));
    if (held) store.save(electionChurches, { ...held, AdminIds, UnlistedIds });
    else store.add(electionChurches, { AccountId: election.AccountId, ElectionId: election.Id, ChurchId, AdminIds, UnlistedIds });
  }
}

function hasAccount(store: Store, personId: number, church: Readonly<ChurchService>): boolean {
  const user = store.find(users, ({ MemberId }) => MemberId === personId);
  return !!user && !!accessTo(store, user, church, false);
}

function removeChurch(store: Store, { Id }: Readonly<ElectionChurch>): void {
  const isOfChurch = ({ ElectionChurchId }: { ElectionChurchId: number }) => ElectionChurchId === Id;
  store.removeWhere(nominations, isOfChurch);
  store.removeWhere(ballots, isOfChurch);
  store.removeWhere(candidates, isOfChurch);
  store.remove(electionChurches, Id);
}
