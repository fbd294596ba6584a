import { ChangeDetectionStrategy, Component, inject, OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import type { KeyValue } from '@app/core/data/key-value';
import { Gender } from '@app/core/enums/enums';
import type { Chart, ChartPoint } from '@app/shared/chart/chart';
import { ChartComponent } from '@app/shared/chart/chart.component';
import { SelectComponent } from '@app/shared/controls/select.component';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { DashboardCardComponent } from '@app/shared/dashboard-card/dashboard-card.component';
import { DateRangeComponent } from '@app/shared/date-range/date-range.component';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';
import { IconComponent } from '@app/shared/icon/icon.component';
import { MemberInfoComponent } from '@app/shared/member-info/member-info.component';
import { PageHeaderComponent } from '@app/shared/page-header/page-header.component';
import { canPrint } from '@app/shared/print/can-print';
import type { RateChartPoint } from '@app/shared/rate-report/rate-records';
import { ReportFilterComponent } from '@app/shared/report-page/report-filter.component';
import { ExportButtonComponent } from '@app/shared/table/export-button.component';
import { TABLE } from '@app/shared/table/table';
import type { EventAttendanceRow } from '../records/reports';
import { AttendedMembersComponent } from './attended-members.component';
import { EventBaseReportComponent } from './event-base-report.component';
import { countColumns, donut, groupLine, occurrenceColumns } from './event-charts';

/** Who came to a repeating event on each date, and the charts of it. */
@Component({
  imports: [
    ChartComponent,
    DashboardCardComponent,
    DateRangeComponent,
    ExportButtonComponent,
    FieldLabelComponent,
    FormsModule,
    IconComponent,
    MatSlideToggle,
    MemberInfoComponent,
    PageHeaderComponent,
    ReportFilterComponent,
    SelectComponent,
    TABLE,
    TranslatePipe,
  ],
  templateUrl: './recurring-report.component.html',
  styleUrl: './reports.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class RecurringReportComponent extends EventBaseReportComponent implements OnInit {
  protected readonly canPrint = canPrint;
  protected events: KeyValue<number, string>[] = [];
  protected footerData?: EventAttendanceRow;
  protected readonly charts: Partial<Record<'rate' | 'times' | 'ages' | 'attendees' | 'genders', Chart>> = {};
  protected groupCharts: Chart[] = [];
  protected loadGroupsAttendance = false;

  private readonly dialogs = inject(DialogUtilityService);
  private drawn = { points: [] as RateChartPoint[], GroupId: 0 };

  ngOnInit(): void {
    this.clearBodyContentWithoutSkeleton();
    this.getEventGroups();
    this.requests.load(this.service.listAllRecurringEvents(), (events) => (this.events = events ?? []));
    const showPeriod = (last: string | null) => {
      if (last) this.endPeriod(last);
      // The charts of the whole period that ends with the last meeting are asked for by its days.
      this.load(last ? { ...this.filter } : undefined);
    };
    // Without the last date, the report is of the days before today.
    this.requests.ask(this.service.getLastInstanceDateByEventId(this.filter.EventId), showPeriod, () => showPeriod(null));
  }

  protected load(ofCharts = this.timedFilter): void {
    const { service, charts, translate } = this;
    const filter = this.timedFilter;
    const say = (key: string) => translate.instant(key);
    this.startOver();
    this.read(service.getEventAttendanceReport(filter), ({ EventName, Columns, Data }) => {
      const rows = Data ?? [];
      this.footerData = rows.length > 1 ? rows.pop() : undefined;
      this.showTable(
        EventName,
        (Columns ?? []).map(({ Key }) => Key),
        rows,
        filter,
      );
    });
    this.read(service.getGroupsAttendanceStatistics(ofCharts), (groups) => (this.groupCharts = groups.map(groupLine)));
    this.read(
      service.getNumberOfAttendanceChart(ofCharts),
      (counts) =>
        (charts.times = countColumns(counts, say('eventReportPage.theNumberOfAttendeesChartTitle'), say('common.theMembers'))),
    );
    this.read(service.getAgeAttendanceCounts(ofCharts), (counts) => {
      const labelRotation = this.isMobile() ? -45 : 0;
      charts.ages = { ...countColumns(counts, say('report.age'), say('common.theMembers')), labelRotation };
    });
    this.read(
      service.getAttendanceCounts(filter),
      (slices) => (charts.attendees = donut(slices, say('eventReportPage.attendanceCountChartTitle'))),
    );
    if (!this.isGenderAvailable) return;
    this.read(
      service.getGenderAttendanceCounts(filter),
      (slices) => (charts.genders = donut(slices, say('eventReportPage.gnderChartTitle'))),
    );
    this.read(service.getEventGenderAttendanceRates(ofCharts), (points) => {
      this.drawn = { points, GroupId: filter.GroupId };
      charts.rate = occurrenceColumns(points, translate);
    });
  }

  protected openMembersDialog({ seriesIndex, index }: ChartPoint): void {
    const { points, GroupId } = this.drawn;
    const column = {
      ScheduleId: Number(points[index].Key),
      Gender: [Gender.Male, Gender.Female, Gender.Unknown][seriesIndex],
      GroupId,
    };
    this.dialogs.openDialogInsideZone(AttendedMembersComponent, column, 'lg', '', true);
  }

  protected printPage(): void {
    window.print();
  }
}
