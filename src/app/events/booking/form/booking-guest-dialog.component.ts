import { ChangeDetectionStrategy, Component, ElementRef, inject } from '@angular/core';
import { FormControl, FormGroup, ReactiveFormsModule, type ValidatorFn, Validators as Standard } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import type { GuestDto } from '@app/attendance';
import { Globals } from '@app/core/state/globals';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { OperationDialog } from '@app/shared/dialogs/operation-dialog';
import { MainButtonDirective } from '@app/shared/form-directives/main-button.directive';
import { PhoneNumberDirective } from '@app/shared/form-directives/phone-number.directive';
import { leadToFault } from '@app/shared/forms/first-fault';
import { Validators } from '@app/shared/forms/validators';
import { IconComponent } from '@app/shared/icon/icon.component';
import { MobileActionDirective } from '@app/shared/mobile-action/mobile-action.directive';

export interface GuestDialogData {
  /** Empty when the event has no form. */
  formId: string;
  formUserEntryFilled: boolean;
  guest?: GuestDto;
  /** The one who books, and must be reachable. */
  isPrimary: boolean;
}

export interface GuestDialogResult {
  guest: GuestDto;
  openForm: boolean;
}

/** The details of somebody who is booked without a record. */
@Component({
  imports: [
    IconComponent,
    MainButtonDirective,
    MatInputModule,
    MobileActionDirective,
    ModalTemplateComponent,
    PhoneNumberDirective,
    ReactiveFormsModule,
    TranslatePipe,
  ],
  template: `<pn-modalTemplate>
    <span title>{{ (data.guest ? 'eventBookingPage.editGuest' : 'eventBookingPage.addGuest') | translate }}</span>
    <form content class="d-grid gap-1 pt-2" [formGroup]="form">
      <mat-form-field floatLabel="always">
        <mat-label>{{ 'manageMemberFields.fields.FirstName' | translate }}</mat-label>
        <input matInput formControlName="FirstName" maxlength="100" cdkFocusInitial />
        <mat-error>{{ 'validationsMsg.required' | translate }}</mat-error>
      </mat-form-field>
      <mat-form-field floatLabel="always">
        <mat-label>{{ 'member.lastName' | translate }}</mat-label>
        <input matInput formControlName="LastName" maxlength="100" />
        <mat-error>{{ 'validationsMsg.required' | translate }}</mat-error>
      </mat-form-field>
      <mat-form-field floatLabel="always">
        <mat-label>{{ 'common.Email' | translate }}</mat-label>
        <input matInput formControlName="Email" type="email" dir="ltr" maxlength="250" />
        <mat-error>{{
          (form.value.Email?.trim() ? 'global.InvalidEmailAddress' : 'validationsMsg.required') | translate
        }}</mat-error>
      </mat-form-field>
      <mat-form-field floatLabel="always">
        <mat-label>{{ 'manageMemberFields.fields.Mobile' | translate }}</mat-label>
        <input matInput pnPhoneNumber formControlName="Mobile" type="tel" dir="ltr" maxlength="50" />
        <mat-error>{{
          (form.value.Mobile?.trim() ? 'global.MobileNumberNotValid' : 'validationsMsg.required') | translate
        }}</mat-error>
      </mat-form-field>
      @if (data.formId) {
        <button type="button" class="btn btn-link me-auto px-0" (click)="save(true)">
          @if (data.formUserEntryFilled) {
            {{ 'eventBookingPage.requiredInfoDone' | translate }}<pn-icon icon="check" />
          } @else {
            {{ 'eventBookingPage.requiredInfoNeeded' | translate }}<pn-icon icon="chevron-right" class="flip-rtl" />
          }
        </button>
      }
    </form>
    <div actions>
      <button
        mainButton
        type="button"
        class="btn btn-primary"
        mobileAction="save"
        [title]="'common.save' | translate"
        (click)="save()"
      >
        {{ 'common.save' | translate }}
      </button>
    </div>
  </pn-modalTemplate>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class BookingGuestDialogComponent extends OperationDialog<GuestDialogData> {
  protected readonly form = guestForm(this.data, inject(Globals));
  private readonly element = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;

  protected save(openForm = false): void {
    for (const control of Object.values(this.form.controls)) control.setValue(control.value.trim());
    this.form.markAllAsTouched();
    if (!this.form.valid) return leadToFault(this.element);
    this.closeDialog({ guest: this.form.getRawValue(), openForm } satisfies GuestDialogResult);
  }
}

function guestForm({ guest, isPrimary }: GuestDialogData, globals: Globals) {
  const { requiredValidators: required, emailValidator, egyptMobileValidators, mobileValidators } = Validators;
  const isInsideEgypt = (globals.currentUserSettingsVm ?? globals.ApplicationSettings)?.IsInsideEgypt;
  const forPrimary = isPrimary ? required : [];
  const mobile: ValidatorFn = (control) => {
    const isOfEgypt = isInsideEgypt && !/^\s*(\+|00)/.test(control.value);
    return Standard.compose(isOfEgypt ? egyptMobileValidators : mobileValidators)!(control);
  };
  const field = (value: string | null | undefined, validators: typeof required) =>
    new FormControl(value ?? '', { nonNullable: true, validators });
  return new FormGroup({
    FirstName: field(guest?.FirstName, required),
    LastName: field(guest?.LastName, required),
    Email: field(guest?.Email, [...forPrimary, emailValidator]),
    Mobile: field(guest?.Mobile, [...forPrimary, mobile]),
  });
}
