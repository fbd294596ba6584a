import { inject, Injectable } from '@angular/core';
import type { AbstractControl, AsyncValidatorFn, ValidatorFn } from '@angular/forms';
import { catchError, map, type Observable, of } from 'rxjs';
import { AccountService } from '@app/core/api/account.service';
import { MemberFields } from '@app/core/constants/fields';
import { quietly } from '@app/core/data/failures';
import { RoleType, SocialStatus } from '@app/core/enums/enums';
import { MemberSecurityService } from '@app/core/permissions/member-security.service';
import { Globals } from '@app/core/state/globals';
import { TenantService } from '@app/core/tenant/tenant.service';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { FormModel } from '@app/shared/forms/form-model';
import { Validators } from '@app/shared/forms/validators';
import { MemberAccountService } from '../records/member-account.service';
import type { MemberModel } from '../records/member-model';
import { MemberFieldValidatorsService } from './member-field-validators.service';
import { emptyMemberForm, formValueOf, keepFormValue, type MemberFormValue } from './member-form-value';

/** These dates have a field only while the person has that status; required without it, they would hold up every save. */
const STATUS_OF_DATE: Readonly<Record<string, SocialStatus>> = {
  marriageDate: SocialStatus.Married,
  engagementDate: SocialStatus.Engaged,
};

/** The reactive form behind one profile form: its rules, and the way of a person's record into it and back. */
@Injectable()
export class MemberFormService {
  readonly memberForm = inject<FormModel<MemberFormValue>>(FormModel);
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

  /** Whoever registers gets the link to their account there, also where the church asks nobody else for an address. */
  get isEmailNeeded(): boolean {
    return this.isRegisterFamily && this.isMainMember && !this.isEnableUsingSsnAccess();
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
    this.memberForm.patchValue(formValueOf(member));
    if (!member.Id || !this.globals.memberAccess) return;
    for (const field of ['firstName', 'secondName', 'thirdName', 'fourthName', 'mobile']) this.acceptKnown(field);
  }

  updateModelFromMemberForm(member: MemberModel): void {
    keepFormValue(this.memberForm.value, member);
  }

  /** A Latin name or a foreign number that the office has entered mustn't keep its member from changing something else. */
  private acceptKnown(field: string): void {
    const control = this.memberForm.form.get(field)!;
    const { value: known, validator } = control;
    if (!known || !validator) return;
    const { requiredValidators } = Validators;
    const required = control.hasValidator(requiredValidators[0]) ? requiredValidators : [];
    control.setValidators([...required, (typed) => (typed.value === known ? null : validator(typed))]);
    control.updateValueAndValidity({ emitEvent: false });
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
    if (!this.isEmailNeeded) return this.setValidators('email', [Validators.emailValidator]);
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
    if (memberField === MemberFields.Email && this.isEmailNeeded) return true;
    return this.rights.isMemberFieldEnabled(memberField) && this.rights.canAddOrEditField(memberField, this.isAddMode);
  }

  private setValidators(field: string, rules: ValidatorFn[]): void {
    const control = this.memberForm.form.get(field)!;
    control.setValidators(rules);
    control.updateValueAndValidity({ emitEvent: false, onlySelf: true });
  }
}

/** A check that can't be made must not hold the form; the server checks again when it saves. */
function leftToServer<Errors>(check: Observable<Errors>): Observable<Errors | null> {
  return check.pipe(
    quietly(),
    catchError(() => of(null)),
  );
}
