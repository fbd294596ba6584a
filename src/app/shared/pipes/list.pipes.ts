import { Pipe, PipeTransform } from '@angular/core';

export interface Group<Item> {
  Key: string;
  Value: Item[];
}

const textOf = (value: unknown) => String(value ?? '');

@Pipe({ name: 'pnGroupBy' })
export class PnGroupByPipe implements PipeTransform {
  /** Items without a value stand together under the empty key. */
  transform<Item>(
    list: readonly Item[] | null | undefined,
    property: keyof Item,
    comparison: (a: Group<Item>, b: Group<Item>) => number = (a, b) => a.Key.localeCompare(b.Key),
  ): Group<Item>[] {
    const groups = new Map<string, Item[]>();
    for (const item of list ?? []) {
      const key = textOf(item[property]);
      const group = groups.get(key);
      if (group) group.push(item);
      else groups.set(key, [item]);
    }
    return [...groups].map(([Key, Value]) => ({ Key, Value })).sort(comparison);
  }
}

/** Impure: the list's items may change while the list stays the same one. */
@Pipe({ name: 'pnFilter', pure: false })
export class PnFilterPipe implements PipeTransform {
  /** The items that match at least one criterion; 1 and "1" are alike. */
  transform<List extends readonly any[] | null | undefined>(list: List, criteria?: Record<string, unknown> | null): List {
    if (!criteria || !list) return list;
    return list.filter((item) => Object.entries(criteria).some(([name, wanted]) => item[name] == wanted)) as unknown as List;
  }
}

@Pipe({ name: 'pnSort' })
export class PnSortPipe implements PipeTransform {
  /** Sorts the given list itself. */
  transform<Item>(list: Item[] | null | undefined, property: keyof Item): Item[] {
    if (!list?.length) return [];
    const byText = typeof list[0][property] === 'string';
    return list.sort((one, other) => {
      const [a, b] = [one[property], other[property]];
      if (byText) return textOf(a).localeCompare(textOf(b));
      return a < b ? -1 : a > b ? 1 : 0;
    });
  }
}
