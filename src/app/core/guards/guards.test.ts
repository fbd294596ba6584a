import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { provideRouter, Router, Routes } from '@angular/router';
import { provideTranslateService } from '@ngx-translate/core';
import { defer, EMPTY, NEVER, Observable, of, tap, throwError } from 'rxjs';
import { AccountService } from '../api/account.service';
import { AuthService } from '../auth/auth.service';
import { RequestFailure } from '../data/failures';
import { LocationUtility } from '../navigation/location.utility';
import { Globals } from '../state/globals';
import { applicationSettings, granted, userMenu, userSettings } from '../testing/records';
import { NotificationsUtility } from '../utilities/notifications.utility';
import { AuthGuard } from './auth.guard';
import { AuthenticatedEventsGuard } from './authenticated-events.guard';
import { FamilyRegistrationGuard } from './family-registration.guard';
import { paymentProviderReturn } from './payment-provider-return';
import { PermissionGuard } from './permission.guard';
import { RegistrationGuard } from './registration.guard';
import { ServiceIdGuard } from './service-id.guard';
import { SingleTimeTokenGuard } from './single-time-token.guard';

@Component({ template: '', changeDetection: ChangeDetectionStrategy.OnPush })
class PageComponent {}

const page = { component: PageComponent };
const all = { data: { accessibleForAll: true }, canActivate: [AuthGuard] };
const anonymous = { data: { anonymousOnly: true }, canActivate: [AuthGuard] };
const children = (...guards: unknown[]) => ['', ':pnId'].map((path) => ({ path, ...page, canActivate: guards as never[] }));

/** The program's own order: public pages first, the signed-in area last. */
const routes: Routes = [
  { path: 'Register', ...all, children: children(FamilyRegistrationGuard) },
  { path: 'public/articles/:id', ...all, ...page },
  { path: 'forms/:id', ...all, ...page },
  { path: 'events/:scheduleId', ...all, children: [{ path: '', ...page, canActivate: [AuthenticatedEventsGuard] }] },
  { path: '', ...anonymous, children: ['Account/Login', 'guest', 'Error/Exception'].map((path) => ({ path, ...page })) },
  { path: ':pnId/Account/Login', ...anonymous, ...page },
  { path: ':lang/Register', ...all, children: children(RegistrationGuard) },
  { path: 'Account/InvalidTenant', ...page, data: { requireLogin: false }, canActivate: [AuthGuard] },
  {
    path: '',
    canActivate: [SingleTimeTokenGuard],
    children: [
      {
        path: '',
        data: { requireLogin: true },
        canActivate: [AuthGuard],
        children: [
          {
            path: ':serviceId',
            canActivate: [ServiceIdGuard],
            children: [
              { path: 'Core/MemberAccess', ...page, data: { needAdmin: true }, canActivate: [PermissionGuard] },
              { path: '**', ...page },
            ],
          },
        ],
      },
    ],
  },
];

const visitor = { IsLoggedIn: false, ApplicationSettings: applicationSettings() };
const staff = {
  IsLoggedIn: true,
  IsUserCanAccessUrl: true,
  ApplicationSettings: applicationSettings(),
  CurrentUserSettings: userSettings(),
};
const custom = (rest: object) => ({
  ...visitor,
  ApplicationSettings: applicationSettings({ IsCustomRegistrationEnabled: true, ...rest }),
});
const TOKENS = '{"access_token":"a","refresh_token":"r","expires_in":60}';
const login = (returnUrl: string) => `/Account/Login?returnUrl=${encodeURIComponent(returnUrl)}`;

describe('the guards', () => {
  let router: Router;
  let globals: Globals;
  const auth = {
    isLoggedIn: false,
    getUserStateVm: vi.fn<(url: string, id?: string) => Observable<unknown>>(),
    getCurrentUserSettings: vi.fn<(id?: string | null, isMemberView?: boolean) => Observable<unknown>>(),
    getTenantUserRegistrationSettings: vi.fn(),
    processAfterLogin: vi.fn((result: unknown, _rememberMe: boolean) => of(result)),
    clearUserToken: vi.fn(async () => {}),
  };
  const getUserToken = vi.fn();

  /** The server's answer about the person at the screen. */
  const is = (state: { IsLoggedIn: boolean }) => {
    auth.getUserStateVm.mockReturnValue(of(state).pipe(tap(() => (auth.isLoggedIn = state.IsLoggedIn))));
  };
  const open = async (url: string) => {
    await router.navigateByUrl(url);
    await vi.waitFor(() => expect(router.getCurrentNavigation()).toBeNull());
    return router.url;
  };

  const showMessage = vi.spyOn(NotificationsUtility.prototype, 'showMessage').mockReturnValue(undefined);

  beforeEach(() => {
    vi.clearAllMocks();
    auth.isLoggedIn = false;
    TestBed.configureTestingModule({
      providers: [
        provideRouter(routes),
        provideTranslateService(),
        { provide: AuthService, useValue: auth },
        { provide: AccountService, useValue: { getUserToken } },
      ],
    });
    router = TestBed.inject(Router);
    globals = TestBed.inject(Globals);
  });

  const member = { ...staff, CurrentUserSettings: userSettings({ Menu: userMenu({ DashboardUrl: '/home' }) }) };
  const refused = { ...staff, IsUserCanAccessUrl: false };
  const newPassword = { ...staff, CurrentUserSettings: userSettings({ IsChangingPasswordRequired: true }) };
  const owner = { ...staff, CurrentUserSettings: userSettings({ LightSecurityPermissions: granted('members/read') }) };
  const nowhere = { ...visitor, ApplicationSettings: applicationSettings({ IsInvalidTenant: true }) };

  it.each([
    ['a visitor', '/12/Core/Dashboard', login('/12/Core/Dashboard'), visitor],
    ['a visitor', '/guest', '/guest', visitor],
    ['a visitor', '/events/77', '/events/77', visitor],
    ['a visitor', '/42/event/77?fbclid=1', '/events/77', visitor],
    ['a visitor', '/42/articles/77', '/public/articles/77', visitor],
    ['a visitor', '/42/forms/77', '/forms/77', visitor],
    ['a visitor', '/42/event/77?bookingId=5', login('/42/event/77?bookingId=5'), visitor],
    ['a visitor', '/42/articles/add', login('/42/articles/add'), visitor],
    ['a visitor at a wrong address', '/guest', '/Account/InvalidTenant', nowhere],
    ['a visitor at a wrong address', '/12/Core/Dashboard', '/Account/InvalidTenant', nowhere],
    ['a visitor without any settings', '/12/Core/Dashboard', '/Error/Exception', { IsLoggedIn: false }],
    ['a visitor without any settings', '/guest', '/Error/Exception', { IsLoggedIn: false }],
    ['a user without any settings', '/42/Core/Dashboard', '/Error/Exception', { ...staff, CurrentUserSettings: null }],
    ['a user', '/42/Core/Member?x=1', '/42/Core/Member?x=1', staff],
    ['a user', '/Core/Group/Edit/42', '/42/Core/Group/Edit/42', staff],
    ['a user', '/Account/Login', '/42/Core/Dashboard', staff],
    ['a member', '/guest', '/42/home', member],
    ['a user who may not see the page', '/42/Core/Member', '/42/Core/Dashboard', refused],
    ['a user who may not see the dashboard', '/42/Core/Dashboard', '/42/Core/Error/NotAuthorized', refused],
    ['a user who has left that church', '/12/Core/Dashboard', '/42/Core/Dashboard', refused],
    ['a user who needs a new password', '/42/Core/Member', '/42/Account/ChangePassword', newPassword],
    ['a user who needs a new password', '/42/Account/ChangePassword', '/42/Account/ChangePassword', newPassword],
    ['a user without an administrator role', '/42/Core/MemberAccess', '/42/Core/Dashboard', staff],
    ['an owner', '/42/Core/MemberAccess', '/42/Core/MemberAccess', owner],
    ['a visitor, custom registration on', '/en/Register', '/en/Register', custom({})],
    ['a visitor, custom registration on', '/Register/abc', '/ar/Register/abc', custom({ Language: 2 })],
    ['a visitor, registration off', '/en/Register', '/Account/Login', visitor],
    [
      'a visitor, existing members may register',
      '/en/Register/abc',
      '/Register/abc',
      custom({ IsCustomRegistrationEnabled: false, IsExistingRegistrationEnabled: true }),
    ],
  ])('lead %s from %s to %s', async (_who, url, shown, state) => {
    is(state);
    expect(await open(url)).toBe(shown);
  });

  it.each([
    ['/42/Core/Member', refused, 1],
    ['/42/Core/MemberAccess', staff, 1],
    ['/42/Core/Dashboard', refused, 0],
    ['/Account/Login', staff, 0],
  ])('say why %s gives way to the dashboard, unless the page says so or nothing was refused', async (url, state, times) => {
    is(state);
    await open(url);
    await vi.waitFor(() => expect(showMessage).toHaveBeenCalledTimes(times));
  });

  it('ask for the church that the address names, wherever it names it', async () => {
    is(visitor);
    await open('/events/77?lang=en&pnId=c1');
    await open('/c2/Account/Login');
    expect(auth.getUserStateVm.mock.calls.map(([, id]) => id)).toEqual(['c1', 'c2']);
  });

  it('clear the tokens once when a sign-in ended by force, and then show the login page', async () => {
    globals.IsUserFired = true;
    expect(await open('/Account/Login')).toBe('/Account/Login');
    expect([auth.clearUserToken.mock.calls.length, globals.IsUserFired]).toEqual([1, false]);
    expect(auth.getUserStateVm).not.toHaveBeenCalled();
  });

  it.each([
    ['failed', throwError(() => new RequestFailure('0 - ', 0))],
    ['ended without an answer', EMPTY],
  ])('let no navigation hang when the request %s', async (_how, answer$) => {
    is(staff);
    await open('/42/Core/Member');
    auth.isLoggedIn = true;
    globals.currentUserSettingsVm = null;
    auth.getCurrentUserSettings.mockReturnValue(answer$);
    expect(await open('/guest')).toBe('/42/Core/Member');
  });

  it.each([
    ['a visitor', '/guest', visitor, auth.getUserStateVm],
    ['a user', '/42/Core/Member', staff, auth.getCurrentUserSettings],
    ['a visitor', '/en/Register', custom({ IsNewRegistrationEnabled: true }), auth.getTenantUserRegistrationSettings],
  ])(
    'show %s the exception page under the same address when the first page lacks an answer: %s',
    async (_who, url, state, asked) => {
      is(state);
      auth.isLoggedIn = state.IsLoggedIn;
      asked.mockReturnValue(throwError(() => new RequestFailure('503 - ', 503)));
      const path = location.pathname;
      await router.navigateByUrl(url);
      await vi.waitFor(() => expect(router.url).toBe('/Error/Exception'));
      expect(location.pathname).toBe(path);
      expect(asked).toHaveBeenCalledOnce();
    },
  );

  it.each([
    ['/guest', visitor, auth.getUserStateVm, visitor],
    ['/42/Core/Member?stt=once', staff, getUserToken, { Type: 'success', ResultData: TOKENS }],
  ])('wait with %s for a lost connection, and open it as soon as that is back', async (url, state, asked, answer) => {
    document.body.insertAdjacentHTML('beforeend', '<div class="offline-page"><button></button></div>');
    const panel = document.querySelector<HTMLElement>('.offline-page')!;
    let isLost = true;
    is(state);
    asked.mockReturnValue(defer(() => (isLost ? throwError(() => new RequestFailure('0 - ', 0)) : of(answer))));
    const opened = router.navigateByUrl(url);
    await vi.waitFor(() => expect(panel.style.display).toBe('flex'));
    isLost = false;
    window.dispatchEvent(new Event('online'));
    await opened;
    expect(router.url).toBe(url);
    panel.remove();
  });

  it('show a signed-in user an event in the member view, and keep the settings when the server sends none', async () => {
    is(staff);
    await open('/42/Core/Member');
    auth.isLoggedIn = true;
    auth.getCurrentUserSettings
      .mockReturnValueOnce(of(null))
      .mockReturnValue(of(userSettings({ IsUserWithMemberAccessView: true })));
    expect(await open('/events/77')).toBe('/42/Core/Member');
    expect(globals.currentUserSettingsVm).toBe(staff.CurrentUserSettings);
    expect(await open('/events/77')).toBe('/42/event/77');
    expect(auth.getCurrentUserSettings).toHaveBeenCalledWith('42', true);
    expect(sessionStorage.getItem('userMemberAccessStatusOfTab')).toBe('true');
    expect(localStorage.getItem('userMemberAccessStatus')).toBeNull();
  });

  it.each([
    ['a token', of({ Type: 'success', ResultData: TOKENS }), 1],
    ['an expired token', of({ Type: 'success', ResultData: '{"access_token":"a","refresh_token":"r","expires_in":0}' }), 0],
    ['no token set', of({ Type: 'success', ResultData: 'gone' }), 0],
    ['a refusal', of({ Type: 'error' }), 0],
    ['a failure', throwError(() => new RequestFailure('500 - ', 500)), 0],
  ])('sign in by a link whose token is answered with %s, and open the page all the same', async (_what, answer$, signIns) => {
    is(staff);
    getUserToken.mockReturnValue(answer$);
    globals.currentUserSettingsVm = userSettings({ CurrentLoggedInUserId: 1 });
    expect(await open('/Core/Member?stt=once')).toBe('/42/Core/Member?stt=once');
    expect(getUserToken).toHaveBeenCalledOnce();
    expect(auth.processAfterLogin.mock.calls.map(([, rememberMe]) => rememberMe)).toEqual(Array(signIns).fill(true));
    expect(globals.currentUserSettingsVm).toBe(staff.CurrentUserSettings);
  });

  it('ask nothing for a blank token', async () => {
    is(staff);
    getUserToken.mockReturnValue(NEVER);
    expect(await open('/42/Core/Member?stt=%20')).toBe('/42/Core/Member?stt=%20');
  });
});

describe('paymentProviderReturn', () => {
  const location = new LocationUtility({ location: { origin: 'http://localhost:4200' } } as Window);

  it.each([
    ['https://grace.verezezo.app/42/Core/Contributions', 'https://grace.verezezo.app/42/Core/Contributions?code=c%261'],
    ['http://localhost:4200/42/Core', 'http://localhost:4200/42/Core?code=c%261'],
    ['http://grace.verezezo.app/', null],
    ['https://verezezo.app.evil.test/', null],
    ['https://notverezezo.app/', null],
    ['javascript:alert(1)', null],
    ['', null],
  ])('takes the code to "%s": %s', (state, target) => {
    expect(paymentProviderReturn(`/core/integration?state=${encodeURIComponent(state)}&code=c%261`, location)).toBe(target);
    expect(paymentProviderReturn(`/42/Core/Member?state=${encodeURIComponent(state)}`, location)).toBeNull();
  });
});
