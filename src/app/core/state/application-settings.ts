/** The settings of the church service that a page belongs to; visitors have them too. */
export interface ApplicationSettings {
  ChurchServiceName: string;
  LogoPath: string;
  /** The church's web address with its scheme. */
  FullDomainName: string;
  /** A CSS colour such as "#139EAB", or empty. */
  Color: string | null;
  /** The server's id of the default language; 0 means none. */
  Language: number;
  /** 0 is Sunday, 1 Monday. */
  FirstDayOfTheWeek: number;
  DateStringFormat: string;
  TimeStringFormat: string;
  /** The page's host names no known church. */
  IsInvalidTenant: boolean;
  IsDiocese: boolean;
  IsInsideEgypt: boolean;
  /** The site is one church's own and signs up its members instead of new churches. */
  IsStandaloneEnabled: boolean;
  ShowGuestView: boolean;
  IsCustomRegistrationEnabled: boolean;
  IsNewRegistrationEnabled: boolean;
  IsExistingRegistrationEnabled: boolean;
  IsGenderEnabledForMemberAccess: boolean;
  EnablePasswordComplexity: boolean;
  EnableUsingSsnAccess: boolean;
  EnableMultiCountries: boolean;
  IsUsedState: boolean;
  IsUsedZipCode: boolean;
  CanDonate: boolean;
  DonationLink: string | null;
  GivingChurchServiceId: string;
  StripePublicKey: string;
  GoogleMapApiKey: string;
}

/** The app's pages in the stores; a text that contains "NoLink" means there is none. */
export interface AppStoreLinks {
  AndroidStoreLink: string;
  IosStoreLink: string;
}
