import { Kind, Store, Stored } from './store';

/**
 * What becomes of a record when the person that a field names is erased: `remove` the record (a note about them),
 * `clear` the field (null, or out of the list), or `keep` it (a gift, an author; the reader finds no person).
 */
type WhenErased = 'remove' | 'clear' | 'keep';

/** The fields of a record that can hold a person's id, or a list of them. */
type IdField<T> = { [Name in keyof T]-?: NonNullable<T[Name]> extends number | number[] ? Name : never }[keyof T];

interface Options<T> {
  /** What a person has only one record for, such as the occurrence attended: a merge keeps the remaining person's. */
  onePer?: (record: Readonly<T>) => string | number;
  /** Of two such records, one that holds the person's answer stays, whoever it belonged to. */
  isAnswered?: (record: Readonly<T>) => boolean;
  /** For ids that lie deeper in the record: gives it with `from` replaced by `to`, or nothing when it doesn't name `from`. */
  nested?: (record: Readonly<T>, from: number, to: number) => T | undefined;
  /** Tidies up once the records name the person who remains. */
  afterMerge?: (store: Store, personId: number) => void;
  /** For a record that stays and holds copies of a person's data: gives it without them, or nothing when it has none. */
  erased?: (record: Readonly<T>, personId: number, store: Store) => T | undefined;
}

type AnyRecord = Stored & Record<string, unknown>;

interface Entry extends Options<AnyRecord> {
  kind: Kind<AnyRecord>;
  fields: [name: string, whenErased: WhenErased][];
}

const table: Entry[] = [];

/** Says which fields of a kind name a person; the line stands right below the kind. Merging and erasing people read it. */
export function personFields<T extends Stored>(
  kind: Kind<T>,
  fields: Partial<Record<IdField<T>, WhenErased>>,
  options: Options<T> = {},
): void {
  table.push({ kind, fields: Object.entries(fields), ...options } as unknown as Entry);
}

/** Everything that names one person names the other from now on. */
export function movePersonRecords(store: Store, from: number, to: number): void {
  for (const { kind, fields, onePer, isAnswered, nested } of table) {
    for (const [name, whenErased] of fields) {
      const keyOf = whenErased === 'remove' ? onePer : undefined;
      const own = new Map(keyOf && store.naming(kind, name, to).map((record) => [keyOf(record), record]));
      for (const record of store.naming(kind, name, from)) {
        const value = record[name];
        const moved = Array.isArray(value) ? [...new Set(value.map((id) => (id === from ? to : id)))] : to;
        const twin = keyOf && own.get(keyOf(record));
        const needless = twin && (isAnswered?.(record) && !isAnswered(twin) ? twin : record);
        store.save(kind, { ...record, [name]: moved });
        if (needless) store.remove(kind, needless.Id);
      }
    }
    if (!nested) continue;
    for (const changed of store.all(kind).map((record) => nested(record, from, to))) if (changed) store.save(kind, changed);
  }
  for (const { afterMerge } of table) afterMerge?.(store, to);
}

/** For a person who goes for good; one who is only marked as deleted keeps everything, to be restored. */
export function erasePersonRecords(store: Store, personId: number): void {
  for (const { kind, fields, erased } of table) {
    for (const blank of erased ? store.all(kind).flatMap((record) => erased(record, personId, store) ?? []) : [])
      store.save(kind, blank);
    for (const [name, whenErased] of fields) {
      for (const record of store.naming(kind, name, personId)) {
        const value = record[name];
        const cleared = Array.isArray(value) ? value.filter((id) => id !== personId) : null;
        if (whenErased === 'remove') store.remove(kind, record.Id);
        if (whenErased === 'clear') store.save(kind, { ...record, [name]: cleared });
      }
    }
  }
}
