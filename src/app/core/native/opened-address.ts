import { parsedUrl } from '../utilities/parsed-url';

/** Where an address that opened the app leads. */
export interface TenantData {
  /** The first label of the host: a church's name, or "app" for the service's own. */
  tenant: string;
  /** The address within the program, with its query. */
  redirectUrl: string;
}

const NOWHERE: TenantData = { tenant: '', redirectUrl: '' };

export function getTenantDataFromUrl(address: string): TenantData {
  const url = webAddress(address);
  if (!url || !url.hostname.includes('.')) return NOWHERE;
  return { tenant: url.hostname.split('.')[0], redirectUrl: url.pathname + url.search + url.hash };
}

/** Pages that belong to a browser, whichever church they are of. */
export function belongsInBrowser(address: string): boolean {
  const url = webAddress(address);
  return !!url && (/(^|\.)(www|help)\./i.test(url.hostname) || /\/(giving\b|calendar\/)/i.test(url.pathname));
}

export function isForm(address: string): boolean {
  return /\/forms\//i.test(webAddress(address)?.pathname ?? '');
}

/** Any other scheme leads nowhere: another app may have sent the address. */
function webAddress(address: string): URL | null {
  const url = parsedUrl(/^[a-z][\w+.-]*:/i.test(address) ? address : `https://${address}`);
  return url && /^https?:$/.test(url.protocol) ? url : null;
}
