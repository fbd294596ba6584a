import { TestBed } from '@angular/core/testing';
import { provideEffects } from '@ngrx/effects';
import { provideState, provideStore, Store } from '@ngrx/store';
import { EMPTY, of } from 'rxjs';
import { AuthService } from '@app/core/auth/auth.service';
import { MenuService } from '@app/core/menu/menu.service';
import { MobileService } from '@app/core/native/mobile.service';
import { FcmActions, fcmFeature } from '@app/core/push/fcm';
import { FcmService } from '@app/core/push/fcm.service';
import { PermissionsAPIService } from '@app/core/push/permissions-api.service';
import { PushMessagingLoader } from '@app/core/push/push-messaging';
import { Globals } from '@app/core/state/globals';
import { logout } from '@app/core/state/session.actions';
import { LocalStoreManager } from '@app/core/storage/local-store-manager';
import { NotificationService } from '../notification.service';
import { NotificationModalService } from '../notification/notification-modal.service';
import { FcmEffects } from './fcm.effects';

const kept = new Map<string, unknown>();
const storage = {
  localStorage: { get: (key: string) => kept.get(key) ?? null, set: (key: string, value: unknown) => kept.set(key, value) },
  getDataAsync: async (key: string) => kept.get(key) ?? null,
  setPermanentDataAsync: async (key: string, value: unknown) => kept.set(key, value),
  deleteDataAsync: async (key: string) => kept.delete(key),
};

/** Starts the program anew on a device whose storage stays. */
function start({ permission = 'granted', token = 'first', Type = 'success', isOffered = true, isPhone = false } = {}) {
  const register = vi.fn((_token: string) => of({ Type }));
  const ask = vi.fn(async () => ({ afterClosed: () => of(false) }));
  const unregister = vi.fn(async () => {});
  const phone = { activeListeners: () => {}, register: async () => permission === 'granted' };
  const browser = { permission: async () => permission, requestToken: async () => token, messages: () => EMPTY, unregister };
  TestBed.resetTestingModule().configureTestingModule({
    providers: [
      provideStore(),
      provideState(fcmFeature),
      provideEffects(FcmEffects),
      { provide: LocalStoreManager, useValue: storage },
      { provide: AuthService, useValue: { isLoggedIn: true } },
      { provide: Globals, useValue: { currentUserSettingsVm: {} } },
      { provide: PushMessagingLoader, useValue: { isOffered, initialize: async () => browser } },
      { provide: FcmService, useValue: { subscribeToDefaultTopics: register } },
      { provide: NotificationModalService, useValue: { activePushNotificationDialog: ask } },
      { provide: MobileService, useValue: isPhone ? { pushNotification: phone } : {} },
      { provide: PermissionsAPIService, useValue: { query: async () => ({ state: permission }) } },
      ...[MenuService, NotificationService].map((provide) => ({ provide, useValue: {} })),
    ],
  });
  const store = TestBed.inject(Store);
  store.dispatch(FcmActions.register());
  return { store, register, ask, unregister, state: store.selectSignal(fcmFeature.selectFcmState) };
}

async function run(device?: Parameters<typeof start>[0]) {
  const program = start(device);
  await vi.advanceTimersByTimeAsync(10_001);
  return program;
}

beforeEach(() => {
  kept.clear();
  vi.useFakeTimers();
});
afterEach(() => vi.useRealTimers());

it('neither asks nor registers where no provider is named', async () => {
  const { ask, register, state } = await run({ permission: 'prompt', isOffered: false });
  expect([ask, register].map((one) => one.mock.calls.length)).toEqual([0, 0]);
  expect(state()).toMatchObject({ token: null, pushNotificationStatus: null });
});

it('asks once, and remembers "no thanks"', async () => {
  expect((await run({ permission: 'prompt' })).ask).toHaveBeenCalledOnce();
  expect((await run({ permission: 'prompt' })).ask).not.toHaveBeenCalled();
});

it('is off again on a phone whose settings forbid what was switched on', async () => {
  kept.set('fcmStatus', true);
  expect((await run({ isPhone: true, permission: 'denied' })).state().pushNotificationStatus).toBe(false);
});

it('sends a token until the service has taken it, and a renewed one again', async () => {
  const sent = [];
  for (const device of [{ Type: 'error' }, {}, {}, { token: 'second' }])
    sent.push((await run(device)).register.mock.calls.flat());
  expect(sent).toEqual([['first'], ['first'], [], ['second']]);
});

it('knows its token from the first moment, to switch off with it, and then stays off', async () => {
  await run();
  const { state, store } = start();
  await vi.advanceTimersByTimeAsync(1);
  expect(state().token).toBe('first');
  store.dispatch(FcmActions.unsubscribe());

  const next = await run();
  expect(next.register).not.toHaveBeenCalled();
  expect(next.state()).toMatchObject({ token: null, pushNotificationStatus: false });
});

it('gets no messages of whoever signs out, whatever the service has heard', async () => {
  const { store, unregister } = await run();
  store.dispatch(logout());
  await vi.advanceTimersByTimeAsync(0);
  expect(unregister).toHaveBeenCalledOnce();
});
