import { ChangeDetectionStrategy, Component, inject, input, OnInit, output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { DateUtility } from '@app/core/utilities/date.utility';
import { DateRangeComponent } from '@app/shared/date-range/date-range.component';
import { ColumnStripComponent } from '@app/shared/layout/column-strip.component';
import { NoDataResultComponent } from '@app/shared/no-data/no-data-result.component';
import { PnDatePipe } from '@app/shared/pipes';
import { SkeletonComponent } from '@app/shared/skeleton/skeleton.component';
import { PortionsDirective } from '@app/shared/virtual-scroll/portions.directive';
import type { HostRequest } from '../host-request';
import { NotLoadedComponent } from '../not-loaded.component';
import { ScheduleVolunteerService } from '../records/schedule-volunteer.service';
import type { VolunteersSheetFilterDto, VolunteersSheetScheduleDto } from '../records/volunteer-records';
import { countLabel } from '../volunteer-rules';

type Day = string | null | undefined;

/** Who serves in which role, for every occurrence in a range of days. */
@Component({
  selector: 'pn-volunteer-sheet',
  imports: [
    ColumnStripComponent,
    DateRangeComponent,
    NoDataResultComponent,
    NotLoadedComponent,
    PnDatePipe,
    PortionsDirective,
    SkeletonComponent,
    TranslatePipe,
  ],
  templateUrl: './volunteer-sheet.component.html',
  styleUrl: './volunteer-sheet.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class VolunteerSheetComponent implements OnInit {
  readonly eventId = input.required<number>();
  readonly eventName = input.required<string>();
  readonly currentScheduleDate = input.required<string>();
  readonly volunteerRoles = input.required<VolunteersSheetScheduleDto[]>();
  readonly hideFilter = input(false);
  readonly getVolunteersSheet = output<HostRequest<VolunteersSheetFilterDto>>();
  readonly model = { startDate: null as Day, endDate: null as Day, loadingData: false, hasFailed: false };

  protected readonly countLabel = countLabel;
  private readonly service = inject(ScheduleVolunteerService);

  ngOnInit(): void {
    const dates = new DateUtility();
    this.model.startDate = dates.getDateMomentFormat(this.currentScheduleDate());
    this.model.endDate = dates.getDateMomentFormat(dates.addMonthesToDate(this.currentScheduleDate(), 1));
    this.getDataIfFilterValid();
  }

  /** A range without a sheet has no file either; its refusal would leave the dialog for the "not authorised" page. */
  get hasNoFile(): boolean {
    return this.lacksDate || this.model.hasFailed;
  }

  download(): void {
    this.service.exportVolunteersSheet(this.filter);
  }

  protected getDataIfFilterValid(): void {
    if (this.lacksDate) return;
    this.model.loadingData = true;
    this.getVolunteersSheet.emit({
      data: this.filter,
      callBack: (isDone) => Object.assign(this.model, { loadingData: false, hasFailed: !isDone }),
    });
  }

  private get lacksDate(): boolean {
    return !this.model.startDate || !this.model.endDate;
  }

  private get filter(): VolunteersSheetFilterDto {
    return { Start: this.model.startDate ?? null, End: this.model.endDate ?? null, EventId: this.eventId() };
  }
}
