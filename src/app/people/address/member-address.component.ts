import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  EventEmitter,
  inject,
  Input,
  OnChanges,
  OnDestroy,
  OnInit,
  Output,
  SimpleChanges,
} from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { FormGroup, FormSubmittedEvent, ReactiveFormsModule, Validators } from '@angular/forms';
import { MatCheckbox } from '@angular/material/checkbox';
import { ErrorStateMatcher } from '@angular/material/core';
import { MatTabsModule } from '@angular/material/tabs';
import { TranslatePipe } from '@ngx-translate/core';
import { Address, MemberFields } from '@app/core/constants/fields';
import { MemberSecurityService } from '@app/core/permissions/member-security.service';
import { isLoaded } from '@app/core/start/until-loaded';
import { Globals } from '@app/core/state/globals';
import { ProfilingService } from '@app/core/tenant/profiling.service';
import { TenantService } from '@app/core/tenant/tenant.service';
import { ComboBoxComponent } from '@app/shared/controls/combo-box.component';
import { SelectComponent } from '@app/shared/controls/select.component';
import type { FieldConfig } from '@app/shared/custom-fields/field-config';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import type { FormModel } from '@app/shared/forms/form-model';
import type { GeoLocation } from '@app/shared/map/map-records';
import { CustomFieldRowComponent } from '../custom-fields/custom-field-row.component';
import type { AddressFormValue, MemberFormValue } from '../profile/member-form-value';
import { ProfileChanges } from '../profile/profile-changes';
import { ProfileForm } from '../profile/profile-form';
import { ReadOnlyValueComponent } from '../profile/read-only-value.component';
import type { AddressModel, MemberAddress } from '../records/member-model';
import type { MemberVm } from '../records/member-vm';
import { AddressService } from './address.service';
import { addressLength } from './address-length';
import { AddressOnMapManager } from './address-on-map.manager';
import type { Places } from './address-value';
import { addressWording, memberFieldLabelKey, stateLabelKey } from './address-wording';
import type { GoogleAddressVm } from './google-address-vm';
import { MemberMapComponent } from './member-map.component';
import { ChosenPlaces, placeName, PlacePicker } from './place-picker';
import { SurroundingFormMatcher } from './surrounding-form-matcher';

const { AddressLine, Directions, CityName, AreaName, ZipCode, Building, Floor, Flat, FamilyMember } = MemberFields;

/** The fields that are typed, by the key of the right to them. */
const TEXTS = {
  [AddressLine]: 'addressLine',
  [Directions]: 'directions',
  [ZipCode]: 'zipCode',
  [Building]: 'building',
  [Floor]: 'floor',
  [Flat]: 'flat',
} as const satisfies Partial<Record<keyof AddressModel, keyof AddressFormValue>>;

type TextField = keyof typeof TEXTS;

/** The address of a person, with the place on the map. What is only shown needs no profile form around it. */
@Component({
  selector: 'pn-member-address',
  imports: [
    ComboBoxComponent,
    CustomFieldRowComponent,
    FieldLabelComponent,
    MatCheckbox,
    MatTabsModule,
    MemberMapComponent,
    NgTemplateOutlet,
    ReactiveFormsModule,
    ReadOnlyValueComponent,
    SelectComponent,
    TranslatePipe,
  ],
  templateUrl: './member-address.component.html',
  styleUrl: './member-address.component.scss',
  viewProviders: [{ provide: ErrorStateMatcher, useClass: SurroundingFormMatcher }],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class MemberAddressComponent implements ChosenPlaces, OnInit, OnChanges, OnDestroy {
  @Input() isView = false;
  @Input({ required: true }) memberForm!: FormModel<MemberFormValue>;
  @Input({ required: true }) data!: MemberVm;
  /** All of the church's own fields, in a new list after each change. */
  @Input() allCustomFieldsSections: FieldConfig[] = [];
  @Input() addressCustomFields: FieldConfig[] = [];
  /** There an address is found by more than its first line, and the pin stays while it is corrected. */
  @Input() isInsideEgypt = false;
  @Input() isAddModeOrEditTempMember = false;
  @Input() isCanApplyOnAllFamilyMembers = false;
  @Output() readonly customFieldChange = new EventEmitter<void>();

  readonly rights = inject(MemberSecurityService);
  /** The church's own field that holds the street, where there is no address line; else 0. */
  readonly streetFieldId = inject(ProfilingService).streetChurchServiceMemberFieldId;

  protected address!: FormGroup;
  protected readonly hasMap = isLoaded(() => import('./member-map.component'));
  protected readonly keys = MemberFields;
  protected readonly lengthOf = addressLength;
  protected readonly errors = inject(ErrorStateMatcher);
  protected readonly stateLabel = stateLabelKey();
  protected isMapSelected = false;
  /** The address as the map was drawn for; until it changes, the map stays. */
  protected googleAddress?: GoogleAddressVm;

  private readonly globals = inject(Globals);
  private readonly tenant = inject(TenantService);
  protected readonly onMap: AddressOnMapManager = new AddressOnMapManager(this);
  protected readonly form = inject(ProfileForm, { optional: true });
  private readonly changes = inject(ProfileChanges, { optional: true });
  private readonly wording = addressWording();
  private readonly picker = new PlacePicker(inject(AddressService), this);
  private readonly destroyed = inject(DestroyRef);
  private readonly shown = new Set<string>();
  private readonly closed = new Set<string>();

  protected readonly isEnableMultiCountries = !!this.globals.ApplicationSettings?.EnableMultiCountries;
  protected readonly preventAddNewValueInAreaList = this.globals.memberAccess && this.tenant.forbidsNewAreaNames;

  ngOnInit(): void {
    this.address = this.memberForm.getChildForm('address');
    for (const key of [...Object.keys(TEXTS), CityName, AreaName, FamilyMember]) {
      const isOpen = this.rights.canAddOrEditField(key, this.isAddModeOrEditTempMember);
      if (this.rights.isMemberFieldEnabled(key) && (isOpen || !this.isAddModeOrEditTempMember)) this.shown.add(key);
      if (this.isView || !isOpen) this.closed.add(key);
    }
    // What holds the save back must not lie behind the map.
    this.memberForm.form.events.pipe(takeUntilDestroyed(this.destroyed)).subscribe((event) => {
      if (event instanceof FormSubmittedEvent && this.address.invalid) this.isMapSelected = false;
    });
  }

  /** Another record has its own place on the map. */
  ngOnChanges({ data }: SimpleChanges): void {
    if (data && this.googleAddress) this.googleAddress = this.onMap.address;
  }

  ngOnDestroy(): void {
    this.picker.stop();
  }

  /** A person, or the form around the block, has chosen another country. */
  selectedCountryChanged(): void {
    const { countryId } = this.values;
    this.place.IsInsideEgypt = countryId === Address.egyptCountryId;
    this.place.CountryName = placeName(this.data.Countries, countryId) ?? '';
    this.picker.countryChosen(countryId ?? 0);
  }

  showStates(states: Places): void {
    const first = states.at(0)?.Key ?? null;
    this.data.Cities = states;
    this.record.CityId = first;
    this.patch({ cityId: first });
    // Where no name can be typed, the state that was chosen by itself must have cities to choose from.
    if (first && this.preventAddNewValueInAreaList) this.picker.stateChosen(first);
  }

  showCities(cities: Places): void {
    this.data.Areas = cities;
  }

  forgetCity(): void {
    Object.assign(this.record, { AreaId: null, AreaName: '' });
    this.patch({ areaIdOrName: '' });
  }

  placesChanged(): void {
    this.addressChanged();
    this.form?.markForCheck();
  }

  protected stateChosen(id: number): void {
    this.record.CityId = id;
    this.addressChanged();
    this.picker.stateChosen(id);
  }

  protected cityNamed(name: string): void {
    this.record.AreaName = name;
    this.addressChanged();
  }

  protected cityChosen(id: number): void {
    this.record.AreaId = id;
    this.cityNamed(placeName(this.data.Areas ?? [], id) ?? '');
  }

  protected typed(key: TextField): void {
    const keepsPin = this.isInsideEgypt || (key !== AddressLine && key !== ZipCode);
    // Without a pin there is none to keep, and the map looks up what is written by then.
    if (!keepsPin || !this.values.lat) this.addressChanged();
  }

  protected customFieldChanged(field: FieldConfig): void {
    this.customFieldChange.emit();
    if (this.streetFieldId && field['ChurchServiceMemberFieldId'] === this.streetFieldId) this.addressChanged();
  }

  protected showMap(): void {
    this.isMapSelected = true;
    this.googleAddress ??= this.onMap.address;
  }

  protected found(place: GeoLocation): void {
    if (this.changes) this.changes.completeAddress(() => this.located(place));
    else this.located(place);
  }

  protected located({ Latitude, Longitude, GeoFormattedAddress }: GeoLocation): void {
    this.patch({ lat: Latitude, lng: Longitude, geoFormattedAddress: GeoFormattedAddress });
  }

  protected isShown(key: string): boolean {
    return this.shown.has(key);
  }

  protected isReadOnly(key: string): boolean {
    return this.closed.has(key);
  }

  protected isRequired(name: keyof AddressFormValue): boolean {
    return this.address.controls[name].hasValidator(Validators.required);
  }

  protected labelKey(key: string): string {
    return memberFieldLabelKey(key, this.wording);
  }

  protected controlName(key: TextField): keyof AddressFormValue {
    return TEXTS[key];
  }

  protected textOf(key: TextField): string {
    return this.record[key];
  }

  protected idOf(name: string): string {
    return this.form?.idOf(name) ?? name;
  }

  get place(): MemberAddress {
    return this.data.Model.Address;
  }

  protected get record(): AddressModel {
    return this.place.Model;
  }

  protected get countryName(): string {
    return placeName(this.data.Countries, this.record.CountryId) ?? this.place.CountryName;
  }

  protected get stateName(): string {
    return placeName(this.data.Cities, this.record.CityId) ?? '';
  }

  protected get isGoogleMapsLinkVisible(): boolean {
    return this.onMap.canBeFound;
  }

  get values(): AddressFormValue {
    return this.address.getRawValue();
  }

  /** The pin belonged to the address as it was. */
  private addressChanged(): void {
    this.patch({ lat: null, lng: null, geoFormattedAddress: null });
    this.googleAddress = this.isMapSelected ? this.onMap.address : undefined;
  }

  private patch(values: Partial<AddressFormValue>): void {
    this.address.patchValue(values);
  }
}
