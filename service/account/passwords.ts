import { randomBytes, scryptSync, timingSafeEqual } from 'node:crypto';

const COST = { N: 16384, r: 8, p: 1 };
const LENGTH = 32;

/** Salted and slow to guess; the text names what it was made with. */
export function hashPassword(password: string): string {
  const salt = randomBytes(16);
  return ['scrypt', salt.toString('hex'), scryptSync(password, salt, LENGTH, COST).toString('hex')].join(':');
}

/** For an account whose user is still to choose a password. */
export const unguessablePassword = (): string => randomBytes(24).toString('base64url');

/** The hash of a password that nobody knows. Hashing is slow on purpose, so all who were only invited share it. */
export const NO_PASSWORD = hashPassword(unguessablePassword());

/** Takes as long for an unknown user (no hash) as for a wrong password. */
export function isPassword(password: string, hash: string | undefined): boolean {
  const [, salt, expected] = (hash ?? NO_PASSWORD).split(':');
  const given = scryptSync(password, Buffer.from(salt, 'hex'), LENGTH, COST);
  return timingSafeEqual(given, Buffer.from(expected, 'hex')) && hash !== undefined;
}
