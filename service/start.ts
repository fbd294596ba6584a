import { createServer, Server } from 'node:http';
import { AddressInfo } from 'node:net';
import { getRequestListener } from '@hono/node-server';
import { Hono } from 'hono';
import { compress } from 'hono/compress';
import { cors } from 'hono/cors';
import { SignInAttempts } from './account/attempts';
import { controllers } from './controllers';
import { buildDemo } from './demo/demo';
import { siteSettings } from './demo/site-settings';
import { serveClient } from './framework/client-files';
import { dispatcher } from './framework/dispatch';
import { serveFiles } from './framework/files';
import { serveOutbox } from './framework/outbox-page';
import { Store } from './framework/store';
import { serveGeocoder } from './people/geocoder';

export interface ServiceOptions {
  /** 0 takes a free one. */
  port: number;
  /** Where the records are kept; ":memory:" forgets them at the end. */
  data: string;
  /** How many people the demo church has. */
  people: number;
  /** The folder of the built client, when the service serves it too. */
  client?: string;
  accessTokenSeconds?: number;
}

export interface RunningService {
  port: number;
  url: string;
  /** The records themselves, for tests that need a special case. */
  store: Store;
  stop(): Promise<void>;
}

/** Pages of these may call the service from another address: the client's development server and the phone shells. */
const OTHER_ORIGINS = /^(https?|capacitor|ionic):\/\/(localhost|127\.0\.0\.1)(:\d+)?$/;

export async function startService(options: ServiceOptions): Promise<RunningService> {
  const store = new Store(options.data);
  if (store.isEmpty) store.whole(() => buildDemo(store, options.people));

  const app = new Hono();
  app.use(
    '/api/*',
    cors({
      origin: (origin) => (OTHER_ORIGINS.test(origin) ? origin : null),
      exposeHeaders: ['token-expired', 'Content-Disposition'],
    }),
    compress(),
  );
  serveFiles(app, store);
  serveOutbox(app, store);
  serveGeocoder(app, store);
  const surroundings = { store, accessTokenSeconds: options.accessTokenSeconds ?? 3600, attempts: new SignInAttempts() };
  app.all('/api/*', dispatcher(surroundings, controllers));
  if (options.client) serveClient(app, options.client, siteSettings);

  const server = createServer(getRequestListener(app.fetch));
  const port = await listen(server, options.port);
  return { port, url: `http://127.0.0.1:${port}`, store, stop: () => stop(server, store) };
}

function listen(server: Server, port: number): Promise<number> {
  return new Promise((resolve, reject) => {
    server.once('error', reject);
    server.listen(port, '127.0.0.1', () => resolve((server.address() as AddressInfo).port));
  });
}

function stop(server: Server, store: Store): Promise<void> {
  server.closeAllConnections();
  return new Promise((resolve) => {
    server.close(() => {
      store.close();
      resolve();
    });
  });
}
