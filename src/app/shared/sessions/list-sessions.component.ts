import { ChangeDetectionStrategy, Component, inject, Input } from '@angular/core';
import { BaseComponent } from '@app/core/base/base-component';
import { PermissionService } from '@app/core/permissions/permission.service';
import { PnModalService } from '../dialogs/pn-modal.service';
import { PnDateTimePipe, PnTimePipe } from '../pipes';

export interface EventSession {
  Id: number;
  Subject: string;
  StartDateTime: string;
  EndDateTime: string;
  /** The person in charge. */
  MemberId: number | null;
  MemberName: string | null;
  MemberIsDeleted: boolean;
}

/** The sessions of an event, one below the other. */
@Component({
  selector: 'pn-list-sessions',
  imports: [PnDateTimePipe, PnTimePipe],
  templateUrl: './list-sessions.component.html',
  changeDetection: ChangeDetectionStrategy.OnPush,
})
export class ListSessionsComponent extends BaseComponent {
  @Input() sessions?: EventSession[] | null;
  @Input() isMultDayEvent = false;

  protected readonly people = inject(PermissionService).holders.members;
  private readonly modals = inject(PnModalService);

  openMemberDetails({ MemberId, MemberIsDeleted }: EventSession): void {
    if (MemberId && !MemberIsDeleted) this.modals.openModal(this.GetMemberDashboardUrl(MemberId));
  }
}
