/*
 * Sends the old and the new password together with the refresh token once the form is valid. The
 * flag IsChangingPasswordRequired in the user settings decides whether the page may be left. It is
 * read when the page is built, copied to the model and the store, and cleared in all three places
 * by release, the callback of the save.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit } from '@angular/core';
import { type AbstractControl, NonNullableFormBuilder, ReactiveFormsModule } from '@angular/forms';
import { Store } from '@ngrx/store';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '@app/core/base/base-component';
import { pressCount } from '@app/core/layers/press-count';
import { Globals } from '@app/core/state/globals';
import { setChangingPasswordRequired } from '@app/core/state/user-state';
import { Validators } from '@app/shared/forms/validators';
import type { GuardedPage } from '@app/shared/guards/can-deactivate.guard';
import { IconComponent } from '@app/shared/icon/icon.component';
import { PnModelErrorComponent } from '@app/shared/messages/model-error.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { PnMenuComponent } from '@app/shell/screens';
import { ChangePasswordService } from './change-password.service';
import { PasswordFieldComponent } from './password-field.component';
import { withRefreshToken } from './with-refresh-token';

/** Compared as they are sent: without blanks at the ends. */
const differsFromOld = ({ value, parent }: AbstractControl<string>) =>
  value && value.trim() === parent?.get('OldPassword')?.value.trim() ? { requireNewPass: true } : null;

/** Replaces the user's own password. Whoever must do so is held here until it is done or they sign out. */
@Component({
  selector: 'pn-change-password',
  imports: [IconComponent, PasswordFieldComponent, PnModelErrorComponent, ReactiveFormsModule, TranslatePipe],
  templateUrl: './change-password.component.html',
  styleUrl: './change-password.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ChangePasswordComponent extends BaseComponent implements GuardedPage, OnInit {
  /**
   * Stands before model and form: field initialisers run in the order of the text, and both of
   * these read globals.
   */
  private readonly globals = inject(Globals);

  /**
   * Worked out once, when the page is built. A later release resets the flag, while the label key
   * stays what it was.
   */
  readonly model = {
    isChangingPasswordRequired: !this.canDeactivate(),
    changePasswordTxtKey: this.canDeactivate() ? 'changePassword.ChangePasswordLabel' : 'common.save',
    modelStateErrors: [] as string[],
  };
  readonly form = inject(NonNullableFormBuilder).group({
    OldPassword: ['', Validators.requiredValidators],
    NewPassword: ['', [...Validators.getPasswordValidators(this.globals.getEnablePasswordComplexity()), differsFromOld]],
  });

  protected readonly requests = new ScreenRequests(inject(DestroyRef));
  protected readonly account = inject(PnMenuComponent);
  private readonly service = inject(ChangePasswordService);
  private readonly store = inject(Store);

  ngOnInit(): void {
    const { OldPassword, NewPassword } = this.form.controls;
    this.clearBodyContentWithoutSkeleton();
    this.store.dispatch(setChangingPasswordRequired({ isRequired: this.model.isChangingPasswordRequired }));
    // Angular reruns a control's validators when that control changes, not when its neighbour
    // does. Without this, correcting the old password would leave an outdated requireNewPass error
    // on the new one.
    this.requests.listen(OldPassword.valueChanges, () => NewPassword.updateValueAndValidity());
  }

  /** A reload, which names no address, leads here again. */
  canDeactivate(nextUrl?: string): boolean {
    // Called without an address, as the model does, the flag alone decides. Missing settings count
    // as no duty to change, so the user may go.
    return nextUrl === '' || !this.globals.currentUserSettingsVm?.IsChangingPasswordRequired;
  }

  changePassword(): void {
    if (this.form.invalid) return;
    const { OldPassword, NewPassword } = this.form.getRawValue();
    // The token comes in as a parameter because a renewal may replace it right before the request;
    // one read earlier could already be spent.
    const request = withRefreshToken((RefreshToken) =>
      this.service.changePassword({ OldPassword: OldPassword.trim(), NewPassword: NewPassword.trim(), RefreshToken }),
    );
    this.requests.save(request, () => this.release(), { fieldErrors: (errors) => (this.model.modelStateErrors = errors) });
  }

  /** It would send the old password again, which is no longer right. */
  protected dropSecondHalf(press: MouseEvent): void {
    if (pressCount(press) === 2) press.preventDefault();
  }

  /**
   * The settings, the model and the store each hold the flag, so they are cleared together. The
   * settings may be missing; where they exist, canDeactivate reads them, and a flag left there
   * would keep the user on the page.
   */
  private release(): void {
    const settings = this.globals.currentUserSettingsVm;
    if (settings) settings.IsChangingPasswordRequired = false;
    this.model.isChangingPasswordRequired = false;
    this.store.dispatch(setChangingPasswordRequired({ isRequired: false }));
  }
}
