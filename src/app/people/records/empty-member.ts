import { GradeKey } from '@app/core/constants/fields';
import { Gender, SocialStatus } from '@app/core/enums/enums';
import type { AddressModel, MemberModel, NamedReference } from './member-model';
import type { MemberVm } from './member-vm';

/** What screens show until a person's record arrives: every nested record is there. */
export function emptyMemberVm(): MemberVm {
  return {
    Model: emptyMember(),
    Countries: [],
    Cities: [],
    Areas: [],
    Jobs: [],
    Qualifications: [],
    EducationTypes: [],
    EducationPlaces: [],
    Churches: [],
    GradesList: [],
    SocialStatusList: [],
    RanksOfDeacons: [],
    MemberGroups: [],
    MemberFirstAttendance: null,
    GradeUpdateDate: null,
    IsNativeNameAllowed: false,
    CanChangeHomeChurch: false,
    LastHomeChurchChangeDate: null,
  };
}

export function emptyMember(): MemberModel {
  return {
    Id: 0,
    Name: { FirstName: '', SecondName: '', ThirdName: '', FourthName: '' },
    FullName: '',
    Mobile: null,
    InternatinalNumber: '',
    UnsubscribeSms: false,
    Email: '',
    UnsubscribeEmails: false,
    Telephone: null,
    ApplyPhoneToAllFamily: true,
    Facebook: '',
    UnsubscribeFromMemberDirectory: false,
    Gender: Gender.Unknown,
    Birthdate: null,
    PhotoPath: null,
    PhotoFile: null,
    SSN: '',
    SocialStatus: SocialStatus.Unknown,
    MarriageDate: null,
    EngagementDate: null,
    TalentsAndHobbies: '',
    WorkInfo: { WorkPlace: '', Job: noReference() },
    EducationInfo: {
      Qualification: noReference(),
      EducationType: noReference(),
      EducationPlace: noReference(),
      GradeValue: GradeKey.none,
      GraduationYear: null,
    },
    SpiritualInfo: { FatherName: '', Church: noReference(), IsDeacon: null, Rank: null, BishopDonor: '' },
    RankText: '',
    BaptismDate: null,
    BaptismLocation: '',
    JoinDate: null,
    MainChurch: '',
    MemberMinistries: [],
    SelectedGroupsIds: [],
    Address: { Model: emptyAddress(), ApplyOnAllFamilyMembers: true, HasValue: false, CountryName: '', IsInsideEgypt: false },
    FamilyMembers: [],
    RelatedFamilyMembers: [],
    CustomFieldText: [],
    CustomFieldNumbers: [],
    CustomFieldDates: [],
    CustomFieldList: [],
    CustomFieldAttachments: [],
    IsContact: false,
    IsPendingApproval: false,
    IsUser: false,
    MemberShipId: 0,
    RecordInfoViewModel: {
      CreatedOn: null,
      CreatedById: 0,
      CreatedByNameFullName: '',
      LastModifiedOn: null,
      LastModifiedById: 0,
      LastModifiedByNameFullName: '',
    },
  };
}

function emptyAddress(): AddressModel {
  return {
    CountryId: null,
    CityId: null,
    AreaId: null,
    AreaName: '',
    AddressLine: '',
    Building: '',
    Floor: '',
    Flat: '',
    Directions: '',
    ZipCode: '',
    Latitude: null,
    Longitude: null,
    GeoFormattedAddress: null,
  };
}

const noReference = (): NamedReference => ({ Id: null, Name: '' });
