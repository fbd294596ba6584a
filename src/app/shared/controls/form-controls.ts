import { ComboBoxComponent } from './combo-box.component';
import { DatePickerComponent } from './date-and-time/date-picker.component';
import { TimePickerComponent } from './date-and-time/time-picker.component';
import { MultiSelectComponent } from './multi-select.component';
import { NumericComponent } from './numeric/numeric.component';
import { SelectComponent } from './select.component';

/** What a screen's `imports` needs for its forms. */
export const FORM_CONTROLS = [
  ComboBoxComponent,
  DatePickerComponent,
  MultiSelectComponent,
  NumericComponent,
  SelectComponent,
  TimePickerComponent,
] as const;
