import { ChurchService, churchServices } from '../admin/records';
import type { Change } from './given';
import { FILE_STORE, Store } from './store';

/** "feed000000001003" is the church service 1003. */
const SCRAMBLED = /\bfeed0{0,11}([1-9]\d*)\b/g;

const scrambled = ({ Id }: Pick<ChurchService, 'Id'>) => `feed${String(Id).padStart(12, '0')}`;

/**
 * The service as inconvenient as the hosted one may be, wherever it isn't known: null for whatever is empty, "true" where
 * there is nothing to tell, the keys of lists as texts, church services with ids that aren't digits, times with a zone, days
 * with a time, and stored files without the place where they are stored.
 */
export function sparse(store: Store): Change {
  const churchOf = (value: unknown) => (/^\d+$/.test(String(value)) ? store.get(churchServices, Number(value)) : undefined);
  return (value, kind, name) => {
    if (kind === 'nothing') return true;
    if (value === '' || (typeof value === 'object' && Object.keys(value!).length === 0)) return null;
    if (kind === 'time') return withZone(String(value));
    if (kind !== 'any' && kind !== 'text') return value;
    const church = /(Id|Scrambled)$/.test(name) && churchOf(value);
    if (church) return scrambled(church);
    if (typeof value === 'string' && value.startsWith(FILE_STORE) && name !== 'AzureUrl') return value.slice(FILE_STORE.length);
    return name === 'Key' && typeof value === 'number' ? String(value) : value;
  };
}

/** The request with the ids that the methods know. */
export async function withPlainIds(request: Request): Promise<Request> {
  const plain = (text: string) => text.replace(SCRAMBLED, '$1');
  const isText = /json|text|urlencoded/.test(request.headers.get('content-type') ?? '');
  const body = request.method === 'POST' ? (isText ? plain(await request.text()) : await request.arrayBuffer()) : undefined;
  return new Request(plain(request.url), { method: request.method, headers: request.headers, body });
}

function withZone(moment: string): string {
  if (!moment.includes('T')) return `${moment}T00:00:00`;
  const minutes = -new Date(moment).getTimezoneOffset();
  const part = (number: number) => String(Math.trunc(Math.abs(number))).padStart(2, '0');
  return `${moment}${minutes < 0 ? '-' : '+'}${part(minutes / 60)}:${part(minutes % 60)}`;
}
