import { isPlainRecord } from './values';

type Entries = Map<unknown, unknown>;
type Together = readonly (readonly string[])[];

/**
 * What a form sends: the record as it is stored now, with what was changed in the form since it was opened, and nothing else.
 * Entries of lists are told apart by the first of `ids` that they have. What others added meanwhile stays, and what they
 * removed stays removed. Fields that belong `together`, as a start and its end, come all from the form or all as they are
 * stored: a mixture is something that nobody has entered.
 */
export function withOwnChanges<T>(opened: T, here: T, stored: T, ids: readonly string[] = ['Id'], together: Together = []): T {
  if (isSame(opened, here)) return stored;
  if (isSame(opened, stored)) return here;
  if ([opened, here, stored].some(Array.isArray)) return ownEntries(opened, here, stored, ids, together) as T;
  if (!isPlainRecord(opened) || !isPlainRecord(here) || !isPlainRecord(stored)) return here;
  const ownValue = (field: string): unknown => {
    const group = together.find((fields) => fields.includes(field));
    if (!group) return withOwnChanges(opened[field], here[field], stored[field], ids, together);
    return (group.some((one) => !isSame(opened[one], here[one])) ? here : stored)[field];
  };
  return Object.fromEntries(Object.keys({ ...stored, ...here }).map((field) => [field, ownValue(field)])) as T;
}

function ownEntries(opened: unknown, here: unknown, stored: unknown, ids: readonly string[], together: Together): unknown[] {
  const [before, own, now] = [opened, here, stored].map((list) => entriesOf(list, ids));
  forgetStored(own, now, before, ids);
  const stays = (id: unknown) => (before.has(id) ? own.has(id) && now.has(id) : true);
  const merged = (id: unknown) => {
    if (!own.has(id)) return now.get(id);
    return now.has(id) ? withOwnChanges(before.get(id), own.get(id), now.get(id), ids, together) : own.get(id);
  };
  const common = (entries: Entries) => [...entries.keys()].filter((id) => before.has(id) && own.has(id));
  const isMoved = !isSame(common(before), common(own));
  return (isMoved ? inOrderOf(own, now) : inOrderOf(now, own)).filter(stays).map(merged);
}

/** By their ids; one that has none is known by what it holds. */
function entriesOf(list: unknown, ids: readonly string[]): Entries {
  const entries: Entries = new Map();
  for (const entry of Array.isArray(list) ? (list as unknown[]) : []) {
    const name = isPlainRecord(entry) && ids.find((one) => entry[one]);
    let id = name ? `${name} ${String(entry[name])}` : isPlainRecord(entry) ? JSON.stringify(entry) : entry;
    // Two new rows may hold the same, and rows that can't be changed here may share an id.
    while (entries.has(id)) id = `${id as string} `;
    entries.set(id, entry);
  }
  return entries;
}

/** A save whose answer was lost has stored the new rows already; sent again, they would be there twice. */
function forgetStored(own: Entries, now: Entries, before: Entries, ids: readonly string[]): void {
  const news = [...now].filter(([id]) => !before.has(id) && !own.has(id)).map(([, entry]) => entry);
  for (const [id, entry] of own) {
    if (before.has(id) || now.has(id) || !isPlainRecord(entry) || entry[ids[0]]) continue;
    const isStored = (one: unknown) =>
      isPlainRecord(one) && Object.keys(one).every((field) => ids[0] === field || isSame(one[field], entry[field]));
    const index = news.findIndex(isStored);
    if (index < 0) continue;
    news.splice(index, 1);
    own.delete(id);
  }
}

/** Those of the second list that the first one lacks come after the entry that they follow there. */
function inOrderOf(first: Entries, second: Entries): unknown[] {
  const order = [...first.keys()];
  let place = 0;
  for (const id of second.keys()) {
    if (first.has(id)) place = order.indexOf(id) + 1;
    else order.splice(place++, 0, id);
  }
  return order;
}

/** Null, an absent field, an empty text and an empty list are all nothing: forms turn one into another. */
export function isSame(a: unknown, b: unknown): boolean {
  if (a === b || (isNothing(a) && isNothing(b))) return true;
  if (typeof a !== 'object' || typeof b !== 'object' || !a || !b) return false;
  if (a instanceof Date || b instanceof Date) return a instanceof Date && b instanceof Date && a.getTime() === b.getTime();
  if (Array.isArray(a) !== Array.isArray(b) || (Array.isArray(a) && a.length !== (b as unknown[]).length)) return false;
  const [one, other] = [a, b] as Record<string, unknown>[];
  return Object.keys({ ...one, ...other }).every((field) => isSame(one[field], other[field]));
}

function isNothing(value: unknown): boolean {
  return value === undefined || value === null || value === '' || (Array.isArray(value) && value.length === 0);
}
