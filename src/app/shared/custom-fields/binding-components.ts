import { InjectionToken, Type } from '@angular/core';
import type { DrawnControl } from '@app/core/enums/control-kinds';
import { ControlType } from '@app/core/enums/enums';
import { CheckboxFieldComponent } from './choice/checkbox-field.component';
import { DropdownSelectComponent } from './choice/dropdown-select.component';
import { MultipleChoiceComponent } from './choice/multiple-choice.component';
import { DescriptionFieldComponent } from './description-field.component';
import type { DrawnField } from './drawn-field';
import { HeaderFieldComponent } from './header-field.component';
import { FileSearchComponent } from './search/file-search.component';
import { NumberSearchComponent } from './search/number-search.component';
import { EmailFieldComponent } from './typed/email-field.component';
import { InputFieldComponent } from './typed/input-field.component';
import { NameFieldComponent } from './typed/name-field.component';
import { NumberFieldComponent } from './typed/number-field.component';
import { PhoneFieldComponent } from './typed/phone-field.component';
import { TextareaFieldComponent } from './typed/textarea-field.component';

/** A control whose code loads when the first field needs it. */
export interface LazyControl {
  load(): Promise<Type<DrawnField>>;
}

/** The control of each type of field. */
export type BindingComponents = Partial<Record<number, Type<DrawnField> | LazyControl>>;

export const fieldBindingComponents: BindingComponents = {
  [ControlType.TextField]: InputFieldComponent,
  [ControlType.TextArea]: TextareaFieldComponent,
  [ControlType.Numbers]: NumberFieldComponent,
  [ControlType.DateField]: { load: async () => (await import('./typed/date-field.component')).DateFieldComponent },
  [ControlType.Select]: DropdownSelectComponent,
  [ControlType.CheckboxGroup]: CheckboxFieldComponent,
  [ControlType.RadioGroup]: MultipleChoiceComponent,
  [ControlType.FileUploader]: {
    load: async () => (await import('./files/file-uploader-field.component')).FileUploaderFieldComponent,
  },
  [ControlType.Name]: NameFieldComponent,
  [ControlType.Email]: EmailFieldComponent,
  [ControlType.Phone]: PhoneFieldComponent,
  [ControlType.header]: HeaderFieldComponent,
  [ControlType.description]: DescriptionFieldComponent,
  [ControlType.Address]: { load: async () => (await import('@app/people/address/address.component')).AddressComponent },
  [ControlType.Toggle]: { load: async () => (await import('./choice/toggle-field.component')).ToggleFieldComponent },
  [ControlType.Signature]: { load: async () => (await import('./files/signature-field.component')).SignatureFieldComponent },
} satisfies Record<DrawnControl, unknown>;

type SoughtControl = Exclude<
  DrawnControl,
  ControlType.header | ControlType.description | ControlType.Address | ControlType.Toggle
>;

/** In a search every choice field takes several choices, numbers and dates a range, and files whether there is one. */
export const searchBindingComponents: BindingComponents = {
  [ControlType.TextField]: InputFieldComponent,
  [ControlType.TextArea]: TextareaFieldComponent,
  [ControlType.Numbers]: NumberSearchComponent,
  [ControlType.DateField]: { load: async () => (await import('./search/date-search.component')).DateSearchComponent },
  [ControlType.Select]: CheckboxFieldComponent,
  [ControlType.CheckboxGroup]: CheckboxFieldComponent,
  [ControlType.RadioGroup]: CheckboxFieldComponent,
  [ControlType.FileUploader]: FileSearchComponent,
  [ControlType.Name]: InputFieldComponent,
  [ControlType.Email]: InputFieldComponent,
  [ControlType.Phone]: PhoneFieldComponent,
  [ControlType.Signature]: FileSearchComponent,
} satisfies Record<SoughtControl, unknown>;

/** A screen that shows other things than fields, such as page cards, provides their registry in its place. */
export const bindingComponents = new InjectionToken<BindingComponents>('bindingComponents', {
  providedIn: 'root',
  factory: () => fieldBindingComponents,
});
