import { Injectable } from '@angular/core';
import { LocalStorageWrapper, SessionStorageWrapper } from './storage-wrapper';
import { TokenStorageKeys } from './token-storage-keys';

/** The messages that the other open tabs read from local storage; each is taken away again at once. */
export const TabMessages = {
  addToSessionStorage: 'addToSessionStorage',
  removeFromSessionStorage: 'removeFromSessionStorage',
} as const;

/** Decides where a value lives: with the tab's session, or for good. */
@Injectable({ providedIn: 'root' })
export class LocalStoreManager {
  /** The session's keys that this tab shares with the others. */
  syncKeys: string[] = [];
  readonly DBKEY_SYNC_KEYS = 'sync_keys';

  /** A form's language, and after it the reader's own again: other tabs keep theirs. */
  private lentLanguage: string | null = null;
  private ownLocalStorage?: LocalStorageWrapper;
  private ownSessionStorage?: SessionStorageWrapper;

  get localStorage(): LocalStorageWrapper {
    return (this.ownLocalStorage ??= new LocalStorageWrapper());
  }

  get sessionStorage(): SessionStorageWrapper {
    return (this.ownSessionStorage ??= new SessionStorageWrapper());
  }

  setPermanentData(key: string, value: unknown): void {
    this.removeFromSessionStorage(key);
    this.localStorage.set(key, value);
  }

  async setPermanentDataAsync(key: string, value: unknown): Promise<void> {
    this.removeFromSessionStorage(key);
    await this.localStorage.setAsync(key, value);
  }

  setSyncedSessionData(key: string, value: unknown): void {
    this.localStorage.remove(key);
    this.addToSessionStorage(key, value);
  }

  getData<T = any>(key: string): T | null {
    return this.sessionStorage.get<T>(key) ?? this.localStorage.get<T>(key);
  }

  async getDataAsync<T = any>(key: string): Promise<T | null> {
    return this.sessionStorage.get<T>(key) ?? (await this.localStorage.getAsync<T>(key));
  }

  /** Earlier versions kept the tokens in local storage itself: one found there moves to the preferences store. */
  async checkIfFoundTokenOnLocalStorage<T = any>(key: string): Promise<T | null> {
    const left = this.localStorage.get<T>(key);
    if (!left) return this.getDataAsync<T>(key);
    await this.localStorage.setAsync(key, left);
    this.localStorage.remove(key);
    return left;
  }

  deleteData(key: string): void {
    this.removeFromSessionStorage(key);
    this.localStorage.remove(key);
  }

  async deleteDataAsync(key: string): Promise<void> {
    this.removeFromSessionStorage(key);
    await this.localStorage.removeAsync(key);
  }

  addToSessionStorage(key: string, data: unknown): void {
    if (!this.syncKeys.includes(key)) this.syncKeys.push(key);
    this.sessionStorage.set(key, data);
    const shared = this.sharedKeys();
    if (!shared.includes(key)) this.localStorage.set(this.DBKEY_SYNC_KEYS, [...shared, key]);
    this.tellOtherTabs(TabMessages.addToSessionStorage, { key, data });
  }

  removeFromSessionStorage(key: string): void {
    if (!this.sessionStorage.get(key)) return;
    this.sessionStorage.remove(key);
    this.syncKeys = this.syncKeys.filter((other) => other !== key);
    const shared = this.sharedKeys();
    if (shared.includes(key)) {
      this.localStorage.set(
        this.DBKEY_SYNC_KEYS,
        shared.filter((other) => other !== key),
      );
    }
    this.tellOtherTabs(TabMessages.removeFromSessionStorage, key);
  }

  /** When Back shows a page again, Firefox gives it back what another page has deleted from the session since. */
  forgetRemoved(keys: readonly string[]): void {
    const shared = this.sharedKeys();
    for (const key of keys) if (!shared.includes(key)) this.sessionStorage.remove(key);
  }

  setItemToLocalStorage(key: string, value: unknown): void {
    this.localStorage.set(key, value);
  }

  setItemToLocalStorageAsync(key: string, value: unknown): Promise<void> {
    return this.localStorage.setAsync(key, value);
  }

  getItemFromLocalStorage<T = any>(key: string): T | null {
    return this.localStorage.get<T>(key);
  }

  removeItemFromLocalStorage(key: string): void {
    this.localStorage.remove(key);
  }

  getLanguage(): string | null {
    return this.lentLanguage ?? this.localStorage.get(TokenStorageKeys.verezezoLang);
  }

  lendLanguage(code: string): void {
    this.lentLanguage = code;
  }

  setLanguage(code: string): void {
    this.lentLanguage = null;
    this.localStorage.set(TokenStorageKeys.verezezoLang, code);
  }

  getLanguageAsync(): Promise<string | null> {
    return this.localStorage.getAsync(TokenStorageKeys.verezezoLang);
  }

  setLanguageAsync(code: string): Promise<void> {
    return this.localStorage.setAsync(TokenStorageKeys.verezezoLang, code);
  }

  forgetLanguage(): Promise<void> {
    this.localStorage.remove(TokenStorageKeys.verezezoLang);
    return this.localStorage.removeAsync(TokenStorageKeys.verezezoLang);
  }

  private sharedKeys(): string[] {
    return this.localStorage.get<string[]>(this.DBKEY_SYNC_KEYS) ?? [];
  }

  private tellOtherTabs(message: string, payload: unknown): void {
    this.localStorage.set(message, payload);
    this.localStorage.remove(message);
  }
}
