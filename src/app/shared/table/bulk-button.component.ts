import { ChangeDetectionStrategy, Component, Input } from '@angular/core';
import { type MatMenuPanel, MatMenuTrigger } from '@angular/material/menu';
import { TranslatePipe } from '@ngx-translate/core';
import { IconComponent } from '../icon/icon.component';

/** Opens the menu of what can be done with a table's selected rows. */
@Component({
  selector: 'pn-bulk-button',
  imports: [IconComponent, MatMenuTrigger, TranslatePipe],
  template: `
    @let label = 'member.memberBulkActions' | translate;
    <button type="button" class="btn btn-primary bulk-btn-actions" [matMenuTriggerFor]="menu" [attr.aria-label]="label">
      <span class="txt">{{ label }}</span>
      <pn-icon icon="ellipsis-v" />
    </button>
  `,
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class BulkButtonComponent {
  @Input({ required: true }) menu!: MatMenuPanel;
}
