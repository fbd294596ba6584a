import { createHash, randomBytes } from 'node:crypto';
import type { Surroundings } from '../framework/call';
import { machineTime } from '../framework/clock';
import { Store } from '../framework/store';
import { LinkToken, linkTokens, Session, sessions, User, users } from './records';

/** Who sent a request. */
export interface Identity {
  user?: Readonly<User>;
  session?: Readonly<Session>;
  /** A token came that was good until it ran out. */
  isExpired: boolean;
  /** A token came whose session has ended. */
  isOver?: boolean;
}

const DAY = 24 * 60 * 60 * 1000;
const REMEMBERED = 60 * DAY;
const NOT_REMEMBERED = DAY;

/** Two tabs may spend the same refresh token at the same moment. */
const LATE_REFRESH = 30 * 1000;

const hash = (token: string): string => createHash('sha256').update(token).digest('hex');
const newToken = (): string => randomBytes(32).toString('base64url');

export function identify(store: Store, authorization: string): Identity {
  const token = /^Bearer (.+)$/.exec(authorization)?.[1];
  if (!token) return { isExpired: false };
  const accessHash = hash(token);
  const session = store.find(sessions, (one) => one.AccessHash === accessHash);
  if (!session) return { isExpired: false, isOver: true };
  if (!session.IsUsed) store.save(sessions, { ...session, IsUsed: true });
  if (session.AccessUntil <= machineTime()) return { isExpired: true };
  return { user: store.get(users, session.UserId), session, isExpired: false };
}

/** Opens a session and gives the token text that the client stores. */
export function signIn(surroundings: Surroundings, userId: number, isRemembered: boolean): string {
  const family = newToken();
  return open(surroundings, { userId, family, refreshUntil: machineTime() + (isRemembered ? REMEMBERED : NOT_REMEMBERED) });
}

/**
 * A new token text for a spent one, or the empty text. A token that comes back late ends all sessions of its sign-in, unless
 * nobody has used what it was spent for: that answer was lost on its way.
 */
export function refresh(surroundings: Surroundings, refreshToken: string): string {
  const { store } = surroundings;
  const session = findByRefreshToken(store, refreshToken);
  const now = machineTime();
  if (!session || session.RefreshUntil <= now) return '';
  if (session.SpentAt && session.SpentAt + LATE_REFRESH < now) {
    const isLater = ({ Family, Id }: Session) => Family === session.Family && Id > session.Id;
    if (store.find(sessions, (one) => isLater(one) && (!!one.IsUsed || one.SpentAt > 0))) {
      endFamily(store, session.Family);
      return '';
    }
    store.removeWhere(sessions, isLater);
  }
  store.save(sessions, { ...session, SpentAt: session.SpentAt || now });
  return open(surroundings, { userId: session.UserId, family: session.Family, refreshUntil: session.RefreshUntil });
}

/** Ends the sign-in that the refresh token belongs to. */
export function signOut(store: Store, refreshToken: string): void {
  const session = findByRefreshToken(store, refreshToken);
  if (session) endFamily(store, session.Family);
}

export function signOutEverywhere(store: Store, userId: number, exceptFamily?: string): void {
  store.removeWhere(sessions, (session) => session.UserId === userId && session.Family !== exceptFamily);
  // A link that was fetched beforehand would let them straight back in.
  store.removeWhere(linkTokens, (token) => token.UserId === userId && token.Purpose === 'signIn');
}

/** Lets the user in once, elsewhere, as long as they stay signed in where it was fetched. */
export function signInToken(store: Store, { user, session }: Identity): string {
  return addLinkToken(store, { UserId: user!.Id, Purpose: 'signIn', Family: session?.Family }, 1);
}

/** A token for a link, good once and for a while. */
export function linkToken(store: Store, userId: number, purpose: LinkToken['Purpose'], days = 1, IsMailed = false): string {
  return addLinkToken(store, { UserId: userId, Purpose: purpose, IsMailed }, days);
}

export function findLinkToken(store: Store, token: string, purpose: LinkToken['Purpose']): Readonly<LinkToken> | undefined {
  const tokenHash = hash(token);
  const found = store.find(linkTokens, (one) => one.Hash === tokenHash && one.Purpose === purpose && one.Until > machineTime());
  return !found?.Family || store.find(sessions, ({ Family }) => Family === found.Family) ? found : undefined;
}

/** The user that the token was made for; the token is gone afterwards. */
export function spendLinkToken(store: Store, token: string, purpose: LinkToken['Purpose']): User | undefined {
  const found = findLinkToken(store, token, purpose);
  if (!found) return undefined;
  store.remove(linkTokens, found.Id);
  return store.get(users, found.UserId);
}

function open({ store, accessTokenSeconds }: Surroundings, of: { userId: number; family: string; refreshUntil: number }): string {
  const now = machineTime();
  const access = newToken();
  const refreshToken = newToken();
  store.removeWhere(sessions, (session) => session.RefreshUntil <= now);
  store.add(sessions, {
    UserId: of.userId,
    Family: of.family,
    AccessHash: hash(access),
    AccessUntil: now + accessTokenSeconds * 1000,
    RefreshHash: hash(refreshToken),
    RefreshUntil: of.refreshUntil,
    SpentAt: 0,
  });
  return JSON.stringify({ access_token: access, refresh_token: refreshToken, expires_in: accessTokenSeconds });
}

function addLinkToken(store: Store, parts: Omit<LinkToken, 'Id' | 'Hash' | 'Until'>, days: number): string {
  const token = newToken();
  store.add(linkTokens, { ...parts, Hash: hash(token), Until: machineTime() + days * DAY });
  return token;
}

function findByRefreshToken(store: Store, refreshToken: string): Readonly<Session> | undefined {
  const refreshHash = hash(refreshToken);
  return store.find(sessions, (one) => one.RefreshHash === refreshHash);
}

function endFamily(store: Store, family: string): void {
  store.removeWhere(sessions, (session) => session.Family === family);
}
