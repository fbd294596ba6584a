import { FirstDayOfTheWeek, TimeFormatMode } from '@app/admin/records/church-service-settings';
import { Constants } from '@app/core/constants/constants';
import { DateFormatMode, MemberNameDisplayMode, ServiceType } from '@app/core/enums/enums';
import { defaultLanguage, languages } from '@app/core/translate/languages';
import { countryCode } from '../people/places';
import { currencyOfCountry, currencySigns } from './currencies';
import { ChurchService } from './records';

/**
 * The settings that a new church starts with, by the customs of its country. `language` is the one in which it signed up;
 * English says nothing, as everybody begins with it.
 */
export function newChurchService(countryId: number, language = ''): Omit<ChurchService, 'Id'> {
  const isAmerican = countryCode(countryId) === 'US';
  const isEgyptian = countryId === Constants.Address.egyptCountryId;
  const chosen = language === defaultLanguage.shortCode ? '' : language;
  const spoken = languages.find(({ shortCode }) => shortCode === (chosen || (isEgyptian && 'ar')));
  return {
    Name: '',
    ServiceType: ServiceType.Church,
    ParentId: null,
    TenantName: '',
    PhotoPath: '',
    Color: '#139EAB',
    Language: (spoken ?? defaultLanguage).id,
    CountryId: countryId,
    CityId: 0,
    AreaId: 0,
    AreaName: '',
    AddressLine: '',
    ZipCode: '',
    DateFormatMode: isAmerican ? DateFormatMode.UsaFormat : DateFormatMode.OutsideUsaFormat,
    TimeFormatMode: countsTo24(countryCode(countryId)) ? TimeFormatMode.TwentyFourHoursFormat : TimeFormatMode.TwelveHoursFormat,
    FirstDayOfTheWeek: isAmerican ? FirstDayOfTheWeek.Sunday : FirstDayOfTheWeek.Monday,
    CurrencySymbol: currencySigns[currencyOfCountry(countryCode(countryId))],
    MemberNameDisplayMode: MemberNameDisplayMode.FirstLast,
    EnableNativeName: false,
    EnablePasswordComplexity: false,
    IsFirstLoginRequiredToChangePassword: false,
    EmailSenderName: '',
    EmailReplyTo: '',
    IsPrivateService: false,
    Registration: { IsCustom: false, IsNewAllowed: true, IsExistingAllowed: true },
    ShowGuestView: true,
    HiddenMemberFields: [],
    Directions: '',
    TimeZoneId: timeZoneOf(countryCode(countryId)),
    GradesMoveUpOn: '09-01',
    ShowInVerezezoApp: true,
    IsElectionEnabled: true,
    FeaturesOff: [],
    CancelledOn: null,
  };
}

/** Where a country has several zones, the one that most of its churches live in. */
const MAIN_ZONES: Readonly<Record<string, string>> = {
  AU: 'Australia/Sydney',
  BR: 'America/Sao_Paulo',
  CA: 'America/Toronto',
  CN: 'Asia/Shanghai',
  DE: 'Europe/Berlin',
  ES: 'Europe/Madrid',
  MX: 'America/Mexico_City',
  PT: 'Europe/Lisbon',
  RU: 'Europe/Moscow',
  US: 'America/New_York',
};

/** What browsers and Node.js know of a country; the compiler doesn't yet. */
const customsOf = (country: string): Intl.Locale & { getHourCycles?(): string[]; getTimeZones?(): string[] } =>
  new Intl.Locale(`und-${country}`);

function timeZoneOf(country: string): string {
  const zones = customsOf(country).getTimeZones?.() ?? [];
  return MAIN_ZONES[country] ?? (zones.length === 1 ? zones[0] : 'UTC');
}

const countsTo24 = (country: string): boolean => customsOf(country).getHourCycles?.()[0] === 'h23';
