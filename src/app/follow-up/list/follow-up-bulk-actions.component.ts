import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import { MatMenuModule } from '@angular/material/menu';
import { TranslatePipe } from '@ngx-translate/core';
import { SendByDirective } from '@app/communication';
import { Actions } from '@app/core/constants/actions';
import { PermissionService } from '@app/core/permissions/permission.service';
import { CHANNELS } from '@app/shared/dialogs/message-channels';
import { IconComponent } from '@app/shared/icon/icon.component';
import { BulkButtonComponent } from '@app/shared/table/bulk-button.component';
import type { ListViewManager } from './list-view.manager';

/** Exports the list; with follow-ups selected, offers what can be done with them and their people. */
@Component({
  selector: 'pn-followup-bulk-actions',
  imports: [BulkButtonComponent, IconComponent, MatMenuModule, SendByDirective, TranslatePipe],
  templateUrl: './follow-up-bulk-actions.component.html',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class FollowUpBulkActionsComponent {
  readonly manager = input.required<ListViewManager>();
  readonly clearSelection = output<void>();

  protected readonly rights = inject(PermissionService).holders;
  protected readonly actionsServiceUrl = Actions.Core.FollowUp.bulkFollowUpsActionUrl;
  protected readonly channels = CHANNELS;
}
