/*
 * Serves synchronous calls from local storage and sends the promise-based ones to a preferences
 * store, so a value written one way is not found under the same key the other way.
 */
import { environment } from '../settings/environment';
import { BrowserPreferencesStore } from './browser-preferences-store';
import { PhonePreferencesStore } from './phone-preferences-store';
import { PreferencesStore } from './preferences-store';
import { WebStorageBackend } from './web-storage-backend';

/**
 * Chosen once, when the module loads; all instances share it.
 */
const preferences: PreferencesStore = environment.isNative ? new PhonePreferencesStore() : new BrowserPreferencesStore();

/** At once: the web view's local storage. By promise: the preferences store, which the phone keeps longer. */
export class LocalStorageBackend extends WebStorageBackend {
  /**
   * A constructor can't await, so the migration runs on by itself; in the browser it does nothing.
   */
  constructor() {
    super();
    void preferences.migrate();
  }

  protected get storage(): Storage {
    return localStorage;
  }

  override setItemAsync(key: string, value: string): Promise<void> {
    return preferences.set(key, value);
  }

  override getItemAsync(key: string): Promise<string | null> {
    return preferences.get(key);
  }

  override removeItemAsync(key: string): Promise<void> {
    return preferences.remove(key);
  }
}
