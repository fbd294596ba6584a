import { inject, Injectable, Injector } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import {
  defer,
  finalize,
  firstValueFrom,
  from,
  fromEvent,
  map,
  Observable,
  of,
  shareReplay,
  switchMap,
  tap,
  throwError,
} from 'rxjs';
import { Actions } from '../constants/actions';
import { Headers } from '../constants/addresses';
import { Storages } from '../constants/storage-keys';
import { RunningBackgroundTasksService } from '../data/background/running-background-tasks.service';
import { BaseApiService } from '../data/base-api.service';
import { quietly } from '../data/failures';
import { KeyValue } from '../data/key-value';
import { WITHOUT_OVERLAY } from '../data/request-flags';
import { LocationUtility } from '../navigation/location.utility';
import { PnNavigation } from '../navigation/pn-navigation';
import { WINDOW } from '../settings/window';
import { Globals, isSamePerson } from '../state/globals';
import type { ProfileFieldsPermissions, UserRegistrationSettings } from '../state/member-fields';
import type { CurrentUserSettings } from '../state/user-settings';
import { LocalStoreManager } from '../storage/local-store-manager';
import { TokenStorageKeys } from '../storage/token-storage-keys';
import { AuthTempValues } from './auth-temp-values';
import { isMarkedAsUsed, markAsUsed, oneTabAtATime } from './one-tab-at-a-time';
import { OtherTabs } from './other-tabs';
import { LoginResult, parseTokenSet } from './token-set';
import type { UserStateVm } from './user-state-vm';

const { ACCESS_TOKEN, REFRESH_TOKEN, TOKEN_EXPIRES_IN, REMEMBER_ME } = TokenStorageKeys;
const { fcmTokenSentToServer, fcmSavedTopics } = Storages;

/** Without the push keys the next sign-in registers the device for messages again. */
const GONE_AT_SIGN_OUT = [ACCESS_TOKEN, REFRESH_TOKEN, TOKEN_EXPIRES_IN, fcmTokenSentToServer, fcmSavedTopics];

/** A token this close to its end is no longer sent. */
const EXPIRY_MARGIN_IN_SECONDS = 10;

/** In milliseconds. */
const LONGEST_WAIT_FOR_OTHER_TAB = 10_000;

/** In milliseconds. Settings that no page has wanted by then may have changed. */
const LONGEST_AHEAD = 10_000;

interface SettingsAhead {
  church: string;
  token: string | null;
  askedAt: number;
  answer$: Observable<CurrentUserSettings>;
}

/** Owns the signed-in session: its tokens, where they are kept, and the state of the user they belong to. */
@Injectable({ providedIn: 'root' })
export class AuthService extends BaseApiService {
  /** Set to null to have the next caller load the user state anew. */
  userStateVMCache$: Observable<UserStateVm> | null = null;

  private readonly location = inject(LocationUtility);
  private readonly injector = inject(Injector);
  private readonly store = inject(LocalStoreManager);
  private readonly tokens = inject(AuthTempValues);
  /** The church that the shared user state was asked for, and the token that it was asked with. */
  private userStateOf = { church: '', token: null as string | null };
  private settingsAhead: SettingsAhead | null = null;
  private renewal$: Observable<string | null> | null = null;
  private clearing: Promise<void> = Promise.resolve();

  constructor() {
    super('AuthService', 'Account');
    const otherTabs = new OtherTabs(
      this.store,
      this.tokens,
      () => this.leave(),
      () => this.startAnewForOtherPerson(),
    );
    fromEvent<StorageEvent>(inject(WINDOW), 'storage')
      .pipe(takeUntilDestroyed())
      .subscribe((change) => void otherTabs.follow(change));
  }

  private get globals(): Globals {
    return this.injector.get(Globals);
  }

  get isLoggedIn(): boolean {
    return this.tokens.accessToken !== null && !!this.globals.ApplicationSettings;
  }

  /** Takes the stored tokens, then asks once for all callers who is signed in; a visitor who goes on to another church sees that one's settings. */
  getUserStateVm(accessedUrl = '', pnId?: number | string | null): Observable<UserStateVm> {
    return defer(() => this.takeStoredTokens()).pipe(
      switchMap(() => {
        const asked = this.tokens.accessToken;
        return this.sharedUserState(accessedUrl, String(pnId ?? '')).pipe(map((state) => ({ state, asked })));
      }),
      switchMap(({ state, asked }) => {
        const { accessToken } = this.tokens;
        if (state?.IsLoggedIn || accessToken === null) return of(state);
        // Somebody has signed in meanwhile, here or in another tab: "nobody" was not said of them.
        if (accessToken !== asked) return this.getUserStateVm(accessedUrl, pnId);
        void this.clearUserToken();
        return of(state);
      }),
    );
  }

  getCurrentUserSettings(
    churchServiceId?: number | string | null,
    switchToMemberAccessView?: boolean,
  ): Observable<CurrentUserSettings> {
    const ahead = this.settingsAhead;
    this.settingsAhead = null;
    const isAsked = ahead?.church === String(churchServiceId) && ahead?.token === this.tokens.accessToken;
    const isFresh = ahead && performance.now() - ahead.askedAt < LONGEST_AHEAD;
    if (isAsked && isFresh && switchToMemberAccessView === undefined) return ahead.answer$;
    return this.getResultData(
      'GetCurrentUserSettings',
      // Without a wish, the service expects this word.
      { switchToMemberAccessView: String(switchToMemberAccessView) },
      {
        headers: this.getChurchServiceHeader(churchServiceId),
        displayBlockUI: switchToMemberAccessView !== undefined,
      },
    );
  }

  /** Sends what the next page's guard will ask for, while that page's files are still on their way. */
  askUserSettingsAhead(churchServiceId: number | string): void {
    const answer$ = this.getCurrentUserSettings(churchServiceId).pipe(shareReplay(1));
    // A failure is for the guard to deal with.
    answer$.subscribe({ error: () => undefined });
    const { accessToken: token } = this.tokens;
    this.settingsAhead = { church: String(churchServiceId), token, askedAt: performance.now(), answer$ };
  }

  getTenantUserRegistrationSettings(): Observable<UserRegistrationSettings> {
    return this.getResultData('GetTenantUserRegistrationSettings', {}, WITHOUT_OVERLAY);
  }

  getMemberRoleFieldsConfigurations(): Observable<ProfileFieldsPermissions> {
    return this.getResultData('GetMemberRoleFieldsConfigurations', {}, WITHOUT_OVERLAY);
  }

  /** Yields the new token text, or nothing when the server refuses. Use `renewTokens` to have it saved as well. */
  refreshUserToken(): Observable<string | null> {
    const held = new KeyValue(this.tokens.refreshToken, this.tokens.accessToken);
    return this.postResultData<string | null>('RefreshUserToken', held, WITHOUT_OVERLAY).pipe(quietly());
  }

  /**
   * Yields the new token text once the tokens are saved, or null when the server refuses.
   * A refresh token is good for one use, so all who ask at the same time share one renewal.
   */
  renewTokens(): Observable<string | null> {
    return (this.renewal$ ??= defer(() => {
      const spent = { ...this.tokens };
      return oneTabAtATime('verezezo-token-renewal', () => this.renew(spent));
    }).pipe(
      finalize(() => (this.renewal$ = null)),
      shareReplay(1),
    ));
  }

  /** When the request itself fails neither callback runs. */
  refreshUserTokenAndProcessAfterLogin(onSuccess: (token: string) => void, onRefused?: () => void): void {
    this.renewTokens().subscribe({
      next: (token) => (token ? onSuccess(token) : onRefused?.()),
      error: (error) => this.logError('refreshUserTokenAndProcessAfterLogin', error),
    });
  }

  /** Saves the tokens of a successful sign-in and then hands the result on; any other result passes untouched. */
  processAfterLogin<Result extends LoginResult>(result: Result, rememberMe: boolean): Observable<Result> {
    if (result.Type !== 'success') return of(result);
    const tokens = parseTokenSet(result.ResultData?.Token);
    if (!tokens) return throwError(() => 'Received accessToken was empty');
    return defer(() => {
      const expiry = new Date(Date.now() + tokens.expires_in * 1000);
      return from(this.saveLoginDetails(tokens.access_token, tokens.refresh_token, expiry, rememberMe));
    }).pipe(map(() => result));
  }

  async saveLoginDetails(accessToken: string, refreshToken: string, expiry: Date, rememberMe: boolean): Promise<void> {
    Object.assign(this.tokens, { accessToken, refreshToken, tokenExpiresIn: expiry });
    // A sign-in right after a sign-out must not lose its tokens to the clearing that still runs.
    await this.clearing;
    const values = [
      [ACCESS_TOKEN, accessToken],
      [REFRESH_TOKEN, refreshToken],
      [TOKEN_EXPIRES_IN, expiry],
    ] as const;
    for (const [key, value] of values) {
      if (rememberMe) await this.store.setPermanentDataAsync(key, value);
      else this.store.setSyncedSessionData(key, value);
    }
    this.store.setPermanentData(REMEMBER_ME, rememberMe);
  }

  isTokenExpired(expiry: Date | null = this.tokens.tokenExpiresIn): boolean {
    return ((expiry?.getTime() ?? 0) - Date.now()) / 1000 <= EXPIRY_MARGIN_IN_SECONDS;
  }

  async isTokenExpiredAsync(): Promise<boolean> {
    const stored = await this.store.checkIfFoundTokenOnLocalStorage<string>(TOKEN_EXPIRES_IN);
    return this.isTokenExpired(new Date(stored ?? 0));
  }

  /** The sign-in was remembered: its token is not this tab's alone. */
  isUserSaveDataInPermanentStorage(): boolean {
    return this.tokens.accessToken !== this.store.sessionStorage.get(ACCESS_TOKEN);
  }

  async clearUserToken<Value = void>(value?: Value): Promise<Value> {
    Object.assign(this.tokens, { accessToken: null, refreshToken: null, tokenExpiresIn: null });
    this.clearing = this.clearing.then(() => this.forgetPerson());
    await this.clearing;
    return value as Value;
  }

  getChurchServiceHeader(churchServiceId?: number | string | null): KeyValue[] | undefined {
    return churchServiceId ? [new KeyValue(Headers.churchserviceId, churchServiceId)] : undefined;
  }

  private async forgetPerson(): Promise<void> {
    for (const key of GONE_AT_SIGN_OUT) {
      // One entry that can't be removed must not keep the others.
      await this.store.deleteDataAsync(key).catch((error) => this.logError('clearUserToken', error));
    }
    this.store.sessionStorage.clear();
    this.injector.get(RunningBackgroundTasksService).forgetTasks();
    this.globals.clear();
    this.userStateVMCache$ = null;
  }

  private async leave(): Promise<void> {
    await this.clearUserToken();
    void this.injector.get(PnNavigation).leaveSignedOut();
  }

  /** One person's pages must not go on with the tokens of another, who has signed in beside them. */
  private startAnewForOtherPerson(): void {
    const shown = this.globals.currentUserSettingsVm;
    if (!shown) return;
    this.requestUserState('', '')
      .pipe(quietly())
      .subscribe({
        next: (state) => {
          const holder = state?.CurrentUserSettings;
          // The login page leads whoever is signed in to their own dashboard.
          if (holder && !isSamePerson(holder, shown)) this.location.href = Actions.Account.loginUrl;
        },
        error: (error) => this.logError('startAnewForOtherPerson', error),
      });
  }

  private async takeStoredTokens(): Promise<void> {
    const [accessToken, refreshToken, expiry] = await Promise.all(
      [ACCESS_TOKEN, REFRESH_TOKEN, TOKEN_EXPIRES_IN].map((key) => this.store.checkIfFoundTokenOnLocalStorage<string>(key)),
    );
    Object.assign(this.tokens, { accessToken, refreshToken });
    if (expiry) this.tokens.tokenExpiresIn = new Date(expiry);
  }

  private sharedUserState(accessedUrl: string, pnId: string): Observable<UserStateVm> {
    const { accessToken: token } = this.tokens;
    if (pnId !== this.userStateOf.church || token !== this.userStateOf.token) this.userStateVMCache$ = null;
    this.userStateOf = { church: pnId, token };
    return (this.userStateVMCache$ ??= this.requestUserState(accessedUrl, pnId));
  }

  private requestUserState(accessedUrl: string, pnId: string): Observable<UserStateVm> {
    return this.getResultData<UserStateVm>(
      'GetUserStateVm',
      { accessedUrl, pnId },
      { ...WITHOUT_OVERLAY, headers: this.getChurchServiceHeader(pnId) },
    ).pipe(
      tap((state) => {
        // An answer without a state is a failure that the next caller may be spared.
        if (!state) this.userStateVMCache$ = null;
      }),
      shareReplay(1),
    );
  }

  private async renew(spent: AuthTempValues): Promise<string | null> {
    if (await this.takeRenewedTokens(spent)) return this.heldTokenSet();
    const used = this.tokens.refreshToken;
    const token = await firstValueFrom(this.refreshUserToken(), { defaultValue: null });
    // Whoever signed out while the answer was on its way stays signed out.
    if (!token || this.tokens.refreshToken === null) return null;
    const result: LoginResult = { Type: 'success', ResultData: { Token: token, ChurchServiceId: '' } };
    await firstValueFrom(this.processAfterLogin(result, this.isUserSaveDataInPermanentStorage()));
    // Not every service gives a new one each time, and what can be sent again isn't used up.
    if (this.tokens.refreshToken !== used) await markAsUsed(used);
    return token;
  }

  /** True when another tab was first. Its new tokens arrive one by one, and a used one sent again would end the session. */
  private async takeRenewedTokens(spent: AuthTempValues): Promise<boolean> {
    const end = performance.now() + LONGEST_WAIT_FOR_OTHER_TAB;
    for (;;) {
      if (await this.store.checkIfFoundTokenOnLocalStorage(REFRESH_TOKEN)) await this.takeStoredTokens();
      const { refreshToken, tokenExpiresIn } = this.tokens;
      const isOtherTabFirst = refreshToken !== spent.refreshToken || +tokenExpiresIn! !== +spent.tokenExpiresIn!;
      if (isOtherTabFirst && !this.isTokenExpired()) return true;
      if (refreshToken === null || performance.now() > end || !(await isMarkedAsUsed(spent.refreshToken))) return false;
      await new Promise((resolve) => setTimeout(resolve, 50));
    }
  }

  private heldTokenSet(): string {
    const { accessToken, refreshToken, tokenExpiresIn } = this.tokens;
    const secondsLeft = Math.floor((tokenExpiresIn!.getTime() - Date.now()) / 1000);
    return JSON.stringify({ access_token: accessToken, refresh_token: refreshToken, expires_in: secondsLeft });
  }
}
