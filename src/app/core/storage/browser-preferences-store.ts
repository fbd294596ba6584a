import { PreferencesStore } from './preferences-store';

const PREFIX = 'preferences.';

/**
 * The browser keeps these values in local storage under names of their own: a token that waits under its
 * plain key can be moved here, and the other tabs hear of a change because the name still holds the key.
 */
export class BrowserPreferencesStore implements PreferencesStore {
  async get(key: string): Promise<string | null> {
    return localStorage.getItem(PREFIX + key);
  }

  async set(key: string, value: string): Promise<void> {
    localStorage.setItem(PREFIX + key, value);
  }

  async remove(key: string): Promise<void> {
    localStorage.removeItem(PREFIX + key);
  }

  async migrate(): Promise<void> {}
}
