import { Context } from 'hono';
import { streamSSE } from 'hono/streaming';
import { Store } from './store';

type Listener = (event: unknown) => void;

/** The answer of a method that lets its caller listen to a channel: server-sent events, each with JSON as its data. */
export class Listen {
  constructor(
    /** Built by the method from records that it has looked up, such as `checkIn/${occurrence.Id}`; never taken as sent. */
    readonly channel: string,
    /** Sent before anything else: how things stand, so that a listener who comes back has missed nothing. */
    readonly first: unknown[] = [],
  ) {}
}

/** Who listens to which channel, for each running service. */
const listeners = new WeakMap<Store, Set<{ channel: string; send: Listener }>>();

/** Tells everybody who listens to the channel, once the method's changes are stored; a refused method tells nothing. */
export function publish(store: Store, channel: string, event: unknown): void {
  store.afterCommit(() => {
    for (const listener of listeners.get(store) ?? []) if (listener.channel === channel) listener.send(event);
  });
}

/**
 * The stream ends after `seconds`, so that the listener's sign-in and rights are checked anew when it comes back. Who was signed
 * out, or has lost the right, hears nothing more until then: `mayHear` is asked before each event.
 */
export function respondWithEvents(
  context: Context,
  store: Store,
  { channel, first }: Listen,
  seconds: number,
  mayHear: () => boolean,
): Response {
  return streamSSE(context, async (stream) => {
    const send: Listener = (event) => void (mayHear() && stream.write(`data: ${JSON.stringify(event ?? null)}\n\n`));
    const listener = { channel, send };
    const all = listeners.get(store) ?? new Set();
    listeners.set(store, all.add(listener));
    void stream.write(': open\n\n');
    first.forEach(send);
    await new Promise<void>((end) => {
      const timer = setTimeout(end, seconds * 1000).unref();
      stream.onAbort(() => {
        clearTimeout(timer);
        end();
      });
    });
    all.delete(listener);
  });
}
