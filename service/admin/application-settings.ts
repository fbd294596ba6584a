import { dateFormats, TimeFormatMode } from '@app/admin/records/church-service-settings';
import { Constants } from '@app/core/constants/constants';
import { ServiceType } from '@app/core/enums/enums';
import { ApplicationSettings } from '@app/core/state/application-settings';
import { Call } from '../framework/call';
import { takesGifts } from '../giving/payment-account';
import { PLAYED_PUBLIC_KEY } from '../giving/played/sources';
import { ssnLoginOf } from '../member/church-info';
import { countryId } from '../people/places';
import { PLAYED_MAPS_KEY } from '../people/played-maps';
import { accountOf } from './hierarchy';
import { nameGiver } from './known-services';
import { newChurchService } from './new-church-service';
import { ChurchService } from './records';
import { churchAddress } from './site';

const { Dates, Address } = Constants;

/** What holds on a page of no church: nothing can be joined or given there. */
const NO_CHURCH: ChurchService = {
  ...newChurchService(countryId('US')),
  Id: 0,
  Registration: { IsCustom: false, IsNewAllowed: false, IsExistingAllowed: false },
};

/** The settings that a church service shares between its visitors and its users. */
export function sharedSettings(call: Call, service: Readonly<ChurchService>) {
  const account = accountOf(call.store, service);
  return {
    Color: service.Color,
    Language: service.Language,
    FirstDayOfTheWeek: service.FirstDayOfTheWeek,
    DateStringFormat: dateFormats[service.DateFormatMode],
    TimeStringFormat: service.TimeFormatMode === TimeFormatMode.TwelveHoursFormat ? Dates.time12HFormat : Dates.time24HFormat,
    FullDomainName: churchAddress(call, service),
    IsDiocese: account.ServiceType === ServiceType.Diocese,
    IsInsideEgypt: service.CountryId === Address.egyptCountryId,
    IsCustomRegistrationEnabled: service.Registration.IsCustom,
    EnablePasswordComplexity: service.EnablePasswordComplexity,
    EnableUsingSsnAccess: ssnLoginOf(call.store, service).isOn,
    IsUsedState: true,
    IsUsedZipCode: true,
  };
}

/** What a page may know before anybody has signed in. The service's own site wears no church's name. */
export function applicationSettings(call: Call): ApplicationSettings {
  const church = call.namedChurch ?? call.site.church ?? (call.identity.user && call.knownChurch);
  const service = church ?? call.knownChurch ?? NO_CHURCH;
  const named = church && nameGiver(call, church);
  return {
    ...sharedSettings(call, service),
    Color: church?.Color ?? '',
    ChurchServiceName: named?.Name ?? '',
    LogoPath: named?.PhotoPath ?? '',
    IsInvalidTenant: !call.site.isOwn && !call.site.church,
    IsStandaloneEnabled: !call.site.isOwn,
    ShowGuestView: !call.site.isOwn && service.ShowGuestView,
    IsNewRegistrationEnabled: service.Registration.IsNewAllowed,
    IsExistingRegistrationEnabled: service.Registration.IsExistingAllowed,
    IsGenderEnabledForMemberAccess: true,
    EnableMultiCountries: true,
    CanDonate: !!church && takesGifts(call.store, church.Id),
    DonationLink: null,
    GivingChurchServiceId: String(service.Id || ''),
    StripePublicKey: PLAYED_PUBLIC_KEY,
    GoogleMapApiKey: PLAYED_MAPS_KEY,
  };
}

export { dateFormats };
