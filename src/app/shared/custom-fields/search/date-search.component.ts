import { ChangeDetectionStrategy, Component } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DatePickerComponent } from '../../controls/date-and-time/date-picker.component';
import type { RangeSearchValue } from '../field-config';
import { FieldControlBase } from '../field-control-base';
import { FieldLabelComponent } from '../field-label.component';

/** A search between two days. The end that was chosen last moves the other one along. */
@Component({
  selector: 'pn-date-search',
  imports: [DatePickerComponent, FieldLabelComponent, TranslatePipe],
  template: `<lbl [label]="label" />
    <div class="ends">
      @for (end of ends; track end) {
        <div>
          <lbl [label]="'common.' + end | translate" [for]="identifier + end" />
          <pn-datePicker
            yearMeant="current"
            [id]="identifier + end"
            [pnModel]="value?.[end]"
            [disabled]="disabled"
            (pnModelChange)="choose(end, $event)"
          />
        </div>
      }
    </div>`,
  styles: `
    // One below the other where a whole date has no room beside the other.
    .ends {
      display: grid;
      grid-template-columns: repeat(auto-fit, minmax(9.5rem, 1fr));
      gap: var(--space-2) var(--space-3);
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class DateSearchComponent extends FieldControlBase<RangeSearchValue<Date> | null | undefined> {
  readonly ends = ['from', 'to'] as const;

  choose(end: 'from' | 'to', date: Date | null): void {
    const range = { from: this.value?.from, to: this.value?.to, [end]: date };
    if (range.from && range.to && range.to < range.from) range.from = range.to = date;
    this.value = range;
  }
}
