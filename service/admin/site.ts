import { Constants } from '@app/core/constants/constants';
import type { Call } from '../framework/call';
import { kind, Store, Stored } from '../framework/store';
import { withParents } from './hierarchy';
import { ChurchService, churchServices } from './records';

/** Names of the service's own addresses, which belong to no single church. */
const OWN_NAMES = new Set(['', 'app', 'www', 'localhost']);

/** One of the service's own addresses whose visitors mean one church, although it doesn't carry that church's name. */
interface ChurchHost extends Stored {
  Host: string;
  ChurchServiceId: number;
}

export const churchHosts = kind<ChurchHost>('churchHost');

/** Whose address a page was opened at: the service's own, one church's, or nobody's. */
export interface Site {
  isOwn: boolean;
  church: Readonly<ChurchService> | undefined;
  /** The church that visitors of one of the service's own addresses mean. */
  hostChurch?: Readonly<ChurchService>;
}

/** In a browser the host's first label names the church, in the phone app the stored client id does. */
export function siteOf(store: Store, host: string, clientId: string): Site {
  const name = (clientId || firstLabel(host)).toLowerCase();
  if (isOwnName(name)) {
    const { hostname } = new URL(`http://${host}`);
    const held = clientId ? undefined : store.find(churchHosts, ({ Host }) => Host === hostname);
    return { isOwn: true, church: undefined, hostChurch: store.get(churchServices, held?.ChurchServiceId) };
  }
  return { isOwn: false, church: store.find(churchServices, (service) => service.TenantName === name) };
}

/**
 * Where a link begins that somebody else opens, with "/" at the end: it must lead to this church. A ministry has no
 * address of its own; its pages are on its church's site.
 */
export function churchAddress(call: Pick<Call, 'store' | 'origin'>, service: Readonly<ChurchService>): string {
  const church = withParents(call.store, service).find(({ TenantName }) => TenantName);
  const { church: shown, hostChurch } = siteOf(call.store, new URL(call.origin).host, '');
  return !church || [shown?.Id, hostChurch?.Id].includes(church.Id) ? `${call.origin}/` : webAddress(call, church);
}

/** The site that carries the church's name. */
export function webAddress({ store, origin }: Pick<Call, 'store' | 'origin'>, { TenantName }: Readonly<ChurchService>): string {
  const { protocol, host, hostname, port } = new URL(origin);
  // A number can't have a name in front of it, but the machine's own name can.
  if (isNumeric(hostname)) return `${protocol}//${TenantName}.localhost${port && `:${port}`}/`;
  const isNamed = /^(app|www)\./.test(host) || siteOf(store, host, '').church !== undefined;
  return `${protocol}//${TenantName}.${isNamed ? host.slice(host.indexOf('.') + 1) : host}/`;
}

/** The church's name as the first label of an address; a number tells namesakes apart. */
export function freeTenantName(store: Call['store'], name: string): string {
  const wanted =
    name
      .toLowerCase()
      .normalize('NFKD')
      .replace(/^[^a-z]+|[^a-z0-9]+/g, '')
      .slice(0, 50) || 'newchurch';
  const taken = new Set([...store.all(churchServices).map((one) => one.TenantName), ...Constants.ReservedWord.subDomains]);
  let free = wanted;
  for (let number = 2; taken.has(free) || isOwnName(free); number++) free = wanted + number;
  return free;
}

export function isOwnName(name: string): boolean {
  return OWN_NAMES.has(name);
}

function firstLabel(host: string): string {
  const name = host.replace(/:\d+$/, '');
  return isNumeric(name) || !name.includes('.') ? '' : name.split('.')[0];
}

function isNumeric(hostname: string): boolean {
  return /^[\d.]+$|^\[/.test(hostname);
}
