import type { RoleType, ServiceType } from '../enums/enums';
import type { MemberFieldConfiguration, MemberFieldSectionDto } from './member-fields';

/** One granted permission. */
export interface LightSecurityPermission {
  SecurityRoleSlug: string;
  SecurityConstructSlug: string;
  SecurityPermissionSlug: string;
}

export interface MenuItem {
  /** Tells the items apart that the menu shows in places of their own. */
  Key: string;
  /** The page's path without the church service id. */
  Url: string;
  /** The label, which is the page's title too. */
  Text: string;
  Icon: string;
  HelpIconTag: string | null;
  /** The phone's tab bar may show it. */
  InTab: boolean;
  Children: MenuItem[] | null;
}

/** A church service that the user may switch to. */
export interface MenuChurchService {
  ChurchServiceId: string;
  ChurchServiceName: string;
  PhotoPath: string;
}

export interface ManageUserChurchServiceInfo {
  MenuChurchServices: MenuChurchService[] | null;
  IsAllMinistriesShownInMenu: boolean;
  CanAddChurchService: boolean;
}

export interface UserMenu {
  MenuItems: MenuItem[] | null;
  /** Not drawn: they title pages that are reached from elsewhere. */
  NotVisibleItems: MenuItem[] | null;
  DashboardUrl: string;
  ChurchServiceId: string;
  /** How many people the church service has. */
  CurrentMembersCount: number;
  LoggedInUserName: string;
  LoggedInUrl: string;
  /** "Unknown" means no photo; the same for the church service's. */
  LoggedInUserPhotoPath: string;
  CurrentServicePhotoPath: string;
  ManageUserChurchServiceInfoViewModel: ManageUserChurchServiceInfo;
}

/** Everything the server says of the signed-in user in the current church service. */
export interface CurrentUserSettings {
  CurrentChurchServiceId: string;
  CurrentChurchServiceName: string;
  CurrentChurchServiceType: ServiceType;
  /** The user's own person record; null for a user without one. */
  CurrentMembeId: number | null;
  CurrentMemberFullName: string;
  /** The user's membership in the church service. */
  CurrentLoggedInUserId: number;
  CurrentLoggedInScId: string;
  UserEmail: string;
  IsUserEmailConfirmed: boolean;
  FullDomainName: string;
  /** The address of the file store, which stored paths follow. */
  AzureUrl: string;

  SecurityRoleSlug: string;
  SecurityRoleType: RoleType;
  LightSecurityPermissions: LightSecurityPermission[] | null;
  MemberFieldsConfigurations: MemberFieldConfiguration[] | null;
  Sections: MemberFieldSectionDto[] | null;

  Menu: UserMenu;
  NotificationCount: number;
  VolunteersCount: number;

  Color: string | null;
  Language: number;
  FirstDayOfTheWeek: number;
  DateStringFormat: string;
  TimeStringFormat: string;
  CurrencySymbol: string;

  /** The member area is shown. */
  IsUserWithMemberAccessView: boolean;
  /** A member who also holds a manager's role. */
  IsMemberAccessHasManagerRole: boolean;
  IsAllowedToShowMemberGuestView: boolean;
  IsChangingPasswordRequired: boolean;
  /** The user's own account waits for approval. */
  IsPendingApproval: boolean;
  /** The church service waits for approval. */
  IsChurchServicePendingApproval: boolean;
  IsMaster: boolean;
  /** A master user acts for this one. */
  IsUserSelectedByMaster: boolean;
  CanDeleteUsers: boolean;
  IsRateAllowed: boolean;

  IsDiocese: boolean;
  /** The current church service is the account's root. */
  IsRootService: boolean;
  HasChildren: boolean;
  IsHierarchical: boolean;
  IsSeparateDbTenantAccess: boolean;
  IsInsideEgypt: boolean;
  IsEuropeanUnionAccount: boolean;
  IsCustomRegistrationEnabled: boolean;
  EnablePasswordComplexity: boolean;
  EnableUsingSsnAccess: boolean;
  IsElectionEnabled: boolean;
  IsGroupEnabled: boolean;
  /** The people count includes archived people. */
  IsArchivedCounted: boolean;
  IsUsedState: boolean;
  IsUsedZipCode: boolean;
  AreaName: string | null;
  CityName: string | null;
}
