import { inject, Injectable } from '@angular/core';
import { Title } from '@angular/platform-browser';
import { ActivatedRouteSnapshot, CanActivate, CanActivateChild, Router, RouterStateSnapshot } from '@angular/router';
import { catchError, defer, map, Observable, of, race, shareReplay, switchMap, tap, timer } from 'rxjs';
import { AuthService } from '../auth/auth.service';
import type { UserStateVm } from '../auth/user-state-vm';
import { Actions, NoticePages } from '../constants/actions';
import { QueryStrings } from '../constants/addresses';
import { Connection } from '../data/connection';
import { quietly } from '../data/failures';
import { PnNavigation } from '../navigation/pn-navigation';
import { isEntryOfRefused, MAY_BE_FOR_MEMBERS } from '../navigation/refused-entry';
import { Globals } from '../state/globals';
import { SIGNED_OUT } from '../state/session.actions';
import type { CurrentUserSettings } from '../state/user-settings';
import { TranslateService } from '../translate/translate.service';
import { answerOnce } from './answer-once';
import { paymentProviderReturn } from './payment-provider-return';
import { RefusedPageService } from './refused-page.service';

/** They say what is wrong, so they open whatever is wrong. */
const OPEN_PAGES: string[] = [NoticePages.exception, NoticePages.invalidTenant];

/** Members pass their own addresses on. Where what they lead to is public, visitors have a page for it, too. */
const PUBLIC_FORMS: readonly [RegExp, string][] = [
  [/^\/event\/(?=[^/]+$)/, '/events/'],
  [/^\/articles\/(?=[^/]+$)(?!add$)/, '/public/articles/'],
  [/^\/forms\/(?=[^/]+$)/, '/forms/'],
];

/** In milliseconds. The login page then shows the church that was open. */
const LONGEST_WAIT = 1500;

/** What a guarded page needs to know of the navigation. */
interface Visit {
  url: string;
  churchServiceId: string;
}

/** Loads the church's and the user's settings before a page opens, and decides who may open it. */
@Injectable({ providedIn: 'root' })
export class AuthGuard implements CanActivate, CanActivateChild {
  private readonly router = inject(Router);
  private readonly globals = inject(Globals);
  private readonly auth = inject(AuthService);
  private readonly title = inject(Title);
  private readonly translate = inject(TranslateService);
  private readonly refusedPage = inject(RefusedPageService);
  private readonly connection = inject(Connection);
  private readonly navigation = inject(PnNavigation);

  canActivate(route: ActivatedRouteSnapshot, { url }: RouterStateSnapshot): Observable<boolean> {
    const returnAddress = paymentProviderReturn(url, this.globals.location);
    if (returnAddress) {
      this.globals.location.href = returnAddress;
      return of(false);
    }
    const { requireLogin, anonymousOnly, accessibleForAll } = route.data;
    const visit = { url, churchServiceId: this.churchServiceIdOf(route, url) };
    if (requireLogin) return answerOnce(this.checkPage(visit, false));
    if (anonymousOnly) return answerOnce(this.checkAnonymousPage(visit));
    return accessibleForAll ? answerOnce(this.checkPage(visit, true)) : of(true);
  }

  /** The way from one signed-in page to the next passes the area's own guard no more. */
  canActivateChild(_route: ActivatedRouteSnapshot, { url }: RouterStateSnapshot): boolean {
    const user = this.globals.currentUserSettingsVm;
    return !user || this.checkUser(user, url);
  }

  private churchServiceIdOf(route: ActivatedRouteSnapshot, url: string): string {
    const ofRoute: string | undefined = route.params[QueryStrings.churchId];
    return (
      this.globals.location.getServiceIdFromUrl(url) ||
      (ofRoute !== 'null' && ofRoute) ||
      route.queryParamMap.get(QueryStrings.churchId) ||
      ''
    );
  }

  private checkPage(visit: Visit, isOpenToVisitors: boolean): Observable<boolean> {
    if (this.auth.isLoggedIn) {
      return this.loadUserSettings(visit).pipe(map((user) => this.checkUser(user, visit.url)));
    }
    return this.loadUserState(visit.url, visit).pipe(
      map((state) => {
        if (!state) return false;
        // What is open to visitors is open to another church's users, too.
        const isAllowed = isOpenToVisitors || state.IsUserCanAccessUrl;
        if (state.IsLoggedIn) return this.checkUser(state.CurrentUserSettings, visit.url, isAllowed);
        if (this.globals.ApplicationSettings?.IsInvalidTenant) return this.leaveFor(NoticePages.invalidTenant);
        return isOpenToVisitors || this.sendToLogin(visit.url);
      }),
    );
  }

  private checkAnonymousPage(visit: Visit): Observable<boolean> {
    if (this.router.currentNavigation()?.extras.info === SIGNED_OUT) return this.openSignedOut(visit);
    if (this.globals.IsUserFired) {
      this.globals.IsUserFired = false;
      void this.auth.clearUserToken();
      return of(true);
    }
    if (OPEN_PAGES.includes(this.globals.location.getPrimaryPath(visit.url))) return of(true);
    if (this.auth.isLoggedIn) return this.loadUserSettings(visit).pipe(map(() => this.refusedPage.leave(visit.url)));
    return this.loadUserState('', visit).pipe(
      map((state) => {
        if (!state) return false;
        if (this.globals.ApplicationSettings?.IsInvalidTenant) return this.leaveFor(NoticePages.invalidTenant);
        return !state.IsLoggedIn || this.refusedPage.leave(visit.url);
      }),
    );
  }

  /** Whoever has signed out isn't kept on their page by a dead line. */
  private openSignedOut(visit: Visit): Observable<boolean> {
    const ofSite = this.loadUserState('', visit).pipe(
      quietly(),
      catchError(() => of(null)),
      shareReplay(1),
    );
    // Gifts must not go on to the former church, however late the answer comes.
    ofSite.subscribe();
    return race(ofSite, timer(LONGEST_WAIT)).pipe(map(() => true));
  }

  private checkUser(user: CurrentUserSettings | null, url: string, isAllowed = true): boolean {
    if (!user) return false;
    const { changePasswordUrl } = Actions.Account.ChangePassword;
    if (user.IsChangingPasswordRequired && !this.globals.location.getPrimaryPath(url).includes(changePasswordUrl)) {
      return this.leaveFor(this.globals.location.addServiceIdWhereNeeded(changePasswordUrl, user.CurrentChurchServiceId));
    }
    return isAllowed || this.refusedPage.refuse(url);
  }

  private sendToLogin(url: string): false {
    const replaceUrl = isEntryOfRefused(this.router);
    const publicUrl = this.publicFormOf(url);
    if (publicUrl) {
      void this.router.navigateByUrl(publicUrl, { replaceUrl, state: { [MAY_BE_FOR_MEMBERS]: true } });
      return false;
    }
    this.globals.IsUserFired = true;
    void this.router.navigate([Actions.Account.loginUrl], { queryParams: { [QueryStrings.returnUrl]: url }, replaceUrl });
    return false;
  }

  /** Nothing for a booking's own page. */
  private publicFormOf(url: string): string | undefined {
    const { location } = this.globals;
    const path = location.getUrlWithoutServiceId(location.getPrimaryPath(url));
    const isOfBooking = this.router.parseUrl(url).queryParamMap.has(QueryStrings.bookingId);
    const page = !isOfBooking && PUBLIC_FORMS.find(([own]) => own.test(path));
    return page ? path.replace(...page) : undefined;
  }

  private leaveFor(url: string): false {
    void this.router.navigateByUrl(url, { replaceUrl: isEntryOfRefused(this.router) });
    return false;
  }

  private loadUserSettings({ churchServiceId }: Visit): Observable<CurrentUserSettings | null> {
    const held = this.globals.currentUserSettingsVm;
    if (held) return of(held);
    return this.untilReached(this.auth.getCurrentUserSettings(churchServiceId)).pipe(tap((user) => this.keepUserSettings(user)));
  }

  /** Nothing when the server knows neither a user nor a church, or a user without settings: the exception page then opens. */
  private loadUserState(accessedUrl: string, { churchServiceId }: Visit): Observable<UserStateVm | null> {
    return this.untilReached(this.auth.getUserStateVm(accessedUrl, churchServiceId)).pipe(
      switchMap((state) => (state?.IsLoggedIn === false ? defer(() => this.forgetFormerUser(state)) : of(state))),
      map((state) => {
        if (!state) throw new Error('The service is busy.');
        if (!(state?.IsLoggedIn ? state.CurrentUserSettings : state?.ApplicationSettings)) return this.openExceptionPage();
        if (state.ApplicationSettings) this.globals.ApplicationSettings = state.ApplicationSettings;
        // Pages without a frame, as forms and giving, give the browser's tab no name of their own.
        if (state.ApplicationSettings?.ChurchServiceName) this.title.setTitle(state.ApplicationSettings.ChurchServiceName);
        this.globals.appStoreLinks = state.AppStoreLinks;
        if (state.IsLoggedIn) this.keepUserSettings(state.CurrentUserSettings);
        return state;
      }),
    );
  }

  /** The first page has none below it that could stay while the line is down. */
  private untilReached<Answer>(request: Observable<Answer>): Observable<Answer> {
    return this.router.navigated ? request : request.pipe(this.connection.untilReached());
  }

  /** Whose session has ended leaves the page on which something was typed: a visitor goes on. */
  private async forgetFormerUser(state: UserStateVm): Promise<UserStateVm> {
    if (this.globals.currentUserSettingsVm) {
      this.navigation.tellSignedOut();
      await this.auth.clearUserToken();
    }
    return state;
  }

  private keepUserSettings(user: CurrentUserSettings | null): void {
    if (!user) return;
    this.globals.menuLang = this.translate.getCurrentLanguage() ?? '';
    this.globals.currentUserSettingsVm = user;
  }

  private openExceptionPage(): null {
    if (this.globals.location.pathname !== NoticePages.exception) {
      this.globals.IsUserFired = true;
      this.leaveFor(NoticePages.exception);
    }
    return null;
  }
}
