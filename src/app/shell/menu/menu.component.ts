import { NgTemplateOutlet } from '@angular/common';
import {
  afterNextRender,
  ChangeDetectionStrategy,
  Component,
  ElementRef,
  inject,
  Injector,
  signal,
  TemplateRef,
  ViewChild,
} from '@angular/core';
import { takeUntilDestroyed, toSignal } from '@angular/core/rxjs-interop';
import { MatButton, MatIconButton } from '@angular/material/button';
import { MatTooltip } from '@angular/material/tooltip';
import { NavigationEnd, Router } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '@app/core/base/base-component';
import { Actions, AppURLs } from '@app/core/constants/actions';
import { Paths } from '@app/core/constants/fields';
import { Menu } from '@app/core/constants/menu';
import { Storages } from '@app/core/constants/storage-keys';
import { Layers } from '@app/core/layers/layers';
import { pressCount } from '@app/core/layers/press-count';
import { MenuService } from '@app/core/menu/menu.service';
import { NativeApi } from '@app/core/native/native-api';
import { LocationUtility } from '@app/core/navigation/location.utility';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { Globals } from '@app/core/state/globals';
import type { CurrentUserSettings, MenuItem } from '@app/core/state/user-settings';
import { LocalStorageWrapper } from '@app/core/storage/storage-wrapper';
import { ChangeLanguageComponent } from '@app/shared/change-language/change-language.component';
import { ConfirmTemplateComponent } from '@app/shared/dialogs/confirm-template.component';
import { DialogService } from '@app/shared/dialogs/dialog.service';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';
import { IconComponent } from '@app/shared/icon/icon.component';
import { SrcDirective } from '@app/shared/images/src.directive';
import { HelpModalService } from '../help/help-modal.service';
import { OpenGroup, ShellState } from '../layout/shell-state';
import { AccordionMenuService } from './accordion-menu.service';
import { MenuManager } from './menu.manager';
import { MenuAccordion } from './menu-accordion';

/** A group of the menu: the server's item that fills it, and how its header looks. */
interface MenuGroup {
  accordion: MenuAccordion;
  item?: MenuItem;
  icon: string;
  text: string;
  /** Where the guided tour points. */
  tour?: string;
}

const CONFESSIONS: MenuGroup = { accordion: MenuAccordion.Confessions, icon: 'pray', text: 'confession.ConfessionTitle' };

/** The groups below the pages; the settings hold the choice of language and are always there. */
const groupsOf = ({ memberAccessItem, contributionsItem, usresRolesItem, userSettingItem }: MenuService): MenuGroup[] =>
  [
    { accordion: MenuAccordion.MemberAccess, item: memberAccessItem, icon: 'mobile-alt', text: 'memberAccess.memberAccess' },
    { accordion: MenuAccordion.Contributions, item: contributionsItem, icon: 'money-bill-alt', text: 'menu.contributions' },
    {
      accordion: MenuAccordion.Users,
      item: usresRolesItem,
      icon: 'users-cog',
      text: 'menu.usersRolesItem',
      tour: 'users-roles-expansion-panel',
    },
    {
      accordion: MenuAccordion.Settings,
      item: userSettingItem,
      icon: 'cog',
      text: 'menu.Settings',
      tour: 'settings-expansion-panel',
    },
  ].filter(({ accordion, item }) => item || accordion === MenuAccordion.Settings);

/** Items that count what is new, and where the count stands. */
const COUNTS: Readonly<Record<string, 'NotificationCount' | 'VolunteersCount'>> = {
  [AppURLs.CoreUrls.NotificationsUrl]: 'NotificationCount',
  '/member-volunteers': 'VolunteersCount',
};

/** How long a group takes to open. */
const OPENING = 200;

/** The way around the signed-in area: who is signed in and where, the pages, help and the way out. */
@Component({
  selector: 'pn-menu',
  imports: [
    ChangeLanguageComponent,
    ConfirmTemplateComponent,
    IconComponent,
    MatButton,
    MatIconButton,
    MatTooltip,
    NgTemplateOutlet,
    SrcDirective,
    TranslatePipe,
  ],
  templateUrl: './menu.component.html',
  styleUrl: './menu.component.scss',
  host: {
    '[class.folded]': 'isFolded',
    '(pointerdown)': 'holdStill()',
    '(window:focus)': 'useOwnStorage()',
    '(document:visibilitychange)': 'useOwnStorage()',
  },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class MenuComponent extends BaseComponent {
  protected readonly globals = inject(Globals);
  protected readonly menu = inject(MenuService);
  private readonly location = inject(LocationUtility);
  private readonly localStorage = inject(LocalStorageWrapper);
  protected readonly items = toSignal(this.menu.dynamicMenuItems, { initialValue: [] });
  protected groups: MenuGroup[] = [];
  protected readonly confessions = CONFESSIONS;
  protected readonly confessionsItemKey = Menu.Items.ConfessionsItem;
  protected readonly accordions = MenuAccordion;
  protected readonly pressCount = pressCount;
  /** The church service that is being switched to. */
  protected switchingTo = '';

  readonly state = inject(ShellState);
  private readonly navigation = inject(PnNavigation);
  private readonly dialogs = inject(DialogService);
  private readonly layers = inject(Layers);
  private readonly pageDialogs = inject(PnModalService);
  private readonly helpDialog = inject(HelpModalService);
  private readonly accordionPages = inject(AccordionMenuService).accordionPagesUrls();
  private readonly host = inject<ElementRef<HTMLElement>>(ElementRef).nativeElement;
  private readonly injector = inject(Injector);
  private readonly manager = new MenuManager(this);
  private readonly path = signal(this.currentPath);
  private isSupportImportContacts = true;
  private scrolling?: ReturnType<typeof setTimeout>;

  @ViewChild('switchQuestion') private readonly switchQuestion!: TemplateRef<unknown>;

  constructor() {
    super();
    this.draw();
    this.menu.menuChangedAnnounced$.pipe(takeUntilDestroyed()).subscribe(() => this.draw());
    inject(Router)
      .events.pipe(takeUntilDestroyed())
      .subscribe((event) => event instanceof NavigationEnd && this.followPage(event.urlAfterRedirects));
    void this.checkContactsImport(inject(NativeApi, { optional: true }));
  }

  /** Only the icons show. */
  protected get isFolded(): boolean {
    return !this.state.isPhone() && !this.state.isMenuExpanded();
  }

  protected get user(): CurrentUserSettings | null {
    return this.globals.currentUserSettingsVm;
  }

  /** Who isn't only a member can change between the staff's and the member's view. */
  get userSwitcher(): boolean {
    return (
      !this.globals.loggedInMemberAccess || !!this.user?.IsUserWithMemberAccessView || !!this.user?.IsMemberAccessHasManagerRole
    );
  }

  /** There is something to open under the church service's name. */
  get showToggle(): boolean {
    return !!this.menu.manageUserChurchServiceInfo?.CanAddChurchService || this.menu.menuChurchServicesInfo.length > 0;
  }

  protected get showListOrAddService(): boolean {
    const info = this.menu.manageUserChurchServiceInfo;
    return !!info && (!info.IsAllMinistriesShownInMenu || info.CanAddChurchService);
  }

  protected get adminItem(): MenuItem | undefined {
    const item = this.menu.adminItem;
    return item?.Children?.length ? undefined : item;
  }

  protected photoOf(path: string | undefined): string | null {
    return path && path !== Paths.Unknown ? path : null;
  }

  /** In a new tab, too, the page is that of the church service that this one shows. */
  protected addressOf(url: string): string {
    return this.navigation.getUrlWithServiceId(url);
  }

  protected countOf({ Url }: MenuItem): number {
    const field = COUNTS[Url];
    return (field && this.user?.[field]) || 0;
  }

  protected isShown({ Url }: MenuItem): boolean {
    return this.isSupportImportContacts || Url !== Actions.Core.Import.importContactsUrl;
  }

  activateSelectedItemInMenu(url: string): boolean {
    return this.manager.isItemOfPage(url, this.path());
  }

  protected isOpen(group: OpenGroup): boolean {
    return !this.isFolded && this.state.openGroup() === group;
  }

  /** A menu that shows only its icons unfolds first. */
  protected toggleGroup(group: OpenGroup): void {
    const opens = !this.isOpen(group);
    if (opens && this.isFolded) this.state.toggleSideMenu();
    this.state.openGroup.set(opens ? group : null);
    if (opens) this.bringIntoView('.group.open', 'nearest');
  }

  /** An entry that scrolled away between the press and the release would not be clicked. */
  protected holdStill(): void {
    clearTimeout(this.scrolling);
  }

  /** Answers whether the link may do its own work, which is to open another tab. */
  redirectToUrl(url: string, event?: MouseEvent): boolean {
    if (this.globals.isPendingApprovalAndNotAllowedTakeActions) return false;
    if (event?.ctrlKey || event?.metaKey || event?.shiftKey) return true;
    this.layers.askFirst(() => {
      // The page of all gifts may have been opened for one batch.
      const showsPart = url === Actions.Core.Contributions.pageUrl && this.getCurrentPageUrl().includes('?');
      if (showsPart || url !== this.currentPath) void this.navigation.navigateByUrl(url, null, true, true);
      this.state.closeMenuOverPage();
      this.dialogs.closeAll();
    });
    return false;
  }

  navigateToProfilePage(): boolean {
    return this.redirectToUrl(Actions.MemberAccess.profile);
  }

  switchUserAccount(churchServiceId: string): boolean {
    this.navigation.addThatClickFromMenu();
    this.switchingTo = churchServiceId;
    this.manager.switchUserAccount(churchServiceId, () => (this.switchingTo = ''));
    return false;
  }

  openServicesPopup(): void {
    const openDialog = () => this.pageDialogs.openModal(AppURLs.CoreUrls.ServicesUrl);
    const url = this.location.currentUrl;
    const ownUrl = this.navigation.getUrlWithServiceId(url);
    this.state.closeMenuOverPage();
    if (ownUrl === url) openDialog();
    else void this.navigation.navigateByUrl(ownUrl, openDialog);
  }

  switchView(): void {
    if (this.manager.isFirstSwitchOfView)
      this.dialogs.openConfirmMsg({ dialogTemplate: this.switchQuestion, parentComponent: this, size: 'sm' });
    else this.yesExitMode();
    this.state.closeMenuOverPage();
  }

  yesExitMode(): void {
    this.navigation.addThatClickFromMenu();
    this.manager.switchView(() => this.closeConfirmDialog());
  }

  /** The open question puts its own closing here. */
  closeConfirmDialog(): void {}

  help(): void {
    this.state.closeMenuOverPage();
    void this.helpDialog.openDialog();
  }

  changeLanguage(language: ChangeLanguageComponent): void {
    void language.changeLang();
    this.state.closeMenuOverPage();
  }

  logout(): void {
    void this.manager.logout();
  }

  private get currentPath(): string {
    return this.location.getPrimaryPath(this.getCurrentPageUrl());
  }

  /** What depends on the menu's record: the groups, the storage of the church service, and the title, which is an item's text. */
  private draw(): void {
    this.groups = groupsOf(this.menu);
    this.useOwnStorage();
    const showTitle = () => this.navigation.setContentTitle(this.location.pathname, true);
    afterNextRender(showTitle, { injector: this.injector });
  }

  /** All tabs share the key, and another one may show another church service: the key belongs to the tab that is seen. */
  protected useOwnStorage(): void {
    if (document.visibilityState !== 'hidden') this.localStorage.set(Storages.extraKey, this.menu.all?.ChurchServiceId ?? '');
  }

  private followPage(url: string): void {
    this.path.set(this.currentPath);
    const group = this.accordionPages.find(({ Value }) => url.includes(Value))?.Key;
    if (!group) return;
    this.state.openGroup.set(group);
    this.bringIntoView('[aria-current]', 'center');
  }

  private bringIntoView(selector: string, block: ScrollLogicalPosition): void {
    this.holdStill();
    this.scrolling = setTimeout(() => this.host.querySelector(selector)?.scrollIntoView({ behavior: 'smooth', block }), OPENING);
  }

  private async checkContactsImport(phone: NativeApi | null): Promise<void> {
    if (!phone) return;
    this.isSupportImportContacts = false;
    this.isSupportImportContacts = await phone.contact.showImportContacts();
  }
}
