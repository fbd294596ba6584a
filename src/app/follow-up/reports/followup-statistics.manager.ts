import { DestroyRef, inject } from '@angular/core';
import dayjs from 'dayjs';
import { Observable, type Subscription, tap } from 'rxjs';
import { Grid } from '@app/core/constants/limits';
import { Globals } from '@app/core/state/globals';
import { TranslateService } from '@app/core/translate/translate.service';
import type { Chart } from '@app/shared/chart/chart';
import { ListPage } from '@app/shared/list-page/list-page';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import type { GridDataSource } from '@app/shared/table/table-records';
import { DAY_PATTERN } from '../list/follow-up-criteria';
import type { Choices } from '../records/follow-up-records';
import {
  ALL_MINISTRIES,
  DoneFollowupSourceType,
  type FollowupStatisticsFilterVm,
  type FollowupStatisticsPageVm,
  type FollowupStatisticsRow,
  type MinistryGroupVm,
  percentageText,
} from '../records/report-records';
import { FollowupStatisticsService } from './followup-statistics.service';

/** The statistics' filter, table and charts. Made while its screen is constructed. */
export class FollowupStatisticsManager {
  readonly model = {
    /** "All" comes first. */
    ministries: [] as MinistryGroupVm[],
    isMinistryVisible: false,
    types: [] as Choices,
    /** What the date chart can show: the groups of the chosen ministry, or the ministries while all are chosen. */
    sources: [] as Choices,
    sourceId: 0,
    doneFollowUps: null as Chart | null,
    ministriesGroupsFollowUps: null as Chart | null,
  };
  readonly list = new ListPage<FollowupStatisticsFilterVm, FollowupStatisticsRow>(
    inject(DestroyRef),
    {
      StartDate: dayjs().startOf('month').subtract(2, 'month').format(DAY_PATTERN),
      EndDate: dayjs().startOf('month').subtract(1, 'day').format(DAY_PATTERN),
      MinistryId: 0,
      GroupsIds: [],
      Page: 1,
      PageSize: Grid.defaultPageSizeGridDesktop,
      Type: 0,
    },
    (filter) => this.listFollowupStatisticsGrid(filter),
  );

  private readonly service = inject(FollowupStatisticsService);
  private readonly translate = inject(TranslateService);
  private readonly user = inject(Globals).currentUserSettingsVm;
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  private dateChartRequest?: Subscription;

  get isAllMinistrySelected(): boolean {
    return this.list.filter.MinistryId === ALL_MINISTRIES;
  }

  /** Of the rows that the table holds. */
  get totals(): Omit<FollowupStatisticsRow, 'Id' | 'Name'> {
    const rows = this.list.dataSource?.Data ?? [];
    const [People, Followups, Done, NotDone] = (['People', 'Followups', 'Done', 'NotDone'] as const).map((field) =>
      rows.reduce((sum, row) => sum + row[field], 0),
    );
    return { People, Followups, Done, NotDone, Percentage: percentageText(Done, Followups) };
  }

  start(): void {
    this.requests.load(this.service.initializeFollowupStatisticsReportPage(), (page) => page && this.show(page));
  }

  onMinistryChanged(MinistryId: number): void {
    const { model } = this;
    Object.assign(this.list.filter, { MinistryId, GroupsIds: [] });
    model.sources = this.isAllMinistrySelected
      ? model.ministries.slice(1).map((one) => ({ Key: one.MinistryId, Value: one.MinistryName }))
      : (model.ministries.find((one) => one.MinistryId === MinistryId)?.MinistryGroups ?? []);
    model.sourceId = model.sources[0]?.Key ?? 0;
  }

  filter(): void {
    this.list.loadFirstPage();
    this.listDoneFollowupsStatistics(this.model.sourceId);
  }

  listDoneFollowupsStatistics(sourceId: number): void {
    this.model.sourceId = sourceId;
    const { StartDate, EndDate, Type, MinistryId } = this.list.filter;
    const SourceType = sourceId && !this.isAllMinistrySelected ? DoneFollowupSourceType.Group : DoneFollowupSourceType.Ministry;
    const filter = { StartDate, EndDate, Type, SourceType, SourceId: sourceId || MinistryId, Page: -1, PageSize: -1 };
    this.dateChartRequest?.unsubscribe();
    this.dateChartRequest = this.requests.load(this.service.listDoneFollowupsStatistics(filter), (answer) => {
      this.model.doneFollowUps = this.chart('line', answer?.DatesList ?? [], answer?.DoneFollowupsCount ?? []);
    });
  }

  export(): void {
    this.service.exportFollowupStatisticsGrid(this.list.listedBy);
  }

  private show({ MinistryGroupVms, FollowupTypes }: FollowupStatisticsPageVm): void {
    const { model, user } = this;
    model.types = FollowupTypes;
    model.isMinistryVisible = (MinistryGroupVms ?? []).length > 1;
    model.ministries = [
      { MinistryId: ALL_MINISTRIES, MinistryName: this.translate.instant('common.all') },
      ...(MinistryGroupVms ?? []),
    ];
    this.onMinistryChanged(user?.IsRootService && model.isMinistryVisible ? ALL_MINISTRIES : Number(user?.Menu?.ChurchServiceId));
    this.filter();
  }

  /** The column chart shows the first page, whichever the table is turned to. */
  private listFollowupStatisticsGrid(
    filter: FollowupStatisticsFilterVm,
  ): Observable<GridDataSource<FollowupStatisticsRow> | null> {
    return this.service.listFollowupStatisticsGrid(filter).pipe(
      tap((answer) => {
        if (!answer || filter.Page > 1) return;
        this.model.ministriesGroupsFollowUps = this.chart(
          'columns',
          (answer.Data ?? []).map(({ Name }) => Name),
          (answer.Data ?? []).map(({ Done }) => Done),
        );
      }),
    );
  }

  private chart(kind: Chart['kind'], categories: string[], values: number[]): Chart {
    const unit = this.translate.instant('followupStatisticsReport.doneFollowUps');
    return {
      kind,
      categories,
      series: [{ values }],
      labelRotation: -60,
      wholeNumbers: true,
      tooltip: ({ category, value }) => `${category}\n${value} ${unit}`,
    };
  }
}
