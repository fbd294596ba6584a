import { ChangeDetectionStrategy, Component, EventEmitter, Input, Output } from '@angular/core';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { PeriodType } from '@app/core/enums/enums';
import { SELECT } from '@app/shared/controls/option-list/choose-by-typing.directive';
import { PERIODS } from '../periods';

/** Turns a gift into a recurring one. */
@Component({
  selector: 'pn-recurrent-settings',
  imports: [SELECT, MatSlideToggle, TranslatePipe],
  template: `<mat-slide-toggle [checked]="isRecurring" (change)="isRecurringChange.emit($event.checked)">{{
      'giving.recurrent' | translate
    }}</mat-slide-toggle>
    <mat-form-field class="text-start" subscriptSizing="dynamic" [style.opacity]="isRecurring ? 1 : 0.6">
      <mat-select
        [aria-label]="'giving.frequency' | translate"
        [placeholder]="'giving.frequency' | translate"
        [disabled]="!isRecurring"
        [value]="periodType"
        (valueChange)="periodTypeChange.emit($event)"
      >
        @for (one of periods; track one) {
          <mat-option [value]="one.period">{{ one.key | translate }}</mat-option>
        }
      </mat-select>
    </mat-form-field>`,
  host: { class: 'd-flex flex-wrap align-items-center justify-content-between gap-3' },
  styles: `
    mat-form-field {
      flex: 1 1 9rem;

      @media (width >= 769px) {
        max-width: 14rem;
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class RecurrentSettingsComponent {
  @Input() isRecurring = false;
  @Input() periodType = PeriodType.Week;
  @Output() readonly isRecurringChange = new EventEmitter<boolean>();
  @Output() readonly periodTypeChange = new EventEmitter<PeriodType>();
  protected readonly periods = PERIODS;
}
