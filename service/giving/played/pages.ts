import { Context, Hono } from 'hono';
import { html, raw } from 'hono/html';
import { toCents } from '@app/core/utilities/money';
import { Surroundings } from '../../framework/call';
import { confirmCardPayment, NOTICE_PATH, PAYPAL_PATH, receiveNotice } from '../payments';
import { begunConnections } from '../records';
import { cardScript } from './card-script';
import { secretName } from './sources';

export const CONNECT_PATH = '/service/stripe/connect';
const CONFIRM_PATH = '/service/stripe/confirm';
const PAYPAL_PAGE = `${PAYPAL_PATH}/cgi-bin/webscr`;

const PERIODS: Record<string, string> = { W: 'week', M: 'month', Y: 'year' };

const STYLE = `
  body { max-inline-size: 26rem; margin: 3rem auto; padding: 0 1rem; font: 16px/1.5 system-ui, sans-serif; color: #1d2433; background: #f4f5f8; }
  main { padding: 1.5rem; border-radius: 12px; background: #fff; overflow-wrap: anywhere; }
  h1 { margin: 0; font-size: 1.3rem; }
  form, label { display: grid; gap: 0.25rem; }
  form { gap: 0.9rem; }
  input, button { padding: 0.6rem 0.8rem; border: 1px solid #8a939c; border-radius: 8px; font: inherit; }
  button { border: 0; color: #fff; background: #24499c; cursor: pointer; }
  a { text-align: center; }
  .note { color: #566075; }
`;

/** The two payment providers as the browser meets them: the card script, the page that connects an account, and PayPal. */
export function servePaymentProviders(app: Hono, surroundings: Surroundings): void {
  app.get('/service/stripe/v3.js', (context) =>
    context.body(cardScript(CONFIRM_PATH), 200, { 'Content-Type': 'text/javascript', 'Cache-Control': 'no-cache' }),
  );
  app.post(CONFIRM_PATH, async (context) =>
    context.body(null, confirmCardPayment(surroundings, await context.req.text()) ? 204 : 402),
  );
  serveConnection(app, surroundings);
  servePayPal(app, surroundings);
}

function serveConnection(app: Hono, { store }: Surroundings): void {
  app.get(CONNECT_PATH, (context) =>
    page(
      context,
      'Connect a Stripe account',
      html`<form method="post">
        <label>Account name <input name="name" required maxlength="100" /></label>
        <button>Connect</button>
      </form>`,
    ),
  );
  app.post(CONNECT_PATH, async (context) => {
    const { ticket, state = '' } = context.req.query();
    const AccountName = (await fieldsOf(context))('name');
    const begun = store.find(begunConnections, ({ Ticket }) => Ticket === ticket);
    if (!begun || !AccountName) return context.text('This link can no longer be used.', 400);
    const code = secretName('ac');
    store.save(begunConnections, { ...begun, Code: code, AccountName });
    return context.redirect(`/Core/Integration?${new URLSearchParams({ code, state })}`, 303);
  });
}

function servePayPal(app: Hono, surroundings: Surroundings): void {
  app.get(PAYPAL_PAGE, (context) => {
    const { business, item_name, amount, a3, p3, t3, currency_code, cancel_return } = context.req.query();
    const period = a3 ? ` every ${p3 === '1' ? PERIODS[t3] : `${p3} ${PERIODS[t3]}s`}` : '';
    return page(
      context,
      'Pay with PayPal',
      html`<p><strong>${Number(a3 ?? amount).toFixed(2)} ${currency_code}${period}</strong><br />${item_name}, to ${business}</p>
        <form method="post">
          <input type="hidden" name="transaction" value="${secretName('txn')}" />
          <label>First name <input name="first" required maxlength="100" /></label>
          <label>Last name <input name="last" required maxlength="100" /></label>
          <label>Email <input name="email" type="email" required maxlength="100" /></label>
          <button>Pay now</button>
          <a href="${ownAddress(context, cancel_return).href}">Cancel and return</a>
        </form>`,
    );
  });

  app.post(PAYPAL_PAGE, async (context) => {
    const { cmd, business = '', amount, a3, currency_code = '', notify_url = '', return: returnTo } = context.req.query();
    const field = await fieldsOf(context);
    // The notice goes to this service only, so it needs no network and nobody else can send one.
    const isTaken = receiveNotice(surroundings, notify_url.split(`${NOTICE_PATH}/`)[1], {
      TransactionId: field('transaction'),
      Business: business,
      Cents: toCents(Number(a3 ?? amount)),
      Currency: currency_code,
      Payer: { FirstName: field('first'), LastName: field('last'), Email: field('email') },
    });
    if (!isTaken) return page(context, 'Nothing was paid', html`<p>The church does not expect this payment.</p>`);
    const back = ownAddress(context, returnTo);
    back.searchParams.set('PayerID', 'PLAYED');
    if (cmd !== '_xclick') back.searchParams.set('st', 'Completed');
    return context.redirect(back.href, 303);
  });
}

async function fieldsOf(context: Context): Promise<(name: string) => string> {
  const fields = new URLSearchParams(await context.req.text());
  return (name) => (fields.get(name) ?? '').trim().slice(0, 100);
}

/** A played page sends nobody to another site. The port may differ, as the development server's does. */
function ownAddress(context: Context, address = ''): URL {
  const own = new URL('/', context.req.url);
  const wanted = URL.parse(address);
  return wanted?.protocol === own.protocol && wanted.hostname === own.hostname ? wanted : own;
}

function page(context: Context, title: string, content: unknown) {
  context.header('Content-Security-Policy', "default-src 'none'; style-src 'unsafe-inline'; frame-ancestors 'none'");
  return context.html(
    html`<!doctype html>
      <html lang="en">
        <meta name="viewport" content="width=device-width, initial-scale=1" />
        <title>${title}</title>
        ${raw(`<style>${STYLE}</style>`)}
        <main>
          <h1>${title}</h1>
          <p class="note">The local service plays this page. No money moves.</p>
          ${content}
        </main>
      </html>`,
  );
}
