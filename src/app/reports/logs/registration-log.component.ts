/*
 * Lists changes of event registrations, at first for the past month and with any status. The
 * filter is kept in the `ListPage`, and applying it also decides which columns are shown before
 * the first page is loaded. People of an entry appear as a number that opens them in a dialog,
 * without a further request. The status exists in two forms: 0 for "all" on the screen, null in
 * the request.
 */
import { ChangeDetectionStrategy, Component, DestroyRef, inject, OnInit } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { TranslatePipe } from '@ngx-translate/core';
import { AccountService } from '@app/core/api/account.service';
import { PermissionService } from '@app/core/permissions/permission.service';
import { TranslateService } from '@app/core/translate/translate.service';
import { DateUtility } from '@app/core/utilities/date.utility';
import { SelectComponent } from '@app/shared/controls/select.component';
import { FieldLabelComponent } from '@app/shared/custom-fields/field-label.component';
import { DateRangeComponent } from '@app/shared/date-range/date-range.component';
import { DialogUtilityService } from '@app/shared/dialogs/dialog-utility.service';
import { ListPage } from '@app/shared/list-page/list-page';
import { EmptyValueDirective } from '@app/shared/member-fields/empty-value.directive';
import { PersonBoxComponent } from '@app/shared/person-box/person-box.component';
import { PersonLinkComponent } from '@app/shared/person-link/person-link.component';
import { PnCurrencyPipe, PnDatePipe } from '@app/shared/pipes';
import { REPORT_PAGE, ReportColumn } from '@app/shared/report-page/report-page';
import { ReportService } from '../shared/report.service';
import { choices, FIRST_PAGE, newestFirst } from '../shared/report-defaults';
import { EventsRegistrationLogFilterDto, RegistrationLogItem, RegistrationLogStatus } from './log-records';
import { RegistrationPeopleComponent } from './registration-people.component';

/** The registrations for events that were made, cancelled or paid. */
@Component({
  imports: [
    DateRangeComponent,
    EmptyValueDirective,
    FieldLabelComponent,
    FormsModule,
    PersonBoxComponent,
    PersonLinkComponent,
    PnCurrencyPipe,
    PnDatePipe,
    REPORT_PAGE,
    SelectComponent,
    TranslatePipe,
  ],
  templateUrl: './registration-log.component.html',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class RegistrationLogComponent implements OnInit {
  private readonly accounts = inject(AccountService);
  private readonly dialogs = inject(DialogUtilityService);
  private readonly dates = inject(DateUtility);
  /**
   * The full set, from which `filter` picks anew each time. It has to be declared before `model`,
   * whose initializer reads it.
   */
  private readonly allColumns: ReportColumn<RegistrationLogItem>[] = [
    { field: 'RegistrationId', headerKey: 'eventBookingPage.bookingId' },
    { field: 'Name', headerKey: 'eventReportPage.inRecurringMeeting' },
    { field: 'Date', headerKey: 'common.Date', isDateTime: true, sortable: true },
    { field: 'User', headerKey: 'usersPage.user' },
    {
      field: 'People',
      headerKey: 'common.theMembers',
      // An entry without people, null included, shows 0.
      text: ({ People }) => People?.length ?? 0,
      // Hands over the people already in the row. The dialog reads the array's length without a
      // null check, so `canOpen` has to rule out null.
      open: ({ People }) => this.dialogs.openDialog(RegistrationPeopleComponent, People, 'lg', '', true),
      canOpen: ({ People }) => !!People?.length,
    },
    { field: 'StatusString', headerKey: 'common.Status' },
    { field: 'Amount', headerKey: 'invoicePage.amount' },
  ];

  protected readonly service = inject(ReportService);
  protected readonly rights = inject(PermissionService).holders.account;
  /**
   * At first the very array of `allColumns`, so it is to be replaced and never changed in place.
   */
  protected readonly model = { columns: this.allColumns };
  protected readonly today = new Date();
  protected readonly defaultSort = newestFirst();
  protected readonly searchUsers = (text: string) => this.accounts.getUsers(text);
  /**
   * Each pair is a status and the key of its label; `All` comes first and matches the filter's
   * starting value.
   */
  protected readonly bookingStatus = choices(inject(TranslateService), [
    [RegistrationLogStatus.All, 'common.all'],
    [RegistrationLogStatus.Registered, 'bookingStatus.registered'],
    [RegistrationLogStatus.Cancelled, 'bookingStatus.cancelled'],
    [RegistrationLogStatus.PaymentUpdated, 'bookingStatus.paymentUpdated'],
  ]);
  /**
   * The first filter uses `dates` and `today`, so both must be declared above it.
   */
  protected readonly list = new ListPage<EventsRegistrationLogFilterDto, RegistrationLogItem>(
    inject(DestroyRef),
    {
      ...FIRST_PAGE,
      UserId: null,
      MemberId: null,
      StartDate: this.dates.getDateMomentFormat(this.dates.subtractMonthFromDate(this.today)),
      EndDate: this.dates.getDateMomentFormat(this.today),
      Sort: null,
      Status: RegistrationLogStatus.All,
    },
    (filter) => this.service.getRegistrationLogs({ ...filter, Status: filter.Status || null }),
  );

  ngOnInit(): void {
    this.list.load();
  }

  /**
   * Once a person is chosen the `People` column goes, leaving six of seven. Picking from
   * `allColumns` and not from the columns on show brings it back when the person is cleared.
   */
  protected filter(): void {
    const isFilteredByPerson = !!this.list.filter.MemberId;
    this.model.columns = this.allColumns.filter(({ field }) => !isFilteredByPerson || field !== 'People');
    this.list.loadFirstPage();
  }
}
