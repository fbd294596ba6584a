import { ChangeDetectionStrategy, Component, inject, input, output } from '@angular/core';
import { MatMenuModule } from '@angular/material/menu';
import { TranslatePipe } from '@ngx-translate/core';
import { VolunteerStatus } from '@app/core/enums/enums';
import { DialogService } from '@app/shared/dialogs/dialog.service';
import { IconComponent } from '@app/shared/icon/icon.component';
import { MemberInfoComponent } from '@app/shared/member-info/member-info.component';
import { PortionsDirective } from '@app/shared/virtual-scroll/portions.directive';
import type { HostRequest } from '../host-request';
import type { VolunteerDto, VolunteerStatusDto } from '../records/volunteer-records';

const ANSWERS = [
  { status: VolunteerStatus.Accepted, key: 'volunteers.accepted', statusCssClass: 'accepted' },
  { status: VolunteerStatus.Refused, key: 'volunteers.rejected', statusCssClass: 'refused' },
  { status: VolunteerStatus.Pending, key: 'volunteers.noResponse', statusCssClass: 'pending' },
];

/** The people of one role with their answers. */
@Component({
  selector: 'pn-volunteer-role-users',
  imports: [IconComponent, MatMenuModule, MemberInfoComponent, PortionsDirective, TranslatePipe],
  templateUrl: './volunteer-role-users.component.html',
  styleUrl: './volunteer-role-users.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class VolunteerRoleUsersComponent {
  readonly volunteers = input.required<VolunteerDto[]>();
  readonly deleted = output<HostRequest<number>>();
  readonly changeVolunteerStatus = output<HostRequest<VolunteerStatusDto>>();

  protected readonly answers = ANSWERS;
  /** The volunteers whose removal or new answer is under way. */
  protected readonly busyIds = new Set<number>();
  private readonly dialogs = inject(DialogService);

  protected answerOf({ Status }: VolunteerDto) {
    return ANSWERS.find(({ status }) => status === Status);
  }

  protected setStatus({ Id }: VolunteerDto, Status: VolunteerStatus): void {
    this.changeVolunteerStatus.emit(this.request(Id, { VolunteerId: Id, Status }));
  }

  protected remove({ Id }: VolunteerDto): void {
    this.dialogs.openDefaultConfirmMsg(
      { msgKey: 'volunteers.confirmRemoveVolunteer', actionKey: 'common.remove' },
      (isConfirmed) => {
        if (isConfirmed) this.deleted.emit(this.request(Id, Id));
      },
    );
  }

  private request<Data>(id: number, data: Data): HostRequest<Data> {
    this.busyIds.add(id);
    return { data, callBack: () => this.busyIds.delete(id) };
  }
}
