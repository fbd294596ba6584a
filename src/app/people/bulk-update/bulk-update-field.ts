import { MemberEntryType } from '@app/core/enums/enums';
import type { FieldConfig } from '@app/shared/custom-fields/field-config';
import type { BulkUpdateFieldValue } from './bulk-update-dialog-data';

/** A field that can be set for many people at once. As a row of the dialog it also holds the value. */
export interface BulkUpdateField extends FieldConfig {
  id: string;
  Alias: string;
  ColumnKey: number;
  ChurchServiceMemberFieldId: number;
  MemberEntryType: MemberEntryType;
  MemberFieldListValues: { Key: unknown | null; Value: string }[];
}

/**
 * An entry of the field's list travels as its key and everything else as its value, also a new name that a person typed
 * and that happens to be a number.
 */
export function toFieldValue({ value, ...field }: BulkUpdateField): BulkUpdateFieldValue {
  const keys = field.MemberFieldListValues.map(({ Key }) => Key);
  const SelectedIds = field.MemberEntryType === MemberEntryType.List ? [value].flat().filter((key) => keys.includes(key)) : [];
  const nothing = field.MemberEntryType === MemberEntryType.Boolean ? false : '';
  return {
    MemberFieldKey: field.ColumnKey,
    ChurchServiceMemberFieldId: field.ChurchServiceMemberFieldId,
    Value: SelectedIds.length || Array.isArray(value) ? '' : (value ?? nothing),
    SelectedIds,
  };
}
