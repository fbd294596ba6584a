import { Constants } from '@app/core/constants/constants';
import { DateFormatMode } from '@app/core/enums/enums';
import { Refusal } from '../framework/answer';
import { Call } from '../framework/call';
import * as is from '../framework/schema';
import { Text } from '../framework/text';
import { areaList, countryCode, statesOf } from '../people/places';
import { photoFields, photoPath } from '../shared/photo';
import { ChurchService } from './records';

export const SAVED: Text = { en: 'Saved', ar: 'تم الحفظ' };
export const NAME_MISSING: Text = { en: 'Please enter a name.', ar: 'من فضلك أدخل الاسم.' };
export const BAD_EMAIL: Text = { en: 'Invalid e-mail address.', ar: 'البريد الإلكتروني غير صحيح.' };

/** What the settings page and the church form both send. */
export const churchFields = {
  ...photoFields,
  Name: is.text(),
  CountryId: is.id,
  CityId: is.id,
  AreaId: is.id,
  AreaName: is.text(),
  AddressLine: is.text(500),
  ZipCode: is.text(),
  EmailReplyTo: is.text(),
  EmailSenderName: is.text(),
};

type SentChurch = { [Name in keyof typeof churchFields]: is.Output<(typeof churchFields)[Name]> };

/** The values to store. A state or a city that doesn't lie in the place above it counts as none. */
export function churchValues(call: Call, sent: SentChurch, stored: Readonly<ChurchService> | undefined) {
  const { Name, AreaName, AddressLine, ZipCode, EmailReplyTo } = sent;
  if (!Name) throw new Refusal(NAME_MISSING);
  // A form that doesn't show the address sends the stored one back, whatever it is.
  const isNewAddress = EmailReplyTo && EmailReplyTo !== stored?.EmailReplyTo;
  if (isNewAddress && !Constants.Regex.emailRegex.test(EmailReplyTo)) throw new Refusal(BAD_EMAIL);
  const CountryId = countryCode(sent.CountryId) ? sent.CountryId : (stored ?? call.churchService).CountryId;
  const CityId = statesOf(CountryId).some(({ Id }) => Id === sent.CityId) ? sent.CityId : 0;
  return {
    Name,
    PhotoPath: photoPath(call, sent, stored?.PhotoPath),
    CountryId,
    CityId,
    AreaId: areaList(call.store, CityId).some(({ Key }) => Key === sent.AreaId) ? sent.AreaId : 0,
    AreaName,
    AddressLine,
    ZipCode,
    EmailReplyTo,
    // It goes into a header of the church's mails.
    EmailSenderName: sent.EmailSenderName.replace(/\s+/g, ' '),
  };
}

/** In Egypt the settings page offers no date formats, so a church that was entered as American would keep the American one. */
export function withDatesOfCountry(service: Readonly<ChurchService>): Readonly<ChurchService> {
  const isMonthFirst = service.DateFormatMode === DateFormatMode.UsaFormat;
  const isEgyptian = service.CountryId === Constants.Address.egyptCountryId;
  return isEgyptian && isMonthFirst ? { ...service, DateFormatMode: DateFormatMode.OutsideUsaFormat } : service;
}
