import { inject, Injectable } from '@angular/core';
import { BehaviorSubject, combineLatest, map, Observable, startWith, Subject } from 'rxjs';
import { AppURLs } from '../constants/actions';
import { Menu } from '../constants/menu';
import { Globals } from '../state/globals';
import type { ManageUserChurchServiceInfo, MenuChurchService, MenuItem, UserMenu } from '../state/user-settings';

const { Items } = Menu;

/** Shown by the side menu in places of their own. */
const SPECIAL_KEYS: readonly string[] = [
  Items.AdminItem,
  Items.UserSettingsItem,
  Items.UsersRolesItem,
  Items.ContributionsItem,
  Items.MemberAccessMenuItem,
];

/** The phone's bottom tab bar, as the shell and the dialogs need to know it. */
export interface MenuTabs {
  /** Up to this window width the side menu lies over the page and the tab bar shows. */
  readonly widthView: number;
  readonly menuTabsVisiable$: BehaviorSubject<boolean>;
  /** How many menu items the tab bar shows. */
  readonly itemsCount: number;
}

/** The one access point to the menu that the server built for the user. */
@Injectable({ providedIn: 'root' })
export class MenuService {
  private readonly globals = inject(Globals);
  private readonly menuChanges = new Subject<UserMenu>();
  private readonly notificationCounts = new Subject<number>();
  private readonly volunteersCounts = new Subject<number>();

  readonly menuChangedAnnounced$ = this.menuChanges.asObservable();
  readonly notificationCount$ = this.notificationCounts.asObservable();
  readonly volunteersCount$ = this.volunteersCounts.asObservable();

  readonly tabs: MenuTabs = { widthView: 768, menuTabsVisiable$: new BehaviorSubject(false), itemsCount: 3 };

  /** The items of the side menu's main list; those that the tab bar shows are left out while it is there. */
  readonly dynamicMenuItems: Observable<MenuItem[]> = combineLatest([
    this.tabs.menuTabsVisiable$,
    this.menuChanges.pipe(startWith(null)),
  ]).pipe(map(([isTabBarShown]) => this.mainItems(isTabBarShown)));

  get all(): UserMenu | undefined {
    return this.globals.currentUserSettingsVm?.Menu;
  }

  set(menu: UserMenu): void {
    if (!this.globals.currentUserSettingsVm) return;
    this.globals.currentUserSettingsVm.Menu = menu;
    this.menuChanges.next(menu);
  }

  get AllMenuItems(): MenuItem[] {
    return this.all?.MenuItems ?? [];
  }

  /** The items that the tab bar shows, the notifications last. What it shows, and nothing else, is missing from the side menu. */
  get tabItems(): MenuItem[] {
    const isNotifications = ({ Url }: MenuItem) => Url === AppURLs.CoreUrls.NotificationsUrl;
    const pages = this.AllMenuItems.filter((item) => item.InTab && !isNotifications(item) && !SPECIAL_KEYS.includes(item.Key));
    return [...pages.slice(0, this.tabs.itemsCount), ...this.AllMenuItems.filter(isNotifications)];
  }

  get adminItem(): MenuItem | undefined {
    return this.itemOf(Items.AdminItem);
  }

  get userSettingItem(): MenuItem | undefined {
    return this.itemOf(Items.UserSettingsItem);
  }

  get usresRolesItem(): MenuItem | undefined {
    return this.itemOf(Items.UsersRolesItem);
  }

  get contributionsItem(): MenuItem | undefined {
    return this.itemOf(Items.ContributionsItem);
  }

  get memberAccessItem(): MenuItem | undefined {
    return this.itemOf(Items.MemberAccessMenuItem);
  }

  get dashboardUrl(): string {
    return this.all?.DashboardUrl ?? '';
  }

  get manageUserChurchServiceInfo(): ManageUserChurchServiceInfo | undefined {
    return this.all?.ManageUserChurchServiceInfoViewModel;
  }

  get menuChurchServicesInfo(): MenuChurchService[] {
    return this.manageUserChurchServiceInfo?.MenuChurchServices ?? [];
  }

  updateNotificationCount(count: number): void {
    if (this.globals.currentUserSettingsVm) this.globals.currentUserSettingsVm.NotificationCount = count;
    this.notificationCounts.next(count);
  }

  updateVolunteersCount(count: number): void {
    if (this.globals.currentUserSettingsVm) this.globals.currentUserSettingsVm.VolunteersCount = count;
    this.volunteersCounts.next(count);
  }

  private itemOf(key: string): MenuItem | undefined {
    return this.AllMenuItems.find((item) => item.Key === key);
  }

  private mainItems(isTabBarShown: boolean): MenuItem[] {
    const items = this.AllMenuItems.filter((item) => !SPECIAL_KEYS.includes(item.Key));
    if (!isTabBarShown) return items;
    const { tabItems } = this;
    return items.filter((item) => !tabItems.includes(item));
  }
}
