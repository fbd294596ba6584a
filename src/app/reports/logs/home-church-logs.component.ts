/*
 * Lists home church changes within a chosen range of days. One `ListPage` holds the filter and
 * fetches the rows: the date fields write into its filter, and applying them loads the first page.
 * Announced changes of members or of their home church reload the list as well, so it keeps up
 * while it stays open.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit } from '@angular/core';
import { merge } from 'rxjs';
import { type HomeChurchHistoryFilterDto, type HomeChurchHistoryLogDto, MemberService } from '@app/people';
import { DateRangeComponent } from '@app/shared/date-range/date-range.component';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { ListPage } from '@app/shared/list-page/list-page';
import { EmptyValueDirective } from '@app/shared/member-fields/empty-value.directive';
import { REPORT_PAGE, ReportColumn } from '@app/shared/report-page/report-page';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { FIRST_PAGE } from '../shared/report-defaults';

/** Who changed their home church, and why. */
@Component({
  imports: [DateRangeComponent, EmptyValueDirective, REPORT_PAGE],
  template: `<pn-report-page titleKey="reports.homeChurchHistory" [list]="list" [columns]="columns">
    <pn-report-filter (apply)="list.loadFirstPage()">
      <pn-date-range startLimitsEnd [(from)]="list.filter.StartDate" [(to)]="list.filter.EndDate" />
    </pn-report-filter>
    <ng-template pnReportCell="FromChurch" let-row>
      <bdi [emptyValue]="row.FromChurch">{{ row.FromChurch }}</bdi>
    </ng-template>
  </pn-report-page>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class HomeChurchLogsComponent implements OnInit {
  private readonly members = inject(MemberService);
  private readonly hub = inject(ModalCommunication);
  private readonly requests = new ScreenRequests(inject(DestroyRef));

  /**
   * `FIRST_PAGE` is spread into a new object, so the dates picked here don't end up in the shared
   * defaults. Both dates start as null, which means the first load sets no limits.
   */
  protected readonly list = new ListPage<HomeChurchHistoryFilterDto, HomeChurchHistoryLogDto>(
    inject(DestroyRef),
    { ...FIRST_PAGE, StartDate: null, EndDate: null },
    (filter) => this.members.getHomeChurchHistoryReport(filter),
  );
  /**
   * `FromChurch` is drawn by the cell template of the same name, so renaming the field here means
   * renaming it there.
   */
  protected readonly columns: ReportColumn<HomeChurchHistoryLogDto>[] = [
    { field: 'MemberName', headerKey: 'common.name', personId: (row) => row.MemberId },
    { field: 'FromChurch', headerKey: 'common.fromChurch' },
    { field: 'ToChurch', headerKey: 'common.toChurch' },
    { field: 'Date', headerKey: 'common.Date', isDate: true },
    { field: 'Reason', headerKey: 'elections.reason' },
  ];

  ngOnInit(): void {
    this.list.load();
    // Either announcement has the same effect, so both are merged into one stream. The reload
    // starts from the first page, with the filter as it stands.
    const changes = merge(this.hub.membersChangeAnnounced$, this.hub.memberHomeChurchChangedAnnounced$);
    this.requests.listen(changes, () => this.list.loadFirstPage());
  }
}
