import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatInputModule } from '@angular/material/input';
import { MatRadioModule } from '@angular/material/radio';
import { TranslatePipe } from '@ngx-translate/core';
import { InvitationType } from '@app/core/enums/enums';
import { Globals } from '@app/core/state/globals';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { OperationDialog } from '@app/shared/dialogs/operation-dialog';
import { DisableButtonFormSubmitDirective } from '@app/shared/form-directives/disable-button-form-submit.directive';
import { FormModel } from '@app/shared/forms/form-model';
import { Validators } from '@app/shared/forms/validators';
import { IconComponent } from '@app/shared/icon/icon.component';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';
import { PasswordStrengthComponent } from '@app/shared/password-strength/password-strength.component';
import { MemberService } from '../records/member.service';

/** The row of a people list. */
export interface InvitedPerson {
  Id: number;
  FullName?: string;
  SSN?: string | null;
  Email?: string | null;
  Mobile?: string | null;
}

interface SsnAccount {
  MemberId: number;
  Password: string;
  SendCredentials: boolean;
  InvitationType: InvitationType | null;
}

/** Gives a person an account of the member area, with the national id as the user name. */
@Component({
  selector: 'pn-invite-by-ssn',
  imports: [
    DisableButtonFormSubmitDirective,
    IconComponent,
    MatCheckbox,
    MatInputModule,
    MatRadioModule,
    MobileActionDirective,
    ModalTemplateComponent,
    PasswordStrengthComponent,
    ReactiveFormsModule,
    TranslatePipe,
  ],
  providers: [FormModel],
  templateUrl: './invite-by-ssn.component.html',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class InviteBySSNComponent extends OperationDialog<InvitedPerson> {
  protected readonly channels = InvitationType;
  private readonly ssnForm = inject<FormModel<SsnAccount>>(FormModel);
  private readonly globals = inject(Globals);
  private readonly members = inject(MemberService);
  readonly model = this.initModel();

  protected get passwordErrorKey(): string {
    if (this.ssnForm.getControl('Password').hasError('required')) return 'global.RequiredPassword';
    return this.model.enablePasswordComplexity ? 'global.invalidPassword' : 'global.PasswordLength';
  }

  /** Blanks around a password are lost at sign-in, so they neither count nor stay. */
  passwordChanged(): void {
    this.ssnForm.patchValue({ Password: this.ssnForm.value.Password });
  }

  togglePassword(): void {
    this.model.showPassword = !this.model.showPassword;
  }

  onPasswordInputFocusChanged(isFocused: boolean): void {
    this.model.passwordInputFocus = isFocused;
  }

  inviteUser(): void {
    this.passwordChanged();
    if (!this.ssnForm.isValid) return;
    const account = this.ssnForm.value;
    if (!account.SendCredentials) account.InvitationType = null;
    this.perform(this.members.createUpdateAccountUsingSsn(account));
  }

  private getDefaultInvitationType(): InvitationType | null {
    if (this.data.Email) return InvitationType.Email;
    return this.data.Mobile ? InvitationType.Sms : null;
  }

  private initModel() {
    const enablePasswordComplexity = this.globals.getEnablePasswordComplexity();
    this.ssnForm.createForm({
      MemberId: this.data.Id,
      Password: '',
      SendCredentials: false,
      InvitationType: this.getDefaultInvitationType(),
    });
    this.ssnForm.updateValidators('Password', Validators.getPasswordValidators(enablePasswordComplexity));
    return {
      member: this.data,
      ssnForm: this.ssnForm,
      hasEmail: !!this.data.Email,
      hasMobile: !!this.data.Mobile,
      enablePasswordComplexity,
      showPassword: false,
      passwordInputFocus: false,
    };
  }
}
