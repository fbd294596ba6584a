/** The members in value order, to fill a choice list or to build translation keys from. */
export function enumMembers<Value extends number>(enumeration: Record<string, string | Value>): { value: Value; name: string }[] {
  return Object.entries(enumeration)
    .filter((entry): entry is [string, Value] => typeof entry[1] === 'number')
    .map(([name, value]) => ({ value, name }))
    .sort((a, b) => a.value - b.value);
}
