import { Store } from '../framework/store';
import { ChurchService, churchServices } from './records';

/** Names of the service's own addresses, which belong to no single church. */
const OWN_NAMES = new Set(['', 'app', 'www', 'localhost']);

/** Whose address a page was opened at: the service's own, one church's, or nobody's. */
export interface Site {
  isOwn: boolean;
  church: Readonly<ChurchService> | undefined;
}

/** In a browser the host's first label names the church, in the phone app the stored client id does. */
export function siteOf(store: Store, host: string, clientId: string): Site {
  const name = (clientId || firstLabel(host)).toLowerCase();
  if (isOwnName(name)) return { isOwn: true, church: undefined };
  return { isOwn: false, church: store.find(churchServices, (service) => service.TenantName === name) };
}

export function isOwnName(name: string): boolean {
  return OWN_NAMES.has(name);
}

function firstLabel(host: string): string {
  const name = host.replace(/:\d+$/, '');
  const isNumeric = /^[\d.]+$|^\[/.test(name);
  return isNumeric || !name.includes('.') ? '' : name.split('.')[0];
}
