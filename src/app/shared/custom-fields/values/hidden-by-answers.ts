import { ControlType } from '@app/core/enums/enums';
import { readCondition } from '../field-condition';
import type { FieldConfig, NameFieldValue } from '../field-config';
import { hasValue } from './field-value';

/** A field whose controlling field is hidden is hidden too. In a circle of conditions the answers alone decide. */
export function isHiddenByAnswers(field: FieldConfig, fields: readonly FieldConfig[], passed: FieldConfig[] = []): boolean {
  const [condition] = readCondition(field['ExtraOptions']).conditions ?? [];
  const controlling = condition && fields.find(({ id }) => String(id) === String(condition.field));
  if (!controlling || passed.includes(field)) return false;
  return !hasOption(controlling, condition.option) || isHiddenByAnswers(controlling, fields, [...passed, field]);
}

function hasOption({ value, ControlType: type }: FieldConfig, option: number | string): boolean {
  if (Number(option) > 0)
    return Array.isArray(value) ? value.includes(option) : hasValue(value) && String(value) === String(option);
  if (type !== ControlType.Name) return hasValue(value);
  const { firstName, lastName } = (value ?? {}) as NameFieldValue;
  return !!firstName && !!lastName;
}
