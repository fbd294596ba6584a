import { setTimeout as wait } from 'node:timers/promises';

const FREE_TRIES = 3;
const FIRST_WAIT = 250;
const LONGEST_WAIT = 15_000;
const FORGOTTEN_AFTER = 15 * 60 * 1000;

/** Slows the guessing of passwords: each further failure for a name from one address doubles the wait. */
export class SignInAttempts {
  private readonly failures = new Map<string, { count: number; last: number }>();

  async waitFor(who: string): Promise<void> {
    const { count } = this.recent(who);
    if (count >= FREE_TRIES) await wait(Math.min(FIRST_WAIT * 2 ** (count - FREE_TRIES), LONGEST_WAIT));
  }

  failed(who: string): void {
    this.failures.set(who, { count: this.recent(who).count + 1, last: Date.now() });
  }

  succeeded(who: string): void {
    this.failures.delete(who);
  }

  private recent(who: string): { count: number; last: number } {
    const found = this.failures.get(who);
    return found && found.last + FORGOTTEN_AFTER > Date.now() ? found : { count: 0, last: 0 };
  }
}
