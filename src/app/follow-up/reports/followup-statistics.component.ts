import { NgTemplateOutlet } from '@angular/common';
import { ChangeDetectionStrategy, Component, inject, OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { SortDirection } from '@app/core/enums/enums';
import { WindowWidth } from '@app/core/window/window-width';
import { ChartComponent } from '@app/shared/chart/chart.component';
import { MultiSelectComponent } from '@app/shared/controls/multi-select.component';
import { SelectComponent } from '@app/shared/controls/select.component';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { DateRangeComponent } from '@app/shared/date-range/date-range.component';
import { LabelValuePairComponent } from '@app/shared/label-value-pair/label-value-pair.component';
import { PageHeaderComponent } from '@app/shared/page-header/page-header.component';
import { ReportFilterComponent } from '@app/shared/report-page/report-filter.component';
import { SegmentComponent, type SegmentOption } from '@app/shared/segment/segment.component';
import { ExportButtonComponent } from '@app/shared/table/export-button.component';
import { TABLE } from '@app/shared/table/table';
import { FollowupStatisticsManager } from './followup-statistics.manager';

enum StatisticsReportView {
  List = 1,
  Chart = 2,
}

/** How each ministry or group is doing with its follow-ups, as a table and two charts. */
@Component({
  imports: [
    ChartComponent,
    DateRangeComponent,
    ExportButtonComponent,
    FieldLabelComponent,
    FormsModule,
    LabelValuePairComponent,
    MultiSelectComponent,
    NgTemplateOutlet,
    PageHeaderComponent,
    ReportFilterComponent,
    SegmentComponent,
    SelectComponent,
    TABLE,
    TranslatePipe,
  ],
  templateUrl: './followup-statistics.component.html',
  styleUrl: './followup-statistics.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class FollowupStatisticsComponent implements OnInit {
  protected readonly manager = new FollowupStatisticsManager();
  readonly model = this.manager.model;
  protected readonly list = this.manager.list;
  protected readonly defaultSort = { Member: 'Name', SortDirection: SortDirection.Ascending };
  protected readonly figures = [
    { field: 'People', key: 'common.theMembers', sortable: true },
    { field: 'Followups', key: 'followupStatisticsReport.followups', sortable: false },
    { field: 'Done', key: 'followupStatisticsReport.done', sortable: false },
    { field: 'NotDone', key: 'followupStatisticsReport.notDone', sortable: false },
    { field: 'Percentage', key: 'followupStatisticsReport.percentage', sortable: true },
  ] as const;
  protected readonly views = StatisticsReportView;
  protected readonly segments: SegmentOption[] = [
    { value: StatisticsReportView.List, icon: 'list', title: 'contributions.list' },
    { value: StatisticsReportView.Chart, icon: 'chart-bar', title: 'contributions.chart' },
  ];
  protected selectedMobileView = StatisticsReportView.List;
  private readonly width = inject(WindowWidth);

  ngOnInit(): void {
    this.manager.start();
  }

  /** One view at a time wherever the switch between them shows. */
  protected shows(view: StatisticsReportView): boolean {
    return view === this.selectedMobileView || !this.width.isNarrowFor('tabs');
  }
}
