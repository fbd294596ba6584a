import {
  ChangeDetectionStrategy,
  Component,
  DestroyRef,
  EventEmitter,
  inject,
  Input,
  Output,
  TemplateRef,
  ViewChild,
} from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatDialogRef } from '@angular/material/dialog';
import { TranslatePipe } from '@ngx-translate/core';
import { EMPTY, switchMap } from 'rxjs';
import { isSame } from '@app/core/base/own-changes';
import { quietly } from '@app/core/data/failures';
import { PaymentMethodType } from '@app/core/enums/enums';
import { TranslateService } from '@app/core/translate/translate.service';
import { NumericComponent } from '@app/shared/controls/numeric/numeric.component';
import { SelectComponent } from '@app/shared/controls/select.component';
import { DialogService } from '@app/shared/dialogs/dialog.service';
import { DialogActionsComponent } from '@app/shared/dialogs/dialog-actions.component';
import { ModalTemplateComponent } from '@app/shared/dialogs/modal-template.component';
import { IconComponent } from '@app/shared/icon/icon.component';
import { PnCurrencyPipe } from '@app/shared/pipes/currency.pipe';
import { ScreenRequests } from '@app/shared/requests/screen-requests';
import { EventCommonService } from '../../event-common.service';
import { ScheduleService } from '../../records/schedule.service';
import { ticketsTotal } from '../booking-money';
import type { BookingDetailsVm } from '../booking-records';
import { isPaidOnline, METHOD_KEYS } from './method-keys';

export interface PaidAmount {
  Amount: number;
  PaymentMethod: PaymentMethodType | null;
  CheckNo: string;
}

const { Cash, Card, Check } = PaymentMethodType;

export const paidFor = ({ BookingPageInit: page, PaymentMethodType: method, CheckNo }: BookingDetailsVm): PaidAmount => ({
  Amount: page.TotalPaid,
  PaymentMethod: method,
  CheckNo,
});

/**
 * Staff say what a booking has paid so far, and how. A payment made online keeps its method. What was paid meanwhile is shown
 * before anything is saved: only a person knows whether the sum they typed holds it.
 */
@Component({
  selector: 'pn-edit-booking-payment',
  imports: [
    DialogActionsComponent,
    FormsModule,
    IconComponent,
    ModalTemplateComponent,
    NumericComponent,
    SelectComponent,
    TranslatePipe,
  ],
  providers: [PnCurrencyPipe],
  template: `<button
      type="button"
      class="icon-button"
      [title]="'eventParticipants.editPayment' | translate"
      (click)="displayEditPayment()"
    >
      <pn-icon icon="money-check-edit" />
    </button>
    <ng-template #editor>
      <pn-modalTemplate>
        <span title>{{ 'eventParticipants.editPayment' | translate }}</span>
        <div content class="d-grid gap-3">
          <div>
            <label class="pn-label" for="paid">{{ 'contributions.amount' | translate }}</label>
            <pn-numeric id="paid" isCurrency noPlaceholder [min]="0" [max]="total" [(pnModel)]="model.amount" />
          </div>
          @if (!isPaidOnline(paymentMethod)) {
            <pn-select [label]="'accountSubscription.paymentMethod' | translate" [list]="methods" [(ngModel)]="model.method" />
          }
          @if (isCheck) {
            <div>
              <label class="pn-label" for="check-no">{{ 'contributions.checkNo' | translate }}</label>
              <input id="check-no" class="pn-input" inputmode="numeric" maxlength="50" [(ngModel)]="model.checkNo" />
            </div>
          }
        </div>
        <pn-dialog-actions actions [isBusy]="requests.isSaving" (cancelled)="dialog?.close()" (confirmed)="save()" />
      </pn-modalTemplate>
    </ng-template>`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class EditBookingPaymentComponent {
  @Input({ required: true }) scrambledBookingId!: string;
  /** Also after "Cancel": what the dialog has read may be newer than what its opener shows. */
  @Output() readonly closed = new EventEmitter<PaidAmount>();

  /** The highest sum is what the tickets cost. */
  protected total = 0;
  protected paymentMethod: PaymentMethodType | null = null;
  protected model = { amount: null as number | null, method: Cash as PaymentMethodType, checkNo: '' };
  protected readonly isPaidOnline = isPaidOnline;
  protected readonly requests = new ScreenRequests(inject(DestroyRef));
  private readonly translate = inject(TranslateService);
  protected readonly methods = [Cash, Card, Check].map((Key) => ({ Key, Value: this.translate.instant(METHOD_KEYS[Key]) }));
  @ViewChild('editor', { static: true }) private readonly editor!: TemplateRef<unknown>;
  private readonly bookings = inject(EventCommonService);
  private readonly currency = inject(PnCurrencyPipe);
  private readonly dialogs = inject(DialogService);
  private readonly service = inject(ScheduleService);
  private shown?: BookingDetailsVm;
  /** As the dialog has read or saved it last. */
  private stored!: PaidAmount;
  protected dialog?: MatDialogRef<unknown>;

  protected get isCheck(): boolean {
    return this.model.method === Check;
  }

  displayEditPayment(): void {
    this.requests.ask(this.bookings.getBookingDetails(this.scrambledBookingId), (booking) => {
      if (!booking) return;
      this.show(booking);
      this.dialog = this.dialogs.openTemplate(this.editor, 'sm', true);
      this.requests.listen(this.dialog.afterClosed(), () => this.closed.emit(this.stored));
    });
  }

  protected save(): void {
    const { amount, method, checkNo } = this.model;
    const { BookingId, BookingPageInit: page } = this.shown!;
    const paid = { Amount: amount ?? 0, PaymentMethod: method, CheckNo: this.isCheck ? checkNo : '' };
    const change = this.service.changeBookingPaidAmount({ BookingId, ...paid, PaidBefore: page.TotalPaid });
    const now = this.bookings.getBookingDetails(this.scrambledBookingId);
    this.requests.save(
      now.pipe(switchMap((booking) => (booking && !this.showChanged(booking) ? change : EMPTY))),
      () => {
        this.stored = paid;
        this.dialog?.close();
      },
      // Somebody else was first by a moment, or it is stored though no answer came.
      { notSaved: () => this.requests.ask(now.pipe(quietly()), (booking) => booking && this.showChanged(booking)) },
    );
  }

  private show(booking: BookingDetailsVm): void {
    const { BookingPageInit: page, PaymentMethodType: method, CheckNo } = booking;
    this.shown = booking;
    this.total = ticketsTotal(page);
    this.paymentMethod = method;
    this.model = { amount: page.TotalPaid, method: method ?? Cash, checkNo: CheckNo };
    this.stored = paidFor(booking);
  }

  /** Says whether the payment is another one than the dialog has shown so far. */
  private showChanged(booking: BookingDetailsVm): boolean {
    if (isSame(paidFor(booking), this.stored)) return false;
    this.show(booking);
    const { TotalPaid, CurrencySymbol } = booking.BookingPageInit;
    const amount = this.currency.transform(TotalPaid, CurrencySymbol, true);
    this.dialogs.openAlertDialog({ msg: this.translate.instantHtml('eventParticipants.paymentChanged', { amount }) });
    return true;
  }
}
