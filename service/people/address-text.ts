import { Call } from '../framework/call';
import { SystemField } from './field-parts';
import { countryCode, countryName, statesOf } from './places';
import { HomeAddress } from './records';

const joined = (separator: string, ...parts: string[]): string => parts.filter(Boolean).join(separator);

/** The last line of a written address, such as "Alexandria, Virginia 22314"; abroad with the country. */
export function placeLine(
  { churchService, language }: Call,
  address: HomeAddress,
  isReadable: (field: SystemField) => boolean = () => true,
): string {
  const { CountryId } = address;
  // The only state of some countries is called like them.
  const isNamed = CountryId === churchService.CountryId || stateName(address) === countryName(CountryId, 'en');
  return joined(', ', townLine(address, isReadable), !isNamed && isReadable('CityName') ? countryName(CountryId, language) : '');
}

/** The address in one line, precise enough to be found on a map. */
export function addressText(address: HomeAddress): string {
  return address.GeoFormattedAddress || joined(', ', address.AddressLine, townLine(address), countryCode(address.CountryId));
}

function townLine(address: HomeAddress, isReadable: (field: SystemField) => boolean = () => true): string {
  const place = joined(', ', isReadable('AreaName') ? address.AreaName : '', isReadable('CityName') ? stateName(address) : '');
  return joined(' ', place, isReadable('ZipCode') ? address.ZipCode : '');
}

function stateName({ CountryId, CityId }: HomeAddress): string {
  return statesOf(CountryId).find((one) => one.Id === CityId)?.Name ?? '';
}
