const MAIL = /^[^\s@/:[\]]+@[^\s@/:[\]]+\.\p{L}{2,}$/u;
const SITE = /^[\p{L}\p{N}-]+(\.[\p{L}\p{N}-]+)+(:\d+)?(?=[/?#]|$)/u;

/** People type "www.parish.org" or "office@parish.org", which as a link would be looked for beside the page or mail that it is in. */
export function wholeAddress(typed: string): string {
  const address = typed.trim();
  return MAIL.test(address) ? `mailto:${address}` : SITE.test(address) ? `https://${address}` : address;
}
