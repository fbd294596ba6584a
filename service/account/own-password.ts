import type { Call } from '../framework/call';
import { isPassword } from './passwords';

/**
 * Whether it is the signed-in user's password, asked for again before something that an open screen alone mustn't do.
 * Guessing it there gets slow like guessing at the sign-in.
 */
export function isOwnPassword(call: Call, password: string): boolean {
  const { attempts } = call.surroundings;
  const who = `own ${call.user.Id}`;
  call.awaited(who, () => attempts.waitFor(who));
  const isRight = isPassword(call, password, call.user.PasswordHash);
  if (isRight) attempts.succeeded(who);
  return isRight;
}
