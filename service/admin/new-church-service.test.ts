import { TimeFormatMode } from '@app/admin/records/church-service-settings';
import { languages } from '@app/core/translate/languages';
import { countryId } from '../people/places';
import { newChurchService } from './new-church-service';

const { TwelveHoursFormat, TwentyFourHoursFormat } = TimeFormatMode;

it.each([
  ['US', 'en', 'en', TwelveHoursFormat, 'America/New_York'],
  ['US', 'es', 'es', TwelveHoursFormat, 'America/New_York'],
  ['DE', 'de', 'de', TwentyFourHoursFormat, 'Europe/Berlin'],
  ['EG', 'en', 'ar', TwelveHoursFormat, 'Africa/Cairo'],
  ['EG', 'fr', 'fr', TwelveHoursFormat, 'Africa/Cairo'],
])(
  'a church in %s that signs up in "%s" begins in "%s", with its own time and way to write it',
  (country, signedUpIn, begins, hours, zone) => {
    const { Language, TimeFormatMode: time, TimeZoneId } = newChurchService(countryId(country), signedUpIn);
    expect([languages.find(({ id }) => id === Language)?.shortCode, time, TimeZoneId]).toEqual([begins, hours, zone]);
  },
);
