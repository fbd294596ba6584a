import { FormControl, FormGroup } from '@angular/forms';

export type RecordForm<Fields> = FormGroup<{ [Name in keyof Fields]: FormControl<Fields[Name]> }>;

/** A form with one control for each field of a record; a list is one value. */
export function recordForm<Fields extends object>(empty: Fields): RecordForm<Fields> {
  const controls = Object.entries(empty).map(([name, value]) => [name, new FormControl(value)]);
  return new FormGroup(Object.fromEntries(controls));
}

/** With the disabled fields, and without blanks around the texts. */
export function trimmedValue<Fields>(form: RecordForm<Fields>): Fields {
  const fields = Object.entries(form.getRawValue() as object);
  return Object.fromEntries(fields.map(([name, value]) => [name, typeof value === 'string' ? value.trim() : value])) as Fields;
}
