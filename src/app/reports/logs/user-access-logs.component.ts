/*
 * Lists the records of signing in and out a page at a time, filtered by days, action and outcome.
 * The list and the export both pass the screen's filter through requestOf, so a downloaded report
 * is asked for with the same conditions as the rows on screen. The filter keeps values that suit
 * the controls, and requestOf turns them into what the service is sent. The first load starts in
 * ngOnInit.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatTooltipModule } from '@angular/material/tooltip';
import { TranslatePipe } from '@ngx-translate/core';
import { TranslateService } from '@app/core/translate/translate.service';
import { SelectComponent } from '@app/shared/controls/select.component';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { DateRangeComponent } from '@app/shared/date-range/date-range.component';
import { IconComponent } from '@app/shared/icon/icon.component';
import { ListPage } from '@app/shared/list-page/list-page';
import { columnsNamed, REPORT_PAGE, ReportColumn } from '@app/shared/report-page/report-page';
import { ReportService } from '../shared/report.service';
import { choices, FIRST_PAGE, newestFirst } from '../shared/report-defaults';
import { UserAccessLogDto, UserAccessLogsFilterDto, UserAccessLogStatus, UserAccessLogType } from './log-records';

/**
 * Text, icon and colour for each outcome, keyed by the status of a row. outcomeOf reads from here,
 * so a new status needs an entry before it can show anything.
 */
const OUTCOMES = {
  [UserAccessLogStatus.Success]: { textKey: 'common.success', icon: 'check-circle', colour: 'text-green' },
  [UserAccessLogStatus.Failed]: { textKey: 'common.failed', icon: 'times-circle', colour: 'text-red' },
} as const;

/** Who signed in and out, and who tried. */
@Component({
  imports: [
    DateRangeComponent,
    FieldLabelComponent,
    FormsModule,
    IconComponent,
    MatTooltipModule,
    REPORT_PAGE,
    SelectComponent,
    TranslatePipe,
  ],
  templateUrl: './user-access-logs.component.html',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class UserAccessLogsComponent implements OnInit {
  private readonly service = inject(ReportService);
  private readonly translate = inject(TranslateService);

  /**
   * LogType and Status start at 0, the value of the "all" choice in the lists below, so both
   * selects open on "all". null would match none of their choices.
   */
  protected readonly list = new ListPage<UserAccessLogsFilterDto, UserAccessLogDto>(
    inject(DestroyRef),
    { ...FIRST_PAGE, Sort: null, StartDate: null, EndDate: null, LogType: 0, Status: 0 },
    (filter) => this.service.listUserAccessLogs(requestOf(filter)),
  );
  protected readonly defaultSort = newestFirst();
  protected readonly statuses = choices(this.translate, [
    [0, 'common.all'],
    [UserAccessLogStatus.Success, 'common.success'],
    [UserAccessLogStatus.Failed, 'common.failed'],
  ]);
  protected readonly logTypes = choices(this.translate, [
    [0, 'common.all'],
    [UserAccessLogType.Login, 'login.Login'],
    [UserAccessLogType.Logout, 'userAccessLogs.signOut'],
    [UserAccessLogType.LockedOut, 'login.LockedOut'],
    [UserAccessLogType.Register, 'userAccessLogs.register'],
  ]);
  /**
   * The name leads to a person only where the row is marked as clickable; otherwise personId gives
   * null.
   */
  protected readonly columns: ReportColumn<UserAccessLogDto>[] = [
    { field: 'Date', headerKey: 'common.Date', sortable: true, text: (row) => row.StringDate },
    { field: 'User', headerKey: 'usersPage.user', personId: (row) => (row.IsClickable ? row.MemberId : null) },
    { field: 'LogType', headerKey: 'audit.action' },
    { field: 'Status', headerKey: 'common.Status' },
    { field: 'Location', headerKey: 'userAccessLogs.location' },
  ];
  protected readonly cardColumns = columnsNamed(this.columns, 'User', 'Date', 'LogType', 'Status', 'Location');

  ngOnInit(): void {
    this.list.load();
  }

  protected export(filter: UserAccessLogsFilterDto): void {
    this.service.exportUserAccessLogs(requestOf(filter));
  }

  /**
   * Gives undefined for a status that OUTCOMES doesn't hold, so the caller must cope with a row
   * without an outcome.
   */
  protected outcomeOf({ Status }: UserAccessLogDto): (typeof OUTCOMES)[UserAccessLogStatus] | undefined {
    return OUTCOMES[Status];
  }
}

/**
 * Builds a new object and leaves the given filter as it is: the screen's controls stay bound to
 * that one and need its zeros and bare days.
 */
function requestOf({ StartDate, EndDate, LogType, Status, ...others }: UserAccessLogsFilterDto): UserAccessLogsFilterDto {
  // A chosen day gets midnight appended as its time; null stays null, which leaves that end of the
  // range open.
  const withTime = (day: string | null) => day && `${day}T00:00`;
  // A LogType or Status of 0 becomes null, so "all" is sent as no condition, while other numbers
  // pass unchanged.
  return {
    ...others,
    StartDate: withTime(StartDate),
    EndDate: withTime(EndDate),
    LogType: LogType || null,
    Status: Status || null,
  };
}
