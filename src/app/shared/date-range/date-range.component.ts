import { booleanAttribute, ChangeDetectionStrategy, Component, inject, input, model, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { createGuid } from '@app/core/base/values';
import { DateUtility } from '@app/core/utilities/date.utility';
import { DatePickerComponent } from '../controls/date-and-time/date-picker.component';
import { FieldLabelComponent } from '../custom-fields/field-label.component';

/** A local day as "YYYY-MM-DD", the way the service reads it; null for an open end. */
type Day = string | null | undefined;

/** Two days in order: the one that was just chosen wins, and the other gives way. */
@Component({
  selector: 'pn-date-range',
  imports: [DatePickerComponent, FieldLabelComponent, TranslatePipe],
  template: `@for (end of ends; track end.id) {
    <div>
      <lbl [label]="end.labelKey() | translate" [for]="end.id" [required]="required()" />
      <pn-datePicker
        [id]="end.id"
        yearMeant="current"
        [pnModel]="end.day()"
        [min]="startLimitsEnd() && $last ? from() || ANY_DAY : null"
        [max]="max()"
        [format]="format()"
        [removeYearView]="removeYearView()"
        [errorKey]="required() && !end.day() ? 'validationsMsg.required' : ''"
        (pnModelChange)="choose(end.day, $event)"
      />
    </div>
  }`,
  styles: `
    :host {
      display: grid;
      grid-template-columns: repeat(auto-fit, minmax(9.5rem, 1fr));
      gap: var(--space-3);
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class DateRangeComponent {
  readonly from = model<Day>(null);
  readonly to = model<Day>(null);
  /** Once for each choice, when both ends are settled. */
  readonly changed = output<void>();
  readonly fromLabelKey = input('common.fromDate');
  readonly toLabelKey = input('common.endDate');
  readonly required = input(false, { transform: booleanAttribute });
  readonly max = input<Date | Day>();
  /** For days of every year: "dd MMMM" with `removeYearView`. */
  readonly format = input<string>();
  readonly removeYearView = input(false, { transform: booleanAttribute });
  /** Lets the end lie before the start, as for birthdays across New Year. */
  readonly unordered = input(false, { transform: booleanAttribute });
  /** The end's calendar offers no day before the start. */
  readonly startLimitsEnd = input(false, { transform: booleanAttribute });

  /** A picker keeps its last limit when it is given none. */
  protected readonly ANY_DAY = '1900-01-01';
  protected readonly ends = [
    { id: `from-${createGuid()}`, day: this.from, labelKey: this.fromLabelKey },
    { id: `to-${createGuid()}`, day: this.to, labelKey: this.toLabelKey },
  ];
  private readonly dates = inject(DateUtility);

  protected choose(end: typeof this.from, date: Date | null): void {
    const day = this.dates.getDateMomentFormat(date);
    end.set(day);
    const [from, to] = [this.from(), this.to()].map((one) => this.dates.getDateMomentFormat(one));
    if (from && to && from > to && !this.unordered()) {
      this.from.set(day);
      this.to.set(day);
    }
    this.changed.emit();
  }
}
