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
import { quietly, RequestFailure } from '../data/failures';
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

/** Without them the next sign-in registers the device for push messages again. */
const PUSH_KEYS = [fcmTokenSentToServer, fcmSavedTopics];

/** The last one names whom the person called. */
const GONE_AT_SIGN_OUT = [...TOKENS, ...PUSH_KEYS, SmartFollowUpStorages.smartFollowUpObj];

/** A token this close to its end is no longer sent. */
const EXPIRY_MARGIN_IN_SECONDS = 10;

/** The status of a service that can't answer at the moment. */
const BUSY = 503;

/** In milliseconds. */
const WAIT_FOR_BUSY = 1000;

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
  /** A page whose session had ended can send again. */
  readonly signedInAgain = new Subject<void>();

  private readonly location = inject(LocationUtility);
  private readonly injector = inject(Injector);
  private readonly store = inject(LocalStoreManager);
  private readonly tokens = inject(AuthTempValues);
  private readonly inHand = inject(TokenInHand);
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
      () => !!this.globals.currentUserSettingsVm,
      (found) => this.takeOver(found).catch((error) => this.logError('takeOver', error)),
    );
    fromEvent<StorageEvent>(inject(WINDOW), 'storage')
      .pipe(takeUntilDestroyed())
      .subscribe((change) => void otherTabs.follow(change));
    // What a page could not load without a session is loaded now.
    this.signedInAgain.subscribe(inject(Connection).back);
  }

  private get globals(): Globals {
    return this.injector.get(Globals);
  }

  get isLoggedIn(): boolean {
    return this.tokens.accessToken !== null && !!this.globals.ApplicationSettings;
  }

  /** The page still shows the person whose session has ended. */
  get isSessionOver(): boolean {
    return this.tokens.accessToken === null && !!this.globals.currentUserSettingsVm;
  }

  /** Takes the stored tokens, then asks once for all callers who is signed in; a visitor who goes on to another church sees that one's settings. */
  getUserStateVm(accessedUrl = '', pnId?: number | string | null): Observable<UserStateVm> {
    return defer(async () => this.takeOver(await this.storedTokens())).pipe(
      switchMap(() => {
        const asked = this.tokens.accessToken;
        return this.sharedUserState(accessedUrl, String(pnId ?? '')).pipe(map((state) => ({ state, asked })));
      }),
      switchMap(({ state, asked }) => {
        const { accessToken } = this.tokens;
        // Without a state the service has only said that it is busy.
        if (!state || state.IsLoggedIn || accessToken === null) return of(state);
        // Somebody has signed in meanwhile, here or in another tab: "nobody" was not said of them.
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
  refreshUserToken({ refreshToken, accessToken }: SessionTokens = this.tokens): Observable<string | null> {
    const held = new KeyValue(refreshToken, accessToken);
    const isPageOpen = !!this.globals.currentUserSettingsVm;
    // While no page is open, the answer's message would show over the sign-in page that comes next.
    const options = isPageOpen ? WITHOUT_OVERLAY : SILENT;
    const ask = () => this.postResult<string | null>('RefreshUserToken', held, options);
    return ask().pipe(
      switchMap((answer) => (answer.Type === 'error' && !isPageOpen ? timer(WAIT_FOR_BUSY).pipe(switchMap(ask)) : of(answer))),
      map(({ Type, Message, ResultData }) => {
        if (Type !== 'error') return ResultData;
        // While a page is open for somebody, the service is only busy. Otherwise this is its second "error", and a refusal.
        if (isPageOpen) throw new RequestFailure(Message, BUSY);
        return null;
      }),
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

  /** A sign-in over an open page. Whoever it belongs to goes on there; anybody else begins anew. */
  async signInAgain(result: LoginResult, rememberMe: boolean): Promise<void> {
    const isSame = await this.isOfShownPerson(parseTokenSet(result.ResultData?.Token)?.access_token ?? '');
    if (!isSame) this.endTurn();
    await firstValueFrom(this.processAfterLogin(result, rememberMe));
    if (!isSame) return this.startAnew();
    this.signedInAgain.next();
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

  /** The sign-in was remembered: its token is not this tab's alone. */
  isUserSaveDataInPermanentStorage(): boolean {
    return this.tokens.accessToken !== this.store.sessionStorage.get(ACCESS_TOKEN);
  }

  /** Nobody has to wait until the service knows it. */
  signOut(fcmToken: string): Promise<void> {
    const [held, isExpired] = [{ ...this.tokens }, this.isTokenExpired()];
    // Pages outside the menu don't know of the device's push messages.
    const device = this.store.getDataAsync<string>(fcmTokenSentToServer).catch(() => null);
    if (held.refreshToken) void device.then((stored) => this.inHand.signOut(held, isExpired, fcmToken || (stored ?? '')));
    return this.clearUserToken();
  }

  /** The service knows these tokens no more. Other tabs hear it and stay as they are: something may have been typed there. */
  async endSession(): Promise<void> {
    const { accessToken } = this.tokens;
    if (accessToken === null) return;
    const isRemembered = this.isUserSaveDataInPermanentStorage();
    Object.assign(this.tokens, NO_TOKENS);
    this.clearing = this.clearing.then(async () => {
      // Somebody may have signed in beside it.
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

  /**
   * For tokens that came while somebody's page is open. Another person's begin with a new page: with them, this one would send
   * what the first one typed. It fails when nobody can say whose they are.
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
    // Whoever must use a new password by now is led there by the next link.
    shown.IsChangingPasswordRequired = holder.IsChangingPasswordRequired;
    return true;
  }

  /** The login page leads whoever is signed in to their own dashboard. Nothing goes on here until it has come. */
  private startAnew(): Promise<never> {
    const tokens = TOKENS.map((key) => [key, this.store.sessionStorage.get(key)] as const);
    // A reload would leave the answers there that this tab has kept for the first one.
    this.store.sessionStorage.clear();
    for (const [key, value] of tokens) if (value) this.store.sessionStorage.set(key, value);
    // Back would show it again as it was left, with the first one's text and the next one's tokens.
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
        // An answer without a state is a failure that the next caller may be spared.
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
    // Whoever signed out while the answer was on its way stays signed out, and whoever came next keeps their own.
    if (this.tokens.refreshToken !== spent.refreshToken) return this.tokens.refreshToken && this.heldTokenSet();
    if (!token) return null;
    const result: LoginResult = { Type: 'success', ResultData: { Token: token, ChurchServiceId: '' } };
    const isRemembered = this.isUserSaveDataInPermanentStorage();
    // What another tab has stored may be another person's.
    if (isOther(latest, spent)) await this.signInAgain(result, isRemembered);
    else await firstValueFrom(this.processAfterLogin(result, isRemembered));
    // Not every service gives a new one each time, and what can be sent again isn't used up.
    if (this.tokens.refreshToken !== latest.refreshToken) await markAsUsed(latest.refreshToken);
    return token;
  }

  /** Another tab may have been first. Its new tokens arrive one by one, and a used one sent again would end the session. */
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
