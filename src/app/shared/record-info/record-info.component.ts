import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject, Input } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '@app/core/base/base-component';
import { PermissionService } from '@app/core/permissions/permission.service';
import { PnModalService } from '../dialogs/pn-modal.service';
import { IconComponent } from '../icon/icon.component';
import { PnDatePipe } from '../pipes';

/** Who created a record and who changed it last. An id of 0 stands for nobody, a negative one for somebody without a page. */
export interface RecordInfo {
  CreatedOn: Date | string | null;
  CreatedById: number;
  CreatedByNameFullName: string;
  LastModifiedOn: Date | string | null;
  LastModifiedById: number;
  LastModifiedByNameFullName: string;
}

/** One line at the end of an editing page. */
@Component({
  selector: 'record-Info',
  imports: [IconComponent, NgTemplateOutlet, PnDatePipe, TranslatePipe],
  templateUrl: './record-info.component.html',
  styleUrl: './record-info.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class RecordInfoComponent extends BaseComponent {
  @Input() model?: RecordInfo | null;
  protected readonly people = inject(PermissionService).holders.members;
  private readonly modal = inject(PnModalService);

  openMemberDetailsInModal(id: number): void {
    this.modal.openModal(this.GetMemberDashboardUrl(id));
  }
}
