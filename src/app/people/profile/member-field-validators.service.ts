import { inject, Injectable } from '@angular/core';
import type { ValidatorFn } from '@angular/forms';
import { MemberFields } from '@app/core/constants/fields';
import { Globals } from '@app/core/state/globals';
import { TranslateService } from '@app/core/translate/translate.service';
import { Validators } from '@app/shared/forms/validators';
import type { AddressFormValue } from './member-form-value';
import type { ProfileFieldName } from './profile-fields';

export interface MemberFieldValidator {
  /** The field's key in the church's configuration; empty for a name that no configuration covers. */
  memberField: string;
  /** The control's path in the person form. */
  field: string;
  validator: ValidatorFn[];
}

/** The id 0 stands for no choice. */
const notZero: ValidatorFn = ({ value }) => (value === 0 ? { required: true } : null);

type SystemField = keyof typeof MemberFields;
/** Each has rules of its own below, or no control that a church could make mandatory. */
type Apart = 'Email' | 'Mobile' | 'Telephone' | 'SSN';
type WithoutControl = 'Name' | 'Address' | 'GroupName' | 'Note' | 'FamilyMember' | 'HideFromMemberDirectory';

/** The controls that a church can make mandatory, by their path in the form. */
type Control = ProfileFieldName | 'photo' | 'gender' | 'isDeacon' | `address.${keyof AddressFormValue}`;

const REQUIRED_CHOICES = {
  Gender: 'gender',
  SocialStatus: 'socialStatus',
  Grades: 'gradeValue',
  CityName: 'address.cityId',
  AreaName: 'address.areaIdOrName',
} as const satisfies Partial<Record<SystemField, Control>>;

/** The fields that are simply required where the church makes them mandatory, each with its control. */
const REQUIRED_FIELDS: Readonly<Record<Exclude<SystemField, Apart | WithoutControl | keyof typeof REQUIRED_CHOICES>, Control>> = {
  Photo: 'photo',
  BirthDate: 'birthdate',
  AddressLine: 'address.addressLine',
  Directions: 'address.directions',
  ZipCode: 'address.zipCode',
  Flat: 'address.flat',
  Floor: 'address.floor',
  Building: 'address.building',
  Facebook: 'facebook',
  Deacon: 'isDeacon',
  Church: 'church',
  JoinDate: 'joinDate',
  TalentsAndHobbies: 'talentsAndHobbies',
  MarriageDate: 'marriageDate',
  EngagementDate: 'engagementDate',
  BaptismDate: 'baptismDate',
  BaptismLocation: 'baptismLocation',
  FatherName: 'fatherName',
  Qualification: 'qualification',
  EducationType: 'educationType',
  EducationPlace: 'educationPlace',
  Job: 'job',
  WorkPlace: 'workPlace',
};

/** What each field of a person must hold once the church makes it mandatory, for the one who fills in this form. */
@Injectable()
export class MemberFieldValidatorsService {
  private readonly globals = inject(Globals);
  private readonly translate = inject(TranslateService);

  readonly validators: readonly MemberFieldValidator[] = [
    { memberField: '', field: 'thirdName', validator: this.getNameRequiredValidator() },
    { memberField: '', field: 'fourthName', validator: this.getNameRequiredValidator() },
    { memberField: MemberFields.Email, field: 'email', validator: [Validators.emailValidator, ...Validators.requiredValidators] },
    { memberField: MemberFields.Mobile, field: 'mobile', validator: this.getMobileValidator(true) },
    {
      memberField: MemberFields.Telephone,
      field: 'telephone',
      validator: [...Validators.phoneValidators, ...Validators.requiredValidators],
    },
    { memberField: MemberFields.SSN, field: 'ssn', validator: [...Validators.ssnValidators, ...Validators.requiredValidators] },
    ...Object.entries(REQUIRED_FIELDS).map(([memberField, field]) => ({
      memberField,
      field,
      validator: Validators.requiredValidators,
    })),
    ...Object.entries(REQUIRED_CHOICES).map(([memberField, field]) => ({
      memberField,
      field,
      validator: [...Validators.requiredValidators, notZero],
    })),
  ];

  /** Members in Egypt give a number of the country's own mobile networks. */
  getMobileValidator(required: boolean): ValidatorFn[] {
    const isOfEgypt = this.globals.memberAccess && this.isInsideEgypt();
    const rules = isOfEgypt ? Validators.egyptMobileValidators : Validators.mobileValidators;
    return required ? [...rules, ...Validators.requiredValidators] : rules;
  }

  getNameRequiredValidator(): ValidatorFn[] {
    return this.useArabicValidationInName() ? Validators.requiredArabicField : Validators.requiredValidators;
  }

  useArabicValidationInName(): boolean {
    return this.globals.memberAccess && this.isDefaultLangArabic();
  }

  isInsideEgypt(): boolean {
    return (this.globals.currentUserSettingsVm ?? this.globals.UserRegistrationSettingsVm)?.IsInsideEgypt ?? false;
  }

  /** The account's language, whatever language the person reads the program in. */
  isDefaultLangArabic(): boolean {
    const id = (this.globals.currentUserSettingsVm ?? this.globals.ApplicationSettings)?.Language ?? 0;
    return id > 0 && this.translate.getLanguageOptions(id)?.shortCode === 'ar';
  }
}
