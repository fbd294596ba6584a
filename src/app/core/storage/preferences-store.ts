/** Key and text pairs that outlive a reset of the web view's storage. */
export interface PreferencesStore {
  get(key: string): Promise<string | null>;
  set(key: string, value: string): Promise<void>;
  remove(key: string): Promise<void>;
  /** Takes over what an earlier version of the shell has kept. */
  migrate(): Promise<void>;
}

/**
 * The browser keeps these values in local storage under names of their own: a token that waits under its
 * plain key can be moved here, and the other tabs hear of a change because the name still holds the key.
 */
export class BrowserPreferencesStore implements PreferencesStore {
  private static readonly PREFIX = 'preferences.';

  async get(key: string): Promise<string | null> {
    return localStorage.getItem(BrowserPreferencesStore.PREFIX + key);
  }

  async set(key: string, value: string): Promise<void> {
    localStorage.setItem(BrowserPreferencesStore.PREFIX + key, value);
  }

  async remove(key: string): Promise<void> {
    localStorage.removeItem(BrowserPreferencesStore.PREFIX + key);
  }

  async migrate(): Promise<void> {}
}

let store: PreferencesStore = new BrowserPreferencesStore();

/** The store in use; the phone's start-up puts its own in place before anything is read. */
export const preferences = {
  use(value: PreferencesStore): void {
    store = value;
  },
  get store(): PreferencesStore {
    return store;
  },
};
