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
