import { preferences } from './preferences-store';
import { WebStorageBackend } from './web-storage-backend';

/** At once: the web view's local storage. By promise: the preferences store, which the phone keeps longer. */
export class LocalStorageBackend extends WebStorageBackend {
  constructor() {
    super();
    preferences.store.migrate().catch(() => {});
  }

  protected get storage(): Storage {
    return localStorage;
  }

  override setItemAsync(key: string, value: string): Promise<void> {
    return preferences.store.set(key, value);
  }

  override getItemAsync(key: string): Promise<string | null> {
    return preferences.store.get(key);
  }

  override removeItemAsync(key: string): Promise<void> {
    return preferences.store.remove(key);
  }
}
