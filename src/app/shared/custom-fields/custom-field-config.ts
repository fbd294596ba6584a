import { InjectionToken } from '@angular/core';
import type { TranslateService } from '@app/core/translate/translate.service';
import type { FieldControlSettings } from './field-config';
import { memberFieldToControlConfig } from './field-settings';

/** How a field's configuration becomes the settings of its control; a builder provides its own reading. */
export interface CustomFieldConfig {
  toInstance(field: any, translate: TranslateService): FieldControlSettings;
}

export const customFieldConfig = new InjectionToken<CustomFieldConfig>('customFieldConfig', {
  providedIn: 'root',
  factory: () => ({ toInstance: memberFieldToControlConfig }),
});
