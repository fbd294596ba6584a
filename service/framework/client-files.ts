import { serveStatic } from '@hono/node-server/serve-static';
import { Context, Hono } from 'hono';
import { compress } from 'hono/compress';

/** File names that change with their content, such as `main-5QK2D3LZ.js`. */
const NAMED_BY_CONTENT = /-[A-Z0-9]{8}\.\w+$/;

/** A path whose last part has an ending names a file; every other path is a screen of the program. */
const FILE = /\.\w+$/;

/** Serves the built client; files that the build compressed (`.br`) are sent as they are. */
export function serveClient(app: Hono, folder: string): void {
  const options = { root: folder, precompressed: true, onFound: setCaching };
  const indexPage = serveStatic({ ...options, path: 'index.html' });
  app.use(compress());
  app.use(serveStatic(options));
  app.get('*', (context, next) => (FILE.test(context.req.path) ? next() : indexPage(context, next)));
}

function setCaching(path: string, context: Context): void {
  const isNamedByContent = NAMED_BY_CONTENT.test(path.replace(/\.(br|gz|zst)$/, ''));
  context.header('Cache-Control', isNamedByContent ? 'public, max-age=31536000, immutable' : 'no-cache');
}
