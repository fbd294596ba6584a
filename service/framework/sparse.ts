/** Only this service sends them, and the client does without. */
const OWN_FIELDS = new Set(['Card', 'IsChild', 'IsClosed']);

/**
 * The answer as a service sends it that has no fields of its own and writes null for whatever is empty: texts, lists and
 * records below the first level, which is the payload itself. The client must work the same with it.
 */
export function sparse(body: unknown): unknown {
  if (!isRecord(body) || !('ResultData' in body)) return withNulls(body);
  return { ...body, ResultData: withNulls(body['ResultData']), Field: undefined };
}

function withNulls(value: unknown): unknown {
  if (Array.isArray(value)) return value.map(nullIfEmpty);
  if (!isRecord(value)) return value;
  const members = Object.entries(value).filter(([name]) => !OWN_FIELDS.has(name));
  return Object.fromEntries(members.map(([name, member]) => [name, nullIfEmpty(member)]));
}

function nullIfEmpty(value: unknown): unknown {
  const isEmpty = value === '' || (typeof value === 'object' && value !== null && Object.keys(value).length === 0);
  return isEmpty ? null : withNulls(value);
}

function isRecord(value: unknown): value is Record<string, unknown> {
  return typeof value === 'object' && value !== null;
}
