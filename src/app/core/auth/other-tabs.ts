import type { LocalStoreManager } from '../storage/local-store-manager';
import { TabMessages } from '../storage/local-store-manager';
import { TokenStorageKeys } from '../storage/token-storage-keys';
import type { SessionTokens } from './auth-temp-values';

const { ACCESS_TOKEN, REFRESH_TOKEN, TOKEN_EXPIRES_IN } = TokenStorageKeys;
const TOKEN_KEYS = [ACCESS_TOKEN, REFRESH_TOKEN, TOKEN_EXPIRES_IN];

type Change = Pick<StorageEvent, 'key' | 'oldValue' | 'newValue'>;

/** Follows the sign-ins, renewals and sign-outs of the site's other open tabs. */
export class OtherTabs {
  /** Another tab's new tokens, collected here because they arrive one by one and may belong to another person. */
  private arrived: Partial<SessionTokens> = {};

  constructor(
    private readonly store: LocalStoreManager,
    private readonly tokens: SessionTokens,
    private readonly signOut: () => Promise<void>,
    private readonly isPersonShown: () => boolean,
    /** Receives another tab's complete new tokens when a person's page is open in this tab. */
    private readonly takeOver: (found: SessionTokens) => unknown,
  ) {}

  async follow(change: Change): Promise<void> {
    if (this.isSignOut(change)) await this.signOutUnlessStored();
    else this.copyTokens(change);
  }

  /** Compares keys with `includes`, since the preferences store puts a prefix before the name. */
  private isSignOut({ key, oldValue, newValue }: Change): boolean {
    if (key === TabMessages.removeFromSessionStorage && newValue === JSON.stringify(ACCESS_TOKEN)) {
      this.store.sessionStorage.remove(ACCESS_TOKEN);
      this.store.sessionStorage.remove(REFRESH_TOKEN);
      return true;
    }
    return !!key?.includes(ACCESS_TOKEN) && !!oldValue && !newValue;
  }

  private async signOutUnlessStored(): Promise<void> {
    const isSignedIn = this.tokens.accessToken !== null;
    if (isSignedIn && !(await this.store.checkIfFoundTokenOnLocalStorage(ACCESS_TOKEN))) await this.signOut();
  }

  private copyTokens({ key, oldValue, newValue }: Change): void {
    if (!newValue) return;
    if (key === TabMessages.addToSessionStorage) {
      const added = parsed(newValue);
      if (!added) return;
      this.store.sessionStorage.set(added.key, added.data);
      this.setTokenValue(added.key, added.data);
      return;
    }
    const name = TOKEN_KEYS.find((token) => key?.includes(token));
    // A tab that has a sign-in of its own, in session storage, ignores new tokens of the remembered sign-in.
    const isFollowed = oldValue || this.isPersonShown();
    if (name && isFollowed && !this.store.sessionStorage.get(ACCESS_TOKEN)) this.setTokenValue(name, parsed(newValue));
  }

  private setTokenValue(key: string, value: any): void {
    const isHeldBack = value !== null && this.isPersonShown();
    const tokens = isHeldBack ? this.arrived : this.tokens;
    if (key === ACCESS_TOKEN) tokens.accessToken = value;
    if (key === REFRESH_TOKEN) tokens.refreshToken = value;
    if (key !== TOKEN_EXPIRES_IN) return;
    tokens.tokenExpiresIn = value && new Date(value);
    if (!isHeldBack) return;
    const { accessToken, refreshToken, tokenExpiresIn } = { ...this.tokens, ...this.arrived };
    this.arrived = {};
    this.takeOver({ accessToken, refreshToken, tokenExpiresIn });
  }
}

function parsed(text: string): any {
  try {
    return JSON.parse(text);
  } catch {
    return null;
  }
}
