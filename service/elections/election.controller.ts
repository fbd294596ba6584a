import { Constants } from '@app/core/constants/constants';
import { CandidateStatus, ElectionStatus } from '@app/core/enums/enums';
import type {
  ElectionListItemDto,
  ElectionMemberDataVm,
  ElectionSettingsVm,
  ElectionStatusChange,
} from '@app/elections/records/election';
import { churchServices } from '../admin/records';
import { Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { momentText } from '../framework/days';
import { Controller, get, may, post } from '../framework/method';
import * as is from '../framework/schema';
import { Text } from '../framework/text';
import { memberModel } from '../people/member-record';
import { statesOf } from '../people/places';
import { HomeAddress, people } from '../people/records';
import { areCandidatesFinal, papersOf, pictured } from './count';
import { electionDetails } from './details';
import { electionExports } from './exports';
import {
  churchesInReach,
  electionInChurch,
  electionsInReach,
  electionToChange,
  electionToRead,
  heldInReach,
  mayContact,
} from './reach';
import { candidates, electionChurches, elections, nominations } from './records';
import { statusOf } from './rules';
import { daysOf, deleteElection, saveElection } from './save-election';
import { texts as shared } from './texts';
import { planVetting } from './vetting';

const { Constructs, Permissions } = Constants.Security;
const mayRead = may(Constructs.Election, Permissions.Read);
const mayEdit = may(Constructs.Election, Permissions.Edit);

const texts = {
  ...shared,
  saved: { en: 'The election was saved.', ar: 'تم حفظ الانتخابات.' },
  deleted: { en: 'The election was deleted.', ar: 'تم حذف الانتخابات.' },
  paused: { en: 'The election is paused.', ar: 'تم إيقاف الانتخابات مؤقتًا.' },
  active: { en: 'The election is active.', ar: 'تم تفعيل الانتخابات.' },
  finished: { en: 'This election has finished.', ar: 'انتهت هذه الانتخابات.' },
  candidateRemoved: { en: 'The candidate was removed.', ar: 'تم استبعاد المرشح.' },
  noPerson: { en: 'This person was not found.', ar: 'لم يتم العثور على هذا الشخص.' },
} satisfies Record<string, Text>;

const { Published, Paused } = ElectionStatus;
const sentStatus = is.record({ Id: is.id, Status: is.oneOf({ Published, Paused }) } satisfies is.FieldsOf<ElectionStatusChange>);
const sentRemoval = is.record({
  CandidateId: is.id,
  Status: is.oneOf({ Reject: CandidateStatus.Reject }),
  RejectionReason: is.text(2000),
});

function listElections(call: Call): ElectionListItemDto[] {
  return electionsInReach(call)
    .map((election) => ({
      Id: election.Id,
      Name: election.Name,
      StartDate: election.NominationStartDate,
      EndDate: election.ResultDate,
      Status: statusOf(election, call.today),
    }))
    .sort((a, b) => b.StartDate.localeCompare(a.StartDate));
}

export const electionController: Controller = {
  ListElections: get(mayRead, listElections),

  ListElectionAccountChurches: get(mayRead, (call) => churchesInReach(call).map(({ Id, Name }) => ({ Key: Id, Value: Name }))),

  GetElectionSettings: get(mayRead, (call): ElectionSettingsVm => {
    const election = electionToRead(call, call.id);
    const ChurchAdmins = heldInReach(call, election.Id).map(({ ChurchId, AdminIds }) => ({
      ChurchId,
      Members: AdminIds.map((Key) => ({ Key, Value: pictured(call, call.store.get(people, Key)!).FullName })),
    }));
    return {
      Model: { Id: election.Id, Name: election.Name, ...daysOf(election), ChurchAdmins },
      Status: statusOf(election, call.today),
    };
  }),

  SaveElection: post(mayEdit, (call) => {
    saveElection(call);
    return new Success(listElections(call), { message: texts.saved });
  }),

  DeleteElection: post(mayEdit, (call) => {
    deleteElection(call, electionToChange(call, call.id));
    return new Success(null, { message: texts.deleted });
  }),

  ChangeElectionStatus: post(mayEdit, (call) => {
    const { Id, Status } = call.read(sentStatus);
    const stored = electionToChange(call, Id);
    if (statusOf(stored, call.today) === ElectionStatus.Finished) throw new Refusal(texts.finished);
    const election = { ...stored, IsPaused: Status === Paused };
    call.store.save(elections, election);
    planVetting(call, election);
    return new Success(null, { message: election.IsPaused ? texts.paused : texts.active });
  }),

  GetElectionChurches: get(mayRead, (call) =>
    heldInReach(call, electionToRead(call, call.number('electionId')).Id).map(({ ChurchId }) => ({
      Key: ChurchId,
      Value: call.store.get(churchServices, ChurchId)!.Name,
    })),
  ),

  GetElectionDetails: get(mayRead, (call) => {
    const { election, held } = electionInChurch(call, call.number('electionId'), call.number('churchServiceId'));
    return electionDetails(call, election, held);
  }),

  /** Only of somebody who was nominated, and only the fields that the caller's role reads. */
  GetElectionMemberData: get(mayRead, (call): ElectionMemberDataVm<HomeAddress> => {
    const id = call.number('memberId');
    const isNominee = electionsInReach(call)
      .flatMap(({ Id }) => heldInReach(call, Id))
      .some((held) => papersOf(call.store, nominations, held).some(({ ChosenIds }) => ChosenIds.includes(id)));
    const person = isNominee && mayContact(call, id) && call.store.get(people, id);
    if (!person || person.IsDeleted) throw new Refusal(texts.noPerson);
    const { Mobile, Email, Address } = memberModel(call, person, 'staff');
    const { FullName, PhotoUrl } = pictured(call, person);
    const { Model, CountryName } = Address;
    const CityName = statesOf(Model.CountryId).find(({ Id }) => Id === Model.CityId)?.Name ?? '';
    return {
      Id: id,
      Name: FullName,
      PhotoPath: PhotoUrl,
      Mobile: Mobile ?? '',
      Email,
      Address: { Model, CountryName, CityName },
    };
  }),

  ChangeCandidateStatus: post(may(Constructs.Election, Permissions.Refuse), (call) => {
    const { CandidateId, Status, RejectionReason } = call.read(sentRemoval);
    const candidate = call.record(candidates, CandidateId, texts.noCandidate);
    const election = call.record(elections, call.record(electionChurches, candidate.ElectionChurchId).ElectionId);
    const isInReach = heldInReach(call, election.Id, Permissions.Refuse).some(({ Id }) => Id === candidate.ElectionChurchId);
    if (!isInReach) throw new Refusal(texts.noCandidate);
    if (areCandidatesFinal(call, election)) throw new Refusal(texts.listIsFinal);
    if (candidate.IsRejectedByCommittee) throw new Refusal(texts.removed);
    if (!RejectionReason) throw new Refusal(texts.noReason);
    call.store.save(candidates, {
      ...candidate,
      Status,
      RejectionReason,
      IsRejectedByCommittee: true,
      RejectedOn: momentText(call.now),
      RejectedBy: pictured(call, call.ownPerson()).FullName,
    });
    return new Success(null, { message: texts.candidateRemoved });
  }),

  ...electionExports,
};
