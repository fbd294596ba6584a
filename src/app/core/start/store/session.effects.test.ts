import { TestBed } from '@angular/core/testing';
import { provideRouter, Router } from '@angular/router';
import { Store } from '@ngrx/store';
import { AuthTempValues } from '../../auth/auth-temp-values';
import { FcmActions, fcmFeature } from '../../push/fcm';
import { updateAccountSettings } from '../../state/account-state';
import { Globals } from '../../state/globals';
import { logout } from '../../state/session.actions';
import { setChangingPasswordRequired } from '../../state/user-state';
import { PlayedServer, playServer, settle } from '../../testing/data-layer';
import { provideTexts } from '../../translate/translation.module';
import { EventsActions, selectWindow } from './events';
import { provideRootStore } from './root-store';

describe('signing out', () => {
  let server: PlayedServer;
  let store: Store;
  const state = () => TestBed.inject(Store).selectSignal((all) => all as Record<string, any>)();

  beforeEach(() => {
    server = playServer(provideTexts(), provideRootStore(), provideRouter([{ path: 'Account/Login', children: [] }]));
    store = TestBed.inject(Store);
  });

  async function signOut(secondsLeft = 60): Promise<void> {
    const tokenExpiresIn = new Date(Date.now() + secondsLeft * 1000);
    Object.assign(TestBed.inject(AuthTempValues), { accessToken: 'token', refreshToken: 'refresh', tokenExpiresIn });
    store.dispatch(logout());
    await settle(10);
  }

  it('forgets the tokens, shows the login page and empties the store before the server has answered', async () => {
    const initial = state();
    store.dispatch(FcmActions.registerSuccessfully({ token: 'device' }));
    store.dispatch(setChangingPasswordRequired({ isRequired: true }));
    store.dispatch(updateAccountSettings('Grace', 'logo.png'));
    store.dispatch(EventsActions.windowResize({ payload: new Event('resize') }));
    await signOut();
    expect(TestBed.inject(Router).url).toBe('/Account/Login');
    expect(TestBed.inject(AuthTempValues).accessToken).toBeNull();
    expect(state()).toEqual(initial);
    const { body, headers } = server.request('LogOff').request;
    expect([body, headers.get('Authorization')]).toEqual([{ FcmToken: 'device', RefreshToken: 'refresh' }, 'Bearer token']);
  });

  it('names the device to the server also where nothing else knows of push messages', async () => {
    localStorage.setItem('preferences.fcm_token_sent_to_server', '"device"');
    await signOut();
    expect(server.request('LogOff').request.body).toEqual({ FcmToken: 'device', RefreshToken: 'refresh' });
  });

  it('renews a token that has run out for the server alone, and a failure there leads the next person nowhere', async () => {
    await signOut(0);
    const tokens = TestBed.inject(AuthTempValues);
    tokens.accessToken = 'next';
    server.answer('RefreshUserToken', JSON.stringify({ access_token: 'new', refresh_token: 'new-refresh', expires_in: 60 }));
    const request = server.request('LogOff');
    expect(request.request.headers.get('Authorization')).toBe('Bearer new');
    request.flush('', { status: 401, statusText: 'Unknown' });
    await settle(5);
    expect([tokens.accessToken, TestBed.inject(Router).url]).toEqual(['next', '/Account/Login']);
  });

  it.each([
    [null, null],
    [{ CurrentLoggedInUserId: 'bob' }, null],
    [{ CurrentLoggedInUserId: 'bob', CurrentChurchServiceId: '5', UserEmail: 'ann@example.org' }, null],
    [{ CurrentLoggedInUserId: 'ann', CurrentChurchServiceId: '7' }, true],
    [{ CurrentLoggedInUserId: 'ann elsewhere', CurrentMemberFullName: 'Lee, Ann', UserEmail: 'ann@example.org' }, true],
  ])('keeps nothing of a person who is gone without signing out: after %j the store holds %s', (next, held) => {
    const globals = TestBed.inject(Globals);
    const ann = { CurrentLoggedInUserId: 'ann', CurrentChurchServiceId: '5', UserEmail: 'ann@example.org' };
    globals.currentUserSettingsVm = ann as never;
    store.dispatch(setChangingPasswordRequired({ isRequired: true }));
    globals.currentUserSettingsVm = next as never;
    expect(state()['userState'].isChangingPasswordRequired).toBe(held);
  });
});

it('tells of every change of the window', () => {
  playServer(provideTexts(), provideRootStore());
  const sizes: object[] = [];
  TestBed.inject(Store)
    .select(selectWindow)
    .subscribe((size) => sizes.push(size));
  window.dispatchEvent(new Event('resize'));
  window.dispatchEvent(new Event('resize'));
  expect(sizes).toHaveLength(3);
  expect(TestBed.inject(Store).selectSignal(fcmFeature.selectToken)()).toBeNull();
});
