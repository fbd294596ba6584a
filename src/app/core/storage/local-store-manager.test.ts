/*
 * Checks LocalStoreManager against the browser's real storages: moving a token out of its plain
 * key, and keeping session values in step between tabs. Messages to other tabs are short-lived
 * local storage entries, so a spy on setItem records them even after they are removed.
 */
import type { MockInstance } from 'vitest';
import { LocalStoreManager } from './local-store-manager';

describe('LocalStoreManager', () => {
  let manager: LocalStoreManager;
  let written: MockInstance<Storage['setItem']>;

  /** What the other tabs hear. */
  const messages = () =>
    written.mock.calls.filter(([key]) => key.endsWith('SessionStorage')).map(([key, value]) => `${key} ${value}`);

  // The spy still writes through. Both storages are emptied before the manager is created, so it
  // starts without leftovers.
  beforeEach(() => {
    written = vi.spyOn(Storage.prototype, 'setItem');
    localStorage.clear();
    sessionStorage.clear();
    manager = new LocalStoreManager();
  });

  // The spy sits on the prototype that both storages share and would otherwise stay in place.
  afterEach(() => vi.restoreAllMocks());

  // The second call finds the plain key gone and must still give abc, now from the moved entry.
  it('moves a token that an earlier version left in local storage, and finds it from then on', async () => {
    localStorage.setItem('access_token', '"abc"');
    expect(await manager.checkIfFoundTokenOnLocalStorage('access_token')).toBe('abc');
    expect(localStorage.getItem('access_token')).toBeNull();
    expect(await manager.checkIfFoundTokenOnLocalStorage('access_token')).toBe('abc');
    // The other tabs know a token's entry by its name.
    expect(Object.keys(localStorage)).toEqual([expect.stringContaining('access_token')]);
  });

  // Making the value permanent removes the session copy, which sends the second message. The
  // message entry itself is gone at the end; its writing is the signal.
  it('shares a session value with the other tabs and tells them when it goes', () => {
    manager.setSyncedSessionData('access_token', 't');
    expect(manager.getData('access_token')).toBe('t');
    expect(JSON.parse(localStorage.getItem('sync_keys')!)).toEqual(['access_token']);
    manager.setPermanentData('access_token', 'kept');
    expect(sessionStorage.getItem('access_token')).toBeNull();
    expect(manager.getData('access_token')).toBe('kept');
    expect(messages()).toEqual([
      'addToSessionStorage {"key":"access_token","data":"t"}',
      'removeFromSessionStorage "access_token"',
    ]);
    expect(localStorage.getItem('addToSessionStorage')).toBeNull();
  });

  // The key is listed as shared, but this tab's session storage lacks it: the list must stay
  // unchanged, as another tab may still hold the value.
  it('stays silent about a value that this tab does not hold', () => {
    localStorage.setItem('sync_keys', '["k"]');
    manager.removeFromSessionStorage('k');
    expect(messages()).toEqual([]);
    expect(localStorage.getItem('sync_keys')).toBe('["k"]');
  });
});
