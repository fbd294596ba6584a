/*
 * Defines the field kinds that can be put into a layout, as palette items with their type, column
 * key, alias and icon. Two small helpers build the items once, when the module is loaded.
 */
import { createGuid } from '@app/core/base/values';
import { ControlType, MemberFieldKey } from '@app/core/enums/enums';
import type { PaletteItem } from './builder-records';

function field(type: ControlType, columnKey: MemberFieldKey, alias: string, ...icon: [name: string, style: string]): PaletteItem {
  return { ControlType: type, columnKey, alias, icon, isCustomField: true };
}

function withOptions(item: PaletteItem): PaletteItem {
  // The shared key 0 doesn't tell the two options apart; their unique ids do. These are made once
  // for each item, and the deep copy in `BuilderManager.newControl` takes them along.
  return { ...item, options: [1, 2].map((order) => ({ uniqueId: createGuid(), key: 0, value: `option${order}`, order })) };
}

/**
 * The section entry is special: `BuilderManager.add` places a new section for it instead of a
 * control.
 */
export const staticFieldControls: readonly PaletteItem[] = [
  field(ControlType.header, MemberFieldKey.Title, 'header', 'heading', 'r'),
  field(ControlType.description, MemberFieldKey.Description, 'description', 'paragraph', 'r'),
  field(ControlType.TextField, MemberFieldKey.TextField, 'textbox', 'font', 'r'),
  field(ControlType.Numbers, MemberFieldKey.Numbers, 'number', 'sort-numeric-up', 'r'),
  field(ControlType.TextArea, MemberFieldKey.TextArea, 'textarea', 'align-center', 'r'),
  withOptions(field(ControlType.CheckboxGroup, MemberFieldKey.CheckboxGroup, 'checkbox', 'check-square', 'r')),
  withOptions(field(ControlType.Select, MemberFieldKey.Select, 'dropdown', 'caret-down', 'r')),
  withOptions(field(ControlType.RadioGroup, MemberFieldKey.RadioGroup, 'radioGroup', 'dot-circle', 'r')),
  field(ControlType.DateField, MemberFieldKey.DateField, 'date', 'calendar-alt', 'r'),
  field(ControlType.FileUploader, MemberFieldKey.FileUploader, 'fileUploader', 'file-upload', 'r'),
  field(ControlType.section, MemberFieldKey.section, 'section', 'th-large', 'r'),
  field(ControlType.Signature, MemberFieldKey.Signature, 'signature', 'signature', 'r'),
];
