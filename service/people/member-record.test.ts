import { internationalNumber } from './member-record';
import { countryId } from './places';

it.each([
  ['571 555 1469', 'US', '+15715551469'],
  ['1 571 555 1469', 'US', '+15715551469'],
  ['0100 555 0123', 'EG', '+201005550123'],
  ['201005550123', 'EG', '+201005550123'],
  ['0020 100 555 0123', 'US', '+201005550123'],
  ['392 123 4567', 'IT', '+393921234567'],
])('%s in %s is dialled as %s', (written, country, expected) => {
  expect(internationalNumber(written, countryId(country))).toBe(expected);
});
