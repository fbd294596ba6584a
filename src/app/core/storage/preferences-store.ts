/** Key and text pairs that outlive a reset of the web view's storage. */
export interface PreferencesStore {
  get(key: string): Promise<string | null>;
  set(key: string, value: string): Promise<void>;
  remove(key: string): Promise<void>;
  /** Takes over what an earlier version of the shell has kept. */
  migrate(): Promise<void>;
}
