import { randomBytes, scrypt, scryptSync, timingSafeEqual } from 'node:crypto';
import { inLatinDigits } from '@app/core/formats/date-pattern';
import type { Call } from '../framework/call';

const COST = { N: 16384, r: 8, p: 1 };
const LENGTH = 32;

/** Salted and slow to guess; the text names what it was made with. */
export function hashPassword(call: Call, password: string): string {
  return call.awaited(`hash of ${password}`, async () => {
    const salt = randomBytes(16);
    return textOf(salt, await hashWith(salt, password));
  });
}

/** The same for demo records, while nobody waits for an answer. */
export function hashAtOnce(password: string): string {
  const salt = randomBytes(16);
  return textOf(salt, scryptSync(password, salt, LENGTH, COST));
}

/** What no password gives. All who were only invited share it. */
export const NO_PASSWORD = textOf(randomBytes(16), randomBytes(LENGTH));

/** Takes as long for an unknown user (no hash) as for a wrong password. */
export function isPassword(call: Call, password: string, hash: string | undefined): boolean {
  const [, salt, expected] = (hash ?? NO_PASSWORD).split(':');
  // A mobile number that is the first password is stored in Latin digits, whatever the keyboard writes.
  return [password, inLatinDigits(password)].some((typed) => {
    const given = call.awaited(`${salt} with ${typed}`, () => hashWith(Buffer.from(salt, 'hex'), typed));
    return timingSafeEqual(given, Buffer.from(expected, 'hex')) && hash !== undefined;
  });
}

function textOf(salt: Buffer, hashed: Buffer): string {
  return ['scrypt', salt.toString('hex'), hashed.toString('hex')].join(':');
}

function hashWith(salt: Buffer, password: string): Promise<Buffer> {
  return new Promise((resolve, reject) => {
    scrypt(password, salt, LENGTH, COST, (error, hashed) => (error ? reject(error) : resolve(hashed)));
  });
}
