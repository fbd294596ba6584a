import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { type MatMenuPanel, MatMenuTrigger } from '@angular/material/menu';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '../icon/icon.component';

/** Opens the menu of one row, whose lazy content gets it by `let-row="row"`. */
@Component({
  selector: 'pn-row-menu-button',
  imports: [IconComponent, MatMenuTrigger, TranslatePipe],
  template: `<button
    type="button"
    class="icon-button"
    [matMenuTriggerFor]="menu"
    [matMenuTriggerData]="{ row }"
    [attr.aria-label]="'common.labelled' | translate: { label: 'common.moreActions' | translate, value: name }"
  >
    <pn-icon icon="ellipsis-v" />
  </button>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class RowMenuButtonComponent {
  @Input({ required: true }) menu!: MatMenuPanel;
  /** Tells the rows' buttons apart for a screen reader. */
  @Input({ required: true }) name: string | number | null | undefined;
  @Input() row?: unknown;
}
