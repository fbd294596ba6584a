/*
 * Drives requests through the interceptors against a played server and checks what goes out and
 * what the caller hears. Each test starts signed in, with church service 5 in the page's address
 * and the tokens `old` and `old-refresh`. Callers put their data or failures into the shared
 * `outcomes`. Tests of the renewal wait with `settle()` before they look at the server, since a
 * renewal passes through promises. A request that a test has taken or answered no longer counts in
 * `server.requests`, so a length of 0 there means that nothing further was sent.
 */
import { HttpClient } from '@angular/common/http';
import { TestBed } from '@angular/core/testing';
import { AuthTempValues } from '../../auth/auth-temp-values';
import { PnNavigation } from '../../navigation/pn-navigation';
import { Globals } from '../../state/globals';
import { PlayedServer, playServer, settle } from '../../testing/data-layer';
import { NotificationsUtility } from '../../utilities/notifications.utility';
import { BaseApiService, RequestOptions } from '../base-api.service';
import { KeyValue } from '../key-value';
import { ChurchServicePath } from './church-service-path';

const API = 'https://api.verezezo.app/';
/**
 * `isTokenExpiredAnswer` needs both the 401 and this header; a 401 without it starts no renewal.
 */
const EXPIRED = { status: 401, statusText: 'Unauthorized', headers: { 'token-expired': 'true' } };
const IN_AN_HOUR = 3600;

describe('the way of a request', () => {
  let server: PlayedServer;
  let tokens: AuthTempValues;
  const client = new BaseApiService('Client', 'Core/Member');
  const outcomes: unknown[] = [];

  // A failure is kept as text, which is why tests compare with `503 - Busy ` or a pattern that
  // begins with 401.
  const listen = {
    next: ({ ResultData }: any) => outcomes.push(ResultData),
    error: (failure: unknown) => outcomes.push(String(failure)),
  };
  const get = (method: string, options?: RequestOptions) =>
    client.dataService.get(Object.assign(client.createGetAllRequest(method), options)).subscribe(listen);
  const post = (method: string) => client.dataService.post(client.createPostRequest(method, {})).subscribe(listen);
  const newTokens = (access_token: string) =>
    JSON.stringify({ access_token, refresh_token: `${access_token}-refresh`, expires_in: IN_AN_HOUR });

  beforeEach(() => {
    localStorage.clear();
    sessionStorage.clear();
    // `currentId` prefers the church service of the page to that of the user settings, so this
    // address makes it 5 wherever a test gives no other.
    history.replaceState(null, '', '/5/Core/Dashboard');
    outcomes.length = 0;
    server = playServer({
      provide: PnNavigation,
      useValue: { navigate: vi.fn(), navigateByUrl: vi.fn(), navigateToLoginIfNotAuthorized: vi.fn() },
    });
    tokens = TestBed.inject(AuthTempValues);
    // No end of the token is set here, so requests go out at once; a test that wants a renewal
    // beforehand calls `expiresIn`.
    Object.assign(tokens, { accessToken: 'old', refreshToken: 'old-refresh' });
  });

  afterEach(async () => {
    vi.useRealTimers();
    vi.restoreAllMocks();
    await settle();
  });

  describe('address and headers', () => {
    it('sends the token and the church service to the API', () => {
      // The page stands at church service 5, so a 7 in the path shows that the caller's header
      // goes first.
      get('List', { headers: [new KeyValue('x-pn-churchserviceId', 7)] });
      const { request } = server.request('List');
      expect(request.url).toBe(`${API}7/Core/Member/List`);
      expect(request.headers.get('Authorization')).toBe('Bearer old');
      expect(request.headers.get('ngsw-bypass')).toBe('true');
      expect(request.headers.has('x-pn-churchserviceId')).toBe(false);
    });

    // The second address only begins like the API: the slash that ends the server's address keeps
    // `startsWith` from matching `.example.org`.
    it.each([
      ['app/translate/app.en.json', false],
      ['https://api.verezezo.app.example.org/Core/Member/List', false],
      [`${API}Core/Member/List`, true],
    ])('sends a token with %s: %s', (url, isSent) => {
      TestBed.inject(HttpClient).get(url).subscribe();
      expect(server.request(url.split('/').pop()!).request.headers.has('Authorization')).toBe(isSent);
    });

    it('leaves the content type of an upload to the browser', () => {
      const upload = client.createPostRequest('Upload', new FormData());
      // `prepared` knows `HttpParams` by itself but not `FormData`; without this header the upload
      // would go out marked as JSON.
      upload.headers = [new KeyValue('content-type-bypass', 'true')];
      client.dataService.post(upload).subscribe();
      expect(server.request('Upload').request.headers.has('Content-Type')).toBe(false);
    });

    // In the first case the doubled slash becomes one, `Core/Member/List?gid=5` is left after the
    // server's address, and the page's 5 goes before it. A 5 in the query or at the end of the
    // path doesn't count as a church service already present, but one at the front does. Only the
    // part before `?` is cleaned, so `accessedUrl=//x` keeps its slashes.
    it.each([
      [`${API}/Core/Member/List?gid=5`, null, `${API}5/Core/Member/List?gid=5`],
      [`${API}/Core/FollowUp/UpdateIsDone/5`, null, `${API}5/Core/FollowUp/UpdateIsDone/5`],
      [`${API}5/Core/Member/List`, null, `${API}5/Core/Member/List`],
      [`${API}/Core/Member/List`, '7', `${API}7/Core/Member/List`],
      [`${API}Account/GetUserStateVm?accessedUrl=//x`, null, `${API}5/Account/GetUserStateVm?accessedUrl=//x`],
      [`${API}AppSettings/Configuration`, null, `${API}AppSettings/Configuration`],
      [`${API}Core/page.js`, null, `${API}Core/page.js`],
      ['https://example.org//Core/x', null, 'https://example.org/Core/x'],
    ])('turns %s for church service %s into %s', (address, given, url) => {
      expect(TestBed.inject(ChurchServicePath).addServiceIdToUrl(address, given)).toBe(url);
    });

    it('gives an account request no church service while none is known', () => {
      history.replaceState(null, '', '/Account/Login');
      const paths = TestBed.inject(ChurchServicePath);
      expect(paths.addServiceIdToUrl(`${API}Account/Login`)).toBe(`${API}Account/Login`);
      // `currentId` is read anew on each call, so the same `paths` object, which had no id a line
      // ago, now finds 9.
      TestBed.inject(Globals).currentUserSettingsVm = { CurrentChurchServiceId: '9' } as never;
      expect(paths.addServiceIdToUrl(`${API}Account/Login`)).toBe(`${API}9/Account/Login`);
    });
  });

  describe('repeating', () => {
    const failure = { status: 503, statusText: 'Busy' };

    it('reads once more after a second, and saves only once', async () => {
      vi.useFakeTimers();
      get('List');
      post('Save');
      server.request('List').flush('', failure);
      server.request('Save').flush('', failure);
      // At 999 ms the wait of 1000 isn't over; the single millisecond further down completes it.
      vi.advanceTimersByTime(999);
      expect(server.requests('Member')).toHaveLength(0);
      vi.advanceTimersByTime(1);
      server.request('List').flush('', failure);
      vi.advanceTimersByTime(5000);
      expect(server.requests('Member')).toHaveLength(0);
      // Three requests failed but only two failures are heard: the first one of the read stays
      // hidden behind its repetition.
      expect(outcomes).toEqual(['503 - Busy ', '503 - Busy ']);
    });
  });

  describe('progress overlay and messages', () => {
    const isCovered = () => !!document.querySelector('.pn-block-ui');

    it('covers the page until the last blocking request has ended', () => {
      const first = get('List');
      get('B');
      // `Quiet` never enters the counter, which stands at 2. Its answer changes nothing, giving up
      // `List` makes it 1, and the answer to `B` makes it 0.
      get('Quiet', { displayBlockUI: false });
      server.answer('Quiet');
      first.unsubscribe();
      expect(isCovered()).toBe(true);
      server.answer('/B');
      expect(isCovered()).toBe(false);
    });

    it('shows the message of an answer unless the caller reads it alone', () => {
      // Set on the prototype, the spy catches the call on whichever instance the interceptor was
      // given, and no real toast appears.
      const show = vi.spyOn(NotificationsUtility.prototype, 'showNotification').mockReturnValue(undefined);
      get('List');
      get('B', { displayNotification: false });
      server.answer('/List', 1, { Message: 'Saved' });
      server.answer('/B', 2, { Message: 'Hidden' });
      expect(show.mock.calls.map(([result]) => (result as { Message: string }).Message)).toEqual(['Saved']);
    });
  });

  describe('renewing the token', () => {
    const expiresIn = (seconds: number) => (tokens.tokenExpiresIn = new Date(Date.now() + seconds * 1000));
    const sentTokens = (part: string) => server.requests(part).map(({ request }) => request.headers.get('Authorization'));

    it('renews once for all requests that met the expired token, and sends them again', async () => {
      get('List');
      post('B');
      server.request('/List').flush('', EXPIRED);
      server.request('/B').flush('', EXPIRED);
      await settle();
      const renewal = server.answer('RefreshUserToken', newTokens('new'));
      expect(renewal.request.body).toEqual({ Key: 'old-refresh', Value: 'old' });
      await settle();
      // `B` is a change and still goes out twice: `TokenRefreshInterceptor` sends it again after
      // the token was refused, while the `retry` of `MainInterceptor` would leave it alone.
      expect(sentTokens('Core/Member')).toEqual(['Bearer new', 'Bearer new']);
    });

    it('does not renew again for a request that was on its way meanwhile', async () => {
      get('Slow');
      // Plays a renewal that ended while `Slow` was out. It left with `old`, so `sentWith` differs
      // from the stored token and it is sent again at once, without a renewal of its own.
      tokens.accessToken = 'new';
      server.request('Slow').flush('', EXPIRED);
      expect(sentTokens('Slow')).toEqual(['Bearer new']);
    });

    it('holds a request back while the token is at its end', async () => {
      // With 9.9 seconds left the token already counts as expired, so that it can't run out on the
      // way.
      expiresIn(9.9);
      get('List');
      await settle();
      expect(server.requests('/List')).toHaveLength(0);
      server.answer('RefreshUserToken', newTokens('new'));
      await settle();
      expect(sentTokens('/List')).toEqual(['Bearer new']);
    });

    it('ends all waiting requests when the server refuses, and renews again after the next sign-in', async () => {
      expiresIn(0);
      get('List');
      get('B');
      get('GetUserStateVm');
      await settle();
      // An empty result is a refusal and ends the session at the first try, unlike an answer of
      // the type `error`.
      server.answer('RefreshUserToken', null);
      await settle();
      expect(outcomes).toEqual([expect.stringMatching(/^401/), expect.stringMatching(/^401/)]);
      // The question who is signed in still goes out, now without a token. The other two get the
      // 401 that the interceptor made itself.
      expect(sentTokens('GetUserStateVm')).toEqual([null]);
      expect(tokens.refreshToken).toBeNull();

      Object.assign(tokens, { accessToken: 'next', refreshToken: 'next-refresh' });
      expiresIn(0);
      get('C');
      await settle();
      // The earlier renewal has been answered and no longer counts, so this 1 is a new one: a
      // refusal doesn't block the next person.
      expect(server.requests('RefreshUserToken')).toHaveLength(1);
    });

    it('sends no change in nobody’s name while a page shows the person whose session has ended', () => {
      Object.assign(tokens, { accessToken: null, refreshToken: null });
      post('ByVisitor');
      // From here on the page shows somebody while the tokens are missing, which makes the session
      // count as over; `ByVisitor` went out before that.
      TestBed.inject(Globals).currentUserSettingsVm = { CurrentLoggedInUserId: 1 } as never;
      post('ByNobody');
      get('Read');
      const account = new BaseApiService('Account', 'Account');
      account.dataService.post(account.createPostRequest('Login', {})).subscribe();
      // `Read` passes because it changes nothing, and `Login` because its address contains
      // `/Account/`; otherwise nobody could sign in again.
      expect(['ByVisitor', 'ByNobody', 'Read', 'Login'].map((method) => server.requests(method).length)).toEqual([1, 0, 1, 1]);
      expect(outcomes).toEqual([expect.stringMatching(/^401/)]);
    });

    it('asks a busy service twice, also while a page is open: its second "error" ends the session, and what waited was never sent', async () => {
      // Only the interval functions are faked: the pause between the two tries can be moved by
      // hand while the rest keeps real time.
      vi.useFakeTimers({ toFake: ['setInterval', 'clearInterval'] });
      expiresIn(0);
      TestBed.inject(Globals).currentUserSettingsVm = { CurrentLoggedInUserId: 1 } as never;
      post('Save');
      for (const _ of ['busy', 'refused']) {
        await settle();
        // Checked before each of the two answers: after the first `error` the caller has heard
        // nothing and the refresh token is still there.
        expect([outcomes, tokens.refreshToken]).toEqual([[], 'old-refresh']);
        server.answer('RefreshUserToken', null, { Type: 'error', Message: 'The service is busy.' });
        vi.advanceTimersByTime(1000);
      }
      await settle();
      expect([outcomes, tokens.refreshToken]).toEqual([[expect.stringMatching(/^401/)], null]);
      expect(server.requests('Save')).toHaveLength(0);
    });

    it('keeps the session when the renewal does not reach the server, and spends its token only once', async () => {
      vi.useFakeTimers({ toFake: ['setInterval'] });
      expiresIn(0);
      // A listener of its own, because `listen` keeps only text and here the status matters.
      const failed = vi.fn();
      client.dataService.get(client.createGetAllRequest('List')).subscribe({ error: failed });
      await settle();
      // A lost connection brings no answer at all, and Angular gives such a failure the status 0.
      server.request('RefreshUserToken').error(new ProgressEvent('error'));
      vi.advanceTimersByTime(5000);
      await settle();
      // Five seconds later neither a second renewal nor `List` itself has gone out.
      expect(server.requests('')).toHaveLength(0);
      // By its status a page knows that another try is worth it.
      expect(failed.mock.calls).toEqual([[expect.objectContaining({ status: 0 })]]);
      expect(tokens.refreshToken).toBe('old-refresh');
    });
  });
});
