import { NgTemplateOutlet } from '@angular/common';
import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  EventEmitter,
  inject,
  Input,
  OnInit,
  Output,
  ViewChild,
} from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatMenuModule } from '@angular/material/menu';
import { TranslatePipe } from '@ngx-translate/core';
import { map, tap } from 'rxjs';
import { PaymentMethodFilter, PaymentStatusFilter } from '@app/core/enums/enums';
import { PermissionService } from '@app/core/permissions/permission.service';
import { TranslateService } from '@app/core/translate/translate.service';
import { subtractMoney, sumMoney } from '@app/core/utilities/money';
import { SelectComponent } from '@app/shared/controls/select.component';
import { DialogUtilityService, FULL_WIDTH_ON_PHONES } from '@app/shared/dialogs/dialog-utility.service';
import { IconComponent } from '@app/shared/icon/icon.component';
import { LabelValuePairComponent } from '@app/shared/label-value-pair/label-value-pair.component';
import { ListPage } from '@app/shared/list-page/list-page';
import { MemberInfoComponent } from '@app/shared/member-info/member-info.component';
import { PnCurrencyPipe } from '@app/shared/pipes/currency.pipe';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { SearchComponent } from '@app/shared/search/search.component';
import { SelectionCountComponent } from '@app/shared/table/selection-count.component';
import { TABLE } from '@app/shared/table/table';
import { TableComponent } from '@app/shared/table/table.component';
import { EditBookingPaymentComponent, type PaidAmount } from '../booking/payment/edit-booking-payment.component';
import { isPaidOnline, METHOD_KEYS } from '../booking/payment/method-keys';
import { EventService, type TicketPaymentsFilter } from '../records/event.service';
import { BookingRowActions } from './booking-row-actions';
import { EventPaymentsBulkActionsComponent } from './event-payments-bulk-actions.component';
import type { BookingPaymentRow, PaymentTicketsVm } from './participant-records';
import { RegistrationLinkDialogComponent, type RegistrationLinkDialogData } from './registration-link-dialog.component';

type Criteria = Pick<TicketPaymentsFilter, 'Page' | 'PageSize' | 'SearchText' | 'Status' | 'PaymentMethod'>;

/** The bookings of one occurrence with what each has paid. */
@Component({
  selector: 'pn-event-payments-report',
  imports: [
    EditBookingPaymentComponent,
    EventPaymentsBulkActionsComponent,
    FormsModule,
    IconComponent,
    LabelValuePairComponent,
    MatMenuModule,
    MemberInfoComponent,
    NgTemplateOutlet,
    PnCurrencyPipe,
    SearchComponent,
    SelectComponent,
    SelectionCountComponent,
    TABLE,
    TranslatePipe,
  ],
  templateUrl: './event-payments-report.component.html',
  styleUrl: './participants.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class EventPaymentsReportComponent implements OnInit {
  @Input({ required: true }) eventId!: number;
  @Input() scheduleId = 0;
  /** "YYYY-MM-DD". */
  @Input() scheduleDate: string | null = null;
  /** A booking was cancelled. */
  @Output() readonly ticketsUpdated = new EventEmitter<void>();

  protected report?: PaymentTicketsVm;
  protected readonly abs = Math.abs;
  protected readonly bookings = inject(BookingRowActions);
  @ViewChild(TableComponent, { static: true }) private readonly table!: TableComponent<BookingPaymentRow>;
  private readonly dialogs = inject(DialogUtilityService);
  private readonly rights = inject(PermissionService).holders.scheduleDates;
  private readonly service = inject(EventService);
  private readonly translate = inject(TranslateService);
  private readonly requests = new ScreenRequests(inject(DestroyRef));

  protected readonly list: ListPage<Criteria, BookingPaymentRow> = new ListPage<Criteria, BookingPaymentRow>(
    inject(DestroyRef),
    { Page: 1, PageSize: 20, SearchText: '', Status: PaymentStatusFilter.All, PaymentMethod: PaymentMethodFilter.All },
    (filter) =>
      this.service.getTicketsPaymentList<PaymentTicketsVm | null>(this.currentFilter(filter)).pipe(
        tap((report) => (this.report = report ?? this.report)),
        map((report) => report?.BookingPaymentsList),
      ),
  );

  protected readonly statuses = this.choices([
    [PaymentStatusFilter.All, 'common.all'],
    [PaymentStatusFilter.Paid, 'eventParticipants.paid'],
    [PaymentStatusFilter.PartialPayment, 'eventParticipants.partialPayment'],
    [PaymentStatusFilter.UnPaid, 'eventParticipants.unPaid'],
  ]);
  protected readonly methods = this.choices([
    [PaymentMethodFilter.All, 'common.all'],
    [PaymentMethodFilter.Credit, 'contributions.paymentMethodOnline'],
    [PaymentMethodFilter.Cash, 'eventParticipants.cash'],
    [PaymentMethodFilter.Card, 'accountSubscription.card'],
    [PaymentMethodFilter.Check, 'contributions.check'],
  ]);

  protected get canCancel(): boolean {
    return !!this.report?.IsCancelAllowed && this.rights.cancelBooking;
  }

  ngOnInit(): void {
    this.list.load();
  }

  reload(change = {}): void {
    this.table.clearSelection();
    this.list.loadFirstPage(change);
  }

  /** A copy, which a selection that is cleared afterwards doesn't touch. */
  protected readonly currentFilter = (filter: Criteria = this.list.listedBy): TicketPaymentsFilter => ({
    ...filter,
    EventId: this.eventId,
    ScheduleId: this.report?.ScheduleId || this.scheduleId,
    ScheduleDate: this.scheduleDate,
    SelectAll: this.list.selection.selectAll,
    SelectedOrExcludedIds: this.list.selection.selectedOrExcludedIds.map(Number),
  });

  protected methodText({ PaymentMethod: method }: BookingPaymentRow): string {
    if (method === null) return '—';
    return this.translate.instant(isPaidOnline(method) ? 'contributions.paymentMethodOnline' : METHOD_KEYS[method]);
  }

  protected colorOf({ Remaining }: BookingPaymentRow): string {
    if (Remaining < 0) return '';
    return Remaining > 0 ? 'text-red' : 'text-green';
  }

  protected remainingKey({ Remaining }: BookingPaymentRow): string {
    return Remaining < 0 ? 'eventParticipants.toGiveBack' : 'eventParticipants.remaining';
  }

  /**
   * The row stays, also where it no longer fits the filter. Money that was given back is owed again only while its places are
   * held, which the service knows.
   */
  protected takePaidAmount(row: BookingPaymentRow, { Amount, PaymentMethod, CheckNo }: PaidAmount): void {
    if (Amount < row.Paid) return this.list.load();
    const report = this.report!;
    const more = subtractMoney(Amount, row.Paid);
    for (const figures of [report, row]) {
      figures.Paid = sumMoney([figures.Paid, more]);
      figures.Remaining = subtractMoney(figures.Remaining, more);
    }
    Object.assign(row, { PaymentMethod, CheckNo });
  }

  protected showLink(row: BookingPaymentRow): void {
    const data: RegistrationLinkDialogData = {
      scrambledScheduleId: this.report!.ScrambledScheduleId,
      scrambledBookingId: row.ScrambledBookingId,
      displayName: row.DisplayName,
      isGuest: !row.MemberId,
    };
    this.dialogs.openDialog(RegistrationLinkDialogComponent, data, 'md', FULL_WIDTH_ON_PHONES);
  }

  protected cancel({ ScrambledBookingId, MemberId, SubmissionId }: BookingPaymentRow): void {
    const request = {
      EventId: this.eventId,
      ScheduleId: this.report!.ScheduleId,
      MemberId,
      SubmissionId,
      DeleteAllBooking: true,
    };
    const question = this.translate.instant('eventBookingPage.confirmDeleteBooking');
    this.bookings.cancel(this.requests, question, ScrambledBookingId, request, () => {
      this.reload();
      this.ticketsUpdated.emit();
    });
  }

  private choices(keys: [number, string][]) {
    return keys.map(([Key, text]) => ({ Key, Value: this.translate.instant(text) }));
  }
}
