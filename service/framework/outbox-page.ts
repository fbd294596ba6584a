import { Hono } from 'hono';
import { html, raw } from 'hono/html';
import { Channel, CHANNELS, OutboxMessage, OutboxQuery, sentMessages } from './outbox';
import { Store } from './store';

/** A message to two thousand people is as many entries; the search finds the older ones. */
const MOST_SHOWN = 100;

const CHANNEL_NAMES: Record<Channel, string> = {
  mail: 'Mail',
  text: 'Text message',
  voice: 'Voice message',
  push: 'Push message',
};

/** The bodies of mails are written by users: no script may run on this page or in its frames. */
const CONTENT_POLICY = "default-src 'none'; style-src 'unsafe-inline'; img-src * data:; media-src 'self'; form-action 'self'";

const STYLE = `
  body { max-inline-size: 50rem; margin: 2rem auto; padding: 0 1rem; font: 15px/1.5 system-ui, sans-serif; color: #1d2433; background: #f4f5f8; }
  form { display: flex; flex-wrap: wrap; gap: 0.5rem; }
  input, select, button { padding: 0.4rem 0.7rem; border: 1px solid #c5cad6; border-radius: 6px; font: inherit; background: #fff; }
  article { margin-block: 1rem; padding: 1rem 1.25rem; border-radius: 10px; background: #fff; overflow-wrap: anywhere; }
  h2 { margin: 0; font-size: 1.1rem; }
  .note { margin-block: 0.25rem; color: #566075; }
  .words { white-space: pre-wrap; }
  iframe { inline-size: 100%; block-size: 18rem; border: 1px solid #e2e5ec; border-radius: 6px; resize: vertical; }
`;

/** The outbox as a page for people and as JSON for tests; both take `channel`, `to` and `text` in the query. */
export function serveOutbox(app: Hono, store: Store): void {
  app.get('/service/outbox/messages', (context) => context.json(sentMessages(store, context.req.query())));
  app.get('/service/outbox', (context) => {
    const query: OutboxQuery = context.req.query();
    const messages = sentMessages(store, query);
    context.header('Content-Security-Policy', CONTENT_POLICY);
    return context.html(
      html`<!doctype html>
        <html lang="en">
          <meta name="viewport" content="width=device-width, initial-scale=1" />
          <title>Outbox</title>
          ${raw(`<style>${STYLE}</style>`)}
          <main>
            <h1>Outbox</h1>
            <p class="note">What the service would have sent. Nothing leaves this machine.</p>
            ${searchForm(query)}
            ${context.req.query('replied') ? html`<p role="status">The reply has reached the church.</p>` : ''}
            <p class="note">${countText(messages.length)}</p>
            ${messages.slice(0, MOST_SHOWN).map(entry)}
          </main>
        </html>`,
    );
  });
}

function countText(count: number): string {
  if (count > MOST_SHOWN) return `The newest ${MOST_SHOWN} of ${count} messages`;
  return count === 1 ? '1 message' : `${count || 'No'} messages`;
}

function searchForm({ channel, to, text }: OutboxQuery) {
  return html`<form role="search">
    <select name="channel" aria-label="Kind">
      <option value="">All kinds</option>
      ${CHANNELS.map((one) => html`<option value="${one}" ${one === channel ? 'selected' : ''}>${CHANNEL_NAMES[one]}</option>`)}
    </select>
    <input name="to" value="${to}" aria-label="Recipient" placeholder="Recipient" />
    <input name="text" value="${text}" aria-label="Words" placeholder="Words" />
    <button>Search</button>
  </form>`;
}

function entry({ Channel, To, From, Subject, Text, Html, Link, Attachments = [], Data, SentOn }: Readonly<OutboxMessage>) {
  const name = CHANNEL_NAMES[Channel];
  const sender = From ? html` from <bdi>${From}</bdi>` : '';
  return html`<article>
    <h2 dir="auto">${Subject || name}</h2>
    <p class="note">${name} to <bdi>${To}</bdi>${sender} · ${SentOn.replace('T', ' ')}</p>
    ${Html ? formattedBody(Html) : html`<p class="words" dir="auto">${Text}</p>`}
    ${Link ? html`<p><a href="${Link}">${Link}</a></p>` : ''}
    ${Attachments.map(({ Name, Path }) =>
      Channel === 'voice'
        ? html`<audio controls preload="none" src="${Path}" aria-label="${Name}"></audio>`
        : html`<p>Attached: <a href="${Path}" download="${Name}">${Name}</a></p>`,
    )}
    ${Channel === 'text' && Data?.['DeliveryId'] ? replyForm(Data['DeliveryId']) : ''}
  </article>`;
}

function replyForm(deliveryId: string | number) {
  return html`<form method="post" action="/service/outbox/reply">
    <input type="hidden" name="delivery" value="${deliveryId}" />
    <input name="text" dir="auto" required aria-label="Reply" placeholder="Answer as the recipient" />
    <button>Reply</button>
  </form>`;
}

function formattedBody(body: string) {
  const page = `<base target="_blank"><body dir="auto" style="font-family: sans-serif">${body}`;
  return html`<iframe title="Body" sandbox="allow-popups allow-popups-to-escape-sandbox" srcdoc="${page}"></iframe>`;
}
