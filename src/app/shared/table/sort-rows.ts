import { Sort } from '@angular/material/sort';

/** Names sort as people read them: without regard to case, and 9 before 10. */
const texts = new Intl.Collator(undefined, { numeric: true, sensitivity: 'base' });

/** Sorts the rows in place by the active column's field; rows without a value count as the lowest. */
export function sortRows<Row>(rows: Row[], { active, direction }: Sort): Row[] {
  if (!active || !direction) return rows;
  const sign = direction === 'asc' ? 1 : -1;
  const valueOf = (row: Row) => (row as Record<string, unknown>)[active];
  return rows.sort((first, second) => sign * compare(valueOf(first), valueOf(second)));
}

function compare(first: unknown, second: unknown): number {
  const firstIsEmpty = first === undefined || first === null;
  const secondIsEmpty = second === undefined || second === null;
  if (firstIsEmpty || secondIsEmpty) return Number(secondIsEmpty) - Number(firstIsEmpty);
  if (typeof first === 'string' || typeof second === 'string') return texts.compare(`${first}`, `${second}`);
  return Number(first) - Number(second);
}
