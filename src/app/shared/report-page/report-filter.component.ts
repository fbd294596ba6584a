import { ChangeDetectionStrategy, Component, EventEmitter, Output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';

/**
 * The row of fields above a report; on narrow screens it moves into the header's filter dialog. Each child is one field.
 * It has a Filter button when somebody listens to `apply`.
 */
@Component({
  selector: 'pn-report-filter',
  imports: [TranslatePipe],
  template: `<div class="fields">
    <ng-content />
    @if (apply.observed) {
      <button type="button" class="btn btn-primary apply" apply-action-btn (click)="apply.emit()">
        {{ 'common.filter' | translate }}
      </button>
    }
  </div>`,
  styleUrl: './report-filter.component.scss',
  host: { 'action-menu-filter': '' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ReportFilterComponent {
  @Output() readonly apply = new EventEmitter<void>();
}
