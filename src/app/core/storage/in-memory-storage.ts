import { WebStorageBackend } from './web-storage-backend';

/** Stands in where the browser refuses storage; forgets everything when the page reloads. */
export class InMemoryStorage extends WebStorageBackend {
  private readonly items = new Map<string, string>();

  protected readonly storage = {
    setItem: (key: string, value: string) => void this.items.set(key, value),
    getItem: (key: string) => this.items.get(key) ?? null,
    removeItem: (key: string) => void this.items.delete(key),
    clear: () => this.items.clear(),
  };
}
