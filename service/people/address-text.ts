import { SystemField } from './field-parts';
import { countryCode, statesOf } from './places';
import { HomeAddress } from './records';

const joined = (separator: string, ...parts: string[]): string => parts.filter(Boolean).join(separator);

/** The last line of an address, such as "Alexandria, Virginia 22314". */
export function placeLine(
  { AreaName, CountryId, CityId, ZipCode }: HomeAddress,
  isReadable: (field: SystemField) => boolean = () => true,
): string {
  const state = statesOf(CountryId).find((one) => one.Id === CityId)?.Name ?? '';
  const place = joined(', ', isReadable('AreaName') ? AreaName : '', isReadable('CityName') ? state : '');
  return joined(' ', place, isReadable('ZipCode') ? ZipCode : '');
}

/** The address in one line, precise enough to be found on a map. */
export function addressText(address: HomeAddress): string {
  return address.GeoFormattedAddress || joined(', ', address.AddressLine, placeLine(address), countryCode(address.CountryId));
}
