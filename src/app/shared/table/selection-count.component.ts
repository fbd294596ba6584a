import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '../icon/icon.component';
import type { TableComponent } from './table.component';

/**
 * Stands first in a table's toolbar while rows are selected: how many, and the way to none or to all of them.
 * The number stands in a box within its region, as in the pager.
 */
@Component({
  selector: 'pn-selection-count',
  imports: [IconComponent, TranslatePipe],
  template: `
    <button
      type="button"
      class="icon-button close-selected"
      [attr.aria-label]="'membersPage.clearSelection' | translate"
      (click)="table.clearSelection()"
    >
      <pn-icon icon="times" />
    </button>
    <div class="d-none d-lg-inline" role="status">
      <div>{{ 'membersPage.selectedMembersCount' | translate: { length: count } }}</div>
    </div>
    <div class="d-lg-none" role="status">
      <div>{{ count }}</div>
    </div>
    @if (table.model.isMobileView && count !== table.dataSource?.Total) {
      <button type="button" (click)="table.selectAll()">{{ 'membersPage.selectAll' | translate }}</button>
    }
  `,
  styles: `
    :host {
      display: flex;
      align-items: center;
      gap: var(--space-2);
      margin-inline-end: auto;
    }
    // The bar may lie over the phone's header.
    @media (width < 769px) {
      button {
        color: inherit !important;
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class SelectionCountComponent {
  @Input({ required: true }) table!: Pick<TableComponent, 'clearSelection' | 'selectAll' | 'dataSource' | 'model'>;
  @Input({ required: true }) count = 0;
}
