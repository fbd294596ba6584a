import { FamilyRole, Gender, GroupPrivacy, SocialStatus } from '@app/core/enums/enums';
import type { AddressModel } from '@app/people/records/member-model';
import { personFields } from '../framework/person-fields';
import { kind, Stored } from '../framework/store';

export interface PersonName {
  FirstName: string;
  /** The family name. */
  SecondName: string;
  ThirdName: string;
  /** The fourth name in Egypt, elsewhere the name in the person's own language. */
  FourthName: string;
}

/** A choice from a list that also takes free text. */
export interface Choice {
  Id: number;
  Name: string;
}

/** What a form may still lack, a stored address has. */
export interface HomeAddress extends AddressModel {
  CountryId: number;
  CityId: number;
  GeoFormattedAddress: string;
}

export interface CustomFieldValue {
  ChurchServiceMemberFieldId: number;
  FieldKey: number;
  Value: unknown;
}

/** The lists that hold a person's own-field values, one for each type of entry. */
export interface CustomFieldValues {
  CustomFieldText: CustomFieldValue[];
  CustomFieldNumbers: CustomFieldValue[];
  CustomFieldDates: CustomFieldValue[];
  CustomFieldList: CustomFieldValue[];
  CustomFieldAttachments: CustomFieldValue[];
}

/** A person or a contact of an account. Dates are days, written "YYYY-MM-DD". */
export interface Person extends Stored, CustomFieldValues {
  AccountId: number;
  /** The church services that the person belongs to. */
  ChurchServiceIds: number[];
  HomeChurchId: number;
  GroupIds: number[];
  FamilyId: number | null;
  FamilyRole: FamilyRole;
  /** Families that the person came from and is still related to. */
  RelatedFamilyIds: number[];
  /** A relative has written this person into the own profile or registration, and the office has never put them into a family. */
  IsNamedByRelative?: boolean;
  /** People of those families who were taken off this person's list. */
  UnrelatedIds?: number[];

  Name: PersonName;
  Gender: Gender;
  Birthdate: string | null;
  PhotoPath: string | null;
  SSN: string;
  SocialStatus: SocialStatus;
  MarriageDate: string | null;
  EngagementDate: string | null;
  TalentsAndHobbies: string;

  Mobile: string | null;
  Telephone: string | null;
  Email: string;
  /** The same as `Email` when nobody who may open accounts has entered it. */
  UnconfirmedEmail?: string;
  /** The same as `Email` when it came with a newcomer from outside: it opens an account for them, and for nobody else. */
  NewcomersEmail?: string;
  /** The same as `Email` and `Mobile` when the office hasn't entered them: they don't tell whose a guest's gift or booking is. */
  ClaimedEmail?: string;
  ClaimedMobile?: string | null;
  Facebook: string;
  UnsubscribeSms: boolean;
  UnsubscribeEmails: boolean;
  UnsubscribeFromMemberDirectory: boolean;
  Address: HomeAddress;

  WorkInfo: { WorkPlace: string; Job: Choice };
  EducationInfo: {
    Qualification: Choice;
    EducationType: Choice;
    EducationPlace: Choice;
    GradeValue: number;
    GraduationYear: number | null;
  };
  SpiritualInfo: { FatherName: string; Church: Choice; IsDeacon: boolean | null; Rank: number | null; BishopDonor: string };
  RankText: string;
  BaptismDate: string | null;
  BaptismLocation: string;
  JoinDate: string | null;

  IsContact: boolean;
  IsPendingApproval: boolean;
  IsArchived: boolean;
  /** Deleted, but can still be restored. */
  IsDeleted: boolean;

  CreatedOn: string;
  /** A person's id, or 0. */
  CreatedById: number;
  LastModifiedOn: string;
  LastModifiedById: number;
}

export interface Group extends Stored {
  ChurchServiceId: number;
  Name: string;
  Description: string;
  Privacy: GroupPrivacy;
  ImagePath: string;
  /** The group stands on the members' menu. */
  IsVisibleOnMemberAccess: boolean;
}

export const people = kind<Person>('person');
personFields(people, { UnrelatedIds: 'clear', CreatedById: 'keep', LastModifiedById: 'keep' });
export const groups = kind<Group>('group');

export interface Family extends Stored {
  AccountId: number;
}

export const families = kind<Family>('family');
