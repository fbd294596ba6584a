import { createHash, timingSafeEqual } from 'node:crypto';
import { Store } from '../framework/store';
import { User, users } from './records';

/**
 * Stands for the user in the address of their own feed, since a calendar program can't sign in.
 * It is made from the salted password hash: nothing more is stored, and a new password ends an address that got out.
 */
export function feedKeyOf({ Id, PasswordHash }: Readonly<User>): string {
  return PasswordHash && `${Id}-${createHash('sha256').update(`feed ${PasswordHash}`).digest('hex').slice(0, 32)}`;
}

export function userOfFeedKey(store: Store, key: string): Readonly<User> | undefined {
  const user = store.get(users, parseInt(key, 10));
  if (!user) return undefined;
  const [sent, own] = [key, feedKeyOf(user)].map((text) => Buffer.from(text));
  return sent.length === own.length && timingSafeEqual(sent, own) ? user : undefined;
}
