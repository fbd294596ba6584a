import type { KeyValue } from '@app/core/data/key-value';

export type Places = KeyValue<number, string>[];

/** An address as a form's field keeps it. `City…` is the state or province, `Area…` the city; a typed city has no key. */
export interface AddressValue {
  CountryId: number | null;
  CountryName: string | null;
  AddressLine: string | null;
  Directions: string | null;
  CityId: number | null;
  CityName: string | null;
  AreaId: number | null;
  AreaName: string | null;
  ZipCode: string | null;
  Building: string | null;
  Floor: string | null;
  Flat: string | null;
}

/** The parts of an address that a church asks for, with the lists to choose from. */
export interface AddressConfiguration {
  CountryList: Places;
  CityList: Places;
  AreaList: Places | null;
  IsAddressLine1Enabled: boolean;
  IsAddressLine2Enabled: boolean;
  IsCityEnabled: boolean;
  IsAreaEnabled: boolean;
  IsZipCodeEnabled: boolean;
  IsBuildingEnabled: boolean;
  IsFloorEnabled: boolean;
  IsFlatEnabled: boolean;
  IsInsideEgypt: boolean;
}

export function emptyAddressConfiguration(): AddressConfiguration {
  return {
    CountryList: [],
    CityList: [],
    AreaList: [],
    IsAddressLine1Enabled: false,
    IsAddressLine2Enabled: false,
    IsCityEnabled: false,
    IsAreaEnabled: false,
    IsZipCodeEnabled: false,
    IsBuildingEnabled: false,
    IsFloorEnabled: false,
    IsFlatEnabled: false,
    IsInsideEgypt: false,
  };
}
