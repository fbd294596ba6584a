import type { KeyValue } from '@app/core/data/key-value';

export enum ImportStep {
  Export = 1,
  Upload = 2,
  Import = 3,
}

export interface ImportEventDto {
  Id: number;
  Name: string;
  IsRecurrence: boolean;
}

/** Days are "YYYY-MM-DD". */
export interface AttendanceExportDto {
  EventId: number;
  From: string | null;
  To: string | null;
  Gender: number;
  GroupId: number;
  SearchText: string | null;
}

export interface ImportAttendanceSummaryDto {
  CountOfRecords: number;
  /** The key is the count, the value the day. */
  DatesAndCount: KeyValue<number, string>[];
  InvalidDates: string[];
  InvalidMembers: string[];
}

/** Amounts come written out, with their currency. */
export interface ImportContributionsSummaryDto {
  Contributions: number;
  ContributionsAmount: string;
  People: number;
  PeopleContributions: number;
  PeopleContributionsAmount: string;
  Contacts: number;
  ContactsContributions: number;
  ContactsContributionsAmount: string;
  AnonymousContributors: number;
  AnonymousAmount: string;
  FundsToBeCreated: number | string | null;
  NewContacts: number | string | null;
  Warnings: string[];
  Errors: string[];
}

export interface ImportEnvelopesSummaryDto {
  TotalRecords: number;
  Envelopes: number;
  Errors: string[];
}

export interface ImportContactDto {
  FullName: string;
  Email: string;
  Mobile?: string | null;
  Telephone?: string | null;
  /** Such as "Fri Jan 05 1990". */
  Birthday: string | null;
  PhotoFile?: string;
  isSelected: boolean;
}

export interface UploadedContacts {
  All: number;
}
