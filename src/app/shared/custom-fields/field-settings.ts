import { ControlType } from '@app/core/enums/enums';
import type { MemberFieldListValue } from '@app/core/state/member-fields';
import type { TranslateService } from '@app/core/translate/translate.service';
import type { BuilderFieldConfig, FieldConfig, FieldControlSettings, FieldOption } from './field-config';
import { offeredOptions, TAKEN_OUT } from './offered-options';

type Translation = Pick<TranslateService, 'instant'>;

export function fieldAlias(field: Pick<FieldConfig, 'Alias' | 'aliasKey'>, translate: Translation): string {
  return field.Alias || (field.aliasKey ? translate.instant(field.aliasKey) : '');
}

/** For the fields of a person's record and of a form that is filled in. */
export function memberFieldToControlConfig(field: FieldConfig, translate: Translation): FieldControlSettings {
  const choices = field.MemberFieldListValues;
  const isFile = field.ControlType === ControlType.FileUploader;
  const isChosen = ({ Key }: MemberFieldListValue) => [field.value].flat().includes(Key);
  return {
    label: fieldAlias(field, translate),
    options: isFile
      ? (choices ?? {})
      : choices &&
        offeredOptions(choices as MemberFieldListValue[], isChosen)
          .map(toOption)
          .sort(byOrder),
    value: field.value,
  };
}

/** For the fields that the page or form builder edits. */
export function builderFieldToControlConfig(field: BuilderFieldConfig): FieldControlSettings {
  const options = (field.options ?? []).map(({ uniqueId, key, value, order }) => ({ uniqueId, key, value, order }));
  return { label: field.alias ?? '', options: options.sort(byOrder), value: field.value };
}

/** The texts of the chosen options in the list's order; a value without options is its own text. */
export function selectedOptionsText(value: any, list: FieldConfig['MemberFieldListValues']): any {
  if (!Array.isArray(list) || !list.length) return value;
  const keys = [value].flat();
  return (list as MemberFieldListValue[])
    .filter(({ Key }) => keys.includes(Key))
    .map(({ Value }) => Value)
    .join(', ');
}

const toOption = ({ Key, Value, DisplayOrder }: MemberFieldListValue): FieldOption => ({
  uniqueId: Key,
  key: Key,
  value: Value,
  order: DisplayOrder,
});

/** What was taken out of the list comes last. */
const placeOf = ({ order = 0 }: FieldOption) => (order === TAKEN_OUT ? Number.MAX_VALUE : order);
const byOrder = (a: FieldOption, b: FieldOption) => placeOf(a) - placeOf(b);
