import { ValidatorFn } from '@angular/forms';
import type { ControlType, MemberEntryType } from '@app/core/enums/enums';
import type { MemberFieldListValue } from '@app/core/state/member-fields';

/** One choice of a choice field. */
export interface FieldOption {
  uniqueId: number | string;
  /** The value that is stored for the choice. */
  key: any;
  value: string;
  order?: number;
}

/**
 * A field of a form or of a person's record, as `custom-field` draws it. Pages keep more on it,
 * such as its id, its section and whether it is shown.
 */
export interface FieldConfig {
  ControlType: ControlType | number;
  /** Its form follows the control: a text, a number, a date, an option's key or a list of them, a record. */
  value?: any;
  validations?: ValidatorFn[] | null;
  /** The label; may hold HTML. */
  Alias?: string | null;
  /** The label's translation key, for a field without a label of its own. */
  aliasKey?: string | null;
  /** The choices; for a file field the record that its uploader takes as options. */
  MemberFieldListValues?: MemberFieldListValue[] | object | null;
  MemberEntryType?: MemberEntryType;
  /** The latest date that a date field takes. */
  maxValue?: Date | null;
  [name: string]: any;
}

/** A field while the page or form builder edits it. */
export interface BuilderFieldConfig {
  alias?: string | null;
  options?: FieldOption[] | null;
  value?: any;
}

/** What a new control is made with. */
export interface FieldControlSettings {
  label: string;
  options?: any;
  value: any;
}

/** The search of a field between two values, both included; either may be missing. */
export interface RangeSearchValue<Value = Date | number> {
  from?: Value | null;
  to?: Value | null;
}

export interface NameFieldValue {
  firstName?: string;
  /** The second name, whatever the church calls it. */
  lastName?: string;
  thirdName?: string;
  fourthName?: string;
}

/** The two texts of a search for records with or without a file. */
export interface FileSearchOptions {
  hasFileTxtKey: string;
  notHaveFileTxtKey: string;
}
