import { defaultLanguage } from '@app/core/translate/languages';
import { type ChurchServiceSettingsDto, FirstDayOfTheWeek, TimeFormatMode } from '../records/church-service-settings';

export const EMPTY_SETTINGS: ChurchServiceSettingsDto = {
  Id: null, Directions: null, Name: null, CountryId: null, CityId: null, AreaId: null, AreaName: null, ChurchServiceFeatures: [],
  ShowDeleteServiceBtn: null, PhotoFile: null, PhotoPath: null, GradeUpdateDate: null, TimeZoneId: null, SMSCredit: null,
  SubDomain: null, CanEditUrl: null, MemberNameDisplayMode: null, DateFormatMode: null, EnableNativeName: false, Color: '',
  TimeFormatMode: TimeFormatMode.TwelveHoursFormat, EmailSenderName: '', EmailReplyTo: '', Language: defaultLanguage.id,
  AddressLine: '', ZipCode: '', EnablePasswordComplexity: false, ShowInVerezezoApp: false, IsShowInVerezezoAppVisible: false,
  FirstDayOfTheWeek: FirstDayOfTheWeek.Monday, IsFirstLoginRequiredToChangePassword: true, SelectedCurrency: null,
  AvailableCurrencies: [], IsElectionEnabled: false,
};
