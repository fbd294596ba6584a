import { PhonePreferencesStore } from './phone-preferences-store';
import { LocalStorageWrapper, SessionStorageWrapper } from './storage-wrapper';

describe('StorageWrapper', () => {
  beforeEach(() => {
    localStorage.clear();
    sessionStorage.clear();
  });

  it.each([false, 0, '', null, 'a "text"', '12', 12, [1, { a: null }]])('gives back %j as it was', async (value) => {
    const wrapper = new LocalStorageWrapper();
    wrapper.set('k', value);
    await wrapper.setAsync('k2', value);
    expect(wrapper.get('k')).toEqual(value);
    expect(await wrapper.getAsync('k2')).toEqual(value);
  });

  it('reads what it never wrote as nothing', () => {
    localStorage.setItem('foreign', '{half');
    expect(new LocalStorageWrapper().get('foreign')).toBeNull();
    expect(new LocalStorageWrapper().get('never')).toBeNull();
  });

  it('keeps values of each church service apart', () => {
    const wrapper = new LocalStorageWrapper();
    wrapper.set('f', 'of all', true);
    wrapper.set('storageExtraKey', 12);
    wrapper.set('f', 'of 12', true);
    expect([localStorage.getItem('f'), localStorage.getItem('f12')]).toEqual(['"of all"', '"of 12"']);
    wrapper.set('storageExtraKey', 13);
    expect(wrapper.get('f', true)).toBeNull();
  });

  it('works in memory when the browser refuses storage', () => {
    const refuse = vi.spyOn(Storage.prototype, 'setItem').mockImplementation(() => {
      throw new DOMException('full', 'QuotaExceededError');
    });
    const wrapper = new SessionStorageWrapper();
    wrapper.set('k', 1);
    refuse.mockRestore();
    expect(wrapper.get('k')).toBe(1);
    expect(new SessionStorageWrapper().get('k')).toBeNull();
  });
});

describe('PhonePreferencesStore', () => {
  it('takes over the token of an earlier version, and for good: signed out stays signed out', async () => {
    localStorage.setItem('_cap_access_token', '"old"');
    const start = () => {
      const store = new PhonePreferencesStore();
      void store.migrate();
      return store;
    };
    const store = start();
    expect(await store.get('access_token')).toBe('"old"');
    await store.remove('access_token');
    expect(await start().get('access_token')).toBeNull();
  });
});
