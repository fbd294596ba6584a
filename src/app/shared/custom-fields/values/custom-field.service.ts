import { inject, Injectable } from '@angular/core';
import { ControlType, MemberEntryType } from '@app/core/enums/enums';
import { DateUtility } from '@app/core/utilities/date.utility';
import type { FieldConfig } from '../field-config';

/** These controls hold one option's key, which is stored as a list of one. */
const SINGLE_CHOICE: readonly number[] = [ControlType.Select, ControlType.RadioGroup];

/** Turns the value of a church's own field into the form in which it is stored, and back. */
@Injectable({ providedIn: 'root' })
export class CustomFieldService {
  private readonly dateUtility = inject(DateUtility);

  getFieldValue(value: unknown, type: MemberEntryType | undefined): unknown {
    if (type === MemberEntryType.Date) return this.dateUtility.getDateMomentFormat(value as Date | string);
    return type === MemberEntryType.List && !Array.isArray(value) ? [value] : value;
  }

  prepareCustomFieldsValues(fields: FieldConfig[]): void {
    for (const field of fields) {
      if (SINGLE_CHOICE.includes(field.ControlType) && Array.isArray(field.value)) field.value = field.value[0] ?? null;
    }
  }
}
