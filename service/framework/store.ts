import { DatabaseSync, StatementSync } from 'node:sqlite';
import { Clock } from './clock';

/** What every stored record has. Ids are never given twice, not even to records of different kinds. */
export interface Stored {
  Id: number;
}

/** The name of a kind of record, carrying its type. */
export interface Kind<T extends Stored> {
  readonly name: string;
  readonly record?: T;
}

export function kind<T extends Stored>(name: string): Kind<T> {
  return { name };
}

/** Where the paths of stored files begin. */
export const FILE_STORE = '/api/files/';

export interface StoredFile {
  name: string;
  type: string;
  bytes: Uint8Array;
}

type RecordsById = Map<number, Stored>;
type Index = Map<unknown, Set<number>>;

/** Lower ids belong to what is the same for every church, such as countries. */
const LAST_FIXED_ID = 1000;

const TABLES = `
  CREATE TABLE IF NOT EXISTS documents (id INTEGER PRIMARY KEY AUTOINCREMENT, kind TEXT NOT NULL, body TEXT NOT NULL);
  CREATE INDEX IF NOT EXISTS documents_of_kind ON documents (kind);
  INSERT INTO sqlite_sequence (name, seq)
    SELECT 'documents', ${LAST_FIXED_ID} WHERE NOT EXISTS (SELECT 1 FROM sqlite_sequence WHERE name = 'documents');
  CREATE TABLE IF NOT EXISTS files (path TEXT PRIMARY KEY, name TEXT NOT NULL, type TEXT NOT NULL, bytes BLOB NOT NULL);
`;

/**
 * The records of the service: JSON documents in SQLite. A kind is read once and then held in memory,
 * so handlers filter plain arrays; the file is there to survive a restart.
 */
export class Store {
  private readonly database: DatabaseSync;
  private readonly loaded = new Map<string, RecordsById>();
  /** By kind and field: the ids of the records that hold a value there. */
  private readonly indexes = new Map<string, Map<string, Index>>();
  private readonly insert: StatementSync;
  private readonly update: StatementSync;
  private readonly delete: StatementSync;
  /** The kinds that the running transaction changed: a failure makes the store read them anew. */
  private readonly changedKinds = new Set<string>();
  private isInTransaction = false;
  private waitingForCommit: (() => void)[] = [];

  constructor(
    file: string,
    /** Whoever stores a record can ask for the time. Methods use `call.now`. */
    readonly clock = new Clock(),
  ) {
    this.database = new DatabaseSync(file);
    try {
      this.database.exec('PRAGMA locking_mode = EXCLUSIVE; PRAGMA journal_mode = WAL; PRAGMA synchronous = NORMAL;');
      this.database.exec(TABLES);
    } catch (error) {
      this.database.close();
      throw error;
    }
    this.insert = this.database.prepare('INSERT INTO documents (kind, body) VALUES (?, ?)');
    this.update = this.database.prepare('UPDATE documents SET body = ? WHERE id = ? AND kind = ?');
    this.delete = this.database.prepare('DELETE FROM documents WHERE id = ? AND kind = ?');
  }

  get isEmpty(): boolean {
    return this.database.prepare('SELECT 1 FROM documents LIMIT 1').get() === undefined;
  }

  /** Grows with everything that is written. */
  get changeCount(): number {
    return Number(this.database.prepare('SELECT total_changes() AS count').get()!['count']);
  }

  /** What the readers give are the held records themselves. Never change one: save a changed copy. */
  all<T extends Stored>(of: Kind<T>): readonly Readonly<T>[] {
    return [...this.load(of).values()] as T[];
  }

  find<T extends Stored>(of: Kind<T>, test: (record: Readonly<T>) => boolean): Readonly<T> | undefined {
    for (const record of this.load(of).values()) if (test(record as T)) return record as T;
    return undefined;
  }

  get<T extends Stored>(of: Kind<T>, id: number | null | undefined): Readonly<T> | undefined {
    return this.load(of).get(Number(id)) as T | undefined;
  }

  /** The records whose field holds this id, alone or in a list; they are found without a walk through the whole kind. */
  naming<T extends Stored>(of: Kind<T>, field: keyof T & string, id: number): Readonly<T>[] {
    const records = this.load(of);
    const indexes = this.indexes.get(of.name) ?? new Map<string, Index>();
    let index = indexes.get(field);
    if (!index) {
      index = new Map();
      for (const record of records.values()) enter(index, field, record);
      this.indexes.set(of.name, indexes.set(field, index));
    }
    return [...(index.get(id) ?? [])].sort((a, b) => a - b).map((at) => records.get(at) as T);
  }

  add<T extends Stored>(of: Kind<T>, record: Omit<T, 'Id'>): T {
    const body = JSON.stringify({ ...record, Id: undefined });
    this.changedKinds.add(of.name);
    const id = Number(this.insert.run(of.name, body).lastInsertRowid);
    this.hold(of, id, parse(id, body));
    return { ...record, Id: id } as T;
  }

  save<T extends Stored>(of: Kind<T>, record: Readonly<T>): void {
    const body = JSON.stringify({ ...record, Id: undefined });
    this.changedKinds.add(of.name);
    if (this.update.run(body, record.Id, of.name).changes === 0) throw new Error(`There is no ${of.name} ${record.Id}.`);
    this.hold(of, record.Id, parse(record.Id, body));
  }

  remove<T extends Stored>(of: Kind<T>, id: number): void {
    this.changedKinds.add(of.name);
    this.delete.run(id, of.name);
    this.hold(of, id);
  }

  removeWhere<T extends Stored>(of: Kind<T>, test: (record: Readonly<T>) => boolean): void {
    for (const record of this.all(of)) if (test(record)) this.remove(of, record.Id);
  }

  addFile(path: string, file: StoredFile): void {
    this.database
      .prepare('INSERT OR REPLACE INTO files (path, name, type, bytes) VALUES (?, ?, ?, ?)')
      .run(path, file.name, file.type, file.bytes);
  }

  file(path: string): StoredFile | undefined {
    return this.database.prepare('SELECT name, type, bytes FROM files WHERE path = ?').get(path) as StoredFile | undefined;
  }

  removeFile(path: string): void {
    this.database.prepare('DELETE FROM files WHERE path = ?').run(path);
  }

  /** The records as they are stored, but for one kind, that hold one of these texts. */
  bodiesWith(texts: readonly [string, string], except: Kind<Stored>): string[] {
    const query = 'SELECT body FROM documents WHERE kind <> ? AND (instr(body, ?) OR instr(body, ?))';
    return this.database
      .prepare(query)
      .all(except.name, ...texts)
      .map((row) => String(row['body']));
  }

  /** Does all of the work or, when it fails, nothing. */
  transaction<R>(work: () => R): R {
    if (this.isInTransaction) return work();
    this.isInTransaction = true;
    this.changedKinds.clear();
    this.database.exec('BEGIN');
    try {
      const result = work();
      this.database.exec('COMMIT');
      for (const action of this.waitingForCommit) queueMicrotask(action);
      return result;
    } catch (error) {
      this.database.exec('ROLLBACK');
      for (const name of this.changedKinds) {
        this.loaded.delete(name);
        this.indexes.delete(name);
      }
      throw error;
    } finally {
      this.isInTransaction = false;
      this.waitingForCommit = [];
    }
  }

  /** For what can't be taken back: it happens once the running transaction is stored, and not at all when that fails. */
  afterCommit(action: () => void): void {
    if (this.isInTransaction) this.waitingForCommit.push(action);
    else action();
  }

  close(): void {
    this.database.close();
  }

  private hold(of: Kind<Stored>, id: number, record?: Stored): void {
    const records = this.load(of);
    const before = records.get(id);
    for (const [field, index] of this.indexes.get(of.name) ?? []) {
      if (before) for (const value of valuesOf(before, field)) index.get(value)?.delete(id);
      if (record) enter(index, field, record);
    }
    if (record) records.set(id, record);
    else records.delete(id);
  }

  private load<T extends Stored>(of: Kind<T>): RecordsById {
    const known = this.loaded.get(of.name);
    if (known) return known;
    const rows = this.database.prepare('SELECT id, body FROM documents WHERE kind = ? ORDER BY id').all(of.name);
    const records: RecordsById = new Map(rows.map((row) => [Number(row['id']), parse(Number(row['id']), String(row['body']))]));
    this.loaded.set(of.name, records);
    return records;
  }
}

/** In the service's tests, whoever changes a held record meets an error. */
const frozen = process.env['VITEST'] ? <T>(value: T) => Object.freeze(value) : undefined;

function parse(id: number, body: string): Stored {
  const record = { ...JSON.parse(body, frozen && ((_, value) => frozen(value))), Id: id };
  return frozen?.(record) ?? record;
}

const valuesOf = (record: Stored, field: string): unknown[] => [(record as Stored & Record<string, unknown>)[field]].flat();

function enter(index: Index, field: string, record: Stored): void {
  for (const value of valuesOf(record, field)) {
    const ids = index.get(value);
    if (ids) ids.add(record.Id);
    else index.set(value, new Set([record.Id]));
  }
}
