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

  async function signOut(answer: () => void): Promise<void> {
    TestBed.inject(AuthTempValues).accessToken = 'token';
    store.dispatch(logout());
    await settle();
    answer();
    for (let step = 0; step < 5; step++) await settle();
  }

  const refuse = () => server.request('LogOff').flush('', { status: 500, statusText: 'Failed' });

  it('tells the server, forgets the tokens, shows the login page and empties the store', async () => {
    const initial = state();
    store.dispatch(FcmActions.registerSuccessfully({ token: 'device' }));
    store.dispatch(setChangingPasswordRequired({ isRequired: true }));
    store.dispatch(updateAccountSettings('Grace', 'logo.png'));
    store.dispatch(EventsActions.windowResize({ payload: new Event('resize') }));
    await signOut(() => {
      const request = server.answer('LogOff');
      expect(request.request.body).toMatchObject({ FcmToken: 'device' });
    });
    expect(TestBed.inject(Router).url).toBe('/Account/Login');
    expect(TestBed.inject(AuthTempValues).accessToken).toBeNull();
    expect(state()).toEqual(initial);
  });

  it.each([
    [null, null],
    [{ CurrentLoggedInUserId: 'bob' }, null],
    [{ CurrentLoggedInUserId: 'ann', CurrentChurchServiceId: '7' }, true],
    [{ CurrentLoggedInUserId: 'ann elsewhere', UserEmail: 'ann@example.org' }, true],
  ])('keeps nothing of a person who is gone without signing out: after %j the store holds %s', (next, held) => {
    const globals = TestBed.inject(Globals);
    globals.currentUserSettingsVm = { CurrentLoggedInUserId: 'ann', UserEmail: 'ann@example.org' } as never;
    store.dispatch(setChangingPasswordRequired({ isRequired: true }));
    globals.currentUserSettingsVm = next as never;
    expect(state()['userState'].isChangingPasswordRequired).toBe(held);
  });

  it('signs out although the server fails, and does so again the next time', async () => {
    for (let time = 0; time < 2; time++) {
      await TestBed.inject(Router).navigateByUrl('/Account/Login?again');
      await signOut(refuse);
      expect(TestBed.inject(AuthTempValues).accessToken).toBeNull();
      expect(TestBed.inject(Router).url).toBe('/Account/Login');
    }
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
