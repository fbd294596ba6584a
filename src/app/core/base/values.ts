import { KeyValue } from '../data/key-value';

/** False for what is absent, null, the empty text and 0; an empty list or record counts as present. */
export function isExistsAndInitialized<T>(value: T): value is NonNullable<T> {
  return value !== undefined && value !== null && (value as unknown) !== '' && (value as unknown) !== 0;
}

export function isNotNullOrEmpty(text: string | null | undefined): text is string {
  return text !== undefined && text !== null && text !== '';
}

export function isNullOrEmpty(text: string | null | undefined): boolean {
  return !isNotNullOrEmpty(text);
}

export function forEach<T>(list: readonly T[] | null | undefined, action: (item: T, index: number) => unknown): void {
  list?.forEach((item, index) => void action(item, index));
}

/** Letters, digits and hyphens only: it goes into CSS class names. */
export function createGuid(): string {
  if (crypto.randomUUID) return crypto.randomUUID();
  const bytes = crypto.getRandomValues(new Uint8Array(16));
  return [...bytes].map((byte) => byte.toString(16).padStart(2, '0')).join('');
}

/** Records, lists and dates are copied all the way down; anything else is handed back. */
export function objectDeepCopy<T>(value: T): T {
  if (value instanceof Date) return new Date(value.getTime()) as T;
  if (Array.isArray(value)) return value.map((item) => objectDeepCopy(item)) as T;
  if (!isPlainRecord(value)) return value;
  return Object.fromEntries(Object.entries(value).map(([name, member]) => [name, objectDeepCopy(member)])) as T;
}

export function isPlainRecord(value: unknown): value is Record<string, unknown> {
  if (typeof value !== 'object' || value === null) return false;
  const prototype = Object.getPrototypeOf(value);
  return prototype === null || prototype === Object.prototype || prototype === KeyValue.prototype;
}
