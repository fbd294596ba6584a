import type { BrowserContext, WebSocketRoute } from '@playwright/test';

type Json = Record<string, unknown>;
interface Request {
  r: number;
  a: 'q' | 'n' | 'p' | string;
  b: { p: string; d?: unknown };
}

/**
 * Plays the provider's realtime database: its SDK in the pages of these browsers talks to this one tree, in the
 * messages that it would exchange with the provider.
 */
export class ProviderDatabase {
  readonly tree: Json = {};
  private readonly listeners = new Map<WebSocketRoute, Set<string>>();
  private readonly sockets = new Map<BrowserContext, WebSocketRoute[]>();
  private readonly asleep = new Map<BrowserContext, Promise<void>>();

  async serve(context: BrowserContext): Promise<void> {
    await context.addInitScript(() =>
      Object.assign(window, {
        verezezoSettings: { pushProject: { databaseURL: 'https://church.provider.test', projectId: 'church', appId: 'app' } },
      }),
    );
    await context.routeWebSocket(/church\.provider\.test/, async (socket) => {
      await this.asleep.get(context);
      this.sockets.set(context, [...(this.sockets.get(context) ?? []), socket]);
      this.connect(socket);
    });
  }

  /** Nobody there is connected any more until the answer is called; they don't know themselves to be offline. */
  async letSleep(context: BrowserContext): Promise<() => void> {
    let wake = () => {};
    this.asleep.set(context, new Promise((resolve) => (wake = resolve)));
    for (const socket of this.sockets.get(context) ?? []) {
      this.listeners.delete(socket);
      await socket.close();
    }
    return wake;
  }

  valueAt(path: string): unknown {
    return keysOf(path).reduce<unknown>((node, key) => (node as Json | undefined)?.[key], this.tree) ?? null;
  }

  private connect(socket: WebSocketRoute): void {
    const heard = new Set<string>();
    this.listeners.set(socket, heard);
    socket.onClose(() => this.listeners.delete(socket));
    socket.onMessage((frame) => {
      const message = JSON.parse(String(frame)) as { t?: string; d: Request };
      if (message.t !== 'd') return;
      const { r, a, b } = message.d;
      if (a === 'n') heard.delete(b.p);
      if (a === 'q') {
        heard.add(b.p);
        this.tell(socket, b.p);
      }
      if (a === 'p') this.put(b.p, b.d);
      send(socket, 'd', { r, b: { s: 'ok', d: {} } });
    });
    send(socket, 'c', { t: 'h', d: { ts: Date.now(), v: '5', h: 'church.provider.test', s: 'session' } });
  }

  /** Whoever listens to the node, one above or one below it hears of it before the writer is answered. */
  private put(path: string, value: unknown): void {
    const keys = keysOf(path);
    const last = keys.pop()!;
    const parent = keys.reduce<Json>((node, key) => (node[key] ??= {}) as Json, this.tree);
    if (value === null) delete parent[last];
    else parent[last] = value;
    const isOn = (one: string, other: string) => `${one}/`.startsWith(`${other}/`);
    for (const [socket, heard] of this.listeners)
      for (const node of heard) if (isOn(node, path) || isOn(path, node)) this.tell(socket, node);
  }

  private tell(socket: WebSocketRoute, path: string): void {
    send(socket, 'd', { a: 'd', b: { p: keysOf(path).join('/'), d: this.valueAt(path) } });
  }
}

const keysOf = (path: string) => path.split('/').filter(Boolean);

function send(socket: WebSocketRoute, t: string, d: object): void {
  socket.send(JSON.stringify({ t, d }));
}
