import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit, viewChild } from '@angular/core';
import { map } from 'rxjs';
import { BaseComponent } from '@app/core/base/base-component';
import { VolunteerStatus } from '@app/core/enums/enums';
import { MenuService } from '@app/core/menu/menu.service';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { SegmentComponent } from '@app/shared/segment/segment.component';
import type { PageChange } from '@app/shared/virtual-scroll/virtual-scroll-data-source';
import type { HostRequest } from '../host-request';
import { VolunteerService } from '../records/volunteer.service';
import type { MemberVolunteerScheduleDto, VolunteerStatusDto } from '../records/volunteer-records';
import { ListMemberVolunteersComponent } from './list-member-volunteers.component';

enum MemberVolunteersSearchType {
  upcoming = 1,
  past = 2,
}

/** The roles that the signed-in person was asked to fill. It keeps the menu's count of unanswered ones up to date. */
@Component({
  imports: [ListMemberVolunteersComponent, SegmentComponent],
  template: `
    @let isPast = model.selectedTab === model.memberVolunteersSearchType.past;
    <div class="tabs"><pn-segment [data]="model.segments" [active]="model.selectedTab" (change)="viewTabChanged($event)" /></div>
    <pn-list-member-volunteers
      #upcoming
      canUpdateStatus
      uniqueKeyForCacche="lst_upcoming_member_volunteers"
      [hidden]="isPast"
      [pageChange]="upcomingVolunteerPageChange"
      (changeStatus)="changeStatus($event)"
    />
    @if (model.isPastTabVisible) {
      <pn-list-member-volunteers
        uniqueKeyForCacche="lst_past_member_volunteers"
        [hidden]="!isPast"
        [pageChange]="pastVolunteerPageChange"
      />
    }
  `,
  styles: `
    :host {
      display: block;
      max-width: var(--cards-view-width);
      margin-inline: auto;
    }
    .tabs {
      margin-block-end: var(--space-3);

      @media (width >= 769px) {
        display: flex;
        justify-content: end;
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class MemberVolunteersComponent extends BaseComponent implements OnInit {
  readonly model = {
    memberVolunteersSearchType: MemberVolunteersSearchType,
    segments: [
      { value: MemberVolunteersSearchType.upcoming, title: 'eventBookingPage.upcoming' },
      { value: MemberVolunteersSearchType.past, title: 'common.past' },
    ],
    selectedTab: MemberVolunteersSearchType.upcoming,
    isPastTabVisible: false,
  };

  private readonly service = inject(VolunteerService);
  private readonly menu = inject(MenuService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  private readonly upcomingList = viewChild.required<ListMemberVolunteersComponent>('upcoming');

  protected readonly upcomingVolunteerPageChange: PageChange<MemberVolunteerScheduleDto> = (_, displayBlockUI) =>
    this.service.getUpcomingVolunteerRoles(displayBlockUI).pipe(
      map((answer) => {
        const Data = answer ?? [];
        this.setNotResponsedVolunteersCount(Data);
        return { Data, Total: Data.length, ServerPaging: false };
      }),
    );

  protected readonly pastVolunteerPageChange: PageChange<MemberVolunteerScheduleDto> = (page, displayBlockUI) =>
    this.service.getPastVolunteerRoles(page, displayBlockUI);

  ngOnInit(): void {
    this.clearBodyContentWithoutSkeleton();
  }

  protected viewTabChanged(tab: MemberVolunteersSearchType): void {
    this.model.selectedTab = tab;
    this.model.isPastTabVisible ||= tab === MemberVolunteersSearchType.past;
  }

  protected changeStatus({ data, callBack }: HostRequest<VolunteerStatusDto>): void {
    const answered = () => {
      callBack(true);
      this.setNotResponsedVolunteersCount(this.upcomingList().list.items);
    };
    this.requests.save(this.service.changeStatus(data), answered, { alongside: true, notSaved: () => callBack(false) });
  }

  private setNotResponsedVolunteersCount(schedules: readonly (MemberVolunteerScheduleDto | undefined)[]): void {
    const roles = schedules.flatMap((schedule) => schedule?.Volunteers ?? []);
    this.menu.updateVolunteersCount(roles.filter(({ Status }) => Status === VolunteerStatus.Pending).length);
  }
}
