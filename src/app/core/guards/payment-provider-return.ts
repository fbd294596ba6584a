import { createGuid } from '../base/values';
import { Actions } from '../constants/actions';
import { QueryStrings } from '../constants/addresses';
import type { LocationUtility } from '../navigation/location.utility';
import { settings } from '../settings/settings';
import { parsedUrl } from '../utilities/parsed-url';

const BEGUN = 'paymentConnectionBegun';

/** The provider hands the mark back: a link with a stranger's code hasn't got it, and connects nothing. */
export function beginConnection(): string {
  const mark = createGuid();
  sessionStorage.setItem(BEGUN, mark);
  return mark;
}

/** Whether the mark is that of the try that this tab has begun. It is good for one. */
export function endConnection(mark?: string): boolean {
  const begun = sessionStorage.getItem(BEGUN);
  sessionStorage.removeItem(BEGUN);
  return !!begun && mark === begun;
}

/**
 * The payment provider comes back to one fixed page with a code, and with the address of the page that
 * started the connection. Gives that address with the code on it, or nothing when this is no such return.
 */
export function paymentProviderReturn(url: string, location: LocationUtility): string | null {
  const page = Actions.Core.Integration.integrationsListPageUrl.toLowerCase();
  if (!location.getPrimaryPath(url).toLowerCase().includes(page)) return null;
  const query = new URLSearchParams(location.getLocationSearch(url));
  const startedOn = ownAddress(query.get(QueryStrings.stripeIntegrationState), location.origin);
  startedOn?.searchParams.set(QueryStrings.stripeIntegrationCode, query.get(QueryStrings.stripeIntegrationCode) ?? '');
  return startedOn?.href ?? null;
}

/** The code opens the church's payment account, so it goes nowhere but to the service's own pages and its churches'. */
function ownAddress(address: string | null, ownOrigin: string): URL | null {
  const parsed = parsedUrl(address ?? '');
  if (!parsed) return null;
  const { productionDomain, developmentDomain, churchDomains } = settings.hosts;
  const isOwnHost = [productionDomain, developmentDomain, ...churchDomains].some((domain) =>
    `.${parsed.hostname}`.endsWith(`.${domain}`),
  );
  return parsed.origin === ownOrigin || (parsed.protocol === 'https:' && isOwnHost) ? parsed : null;
}
