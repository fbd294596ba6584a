import { countryCode, statesOf } from './places';
import { HomeAddress } from './records';

const joined = (separator: string, ...parts: string[]): string => parts.filter(Boolean).join(separator);

/** The last line of an address, such as "Alexandria, Virginia 22314". */
export function placeLine({ AreaName, CountryId, CityId, ZipCode }: HomeAddress): string {
  const state = statesOf(CountryId).find((one) => one.Id === CityId)?.Name ?? '';
  return joined(' ', joined(', ', AreaName, state), ZipCode);
}

/** The address in one line, precise enough to be found on a map. */
export function addressText(address: HomeAddress): string {
  return address.GeoFormattedAddress || joined(', ', address.AddressLine, placeLine(address), countryCode(address.CountryId));
}
