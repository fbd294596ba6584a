import type { Gender, SocialStatus } from '@app/core/enums/enums';
import type { DateValue } from '../records/member-model';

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

/** The person form's fields. */
export interface MemberFormValue {
  firstName: string;
  secondName: string;
  thirdName: string;
  fourthName: string;
  birthdate: DateValue;
  email: string;
  photo: string;
  unsubscribeEmails: boolean;
  unsubscribeSms: boolean;
  mobile: string;
  telephone: string;
  gender: Gender | null;
  socialStatus: SocialStatus | null;
  applyPhoneToAllFamily: boolean;
  facebook: string;
  workPlace: string;
  job: string;
  fatherName: string;
  bishopDonor: string;
  talentsAndHobbies: string;
  marriageDate: DateValue;
  engagementDate: DateValue;
  baptismDate: DateValue;
  joinDate: DateValue;
  baptismLocation: string;
  rankText: string;
  ssn: string;
  isDeacon: boolean | null;
  church: string;
  qualification: string;
  educationType: string;
  educationPlace: string;
  gradeValue: number | null;
  selectedGroups: number[] | null;
  unsubscribeFromMemberDirectory: boolean;
  address: AddressFormValue;
}

export function emptyMemberForm(): MemberFormValue {
  return {
    firstName: '',
    secondName: '',
    thirdName: '',
    fourthName: '',
    birthdate: null,
    email: '',
    photo: '',
    unsubscribeEmails: false,
    unsubscribeSms: false,
    mobile: '',
    telephone: '',
    gender: null,
    socialStatus: null,
    applyPhoneToAllFamily: true,
    facebook: '',
    workPlace: '',
    job: '',
    fatherName: '',
    bishopDonor: '',
    talentsAndHobbies: '',
    marriageDate: null,
    engagementDate: null,
    baptismDate: null,
    joinDate: null,
    baptismLocation: '',
    rankText: '',
    ssn: '',
    isDeacon: null,
    church: '',
    qualification: '',
    educationType: '',
    educationPlace: '',
    gradeValue: null,
    selectedGroups: null,
    unsubscribeFromMemberDirectory: false,
    address: {
      applyOnAllFamilyMembers: true,
      countryId: null,
      cityId: null,
      areaIdOrName: null,
      addressLine: '',
      building: '',
      floor: '',
      flat: '',
      directions: '',
      zipCode: '',
      lat: null,
      lng: null,
      geoFormattedAddress: '',
    },
  };
}
