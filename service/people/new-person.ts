import { GradeKey } from '@app/core/constants/fields';
import { FamilyRole, Gender, ServiceType, SocialStatus } from '@app/core/enums/enums';
import { accountOf } from '../admin/hierarchy';
import { ChurchService } from '../admin/records';
import { Store } from '../framework/store';
import { NO_CHOICE } from './lookups';
import { HomeAddress, Person } from './records';

/** The church service's own place, where its people most likely live. */
export function emptyAddress(service: Readonly<ChurchService>): HomeAddress {
  return {
    CountryId: service.CountryId,
    CityId: service.CityId,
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
    GeoFormattedAddress: '',
  };
}

/** Whoever joins a church of a diocese is known to the diocese too. */
export function placesJoined(store: Store, service: Readonly<ChurchService>): number[] {
  const account = accountOf(store, service);
  return account.ServiceType === ServiceType.Diocese && account.Id !== service.Id ? [service.Id, account.Id] : [service.Id];
}

/** A person of whom nothing is known yet but the church service that they belong to. */
export function emptyPerson(store: Store, service: Readonly<ChurchService>): Omit<Person, 'Id'> {
  const now = store.clock.now.toISOString();
  return {
    AccountId: accountOf(store, service).Id,
    ChurchServiceIds: placesJoined(store, service),
    HomeChurchId: service.Id,
    GroupIds: [],
    FamilyId: null,
    FamilyRole: FamilyRole.NotInFamily,
    RelatedFamilyIds: [],
    Name: { FirstName: '', SecondName: '', ThirdName: '', FourthName: '' },
    Gender: Gender.Unknown,
    Birthdate: null,
    PhotoPath: null,
    SSN: '',
    SocialStatus: SocialStatus.Unknown,
    MarriageDate: null,
    EngagementDate: null,
    TalentsAndHobbies: '',
    Mobile: null,
    Telephone: null,
    Email: '',
    Facebook: '',
    UnsubscribeSms: false,
    UnsubscribeEmails: false,
    UnsubscribeFromMemberDirectory: false,
    Address: emptyAddress(service),
    WorkInfo: { WorkPlace: '', Job: NO_CHOICE },
    EducationInfo: {
      Qualification: NO_CHOICE,
      EducationType: NO_CHOICE,
      EducationPlace: NO_CHOICE,
      GradeValue: GradeKey.none,
      GraduationYear: null,
    },
    SpiritualInfo: { FatherName: '', Church: NO_CHOICE, IsDeacon: null, Rank: null, BishopDonor: '' },
    RankText: '',
    BaptismDate: null,
    BaptismLocation: '',
    JoinDate: null,
    CustomFieldText: [],
    CustomFieldNumbers: [],
    CustomFieldDates: [],
    CustomFieldList: [],
    CustomFieldAttachments: [],
    IsContact: false,
    IsPendingApproval: false,
    IsArchived: false,
    IsDeleted: false,
    CreatedOn: now,
    CreatedById: 0,
    LastModifiedOn: now,
    LastModifiedById: 0,
  };
}
