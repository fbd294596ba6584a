/*
 * Serves a page that lists the service's methods, built on each request from the same controllers
 * that are handed in, so it needs no upkeep of its own. Every controller becomes a section that
 * folds out, and `row` turns each of its methods into a line with its address, verbs, audience and
 * kind of answer.
 */
import { Hono } from 'hono';
import { html, raw } from 'hono/html';
import { anyone, type Controllers, type Method } from './method';

const STYLE = `
  body { max-inline-size: 60rem; margin: 2rem auto; padding: 0 1rem; font: 15px/1.5 system-ui, sans-serif; color: #1d2433; background: #f4f5f8; }
  details { margin-block: 0.5rem; padding: 0.75rem 1.25rem; border-radius: 10px; background: #fff; }
  summary { font-weight: 600; cursor: pointer; }
  table { inline-size: 100%; border-collapse: collapse; }
  th, td { padding: 0.3rem 0.75rem 0.3rem 0; border-block-end: 1px solid #e2e5ec; text-align: start; vertical-align: top; overflow-wrap: anywhere; }
  .note { color: #566075; }
`;

/** What can be asked of the service, as a page for people: the link "API Documentation" leads there. */
export function serveApiPage(app: Hono, controllers: Controllers): void {
  app.get('/api/swagger', (context) => {
    // Forbids everything but inline styles: a script, image or outside style sheet added to the
    // page would not load unless this header is changed too.
    context.header('Content-Security-Policy', "default-src 'none'; style-src 'unsafe-inline'");
    const areas = Object.entries(controllers).sort(([a], [b]) => a.localeCompare(b));
    // `html` escapes the texts put into it but leaves nested `html` results alone. The style
    // element is a plain string, so it needs `raw` to arrive as markup.
    return context.html(
      html`<!doctype html>
        <html lang="en">
          <meta name="viewport" content="width=device-width, initial-scale=1" />
          <title>API Documentation</title>
          ${raw(`<style>${STYLE}</style>`)}
          <main>
            <h1>API Documentation</h1>
            <p class="note">
              Every address begins with <code>${new URL('/api/', context.req.url).href}</code>. Values go as JSON or as form
              fields, the sign-in as <code>Authorization: Bearer …</code>, and an answer is a record whose
              <code>ResultData</code> holds what was asked for.
            </p>
            ${areas.map(
              ([address, methods]) =>
                html`<details>
                  <summary>${address}</summary>
                  <table>
                    <tr>
                      <th>Method</th>
                      <th>Sent by</th>
                      <th>For</th>
                      <th>Answer</th>
                    </tr>
                    ${Object.entries(methods).map(([name, method]) => row(`${address}/${name}`, method))}
                  </table>
                </details>`,
            )}
          </main>
        </html>`,
    );
  });
}

/**
 * "Everybody" depends on the right being the very function `anyone`; another function that also
 * lets all in would be shown as needing a sign-in.
 */
function row(address: string, { verbs, right, isDownload, isStream }: Method) {
  const answer = isDownload ? 'A file' : isStream ? 'A stream of events' : 'A record';
  return html`<tr>
    <td>${address}</td>
    <td>${verbs.join(', ')}</td>
    <td>${right === anyone ? 'Everybody' : 'Signed-in users with the right'}</td>
    <td>${answer}</td>
  </tr>`;
}
