import { Injectable } from '@angular/core';
import { Storages } from '../constants/storage-keys';
import { InMemoryStorage } from './in-memory-storage';
import { LocalStorageBackend } from './local-storage-backend';
import { SessionStorageBackend } from './session-storage-backend';
import { StorageBackend } from './storage-backend';

/** Keeps values as JSON text. A date comes back as its ISO text. */
export class StorageWrapper {
  private readonly backend: StorageBackend;

  constructor(backend: StorageBackend) {
    this.backend = isWritable(backend) ? backend : new InMemoryStorage();
  }

  set(key: string, value: unknown, useExtraKey = false): void {
    this.backend.setItem(this.keyOf(key, useExtraKey), textOf(value));
  }

  get<T = any>(key: string, useExtraKey = false): T | null {
    return valueOf(this.backend.getItem(this.keyOf(key, useExtraKey)));
  }

  remove(key: string, useExtraKey = false): void {
    this.backend.removeItem(this.keyOf(key, useExtraKey));
  }

  async setAsync(key: string, value: unknown, useExtraKey = false): Promise<void> {
    await this.backend.setItemAsync(this.keyOf(key, useExtraKey), textOf(value));
  }

  async getAsync<T = any>(key: string, useExtraKey = false): Promise<T | null> {
    return valueOf(await this.backend.getItemAsync(this.keyOf(key, useExtraKey)));
  }

  async removeAsync(key: string, useExtraKey = false): Promise<void> {
    await this.backend.removeItemAsync(this.keyOf(key, useExtraKey));
  }

  clear(): void {
    this.backend.clear();
  }

  private keyOf(key: string, useExtraKey: boolean): string {
    return useExtraKey ? key + (this.backend.getItem(Storages.extraKey) ?? '') : key;
  }
}

@Injectable({ providedIn: 'root' })
export class LocalStorageWrapper extends StorageWrapper {
  constructor() {
    super(new LocalStorageBackend());
  }
}

export class SessionStorageWrapper extends StorageWrapper {
  constructor() {
    super(new SessionStorageBackend());
  }
}

function isWritable(backend: StorageBackend): boolean {
  try {
    backend.setItem('testStorage', '');
    backend.removeItem('testStorage');
    return true;
  } catch {
    return false;
  }
}

/** The empty text stays empty rather than becoming a pair of quotes. */
function textOf(value: unknown): string {
  return value === '' ? '' : (JSON.stringify(value) ?? 'null');
}

/** What isn't JSON was not written here and says nothing. */
function valueOf(text: string | null): any {
  if (!text) return text;
  try {
    return JSON.parse(text);
  } catch {
    return null;
  }
}
