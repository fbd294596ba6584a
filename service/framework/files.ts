import { Hono } from 'hono';
import { Store } from './store';

/** Serves stored files. Their addresses can't be guessed, since a picture element sends no token. */
export function serveFiles(app: Hono, store: Store): void {
  app.get('/api/files/*', (context) => {
    const file = store.file(context.req.path);
    if (!file) return context.notFound();
    context.header('Content-Type', file.type || 'application/octet-stream');
    context.header('Cache-Control', 'private, max-age=31536000, immutable');
    // What people upload never runs as a page of this address.
    context.header('Content-Security-Policy', "default-src 'none'; style-src 'unsafe-inline'; sandbox");
    context.header('X-Content-Type-Options', 'nosniff');
    return context.body(file.bytes as Uint8Array<ArrayBuffer>);
  });
}
