import { Location } from '@angular/common';
import { DOCUMENT, inject, Injectable, Injector, NgZone } from '@angular/core';
import { NavigationBehaviorOptions, NavigationExtras, Router } from '@angular/router';
import { catchError, EMPTY, finalize, firstValueFrom } from 'rxjs';
import { AccountService } from '../api/account.service';
import { AuthService } from '../auth/auth.service';
import { AuthTempValues } from '../auth/auth-temp-values';
import { deviceForm } from '../base/device-form';
import { Actions, AppURLs } from '../constants/actions';
import { closeEveryDialog } from '../data/close-open-dialogs';
import { lastPress } from '../layers/first-heard';
import { Layers } from '../layers/layers';
import { Browser } from '../native/device-groups';
import { environment } from '../settings/environment';
import { WINDOW } from '../settings/window';
import { fadeOutLoadingView } from '../start/loading-view';
import { Globals } from '../state/globals';
import { SIGNED_OUT } from '../state/session.actions';
import type { MenuItem } from '../state/user-settings';
import { TranslateService } from '../translate/translate.service';
import { NotificationsUtility } from '../utilities/notifications.utility';
import { ContentTitleService } from './content-title.service';
import { LocationUtility } from './location.utility';
import { settled } from './settled';
import { pageOf } from './shown-url';

const UNAUTHORISED = 401;

/** The way from page to page: adds the church service id, keeps the history in step and sets the title. */
@Injectable({ providedIn: 'root' })
export class PnNavigation {
  private readonly location = inject(LocationUtility);
  private readonly router = inject(Router);
  private readonly address = inject(Location);
  private readonly globals = inject(Globals);
  private readonly contentTitle = inject(ContentTitleService);
  private readonly tokens = inject(AuthTempValues);
  private readonly account = inject(AccountService);
  private readonly zone = inject(NgZone);
  private readonly document = inject(DOCUMENT);
  private readonly window = inject(WINDOW);
  private readonly injector = inject(Injector);
  isLeaving = false;
  private isSigningIn = false;
  /** The press that closed the sign-in. Until the next one, what a page asks for by itself doesn't bring it back. */
  private putOffWith?: number;

  get CurrentChurchServiceId(): string {
    return this.globals.currentUserSettingsVm?.CurrentChurchServiceId ?? '';
  }

  /** Resolves to whether the page opened; a guard may refuse it, and then neither title nor callback follow. */
  async navigateByUrl(
    url: string,
    callback?: (() => void) | null,
    addServiceId = true,
    fromMenu = false,
    replaceUrl = false,
    state: NavigationBehaviorOptions['state'] = {},
  ): Promise<boolean> {
    if (fromMenu || this.router.url.includes(Actions.Account.ChangePassword.changePasswordUrl)) this.addThatClickFromMenu();
    const target = addServiceId ? this.getUrlWithServiceId(url) : url;
    const isOpen = await this.router.navigateByUrl(target, { replaceUrl, state });
    if (isOpen) {
      this.updatePageSetting(target);
      callback?.();
    }
    return isOpen;
  }

  /** For callers outside the framework: page globals, native events, other libraries. */
  navigate(url: string, replaceUrl = false): Promise<boolean> {
    return this.zone.run(() => this.navigateByUrl(url, null, true, false, replaceUrl));
  }

  navigateByUrlInsideZone(url: string, replaceUrl = false): Promise<boolean> {
    return this.navigate(url, replaceUrl);
  }

  /** Opens the address exactly as it is. */
  directNavigateByUrl(url: string): Promise<boolean> {
    return this.router.navigateByUrl(url);
  }

  getUrlWithServiceId(url: string): string {
    return this.location.addServiceIdWhereNeeded(url, this.CurrentChurchServiceId);
  }

  /** Changes the current address in place; a query value of null removes its key. A link that leads on meanwhile isn't overtaken. */
  async updateUrl(extras: NavigationExtras): Promise<boolean> {
    const page = pageOf(this.router);
    while (this.router.currentNavigation()) await settled(this.router);
    if (pageOf(this.router) !== page) return false;
    return this.router.navigate([], { queryParamsHandling: 'merge', replaceUrl: true, ...extras });
  }

  updatePageSetting(url: string): void {
    if (this.globals.currentUserSettingsVm) this.setContentTitle(url);
    this.document.querySelector('.navbar-collapse.show')?.classList.remove('show');
  }

  /** The title of a page is the text of its menu item. */
  setContentTitle(url: string, isFirstLoad = false): void {
    const page = this.location.getUrlWithoutServiceId(url, this.CurrentChurchServiceId);
    const path = this.location.getPrimaryPath(page);
    const item = this.getMenuItem(page) ?? this.getMenuItem(path) ?? this.getMenuItem(path.replace(/\/Index$/, ''));
    this.contentTitle.changeTitle({
      headerText: item ? this.titleOf(item, path) : '',
      internalId: item?.HelpIconTag ?? '',
      isFirstLoad,
    });
    fadeOutLoadingView();
  }

  getMenuItem(url: string): MenuItem | undefined {
    const menu = this.globals.currentUserSettingsVm?.Menu;
    const pages = menu?.MenuItems?.flatMap((item) => (item.Children?.length ? item.Children : item));
    return pages?.findLast((item) => item.Url === url) ?? menu?.NotVisibleItems?.findLast((item) => url.includes(item.Url));
  }

  /** The header then treats the coming page as opened from the menu and shows no back button. */
  addThatClickFromMenu(): void {
    this.document.querySelector('[back-btn]')?.setAttribute('frommenu', 'true');
  }

  /**
   * Several requests may be refused at once, the one that deletes the token too: the first leads to the login page. Where
   * something typed would be lost with the page, or comes back to it, the person signs in over it.
   */
  navigateToLoginIfNotAuthorized(status: number | string | null | undefined, isPageNeeded = false): void {
    if (Number(status) !== UNAUTHORISED || this.isLeaving || this.isSigningIn || this.putOffWith === lastPress()) return;
    this.isSigningIn = !!this.globals.currentUserSettingsVm && (isPageNeeded || this.injector.get(Layers).wouldAsk);
    this.isLeaving = !this.isSigningIn;
    if (this.isLeaving) {
      this.window.stop();
      this.globals.IsUserFired = true;
    }
    const goOn = async () => {
      await this.injector.get(AuthService).endSession();
      await (this.isSigningIn ? this.signInHere() : this.openLoginPage());
    };
    this.deleteRefreshToken()
      .pipe(finalize(() => void goOn().finally(() => (this.isLeaving = this.isSigningIn = false))))
      .subscribe();
  }

  tellSignedOut(): void {
    new NotificationsUtility().showMessage(this.injector.get(TranslateService).instant('login.signedOut'), 'attention');
  }

  navigateToLoginPage(): Promise<boolean> {
    return this.navigate(Actions.Account.loginUrl);
  }

  /** After a sign-out, here or in another tab. No page can refuse to be left. */
  leaveSignedOut(): Promise<boolean> {
    const { loginUrl } = Actions.Account;
    // The next person would find what was typed there, and send it as their own.
    void closeEveryDialog(this.injector);
    // Requests take their church service from the address: the login page must not ask for the one that was left.
    this.address.replaceState(loginUrl);
    return this.router.navigateByUrl(loginUrl, { info: SIGNED_OUT });
  }

  /** A giving page replaces the current page; anything else opens beside it: in the phone's in-app browser or a new window. */
  openUrlInBrowser(url: string, external = this.openUrlInExternalBrowser(url)): void {
    if (!this.location.isWebAddress(url)) return;
    if (external) this.location.href = url;
    else if (environment.isNative) void Browser.openUrlInAppBrowser(url);
    else this.window.open(url, '_blank', 'noopener');
  }

  openUrlInExternalBrowser(url: string): boolean {
    return url.includes('/Giving/');
  }

  private titleOf(item: MenuItem, path: string): string {
    const isDashboardOnPhone = path === AppURLs.CoreUrls.DashboardUrl && (deviceForm.isMobile() || deviceForm.isIpadPortrait());
    return (isDashboardOnPhone && this.globals.currentUserSettingsVm?.CurrentChurchServiceName) || item.Text;
  }

  private async openLoginPage(): Promise<void> {
    if (this.globals.currentUserSettingsVm) this.tellSignedOut();
    void closeEveryDialog(this.injector);
    await this.navigateToLoginPage();
  }

  /** Ends when the person has signed in, or wants to look at the page first. */
  private async signInHere(): Promise<void> {
    const [{ DialogUtilityService }, { SignInAgainComponent }] = await Promise.all([
      import('@app/shared/dialogs/dialog-utility.service'),
      import('@app/public/login/sign-in-again.component'),
    ]);
    const dialogs = this.injector.get(DialogUtilityService);
    const dialog = this.zone.run(() => dialogs.openAnother(SignInAgainComponent, null, 'sm'));
    dialog.beforeClosed().subscribe(() => (this.putOffWith = lastPress()));
    await firstValueFrom(dialog.afterClosed(), { defaultValue: null });
  }

  private deleteRefreshToken() {
    const { refreshToken, accessToken } = this.tokens;
    return refreshToken ? this.account.deleteRefreshToken(refreshToken, accessToken ?? '').pipe(catchError(() => EMPTY)) : EMPTY;
  }
}
