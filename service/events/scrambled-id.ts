import { randomBytes } from 'node:crypto';

/** An id for public addresses, which nobody finds by counting. */
export function newScrambledId(): string {
  return randomBytes(10).toString('hex');
}
