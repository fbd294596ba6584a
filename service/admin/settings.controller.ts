import {
  type ChurchServiceSettingsDto,
  FirstDayOfTheWeek,
  isWebAddressValid,
  type SavedSettings,
  TimeFormatMode,
} from '@app/admin/records/church-service-settings';
import { Constants } from '@app/core/constants/constants';
import { DateFormatMode, MemberNameDisplayMode, ServiceType } from '@app/core/enums/enums';
import { languages } from '@app/core/translate/languages';
import { textCredits } from '../communication/text-credit';
import { HandledRefusal, Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { administrator, Controller, get, post } from '../framework/method';
import * as is from '../framework/schema';
import { Text } from '../framework/text';
import { churchFields, churchValues, SAVED, withDatesOfCountry } from './church-fields';
import { currencyCodes, currencyList, currencyOf, currencySigns } from './currencies';
import { featuresOff, featureSwitches, sentFeatures } from './features';
import { gradeUpdateDate } from './grade-day';
import { ChurchService, churchServices } from './records';
import { isOwnName } from './site';

const { Constructs, Permissions } = Constants.Security;

const texts = {
  addressTaken: { en: 'Another church has this web address.', ar: 'عنوان الموقع هذا مستخدم لكنيسة أخرى.' },
  addressInvalid: {
    en: "This web address can't be used. It must begin with a letter, hold only letters, digits and hyphens, and not be a reserved word.",
    ar: 'لا يمكن استخدام هذا العنوان. يجب أن يبدأ بحرف إنجليزي، وأن يحتوي على حروف وأرقام وشرطات فقط، وألا يكون كلمة محجوزة.',
  },
  badColor: { en: 'Please write the color as "#" and six digits.', ar: 'من فضلك اكتب اللون بعلامة "#" وست خانات.' },
} satisfies Record<string, Text>;

const TIME_ZONES = [...Intl.supportedValuesOf('timeZone'), 'UTC'];

/** What the answer adds for the page. */
type ToldOnly = 'Id' | 'ShowDeleteServiceBtn' | 'SMSCredit' | 'CanEditUrl' | 'IsShowInVerezezoAppVisible' | 'AvailableCurrencies';

const sentSettings = is.record({
  ...churchFields,
  Directions: is.longText,
  ChurchServiceFeatures: sentFeatures,
  GradeUpdateDate: is.day,
  TimeZoneId: is.text(100),
  // The longest label of a host's name.
  SubDomain: is.text(63),
  MemberNameDisplayMode: is.oneOf(MemberNameDisplayMode),
  DateFormatMode: is.oneOf(DateFormatMode),
  TimeFormatMode: is.oneOf(TimeFormatMode),
  FirstDayOfTheWeek: is.oneOf(FirstDayOfTheWeek),
  EnableNativeName: is.flag,
  Color: is.text(7),
  Language: is.id,
  EnablePasswordComplexity: is.flag,
  ShowInVerezezoApp: is.flag,
  IsFirstLoginRequiredToChangePassword: is.flag,
  SelectedCurrency: is.text(3),
  IsElectionEnabled: is.flag,
} satisfies is.FieldsOf<ChurchServiceSettingsDto, ToldOnly>);

export const settingsController: Controller = {
  GetChurchServiceSetting: get(administrator, settingsOf),

  GetSystemTimeZones: get(administrator, () =>
    TIME_ZONES.map((zone) => ({ Key: zone, Value: zone, Description: zone.replaceAll('_', ' ').replaceAll('/', ' / ') })),
  ),

  Update: post(administrator, (call) => {
    const stored = call.churchService;
    const sent = call.read(sentSettings);
    if (sent.Color && !/^#[0-9a-f]{6}$/i.test(sent.Color)) throw new Refusal(texts.badColor);
    const place = smsCredit(call) > 0 ? { ...sent, CountryId: stored.CountryId } : sent;
    const saved: ChurchService = {
      ...stored,
      ...churchValues(call, place, stored),
      TenantName: hasWebAddress(stored) ? freeWebAddress(call, sent.SubDomain.toLowerCase()) : stored.TenantName,
      Directions: sent.Directions,
      FeaturesOff: featuresOff(sent.ChurchServiceFeatures, stored.FeaturesOff),
      GradesMoveUpOn: sent.GradeUpdateDate?.slice(5) ?? stored.GradesMoveUpOn,
      TimeZoneId: TIME_ZONES.includes(sent.TimeZoneId) ? sent.TimeZoneId : stored.TimeZoneId,
      Language: languages.some(({ id }) => id === sent.Language) ? sent.Language : stored.Language,
      CurrencySymbol: currencySigns[currencyCodes.find((code) => code === sent.SelectedCurrency) ?? currencyOf(stored)],
      MemberNameDisplayMode: sent.MemberNameDisplayMode,
      DateFormatMode: sent.DateFormatMode,
      TimeFormatMode: sent.TimeFormatMode,
      FirstDayOfTheWeek: sent.FirstDayOfTheWeek,
      EnableNativeName: sent.EnableNativeName,
      Color: sent.Color,
      EnablePasswordComplexity: sent.EnablePasswordComplexity,
      ShowInVerezezoApp: sent.ShowInVerezezoApp,
      IsFirstLoginRequiredToChangePassword: sent.IsFirstLoginRequiredToChangePassword,
      IsElectionEnabled: sent.IsElectionEnabled,
    };
    call.store.save(churchServices, withDatesOfCountry(saved));
    return new Success(movedSite(call, stored, saved), { message: SAVED });
  }),
};

function settingsOf(call: Call): ChurchServiceSettingsDto {
  const service = call.churchService;
  return {
    Id: service.Id,
    Directions: service.Directions,
    Name: service.Name,
    CountryId: service.CountryId,
    CityId: service.CityId,
    AreaId: service.AreaId,
    AreaName: service.AreaName,
    ChurchServiceFeatures: featureSwitches(call, service.FeaturesOff, call.store.get(churchServices, service.ParentId)),
    ShowDeleteServiceBtn: service.ParentId === null && call.may(Constructs.AccountOwner, Permissions.Delete),
    PhotoFile: null,
    PhotoPath: service.PhotoPath || null,
    GradeUpdateDate: gradeUpdateDate(call),
    TimeZoneId: service.TimeZoneId,
    SMSCredit: smsCredit(call),
    SubDomain: service.TenantName,
    CanEditUrl: hasWebAddress(service),
    MemberNameDisplayMode: service.MemberNameDisplayMode,
    DateFormatMode: service.DateFormatMode,
    EnableNativeName: service.EnableNativeName,
    Color: service.Color,
    TimeFormatMode: service.TimeFormatMode,
    EmailSenderName: service.EmailSenderName,
    EmailReplyTo: service.EmailReplyTo,
    Language: service.Language,
    AddressLine: service.AddressLine,
    ZipCode: service.ZipCode,
    EnablePasswordComplexity: service.EnablePasswordComplexity,
    ShowInVerezezoApp: service.ShowInVerezezoApp,
    IsShowInVerezezoAppVisible: hasWebAddress(service),
    FirstDayOfTheWeek: service.FirstDayOfTheWeek,
    IsFirstLoginRequiredToChangePassword: service.IsFirstLoginRequiredToChangePassword,
    SelectedCurrency: currencyOf(service),
    AvailableCurrencies: currencyList(call.language),
    IsElectionEnabled: service.IsElectionEnabled,
  };
}

function hasWebAddress(service: Readonly<ChurchService>): boolean {
  return service.ServiceType !== ServiceType.Ministry;
}

/** A church has a credit of its own from its first text message on; until then it may change its country. */
function smsCredit(call: Call): number {
  return call.records(textCredits)[0]?.SmsCredit ?? 0;
}

function freeWebAddress({ store, churchService: own }: Call, name: string): string {
  if (name === own.TenantName) return name;
  if (!isWebAddressValid(name, own.TenantName) || isOwnName(name)) throw new HandledRefusal(texts.addressInvalid);
  if (store.find(churchServices, (one) => one.TenantName === name)) throw new HandledRefusal(texts.addressTaken);
  return name;
}

/** The old address stops answering at once, so a page that was opened there has to move. */
function movedSite(call: Call, before: Readonly<ChurchService>, after: ChurchService): SavedSettings {
  const address = new URL(call.origin);
  if (before.TenantName === after.TenantName || !address.hostname.startsWith(`${before.TenantName}.`)) return {};
  address.hostname = after.TenantName + address.hostname.slice(before.TenantName.length);
  return { TenantUrl: `${address.origin}/${after.Id}/Core/Settings` };
}
