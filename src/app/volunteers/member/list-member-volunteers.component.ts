import { booleanAttribute, ChangeDetectionStrategy, Component, inject, input, OnInit, output } from '@angular/core';
import { takeUntilDestroyed } from '@angular/core/rxjs-interop';
import { Constants } from '@app/core/constants/constants';
import { seenOnAnotherDay } from '@app/core/utilities/seen-on-another-day';
import { NoDataResultComponent } from '@app/shared/no-data/no-data-result.component';
import { SkeletonComponent } from '@app/shared/skeleton/skeleton.component';
import { PortionsDirective } from '@app/shared/virtual-scroll/portions.directive';
import { VirtualScrollService } from '@app/shared/virtual-scroll/virtual-scroll.service';
import type { PageChange } from '@app/shared/virtual-scroll/virtual-scroll-data-source';
import type { HostRequest } from '../host-request';
import type { MemberVolunteerScheduleDto, VolunteerStatusDto } from '../records/volunteer-records';
import { VolunteerScheduleComponent } from './volunteer-schedule.component';

/** A person's occurrences as an endless list. */
@Component({
  selector: 'pn-list-member-volunteers',
  imports: [PortionsDirective, NoDataResultComponent, SkeletonComponent, VolunteerScheduleComponent],
  template: `
    @if (list.showNoResultMsg) {
      <no-data-result class="pn-card" />
    }
    @for (schedule of list.items.slice(0, portions.end()); track schedule?.Volunteers?.at(0)?.VolunteerId ?? $index) {
      @if (schedule) {
        <pn-volunteer-schedule
          class="mb-3"
          [schedule]="schedule"
          [canUpdateStatus]="canUpdateStatus()"
          [displayScheduleInCenter]="displayScheduleInCenter()"
          (changeStatus)="answer($event)"
        />
      } @else {
        <pn-skeleton class="placeholder-row" [length]="1" [hideAvatar]="true" />
      }
    }
    @if (list.showSkeleton) {
      <pn-skeleton />
    }
    <div #portions="portions" [pnPortions]="list.dataSource"></div>
  `,
  styles: `
    :host(:not([hidden])) {
      display: block;
    }
    .placeholder-row {
      display: block;
      height: 150px;
    }
  `,
  providers: [VirtualScrollService],
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class ListMemberVolunteersComponent implements OnInit {
  /** Under this key the first page is kept for the next visit. */
  readonly uniqueKeyForCacche = input.required<string>();
  readonly pageChange = input.required<PageChange<MemberVolunteerScheduleDto>>();
  readonly canUpdateStatus = input(false, { transform: booleanAttribute });
  readonly displayScheduleInCenter = input(false, { transform: booleanAttribute });
  readonly changeStatus = output<HostRequest<VolunteerStatusDto>>();
  readonly list = inject<VirtualScrollService<MemberVolunteerScheduleDto>>(VirtualScrollService);

  constructor() {
    // A service may have been moved or cancelled since.
    seenOnAnotherDay()
      .pipe(takeUntilDestroyed())
      .subscribe(() => this.list.refreshDataSource(false));
  }

  ngOnInit(): void {
    this.list.initDataSource(Constants.Grid.smallPageSize, this.pageChange(), this.uniqueKeyForCacche());
  }

  /** A role that is declined or taken again begins or ends clashes with others. */
  protected answer(request: HostRequest<VolunteerStatusDto>): void {
    const callBack = (isDone: boolean) => {
      request.callBack(isDone);
      if (isDone) this.list.refreshDataSource(false);
    };
    this.changeStatus.emit({ ...request, callBack });
  }
}
