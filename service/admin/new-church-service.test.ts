import { TimeFormatMode } from '@app/admin/records/church-service-settings';
import { languages } from '@app/core/translate/languages';
import { countryId } from '../people/places';
import { newChurchService } from './new-church-service';

const { TwelveHoursFormat, TwentyFourHoursFormat } = TimeFormatMode;

it.each([
  ['US', 'en', 'en', TwelveHoursFormat],
  ['US', 'es', 'es', TwelveHoursFormat],
  ['DE', 'de', 'de', TwentyFourHoursFormat],
  ['EG', 'en', 'ar', TwelveHoursFormat],
  ['EG', 'fr', 'fr', TwelveHoursFormat],
])(
  'a church in %s that signs up in "%s" begins in "%s", with its own way to write the time',
  (country, signedUpIn, begins, hours) => {
    const { Language, TimeFormatMode: time } = newChurchService(countryId(country), signedUpIn);
    expect([languages.find(({ id }) => id === Language)?.shortCode, time]).toEqual([begins, hours]);
  },
);
