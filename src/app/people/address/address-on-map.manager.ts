import { inject } from '@angular/core';
import { BaseManager } from '@app/core/base/base-manager';
import { MemberFields } from '@app/core/constants/fields';
import { MapService } from '@app/core/services/map.service';
import { Globals } from '@app/core/state/globals';
import { TenantService } from '@app/core/tenant/tenant.service';
import { selectedOptionsText } from '@app/shared/custom-fields/field-settings';
import type { GoogleAddressVm } from './google-address-vm';
import type { MemberAddressComponent } from './member-address.component';
import { placeName } from './place-picker';

const { Address, AddressLine, AreaName, CityName } = MemberFields;

/** What the map gets to know of a person's address. */
export class AddressOnMapManager extends BaseManager<MemberAddressComponent> {
  private readonly maps = inject(MapService);
  private readonly globals = inject(Globals);
  private readonly tenant = inject(TenantService);

  get isOffered(): boolean {
    return this.maps.isAvailable;
  }

  /** The address says enough to be found. */
  get canBeFound(): boolean {
    const { cityId, areaIdOrName } = this.view.values;
    const hasLine = this.isEnabled(AddressLine) || this.view.streetFieldId > 0;
    const needsLine = hasLine && !this.tenant.relaxesAddressLine;
    return this.maps.canUseAddressMap(
      this.isEnabled(CityName),
      this.isEnabled(AreaName),
      needsLine,
      this.line,
      cityId,
      areaIdOrName,
    );
  }

  /** Where the person's form doesn't ask for state or city, the user's own stand in. */
  get address(): GoogleAddressVm {
    const { view } = this;
    const { directions, cityId, zipCode, lat, lng, geoFormattedAddress } = view.values;
    const { CountryName, IsInsideEgypt, Model } = view.place;
    const settings = this.globals.currentUserSettingsVm;
    const city = Model.AreaName || settings?.AreaName;
    const state = this.isEnabled(CityName) ? placeName(view.data.Cities, cityId) : settings?.CityName;
    return {
      formattedAddress: this.maps.getFormattedAddress(
        this.line,
        directions,
        city,
        state,
        zipCode,
        CountryName?.trim(),
        IsInsideEgypt,
      ),
      geoFormattedAddress,
      lat,
      lng,
      canEditAddress: !view.isView && view.rights.canAddOrEditField(Address, view.isAddModeOrEditTempMember),
    };
  }

  /** Some churches keep the street in a field of their own. */
  private get line(): string {
    const { values, streetFieldId, addressCustomFields } = this.view;
    if (this.isEnabled(AddressLine)) return values.addressLine;
    const street = addressCustomFields.find((field) => field['ChurchServiceMemberFieldId'] === streetFieldId);
    return street ? String(selectedOptionsText(street.value, street.MemberFieldListValues) ?? '') : '';
  }

  private isEnabled(fieldKey: string): boolean {
    return this.view.rights.isMemberFieldEnabled(fieldKey);
  }
}
