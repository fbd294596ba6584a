import { StorageBackend } from './storage-backend';

/** Stands in where the browser refuses storage; forgets everything when the page reloads. */
export class InMemoryStorage implements StorageBackend {
  private readonly items = new Map<string, string>();

  setItem(key: string, value: string): void {
    this.items.set(key, value);
  }

  getItem(key: string): string | null {
    return this.items.get(key) ?? null;
  }

  removeItem(key: string): void {
    this.items.delete(key);
  }

  clear(): void {
    this.items.clear();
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
