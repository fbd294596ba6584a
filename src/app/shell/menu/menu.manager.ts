import { inject } from '@angular/core';
import { Router } from '@angular/router';
import { catchError, finalize, of, type Subscription } from 'rxjs';
import { AuthService } from '@app/core/auth/auth.service';
import { BaseManager } from '@app/core/base/base-manager';
import { Actions } from '@app/core/constants/actions';
import { Menu } from '@app/core/constants/menu';
import { Storages } from '@app/core/constants/storage-keys';
import { RoleType } from '@app/core/enums/enums';
import { MenuService } from '@app/core/menu/menu.service';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import { Globals } from '@app/core/state/globals';
import { logout } from '@app/core/state/session.actions';
import { ShownView } from '@app/core/state/shown-view';
import type { CurrentUserSettings } from '@app/core/state/user-settings';
import { LocalStoreManager } from '@app/core/storage/local-store-manager';
import { leavePage } from '../layout/leave-page';
import type { MenuComponent } from './menu.component';
import { PnMenuComponent } from './pn-menu.component';

const { userMemberAccessStatus, userManagerAccessStatus } = Storages;

/** A page without an item of its own lights up the item that it is reached from. */
const RELATED_PAGES = [
  ...Menu.ChildUrlsNotDisplayedInMenu.map(({ url, children }) => ({
    isItem: (item: string) => item.includes(url),
    pages: children as readonly string[],
  })),
  {
    isItem: (item: string) => item === Actions.Core.Contributions.onlineGivingUrl,
    pages: [Actions.Core.Contributions.onlineGivingSettingsUrl],
  },
  {
    isItem: (item: string) => item === `/${Actions.Confession.Confessions.confessionPageUrl}`,
    pages: [Actions.Confession.SpiritualExercise.pageUrl],
  },
  { isItem: (item: string) => item === '/Core/Tools', pages: ['/Core/Member/Merge', '/Core/Member/transfer'] },
  ...['/articles', '/list-elections', Actions.Core.MemberAccess.pageUrl].map((url) => ({
    isItem: (item: string) => item === url,
    pages: [`${url}/`],
  })),
  { isItem: (item: string) => item === Actions.Core.Forms.formsPageUrl, pages: [`${Actions.Core.Forms.formsPageUrl}/`] },
];

/** The side menu's logic: which item is lit, the change of church service and of view, and the way out. */
export class MenuManager extends BaseManager<MenuComponent> {
  private readonly account = inject(PnMenuComponent);
  private readonly auth = inject(AuthService);
  private readonly globals = inject(Globals);
  private readonly menu = inject(MenuService);
  private readonly navigation = inject(PnNavigation);
  private readonly router = inject(Router);
  private readonly shownView = inject(ShownView);
  private readonly store = inject(LocalStoreManager);
  private viewChange?: Subscription;

  isItemOfPage(itemUrl: string, path: string): boolean {
    if (!itemUrl) return false;
    return (
      path === itemUrl || RELATED_PAGES.some(({ isItem, pages }) => isItem(itemUrl) && pages.some((page) => path.includes(page)))
    );
  }

  /** The question about typed changes comes while they can still be saved. */
  async logout(): Promise<void> {
    if (await leavePage(this.router, logout)) this.account.logout();
  }

  switchUserAccount(churchServiceId: string, onEnd: () => void): void {
    this.account
      .switchUserAccount(churchServiceId)
      .pipe(finalize(onEnd))
      .subscribe((route) => {
        // The other church service opens in the staff's view.
        this.shownView.choose(userMemberAccessStatus, false);
        this.view.state.closeMenuOverPage();
        this.globals.reloadApp(route, null, churchServiceId);
      });
  }

  /** The question comes with the first change of view after a sign-in; signing out removes the stored answer. */
  get isFirstSwitchOfView(): boolean {
    return this.store.getData(userMemberAccessStatus) === null;
  }

  /** Changes between the staff's and the member's view. Until the server has answered, everything stays as it is. */
  switchView(onDone: () => void): void {
    // The answer to a second press would lead away from the page that is opened after the first.
    if (this.viewChange && !this.viewChange.closed) return;
    const user = this.globals.currentUserSettingsVm;
    const wasManager = this.shownView.is(userManagerAccessStatus);
    const isManagerLeaving = user?.SecurityRoleType === RoleType.Manager && wasManager;
    const keepRole = (isManager: boolean | null | undefined) => this.shownView.choose(userManagerAccessStatus, !!isManager);
    keepRole(user?.IsMemberAccessHasManagerRole);
    this.viewChange = this.auth
      .getCurrentUserSettings(null, !this.globals.loggedInMemberAccess && !isManagerLeaving)
      .pipe(catchError(() => of(null)))
      .subscribe(async (settings) => {
        if (settings) onDone();
        // A second try must start from where the first one did.
        if (!settings || !(await leavePage(this.router))) return keepRole(wasManager);
        this.showView(settings);
      });
  }

  private showView(settings: CurrentUserSettings): void {
    this.globals.currentUserSettingsVm = settings;
    this.globals.myProfileFieldsPermissionsViewModel = null;
    this.shownView.choose(userMemberAccessStatus, settings.IsUserWithMemberAccessView);
    this.menu.set(settings.Menu);
    void this.navigation.navigateByUrl(settings.Menu.DashboardUrl);
  }
}
