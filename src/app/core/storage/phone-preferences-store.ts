import { PreferencesStore } from './preferences-store';

/** The phone's own store. Its plug-in loads on first use. */
export class PhonePreferencesStore implements PreferencesStore {
  private migration?: Promise<void>;

  async get(key: string): Promise<string | null> {
    // The token of an earlier version counts from the first look on.
    await this.migration;
    return (await (await import('@capacitor/preferences')).Preferences.get({ key })).value;
  }

  async set(key: string, value: string): Promise<void> {
    await (await import('@capacitor/preferences')).Preferences.set({ key, value });
  }

  async remove(key: string): Promise<void> {
    await (await import('@capacitor/preferences')).Preferences.remove({ key });
  }

  migrate(): Promise<void> {
    return (this.migration ??= this.takeOver().catch(() => {}));
  }

  private async takeOver(): Promise<void> {
    const { Preferences } = await import('@capacitor/preferences');
    await Preferences.migrate();
    // What stayed would come back after a sign-out.
    await Preferences.removeOld();
  }
}
