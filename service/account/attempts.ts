import { setTimeout as wait } from 'node:timers/promises';
import { InvalidForm } from '../framework/answer';
import { machineTime } from '../framework/clock';
import { Text } from '../framework/text';

const FREE_TRIES = 3;
/** A whole church may come from one address, many at once, and some of them mistype. */
const FREE_TRIES_OF_MANY = 50;
const FIRST_WAIT = 250;
const LONGEST_WAIT = 15_000;
const FORGOTTEN_AFTER = 15 * 60 * 1000;

const TOO_MANY: Text = {
  en: 'Too many tries. Please wait a moment and try again.',
  ar: 'محاولات كثيرة جدًا. من فضلك انتظر قليلًا ثم حاول مرة أخرى.',
};

/** Slows guessing: each further failure for the same name, or of anybody at one address, waits twice as long. */
export class SignInAttempts {
  private readonly tries = new Map<string, { count: number; last: number }>();

  /** A try counts as failed until it succeeds, so those that come at once wait for each other. */
  async waitFor(who: string, areMany = false): Promise<void> {
    const freeTries = areMany ? FREE_TRIES_OF_MANY : FREE_TRIES;
    const now = machineTime();
    const { count, last } = this.recent(who, now, areMany);
    const failures = Math.ceil(count);
    const pause = failures < freeTries ? 0 : Math.min(FIRST_WAIT * 2 ** (failures - freeTries), LONGEST_WAIT);
    const turn = Math.max(now, last) + pause;
    if (turn > now + LONGEST_WAIT) throw new InvalidForm([TOO_MANY]);
    this.tries.set(who, { count: count + 1, last: turn });
    if (turn > now) await wait(turn - now);
  }

  succeeded(who: string): void {
    this.tries.delete(who);
  }

  /** Takes back one try of many: what the others tried may still be guessing. */
  oneSucceeded(who: string): void {
    const found = this.tries.get(who);
    if (found) this.tries.set(who, { ...found, count: found.count - 1 });
  }

  /** Of many, one failure is forgotten in the time of the longest wait: those of a whole morning don't add up. */
  private recent(who: string, now: number, areMany: boolean): { count: number; last: number } {
    const found = this.tries.get(who);
    if (!found || found.last + FORGOTTEN_AFTER <= now) return { count: 0, last: 0 };
    const forgotten = areMany ? Math.max(now - found.last, 0) / LONGEST_WAIT : 0;
    return { count: Math.max(found.count - forgotten, 0), last: found.last };
  }
}
