import { MiddlewareHandler } from 'hono';

const LOCAL_NAMES = ['localhost', '127.0.0.1', '[::1]'];

/**
 * Answers only the service's own host names and the churches' names in front of them. Mailed links are made from the
 * host that was asked, and a foreign page that points its own name at this machine must not read the outbox.
 */
export function onlyOwnHosts(moreNames: readonly string[] = []): MiddlewareHandler {
  const names = new Set([...LOCAL_NAMES, ...moreNames.map((name) => name.toLowerCase())]);
  return async (context, next) => {
    const { hostname } = new URL(context.req.url);
    const withoutChurch = hostname.replace(/^[a-z0-9-]+\.(?!\d)/, '');
    if (!names.has(hostname) && !names.has(withoutChurch)) return context.text('This service does not answer to that name.', 421);
    return next();
  };
}
