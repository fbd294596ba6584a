import { Constants } from '@app/core/constants/constants';
import { DateFormatMode, MemberNameDisplayMode, ServiceType } from '@app/core/enums/enums';
import { defaultLanguage, languages } from '@app/core/translate/languages';
import { countryCode } from '../people/places';
import { ChurchService, TimeFormatMode } from './records';

const SUNDAY = 0;
const MONDAY = 1;

const currencies: Record<string, string> = {
  US: '$',
  EG: 'ج.م',
  GB: '£',
  CA: 'CA$',
  AU: 'A$',
  CH: 'CHF',
  DK: 'kr.',
  BR: 'R$',
  RU: '₽',
  CN: '¥',
};
const EURO = '€';

/** The settings that a new church starts with, by the customs of its country. */
export function newChurchService(countryId: number): Omit<ChurchService, 'Id'> {
  const isAmerican = countryCode(countryId) === 'US';
  const isEgyptian = countryId === Constants.Address.egyptCountryId;
  return {
    Name: '',
    ServiceType: ServiceType.Church,
    ParentId: null,
    TenantName: '',
    PhotoPath: '',
    Color: '#139EAB',
    Language: isEgyptian ? languages.find((language) => language.shortCode === 'ar')!.id : defaultLanguage.id,
    CountryId: countryId,
    CityId: 0,
    AreaId: 0,
    AreaName: '',
    AddressLine: '',
    ZipCode: '',
    DateFormatMode: isAmerican ? DateFormatMode.UsaFormat : DateFormatMode.OutsideUsaFormat,
    TimeFormatMode: TimeFormatMode.TwelveHoursFormat,
    FirstDayOfTheWeek: isAmerican ? SUNDAY : MONDAY,
    CurrencySymbol: currencies[countryCode(countryId)] ?? EURO,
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
    CancelledOn: null,
  };
}
