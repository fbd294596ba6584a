import { ChangeDetectionStrategy, Component, input, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { VolunteerStatus } from '@app/core/enums/enums';
import { pressCount } from '@app/core/layers/press-count';
import { IconComponent } from '@app/shared/icon/icon.component';
import { PnDateTimePipe } from '@app/shared/pipes';
import type { HostRequest } from '../host-request';
import type { MemberVolunteerRoleDto, MemberVolunteerScheduleDto, VolunteerStatusDto } from '../records/volunteer-records';
import { countLabel } from '../volunteer-rules';

/** One occurrence with a person's roles in it and the buttons that answer. */
@Component({
  selector: 'pn-volunteer-schedule',
  imports: [IconComponent, PnDateTimePipe, TranslatePipe],
  templateUrl: './volunteer-schedule.component.html',
  styleUrl: './volunteer-schedule.component.scss',
  host: { '[class.centered]': 'displayScheduleInCenter()' },
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class VolunteerScheduleComponent {
  readonly schedule = input.required<MemberVolunteerScheduleDto>();
  readonly canUpdateStatus = input(false);
  readonly displayScheduleInCenter = input(false);
  readonly changeStatus = output<HostRequest<VolunteerStatusDto>>();
  readonly model = { volunteerStatusEnum: VolunteerStatus, isDisabled: false };
  protected readonly countLabel = countLabel;

  protected answer(press: MouseEvent, { VolunteerId }: MemberVolunteerRoleDto, Status: VolunteerStatus): void {
    // "Undo" takes the place of "Accept": the second half of a double press would take the answer back.
    if (pressCount(press) === 2) return;
    this.model.isDisabled = true;
    this.changeStatus.emit({
      data: { VolunteerId, Status },
      callBack: (isDone) => {
        this.model.isDisabled = false;
        // The list may have been refreshed meanwhile, so the row is looked up anew.
        const role = (this.schedule().Volunteers ?? []).find((one) => one.VolunteerId === VolunteerId);
        if (!isDone || !role) return;
        role.AssignedVolunteersCount +=
          Number(role.Status === VolunteerStatus.Refused) - Number(Status === VolunteerStatus.Refused);
        role.Status = Status;
      },
    });
  }
}
