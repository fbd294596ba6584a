import { afterNextRender, ChangeDetectionStrategy, Component, DestroyRef, EventEmitter, inject, Output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { WINDOW } from '@app/core/settings/window';
import { MainButtonDirective } from '../form-directives/main-button.directive';

/**
 * The row of fields above a report; on narrow screens it moves into the header's filter dialog. Each child is one field.
 * It has a Filter button when somebody listens to `apply`.
 */
@Component({
  selector: 'pn-report-filter',
  imports: [MainButtonDirective, TranslatePipe],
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

  constructor() {
    // The header looks for a filter when a page opens; one that waits for its page's data comes too late for that.
    const page = inject<Window & { updateFilterMenu?: () => void }>(WINDOW);
    const tellHeader = () => page.updateFilterMenu?.();
    afterNextRender(tellHeader);
    inject(DestroyRef).onDestroy(tellHeader);
  }
}
