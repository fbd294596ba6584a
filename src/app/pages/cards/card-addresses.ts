import { parsedUrl } from '@app/core/utilities/parsed-url';

/** "example.org/live": a host, and perhaps more, without a scheme before it. */
const BARE_HOST = /^[\w-]+(\.[\w-]+)+(:\d+)?([/?#]|$)/;

/** What somebody typed as an address on the web; null for anything else, such as a script. */
export function webAddress(text: string | null | undefined): URL | null {
  const typed = text?.trim() ?? '';
  const address = parsedUrl(BARE_HOST.test(typed) ? `https://${typed}` : typed);
  return address && ['https:', 'http:'].includes(address.protocol) ? address : null;
}

/** What a card may lead to: a web address, a mail address or a phone number. Empty for anything else. */
export function linkTarget(text: string | null | undefined): string {
  return webAddress(text)?.href ?? (text && /^(mailto|tel):/i.test(text) ? text : '');
}

export function isOnSite(address: URL, site: string | null | undefined): boolean {
  return address.origin === webAddress(site)?.origin;
}
