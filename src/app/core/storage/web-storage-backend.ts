import { StorageBackend } from './storage-backend';

/** One of the web view's two storages, or what stands in for it. */
export abstract class WebStorageBackend implements StorageBackend {
  /** Reached anew each time: a browser may refuse the mere look at it. */
  protected abstract readonly storage: Pick<Storage, 'setItem' | 'getItem' | 'removeItem' | 'clear'>;

  setItem(key: string, value: string): void {
    this.storage.setItem(key, value);
  }

  getItem(key: string): string | null {
    return this.storage.getItem(key);
  }

  removeItem(key: string): void {
    this.storage.removeItem(key);
  }

  clear(): void {
    this.storage.clear();
  }

  async setItemAsync(key: string, value: string): Promise<void> {
    this.setItem(key, value);
  }

  async getItemAsync(key: string): Promise<string | null> {
    return this.getItem(key);
  }

  async removeItemAsync(key: string): Promise<void> {
    this.removeItem(key);
  }
}
