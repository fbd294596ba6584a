import { inject, Injectable } from '@angular/core';
import type { AbstractControl, AsyncValidatorFn, ValidatorFn } from '@angular/forms';
import { catchError, map, type Observable, of } from 'rxjs';
import { AccountService } from '@app/core/api/account.service';
import { MemberFields } from '@app/core/constants/fields';
import { quietly } from '@app/core/data/failures';
import { Gender, RoleType, SocialStatus } from '@app/core/enums/enums';
import { MemberSecurityService } from '@app/core/permissions/member-security.service';
import { Globals } from '@app/core/state/globals';
import { TenantService } from '@app/core/tenant/tenant.service';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { FormModel } from '@app/shared/forms/form-model';
import { Validators } from '@app/shared/forms/validators';
import { MemberAccountService } from '../records/member-account.service';
import type { MemberModel } from '../records/member-model';
import { MemberFieldValidatorsService } from './member-field-validators.service';
import { emptyMemberForm, type MemberFormValue } from './member-form-value';

/** These dates have a field only while the person has that status; required without it, they would hold up every save. */
const STATUS_OF_DATE: Readonly<Record<string, SocialStatus>> = {
  marriageDate: SocialStatus.Married,
  engagementDate: SocialStatus.Engaged,
};

/** The reactive form behind one profile form: its rules, and the way of a person's record into it and back. */
@Injectable()
export class MemberFormService {
  readonly memberForm = inject<FormModel<MemberFormValue>>(FormModel);
  readonly unknowngradeValue = 1;
  isAddMode = false;
  /** The id of the person shown; 0 for a new one. */
  mainMemberId = 0;
  /** The `CustomId` of the unsaved person that the form edits. */
  customMemberId = 0;
  isRegisterFamily = false;
  isMainMember = false;

  private readonly fieldValidators = inject(MemberFieldValidatorsService);
  private readonly rights = inject(MemberSecurityService);
  private readonly globals = inject(Globals);
  private readonly tenant = inject(TenantService);
  private readonly hub = inject(ModalCommunication);
  private readonly memberAccounts = inject(MemberAccountService);
  private readonly accounts = inject(AccountService);

  /** A form that only shows a person is disabled and has no rules. */
  initForm(isView: boolean, isAddMode: boolean): void {
    this.isAddMode = isAddMode;
    this.memberForm.createForm(emptyMemberForm(), null, true);
    if (isView) this.memberForm.form.disable();
    else this.setRules();
  }

  isGroupEnabled(): boolean {
    return !this.globals.memberAccess && !!this.globals.currentUserSettingsVm?.IsGroupEnabled;
  }

  isThirdAndFourthNameRequired(): boolean {
    return this.globals.memberAccess && this.fieldValidators.isInsideEgypt() && this.globals.isCustomRegistrationEnabled;
  }

  isEnableUsingSsnAccess(): boolean {
    return (this.globals.currentUserSettingsVm ?? this.globals.ApplicationSettings)?.EnableUsingSsnAccess ?? false;
  }

  /** Nothing for a field that isn't there for the one who fills in the form. */
  getFieldValidator(field: string): ValidatorFn[] | undefined {
    const entry = this.fieldValidators.validators.find((one) => one.field === field);
    if (!entry) throw new Error('Validator not exists');
    const isOpen = !entry.memberField || this.canFillIn(entry.memberField);
    return isOpen ? entry.validator : undefined;
  }

  setFieldValidations(field: string): void {
    const rules = this.getFieldValidator(field);
    if (rules) this.setValidators(field, rules);
  }

  getFieldFromMemberFields(key: string): string | null {
    return this.fieldValidators.validators.find(({ memberField }) => memberField === key)?.field ?? null;
  }

  /** Relatives who wait unsaved in the same dialogs count too. */
  readonly validateSnnInUse: AsyncValidatorFn = ({ value }: AbstractControl<string>) => {
    if (value?.length !== Validators.ssnLength) return of(null);
    const isHeldByRelative = this.hub.notSavedMembers?.some(
      ({ SSN, CustomId }: MemberModel) => SSN === value && CustomId !== this.customMemberId,
    );
    if (isHeldByRelative) return of({ ssnInUse: true });
    return leftToServer(
      this.memberAccounts
        .isSsnUsedInSameService(value, this.mainMemberId)
        .pipe(map((isUsed) => (isUsed ? { ssnInUse: true } : null))),
    );
  };

  readonly validateEmailNotTaken: AsyncValidatorFn = ({ value }: AbstractControl<string>) => {
    if (!value?.trim()) return of(null);
    return leftToServer(
      this.accounts.registerationEmailAvailable(value).pipe(map(({ ResultData }) => (ResultData ? null : { emailTaken: true }))),
    );
  };

  setMemberFormData(member: MemberModel): void {
    const { Name, WorkInfo, EducationInfo, SpiritualInfo, Address } = member;
    const { Model: address } = Address;
    this.memberForm.patchValue({
      firstName: Name.FirstName ?? '',
      secondName: Name.SecondName ?? '',
      thirdName: Name.ThirdName ?? '',
      fourthName: Name.FourthName ?? '',
      birthdate: member.Birthdate ?? '',
      email: member.Email ?? '',
      photo: member.PhotoPath ?? '',
      unsubscribeEmails: member.UnsubscribeEmails ?? false,
      unsubscribeSms: member.UnsubscribeSms ?? false,
      mobile: member.Mobile ?? '',
      telephone: member.Telephone ?? '',
      gender: known(member.Gender, Gender.Unknown),
      socialStatus: known(member.SocialStatus, SocialStatus.Unknown),
      applyPhoneToAllFamily: true,
      facebook: member.Facebook ?? '',
      workPlace: WorkInfo.WorkPlace ?? '',
      job: WorkInfo.Job?.Name ?? '',
      fatherName: SpiritualInfo.FatherName ?? '',
      bishopDonor: SpiritualInfo.BishopDonor ?? '',
      talentsAndHobbies: member.TalentsAndHobbies ?? '',
      marriageDate: member.MarriageDate ?? '',
      engagementDate: member.EngagementDate ?? '',
      baptismDate: member.BaptismDate ?? '',
      joinDate: member.JoinDate ?? '',
      baptismLocation: member.BaptismLocation ?? '',
      rankText: member.RankText ?? '',
      ssn: member.SSN ?? '',
      isDeacon: SpiritualInfo.IsDeacon,
      church: SpiritualInfo.Church?.Name ?? '',
      qualification: EducationInfo.Qualification?.Name ?? '',
      educationType: EducationInfo.EducationType?.Name ?? '',
      educationPlace: EducationInfo.EducationPlace?.Name ?? '',
      gradeValue: known(EducationInfo.GradeValue, this.unknowngradeValue),
      selectedGroups: member.SelectedGroupsIds,
      unsubscribeFromMemberDirectory: member.UnsubscribeFromMemberDirectory,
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
    });
  }

  /** What isn't written here is kept in the record by the controls that are bound to it. */
  updateModelFromMemberForm(member: MemberModel): void {
    const form = this.memberForm.value;
    const { address } = form;
    Object.assign(member.Name, {
      FirstName: form.firstName,
      SecondName: form.secondName,
      ThirdName: form.thirdName,
      FourthName: form.fourthName,
    } satisfies MemberModel['Name']);
    Object.assign(member, {
      Email: form.email,
      UnsubscribeEmails: form.unsubscribeEmails,
      UnsubscribeSms: form.unsubscribeSms,
      Mobile: form.mobile,
      Telephone: form.telephone,
      Gender: form.gender || Gender.Unknown,
      ApplyPhoneToAllFamily: form.applyPhoneToAllFamily,
      Facebook: form.facebook,
      TalentsAndHobbies: form.talentsAndHobbies,
      MarriageDate: form.marriageDate,
      EngagementDate: form.engagementDate,
      BaptismDate: form.baptismDate,
      BaptismLocation: form.baptismLocation,
      JoinDate: form.joinDate,
      RankText: form.rankText,
      SSN: form.ssn,
      // The field holds nothing once its last group is taken out, and only an empty list tells the server so. Who came
      // without a list stays in the groups that the server knows.
      SelectedGroupsIds: form.selectedGroups ?? (member.SelectedGroupsIds && []),
      UnsubscribeFromMemberDirectory: form.unsubscribeFromMemberDirectory,
    } satisfies Partial<MemberModel>);
    member.WorkInfo.WorkPlace = form.workPlace;
    Object.assign(member.SpiritualInfo, { FatherName: form.fatherName, BishopDonor: form.bishopDonor, IsDeacon: form.isDeacon });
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

  /** A later rule takes the place of an earlier one on the same field. */
  private setRules(): void {
    const isArabicName = this.fieldValidators.useArabicValidationInName();
    const nameRules = isArabicName ? Validators.requiredArabicField : Validators.requiredValidators;
    this.setValidators('firstName', nameRules);
    this.setValidators('secondName', nameRules);
    this.setValidators('mobile', this.fieldValidators.getMobileValidator(false));
    this.setValidators('telephone', Validators.phoneValidators);
    for (const field of ['thirdName', 'fourthName']) {
      if (isArabicName) this.setValidators(field, [Validators.arabicPattern]);
      if (this.isThirdAndFourthNameRequired()) this.setFieldValidations(field);
    }
    this.setSsnRules();
    this.setEmailRules();
    if (this.mustChooseGroup()) this.setValidators('selectedGroups', Validators.requiredValidators);
    this.setMandatoryFields();
    this.closeFieldsOfOthers();
    this.memberForm.form.updateValueAndValidity({ emitEvent: false });
  }

  private setSsnRules(): void {
    const validators = Validators.ssnValidators;
    if (!this.globals.memberAccess) this.setValidators('ssn', validators);
    else this.memberForm.setControlOptions('ssn', { validators, asyncValidators: this.validateSnnInUse, updateOn: 'blur' });
  }

  private setEmailRules(): void {
    if (!this.isRegisterFamily || !this.isMainMember || this.isEnableUsingSsnAccess())
      return this.setValidators('email', [Validators.emailValidator]);
    // Whoever registers gets the link to their account there.
    const validators = Validators.emailRequiredValidator;
    this.memberForm.setControlOptions('email', { validators, asyncValidators: this.validateEmailNotTaken, updateOn: 'blur' });
  }

  /** A contact belongs to no group, and its form has no field for one. */
  private mustChooseGroup(): boolean {
    const isLeader = this.globals.currentUserSettingsVm?.SecurityRoleType === RoleType.GroupLeader;
    return isLeader && this.isGroupEnabled() && !this.rights.isContactsMode;
  }

  private setMandatoryFields(): void {
    const fields = this.rights
      .getMandatorySystemFields()
      .filter(({ ColumnKeyString }) => ColumnKeyString !== MemberFields.AddressLine || !this.tenant.relaxesAddressLine)
      .map(({ ColumnKeyString }) => this.getFieldFromMemberFields(ColumnKeyString))
      .filter((field) => field !== null);
    fields.filter((field) => !(field in STATUS_OF_DATE)).forEach((field) => this.setFieldValidations(field));
    this.requireDatesOfStatus(fields.filter((field) => field in STATUS_OF_DATE));
  }

  private requireDatesOfStatus(dates: string[]): void {
    if (!this.canFillIn(MemberFields.SocialStatus)) return;
    const status = this.memberForm.controls('socialStatus');
    for (const date of dates) {
      const rules = this.getFieldValidator(date);
      const apply = () => this.memberForm.updateValidators(date, status.value === STATUS_OF_DATE[date] ? (rules ?? null) : null);
      status.valueChanges.subscribe(apply);
    }
  }

  /** What can't be changed here keeps its value and is left out of the form's validity. */
  private closeFieldsOfOthers(): void {
    for (const { memberField, field } of this.fieldValidators.validators) {
      if (memberField && !this.canFillIn(memberField))
        this.memberForm.form.get(field)!.disable({ emitEvent: false, onlySelf: true });
    }
  }

  private canFillIn(memberField: string): boolean {
    return this.rights.isMemberFieldEnabled(memberField) && this.rights.canAddOrEditField(memberField, this.isAddMode);
  }

  private setValidators(field: string, rules: ValidatorFn[]): void {
    const control = this.memberForm.form.get(field)!;
    control.setValidators(rules);
    control.updateValueAndValidity({ emitEvent: false, onlySelf: true });
  }
}

/** The server's value for "not known", and the filters' 0, are no choice in the form. */
function known<Value extends number>(value: Value | null | undefined, unknown: Value): Value | null {
  return value && value !== unknown ? value : null;
}

/** A check that can't be made must not hold the form; the server checks again when it saves. */
function leftToServer<Errors>(check: Observable<Errors>): Observable<Errors | null> {
  return check.pipe(
    quietly(),
    catchError(() => of(null)),
  );
}
