import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit } from '@angular/core';
import { type AbstractControl, NonNullableFormBuilder, ReactiveFormsModule, Validators as Standard } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { Globals } from '@app/core/state/globals';
import { UrlUtility } from '@app/core/utilities/url.utility';
import type { ModalPage } from '@app/shared/dialogs/modal-dialog-data';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { PhoneNumberDirective } from '@app/shared/form-directives/phone-number.directive';
import { ScrollToInvalidControlDirective } from '@app/shared/form-directives/scroll-to-invalid-control.directive';
import { Validators } from '@app/shared/forms/validators';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { PasswordFieldComponent } from '../password/password-field.component';
import { InviteUsersComponent } from './invite-users.component';
import { ManageUserManager } from './manage-user.manager';
import { RoleChoiceComponent } from './role-choice.component';
import type { UserDto } from './user-records';

/** Whom the address belongs to: nobody, a person without an account, a user here, or one of another church service. */
type Found = 'unasked' | 'nobody' | 'person' | 'here' | 'invitable' | 'elsewhere';

/** Only dots in the locked field; the service never takes it for a password. */
const PLACEHOLDER = 'xxxxxxxx';

const checkUserName = Standard.compose(Validators.userNameRequiredValidator)!;
const setOpen = (control: AbstractControl, isOpen: boolean): void => (isOpen ? control.enable() : control.disable());

/** Adds a user in two steps, first the address and then what it leaves to be asked, or edits one. */
@Component({
  selector: 'pn-manage-user',
  imports: [
    InviteUsersComponent,
    MatCheckbox,
    MatInputModule,
    MobileActionDirective,
    ModalTemplateComponent,
    PasswordFieldComponent,
    PhoneNumberDirective,
    ReactiveFormsModule,
    RoleChoiceComponent,
    ScrollToInvalidControlDirective,
    TranslatePipe,
  ],
  templateUrl: './manage-user.component.html',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ManageUserComponent implements ModalPage, OnInit {
  readonly model = {
    currentUrl: '',
    isUserEditMode: false,
    isInvitation: false,
    isRoleVisible: true,
    isEmailRequired: true,
    userId: 0,
    /** The person for whom the dialog was opened. */
    memberId: 0,
    /** Stays right while it is unchanged, whatever new ones have to look like. */
    storedUserName: undefined as string | undefined,
    storedEmail: '',
    /** Of users who have never signed in: the address, as typed so far, that their invitation goes to. */
    invitedAt: undefined as string | undefined,
    /** Of users who edit themselves: the names they sign in with. */
    own: undefined as Pick<UserDto, 'Email' | 'UserName'> | undefined,
    found: 'unasked' as Found,
  };
  readonly form = inject(NonNullableFormBuilder).group({
    Email: '',
    UserName: [
      '',
      (field: AbstractControl) => {
        const { storedUserName, invitedAt } = this.model;
        return field.value && [storedUserName, invitedAt].includes(field.value) ? null : checkUserName(field);
      },
    ],
    FirstName: ['', Validators.requiredValidators],
    SecondName: ['', Validators.requiredValidators],
    Mobile: ['', Validators.mobileValidators],
    Password: '',
    OldPassword: '',
    GeneratePasswordFlag: false,
    SendAccountInformationFlag: false,
  });

  private readonly url = inject(UrlUtility);
  protected readonly manager = new ManageUserManager(this, inject(DestroyRef));
  protected readonly choice = this.manager.choice;
  protected readonly settings = inject(Globals).currentUserSettingsVm;
  private readonly isComplex = inject(Globals).getEnablePasswordComplexity();

  protected get showAddingUserControls(): boolean {
    return this.model.found === 'nobody' || this.model.found === 'person';
  }

  /** Somebody else at the open screen mustn't take the account over. */
  protected get asksOldPassword(): boolean {
    const { own } = this.model;
    const { Email, UserName, Password, GeneratePasswordFlag } = this.form.getRawValue();
    return !!own && (Email !== own.Email || UserName !== own.UserName || !!Password || GeneratePasswordFlag);
  }

  protected get showSaveBtn(): boolean {
    return this.model.isUserEditMode || this.showAddingUserControls || this.model.found === 'invitable';
  }

  protected get userNameErrorKey(): string {
    const { UserName } = this.form.controls;
    if (UserName.hasError('required')) return 'global.RequiredUserName';
    return UserName.hasError('pattern') ? 'global.InvalidUserName' : 'global.UserNameLength';
  }

  closeDialog(): void {}

  setUrl(url: string): void {
    const [path] = url.split('?');
    this.model.currentUrl = url;
    this.model.isUserEditMode = path.indexOf('Edit') > 0;
    this.model.isInvitation = path.includes('InviteUsers');
    this.model.isRoleVisible = !(this.model.isUserEditMode && this.settings?.IsHierarchical);
  }

  ngOnInit(): void {
    const { model } = this;
    const query = (name: string) => this.url.getParameterByName(name, model.currentUrl);
    this.applyRules();
    if (model.isInvitation) return;
    if (model.isUserEditMode) return this.manager.editUser(this.url.getIdInQueryString(model.currentUrl.split('?')[0]));
    this.choice.includeMemberAccessAnyway = query('includeMember') === 'true';
    this.choice.offerMinistries(Number(query('pnId')));
    model.memberId = Number(query('mid')) || 0;
    if (model.memberId) this.manager.newUserSearch('', model.memberId);
  }

  /** Opens the fields that the present step asks for; a locked field isn't checked. */
  applyRules(): void {
    const { model, showAddingUserControls: isShown } = this;
    const { Email, UserName, FirstName, SecondName, Mobile, Password, GeneratePasswordFlag, SendAccountInformationFlag } =
      this.form.controls;
    Email.setValidators(model.isEmailRequired ? Validators.emailRequiredValidator : Validators.emailValidator);
    Email.updateValueAndValidity();
    setOpen(UserName, isShown && (model.isUserEditMode || model.memberId > 0));
    for (const control of [FirstName, SecondName, Mobile]) setOpen(control, model.found === 'nobody');
    Password.setValidators(Validators.getPasswordValidators(this.isComplex, !model.isUserEditMode));
    setOpen(Password, isShown && !GeneratePasswordFlag.value);
    const canBeWrittenTo = model.isEmailRequired || Email.value !== '';
    setOpen(GeneratePasswordFlag, canBeWrittenTo);
    setOpen(SendAccountInformationFlag, canBeWrittenTo && !GeneratePasswordFlag.value);
  }

  protected onChangeEmail(): void {
    const { model, form } = this;
    const Email = form.controls.Email.value.trim();
    if (Email !== form.controls.Email.value) form.patchValue({ Email });
    // A person for whom the dialog was opened has no account yet, as far as is known.
    const isForPerson = model.memberId && (model.found === 'unasked' || this.showAddingUserControls);
    if (!model.isUserEditMode && !isForPerson) {
      // What was found for another address mustn't end up in this account.
      if (model.found === 'person') form.patchValue({ FirstName: '', SecondName: '', Mobile: '' });
      this.manager.forgetSearch();
      Object.assign(model, { found: 'unasked', memberId: 0 });
      form.patchValue({ UserName: Email });
    }
    if (model.invitedAt !== undefined) this.inviteAt(Email);
    if (!model.isEmailRequired && !Email) this.generatePassword(false);
    this.applyRules();
  }

  /** Whoever was invited at a wrong address has to hear of the right one, and of their user name. What was chosen by hand stays. */
  inviteAt(Email: string): void {
    const { model, form } = this;
    const { UserName, GeneratePasswordFlag, SendAccountInformationFlag } = form.controls;
    model.invitedAt = Email;
    if (model.storedUserName === model.storedEmail && !UserName.dirty) UserName.setValue(Email);
    if (!SendAccountInformationFlag.dirty)
      SendAccountInformationFlag.setValue(Email !== model.storedEmail || GeneratePasswordFlag.value);
  }

  protected generatePassword(isOn: boolean): void {
    this.form.patchValue({ GeneratePasswordFlag: isOn, SendAccountInformationFlag: isOn, Password: isOn ? PLACEHOLDER : '' });
    this.applyRules();
  }

  /** Next, Save and Invite. Tells whether the second step begins, whose empty fields aren't wrong yet. */
  protected submit(): boolean {
    const { model } = this;
    const { OldPassword } = this.form.controls;
    OldPassword.setValidators(this.asksOldPassword ? Validators.requiredValidators : null);
    OldPassword.updateValueAndValidity();
    if (!this.choice.validate() || this.form.invalid || this.manager.isBusy) return false;
    if (this.showSaveBtn) this.manager.save();
    else this.manager.newUserSearch(model.memberId ? '' : this.form.controls.Email.value, model.memberId);
    return !this.showSaveBtn;
  }
}
