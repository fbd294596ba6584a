import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { FormControl, FormsModule, ReactiveFormsModule } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { MatInputModule } from '@angular/material/input';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { AuthService } from '@app/core/auth/auth.service';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { logoutCompleted } from '@app/core/state/session.actions';
import { TranslateService } from '@app/core/translate/translate.service';
import { MemberAccountService, type MemberVm } from '@app/people';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { OperationDialog } from '@app/shared/dialogs/operation-dialog';
import { Validators } from '@app/shared/forms/validators';
import { IconComponent } from '@app/shared/icon/icon.component';
import { SrcDirective } from '@app/shared/images/src.directive';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';

enum CancelAccountReason {
  SomethingDidnotWork = 1,
  PrivacyConcern = 2,
  NotCool = 4,
  DuplicateAccount = 8,
}

const PASSWORD_STEP = 4;

/** Five steps, forward only, at whose end a member's account and data are gone. */
@Component({
  imports: [
    FormsModule,
    IconComponent,
    MatCheckbox,
    MatInputModule,
    MobileActionDirective,
    ModalTemplateComponent,
    ReactiveFormsModule,
    SrcDirective,
    TranslatePipe,
  ],
  templateUrl: './cancel-account-flow.component.html',
  styleUrl: './cancel-account-flow.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class CancelAccountFlowComponent extends OperationDialog<MemberVm> {
  private readonly accounts = inject(MemberAccountService);
  private readonly auth = inject(AuthService);
  private readonly navigation = inject(PnNavigation);
  private readonly store = inject(Store);

  protected readonly steps = [1, 2, 3, 4, 5];
  protected readonly features = ['accessToTheApp', 'profileDetails', 'attendanceData', 'registrations', 'notifications'];
  protected readonly hint = inject(TranslateService).instantHtml('cancelAccountFlow.messageHint', {
    userName: this.data.Model.FullName,
  });
  protected readonly password = new FormControl('', { nonNullable: true, validators: Validators.requiredValidators });

  readonly model = {
    step: 1,
    comment: '',
    isAccepted: false,
    reasons: [
      { label: 'somethingDidnotWork', value: CancelAccountReason.SomethingDidnotWork, isTicked: false },
      { label: 'privacyConcern', value: CancelAccountReason.PrivacyConcern, isTicked: false },
      { label: 'notCool', value: CancelAccountReason.NotCool, isTicked: false },
      { label: 'duplicateAccount', value: CancelAccountReason.DuplicateAccount, isTicked: false },
    ],
  };

  protected next(): void {
    if (this.model.step === PASSWORD_STEP && this.password.invalid) this.password.markAsTouched();
    else this.model.step++;
  }

  protected deleteMyAccount(): void {
    const { isAccepted, comment, reasons } = this.model;
    if (!isAccepted) return;
    const Reason = reasons.filter(({ isTicked }) => isTicked).map(({ value }) => value);
    const request = this.accounts.deleteMyProfile({ Comment: comment, Password: this.password.value.trim(), Reason });
    // There is no way back to a wrong password, so a refusal closes the dialog too. A notice in it would go unread.
    this.requests.save(request, () => void this.signOut(), { notSaved: () => this.closeDialog(), unanswered: '' });
  }

  /** The tokens go first: the login page sends whoever is still signed in away. */
  private async signOut(): Promise<void> {
    this.closeDialog();
    await this.auth.clearUserToken();
    this.store.dispatch(logoutCompleted());
    await this.navigation.leaveSignedOut();
  }
}
