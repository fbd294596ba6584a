import answers from './answers.json';

/** A kind of value, "@" and a record's name, a list of one of these, or a record; with "*" it may have other fields as well. */
type Shape = string | null | Shape[] | { [field: string]: Shape | true };

/** What becomes of each value on its way out, by its kind and the name of its field. */
export type Change = (value: unknown, kind: string, name: string) => unknown;

const methods = answers.methods as Record<string, Shape | { body: Shape }>;
const records = answers.records as Record<string, Shape>;

const unchanged: Change = (value) => value;

/**
 * The answer with what `answers.json` says that the hosted service sends, and nothing else: the client could come to rely on
 * it. What isn't listed there, such as event streams, only this service has.
 */
export function given(method: string, body: unknown, change = unchanged): unknown {
  const shape = methods[method];
  if (shape === undefined) return body;
  if (isRecord(shape) && 'body' in shape) return shaped(body, shape['body'], '', change);
  return { ...(body as object), ResultData: shaped((body as { ResultData: unknown }).ResultData, shape, '', change) };
}

function shaped(value: unknown, shape: Shape | true, name: string, change: Change): unknown {
  if (typeof shape === 'string' && shape.startsWith('@')) return shaped(value, records[shape.slice(1)], name, change);
  if (shape === null) return change(null, 'nothing', name);
  if (value === null || value === undefined) return value;
  if (Array.isArray(shape) && Array.isArray(value)) {
    return change(
      value.map((item) => shaped(item, shape[0], name, change)),
      'list',
      name,
    );
  }
  if (!isRecord(shape) || !isRecord(value)) return change(value, typeof shape === 'string' ? shape : 'any', name);
  const fields = Object.entries(value).filter(([field]) => Object.hasOwn(shape, field) || '*' in shape);
  return change(
    Object.fromEntries(fields.map(([field, inner]) => [field, shaped(inner, shape[field] ?? 'any', field, change)])),
    'record',
    name,
  );
}

function isRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null && !Array.isArray(value);
}
