import {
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
import type {
  CustomFieldAttachment,
  CustomFieldList,
  CustomFieldRange,
  CustomFieldText,
  MemberFilterDto,
} from '@app/people/advanced-search/member-filter-dto';
import * as is from '../framework/schema';

const dayCount = is.orNull(is.number);
const rangeEnd = is.orNull(is.anyOf(is.text(), is.number));

const customCriterion = is.partial({
  ChurchServiceMemberFieldId: is.id,
  /** A text, or the keys of a list field. */
  Value: is.anyOf(is.text(), is.list(is.id)),
  From: rangeEnd,
  To: rangeEnd,
  HasAttachment: is.orNull(is.flag),
} satisfies is.FieldsOf<CustomFieldText & CustomFieldList & CustomFieldRange<unknown> & CustomFieldAttachment>);

export type CustomCriterion = is.Output<typeof customCriterion>;

/** Whoever chooses one of these sends its name as well, and the name is what people are found by. */
type ChosenByName =
  | 'SpiritualInfoChurchId'
  | 'MemberEducationTypeInfoId'
  | 'MemberEducationPlaceInfoId'
  | 'MemberEducationQualificationInfoId'
  | 'WorkInfoJobId';

/** The criteria of a people list. A field that is missing, null, empty or "All" asks for nothing. */
export const filterFields = {
  ...is.listFields,
  IsAdvancedSearch: is.flag,
  /** A member who is no user, or the other way round. */
  UsersSearchType: is.oneOf(UsersSearchType, UsersSearchType.All),
  AdvancedSearchUserStatus: is.oneOf(AdvancedSearchUserStatus, AdvancedSearchUserStatus.All),
  UserRolesIds: is.ids,
  InvitationType: is.oneOf(InvitationType, InvitationType.All),
  FamilySearchType: is.oneOf(FamilySearchType, FamilySearchType.All),
  FamilyRoles: is.list(is.oneOf(FamilyRole)),
  MainChurchOption: is.integer(0, MainChurchOption.OtherChurches),
  MinistrySearchType: is.integer(0, GroupSearchType.Out),
  Ministries: is.ids,
  OnlyExistInTheSelectedMinistries: is.flag,
  GroupSearchType: is.integer(0, GroupSearchType.Out),
  Groups: is.ids,
  OnlyExistInTheSelectedGroup: is.flag,
  Gender: is.list(is.oneOf(Gender)),
  MemberPhotoSearchType: is.oneOf(MemberPhotoSearchType, MemberPhotoSearchType.All),
  BirthdateFrom: is.day,
  BirthdateTo: is.day,
  AgeFrom: is.orNull(is.number),
  AgeTo: is.orNull(is.number),
  CreationDateFrom: is.day,
  CreationDateTo: is.day,
  CreatedSinceDays: dayCount,
  LastModifiedDateFrom: is.day,
  LastModifiedDateTo: is.day,
  LastModifiedSinceDays: dayCount,
  JoinDateFrom: is.day,
  JoinDateTo: is.day,
  BaptismDateFrom: is.day,
  BaptismDateTo: is.day,
  BaptismLocation: is.text(),
  SocialStatus: is.oneOf(SocialStatus, SocialStatus.All),
  MarriageDateFrom: is.day,
  MarriageDateTo: is.day,
  MarriageFrom: is.orNull(is.number),
  MarriageTo: is.orNull(is.number),
  MobileNumberValidation: is.oneOf(MobileNumberValidation, MobileNumberValidation.All),
  MemberTextStatus: is.oneOf(MemberTextStatus, MemberTextStatus.All),
  MemberEmailType: is.oneOf(MemberEmailType, MemberEmailType.All),
  MemberDirectoryStatus: is.oneOf(MemberDirectoryStatus, MemberDirectoryStatus.All),
  Telephone: is.text(),
  CountryId: is.id,
  CityId: is.id,
  AreaId: is.id,
  AddressLine: is.text(),
  ZipCode: is.text(),
  DidntFollowedUpSince: dayCount,
  CalendarsForEventsAttendance: is.ids,
  DidntAttendSince: dayCount,
  AttendAtLeastOnceSince: dayCount,
  DidntBookSince: dayCount,
  BookAtLeastOnceSince: dayCount,
  ConfessionMoreThan: dayCount,
  ConfessAtLeastOnceSince: dayCount,
  NextConfessionDateFrom: is.day,
  NextConfessionDateTo: is.day,
  Notes: is.text(),
  SpiritualInfoChurchName: is.text(),
  SpiritualInfoFatherName: is.text(),
  DeaconRank: is.orNull(is.number),
  MemberEducationTypeInfoName: is.text(),
  MemberEducationPlaceInfoName: is.text(),
  MemberEducationQualificationInfoName: is.text(),
  WorkInfoJobName: is.text(),
  TalentsAndHobbies: is.text(),
  GradeValues: is.ids,
  GraduationYearFrom: is.orNull(is.number),
  GraduationYearTo: is.orNull(is.number),
  MissingDataList: is.list(is.text()),
  CustomFieldTexts: is.list(customCriterion),
  CustomFieldNumbers: is.list(customCriterion),
  CustomFieldDates: is.list(customCriterion),
  CustomFieldLists: is.list(customCriterion),
  CustomFieldAttachments: is.list(customCriterion),
} satisfies is.FieldsOf<MemberFilterDto, ChosenByName>;

export const memberFilter = is.partial(filterFields);

export type MemberFilter = Required<is.Output<typeof memberFilter>>;
