import type { KeyValue } from '@app/core/data/key-value';

/** One row of a diocese's list of churches. */
export interface DioceseChurchDto {
  Id: number;
  ChurchServiceId: number;
  /** Names the church for editing and deleting. */
  ChurchServiceIdScrambled: string;
  ChurchServiceName: string;
  PhotoPath: string;
  PeopleCount: number;
  /** Names joined by ", ". */
  Admins: string | null;
  /** Markup. */
  Address: string;
  CanEdit: boolean;
  CanDelete: boolean;
}

export interface DioceseChurches {
  Data: DioceseChurchDto[] | null;
  Total: number;
}

export interface SubChurchDto {
  /** Empty for a new church. */
  ScrambledChurchId: string | null;
  Name: string | null;
  PhotoFile: string | null;
  PhotoPath: string | null;
  /** The state or province. */
  CityId: number | null;
  /** The city; 0 when it isn't a listed one. */
  AreaId: number | null;
  AreaName: string | null;
  AddressLine: string | null;
  ZipCode: string | null;
  EmailReplyTo: string | null;
  EmailSenderName: string | null;
  CountryId: number | null;
}

/** They belong together: a state lies in its country, and a city in its state. */
export const PLACE_FIELDS = ['CountryId', 'CityId', 'AreaId', 'AreaName'];

/** What an address is chosen from: countries, the states of one, the cities of a state. */
export interface PlaceLists {
  Countries: KeyValue<number, string>[];
  Cities: KeyValue<number, string>[];
  Areas: KeyValue<number, string>[];
}

export interface ChurchEditVm extends PlaceLists {
  Model: SubChurchDto;
}
