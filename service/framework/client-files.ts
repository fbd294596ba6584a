import { readFile } from 'node:fs/promises';
import { join } from 'node:path';
import { serveStatic } from '@hono/node-server/serve-static';
import { Context, Hono } from 'hono';
import { compress } from 'hono/compress';

/** File names that change with their content, such as `styles-5QK2D3LZ.css` and `chunk-49D_dN4N.js`. */
const NAMED_BY_CONTENT = /(-[A-Z0-9]{8}|\b(chunk|main|runtime)-[\w-]{8})\.\w+$/;

/** A path whose last part has an ending names a file; every other path is a screen of the program. */
const FILE = /\.\w+$/;

/** The page's first script, in which each deployment names its own settings. */
const FIRST_SCRIPT = '/assets/js/core.js';

/** Serves the built client; files that the build compressed (`.br`) are sent as they are. */
export function serveClient(app: Hono, folder: string, settings: object): void {
  const options = { root: folder, precompressed: true, onFound: setCaching };
  const indexPage = serveStatic({ ...options, path: 'index.html' });
  app.use(compress());
  app.get(FIRST_SCRIPT, async (context) => {
    const script = await readFile(join(folder, FIRST_SCRIPT), 'utf8');
    const own = `window.verezezoSettings = { ...${JSON.stringify(settings)}, ...window.verezezoSettings };`;
    return context.body(`${own}\n${script}`, 200, { 'Content-Type': 'text/javascript', 'Cache-Control': 'no-cache' });
  });
  app.use(serveStatic(options));
  app.get('*', (context, next) => (FILE.test(context.req.path) ? next() : indexPage(context, next)));
}

function setCaching(path: string, context: Context): void {
  const isNamedByContent = NAMED_BY_CONTENT.test(path.replace(/\.(br|gz|zst)$/, ''));
  context.header('Cache-Control', isNamedByContent ? 'public, max-age=31536000, immutable' : 'no-cache');
}
