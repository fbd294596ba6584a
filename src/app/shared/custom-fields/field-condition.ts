/** The condition under which a field shows, as `ExtraOptions` holds it in JSON. Only the first entry counts. */
export interface FieldCondition {
  hidden?: boolean;
  /** `option` 0 stands for any answer. A text in place of an id names a field or an option that is not stored yet. */
  conditions?: { field: number | string; option: number | string }[];
}

/** A text that is no JSON sets no condition. */
export function readCondition(text: string | null | undefined): FieldCondition {
  try {
    return JSON.parse(text || '{}') ?? {};
  } catch {
    return {};
  }
}

/** Leaves out what is switched off; null when nothing is left. */
export function writeCondition({ hidden, conditions }: FieldCondition): string | null {
  if (!hidden && !conditions?.length) return null;
  return JSON.stringify({ hidden: hidden || undefined, conditions: conditions?.length ? conditions : undefined });
}

/** A condition that names a field or an option without an id yet; the server stores it once they have theirs. */
export interface DependencyFieldDto {
  FieldId: string;
  DependOnFieldId: string;
  DependOnOptionId: string;
}

/** Takes such a condition out of a field that is about to be sent. `id` is the field's stored id or, without one, its GUID. */
export function takeDependency(field: { ExtraOptions: string | null }, id: number | string): DependencyFieldDto[] {
  const { hidden, conditions: [first] = [] } = readCondition(field.ExtraOptions);
  if (!first || (typeof first.field === 'number' && typeof first.option === 'number')) return [];
  field.ExtraOptions = writeCondition({ hidden });
  return [{ FieldId: String(id), DependOnFieldId: String(first.field), DependOnOptionId: String(first.option) }];
}
