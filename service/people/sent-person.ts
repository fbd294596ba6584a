import { FamilyRole, Gender, SocialStatus } from '@app/core/enums/enums';
import type {
  AddressModel,
  EducationInfo,
  MemberAddress,
  MemberModel,
  MemberName,
  NamedReference,
  SpiritualInfo,
  WorkInfo,
} from '@app/people/records/member-model';
import * as is from '../framework/schema';
import { photoFields } from '../shared/photo';

const LARGEST_FAMILY = 100;

const name = is.text(100);
const phone = is.orNull(is.text(50));
const choice = is.record({ Id: is.id, Name: is.text() } satisfies is.FieldsOf<NamedReference>);

const address = is.partial({
  CountryId: is.id,
  CityId: is.id,
  AreaId: is.orNull(is.id),
  AreaName: is.text(),
  AddressLine: is.text(500),
  Building: is.text(),
  Floor: is.text(),
  Flat: is.text(),
  Directions: is.text(1000),
  ZipCode: is.text(),
  Latitude: is.orNull(is.number),
  Longitude: is.orNull(is.number),
  GeoFormattedAddress: is.text(1000),
} satisfies is.FieldsOf<AddressModel>);

const sentAddress = is.record({
  Model: address,
  ApplyOnAllFamilyMembers: is.flag,
  // These follow from the address.
} satisfies is.FieldsOf<MemberAddress, 'HasValue' | 'CountryName' | 'IsInsideEgypt'>);

/** What the value of one of the church's own fields may be, by the list that holds it. */
export const ownValues = {
  // Yes-or-no fields are kept among the texts.
  CustomFieldText: is.anyOf(is.longText, is.flag),
  CustomFieldNumbers: is.orNull(is.number),
  CustomFieldDates: is.day,
  CustomFieldList: is.list(is.id),
  CustomFieldAttachments: is.orNull(is.record({ AttachmentId: is.id })),
};

const valuesOf = <Value>(Value: is.Schema<Value>) =>
  is.list(is.record({ ChurchServiceMemberFieldId: is.id, FieldKey: is.id, Value }));

/** What the service finds out by itself, and what only the forms use among themselves. */
type Known =
  | 'FullName'
  | 'CustomId'
  | 'InternatinalNumber'
  | 'MainChurch'
  | 'MemberMinistries'
  | 'IsContact'
  | 'IsPendingApproval'
  | 'IsArchived'
  | 'IsTempDeleted'
  | 'IsUser'
  | 'IsStaffUser'
  | 'MemberShipId'
  | 'RecordInfoViewModel';

/**
 * `SelectedGroups` repeats `SelectedGroupsIds`, who registers a family comes first in it, a person added at the door is
 * checked in by `ScheduleId`, which `Create` reads by itself, and `AddingPlace` changes nothing about a person.
 */
type NotOfThePerson = 'SelectedGroups' | 'IsMainMember' | 'ScheduleId' | 'AddingPlace';

type Relatives = 'FamilyMembers' | 'RelatedFamilyMembers';

const personFields = {
  Id: is.id,
  Name: is.partial({
    FirstName: name,
    SecondName: name,
    ThirdName: name,
    FourthName: name,
  } satisfies is.FieldsOf<MemberName>),
  ...photoFields,
  Gender: is.oneOf(Gender, Gender.Unknown),
  Birthdate: is.day,
  SSN: is.text(50),
  SocialStatus: is.oneOf(SocialStatus, SocialStatus.Unknown),
  MarriageDate: is.day,
  EngagementDate: is.day,
  TalentsAndHobbies: is.text(2000),
  Mobile: phone,
  Telephone: phone,
  ApplyPhoneToAllFamily: is.flag,
  Email: is.text(),
  Facebook: is.text(500),
  UnsubscribeSms: is.flag,
  UnsubscribeEmails: is.flag,
  UnsubscribeFromMemberDirectory: is.flag,
  Address: sentAddress,
  WorkInfo: is.record({ WorkPlace: is.text(), Job: choice } satisfies is.FieldsOf<WorkInfo>),
  EducationInfo: is.record({
    Qualification: choice,
    EducationType: choice,
    EducationPlace: choice,
    GradeValue: is.integer(),
    GraduationYear: is.orNull(is.integer(0, 9999)),
  } satisfies is.FieldsOf<EducationInfo>),
  SpiritualInfo: is.partial({
    FatherName: is.text(),
    Church: choice,
    IsDeacon: is.orNull(is.flag),
    Rank: is.orNull(is.integer()),
    BishopDonor: is.text(),
  } satisfies is.FieldsOf<SpiritualInfo>),
  RankText: is.text(),
  BaptismDate: is.day,
  BaptismLocation: is.text(),
  JoinDate: is.day,
  SelectedGroupsIds: is.orNull(is.ids),
  FamilyRole: is.oneOf(FamilyRole, FamilyRole.NotInFamily),
  CustomFieldText: valuesOf(ownValues.CustomFieldText),
  CustomFieldNumbers: valuesOf(ownValues.CustomFieldNumbers),
  CustomFieldDates: valuesOf(ownValues.CustomFieldDates),
  CustomFieldList: valuesOf(ownValues.CustomFieldList),
  CustomFieldAttachments: valuesOf(ownValues.CustomFieldAttachments),
} satisfies is.FieldsOf<MemberModel, Known | NotOfThePerson | Relatives>;

/** A person without their family, such as a relative who is added in another's form. */
export const sentRelative = is.partial(personFields);

const familyRows = is.orNull(
  is.list(
    is.record({
      FamilyRole: personFields.FamilyRole,
      IsCurrentMember: is.flag,
      MemberId: is.id,
      FamilyId: is.orNull(is.id),
      MemberData: is.orNull(sentRelative),
    }),
    LARGEST_FAMILY,
  ),
);

/** A person as the forms send them; each form sends the fields that it knows. */
export const sentPerson = is.partial({ ...personFields, FamilyMembers: familyRows, RelatedFamilyMembers: familyRows });

/** Whether somebody is a contact is said by the method, never by the sender. */
export type SentPerson = is.Output<typeof sentPerson> & { IsContact?: boolean };
