import { ChangeDetectionStrategy, Component } from '@angular/core';
import { DatePickerComponent } from '../../controls/date-and-time/date-picker.component';
import { FieldControlBase } from '../field-control-base';
import { FieldLabelComponent } from '../field-label.component';

@Component({
  selector: 'pn-date',
  imports: [DatePickerComponent, FieldLabelComponent],
  template: `<lbl [label]="label" [required]="required" [for]="identifier" />
    <pn-datePicker
      yearMeant="either"
      [id]="identifier"
      [pnModel]="value"
      [max]="maxValue"
      [disabled]="disabled"
      [errorKey]="invalid ? errors : ''"
      (pnModelChange)="value = $event"
    />`,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class DateFieldComponent extends FieldControlBase<Date | null | undefined> {
  /** The latest date that can be chosen. */
  maxValue?: Date | null;
}
