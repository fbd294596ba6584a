/*
 * Shows one password input on a control that the parent form owns, so value, validators and
 * disabling stay with the parent. Focus and blur keep hasFocus up to date, and SteadyErrors turns
 * it into the answer whether the strength meter may show. With isNew off there is no meter, no
 * trimming on blur and just one possible message.
 */
import { ChangeDetectionStrategy, Component, inject, Input } from '@angular/core';
import { type FormControl, ReactiveFormsModule } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { Globals } from '@app/core/state/globals';
import { SteadyErrors } from '@app/shared/forms/steady-errors';
import { IconComponent } from '@app/shared/icon/icon.component';
import { PasswordStrengthComponent } from '@app/shared/password-strength/password-strength.component';

/** A password with its eye and its message; a new one is rated while it is typed. */
@Component({
  selector: 'pn-password-field',
  imports: [IconComponent, MatInputModule, PasswordStrengthComponent, ReactiveFormsModule, TranslatePipe],
  template: `<mat-form-field class="w-100" subscriptSizing="dynamic">
      <mat-label>{{ labelKey | translate }}</mat-label>
      <input
        matInput
        autocapitalize="none"
        spellcheck="false"
        [attr.maxlength]="maxLength"
        [type]="isShown && control.enabled ? 'text' : 'password'"
        [autocomplete]="isNew ? 'new-password' : 'off'"
        [formControl]="control"
        (focus)="hasFocus = true"
        (blur)="leave()"
      />
      <button
        matSuffix
        type="button"
        class="icon-button"
        [disabled]="control.disabled"
        [attr.aria-label]="'login.showPassword' | translate"
        [attr.aria-pressed]="isShown"
        (click)="isShown = !isShown"
      >
        <pn-icon [icon]="isShown ? 'eye-slash' : 'eye'" />
      </button>
      <mat-error>{{ errorKey | translate: { length: 8 } }}</mat-error>
    </mat-form-field>
    @if (isNew) {
      <pn-password-strength
        [passwordValue]="control.value.trim()"
        [showMeter]="showsMeter"
        [showDetails]="isComplex && showsMeter"
      />
    }`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class PasswordFieldComponent {
  @Input({ required: true }) control!: FormControl<string>;
  @Input({ required: true }) labelKey = '';
  @Input() isNew = true;
  @Input() maxLength?: number;

  /**
   * Outlives a disabling of the control: the template masks the text while the control is disabled
   * and shows it again afterwards if this is still set.
   */
  protected isShown = false;
  protected hasFocus = false;
  protected readonly isComplex = inject(Globals).getEnablePasswordComplexity();
  private readonly errors = inject(SteadyErrors);

  /**
   * The order decides which of several errors is named. A new password that is too short and also
   * equals the old one gets the length or complexity message; with requireNewPass alone it falls
   * through to MustUseNewPassword. An old password is only ever reported as required.
   */
  protected get errorKey(): string {
    const { control } = this;
    if (control.hasError('required') || !this.isNew) return 'validationsMsg.required';
    if (!control.hasError('minlength') && !control.hasError('pattern')) return 'changePassword.MustUseNewPassword';
    return this.isComplex ? 'global.invalidPassword' : 'global.PasswordLength';
  }

  /** The meter stays until a click has ended: its going moves the button that is being pressed. */
  protected get showsMeter(): boolean {
    return this.errors.mayShow(this, this.hasFocus);
  }

  /**
   * Trims a new password on blur, so " abc " becomes "abc" in the box as well. The comparison
   * avoids a setValue, and the change event it raises, when there is nothing to trim.
   */
  protected leave(): void {
    this.hasFocus = false;
    if (this.isNew && this.control.value !== this.control.value.trim()) this.control.setValue(this.control.value.trim());
  }
}
