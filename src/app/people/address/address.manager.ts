import { DestroyRef, inject } from '@angular/core';
import type { ValidatorFn } from '@angular/forms';
import { appInjector } from '@app/core/base/app-injector';
import { BaseManager } from '@app/core/base/base-manager';
import type { KeyValue } from '@app/core/data/key-value';
import { LocationUtility } from '@app/core/navigation/location.utility';
import { Validators } from '@app/shared/forms/validators';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import type { AddressComponent } from './address.component';
import { AddressService } from './address.service';
import type { AddressConfiguration, AddressValue, Places } from './address-value';
import { FormAddressService } from './form-address.service';
import { ChosenPlaces, placeName, PlacePicker } from './place-picker';

/** The address in its parts, while it is filled in. */
export interface AddressFields extends AddressValue {
  /** The city where names can be typed: the typed text, or the item of the list. */
  area: KeyValue<number | null, string> | string | null;
}

type RequiredField = readonly [field: keyof AddressFields, isShown: (shown: AddressConfiguration) => boolean];

/** What a required address must have, where the church asks for it. */
const REQUIRED: readonly RequiredField[] = [
  ['AddressLine', (shown) => shown.IsAddressLine1Enabled],
  ['CityId', (shown) => shown.IsCityEnabled],
  ['ZipCode', (shown) => shown.IsZipCodeEnabled],
  ['Building', (shown) => shown.IsInsideEgypt && shown.IsBuildingEnabled],
  ['Floor', (shown) => shown.IsInsideEgypt && shown.IsFloorEnabled],
  ['Flat', (shown) => shown.IsInsideEgypt && shown.IsFlatEnabled],
];

/** After a change of country the state is 0, which is no choice. */
const chosen: ValidatorFn = ({ value }) => (Number(value) > 0 ? null : { required: true });

export function emptyAddress(): AddressValue {
  return {
    CountryId: null,
    CountryName: null,
    AddressLine: null,
    Directions: null,
    CityId: null,
    CityName: null,
    AreaId: null,
    AreaName: null,
    ZipCode: null,
    Building: null,
    Floor: null,
    Flat: null,
  };
}

/** The logic of the address field: its value, its lists and its rules. */
export class AddressManager extends BaseManager<AddressComponent> implements ChosenPlaces {
  private readonly location = inject(LocationUtility);
  readonly picker = new PlacePicker(inject(AddressService), this);
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  private isConfigured = false;

  /** The value as the form gets it: nothing while a required part is missing. */
  get value(): AddressValue | null {
    return this.view.address.isValid ? this.written : null;
  }

  write(value: Partial<AddressValue> | null | undefined): void {
    if (value && !isSame(value, this.written)) this.fill(value);
    if (this.isConfigured) return;
    this.isConfigured = true;
    this.configure(value ?? {});
  }

  countryChosen(id: number): void {
    this.patch({ CountryName: placeName(this.view.configuration.CountryList, id) ?? '' });
    this.picker.countryChosen(id);
  }

  stateChosen(id: number): void {
    const { CityList, IsAreaEnabled } = this.view.configuration;
    this.patch({ CityName: placeName(CityList, id) ?? '' });
    if (IsAreaEnabled) this.picker.stateChosen(id);
    else this.placesChanged();
  }

  showStates(states: Places): void {
    this.view.configuration.CityList = states;
    this.patch({ CityId: 0, CityName: '' });
  }

  showCities(cities: Places): void {
    this.view.configuration.AreaList = cities;
  }

  forgetCity(): void {
    this.patch({ AreaId: null, AreaName: '', area: null });
  }

  placesChanged(): void {
    this.view.report();
  }

  private get written(): AddressValue {
    const { area, ...fields } = this.view.address.value;
    if (!this.view.allowAddNewValueInAreaList) {
      return { ...fields, AreaName: placeName(this.view.configuration.AreaList ?? [], fields.AreaId) ?? fields.AreaName };
    }
    const city = typeof area === 'string' ? { Key: null, Value: area } : area;
    return { ...fields, AreaId: city?.Key ?? null, AreaName: city?.Value ?? null };
  }

  private fill(value: Partial<AddressValue>): void {
    const known = Object.keys(emptyAddress()) as (keyof AddressValue)[];
    const fields = Object.fromEntries(known.map((name) => [name, value[name] ?? null])) as unknown as AddressValue;
    const { AreaId, AreaName } = fields;
    this.patch({ ...fields, area: AreaId || AreaName ? { Key: AreaId, Value: AreaName ?? '' } : null });
  }

  private configure({ CountryId, CityId }: Partial<AddressValue>): void {
    const [, scrambledFormId] = /\/forms\/([^/]+)/.exec(this.location.getPrimaryPath(this.location.pathname)) ?? [];
    const question = appInjector.get(FormAddressService).getFormAddressConfigurations(scrambledFormId, CountryId, CityId);
    this.requests.load(question, (configuration) => configuration && this.configured(configuration));
  }

  private configured(configuration: AddressConfiguration): void {
    this.view.configuration = configuration;
    this.nameCity(configuration.AreaList ?? []);
    this.nameCountry(configuration.CountryList);
    if (this.view.required) this.require(configuration);
    this.view.redraw();
  }

  private nameCity(cities: Places): void {
    const city = cities.find(({ Key }) => Key > 0 && Key === this.view.address.value.AreaId);
    if (city) this.patch({ area: city });
  }

  /** A new address is in the church's own country until another is chosen. */
  private nameCountry(countries: Places): void {
    const { CountryId, CountryName } = this.view.address.value;
    const isChosen = Number(CountryId) > 0;
    const country = countries.find(({ Key, IsDefault }) => (isChosen ? Key === CountryId : IsDefault && Key > 0));
    this.patch({ CountryId: country?.Key ?? CountryId, CountryName: country?.Value ?? CountryName });
  }

  private require(configuration: AddressConfiguration): void {
    const city = this.view.allowAddNewValueInAreaList ? 'area' : 'AreaId';
    const fields: readonly RequiredField[] = [...REQUIRED, [city, (shown) => shown.IsAreaEnabled]];
    for (const [field, isShown] of fields) {
      if (!isShown(configuration)) continue;
      this.view.address.updateValidators(field, field === 'CityId' ? chosen : Validators.requiredValidators);
    }
  }

  private patch(fields: Partial<AddressFields>): void {
    this.view.address.patchValue(fields);
  }
}

/** Whether both say the same; a part that is missing counts as empty. */
function isSame(value: Partial<AddressValue>, other: AddressValue): boolean {
  return (Object.keys(other) as (keyof AddressValue)[]).every((name) => (value[name] ?? null) === (other[name] ?? null));
}
