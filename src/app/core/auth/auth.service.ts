import { inject, Injectable, Injector } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import {
  defer,
  filter,
  finalize,
  firstValueFrom,
  from,
  fromEvent,
  map,
  Observable,
  of,
  shareReplay,
  Subject,
  switchMap,
  tap,
  throwError,
  timer,
} from 'rxjs';
import { Actions } from '../constants/actions';
import { Headers } from '../constants/addresses';
import { SmartFollowUpStorages, Storages } from '../constants/storage-keys';
import { RunningBackgroundTasksService } from '../data/background/running-background-tasks.service';
import { BaseApiService } from '../data/base-api.service';
import { Connection } from '../data/connection';
import { quietly } from '../data/failures';
import { KeyValue } from '../data/key-value';
import { SILENT, WITHOUT_OVERLAY } from '../data/request-flags';
import { LocationUtility } from '../navigation/location.utility';
import { PnNavigation } from '../navigation/pn-navigation';
import { WINDOW } from '../settings/window';
import { Globals, isSamePerson } from '../state/globals';
import type { ProfileFieldsPermissions, UserRegistrationSettings } from '../state/member-fields';
import type { CurrentUserSettings } from '../state/user-settings';
import { LocalStoreManager } from '../storage/local-store-manager';
import { TokenStorageKeys } from '../storage/token-storage-keys';
import { AuthTempValues, NO_TOKENS, type SessionTokens } from './auth-temp-values';
import { isMarkedAsUsed, markAsUsed, oneTabAtATime } from './one-tab-at-a-time';
import { OtherTabs } from './other-tabs';
import { TokenInHand } from './token-in-hand';
import { LoginResult, parseTokenSet } from './token-set';
import type { UserStateVm } from './user-state-vm';

const { ACCESS_TOKEN, REFRESH_TOKEN, TOKEN_EXPIRES_IN, REMEMBER_ME } = TokenStorageKeys;
const { fcmTokenSentToServer, fcmSavedTopics } = Storages;

const TOKENS = [ACCESS_TOKEN, REFRESH_TOKEN, TOKEN_EXPIRES_IN];

/** Deleted when a session ends, so that the next sign-in registers the device for push messages again. */
const PUSH_KEYS = [fcmTokenSentToServer, fcmSavedTopics];

/** Deleted at sign-out. The last entry names somebody whom the person has called. */
const GONE_AT_SIGN_OUT = [...TOKENS, ...PUSH_KEYS, SmartFollowUpStorages.smartFollowUpObj];

/** An access token that expires within this time is renewed before the next request. */
const EXPIRY_MARGIN_IN_SECONDS = 10;

/** The pause before a busy service is asked a second time, in milliseconds. */
const WAIT_FOR_BUSY = 1000;

/** How long to wait for the tokens that another tab has renewed, in milliseconds. */
const LONGEST_WAIT_FOR_OTHER_TAB = 10_000;

/** In milliseconds. User settings that were requested ahead are used for this long; later they may have changed. */
const LONGEST_AHEAD = 10_000;

interface SettingsAhead {
  church: string;
  token: string | null;
  askedAt: number;
  answer$: Observable<CurrentUserSettings>;
}

/** Owns the signed-in session: its tokens, where they are stored, and the state of their user. */
@Injectable({ providedIn: 'root' })
export class AuthService extends BaseApiService {
  /** The user state that all callers share. When it is set to null, the next caller loads it again. */
  userStateVMCache$: Observable<UserStateVm> | null = null;
  /** Emits when the open page can send requests again: new tokens have come from a sign-in over it or from another tab. */
  readonly signedInAgain = new Subject<void>();

  private readonly location = inject(LocationUtility);
  private readonly injector = inject(Injector);
  private readonly store = inject(LocalStoreManager);
  private readonly tokens = inject(AuthTempValues);
  private readonly inHand = inject(TokenInHand);
  /** The church for which the shared user state was requested, and the access token that was used. */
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
      () => !!this.globals.currentUserSettingsVm,
      (found) => this.takeOver(found).catch((error) => this.logError('takeOver', error)),
    );
    fromEvent<StorageEvent>(inject(WINDOW), 'storage')
      .pipe(takeUntilDestroyed())
      .subscribe((change) => void otherTabs.follow(change));
    fromEvent<PageTransitionEvent>(inject(WINDOW), 'pageshow')
      .pipe(
        filter(({ persisted }) => persisted && this.isLoggedIn),
        takeUntilDestroyed(),
      )
      .subscribe(() => void this.catchUp().catch((error) => this.logError('catchUp', error)));
    // With new tokens, the page loads again what it could not load without a session.
    this.signedInAgain.subscribe(inject(Connection).back);
  }

  private get globals(): Globals {
    return this.injector.get(Globals);
  }

  get isLoggedIn(): boolean {
    return this.tokens.accessToken !== null && !!this.globals.ApplicationSettings;
  }

  /** True when the session has ended while its person's page is still open. */
  get isSessionOver(): boolean {
    return this.tokens.accessToken === null && !!this.globals.currentUserSettingsVm;
  }

  /**
   * Reads the stored tokens and asks the service who is signed in. All callers share one request, as long as the church and the
   * token are the same.
   */
  getUserStateVm(accessedUrl = '', pnId?: number | string | null): Observable<UserStateVm> {
    return defer(async () => this.takeOver(await this.storedTokens())).pipe(
      switchMap(() => {
        const asked = this.tokens.accessToken;
        return this.sharedUserState(accessedUrl, String(pnId ?? '')).pipe(map((state) => ({ state, asked })));
      }),
      switchMap(({ state, asked }) => {
        const { accessToken } = this.tokens;
        // An answer without a state only means that the service is busy.
        if (!state || state.IsLoggedIn || accessToken === null) return of(state);
        // Somebody has signed in since the request, here or in another tab, so the answer "nobody" is about older tokens.
        if (accessToken !== asked) return this.getUserStateVm(accessedUrl, pnId);
        void this.endSession();
        if (!this.globals.currentUserSettingsVm) void this.clearUserToken();
        return of(state);
      }),
    );
  }

  getCurrentUserSettings(
    churchServiceId?: number | string | null,
    switchToMemberAccessView?: boolean,
    isUnasked = false,
  ): Observable<CurrentUserSettings> {
    const ahead = this.settingsAhead;
    this.settingsAhead = null;
    const isAsked = ahead?.church === String(churchServiceId) && ahead?.token === this.tokens.accessToken;
    const isFresh = ahead && performance.now() - ahead.askedAt < LONGEST_AHEAD;
    if (isAsked && isFresh && switchToMemberAccessView === undefined) return ahead.answer$;
    return this.getResultData(
      'GetCurrentUserSettings',
      // When no view is chosen, the service expects the word "undefined".
      { switchToMemberAccessView: String(switchToMemberAccessView) },
      {
        headers: this.getChurchServiceHeader(churchServiceId),
        displayBlockUI: switchToMemberAccessView !== undefined,
        isUnasked,
      },
    );
  }

  /** Requests the user settings while the next page's files are still loading. That page's guard then finds the answer here. */
  askUserSettingsAhead(churchServiceId: number | string): void {
    const answer$ = this.getCurrentUserSettings(churchServiceId).pipe(shareReplay(1));
    // The guard gets the same failure and deals with it.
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
  refreshUserToken({ refreshToken, accessToken }: SessionTokens = this.tokens): Observable<string | null> {
    const held = new KeyValue(refreshToken, accessToken);
    const ask = () => this.postResult<string | null>('RefreshUserToken', held, SILENT);
    return ask().pipe(
      // One "error" may only mean that the service is busy; a second one counts as a refusal.
      switchMap((answer) => (answer.Type === 'error' ? timer(WAIT_FOR_BUSY).pipe(switchMap(ask)) : of(answer))),
      map(({ Type, ResultData }) => (Type === 'error' ? null : ResultData)),
      quietly(),
    );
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

  /** Neither callback runs when the renewal fails without a refusal, as without a connection. */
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

  /** For a sign-in over an open page: the page's own person goes on there, another person starts on a new page. */
  async signInAgain(result: LoginResult, rememberMe: boolean): Promise<void> {
    const isSame = await this.isOfShownPerson(parseTokenSet(result.ResultData?.Token)?.access_token ?? '');
    if (!isSame) this.endTurn();
    await firstValueFrom(this.processAfterLogin(result, rememberMe));
    if (!isSame) return this.startAnew();
    this.signedInAgain.next();
  }

  async saveLoginDetails(accessToken: string, refreshToken: string, expiry: Date, rememberMe: boolean): Promise<void> {
    Object.assign(this.tokens, { accessToken, refreshToken, tokenExpiresIn: expiry });
    // After a sign-out the storage is still being cleared, which would also delete the tokens of a sign-in right after it.
    await this.clearing;
    const values = [
      [ACCESS_TOKEN, accessToken],
      [REFRESH_TOKEN, refreshToken],
      [TOKEN_EXPIRES_IN, expiry],
    ] as const;
    for (const [key, value] of values) await this.keep(key, value, rememberMe);
    this.store.setPermanentData(REMEMBER_ME, rememberMe);
  }

  isTokenExpired(expiry: Date | null = this.tokens.tokenExpiresIn): boolean {
    return ((expiry?.getTime() ?? 0) - Date.now()) / 1000 <= EXPIRY_MARGIN_IN_SECONDS;
  }

  async isTokenExpiredAsync(): Promise<boolean> {
    const stored = await this.store.checkIfFoundTokenOnLocalStorage<string>(TOKEN_EXPIRES_IN);
    return this.isTokenExpired(new Date(stored ?? 0));
  }

  /** True when the person chose to stay signed in: the token then isn't in this tab's session storage. */
  isUserSaveDataInPermanentStorage(): boolean {
    return this.tokens.accessToken !== this.store.sessionStorage.get(ACCESS_TOKEN);
  }

  /** Signs out on this device at once, and tells the service in the background. */
  signOut(fcmToken: string): Promise<void> {
    const [held, isExpired] = [{ ...this.tokens }, this.isTokenExpired()];
    // Pages without the menu don't know the device's token for push messages, so the stored one is used.
    const device = this.store.getDataAsync<string>(fcmTokenSentToServer).catch(() => null);
    if (held.refreshToken) void device.then((stored) => this.inHand.signOut(held, isExpired, fcmToken || (stored ?? '')));
    return this.clearUserToken();
  }

  /**
   * Deletes tokens that the service no longer accepts. Open pages stay as they are, here and in other tabs, since somebody may
   * have typed something there.
   */
  async endSession(): Promise<void> {
    const { accessToken } = this.tokens;
    if (accessToken === null) return;
    const isRemembered = this.isUserSaveDataInPermanentStorage();
    Object.assign(this.tokens, NO_TOKENS);
    this.clearing = this.clearing.then(async () => {
      // Another tab may have stored a new sign-in meanwhile, which must stay.
      if ((await this.store.checkIfFoundTokenOnLocalStorage(ACCESS_TOKEN)) !== accessToken) return;
      for (const key of TOKENS) await this.keep(key, null, isRemembered);
      for (const key of PUSH_KEYS) await this.store.deleteDataAsync(key);
    });
    await this.clearing;
  }

  async clearUserToken<Value = void>(value?: Value): Promise<Value> {
    Object.assign(this.tokens, NO_TOKENS);
    if (this.globals.currentUserSettingsVm) this.endTurn();
    this.clearing = this.clearing.then(() => this.forgetPerson());
    await this.clearing;
    return value as Value;
  }

  getChurchServiceHeader(churchServiceId?: number | string | null): KeyValue[] | undefined {
    return churchServiceId ? [new KeyValue(Headers.churchserviceId, churchServiceId)] : undefined;
  }

  private endTurn(): void {
    const { turn } = this.tokens;
    turn.next(turn.value + 1);
  }

  private async keep(key: string, value: unknown, isRemembered: boolean): Promise<void> {
    if (isRemembered) await this.store.setPermanentDataAsync(key, value);
    else this.store.setSyncedSessionData(key, value);
  }

  private async forgetPerson(): Promise<void> {
    for (const key of GONE_AT_SIGN_OUT) {
      this.store.deleteData(key);
      // When one entry can't be deleted, the others still are.
      await this.store.deleteDataAsync(key).catch((error) => this.logError('clearUserToken', error));
    }
    this.store.sessionStorage.clear();
    this.injector.get(RunningBackgroundTasksService).forgetTasks();
    this.globals.clear();
    this.userStateVMCache$ = null;
  }

  /** When Back shows a page again as it was left, it has heard nothing of a sign-out or another person's sign-in meanwhile. */
  private async catchUp(): Promise<void> {
    this.store.forgetRemoved(TOKENS);
    const found = await this.storedTokens();
    await (found.accessToken ? this.takeOver(found) : this.leave());
  }

  private async leave(): Promise<void> {
    await this.clearUserToken();
    void this.injector.get(PnNavigation).leaveSignedOut();
  }

  /**
   * Uses stored tokens, which may come from another tab. When they belong to another person than the open page, the program
   * starts anew: otherwise the page would send the first person's text in the second one's name. Fails when the service can't
   * say whose tokens they are.
   */
  private async takeOver(found: SessionTokens): Promise<void> {
    const isNew = !!found.accessToken && found.accessToken !== this.tokens.accessToken;
    if (isNew && !(await this.isOfShownPerson(found.accessToken!))) return this.startAnew();
    Object.assign(this.tokens, found);
    if (isNew) this.signedInAgain.next();
  }

  private async isOfShownPerson(accessToken: string): Promise<boolean> {
    const shown = this.globals.currentUserSettingsVm;
    if (!shown) return true;
    const state = await this.inHand.stateOf(accessToken).catch(() => null);
    const holder = state?.CurrentUserSettings;
    if (!holder) throw new Error('Nobody is known by the new tokens.');
    if (!isSamePerson(holder, shown)) return false;
    // When the person now has to choose a new password, the next link that they follow opens the page for it.
    shown.IsChangingPasswordRequired = holder.IsChangingPasswordRequired;
    return true;
  }

  /**
   * Opens the login page, which leads the person who has signed in to their own dashboard. The promise never resolves, so that
   * nothing goes on here until that page has loaded.
   */
  private startAnew(): Promise<never> {
    const tokens = TOKENS.map((key) => [key, this.store.sessionStorage.get(key)] as const);
    // Session storage outlives a reload, and it holds answers that were meant for the first person.
    this.store.sessionStorage.clear();
    for (const [key, value] of tokens) if (value) this.store.sessionStorage.set(key, value);
    // When Back shows this page again as it was left, it would hold the first person's text and the second one's tokens.
    fromEvent(this.injector.get(WINDOW), 'pageshow').subscribe(() => this.location.reload());
    this.location.href = Actions.Account.loginUrl;
    return new Promise(() => {});
  }

  private async storedTokens(): Promise<SessionTokens> {
    const [accessToken, refreshToken, expiry] = await Promise.all(
      TOKENS.map((key) => this.store.checkIfFoundTokenOnLocalStorage<string>(key)),
    );
    return { accessToken, refreshToken, tokenExpiresIn: expiry ? new Date(expiry) : this.tokens.tokenExpiresIn };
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
        // An answer without a state isn't shared, so that the next caller asks again.
        if (!state) this.userStateVMCache$ = null;
      }),
      shareReplay(1),
    );
  }

  private async renew(spent: SessionTokens): Promise<string | null> {
    const latest = await this.latestTokens(spent);
    if (isOther(latest, spent) && !this.isTokenExpired(latest.tokenExpiresIn)) {
      await this.takeOver(latest);
      return this.heldTokenSet();
    }
    const token = await firstValueFrom(this.refreshUserToken(latest), { defaultValue: null });
    // Whoever signed out while the answer was on its way stays signed out. Whoever signed in then keeps their own tokens.
    if (this.tokens.refreshToken !== spent.refreshToken) return this.tokens.refreshToken && this.heldTokenSet();
    if (!token) return null;
    const result: LoginResult = { Type: 'success', ResultData: { Token: token, ChurchServiceId: '' } };
    const isRemembered = this.isUserSaveDataInPermanentStorage();
    // The renewed tokens came from another tab, and may belong to another person.
    if (isOther(latest, spent)) await this.signInAgain(result, isRemembered);
    else await firstValueFrom(this.processAfterLogin(result, isRemembered));
    // Some services don't issue a new refresh token each time. The old one is then still valid and must not be marked.
    if (this.tokens.refreshToken !== latest.refreshToken) await markAsUsed(latest.refreshToken);
    return token;
  }

  /**
   * The newest tokens that are known. When another tab has renewed them first, this waits until all of its new ones have
   * arrived: a refresh token that is sent a second time would end the session.
   */
  private async latestTokens(spent: SessionTokens): Promise<SessionTokens> {
    const end = performance.now() + LONGEST_WAIT_FOR_OTHER_TAB;
    for (;;) {
      const stored = await this.storedTokens();
      const latest = stored.refreshToken ? stored : this.tokens;
      if (isOther(latest, spent) && !this.isTokenExpired(latest.tokenExpiresIn)) return latest;
      const isWaitOver = latest.refreshToken === null || performance.now() > end;
      if (isWaitOver || !(await isMarkedAsUsed(spent.refreshToken))) return latest;
      await new Promise((resolve) => setTimeout(resolve, 50));
    }
  }

  private heldTokenSet(): string {
    const { accessToken, refreshToken, tokenExpiresIn } = this.tokens;
    const secondsLeft = Math.floor((tokenExpiresIn!.getTime() - Date.now()) / 1000);
    return JSON.stringify({ access_token: accessToken, refresh_token: refreshToken, expires_in: secondsLeft });
  }
}

function isOther(one: SessionTokens, other: SessionTokens): boolean {
  return one.refreshToken !== other.refreshToken || +one.tokenExpiresIn! !== +other.tokenExpiresIn!;
}
