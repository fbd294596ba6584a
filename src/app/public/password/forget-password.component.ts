import '@app/shared/forms/field-settings';
import { ChangeDetectionStrategy, Component, DestroyRef, inject } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { Globals } from '@app/core/state/globals';
import { EnglishNumberDirective } from '@app/shared/directives/english-number.directive';
import { DisableButtonFormSubmitDirective } from '@app/shared/form-directives/disable-button-form-submit.directive';
import { MarkAsteriskHiddenDirective } from '@app/shared/form-directives/mark-asterisk-hidden.directive';
import { FormModel } from '@app/shared/forms/form-model';
import { Validators } from '@app/shared/forms/validators';
import { PnModelErrorComponent } from '@app/shared/messages/model-error.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { userNameKey } from '../user-name-key';
import { ForgetPasswordService } from './forget-password.service';

/** Asks for a link to choose a new password with; the server's answer leads on. */
@Component({
  selector: 'pn-forget-password',
  imports: [
    DisableButtonFormSubmitDirective,
    EnglishNumberDirective,
    MarkAsteriskHiddenDirective,
    MatInputModule,
    PnModelErrorComponent,
    ReactiveFormsModule,
    TranslatePipe,
  ],
  providers: [FormModel],
  template: `
    <form class="d-flex flex-column gap-3" [formGroup]="formModel.form" (ngSubmit)="requestNewPassword()">
      <mat-form-field>
        <mat-label>{{ userNameKey | translate }}</mat-label>
        <input
          matInput
          pnEnglishNumber
          pnMarkAsteriskHidden
          formControlName="username"
          inputmode="email"
          autocomplete="username"
          autocapitalize="none"
          spellcheck="false"
        />
        @if (formModel.getControl('username').invalid) {
          <mat-error>{{ 'global.RequiredUserName' | translate }}</mat-error>
        }
      </mat-form-field>
      <p class="m-0">{{ 'forgetPassword.EmailExplanation' | translate }}</p>
      <pn-model-error [errors]="modelStateErrors" />
      <button type="submit" class="btn btn-primary" [pnDisableButtonFormSubmit]="formModel.form" withLoading>
        {{ 'forgetPassword.RequestNewPassword' | translate }}
      </button>
    </form>
  `,
  styleUrl: '../narrow-page.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ForgetPasswordComponent {
  protected readonly formModel = inject<FormModel<{ username: string }>>(FormModel);
  protected readonly userNameKey = userNameKey(inject(Globals).ApplicationSettings);
  protected modelStateErrors: string[] = [];
  private readonly service = inject(ForgetPasswordService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));

  constructor() {
    this.formModel.createForm({ username: '' });
    this.formModel.updateValidators('username', Validators.requiredValidators);
  }

  requestNewPassword(): void {
    if (!this.formModel.isValid) return;
    this.requests.save(this.service.requestNewPassword(this.formModel.value.username), undefined, {
      fieldErrors: (errors) => (this.modelStateErrors = errors),
    });
  }
}
