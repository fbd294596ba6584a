import { ChangeDetectionStrategy, Component, EventEmitter, inject, Input, Output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { BaseComponent } from '@app/core/base/base-component';
import { pressCount } from '@app/core/layers/press-count';
import { PermissionService } from '@app/core/permissions/permission.service';
import { CardLayoutComponent } from '@app/shared/card-layout/card-layout.component';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';
import { IconComponent } from '@app/shared/icon/icon.component';
import { NoDataResultComponent } from '@app/shared/no-data/no-data-result.component';
import { PnDatePipe } from '@app/shared/pipes';
import { PortionsDirective } from '@app/shared/virtual-scroll/portions.directive';
import { DashboardFollowUpVm } from './dashboard.records';

/** The people whom the user is to look after, one card each. */
@Component({
  selector: 'pn-followUp-card',
  imports: [CardLayoutComponent, IconComponent, NoDataResultComponent, PnDatePipe, PortionsDirective, TranslatePipe],
  templateUrl: './follow-up-card.component.html',
  styleUrl: './follow-up-card.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class FollowUpCardComponent extends BaseComponent {
  @Input() followUpInstances: readonly DashboardFollowUpVm[] = [];
  @Input() widthClass = '';
  /** The follow-up that is done. */
  @Output() readonly followUpId = new EventEmitter<number>();
  protected readonly permission = inject(PermissionService).holders;
  /** What was marked, until the list comes anew: without a sign, people on a slow line press again, by then on the next one. */
  protected readonly marked = new WeakSet<DashboardFollowUpVm>();
  private readonly modal = inject(PnModalService);

  openMember({ MemberId }: DashboardFollowUpVm): void {
    this.modal.openModal(this.GetMemberDashboardUrl(MemberId));
  }

  /** The first half of a double click has already put the next person under the mouse. */
  protected markDone(followUp: DashboardFollowUpVm, press: MouseEvent): void {
    if (pressCount(press) === 2 || this.marked.has(followUp)) return;
    this.marked.add(followUp);
    this.followUpId.emit(followUp.Id);
  }
}
