import { TestBed } from '@angular/core/testing';
import { firstValueFrom } from 'rxjs';
import { LocationUtility } from '../navigation/location.utility';
import { PnNavigation } from '../navigation/pn-navigation';
import { Globals } from '../state/globals';
import { PlayedServer, playServer, settle } from '../testing/data-layer';
import { AuthService } from './auth.service';
import { AuthTempValues } from './auth-temp-values';
import { LoginResult } from './token-set';

const HOUR = 3600;
const signedIn = (name: string): LoginResult => ({
  Type: 'success',
  ResultData: { Token: JSON.stringify({ access_token: name, refresh_token: `${name}-refresh`, expires_in: HOUR }) },
});

/** What this tab hears when another one changes local storage. */
async function hear(key: string, newValue: unknown, oldValue: unknown = null): Promise<void> {
  const text = (value: unknown) => (value === null ? null : JSON.stringify(value));
  window.dispatchEvent(new StorageEvent('storage', { key, newValue: text(newValue), oldValue: text(oldValue) }));
  await settle();
}

describe('AuthService', () => {
  let server: PlayedServer;
  let auth: AuthService;
  let tokens: AuthTempValues;
  const navigation = { leaveSignedOut: vi.fn(), navigateToLoginIfNotAuthorized: vi.fn() };
  const signIn = (name: string, rememberMe: boolean) => firstValueFrom(auth.processAfterLogin(signedIn(name), rememberMe));

  beforeEach(() => {
    localStorage.clear();
    sessionStorage.clear();
    vi.clearAllMocks();
    server = playServer({ provide: PnNavigation, useValue: navigation });
    auth = TestBed.inject(AuthService);
    tokens = TestBed.inject(AuthTempValues);
  });

  afterEach(() => {
    vi.useRealTimers();
    vi.unstubAllGlobals();
  });

  it.each([true, false])('keeps a sign-in where the person chose (remembered: %s), also after a renewal', async (remembered) => {
    const isInSession = () => sessionStorage.getItem('access_token') !== null;
    await signIn('a', remembered);
    expect(auth.isUserSaveDataInPermanentStorage()).toBe(remembered);
    expect(isInSession()).toBe(!remembered);
    const renewed = firstValueFrom(auth.renewTokens());
    await settle();
    server.answer('RefreshUserToken', signedIn('b').ResultData.Token);
    await renewed;
    expect(tokens.accessToken).toBe('b');
    expect(isInSession()).toBe(!remembered);
    expect(localStorage.getItem('remember_me')).toBe(String(remembered));
  });

  it('hands on settings that were asked for ahead: once, to the same person in the same church', async () => {
    const asked = async (church: string) => {
      auth.getCurrentUserSettings(church).subscribe();
      await settle();
      return server.requests('GetCurrentUserSettings').length;
    };
    const askAhead = async () => {
      auth.askUserSettingsAhead('12');
      await settle();
      server.answer('GetCurrentUserSettings', {});
    };
    await signIn('a', true);
    await askAhead();
    expect([await asked('12'), await asked('12')]).toEqual([0, 1]);
    await askAhead();
    expect(await asked('13')).toBe(1);
    await askAhead();
    await signIn('b', true);
    expect(await asked('12')).toBe(1);
  });

  it('renews at once, time after time, where the service keeps the token for renewals', async () => {
    const held: { name: string }[] = [];
    const request = async (name: string, ...[options, work = options]: (() => unknown)[]) => held.push({ name }) && work();
    vi.stubGlobal('navigator', Object.assign(Object.create(navigator), { locks: { request, query: async () => ({ held }) } }));
    await signIn('a', true);
    for (const _ of [1, 2]) {
      const renewed = firstValueFrom(auth.renewTokens());
      await vi.waitFor(() => server.answer('RefreshUserToken', signedIn('a').ResultData.Token));
      expect(await renewed).toContain('a-refresh');
    }
  });

  it.each([
    [{ Type: 'modelStateError', ResultData: [] } as LoginResult, undefined],
    [{ Type: 'success', ResultData: { Token: '{}' } } as LoginResult, 'Received accessToken was empty'],
    [{ Type: 'success', ResultData: null } as LoginResult, 'Received accessToken was empty'],
  ])('stores nothing of %j', async (result, failure) => {
    const outcome = firstValueFrom(auth.processAfterLogin(result, true));
    await (failure ? expect(outcome).rejects.toBe(failure) : expect(outcome).resolves.toBe(result));
    expect(localStorage).toHaveLength(0);
  });

  it('counts a token with ten seconds left as expired', async () => {
    vi.useFakeTimers({ toFake: ['Date'], now: 0 });
    expect([10_000, 10_500].map((end) => auth.isTokenExpired(new Date(end)))).toEqual([true, false]);
    expect(await auth.isTokenExpiredAsync()).toBe(true);
    await signIn('a', true);
    expect(await auth.isTokenExpiredAsync()).toBe(false);
  });

  it('asks once who is signed in, until the session is cleared', async () => {
    await signIn('a', true);
    const states: unknown[] = [];
    const ask = () => auth.getUserStateVm('/home').subscribe((state) => states.push(state));
    ask();
    ask();
    await settle();
    server.answer('GetUserStateVm?accessedUrl=%2Fhome&pnId=', { IsLoggedIn: true });
    ask();
    await settle();
    expect(states).toHaveLength(3);
    expect(await auth.clearUserToken('done')).toBe('done');
    ask();
    await settle();
    expect(server.requests('GetUserStateVm')).toHaveLength(1);
  });

  it('asks again for a visitor who goes on to another church', async () => {
    const churches: unknown[] = [];
    for (const church of ['a', 'a', 'b', '']) {
      auth.getUserStateVm('', church).subscribe();
      await settle();
      churches.push(
        server.requests('GetUserStateVm').map(({ request }) => new URL(request.urlWithParams).searchParams.get('pnId')),
      );
    }
    expect(churches).toEqual([['a'], [], ['b'], ['']]);
  });

  it('drops the tokens when the server knows nobody by them, and keeps those of a sign-in right after', async () => {
    await signIn('old', true);
    auth.getUserStateVm().subscribe();
    await settle();
    server.answer('GetUserStateVm', { IsLoggedIn: false });
    expect(tokens.accessToken).toBeNull();
    await signIn('new', true);
    await settle();
    expect(tokens.accessToken).toBe('new');
    expect(localStorage.getItem('preferences.access_token')).toBe('"new"');
  });

  it('asks anew once another tab has signed in: "nobody" was not said of that person', async () => {
    const states: unknown[] = [];
    const ask = () => auth.getUserStateVm().subscribe((state) => states.push(state));
    ask();
    await settle();
    server.answer('GetUserStateVm', { IsLoggedIn: false });
    localStorage.setItem('preferences.access_token', '"beside"');
    ask();
    await settle();
    server.answer('GetUserStateVm', { IsLoggedIn: true });
    expect(states).toEqual([{ IsLoggedIn: false }, { IsLoggedIn: true }]);
    expect(localStorage.getItem('preferences.access_token')).toBe('"beside"');
  });

  it('leaves nothing of the person behind at a sign-out', async () => {
    await signIn('a', false);
    sessionStorage.setItem('CoreMemberList', '{}');
    await auth.clearUserToken();
    expect(sessionStorage).toHaveLength(0);
    expect(Object.keys(localStorage).filter((key) => /token|expires/.test(key))).toEqual([]);
    expect(localStorage.getItem('remember_me')).toBe('false');
  });

  it('does not sign in again by a renewal that is answered after the sign-out', async () => {
    await signIn('a', true);
    const renewed = firstValueFrom(auth.renewTokens());
    await settle();
    await auth.clearUserToken();
    server.answer('RefreshUserToken', signedIn('b').ResultData.Token);
    expect([await renewed, tokens.accessToken, sessionStorage.length]).toEqual([null, null, 0]);
  });

  describe('other tabs', () => {
    it('takes over a sign-in for the session and the renewal of a remembered one', async () => {
      await hear('preferences.access_token', 'renewed', 'old');
      await hear('preferences.expires_in', new Date(5000), new Date(0));
      expect([tokens.accessToken, tokens.tokenExpiresIn]).toEqual(['renewed', new Date(5000)]);
      await hear('addToSessionStorage', { key: 'access_token', data: 'theirs' });
      expect([tokens.accessToken, sessionStorage.getItem('access_token')]).toEqual(['theirs', '"theirs"']);
    });

    it.each([
      ['ann', 'theirs', 0],
      ['bob', 'a', 1],
    ])('asks whose the new tokens are before a page of Ann sends with them: %s', async (holder, held, newPages) => {
      await signIn('a', true);
      const location = TestBed.inject(LocationUtility);
      const openPage = vi.spyOn(location, 'href', 'set').mockReturnValue();
      const reload = vi.spyOn(location, 'reload').mockReturnValue();
      const ofFamily = { CurrentChurchServiceId: '5', UserEmail: 'family@example.org' };
      TestBed.inject(Globals).currentUserSettingsVm = { ...ofFamily, CurrentLoggedInUserId: 'ann' } as never;
      await hear('preferences.access_token', 'theirs');
      await hear('preferences.refresh_token', 'theirs-refresh');
      await hear('preferences.expires_in', new Date(Date.now() + 60_000));
      expect(tokens.accessToken).toBe('a');
      const CurrentUserSettings = { ...ofFamily, CurrentLoggedInUserId: holder, IsChangingPasswordRequired: true };
      const { request } = server.answer('GetUserStateVm', { IsLoggedIn: true, CurrentUserSettings });
      await settle();
      expect(request.headers.get('Authorization')).toBe('Bearer theirs');
      // Somebody presses Back.
      window.dispatchEvent(new Event('pageshow'));
      expect([tokens.accessToken, openPage.mock.calls.length, reload.mock.calls.length]).toEqual([held, newPages, newPages]);
      expect(!!TestBed.inject(Globals).currentUserSettingsVm?.IsChangingPasswordRequired).toBe(holder === 'ann');
    });

    it('stays as it is when the service ends the session, and hears nothing of a busy moment', async () => {
      await signIn('a', true);
      localStorage.setItem('preferences.fcm_token_sent_to_server', '"device"');
      auth.getUserStateVm().subscribe();
      await settle();
      server.answer('GetUserStateVm', null, { Type: 'error' });
      expect(tokens.accessToken).toBe('a');
      await hear('preferences.access_token', null, 'a');
      await auth.endSession();
      expect([tokens.accessToken, localStorage.getItem('preferences.access_token')]).toEqual([null, 'null']);
      // Otherwise whoever signs in next gets no push messages.
      expect(localStorage.getItem('preferences.fcm_token_sent_to_server')).toBeNull();
      expect(navigation.leaveSignedOut).not.toHaveBeenCalled();
    });

    it('keeps its own session when a remembered sign-in is renewed beside it', async () => {
      await signIn('mine', false);
      await hear('preferences.access_token', 'renewed', 'theirs');
      expect(tokens.accessToken).toBe('mine');
    });

    it('signs out with the tab that shared its session', async () => {
      await signIn('a', false);
      await hear('removeFromSessionStorage', 'access_token');
      expect(tokens.accessToken).toBeNull();
      expect(navigation.leaveSignedOut).toHaveBeenCalledOnce();
    });

    it.each([true, false])('follows a sign-out that came while Back had yet to show the page again', async (rememberMe) => {
      await signIn('a', rememberMe);
      TestBed.inject(Globals).ApplicationSettings = {} as never;
      const comeBack = async () => {
        window.dispatchEvent(Object.assign(new Event('pageshow'), { persisted: true }));
        await settle();
      };
      await comeBack();
      expect(navigation.leaveSignedOut).not.toHaveBeenCalled();
      localStorage.clear();
      await comeBack();
      expect(navigation.leaveSignedOut).toHaveBeenCalledOnce();
    });

    it('stays signed in while a token of its own is stored', async () => {
      await signIn('a', true);
      await hear('removeFromSessionStorage', 'access_token');
      await hear('access_token', null, 'moved');
      expect(tokens.accessToken).toBe('a');
      expect(navigation.leaveSignedOut).not.toHaveBeenCalled();
    });

    it('uses the token that another tab has just renewed, since the old one is spent', async () => {
      await signIn('a', true);
      localStorage.setItem('preferences.access_token', '"b"');
      localStorage.setItem('preferences.refresh_token', '"b-refresh"');
      expect(JSON.parse((await firstValueFrom(auth.renewTokens()))!)).toMatchObject({ access_token: 'b' });
      expect(server.requests('RefreshUserToken')).toHaveLength(0);
      expect(tokens.refreshToken).toBe('b-refresh');
    });
  });
});
