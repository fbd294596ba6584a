import { GradeKey, MemberFields } from '@app/core/constants/fields';
import {
  AdvancedSearchUserStatus,
  FamilyRole,
  FamilySearchType,
  Gender,
  GroupSearchType,
  InvitationType,
  MainChurchOption,
  MemberDirectoryStatus,
  MemberPhotoSearchType,
} from '@app/core/enums/enums';
import { checkboxes, dates, days, listed, lookup, oneOf, radio, several, text } from './criterion-makers';
import type { MemberSearchModel } from './member-search-model';
import type { DateRange, NumberRange, SearchCriterion } from './search-criterion';
import type { SectionName } from './search-sections';

/** A panel of the search: when it is there, and what can be asked in it. */
export interface SearchPanel {
  name: SectionName;
  title: string;
  /** The right that the whole panel needs. */
  memberField?: string;
  isShown?: (search: MemberSearchModel) => boolean;
  criteria: readonly SearchCriterion[];
}

const F = MemberFields;
const own = (name: string) => `membersPage.advancedSearch.${name}`;
const ofField = (name: string) => `manageMemberFields.fields.${name}`;

const BIRTHDATE: DateRange = { from: 'BirthdateFrom', to: 'BirthdateTo', isFollowing: true };
const MARRIAGE_DATE: DateRange = { from: 'MarriageDateFrom', to: 'MarriageDateTo' };
const AGE: NumberRange = { from: 'AgeFrom', to: 'AgeTo', lowest: [0, 1], highest: 150 };
const YEARS_OF_MARRIAGE: NumberRange = { from: 'MarriageFrom', to: 'MarriageTo', lowest: [0, 1], highest: 150 };
const GRADUATION: NumberRange = {
  from: 'GraduationYearFrom',
  to: 'GraduationYearTo',
  lowest: [1900, 1919],
  highest: new Date().getFullYear() + 1,
};

const showsAttendance = ({ rights }: MemberSearchModel) => rights.scheduleDates.viewAttendance;
const showsBooking = ({ rights }: MemberSearchModel) => rights.scheduleDates.booking;
const isNotForUsers = ({ isSearchByUserType }: MemberSearchModel) => !isSearchByUserType;

/** The panels in the order in which they stand. */
export const SEARCH_PANELS: readonly SearchPanel[] = [
  {
    name: 'searchType',
    title: 'member.searchType',
    memberField: F.FamilyMember,
    isShown: ({ isFamilySearchCriteriaVisible }) => isFamilySearchCriteriaVisible,
    criteria: [
      radio('FamilySearchType', [
        [FamilySearchType.All, 'usersSearchType.all', own('findsAllPeople')],
        [FamilySearchType.Children, own('children'), own('findsTheChildren')],
        [FamilySearchType.Parents, own('parents'), own('findsTheParents')],
      ]),
    ],
  },
  {
    name: 'mainChurch',
    title: ofField('MainChurch'),
    isShown: ({ isMainChurchCriteriaVisible }) => isMainChurchCriteriaVisible,
    criteria: [
      radio('MainChurchOption', [
        [MainChurchOption.All, 'usersSearchType.all'],
        [MainChurchOption.MyChurch, own('myChurchPeople')],
        [MainChurchOption.OtherChurches, own('otherChurchesPeople')],
      ]),
    ],
  },
  {
    name: 'ministries',
    title: 'member.ministries',
    isShown: ({ advancedSearchVm }) => !!advancedSearchVm.MinistriesList?.length,
    criteria: [
      radio(
        'MinistrySearchType',
        [
          [GroupSearchType.In, own('inMinistries')],
          [GroupSearchType.Out, own('notInMinistries')],
        ],
        { changed: (manager) => manager.searchMinistryTypeChanged() },
      ),
      several('Ministries', ({ advancedSearchVm }) => advancedSearchVm.MinistriesList, {
        isGrouped: true,
        placeholder: own('anyMinistry'),
        isDisabled: ({ filterDto }) => !filterDto.MinistrySearchType,
      }),
      {
        kind: 'checkbox',
        field: 'OnlyExistInTheSelectedMinistries',
        label: own('notInOtherMinistry'),
        isDisabled: ({ filterDto }) => filterDto.MinistrySearchType !== GroupSearchType.In,
      },
    ],
  },
  {
    name: 'groups',
    title: 'common.theGroups',
    isShown: ({ hideGroupsSection, churchServiceGroups }) => !hideGroupsSection && !!churchServiceGroups?.length,
    criteria: [
      radio(
        'GroupSearchType',
        [
          [GroupSearchType.In, own('inGroups')],
          [GroupSearchType.Out, own('notInGroups')],
        ],
        { changed: (manager) => manager.searchGroupTypeChanged() },
      ),
      several('Groups', ({ churchServiceGroups }) => churchServiceGroups, {
        placeholder: own('anyGroup'),
        isDisabled: ({ filterDto }) => !filterDto.GroupSearchType,
      }),
      {
        kind: 'checkbox',
        field: 'OnlyExistInTheSelectedGroup',
        label: own('notInOtherGroups'),
        isDisabled: ({ filterDto }) => filterDto.GroupSearchType !== GroupSearchType.In,
      },
    ],
  },
  {
    name: 'address',
    title: 'common.address',
    criteria: [
      listed('CountryId', ({ advancedSearchVm }) => advancedSearchVm.Countries, {
        label: 'common.country',
        isShown: ({ isEnableMultiCountries }) => isEnableMultiCountries,
        changed: (manager) => manager.selectedCountryChanged(),
      }),
      listed('CityId', ({ displayedCities }) => displayedCities, {
        memberField: F.CityName,
        changed: (manager) => manager.cityChanged(),
      }),
      listed('AreaId', ({ displayedAreasList }) => displayedAreasList, {
        memberField: F.AreaName,
        label: 'common.area',
        bind: { key: 'Id', value: 'Name' },
      }),
      text('AddressLine', F.AddressLine),
      text('ZipCode', F.ZipCode),
    ],
  },
  {
    name: 'gender',
    title: ofField('Gender'),
    memberField: F.Gender,
    criteria: [
      checkboxes(
        'Gender',
        [
          [Gender.Male, 'gender.male'],
          [Gender.Female, 'gender.female'],
          [Gender.Unknown, 'common.Unknown'],
        ],
        { needsOne: true },
      ),
    ],
  },
  {
    name: 'photo',
    title: ofField('Photo'),
    memberField: F.Photo,
    criteria: [
      oneOf('MemberPhotoSearchType', [
        [MemberPhotoSearchType.All, 'common.all'],
        [MemberPhotoSearchType.HasPhoto, own('hasPhoto')],
        [MemberPhotoSearchType.NoPhoto, own('noPhoto')],
      ]),
    ],
  },
  {
    name: 'meetings',
    title: 'common.meetings',
    isShown: (search) => showsAttendance(search) || showsBooking(search),
    criteria: [
      several('CalendarsForEventsAttendance', ({ advancedSearchVm }) => advancedSearchVm.Calendars, {
        label: 'calendar.calenders',
        placeholder: 'common.all',
      }),
      days('DidntAttendSince', own('didntAttendSince'), { isShown: showsAttendance }),
      days('AttendAtLeastOnceSince', own('attendAtLeastOnceSince'), { isShown: showsAttendance }),
      days('DidntBookSince', own('didntBookSince'), { isShown: showsBooking }),
      days('BookAtLeastOnceSince', own('bookAtLeastOnceSince'), { isShown: showsBooking }),
    ],
  },
  {
    name: 'followUp',
    title: 'common.followUps',
    isShown: ({ rights }) => rights.followUp.canReadWithAnyLevel,
    criteria: [days('DidntFollowedUpSince', own('didntFollowedUpSince'))],
  },
  {
    name: 'confession',
    title: own('confession'),
    isShown: ({ rights }) => rights.confessions.read,
    criteria: [
      days('ConfessionMoreThan', own('didntconfessformorethan')),
      days('ConfessAtLeastOnceSince', own('confessAtLeastOnceSince')),
      dates('NextConfessionDateFrom', 'NextConfessionDateTo', { label: 'confession.NextConfessionDate', isFollowing: true }),
    ],
  },
  {
    name: 'age',
    title: own('birthdateAge'),
    memberField: F.BirthDate,
    criteria: [{ kind: 'dateOrYears', way: 'ageRadioBtn', dates: BIRTHDATE, years: AGE }],
  },
  {
    name: 'creationDate',
    title: own('creationDate'),
    criteria: [
      dates('CreationDateFrom', 'CreationDateTo', { replaces: ['CreatedSinceDays'] }),
      days('CreatedSinceDays', 'common.since', { replaces: ['CreationDateFrom', 'CreationDateTo'] }),
    ],
  },
  {
    name: 'lastModifiedDate',
    title: own('updateDate'),
    criteria: [
      dates('LastModifiedDateFrom', 'LastModifiedDateTo', { replaces: ['LastModifiedSinceDays'] }),
      days('LastModifiedSinceDays', 'common.since', { replaces: ['LastModifiedDateFrom', 'LastModifiedDateTo'] }),
    ],
  },
  { name: 'joinDate', title: ofField('JoinDate'), memberField: F.JoinDate, criteria: [dates('JoinDateFrom', 'JoinDateTo')] },
  {
    name: 'socialStatus',
    title: ofField('SocialStatus'),
    memberField: F.SocialStatus,
    criteria: [
      oneOf('SocialStatus', (texts) => texts.getSocialStatusList(), { changed: (manager) => manager.socialStatusChanged() }),
      {
        kind: 'dateOrYears',
        way: 'martialStatusRadioBtn',
        dates: MARRIAGE_DATE,
        years: YEARS_OF_MARRIAGE,
        isShown: ({ showMarriageDate }) => showMarriageDate,
      },
    ],
  },
  {
    name: 'mobileValidation',
    title: 'member.MobileValidation',
    criteria: [
      oneOf('MobileNumberValidation', (texts) => texts.getMobileValidation(), { label: 'member.mobileStatus' }),
      oneOf('MemberTextStatus', (texts) => texts.getMemberTextStatusTypes(), { label: 'member.textStatus' }),
    ],
  },
  {
    name: 'homePhone',
    title: 'member.Phone',
    memberField: F.Telephone,
    criteria: [{ kind: 'text', field: 'Telephone', type: 'tel' }],
  },
  { name: 'email', title: 'common.Email', criteria: [oneOf('MemberEmailType', (texts) => texts.getMemberEmailTypes())] },
  {
    name: 'memberDirectory',
    title: 'memberAccess.memberDirectory',
    memberField: F.HideFromMemberDirectory,
    criteria: [
      oneOf('MemberDirectoryStatus', [
        [MemberDirectoryStatus.All, 'common.all'],
        [MemberDirectoryStatus.HideFromMemberDirectory, 'services.isHiddenSevice'],
        [MemberDirectoryStatus.ShowInMemberDirectory, 'common.visible'],
      ]),
    ],
  },
  {
    name: 'educationTypeAndPlace',
    title: 'member.EducationTypeAndPlace',
    criteria: [
      lookup('MemberEducationTypeInfoId', 'MemberEducationTypeInfoName', 'EducationTypesList', F.EducationType),
      lookup('MemberEducationPlaceInfoId', 'MemberEducationPlaceInfoName', 'EducationPlacesList', F.EducationPlace),
      lookup('MemberEducationQualificationInfoId', 'MemberEducationQualificationInfoName', 'QualificationsList', F.Qualification),
      several('GradeValues', ({ advancedSearchVm }) => advancedSearchVm.GradesList, {
        memberField: F.Grades,
        placeholder: own('selectDegree'),
      }),
      {
        kind: 'numbers',
        ...GRADUATION,
        memberField: F.Grades,
        label: ofField('GraduationYear'),
        isShown: ({ filterDto }) => !!filterDto.GradeValues?.includes(GradeKey.graduated),
      },
      lookup('WorkInfoJobId', 'WorkInfoJobName', 'JobsList', F.Job),
      text('TalentsAndHobbies', F.TalentsAndHobbies),
    ],
  },
  {
    name: 'family',
    title: own('family'),
    memberField: F.FamilyMember,
    criteria: [
      checkboxes('FamilyRoles', [
        [FamilyRole.Primary, 'familyRole.primary'],
        [FamilyRole.Spouse, 'familyRole.spouse'],
        [FamilyRole.Child, 'familyRole.child'],
        [FamilyRole.Sibling, 'familyRole.sibling'],
        [FamilyRole.Other, 'familyRole.other'],
        [FamilyRole.NotInFamily, 'familyRole.notInFamily'],
      ]),
    ],
  },
  {
    name: 'church',
    title: ofField('Church'),
    criteria: [
      lookup('SpiritualInfoChurchId', 'SpiritualInfoChurchName', 'ChurchList', F.Church),
      text('SpiritualInfoFatherName', F.FatherName),
    ],
  },
  {
    name: 'deacon',
    title: ofField('Deacon'),
    memberField: F.Deacon,
    criteria: [listed('DeaconRank', ({ advancedSearchVm }) => advancedSearchVm.RanksOfDeaconsList)],
  },
  { name: 'notes', title: 'common.Notes', isShown: ({ rights }) => rights.memberNotes.read, criteria: [text('Notes')] },
  {
    name: 'baptism',
    title: 'manageMemberFields.sections.baptism',
    criteria: [
      dates('BaptismDateFrom', 'BaptismDateTo', { memberField: F.BaptismDate }),
      text('BaptismLocation', F.BaptismLocation),
    ],
  },
  {
    name: 'customFields',
    title: 'manageMemberFields.sections.customFields',
    isShown: ({ memberCustomFields }) => memberCustomFields.length > 0,
    criteria: [{ kind: 'customFields' }],
  },
  {
    name: 'usersRoles',
    title: 'menu.usersRolesItem',
    isShown: ({ rights }) => rights.account.read,
    criteria: [
      oneOf('UsersSearchType', (texts) => texts.getUsersSearchTypeList(), {
        changed: (manager) => manager.onSelectedUserSearchTypeChanged(),
      }),
      several('UserRolesIds', ({ advancedSearchVm }) => advancedSearchVm.RolesList, {
        placeholder: own('anyRole'),
        isDisabled: isNotForUsers,
      }),
      listed('AdvancedSearchUserStatus', ({ advancedSearchVm }) => advancedSearchVm.UserInvitationStatusList, {
        label: 'common.Status',
        isDisabled: isNotForUsers,
        changed: (manager) => manager.advancedSearchUserStatusChange(),
      }),
      radio(
        'InvitationType',
        [
          [InvitationType.All, 'common.all'],
          [InvitationType.Email, 'common.Email'],
          [InvitationType.Sms, 'messagePage.newMessageModal.textMsg'],
        ],
        {
          isDisabled: isNotForUsers,
          isShown: ({ filterDto }) => filterDto.AdvancedSearchUserStatus === AdvancedSearchUserStatus.InvitationFailed,
        },
      ),
    ],
  },
  {
    name: 'missingData',
    title: 'menu.missingData',
    isShown: ({ advancedSearchVm }) => !!advancedSearchVm.MissingDataList?.length,
    criteria: [
      several('MissingDataList', ({ advancedSearchVm }) => advancedSearchVm.MissingDataList, { label: own('noValuesFor') }),
    ],
  },
];
