import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, HostListener, inject, OnDestroy } from '@angular/core';
import { ReactiveFormsModule } from '@angular/forms';
import { MatAutocompleteModule, type MatAutocompleteTrigger } from '@angular/material/autocomplete';
import { ErrorStateMatcher } from '@angular/material/core';
import { MatFormFieldModule } from '@angular/material/form-field';
import { MatInputModule } from '@angular/material/input';
import { TranslatePipe } from '@ngx-translate/core';
import { Globals } from '@app/core/state/globals';
import { TenantService } from '@app/core/tenant/tenant.service';
import { isTextFilteredOut } from '@app/core/utilities/spelling.utility';
import { SelectComponent } from '@app/shared/controls/select.component';
import { FieldControlBase } from '@app/shared/custom-fields/field-control-base';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { FormModel } from '@app/shared/forms/form-model';
import { DisableControlDirective } from '../profile/disable-control.directive';
import { AddressFields, AddressManager, emptyAddress } from './address.manager';
import { addressLength } from './address-length';
import { AddressConfiguration, AddressValue, emptyAddressConfiguration, Places } from './address-value';
import { addressWording, memberFieldLabelKey, stateLabelKey } from './address-wording';
import { SurroundingFormMatcher } from './surrounding-form-matcher';

/** The field for a whole address, of which the church decides the parts. */
@Component({
  selector: 'pn-address',
  imports: [
    DisableControlDirective,
    FieldLabelComponent,
    MatAutocompleteModule,
    MatFormFieldModule,
    MatInputModule,
    NgTemplateOutlet,
    ReactiveFormsModule,
    SelectComponent,
    TranslatePipe,
  ],
  templateUrl: './address.component.html',
  styleUrl: './address.component.scss',
  providers: [FormModel],
  viewProviders: [{ provide: ErrorStateMatcher, useClass: SurroundingFormMatcher }],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class AddressComponent extends FieldControlBase<AddressValue | null> implements OnDestroy {
  readonly address = inject<FormModel<AddressFields>>(FormModel, { self: true });
  configuration: AddressConfiguration = emptyAddressConfiguration();
  readonly allowAddNewValueInAreaList = !inject(TenantService).forbidsNewAreaNames;
  protected readonly isEnableMultiCountries = !!inject(Globals).ApplicationSettings?.EnableMultiCountries;
  protected readonly stateLabel = stateLabelKey();
  protected readonly manager: AddressManager;
  protected readonly lengthOf = addressLength;
  private readonly wording = addressWording();

  constructor() {
    super();
    this.address.createForm({ ...emptyAddress(), area: null });
    this.manager = new AddressManager(this);
  }

  ngOnDestroy(): void {
    this.manager.picker.stop();
  }

  override setValue(value: Partial<AddressValue> | null | undefined): void {
    this.manager.write(value);
  }

  @HostListener('compositionend')
  @HostListener('input')
  report(): void {
    this.value = this.manager.value;
  }

  redraw(): void {
    this.changeDetector!.markForCheck();
  }

  protected labelKey(field: string): string {
    return memberFieldLabelKey(field, this.wording);
  }

  /** The cities whose names hold what was typed; all of them once one is chosen. */
  protected get suggestedCities(): Places {
    const { area } = this.address.form.value as AddressFields;
    return (this.configuration.AreaList ?? []).filter(
      ({ Value }) => !isTextFilteredOut(Value, typeof area === 'string' ? area : ''),
    );
  }

  /** The key was for the list: it doesn't send the form as well. */
  protected closeList(enter: Event, list: MatAutocompleteTrigger): void {
    if (!list.panelOpen) return;
    enter.preventDefault();
    if (!list.activeOption) list.closePanel();
  }

  protected cityName(city: AddressFields['area']): string {
    return typeof city === 'string' ? city : (city?.Value ?? '');
  }
}
