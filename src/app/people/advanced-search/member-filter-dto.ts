import type {
  AdvancedSearchUserStatus,
  FamilyRole,
  FamilySearchType,
  Gender,
  GroupSearchType,
  InvitationType,
  MainChurchOption,
  MemberDirectoryStatus,
  MemberEmailType,
  MemberPhotoSearchType,
  MemberTextStatus,
  MobileNumberValidation,
  SocialStatus,
  UsersSearchType,
} from '@app/core/enums/enums';

/** A day that a date picker gave, or the text in which the server keeps it. */
type Day = Date | string | null;
type Key = number | null;
type Count = number | null;
type Text = string | null;

interface CustomFieldCriterion {
  ChurchServiceMemberFieldId: number;
}

export interface CustomFieldText extends CustomFieldCriterion {
  Value: string;
}

/** The person has one of these options. */
export interface CustomFieldList extends CustomFieldCriterion {
  Value: number[];
}

export interface CustomFieldRange<End> extends CustomFieldCriterion {
  From?: End | null;
  To?: End | null;
}

export interface CustomFieldAttachment extends CustomFieldCriterion {
  /** None asks for nothing. */
  HasAttachment: boolean | null;
}

/** The criteria of an advanced people search. What is missing, null, empty or "All" asks for nothing. */
export interface MemberFilterDto {
  IsAdvancedSearch?: boolean;

  /** Whom the result lists: the people who match, their parents or their children. */
  FamilySearchType?: FamilySearchType;
  MainChurchOption?: MainChurchOption;
  MinistrySearchType?: GroupSearchType | 0 | null;
  Ministries?: number[];
  OnlyExistInTheSelectedMinistries?: boolean;
  GroupSearchType?: GroupSearchType | 0 | null;
  Groups?: number[];
  OnlyExistInTheSelectedGroup?: boolean;

  DidntAttendSince?: Count;
  AttendAtLeastOnceSince?: Count;
  DidntBookSince?: Count;
  BookAtLeastOnceSince?: Count;
  CalendarsForEventsAttendance?: number[];
  DidntFollowedUpSince?: Count;
  ConfessionMoreThan?: Count;
  ConfessAtLeastOnceSince?: Count;
  NextConfessionDateFrom?: Day;
  NextConfessionDateTo?: Day;

  Gender?: Gender[];
  MemberPhotoSearchType?: MemberPhotoSearchType;
  BirthdateFrom?: Day;
  BirthdateTo?: Day;
  AgeFrom?: Count;
  AgeTo?: Count;
  SocialStatus?: SocialStatus | null;
  MarriageDateFrom?: Day;
  MarriageDateTo?: Day;
  /** Years of marriage. */
  MarriageFrom?: Count;
  MarriageTo?: Count;
  FamilyRoles?: FamilyRole[];

  CreationDateFrom?: Day;
  CreationDateTo?: Day;
  CreatedSinceDays?: Count;
  LastModifiedDateFrom?: Day;
  LastModifiedDateTo?: Day;
  LastModifiedSinceDays?: Count;
  JoinDateFrom?: Day;
  JoinDateTo?: Day;

  MobileNumberValidation?: MobileNumberValidation | null;
  MemberTextStatus?: MemberTextStatus;
  Telephone?: Text;
  MemberEmailType?: MemberEmailType | null;
  MemberDirectoryStatus?: MemberDirectoryStatus;

  CountryId?: Key;
  /** The state or province. */
  CityId?: Key;
  AreaId?: Key;
  AddressLine?: Text;
  ZipCode?: Text;

  SpiritualInfoChurchId?: Key;
  SpiritualInfoChurchName?: Text;
  SpiritualInfoFatherName?: Text;
  DeaconRank?: Key;
  BaptismLocation?: Text;
  BaptismDateFrom?: Day;
  BaptismDateTo?: Day;
  Notes?: Text;

  MemberEducationTypeInfoId?: Key;
  MemberEducationTypeInfoName?: Text;
  MemberEducationPlaceInfoId?: Key;
  MemberEducationPlaceInfoName?: Text;
  MemberEducationQualificationInfoId?: Key;
  MemberEducationQualificationInfoName?: Text;
  WorkInfoJobId?: Key;
  WorkInfoJobName?: Text;
  TalentsAndHobbies?: Text;
  GradeValues?: number[];
  GraduationYearFrom?: Count;
  GraduationYearTo?: Count;

  CustomFieldTexts?: CustomFieldText[];
  CustomFieldNumbers?: CustomFieldRange<number>[];
  CustomFieldDates?: CustomFieldRange<string>[];
  CustomFieldAttachments?: CustomFieldAttachment[];
  CustomFieldLists?: CustomFieldList[];

  UsersSearchType?: UsersSearchType;
  UserRolesIds?: number[];
  AdvancedSearchUserStatus?: AdvancedSearchUserStatus;
  /** By which way a failed invitation was sent. */
  InvitationType?: InvitationType;
  /** Fields in which nothing is filled in. */
  MissingDataList?: string[];
}

export type CriterionName = keyof MemberFilterDto;
