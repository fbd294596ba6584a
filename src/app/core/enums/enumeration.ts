type Enumeration = Record<string, string | number>;

/** The members in value order, to fill a choice list or to build translation keys from. */
export function enumMembers<Value extends number>(enumeration: Record<string, string | Value>): { value: Value; name: string }[] {
  return Object.entries(enumeration as Enumeration)
    .filter((entry): entry is [string, number] => typeof entry[1] === 'number')
    .map(([name, value]) => ({ value: value as Value, name }))
    .sort((a, b) => a.value - b.value);
}

/** A value's member name; none for a number that is no member. */
export function enumName(enumeration: Enumeration, value: number | null | undefined): string | undefined {
  const name = enumeration[String(value)];
  return typeof name === 'string' ? name : undefined;
}
