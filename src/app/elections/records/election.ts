import type { KeyValue } from '@app/core/data/key-value';
import type { CandidateStatus, ElectionStatus } from '@app/core/enums/enums';

/** The days of an election, in the order in which they come. */
export const ELECTION_DAYS = [
  'NominationStartDate',
  'NominationEndDate',
  'VetNomineesStartDate',
  'VetNomineesEndDate',
  'DisplayNomineesStartDate',
  'DisplayNomineesEndDate',
  'ElectionDate',
  'ResultDate',
] as const;

export type ElectionDay = (typeof ELECTION_DAYS)[number];

/** A day travels as "YYYY-MM-DD"; a form holds it as a date. */
export type ElectionDates<Day = string> = Record<ElectionDay, Day>;

/** The days of which a stage is drawn; a one-day stage has no `end`. */
export interface StageDays {
  start: ElectionDay;
  end?: ElectionDay;
}

/** Who runs the election in one church. */
export interface ChurchAdminsDto {
  ChurchId: number;
  Members: KeyValue<number, string>[];
}

export interface ElectionDto<Day = string> extends ElectionDates<Day> {
  /** 0 for a new election. */
  Id: number;
  Name: string;
  ChurchAdmins: ChurchAdminsDto[];
}

export interface ElectionSettingsVm {
  Model: ElectionDto;
  Status: ElectionStatus;
}

export interface ElectionListItemDto {
  Id: number;
  Name: string;
  StartDate: string;
  EndDate: string;
  Status: ElectionStatus;
}

export interface ElectionStatusChange {
  Id: number;
  Status: ElectionStatus;
}

export interface ElectionNomineeDto {
  MemberId: number;
  Name: string;
  PhotoPath: string;
  /** In a result these are the votes. */
  NominationCount: number;
}

export interface ElectionCandidateDto {
  CandidateId: number;
  MemberId: number;
  Name: string;
  PhotoPath: string;
  /** The nominations that made the person a candidate: the card words it so. */
  VotesCount: number;
  /** HTML, as the candidate wrote it. */
  Bio: string;
  Status: CandidateStatus;
  /** False for a candidate who declined. */
  IsRejectedByCommittee: boolean;
  RejectedOn: string | Date | null;
  RejectedBy: string;
  /** HTML. */
  RejectionReason: string;
}

/** One election in one church. */
export interface ElectionDetailsVm {
  ElectionName: string;
  ElectionDatesVm: Partial<ElectionDates>;
  Nominations: ElectionNomineeDto[];
  Candidates: ElectionCandidateDto[];
  FinalResult: ElectionNomineeDto[];
}

/** `Place` is the address record of a person. */
export interface ElectionMemberDataVm<Place> {
  Id: number;
  Name: string;
  PhotoPath: string;
  Mobile: string;
  Email: string;
  Address: { CountryName: string; CityName: string; Model: Place };
}

export interface CandidateStatusChange {
  CandidateId: number;
  Status: CandidateStatus;
  RejectionReason: string;
}

/** Without a church the service answers for the caller's own. */
export interface ElectionExportFilter {
  ElectionId: number;
  ChurchServiceId: number | null;
}
