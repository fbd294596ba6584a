import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit } from '@angular/core';
import { ActivatedRoute } from '@angular/router';
import { TranslatePipe } from '@ngx-translate/core';
import { finalize, map } from 'rxjs';
import { BaseComponent } from '@app/core/base/base-component';
import { fadeOutLoadingView } from '@app/core/start/loading-view';
import { LoadFailureComponent } from '@app/shared/requests/load-failure.component';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import type { PageChange } from '@app/shared/virtual-scroll/virtual-scroll-data-source';
import type { HostRequest } from '../host-request';
import { VolunteerService } from '../records/volunteer.service';
import type { MemberVolunteerScheduleDto, VolunteerStatusDto } from '../records/volunteer-records';
import { isUpcoming } from '../volunteer-rules';
import { EmailVolunteersHeaderComponent } from './email-volunteers-header.component';
import { ListMemberVolunteersComponent } from './list-member-volunteers.component';

/** Where the link of a mail leads: the person answers the requests that it names, signed in or not. */
@Component({
  imports: [EmailVolunteersHeaderComponent, ListMemberVolunteersComponent, LoadFailureComponent, TranslatePipe],
  template: `
    <main>
      <pn-email-volunteers-header [memberName]="model.memberName" />
      <div class="request">
        <h1>{{ 'volunteers.volunteerRequest' | translate }}</h1>
        <p class="bold-text text-center">{{ 'volunteers.acceptOrRejectRequest' | translate }}</p>
        <pn-load-failure />
        <pn-list-member-volunteers
          displayScheduleInCenter
          [uniqueKeyForCacche]="cacheKey"
          [pageChange]="pageChange"
          [canUpdateStatus]="model.canUpdateStatus"
          (changeStatus)="changeStatus($event)"
        />
      </div>
    </main>
  `,
  styles: `
    :host {
      display: block;
      height: 100dvh;
      overflow-y: auto;
      background: var(--surface);
    }
    main {
      max-width: var(--cards-view-width);
      margin-inline: auto;
      padding: calc(var(--space-3) + var(--safe-area-top)) var(--space-3) var(--space-3);
    }
    .request {
      margin-block-start: var(--space-3);
      padding: var(--space-4) var(--space-3) var(--space-1);
      border-radius: var(--corner-l);
      background: var(--surface-soft);
    }
    h1 {
      text-align: center;
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ListEmailVolunteersComponent extends BaseComponent implements OnInit {
  private readonly link = inject(ActivatedRoute).snapshot.paramMap;
  readonly model = {
    scrambledEmailId: this.link.get('emailId') ?? '',
    scrambledMemberId: this.link.get('memberId') ?? '',
    scrambledVolunteerId: this.link.get('volunteerId') ?? '',
    memberName: '',
    canUpdateStatus: false,
  };

  /** With the link's ids, or a second link would first show the list of the first. */
  protected readonly cacheKey = ['lst_email_member_volunteers', ...this.link.keys.map((key) => this.link.get(key))].join('/');
  private readonly service = inject(VolunteerService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));

  protected readonly pageChange: PageChange<MemberVolunteerScheduleDto> = () => {
    const { model, service } = this;
    const read = model.scrambledVolunteerId
      ? service.getVolunteer(model.scrambledVolunteerId)
      : service.getVolunteerRoles(model.scrambledEmailId, model.scrambledMemberId);
    return read.pipe(
      map((answer) => {
        const Data = answer?.ScheduleMemberVolunteers ?? [];
        model.memberName = answer?.MemberName ?? '';
        model.canUpdateStatus = Data.some((schedule) => isUpcoming(schedule.Date));
        return { Data, Total: Data.length, ServerPaging: false };
      }),
      finalize(fadeOutLoadingView),
    );
  };

  ngOnInit(): void {
    this.clearBodyContentWithoutSkeleton();
  }

  protected changeStatus({ data, callBack }: HostRequest<VolunteerStatusDto>): void {
    this.requests.save(this.service.changeStatus(data), () => callBack(true), {
      alongside: true,
      notSaved: () => callBack(false),
    });
  }
}
