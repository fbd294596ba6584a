import { type FamilyRole, type Gender, MemberEntryType, type SocialStatus } from '@app/core/enums/enums';
import type { RecordInfo } from '@app/shared/record-info/record-info.component';

declare module '@app/shared/dialogs/modal-communication' {
  interface FeatureRecords {
    person: MemberModel;
  }
}

/** The server's text, a day written "YYYY-MM-DD", or a date while the record is being edited. */
export type DateValue = Date | string | null;

export interface MemberName {
  FirstName: string;
  /** The family name. */
  SecondName: string;
  ThirdName: string;
  /** The fourth name in Egypt, elsewhere the name in the person's own language. */
  FourthName: string;
}

/** A choice from a list that also takes free text; a typed name has no id. */
export interface NamedReference {
  Id: number | null;
  Name: string;
}

export interface WorkInfo {
  WorkPlace: string;
  Job: NamedReference;
}

export interface EducationInfo {
  Qualification: NamedReference;
  EducationType: NamedReference;
  EducationPlace: NamedReference;
  /** 1 stands for no grade. */
  GradeValue: number;
  GraduationYear: number | null;
}

export interface SpiritualInfo {
  FatherName: string;
  Church: NamedReference;
  /** Null while nobody has said. */
  IsDeacon: boolean | null;
  Rank: number | null;
  /** Who ordained the person. */
  BishopDonor: string;
}

/** `CityId` is the state or province, `AreaId` and `AreaName` are the city; a typed city has its name alone. */
export interface AddressModel {
  CountryId: number | null;
  CityId: number | null;
  AreaId: number | null;
  AreaName: string;
  AddressLine: string;
  Building: string;
  Floor: string;
  Flat: string;
  Directions: string;
  ZipCode: string;
  Latitude: number | null;
  Longitude: number | null;
  GeoFormattedAddress: string | null;
}

export interface MemberAddress {
  Model: AddressModel;
  /** Copies the address to the whole family when it is saved. */
  ApplyOnAllFamilyMembers: boolean;
  HasValue: boolean;
  CountryName: string;
  IsInsideEgypt: boolean;
}

/** The stored value of one of the church's own fields. */
export interface CustomFieldValue {
  ChurchServiceMemberFieldId: number;
  /** The field's `MemberFieldId`. */
  FieldKey: number;
  Value: unknown;
}

/** The list that holds the values of the church's own fields of each type of entry. */
export const VALUE_LISTS = {
  [MemberEntryType.Text]: 'CustomFieldText',
  [MemberEntryType.Number]: 'CustomFieldNumbers',
  [MemberEntryType.Date]: 'CustomFieldDates',
  [MemberEntryType.List]: 'CustomFieldList',
  [MemberEntryType.File]: 'CustomFieldAttachments',
} as const;

export type CustomFieldLists = Record<(typeof VALUE_LISTS)[keyof typeof VALUE_LISTS], CustomFieldValue[]>;

export interface FamilyMemberItem {
  FamilyRole: FamilyRole;
  Name: string;
  /** The row of the person whose record this is. */
  IsCurrentMember?: boolean;
  /** 0 or absent for a person who isn't saved yet; -1 for a row that can't be changed here. */
  MemberId?: number;
  /** The whole record of a person who isn't saved yet. */
  MemberData?: MemberModel | null;
  MemberDashboardUrl?: string;
  PhotoPath?: string | null;
  /** 0 or absent while the relation isn't saved. */
  FamilyId?: number | null;
  IsArchived?: boolean;
  IsPending?: boolean;
  Mobile?: string | null;
}

/** A person or a contact, as the server sends and takes it. */
export interface MemberModel extends CustomFieldLists {
  /** 0 until the server has stored the person. */
  Id: number;
  Name: MemberName;
  FullName: string;
  /** Tells apart the people who wait unsaved in the open dialogs. */
  CustomId?: number;

  Mobile: string | null;
  /** The mobile number as chat programs take it. */
  InternatinalNumber: string;
  UnsubscribeSms: boolean;
  Email: string;
  UnsubscribeEmails: boolean;
  Telephone: string | null;
  /** Copies the home phone to the whole family when it is saved. */
  ApplyPhoneToAllFamily: boolean;
  Facebook: string;
  UnsubscribeFromMemberDirectory: boolean;

  Gender: Gender;
  Birthdate: DateValue;
  PhotoPath: string | null;
  /** A newly chosen photo as a data URL. */
  PhotoFile: string | null;
  SSN: string;
  SocialStatus: SocialStatus;
  MarriageDate: DateValue;
  EngagementDate: DateValue;
  TalentsAndHobbies: string;

  WorkInfo: WorkInfo;
  EducationInfo: EducationInfo;
  SpiritualInfo: SpiritualInfo;
  RankText: string;
  BaptismDate: DateValue;
  BaptismLocation: string;
  JoinDate: DateValue;
  /** The name of the home church. */
  MainChurch: string;
  MemberMinistries: { MinistryName: string }[] | null;

  SelectedGroupsIds: number[] | null;
  /** The same ids joined by commas, made when the record is sent. */
  SelectedGroups?: string;

  Address: MemberAddress;
  /** The person included; empty for a person without relatives. */
  FamilyMembers: FamilyMemberItem[] | null;
  RelatedFamilyMembers: FamilyMemberItem[] | null;

  IsContact: boolean;
  IsPendingApproval: boolean;
  IsArchived?: boolean;
  /** Deleted, but can still be restored. */
  IsTempDeleted?: boolean;
  IsUser: boolean;
  IsStaffUser?: boolean;
  /** The id of the person's user account. */
  MemberShipId: number;
  RecordInfoViewModel: RecordInfo;

  /** Where the person was added or edited: "quickAttendance", or nothing. */
  AddingPlace?: string;
  /** The occurrence that a person added from quick attendance joins. */
  ScheduleId?: number;
  /** These two travel with a family that registers itself. */
  FamilyRole?: FamilyRole;
  IsMainMember?: boolean;
}
