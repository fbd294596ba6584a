import { MemberFields } from '@app/core/constants/fields';
import {
  AdvancedSearchUserStatus,
  FamilySearchType,
  Gender,
  MainChurchOption,
  MemberDirectoryStatus,
  MemberPhotoSearchType,
  UsersSearchType,
} from '@app/core/enums/enums';
import type { CriterionName, MemberFilterDto } from './member-filter-dto';

export interface SearchSectionField {
  name: CriterionName;
  /** What is sent while the section is closed, or to a server that must not filter by a field unknown to the user. */
  defaultValue: unknown;
  /** The member field without whose right to read it the criterion isn't asked. */
  securityFied?: string;
}

/** The criteria that count only while their panel is open. */
export interface SearchSection {
  name: SectionName;
  isExpanded: boolean;
  fields: SearchSectionField[];
}

const fields = (defaults: MemberFilterDto, securityFied?: string): SearchSectionField[] =>
  Object.entries(defaults).map(([name, defaultValue]) => ({ name: name as CriterionName, defaultValue, securityFied }));

const F = MemberFields;

/** Criteria that a panel shows but that aren't listed here are always sent. */
const SECTION_FIELDS = {
  searchType: fields({ FamilySearchType: FamilySearchType.All }, F.FamilyMember),
  mainChurch: fields({ MainChurchOption: MainChurchOption.All }),
  ministries: fields({ MinistrySearchType: 0, Ministries: [], OnlyExistInTheSelectedMinistries: false }),
  groups: fields({ GroupSearchType: null }),
  meetings: fields({
    DidntAttendSince: null,
    AttendAtLeastOnceSince: null,
    DidntBookSince: null,
    BookAtLeastOnceSince: null,
    CalendarsForEventsAttendance: [],
  }),
  confession: fields({
    ConfessionMoreThan: null,
    ConfessAtLeastOnceSince: null,
    NextConfessionDateFrom: null,
    NextConfessionDateTo: null,
  }),
  gender: fields({ Gender: [Gender.All] }, F.Gender),
  photo: fields({ MemberPhotoSearchType: MemberPhotoSearchType.All }, F.Photo),
  age: fields({ BirthdateFrom: null, BirthdateTo: null, AgeFrom: null, AgeTo: null }, F.BirthDate),
  creationDate: fields({ CreationDateFrom: null, CreationDateTo: null, CreatedSinceDays: null }),
  lastModifiedDate: fields({ LastModifiedDateFrom: null, LastModifiedDateTo: null, LastModifiedSinceDays: null }),
  joinDate: fields({ JoinDateFrom: null, JoinDateTo: null }, F.JoinDate),
  socialStatus: fields(
    { SocialStatus: null, MarriageDateFrom: null, MarriageDateTo: null, MarriageFrom: null, MarriageTo: null },
    F.SocialStatus,
  ),
  mobileValidation: fields({ MobileNumberValidation: null, MemberTextStatus: 0 }),
  address: [
    ...fields({ CountryId: 0 }),
    ...fields({ CityId: null }, F.CityName),
    ...fields({ AreaId: null }, F.AreaName),
    ...fields({ AddressLine: '' }, F.AddressLine),
    ...fields({ ZipCode: '' }, F.ZipCode),
  ],
  followUp: fields({ DidntFollowedUpSince: null }),
  church: [
    ...fields({ SpiritualInfoChurchId: null, SpiritualInfoChurchName: '' }, F.Church),
    ...fields({ SpiritualInfoFatherName: '' }, F.FatherName),
  ],
  educationTypeAndPlace: [
    ...fields({ MemberEducationTypeInfoId: null, MemberEducationTypeInfoName: '' }, F.EducationType),
    ...fields({ MemberEducationPlaceInfoId: null, MemberEducationPlaceInfoName: '' }, F.EducationPlace),
    ...fields({ MemberEducationQualificationInfoId: null, MemberEducationQualificationInfoName: '' }, F.Qualification),
    ...fields({ WorkInfoJobId: null, WorkInfoJobName: '' }, F.Job),
    ...fields({ TalentsAndHobbies: '' }, F.TalentsAndHobbies),
    ...fields({ GradeValues: [], GraduationYearFrom: null, GraduationYearTo: null }, F.Grades),
  ],
  notes: fields({ Notes: '' }),
  family: fields({ FamilyRoles: [] }, F.FamilyMember),
  baptism: [
    ...fields({ BaptismLocation: '' }, F.BaptismLocation),
    ...fields({ BaptismDateFrom: null, BaptismDateTo: null }, F.BaptismDate),
  ],
  deacon: fields({ DeaconRank: null }, F.Deacon),
  customFields: fields({
    CustomFieldTexts: [],
    CustomFieldNumbers: [],
    CustomFieldDates: [],
    CustomFieldAttachments: [],
    CustomFieldLists: [],
  }),
  usersRoles: fields({
    UserRolesIds: [],
    UsersSearchType: UsersSearchType.All,
    AdvancedSearchUserStatus: AdvancedSearchUserStatus.All,
  }),
  missingData: fields({ MissingDataList: [] }),
  homePhone: fields({ Telephone: null }, F.Telephone),
  email: fields({ MemberEmailType: null }),
  memberDirectory: fields({ MemberDirectoryStatus: MemberDirectoryStatus.All }, F.HideFromMemberDirectory),
};

export type SectionName = keyof typeof SECTION_FIELDS;

export function closedSections(): SearchSection[] {
  return Object.entries(SECTION_FIELDS).map(([name, fields]) => ({ name: name as SectionName, isExpanded: false, fields }));
}
