import { Location } from '@angular/common';
import { DestroyRef, inject, Injectable } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { NavigationEnd, NavigationStart, Router } from '@angular/router';
import { catchError, concatMap, distinctUntilChanged, EMPTY, map, Observable, of, startWith, switchMap } from 'rxjs';
import { AuthService } from '@app/core/auth/auth.service';
import { AppURLs } from '@app/core/constants/actions';
import { Storages } from '@app/core/constants/storage-keys';
import { quietly } from '@app/core/data/failures';
import { RefusedPageService } from '@app/core/guards/refused-page.service';
import { MenuService } from '@app/core/menu/menu.service';
import { LocationUtility } from '@app/core/navigation/location.utility';
import { PnNavigation } from '@app/core/navigation/pn-navigation';
import type { ApplicationSettings } from '@app/core/state/application-settings';
import { AppRefreshRequest, Globals } from '@app/core/state/globals';
import { ShownView } from '@app/core/state/shown-view';
import type { CurrentUserSettings } from '@app/core/state/user-settings';
import { UrlUtility } from '@app/core/utilities/url.utility';
import { EMPTY_PAGE, leavePage } from './leave-page';

const { NotificationsUrl } = AppURLs.CoreUrls;

/** What a church publishes is for everybody, whichever church they are in. */
const PUBLISHED = /^\/[^/]+\/public\//;

/** What a page's entry in the history says, so that Back brings the view in which the page was shown. */
interface EntryState {
  isMemberView?: boolean;
}

/** Loads the user's settings anew when something asks for it, and when an address leads to another church service or view. */
@Injectable()
export class AppRefresh {
  private readonly location = inject(LocationUtility);
  private readonly url = inject(UrlUtility);
  private readonly globals = inject(Globals);
  private readonly auth = inject(AuthService);
  private readonly menu = inject(MenuService);
  private readonly router = inject(Router);
  private readonly navigation = inject(PnNavigation);
  private readonly refusedPage = inject(RefusedPageService);
  private readonly view = inject(ShownView);
  private readonly address = inject(Location);

  constructor() {
    this.globals.refreshAppAnnounced$
      .pipe(
        // One after the other, so that an older answer never replaces a newer one.
        concatMap((request) => this.refresh(request)),
        takeUntilDestroyed(),
      )
      .subscribe();
    this.globals.userSettingsChanged
      .pipe(
        startWith(undefined),
        map(() => this.globals.currentUserSettingsVm?.CurrentChurchServiceId),
        distinctUntilChanged(),
        switchMap((id) => (id ? this.churchSettings(id) : EMPTY)),
        takeUntilDestroyed(),
      )
      .subscribe((settings) => (this.globals.ApplicationSettings = settings));
    this.router.events.pipe(takeUntilDestroyed()).subscribe((event) => {
      if (event instanceof NavigationStart) void this.followAddress(event);
      if (event instanceof NavigationEnd) this.markEntry(event.url);
    });
    const history = this.address.subscribe(({ url = '' }) => this.followHistory(url));
    inject(DestroyRef).onDestroy(() => history.unsubscribe());
  }

  /** The address leads to another church service than the one that is shown. */
  isServiceChangedInUrl(url: string): boolean {
    const id = this.location.getServiceIdFromUrl(url);
    const current = this.globals.currentUserSettingsVm?.CurrentChurchServiceId;
    return !!id && !!current && id !== String(current);
  }

  /** The browser's address stays as it is until the settings of the other church service or view are there. */
  private async followAddress({ url, navigationTrigger }: NavigationStart): Promise<void> {
    if (PUBLISHED.test(url)) return;
    const isMemberView = !!this.globals.currentUserSettingsVm?.IsUserWithMemberAccessView;
    const isOtherView = navigationTrigger === 'popstate' && this.hasView(url) && this.isEntryOfMemberView !== isMemberView;
    if (!(isOtherView || this.isServiceChangedInUrl(url)) || !(await leavePage(this.router))) return;
    if (isOtherView) this.view.keep(!isMemberView);
    // Back from the record that a notification names, people work on in the church that was open before.
    const church = navigationTrigger === 'popstate' ? this.location.getServiceIdFromUrl(url) : null;
    this.globals.reloadApp(url, null, church);
  }

  private get isEntryOfMemberView(): boolean {
    return !!(this.address.getState() as EntryState | null)?.isMemberView;
  }

  private markEntry(url: string): void {
    const isMemberView = !!this.globals.currentUserSettingsVm?.IsUserWithMemberAccessView;
    if (!this.hasView(url) || this.isEntryOfMemberView === isMemberView) return;
    const state: EntryState = { ...(this.address.getState() as object), isMemberView };
    this.address.replaceState(this.address.path(true), '', state);
  }

  /** Pages for everybody belong to no view, and a person's notifications to both. */
  private hasView(url: string): boolean {
    return this.location.isNeedServiceIdInUrl(url) && !this.isNotifications(url);
  }

  private isNotifications(url: string): boolean {
    return this.location.getUrlWithoutServiceId(this.location.getPrimaryPath(url)) === NotificationsUrl;
  }

  /** A step back that only closes a dialog leaves the page its title. */
  private followHistory(url: string): void {
    if (this.pageOf(url) !== this.pageOf(this.router.url) && !this.isServiceChangedInUrl(url))
      this.navigation.updatePageSetting(url);
  }

  /** Whoever signs in on a site of all churches, or goes on to another church, has those of somebody else. */
  private churchSettings(id: string): Observable<ApplicationSettings> {
    // Gifts must not go on to the former church, not even until the answer is there: without an id they go to the one that is open.
    const forNow = { ...this.globals.ApplicationSettings!, GivingChurchServiceId: '' };
    return this.auth.getUserStateVm('', id).pipe(
      quietly(),
      catchError(() => of(null)),
      map((state) => state?.ApplicationSettings ?? forNow),
      startWith(forNow),
    );
  }

  private refresh({ route, callBack, churchServiceId, needRedirect }: AppRefreshRequest): Observable<unknown> {
    if (route && !churchServiceId && this.isNotifications(route)) {
      void this.navigation.navigateByUrl(NotificationsUrl + this.location.getLocationSearch(route), callBack);
      return EMPTY;
    }
    const target = route || this.router.url;
    return this.auth.getCurrentUserSettings(churchServiceId || this.location.getServiceIdFromUrl(target)).pipe(
      catchError(() => of(null)),
      concatMap(async (user) => {
        if (!user || (needRedirect && !(await this.mayEnter(user)))) return this.stay(target);
        this.useSettings(user);
        if (needRedirect) void this.open(target, callBack, !!route);
      }),
    );
  }

  /** A form of one church service must never be saved into another. */
  private async mayEnter({ CurrentChurchServiceId }: CurrentUserSettings): Promise<boolean> {
    return CurrentChurchServiceId === this.navigation.CurrentChurchServiceId || leavePage(this.router);
  }

  private useSettings(user: CurrentUserSettings): void {
    this.globals.currentUserSettingsVm = user;
    this.menu.set(user.Menu);
  }

  /** The router leaves a page alone that is open already: a wished one is built anew. */
  private async open(target: string, callBack: AppRefreshRequest['callBack'], isWished: boolean): Promise<void> {
    const isOpen = isWished && this.pageOf(target) === this.pageOf(this.router.url);
    if (isOpen && !(await leavePage(this.router))) return;
    await this.navigation.navigateByUrl(target, callBack);
  }

  /** Without new settings everything stays as it was, except that nobody is left on an empty page. */
  private stay(refusedUrl: string): void {
    const user = this.globals.currentUserSettingsVm;
    // Another view was chosen before its settings were asked for.
    if (user?.IsUserWithMemberAccessView) this.view.choose(Storages.userMemberAccessStatus, true);
    else if (user) this.view.keep(false);
    if (this.router.url === EMPTY_PAGE && !this.router.currentNavigation()) this.refusedPage.leave(refusedUrl);
  }

  /** The address without its dialogs, which stand between the path and the query. */
  private pageOf(url: string): string {
    return this.location.getUrlWithoutServiceId(this.location.getPrimaryPath(url) + this.location.getLocationSearch(url));
  }
}
