import { Injectable } from '@angular/core';
import { filter, map, type Observable } from 'rxjs';
import { BaseApiService } from '@app/core/data/base-api.service';
import { isAccepted, type JsonActionResult } from '@app/core/data/json-action-result';
import type { CandidateStatusChange } from './records/election';
import type {
  AllowedNomineeDto,
  CandidateDetailsVm,
  ElectionCandidatesVm,
  ElectionCommitteeMemberDto,
  FinalResultVm,
  MemberElectionsVm,
  MemberNominationDetailsVm,
} from './records/member-election';

/** Elections as a member takes part in them. A refused question yields null. */
@Injectable({ providedIn: 'root' })
export class MemberElectionService extends BaseApiService {
  constructor() {
    super('MemberElectionService', 'Member/Election');
  }

  getMemberElections(displayBlockUI: boolean): Observable<MemberElectionsVm | null> {
    return this.getResultData('GetMemberElections', {}, { displayBlockUI });
  }

  /** Nobody found may come as null, so a refusal, whose message says why, yields nothing. */
  getMembersAllowedToBeNominated(search: {
    SearchText: string;
    ElectionChurchId: number;
  }): Observable<AllowedNomineeDto[] | null> {
    return this.getResult<AllowedNomineeDto[] | null>('GetMembersAllowedToBeNominated', search).pipe(
      filter((answer) => isAccepted(answer)),
      map(({ ResultData }) => ResultData),
    );
  }

  nominate(nomination: { ElectionChurchId: number; ElectorNomineesIds: number[] }): Observable<JsonActionResult> {
    return this.postResult('Nominate', nomination);
  }

  getMemberNominationDetails(electionChurchId: number): Observable<MemberNominationDetailsVm | null> {
    return this.getResultData('GetMemberNominationDetails', { electionChurchId });
  }

  getCandidateDetails(electionChurchId: number): Observable<CandidateDetailsVm | null> {
    return this.getResultData('GetCandidateDetails', { electionChurchId });
  }

  addCandidateBio(bio: { CandidateId: number; Bio: string }): Observable<JsonActionResult> {
    return this.postResult('AddCandidateBio', bio);
  }

  changeCandidateStatus(change: CandidateStatusChange): Observable<JsonActionResult> {
    return this.postResult('ChangeCandidateStatus', change);
  }

  getElectionCommittees(electionChurchId: number): Observable<ElectionCommitteeMemberDto[] | null> {
    return this.getResultData('GetElectionCommittees', { electionChurchId });
  }

  getMemberElectionCandidates(electionChurchId: number): Observable<ElectionCandidatesVm | null> {
    return this.getResultData('GetMemberElectionCandidates', { electionChurchId });
  }

  elect(vote: { ElectionChurchId: number; CandidateIds: number[] }): Observable<JsonActionResult> {
    return this.postResult('Elect', vote);
  }

  getFinalResult(electionChurchId: number): Observable<FinalResultVm | null> {
    return this.getResultData('GetFinalResult', { electionChurchId });
  }
}
