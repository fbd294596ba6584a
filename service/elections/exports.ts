import { Constants } from '@app/core/constants/constants';
import { CandidateStatus } from '@app/core/enums/enums';
import type { ElectionDetailsVm, ElectionExportFilter } from '@app/elections/records/election';
import { tiedVotes } from '@app/elections/tied-votes';
import { users } from '../account/records';
import { churchServices } from '../admin/records';
import { Call } from '../framework/call';
import { Controller, download, may } from '../framework/method';
import * as is from '../framework/schema';
import { Cell, spreadsheet } from '../framework/spreadsheet';
import { Text } from '../framework/text';
import { readableFields } from '../people/member-fields';
import { people } from '../people/records';
import { candidatesOf, papersOf, pictured, standing, tally } from './count';
import { electionDetails } from './details';
import { churchesInReach, electionInChurch, electionToRead, heldInReach, mayContact } from './reach';
import { ballots, nominations } from './records';
import { hasAge, isMember, membersOfAge, STANDING_AGE, VOTING_AGE } from './rules';

const { Constructs, Permissions } = Constants.Security;
const mayRead = may(Constructs.Election, Permissions.Read);

const words = {
  name: { en: 'Name', ar: 'الاسم' },
  mobile: { en: 'Mobile', ar: 'الموبايل' },
  church: { en: 'Church', ar: 'الكنيسة' },
  members: { en: 'Members', ar: 'الأعضاء' },
  electors: { en: 'Electors', ar: 'الناخبون' },
  withAccount: { en: 'Electors with an account', ar: 'ناخبون لديهم حساب' },
  mayStand: { en: 'Old enough to stand', ar: 'بلغوا سن الترشح' },
  noBirthdate: { en: 'Without a birthdate', ar: 'بلا تاريخ ميلاد' },
  hasNominated: { en: 'Has nominated', ar: 'شاركوا في الترشيح' },
  hasVoted: { en: 'Has voted', ar: 'أدلوا بأصواتهم' },
  nominees: { en: 'Nominees', ar: 'من تم ترشيحهم' },
  nominations: { en: 'Nominations', ar: 'الترشيحات' },
  candidates: { en: 'Candidates', ar: 'المرشحون' },
  onBallot: { en: 'On the ballot', ar: 'في ورقة الاقتراع' },
  votes: { en: 'Votes', ar: 'الأصوات' },
  turnout: { en: 'Turnout (%)', ar: 'نسبة المشاركة (%)' },
  status: { en: 'Status', ar: 'الحالة' },
  reason: { en: 'Reason', ar: 'السبب' },
  bio: { en: 'Bio', ar: 'نبذة' },
  pending: { en: 'Pending', ar: 'قيد الانتظار' },
  accepted: { en: 'Accepted', ar: 'تم القبول' },
  declined: { en: 'Declined', ar: 'تم الاعتذار' },
  removed: { en: 'Removed by Admin', ar: 'تم الاستبعاد من المسؤول' },
  tied: { en: 'Tied for the last place', ar: 'متعادل على المقعد الأخير' },
  finalResult: { en: 'Final Result', ar: 'النتيجة النهائية' },
  electorsStatistics: { en: 'Electors Statistics', ar: 'إحصاءات الناخبين' },
  electionStatistics: { en: 'Election Statistics', ar: 'إحصاءات الانتخابات' },
} satisfies Record<string, Text>;

type Word = keyof typeof words;

const sentFilter = is.record({ ElectionId: is.id, ChurchServiceId: is.id } satisfies is.FieldsOf<ElectionExportFilter>);

function sheet(call: Call, name: Word, headings: Word[], rows: Cell[][]) {
  return spreadsheet(call, words[name], [headings.map((word) => call.say(words[word])), ...rows]);
}

function filtered(call: Call) {
  const { ElectionId, ChurchServiceId } = call.read(sentFilter);
  return electionInChurch(call, ElectionId, ChurchServiceId);
}

/** A sheet of what the election's page shows. */
function ofDetails(name: Word, headings: Word[], rowsOf: (details: ElectionDetailsVm, call: Call) => Cell[][]) {
  return download(mayRead, (call) => {
    const { election, held } = filtered(call);
    return sheet(call, name, headings, rowsOf(electionDetails(call, election, held), call));
  });
}

export const electionExports: Controller = {
  /** Who may vote, but not who did: beside the counts, that would tell whom the first or the few chose. */
  ExportElectors: download(mayRead, (call) => {
    const { election, held } = filtered(call);
    const showsMobile = readableFields(call)('Mobile');
    const rows = membersOfAge(call.store, held, VOTING_AGE, election.ElectionDate)
      .filter(({ Id }) => mayContact(call, Id))
      .map((person) => [pictured(call, person).FullName, showsMobile ? (person.Mobile ?? '') : ''])
      .sort(([a], [b]) => a.localeCompare(b));
    return sheet(call, 'electors', ['name', 'mobile'], rows);
  }),

  ExportNominatedMembers: ofDetails('nominees', ['name', 'nominations'], ({ Nominations }) =>
    Nominations.map(({ Name, NominationCount }) => [Name, NominationCount]),
  ),

  ExportCandidates: ofDetails('candidates', ['name', 'nominations', 'status', 'reason', 'bio'], ({ Candidates }, call) =>
    Candidates.map(({ Name, VotesCount, Status, IsRejectedByCommittee, RejectionReason, Bio }) => {
      const rejection = IsRejectedByCommittee ? words.removed : words.declined;
      const status =
        Status === CandidateStatus.Reject ? rejection : Status === CandidateStatus.Accept ? words.accepted : words.pending;
      return [Name, VotesCount, call.say(status), RejectionReason, Bio];
    }),
  ),

  ExportFinalResult: ofDetails('finalResult', ['name', 'votes', 'status'], ({ FinalResult }, call) => {
    const tied = tiedVotes(FinalResult);
    return FinalResult.map(({ Name, NominationCount: votes }) => [Name, votes, votes === tied ? call.say(words.tied) : '']);
  }),

  ExportElectorsStatistics: download(mayRead, (call) => {
    const withAccount = new Set(call.store.all(users).map(({ MemberId }) => MemberId));
    const rows = churchesInReach(call).map((church) => {
      const members = call.store.all(people).filter((person) => isMember(person, church.Id));
      const electors = members.filter((person) => hasAge(person, VOTING_AGE, call.today));
      const lists = [
        members,
        electors,
        electors.filter(({ Id }) => withAccount.has(Id)),
        electors.filter((person) => hasAge(person, STANDING_AGE, call.today)),
        members.filter(({ Birthdate }) => !Birthdate),
      ];
      return [church.Name, ...lists.map(({ length }) => length)];
    });
    return sheet(call, 'electorsStatistics', ['church', 'members', 'electors', 'withAccount', 'mayStand', 'noBirthdate'], rows);
  }),

  ExportElectionStatistics: download(mayRead, (call) => {
    const { store } = call;
    const election = electionToRead(call, call.id);
    const rows = heldInReach(call, election.Id).map((held) => {
      const electors = membersOfAge(store, held, VOTING_AGE, election.ElectionDate);
      const cast = papersOf(store, ballots, held);
      const lists = [
        electors,
        papersOf(store, nominations, held),
        tally(call, nominations, held),
        candidatesOf(store, held),
        standing(store, held),
        cast,
      ];
      const turnout = electors.length ? Math.round((cast.length / electors.length) * 1000) / 10 : 0;
      return [store.get(churchServices, held.ChurchId)!.Name, ...lists.map(({ length }) => length), turnout];
    });
    const headings: Word[] = ['church', 'electors', 'hasNominated', 'nominees', 'candidates', 'onBallot', 'hasVoted', 'turnout'];
    return sheet(call, 'electionStatistics', headings, rows);
  }),
};
