import type { CandidateStatus } from '@app/core/enums/enums';
import type { ElectionDates, ElectionNomineeDto } from './election';

/** An election as it is held in the member's church. */
export interface MemberNominationDto {
  ElectionChurchId: number;
  ElectionName: string;
}

export interface MemberElectionDto
  extends MemberNominationDto, Pick<ElectionDates, 'NominationStartDate' | 'NominationEndDate' | 'ElectionDate' | 'ResultDate'> {
  IsNominationCompleted: boolean;
  IsMemberElectedCandidates: boolean;
}

export interface MemberElectionsVm {
  Elections: MemberElectionDto[] | null;
  /** The elections for which the member has been nominated. */
  Nominations: MemberNominationDto[];
}

export interface AllowedNomineeDto {
  ElectorId: number;
  FullName: string;
  PhotoPath: string;
}

export interface PicturedPerson {
  FullName: string;
  PhotoUrl: string;
}

export interface MemberNominationDetailsVm {
  /** Empty until the member has nominated, and when that was with an account that is gone. */
  NominatedMembers: PicturedPerson[];
}

export interface CandidateDetailsVm {
  CandidateId: number;
  ElectionName: string;
  Status: CandidateStatus;
  Bio: string;
  RejectionReason: string;
}

export interface ElectionCommitteeMemberDto extends PicturedPerson {
  Mobile: string;
}

export interface BallotCandidateDto extends PicturedPerson {
  CandidateId: number;
  Bio: string;
}

export interface ElectionCandidatesVm {
  ElectionName: string;
  IsMemberElectedCandidates: boolean;
  /** After the vote, only those whom the member chose. */
  Candidates: BallotCandidateDto[] | null;
}

export interface FinalResultVm {
  ElectedPersons: Omit<ElectionNomineeDto, 'MemberId'>[];
}
