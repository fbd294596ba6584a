import { Gender } from '@app/core/enums/enums';
import type { AddressModel, CustomFieldValue, MemberModel } from '../records/member-model';

/** Reads a key of the dialog's query; the empty text when it is missing. */
export type ReadKey = (key: string) => string;

const CHANNELS = ['Mobile', 'Email', 'Telephone'] as const satisfies (keyof MemberModel)[];
const ADDRESS_TEXTS = [
  'AddressLine',
  'Directions',
  'AreaName',
  'ZipCode',
  'Building',
  'Floor',
  'Flat',
  'GeoFormattedAddress',
] as const satisfies (keyof AddressModel)[];

/** Fills a new person's record in with what the opener knows already. The country has lists of its own and isn't set here. */
export function prefill(member: MemberModel, read: ReadKey): void {
  member.Name.FirstName = read('FirstName');
  member.Name.SecondName = read('LastName');
  member.Gender = Number(read('Gender')) || Gender.Unknown;
  for (const key of CHANNELS) member[key] = read(key);
  if (read('Birthday')) member.Birthdate = read('Birthday');

  const address = member.Address.Model;
  for (const key of ADDRESS_TEXTS) address[key] = read(key);
  address.CityId = Number(read('CityId'));
  address.AreaId = Number(read('AreaId')) || null;
  address.Latitude = numberOrNull(read('Latitude'));
  address.Longitude = numberOrNull(read('Longitude'));
}

/** Values of the church's own fields, as JSON in the query; anything else there counts as none. */
export function customValues(text: string): CustomFieldValue[] | undefined {
  try {
    const values = JSON.parse(text);
    return Array.isArray(values) ? values : undefined;
  } catch {
    return undefined;
  }
}

const numberOrNull = (text: string) => (text && Number.isFinite(Number(text)) ? Number(text) : null);
