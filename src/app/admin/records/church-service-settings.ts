import { Constants } from '@app/core/constants/constants';
import type { KeyValue } from '@app/core/data/key-value';
import { DateFormatMode, type MemberNameDisplayMode } from '@app/core/enums/enums';
import type { ChurchServiceFeatureDto } from './church-service-feature';

const { Dates, ReservedWord } = Constants;

export enum TimeFormatMode {
  TwelveHoursFormat = 0,
  TwentyFourHoursFormat = 1,
}

export enum FirstDayOfTheWeek {
  Sunday = 0,
  Monday = 1,
}

export const dateFormats: Record<DateFormatMode, string> = {
  [DateFormatMode.OutsideUsaFormat]: Dates.dateFormat,
  [DateFormatMode.UsaFormat]: Dates.usaDateFormat,
  [DateFormatMode.YearMonthDayDashedFormat]: Dates.yearMonthDayDashedFormat,
  [DateFormatMode.DayMonthYearDashedFormat]: Dates.dayMonthYearDashedFormat,
};

/** The settings of one church service. All of it is sent back on saving, also what the page only reads. */
export interface ChurchServiceSettingsDto {
  Id: number | null;
  Directions: string | null;
  Name: string | null;
  CountryId: number | null;
  /** The state or province. */
  CityId: number | null;
  /** The city; 0 for none, null for a typed one. */
  AreaId: number | null;
  AreaName: string | null;
  ChurchServiceFeatures: ChurchServiceFeatureDto[];
  ShowDeleteServiceBtn: boolean | null;
  PhotoFile: string | null;
  PhotoPath: string | null;
  /** "YYYY-MM-DD"; only the day and the month count. */
  GradeUpdateDate: string | null;
  TimeZoneId: string | null;
  /** The country can't be changed while there is any. */
  SMSCredit: number | null;
  SubDomain: string | null;
  CanEditUrl: boolean | null;
  MemberNameDisplayMode: MemberNameDisplayMode | null;
  DateFormatMode: DateFormatMode | null;
  EnableNativeName: boolean;
  Color: string | null;
  TimeFormatMode: TimeFormatMode;
  EmailSenderName: string | null;
  EmailReplyTo: string | null;
  Language: number;
  AddressLine: string | null;
  ZipCode: string | null;
  EnablePasswordComplexity: boolean;
  ShowInVerezezoApp: boolean;
  IsShowInVerezezoAppVisible: boolean;
  FirstDayOfTheWeek: FirstDayOfTheWeek;
  IsFirstLoginRequiredToChangePassword: boolean;
  SelectedCurrency: string | null;
  AvailableCurrencies: KeyValue<string, string>[] | null;
  IsElectionEnabled: boolean;
}

export interface SavedSettings {
  /** The church's new address, when the page was opened at the old one. */
  TenantUrl?: string;
}

/** A church that has a web address can't give it up. */
export function isWebAddressValid(typed: string | null, loaded: string | null): boolean {
  if (!typed) return !loaded;
  const reserved: readonly string[] = ReservedWord.subDomains;
  return !reserved.includes(typed.toLowerCase()) && /^[a-z][a-z0-9-]*$/i.test(typed);
}
