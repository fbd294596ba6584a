import { GradeKey } from '@app/core/constants/fields';
import { Gender, SocialStatus } from '@app/core/enums/enums';
import { emptyMember } from '../records/empty-member';
import type { DateValue, MemberModel } from '../records/member-model';

/** Where the record keeps the texts and days of the form. A line here brings a field into the form and back at Save. */
const TEXTS = {
  firstName: 'Name.FirstName',
  secondName: 'Name.SecondName',
  thirdName: 'Name.ThirdName',
  fourthName: 'Name.FourthName',
  email: 'Email',
  mobile: 'Mobile',
  telephone: 'Telephone',
  facebook: 'Facebook',
  ssn: 'SSN',
  workPlace: 'WorkInfo.WorkPlace',
  talentsAndHobbies: 'TalentsAndHobbies',
  marriageDate: 'MarriageDate',
  engagementDate: 'EngagementDate',
  fatherName: 'SpiritualInfo.FatherName',
  bishopDonor: 'SpiritualInfo.BishopDonor',
  rankText: 'RankText',
  baptismDate: 'BaptismDate',
  baptismLocation: 'BaptismLocation',
  joinDate: 'JoinDate',
} as const;

type At<Path extends string, Model = MemberModel> = Path extends `${infer Outer extends keyof Model & string}.${infer Inner}`
  ? At<Inner, Model[Outer]>
  : Path extends keyof Model
    ? Model[Path]
    : never;
type TextFields = {
  -readonly [Field in keyof typeof TEXTS]: Date extends At<(typeof TEXTS)[Field]>
    ? DateValue
    : At<(typeof TEXTS)[Field]> & string;
};

export interface AddressFormValue {
  applyOnAllFamilyMembers: boolean;
  countryId: number | null;
  /** The state or province. */
  cityId: number | null;
  /** The city: its key, or its name where names can be typed. */
  areaIdOrName: number | string | null;
  addressLine: string;
  building: string;
  floor: string;
  flat: string;
  directions: string;
  zipCode: string;
  lat: number | null;
  lng: number | null;
  geoFormattedAddress: string | null;
}

/** What the controls of these fields hold goes into the record as soon as it is chosen. */
interface ChosenFields {
  photo: string;
  birthdate: DateValue;
  socialStatus: SocialStatus | null;
  job: string;
  church: string;
  qualification: string;
  educationType: string;
  educationPlace: string;
  gradeValue: number | null;
}

/** The person form's fields. */
export interface MemberFormValue extends TextFields, ChosenFields {
  unsubscribeEmails: boolean;
  unsubscribeSms: boolean;
  unsubscribeFromMemberDirectory: boolean;
  applyPhoneToAllFamily: boolean;
  gender: Gender | null;
  isDeacon: boolean | null;
  selectedGroups: number[] | null;
  address: AddressFormValue;
}

export function emptyMemberForm(): MemberFormValue {
  // A list would tell the form's builder what rules the field has.
  return { ...formValueOf(emptyMember()), selectedGroups: null };
}

/** What the form shows of a person. */
export function formValueOf(member: MemberModel): MemberFormValue {
  const { WorkInfo, EducationInfo, SpiritualInfo } = member;
  const { Model: address } = member.Address;
  return {
    ...(Object.fromEntries(places(member).map(([field, part, name]) => [field, part[name] ?? ''])) as TextFields),
    unsubscribeEmails: member.UnsubscribeEmails ?? false,
    unsubscribeSms: member.UnsubscribeSms ?? false,
    unsubscribeFromMemberDirectory: member.UnsubscribeFromMemberDirectory,
    applyPhoneToAllFamily: true,
    photo: member.PhotoPath ?? '',
    birthdate: member.Birthdate ?? '',
    gender: known(member.Gender, Gender.Unknown),
    socialStatus: known(member.SocialStatus, SocialStatus.Unknown),
    job: WorkInfo.Job?.Name ?? '',
    isDeacon: SpiritualInfo.IsDeacon,
    church: SpiritualInfo.Church?.Name ?? '',
    qualification: EducationInfo.Qualification?.Name ?? '',
    educationType: EducationInfo.EducationType?.Name ?? '',
    educationPlace: EducationInfo.EducationPlace?.Name ?? '',
    gradeValue: known(EducationInfo.GradeValue, GradeKey.none),
    selectedGroups: member.SelectedGroupsIds,
    address: {
      applyOnAllFamilyMembers: true,
      countryId: address.CountryId || null,
      cityId: address.CityId || null,
      areaIdOrName: address.AreaId || address.AreaName || null,
      addressLine: address.AddressLine ?? '',
      building: address.Building ?? '',
      floor: address.Floor ?? '',
      flat: address.Flat ?? '',
      directions: address.Directions ?? '',
      zipCode: address.ZipCode ?? '',
      lat: address.Latitude,
      lng: address.Longitude,
      geoFormattedAddress: address.GeoFormattedAddress,
    },
  };
}

/** Writes into the record what its controls haven't written there themselves. */
export function keepFormValue(form: MemberFormValue, member: MemberModel): void {
  for (const [field, part, name] of places(member)) part[name] = form[field];
  Object.assign(member, {
    UnsubscribeEmails: form.unsubscribeEmails,
    UnsubscribeSms: form.unsubscribeSms,
    UnsubscribeFromMemberDirectory: form.unsubscribeFromMemberDirectory,
    ApplyPhoneToAllFamily: form.applyPhoneToAllFamily,
    Gender: form.gender || Gender.Unknown,
    // The field holds nothing once its last group is taken out, and only an empty list tells the server so. Who came
    // without a list stays in the groups that the server knows.
    SelectedGroupsIds: form.selectedGroups ?? (member.SelectedGroupsIds && []),
  } satisfies Partial<MemberModel>);
  member.SpiritualInfo.IsDeacon = form.isDeacon;
  const { address } = form;
  member.Address.ApplyOnAllFamilyMembers = address.applyOnAllFamilyMembers;
  Object.assign(member.Address.Model, {
    CountryId: address.countryId,
    AddressLine: address.addressLine,
    Building: address.building,
    Floor: address.floor,
    Flat: address.flat,
    Directions: address.directions,
    ZipCode: address.zipCode,
    Latitude: address.lat,
    Longitude: address.lng,
    GeoFormattedAddress: address.geoFormattedAddress,
  } satisfies Partial<MemberModel['Address']['Model']>);
}

type Part = Record<string, unknown>;

/** Each text's field, the part of the record that holds it, and its name there. */
function places(member: MemberModel): [field: keyof TextFields, part: Part, name: string][] {
  return Object.entries(TEXTS).map(([field, path]) => {
    const names = path.split('.');
    const name = names.pop()!;
    const part = names.reduce((outer, inner) => outer[inner] as Part, member as unknown as Part);
    return [field as keyof TextFields, part, name];
  });
}

/** The server's value for "not known", and the filters' 0, are no choice in the form. */
function known<Value extends number>(value: Value | null | undefined, unknown: Value): Value | null {
  return value && value !== unknown ? value : null;
}
