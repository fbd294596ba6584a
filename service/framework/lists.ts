import { SortDirection } from '@app/core/enums/enums';
import { Refusal } from './answer';
import { Text } from './text';

/** What the list screens send with every list request. */
export interface ListRequest {
  Page: number;
  PageSize: number;
  Sort: SortOrder | null;
  SearchText: string;
  SelectAll: boolean;
  SelectedOrExcludedIds: number[];
  /** How many rows the user was asked about, where they aren't named one by one. */
  ConfirmedCount: number;
}

interface SortOrder {
  Member: string;
  SortDirection: SortDirection | null;
}

export interface ListAnswer<Row> {
  Data: Row[];
  Total: number;
  ServerPaging: boolean;
}

type Rows<Row> = readonly Row[];

export const LIST_CHANGED: Text = {
  en: 'The list has changed, so nothing was done. Please check it and try again.',
  ar: 'تغيرت القائمة، لذلك لم يُنفذ شيء. من فضلك راجعها وحاول مرة أخرى.',
};

const DEFAULT_PAGE_SIZE = 20;
const byLetters = new Intl.Collator(undefined, { numeric: true, sensitivity: 'base' });

/** One page of the rows, sorted as asked. */
export function page<Row>(rows: Rows<Row>, request: Partial<ListRequest>): ListAnswer<Row> {
  const asked = Number(request.PageSize) || DEFAULT_PAGE_SIZE;
  const size = asked < 0 ? rows.length : asked;
  const start = (Math.max(Number(request.Page) || 1, 1) - 1) * size;
  return { Data: sorted(rows, request.Sort).slice(start, start + size), Total: rows.length, ServerPaging: true };
}

/** All rows at once, for lists that page in the client. */
export function unpaged<Row>(rows: Rows<Row>, request: Partial<ListRequest> = {}): ListAnswer<Row> {
  return { Data: sorted(rows, request.Sort), Total: rows.length, ServerPaging: false };
}

/** The rows that an operation covers: the ticked ones, or all that the filter matches except the unticked. */
export function selected<Row extends { Id: number }>(rows: Rows<Row>, request: Partial<ListRequest>): Row[] {
  const ids = new Set((request.SelectedOrExcludedIds ?? []).map(Number));
  const found = rows.filter((row) => ids.has(row.Id) !== Boolean(request.SelectAll));
  if (request.ConfirmedCount && request.ConfirmedCount !== found.length) throw new Refusal(LIST_CHANGED, {}, null, found.length);
  return found;
}

function sorted<Row>(rows: Rows<Row>, order: Partial<SortOrder> | null | undefined): Row[] {
  const key = order?.Member as keyof Row | undefined;
  if (!key || typeof order?.SortDirection !== 'number') return [...rows];
  const sign = order.SortDirection === SortDirection.Descending ? -1 : 1;
  return rows.toSorted((a, b) => sign * compare(a[key], b[key]));
}

/** Empty values stand last in rising order. */
function compare(a: unknown, b: unknown): number {
  const [hasA, hasB] = [a !== null && a !== undefined && a !== '', b !== null && b !== undefined && b !== ''];
  if (!hasA || !hasB) return Number(hasB) - Number(hasA);
  return typeof a === 'number' && typeof b === 'number' ? a - b : byLetters.compare(String(a), String(b));
}
