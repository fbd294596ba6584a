import '@app/shared/forms/field-settings';
import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { ErrorStateMatcher } from '@angular/material/core';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { UrlUtility } from '@app/core/utilities/url.utility';
import { DisableButtonFormSubmitDirective } from '@app/shared/form-directives/disable-button-form-submit.directive';
import { MarkAsteriskHiddenDirective } from '@app/shared/form-directives/mark-asterisk-hidden.directive';
import { FormModel } from '@app/shared/forms/form-model';
import { SteadyErrors } from '@app/shared/forms/steady-errors';
import { Validators } from '@app/shared/forms/validators';
import { PnModelErrorComponent } from '@app/shared/messages/model-error.component';
import { PasswordStrengthComponent } from '@app/shared/password-strength/password-strength.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { ResetPasswordService } from './reset-password.service';

interface Passwords {
  NewPassword: string;
  ConfirmNewPassword: string;
}

/** Compared as they are sent: without blanks at the ends. */
const areSame = ({ value }: { value: Passwords }) =>
  value.NewPassword.trim() === value.ConfirmNewPassword.trim() ? null : { notSame: true };

/** Lets the owner of an e-mailed link choose a new password; the server's answer leads on. */
@Component({
  selector: 'pn-reset-password',
  imports: [
    DisableButtonFormSubmitDirective,
    MarkAsteriskHiddenDirective,
    MatInputModule,
    PasswordStrengthComponent,
    PnModelErrorComponent,
    ReactiveFormsModule,
    TranslatePipe,
  ],
  providers: [FormModel],
  templateUrl: './reset-password.component.html',
  styleUrl: '../narrow-page.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ResetPasswordComponent implements OnInit {
  private readonly url = inject(UrlUtility);
  private readonly service = inject(ResetPasswordService);
  private readonly form = inject<FormModel<Passwords>>(FormModel);
  private readonly errors = inject(SteadyErrors);
  private readonly requests = new ScreenRequests(inject(DestroyRef));

  readonly model = this.initModel();

  /** The two passwords are compared as a whole, so the second field has no error of its own. */
  protected readonly confirmation: ErrorStateMatcher = {
    isErrorState: (field) => this.errors.mayShow(field, !!field?.touched && this.form.form.hasError('notSame')),
  };

  initModel() {
    this.form.createForm({ NewPassword: '', ConfirmNewPassword: '' }, { validators: areSame });
    return {
      formModel: this.form,
      enablePasswordComplexity: false,
      passwordInputFocus: false,
      modelStateErrors: [] as string[],
    };
  }

  ngOnInit(): void {
    this.applyRules();
    const UserId = Number(this.userId) || 0;
    this.service.validateUserToken({ UserId, Token: this.token }).subscribe(({ ResultData }) => {
      this.model.enablePasswordComplexity = !!ResultData;
      this.applyRules();
    });
  }

  resetPassword(): void {
    if (!this.form.isValid) return this.form.markAllControlsAsTouched();
    const password = { ...this.form.value, UserId: this.userId, PasswordResetToken: this.token };
    this.requests.save(this.service.resetPassword(password), undefined, {
      fieldErrors: (errors) => (this.model.modelStateErrors = errors),
    });
  }

  passwordChanged(): void {
    this.form.patchValue({ NewPassword: this.form.value.NewPassword });
  }

  onPasswordInputFocusChanged(focused: boolean): void {
    this.model.passwordInputFocus = focused;
  }

  private applyRules(): void {
    this.form.updateValidators('NewPassword', Validators.getPasswordValidators(this.model.enablePasswordComplexity));
  }

  private get userId(): string {
    return this.url.getParameterByName('uid');
  }

  private get token(): string {
    return this.url.getParameterByName('t');
  }
}
