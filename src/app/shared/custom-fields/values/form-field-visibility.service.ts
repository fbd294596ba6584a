import { Injectable } from '@angular/core';
import { readCondition } from '../field-condition';
import type { FieldConfig } from '../field-config';
import { isHiddenByAnswers } from './hidden-by-answers';

/** The one judge of display conditions, for people's records and for forms. */
@Injectable({ providedIn: 'root' })
export class FormFieldVisibilityService {
  /** `checkHiddenFlag`: fields that are marked hidden stay so. */
  isFieldHidden(field: FieldConfig, fields: readonly FieldConfig[], checkHiddenFlag = false): boolean {
    return (checkHiddenFlag && readCondition(field['ExtraOptions']).hidden === true) || isHiddenByAnswers(field, fields);
  }
}
