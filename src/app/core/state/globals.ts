import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { Subject } from 'rxjs';
import { Actions } from '../constants/actions';
import { Security } from '../constants/security';
import { Storages } from '../constants/storage-keys';
import { StatusBar } from '../native/device-groups';
import { LocationUtility } from '../navigation/location.utility';
import { shownUrl } from '../navigation/shown-url';
import { PermissionSecurityService } from '../permissions/permission-security.service';
import { environment } from '../settings/environment';
import { LocalStoreManager } from '../storage/local-store-manager';
import { LocalStorageWrapper } from '../storage/storage-wrapper';
import { applyAppColor, headerColor } from '../utilities/theme-color';
import type { ApplicationSettings, AppStoreLinks } from './application-settings';
import type { ProfileFieldsPermissions, UserRegistrationSettings } from './member-fields';
import { ShownView } from './shown-view';
import type { CurrentUserSettings } from './user-settings';

/** Asks the layouts to load the user's settings again and to show a route. */
export interface AppRefreshRequest {
  /** None means the current page. */
  route: string | null;
  callBack: (() => void) | null;
  churchServiceId: string | null;
  needRedirect: boolean;
}

const MONDAY = 1;

/** What every screen needs to know of the church service and of the signed-in user. */
@Injectable({ providedIn: 'root' })
export class Globals {
  readonly defaultAppPrimaryColor = '#139EAB';

  appStoreLinks: AppStoreLinks | null = null;
  UserRegistrationSettingsVm: UserRegistrationSettings | null = null;
  myProfileFieldsPermissionsViewModel: ProfileFieldsPermissions | null = null;
  /** The sign-in ended by force: the login page then clears what is left of it, unless somebody has signed in since. */
  IsUserFired = false;
  /** The language in which the user's menu was loaded. */
  menuLang = '';
  /** The people of the church service; screens that add or remove people keep it current. */
  CurrentMembersCount = 0;
  /** 0 is Sunday, 1 Monday: calendars and date pickers begin their weeks with it. */
  firstDayOfTheWeek = MONDAY;

  private readonly router = inject(Router);
  private readonly permissionSecurity = inject(PermissionSecurityService);
  private readonly store = inject(LocalStoreManager);
  private readonly view = inject(ShownView);
  private readonly settingsChanges = new Subject<void>();
  private readonly churchChanges = new Subject<void>();
  private readonly refreshRequests = new Subject<AppRefreshRequest>();

  readonly userSettingsChanged = this.settingsChanges.asObservable();
  /** Another church service is about to show, to a user or to a visitor. */
  readonly churchChanged$ = this.churchChanges.asObservable();
  readonly refreshAppAnnounced$ = this.refreshRequests.asObservable();
  readonly location = new LocationUtility();

  private applicationSettings: ApplicationSettings | null = null;
  private userSettings: CurrentUserSettings | null = null;

  get localStorage(): LocalStorageWrapper {
    return this.store.localStorage;
  }

  get ApplicationSettings(): ApplicationSettings | null {
    return this.applicationSettings;
  }

  set ApplicationSettings(settings: ApplicationSettings | null) {
    const [before, now] = [this.applicationSettings, settings].map(
      (one) => one && one.GivingChurchServiceId + one.ChurchServiceName,
    );
    // A user's church is told by the user's own settings.
    if (!this.userSettings && isOtherChurch(before, now)) this.churchChanges.next();
    this.applicationSettings = settings;
    this.updateAppColor(this.userSettings?.Color ?? settings?.Color);
    this.setFirstDayOfTheWeek();
  }

  get currentUserSettingsVm(): CurrentUserSettings | null {
    return this.userSettings;
  }

  set currentUserSettingsVm(settings: CurrentUserSettings | null) {
    if (!isSameUserAndView(this.userSettings, settings)) this.myProfileFieldsPermissionsViewModel = null;
    if (isOtherChurch(this.userSettings?.CurrentChurchServiceId, settings?.CurrentChurchServiceId)) this.churchChanges.next();
    this.userSettings = settings;
    if (settings) {
      this.IsUserFired = false;
      this.view.keep(settings.IsUserWithMemberAccessView);
    }
    this.CurrentMembersCount = settings?.Menu?.CurrentMembersCount ?? 0;
    this.permissionSecurity.update();
    this.settingsChanges.next();
    this.setFirstDayOfTheWeek();
    this.updateAppColor(settings?.Color ?? this.applicationSettings?.Color);
  }

  get isCustomRegisterPage(): boolean {
    return this.isOnPage(Actions.CustomRegister.pageUrl) || this.isOnPage(Actions.OldFamilyRegister.pageUrl);
  }

  get isProfilePage(): boolean {
    return this.isOnPage(Actions.MemberAccess.profile);
  }

  get isRenderFormPage(): boolean {
    return this.location.pathname.includes(`/${Actions.Forms.pageUrl}/`);
  }

  get loggedInMemberAccess(): boolean {
    return this.userSettings?.SecurityRoleSlug === Security.DefaultRoles.Member;
  }

  /** The person acting is a member: member rights and the member area's behaviour apply. */
  get memberAccess(): boolean {
    const isRegistering = this.isCustomRegisterPage && !!this.UserRegistrationSettingsVm?.IsCustomRegistrationEnabled;
    return this.loggedInMemberAccess || isRegistering || this.isProfilePage;
  }

  get isDiocese(): boolean {
    return this.currentSetting('IsDiocese');
  }

  get isCustomRegistrationEnabled(): boolean {
    return this.currentSetting('IsCustomRegistrationEnabled');
  }

  getEnablePasswordComplexity(): boolean {
    return this.currentSetting('EnablePasswordComplexity');
  }

  get isPendingApprovalAndNotAllowedTakeActions(): boolean {
    const user = this.userSettings;
    return !!user && user.IsChurchServicePendingApproval && user.IsInsideEgypt && !user.IsMaster;
  }

  clear(): void {
    this.currentUserSettingsVm = null;
    this.menuLang = '';
    this.view.forget();
  }

  reloadApp(
    route: string | null = null,
    callBack: (() => void) | null = null,
    churchServiceId: string | null = null,
    needRedirect = true,
  ): void {
    const target = route && this.location.addServiceIdWhereNeeded(route, churchServiceId);
    this.refreshRequests.next({ route: target, callBack, churchServiceId, needRedirect });
  }

  setFirstDayOfTheWeek(): void {
    this.firstDayOfTheWeek = (this.userSettings ?? this.applicationSettings)?.FirstDayOfTheWeek ?? MONDAY;
  }

  /** The stored colour is the one that the next start begins with. */
  updateAppColor(color: string | null | undefined): void {
    this.store.setPermanentData(Storages.brandedColorKey, color ?? '');
    const shown = color || this.defaultAppPrimaryColor;
    applyAppColor(shown, document, !this.isRenderFormPage);
    if (environment.isNative) void StatusBar.setBackgroundColor(headerColor(document, shown));
  }

  private isOnPage(path: string): boolean {
    return this.location.getPrimaryPath(shownUrl(this.router)).includes(path);
  }

  private currentSetting(name: 'IsDiocese' | 'IsCustomRegistrationEnabled' | 'EnablePasswordComplexity'): boolean {
    return (this.userSettings ?? this.applicationSettings)?.[name] ?? false;
  }
}

/** The first one takes nobody's place. */
function isOtherChurch(before: string | null | undefined, now: string | null | undefined): boolean {
  return !!before && !!now && before !== now;
}

/** Another church service may know the user by another id. Within one only the id tells: a family may share its address. */
export function isSamePerson(
  one: CurrentUserSettings | null | undefined,
  other: CurrentUserSettings | null | undefined,
): boolean {
  const isSame = (part: keyof CurrentUserSettings) => one?.[part] === other?.[part];
  const isOneChurch = !!one?.CurrentChurchServiceId && isSame('CurrentChurchServiceId');
  return isSame('CurrentLoggedInUserId') || (!isOneChurch && !!one?.UserEmail && isSame('UserEmail'));
}

/** Rights on the own profile belong to one user in one view of one church service. */
function isSameUserAndView(one: CurrentUserSettings | null, other: CurrentUserSettings | null): boolean {
  const parts = ['CurrentLoggedInUserId', 'CurrentChurchServiceId', 'IsUserWithMemberAccessView'] as const;
  return parts.every((part) => one?.[part] === other?.[part]);
}
