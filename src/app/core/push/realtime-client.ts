import type { Observable } from 'rxjs';

export interface ChildEvent<Value = unknown> {
  kind: 'added' | 'changed' | 'removed';
  /** The child's name. */
  key: string;
  /** Of a removed child, its last value. */
  value: Value;
}

/**
 * A tree of JSON that several devices share; a path such as "/CheckIn/12/users" names a node.
 * A field whose value is null is absent, and so is a node without children.
 */
export interface RealtimeClient {
  /** Null where there is no such node. */
  read<Value>(path: string): Promise<Value | null>;
  /** Replaces the node. Writes arrive in the order in which they were made. */
  write(path: string, value: unknown): Promise<void>;
  remove(path: string): Promise<void>;
  /** First every child that is there as "added", then each change, the device's own too. */
  children<Value>(path: string): Observable<ChildEvent<Value>>;
}
