import { createServer, Server } from 'node:http';
import { AddressInfo } from 'node:net';
import { getRequestListener } from '@hono/node-server';
import { Hono } from 'hono';
import { compress } from 'hono/compress';
import { cors } from 'hono/cors';
import { SignInAttempts } from './account/attempts';
import { serveReplies } from './communication/replies';
import { controllers } from './controllers';
import { buildDemo } from './demo/demo';
import { siteSettings } from './demo/site-settings';
import { serveApiPage } from './framework/api-page';
import { serveClient } from './framework/client-files';
import { Clock, serveClock } from './framework/clock';
import { dispatcher } from './framework/dispatch';
import { serveFiles } from './framework/files';
import { runDueJobs } from './framework/jobs';
import { serveOutbox } from './framework/outbox-page';
import { onlyOwnHosts } from './framework/own-host';
import { sparse, withPlainIds } from './framework/sparse';
import { Store } from './framework/store';
import { servePaymentProviders } from './giving/played/pages';
import { serveGeocoder } from './people/geocoder';
import { serveMapProvider } from './people/played-maps';

export interface ServiceOptions {
  /** 0 takes a free one. */
  port: number;
  /** Where the records are kept; ":memory:" forgets them at the end. */
  data: string;
  /** How many people the demo church has. */
  people: number;
  /** The folder of the built client, when the service serves it too. */
  client?: string;
  /** The names that the service is reached under, besides this machine's own. */
  hosts?: string[];
  accessTokenSeconds?: number;
  /** Sets the service's clock: a day (its noon) or a local "YYYY-MM-DDTHH:mm". Without it, the machine's time holds. */
  today?: string;
  /** Answers as inconveniently as the hosted service may: for tests of the client. See `sparse`. */
  sparse?: boolean;
}

export interface RunningService {
  port: number;
  url: string;
  /** The records themselves, for tests that need a special case. */
  store: Store;
  /** Sets the clock to a day or a moment and runs the jobs that are due then. */
  moveClock(moment: string): void;
  stop(): Promise<void>;
}

/** Pages of these may call the service from another address: the client's development server and the phone shells. */
const OTHER_ORIGINS = /^(https?|capacitor|ionic):\/\/(localhost|127\.0\.0\.1)(:\d+)?$/;

const JOBS_EVERY_MS = 1000;

const KEEP_ALIVE_MS = 75_000;

export async function startService(options: ServiceOptions): Promise<RunningService> {
  const store = new Store(options.data, new Clock(options.today));
  if (store.isEmpty) store.transaction(() => buildDemo(store, options.people));

  const app = new Hono();
  app.use(onlyOwnHosts(options.hosts));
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
  serveReplies(app, store);
  serveGeocoder(app, store);
  serveMapProvider(app);
  const surroundings = {
    store,
    accessTokenSeconds: options.accessTokenSeconds ?? 3600,
    attempts: new SignInAttempts(),
    change: options.sparse ? sparse(store) : undefined,
  };
  servePaymentProviders(app, surroundings);
  const runJobs = () => runDueJobs(surroundings, url);
  const moveClock = (moment: string) => {
    store.clock.set(moment);
    runJobs();
  };
  serveClock(app, store.clock, moveClock);
  serveApiPage(app, controllers);
  app.all('/api/*', dispatcher(surroundings, controllers));
  if (options.client) serveClient(app, options.client, siteSettings);

  // A connection is kept for longer than clients and proxies keep theirs: none of them sends into one that has just been closed.
  const answer: typeof app.fetch = async (request, ...more) =>
    app.fetch(options.sparse ? await withPlainIds(request) : request, ...more);
  const server = createServer({ keepAliveTimeout: KEEP_ALIVE_MS }, getRequestListener(answer));
  const port = await listen(server, options.port).catch((error) => {
    store.close();
    throw error;
  });
  const url = `http://127.0.0.1:${port}`;
  runJobs();
  const jobTimer = setInterval(runJobs, JOBS_EVERY_MS).unref();
  server.once('close', () => clearInterval(jobTimer));
  return { port, url, store, moveClock, stop: () => stop(server, store) };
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
