import { ChangeDetectionStrategy, Component, inject, Input, OnInit } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { isSame } from '@app/core/base/own-changes';
import { Globals } from '@app/core/state/globals';
import { Validators } from '@app/shared/forms/validators';
import { ManagePhotoComponent } from '@app/shared/manage-photo/manage-photo.component';
import { ChurchAddressComponent } from '../parts/church-address.component';
import { EmailSettingsComponent } from '../parts/email-settings.component';
import { recordForm, trimmedValue } from '../parts/record-form';
import type { ChurchEditVm, PlaceLists, SubChurchDto } from '../records/church';

const EMPTY_CHURCH: SubChurchDto = {
  ScrambledChurchId: null,
  Name: null,
  PhotoFile: null,
  PhotoPath: null,
  CityId: null,
  AreaId: null,
  AreaName: null,
  AddressLine: null,
  ZipCode: null,
  EmailReplyTo: '',
  EmailSenderName: '',
  CountryId: 0,
};

/** One church of the account. Its host has the Save button. */
@Component({
  selector: 'pn-manage-church-form',
  imports: [
    ChurchAddressComponent,
    EmailSettingsComponent,
    ManagePhotoComponent,
    MatInputModule,
    ReactiveFormsModule,
    TranslatePipe,
  ],
  template: `@if (places) {
    <div class="d-flex flex-column gap-3" [formGroup]="form">
      <pn-manage-photo formControlName="PhotoPath" (imgChange)="form.controls.PhotoFile.setValue($event)" />
      <mat-form-field subscriptSizing="dynamic">
        <mat-label>{{ 'settingsPage.serviceName' | translate }}</mat-label>
        <input matInput dir="auto" maxlength="250" formControlName="Name" />
        <mat-error>{{ 'validationsMsg.required' | translate }}</mat-error>
      </mat-form-field>
      <pn-church-address [form]="form" [places]="places" [showCountry]="isEnableMultiCountries" />
      @if (displayEmailSettings) {
        <h2>{{ 'settingsPage.emailSettings' | translate }}</h2>
        <pn-email-settings [form]="form" />
      }
    </div>
  }`,
  styles: 'h2 { margin-block: var(--space-3) 0; font-size: var(--text-l); }',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ManageChurchFormComponent implements OnInit {
  @Input() displayEmailSettings = false;

  /** As the form showed the church at first, or as its host has saved it. */
  opened = EMPTY_CHURCH;
  protected readonly form = recordForm(EMPTY_CHURCH);
  protected readonly isEnableMultiCountries = !!inject(Globals).ApplicationSettings?.EnableMultiCountries;
  protected places?: PlaceLists;

  @Input() set data(church: ChurchEditVm | null) {
    if (!church) return;
    this.places = { ...church };
    this.form.patchValue(church.Model);
    this.opened = trimmedValue(this.form);
  }

  ngOnInit(): void {
    const { Name, EmailReplyTo } = this.form.controls;
    Name.addValidators(Validators.requiredValidators);
    Name.updateValueAndValidity();
    // An address that isn't shown must never block a save.
    if (this.displayEmailSettings) EmailReplyTo.addValidators(Validators.emailValidator);
  }

  get isChanged(): boolean {
    return !isSame(this.opened, trimmedValue(this.form));
  }

  getChurchIfValid(): SubChurchDto | null {
    this.form.markAllAsTouched();
    return this.places && this.form.valid ? trimmedValue(this.form) : null;
  }
}
