import { TimeFormatMode } from '@app/admin/records/church-service-settings';
import { DateFormatMode, MemberNameDisplayMode, ServiceType } from '@app/core/enums/enums';
import { kind, Stored } from '../framework/store';

/** A diocese, a church or a ministry; the one without a parent is the account. */
export interface ChurchService extends Stored {
  Name: string;
  ServiceType: ServiceType;
  ParentId: number | null;
  /** The first label of the church's own address; ministries have none. */
  TenantName: string;
  PhotoPath: string;
  Color: string;
  Language: number;
  CountryId: number;
  CityId: number;
  AreaId: number;
  AreaName: string;
  AddressLine: string;
  ZipCode: string;
  DateFormatMode: DateFormatMode;
  TimeFormatMode: TimeFormatMode;
  FirstDayOfTheWeek: number;
  CurrencySymbol: string;
  MemberNameDisplayMode: MemberNameDisplayMode;
  EnableNativeName: boolean;
  EnablePasswordComplexity: boolean;
  IsFirstLoginRequiredToChangePassword: boolean;
  EmailSenderName: string;
  EmailReplyTo: string;
  /** Seen only by its creator and its users. */
  IsPrivateService: boolean;
  /** How people may sign up for the member area by themselves. */
  Registration: { IsCustom: boolean; IsNewAllowed: boolean; IsExistingAllowed: boolean };
  ShowGuestView: boolean;
  /** Standard fields of a person that the account has switched off. */
  HiddenMemberFields: string[];
  Directions: string;
  /** As the settings page shows it. This service keeps one clock for all churches, that of its machine. */
  TimeZoneId: string;
  /** "MM-DD". */
  GradesMoveUpOn: string;
  /** The search for a church finds it by more than its web address. */
  ShowInVerezezoApp: boolean;
  IsElectionEnabled: boolean;
  /** The constructs of the features that are switched off here and below. */
  FeaturesOff: string[];
  /** When the account was given up; nobody enters its church services any more. */
  CancelledOn: string | null;
}

export const churchServices = kind<ChurchService>('churchService');

export { TimeFormatMode };
