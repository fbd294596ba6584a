import type { DrawnControl } from '@app/core/enums/control-kinds';
import { ControlType } from '@app/core/enums/enums';
import type { EditComponents } from '../builder/builder-tokens';
import { DescriptionEditComponent } from './description-edit.component';
import { InputEditComponent } from './input-edit.component';
import { OptionsEditComponent } from './options-edit.component';

export const fieldEditComponents: EditComponents = {
  [ControlType.TextField]: InputEditComponent,
  [ControlType.TextArea]: InputEditComponent,
  [ControlType.Numbers]: InputEditComponent,
  [ControlType.DateField]: InputEditComponent,
  [ControlType.FileUploader]: InputEditComponent,
  [ControlType.Name]: InputEditComponent,
  [ControlType.Email]: InputEditComponent,
  [ControlType.Phone]: InputEditComponent,
  [ControlType.header]: InputEditComponent,
  [ControlType.Address]: InputEditComponent,
  [ControlType.Signature]: InputEditComponent,
  [ControlType.Select]: OptionsEditComponent,
  [ControlType.CheckboxGroup]: OptionsEditComponent,
  [ControlType.RadioGroup]: OptionsEditComponent,
  [ControlType.description]: DescriptionEditComponent,
} satisfies Record<Exclude<DrawnControl, ControlType.Toggle>, unknown>;
