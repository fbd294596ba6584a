/*
 * Shows the audit log of people, at first for the past week. The filter lives in the `ListPage`,
 * where the template's fields write to it directly, and the rows are reloaded when it is applied.
 * A separate request tells whether the reader is a super admin, which adds a column and a checkbox
 * for all logs. Details of a row open in a dialog by its revision id.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatCheckboxModule } from '@angular/material/checkbox';
import { TranslatePipe } from '@ngx-translate/core';
import { AccountService } from '@app/core/api/account.service';
import { QueryStrings } from '@app/core/constants/addresses';
import { PermissionService } from '@app/core/permissions/permission.service';
import { DateUtility } from '@app/core/utilities/date.utility';
import { type AuditLogFilterDto, type AuditLogItem, AuditLogsService } from '@app/people';
import { DateRangeComponent } from '@app/shared/date-range/date-range.component';
import { PnModalService } from '@app/shared/dialogs/pn-modal.service';
import { ListPage } from '@app/shared/list-page/list-page';
import { EmptyValueDirective } from '@app/shared/member-fields/empty-value.directive';
import { PersonBoxComponent } from '@app/shared/person-box/person-box.component';
import { PersonLinkComponent } from '@app/shared/person-link/person-link.component';
import { REPORT_PAGE, ReportColumn } from '@app/shared/report-page/report-page';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { FIRST_PAGE, newestFirst } from '../shared/report-defaults';

/**
 * Shared by all instances of the page, so it must not be changed in place. `Details` has no
 * header, and its cell is a button from the template.
 */
const COLUMNS: ReportColumn<AuditLogItem>[] = [
  { field: 'RevisionDate', headerKey: 'common.Date', isDateTime: true, sortable: true },
  { field: 'UserFullName', headerKey: 'usersPage.user' },
  { field: 'ActionName', headerKey: 'audit.action' },
  { field: 'Details' },
];

/** Who changed people, and when. */
@Component({
  imports: [
    DateRangeComponent,
    EmptyValueDirective,
    FormsModule,
    MatCheckboxModule,
    PersonBoxComponent,
    PersonLinkComponent,
    REPORT_PAGE,
    TranslatePipe,
  ],
  template: `<pn-report-page
    plainCards
    titleKey="reports.peopleLogReport"
    idPropName="RevisionId"
    [list]="list"
    [columns]="model.columns"
    [defaultSort]="defaultSort"
  >
    <pn-report-filter (apply)="filter()">
      <pn-date-range required [max]="today" [(from)]="list.filter.StartDate" [(to)]="list.filter.EndDate" />
      @if (rights.read) {
        <pn-person-box labelKey="usersPage.user" [search]="searchUsers" [(memberId)]="list.filter.UserId" />
      }
      @if (model.isSuperAdmin) {
        <mat-checkbox [(ngModel)]="list.filter.IncludeAllLogs">{{ 'audit.includeAllLogs' | translate }}</mat-checkbox>
      }
    </pn-report-filter>
    <ng-template pnReportCell="UserFullName" let-row>
      <pn-person-link [emptyValue]="row.UserFullName" [memberId]="row.UserMemberId" [name]="row.UserFullName" />
    </ng-template>
    <ng-template pnReportCell="Details" let-row>
      <button type="button" class="btn-link" (click)="openDetails(row)">{{ 'common.details' | translate }}</button>
    </ng-template>
  </pn-report-page>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class LogComponent implements OnInit {
  private readonly service = inject(AuditLogsService);
  private readonly accounts = inject(AccountService);
  private readonly modals = inject(PnModalService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));
  /**
   * Stands above `list`, as does `today`, because field initializers run in order and the list's
   * first filter needs both.
   */
  private readonly dates = inject(DateUtility);

  protected readonly rights = inject(PermissionService).holders.account;
  /**
   * Starts with what every reader gets; `ngOnInit` widens it once the reader is known to be a
   * super admin.
   */
  protected readonly model = { isSuperAdmin: false, columns: COLUMNS };
  protected readonly today = new Date();
  protected readonly defaultSort = newestFirst('RevisionDate');
  /**
   * An arrow function keeps `this` when the person box calls it.
   */
  protected readonly searchUsers = (text: string) => this.accounts.getUsers(text);
  /**
   * The range runs from a week ago to today: opened on 15 March, it starts on 8 March. The
   * callback gets the current filter at each load, so later choices need no extra wiring.
   */
  protected readonly list = new ListPage<AuditLogFilterDto, AuditLogItem>(
    inject(DestroyRef),
    {
      ...FIRST_PAGE,
      UserId: 0,
      StartDate: this.dates.getDateMomentFormat(this.dates.subtractWeekFromDate(this.today)),
      EndDate: this.dates.getDateMomentFormat(this.today),
      Sort: null,
      IncludeAllLogs: false,
    },
    (filter) => this.service.getLogs(filter),
  );

  /**
   * The two requests don't wait for each other, so rows may show before the extra column does. An
   * empty answer counts as not being a super admin.
   */
  ngOnInit(): void {
    this.requests.load(this.service.initLogsPage(), (page) => {
      this.model.isSuperAdmin = !!page?.IsSuperAdmin;
      // Builds a new array with the revision id in front, five columns instead of four, and leaves
      // `COLUMNS` as it was.
      if (page?.IsSuperAdmin) this.model.columns = [{ field: 'RevisionId', headerKey: 'audit.revisionId' }, ...COLUMNS];
    });
    this.list.load();
  }

  /**
   * The range is required: with either date missing nothing is loaded, and the rows on the screen
   * stay.
   */
  protected filter(): void {
    if (this.list.filter.StartDate && this.list.filter.EndDate) this.list.loadFirstPage();
  }

  /**
   * The id travels in the query of the dialog's address, under the name kept in `QueryStrings`, so
   * revision 42 ends in `=42`.
   */
  protected openDetails({ RevisionId }: AuditLogItem): void {
    this.modals.openModal(`auditEntities/audit?${QueryStrings.revisionId}=${RevisionId}`);
  }
}
