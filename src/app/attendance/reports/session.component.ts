import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { EMPTY } from 'rxjs';
import { BaseComponent } from '@app/core/base/base-component';
import { SortDirection } from '@app/core/enums/enums';
import { DateUtility } from '@app/core/utilities/date.utility';
import { DateRangeComponent } from '@app/shared/date-range/date-range.component';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { ListFilter, ListPage } from '@app/shared/list-page/list-page';
import type { ReportColumn } from '@app/shared/report-page/report-column';
import { REPORT_PAGE } from '@app/shared/report-page/report-page';
import type { SessionReportRow } from '../records/reports';
import { MeetingsReportService } from './meetings-report.service';

interface SessionFilter extends ListFilter {
  StartDate: string | null;
  EndDate: string | null;
  SearchTopic: string;
}

const criteriaOf = ({ StartDate, EndDate, SearchTopic }: SessionFilter) => ({ StartDate, EndDate, SearchTopic });

@Component({
  imports: [DateRangeComponent, FormsModule, REPORT_PAGE, TranslatePipe],
  template: `<pn-report-page
    titleKey="reports.sessionsReport"
    [list]="list"
    [columns]="columns"
    [defaultSort]="latestFirst"
    (export)="service.exportSessionsReport(criteriaOf($event))"
  >
    <pn-report-filter (apply)="list.loadFirstPage()">
      <pn-date-range required [(from)]="list.filter.StartDate" [(to)]="list.filter.EndDate" />
      <input
        class="pn-input"
        [placeholder]="'sessionReportPage.searchTxt' | translate"
        [attr.aria-label]="'sessionReportPage.searchTxt' | translate"
        [(ngModel)]="list.filter.SearchTopic"
      />
    </pn-report-filter>
  </pn-report-page>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class SessionComponent extends BaseComponent implements OnInit {
  private readonly dateUtility = inject(DateUtility);
  protected readonly service = inject(MeetingsReportService);
  protected readonly list = new ListPage<SessionFilter, SessionReportRow>(
    inject(DestroyRef),
    {
      Page: 1,
      PageSize: 20,
      StartDate: this.dateUtility.getDateMomentFormat(this.dateUtility.getDateOfFirstDayOfCurrentMonth()),
      EndDate: this.dateUtility.getDateMomentFormat(this.dateUtility.getDateOfLasttDayOfCurrentMonth()),
      SearchTopic: '',
    },
    (filter) => (filter.StartDate && filter.EndDate ? this.service.getSessionsData(criteriaOf(filter)) : EMPTY),
  );
  protected readonly criteriaOf = criteriaOf;
  protected readonly latestFirst = { Member: 'StartDateTime', SortDirection: SortDirection.Descending };
  protected readonly columns: ReportColumn<SessionReportRow>[] = [
    { field: 'MemberName', headerKey: 'common.name', personId: (row) => (row.MemberIsDeleted ? null : row.MemberId) },
    { field: 'Subject', headerKey: 'sessionReportPage.subject', skipsEmpty: true },
    { field: 'StartDateTime', headerKey: 'common.theDay', isDate: true, sortable: true },
    { field: 'Time', headerKey: 'common.time', skipsEmpty: true },
    { field: 'Notes', headerKey: 'common.Notes', skipsEmpty: true },
  ];

  constructor() {
    super();
    this.list.reloadOn(inject(ModalCommunication).membersChangeAnnounced$);
  }

  ngOnInit(): void {
    this.clearBodyContentWithoutSkeleton();
    this.list.load();
  }
}
