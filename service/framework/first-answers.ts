import { createCipheriv, createDecipheriv, createHash, randomBytes } from 'node:crypto';
import { REQUEST_MARK } from '@app/core/data/request-mark';
import { Bare } from './answer';
import type { CallInput } from './call';
import { kind, Store, Stored } from './store';

/** The answer to a marked request that changed something. It may hold tokens, so only that request can open it. */
interface KeptAnswer extends Stored {
  RequestHash: string;
  Sealed: string;
  Until: number;
}

const keptAnswers = kind<KeptAnswer>('keptAnswer');

/** A gift that got no answer may stand in its form until the next morning. */
const KEPT_MS = 24 * 3_600_000;
const CIPHER = 'aes-256-gcm';
const [IV_BYTES, TAG_BYTES] = [12, 16];

/**
 * Lets a request that is sent again, because its answer was lost, get that answer without doing the work twice.
 * The same request means the same user, address, mark and content.
 */
export class FirstAnswer {
  private readonly key: Buffer | undefined;

  constructor(
    private readonly store: Store,
    userId: number | undefined,
    url: URL,
    { body, files }: Pick<CallInput, 'body' | 'files'>,
  ) {
    if (!url.searchParams.get(REQUEST_MARK)) return;
    const request = createHash('sha256').update(JSON.stringify([userId, url.pathname, url.search, body]));
    for (const { bytes } of files) request.update(bytes);
    this.key = request.digest();
  }

  find(): Bare | undefined {
    if (!this.key) return undefined;
    const [hash, now] = [hashOf(this.key), this.store.clock.now.getTime()];
    const kept = this.store.find(keptAnswers, ({ RequestHash, Until }) => RequestHash === hash && Until > now);
    return kept && new Bare(JSON.parse(unseal(kept.Sealed, this.key)));
  }

  /** To be called in the transaction of the change, so that both are stored or neither. */
  keep({ body }: Bare): void {
    if (!this.key) return;
    const now = this.store.clock.now.getTime();
    this.store.removeWhere(keptAnswers, ({ Until }) => Until <= now);
    const Sealed = seal(JSON.stringify(body ?? null), this.key);
    this.store.add(keptAnswers, { RequestHash: hashOf(this.key), Sealed, Until: now + KEPT_MS });
  }
}

function hashOf(key: Buffer): string {
  return createHash('sha256').update(key).digest('base64');
}

function seal(text: string, key: Buffer): string {
  const iv = randomBytes(IV_BYTES);
  const cipher = createCipheriv(CIPHER, key, iv);
  return Buffer.concat([iv, cipher.update(text), cipher.final(), cipher.getAuthTag()]).toString('base64');
}

function unseal(sealed: string, key: Buffer): string {
  const bytes = Buffer.from(sealed, 'base64');
  const decipher = createDecipheriv(CIPHER, key, bytes.subarray(0, IV_BYTES)).setAuthTag(bytes.subarray(-TAG_BYTES));
  return Buffer.concat([decipher.update(bytes.subarray(IV_BYTES, -TAG_BYTES)), decipher.final()]).toString();
}
