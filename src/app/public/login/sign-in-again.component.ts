import '@app/shared/dialogs/dialog-settings';
import '@app/shared/forms/field-settings';
import { ChangeDetectionStrategy, Component, inject } from '@angular/core';
import { NonNullableFormBuilder, ReactiveFormsModule } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { tap } from 'rxjs';
import { AuthService } from '@app/core/auth/auth.service';
import { Globals } from '@app/core/state/globals';
import { LocalStoreManager } from '@app/core/storage/local-store-manager';
import { TokenStorageKeys } from '@app/core/storage/token-storage-keys';
import { NotificationsUtility } from '@app/core/utilities/notifications.utility';
import { ConfirmTemplateComponent } from '@app/shared/dialogs/confirm-template.component';
import { OperationDialog } from '@app/shared/dialogs/operation-dialog';
import { Validators } from '@app/shared/forms/validators';
import { PnModelErrorComponent } from '@app/shared/messages/model-error.component';
import { userNameKey } from '../user-name-key';
import { LoginService } from './login.service';

/** Over a page on which something was typed when its session ended. Signing in beside it, in another tab, does as well. */
@Component({
  imports: [ConfirmTemplateComponent, MatInputModule, PnModelErrorComponent, ReactiveFormsModule, TranslatePipe],
  templateUrl: './sign-in-again.component.html',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class SignInAgainComponent extends OperationDialog<null> {
  private readonly logins = inject(LoginService);
  private readonly globals = inject(Globals);
  private readonly store = inject(LocalStoreManager);

  protected readonly userNameKey = userNameKey(this.globals.ApplicationSettings);
  protected readonly form = inject(NonNullableFormBuilder).group({
    UserName: ['', Validators.requiredValidators],
    Password: ['', Validators.requiredValidators],
  });
  protected errors: string[] = [];

  constructor() {
    super();
    this.requests.listen(inject(AuthService).signedInAgain, () => this.closeDialog());
  }

  protected signIn(): void {
    if (!this.form.valid || this.requests.isSaving) return;
    const { UserName, Password } = this.form.getRawValue();
    const request = this.logins.loginAgain({
      // As on the login page: what is copied often ends with a blank.
      UserName: UserName.trim(),
      Password: Password.trim(),
      RememberMe: !!this.store.getData(TokenStorageKeys.REMEMBER_ME),
      ReturnUrl: null,
      ServiceId: this.globals.currentUserSettingsVm?.CurrentChurchServiceId ?? null,
    });
    const told = request.pipe(
      tap(({ Type, Message }) => Type === 'error' && new NotificationsUtility().showMessage(Message, 'error')),
    );
    // What stands in the dialog or on the page below isn't saved with it.
    this.requests.save(told, undefined, { alongside: true, fieldErrors: (errors) => (this.errors = errors) });
  }
}
