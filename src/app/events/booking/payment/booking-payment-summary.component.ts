import { ChangeDetectionStrategy, Component, EventEmitter, inject, Input, Output } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { isSame } from '@app/core/base/own-changes';
import { PaymentMethodType } from '@app/core/enums/enums';
import { sumMoney } from '@app/core/utilities/money';
import { ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { PnCurrencyPipe } from '@app/shared/pipes/currency.pipe';
import { ticketsTotal } from '../booking-money';
import type { ShownBooking } from '../occurrence-page-model';
import { EditBookingPaymentComponent, type PaidAmount, paidFor } from './edit-booking-payment.component';
import { METHOD_KEYS } from './method-keys';

/** What a booking costs, what is paid and how. Its holder goes on to pay; staff say what was paid. */
@Component({
  selector: 'pn-booking-payment-summary',
  imports: [EditBookingPaymentComponent, PnCurrencyPipe, TranslatePipe],
  template: `@let page = booking.BookingPageInit;
    @let method = booking.PaymentMethodType;
    @if (total > 0 || page.DonationAmount > 0) {
      <section class="pn-card d-flex flex-wrap align-items-center justify-content-end gap-3">
        <dl aria-live="polite">
          @if (method !== null) {
            <div class="method">
              <dt>{{ 'accountSubscription.paymentMethod' | translate }}</dt>
              <dd>{{ methodKeys[method] | translate }} {{ method === byCardOnline ? booking.LastDigits : '' }}</dd>
            </div>
          }
          @for (figure of figures; track figure.key) {
            <div>
              <dt>{{ figure.key | translate }}</dt>
              <dd translate="no" [class]="figure.isOwed ? 'text-red' : 'text-green'">
                {{ figure.amount | pnCurrency: page.CurrencySymbol : true }}
              </dd>
            </div>
          }
        </dl>
        @if (memberAccess && page.GivingAccountType && page.Remaining > 0) {
          <button type="button" class="btn btn-primary" (click)="payNow.emit()">
            {{ 'accountSubscription.payWzCreditCard' | translate }}
          </button>
        } @else if (!memberAccess && total > 0) {
          <pn-edit-booking-payment [scrambledBookingId]="booking.scrambledId" (closed)="paymentRead($event)" />
        }
      </section>
    }`,
  styles: `
    dl {
      display: flex;
      flex: 1 1 auto;
      flex-wrap: wrap;
      gap: var(--space-3) var(--space-5);
      margin: 0;
    }
    dt {
      color: var(--text-soft);
    }
    dd {
      margin: 0;
      font-size: var(--text-l);
      font-weight: 600;
    }
    @media (width <= 768px) {
      dl {
        display: grid;
        flex-basis: 100%;
        grid-template-columns: 1fr 1fr;
      }
      .method {
        grid-column: 1 / -1;
      }
    }
  `,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class BookingPaymentSummaryComponent {
  @Input({ required: true }) booking!: ShownBooking;
  @Input() memberAccess = false;
  @Output() readonly payNow = new EventEmitter<void>();
  private readonly hub = inject(ModalCommunication);
  protected readonly methodKeys = METHOD_KEYS;
  protected readonly byCardOnline = PaymentMethodType.Stripe;

  /** Without the donation. */
  protected get total(): number {
    return ticketsTotal(this.booking.BookingPageInit);
  }

  protected get figures() {
    const { TotalPaid, Remaining, DonationAmount } = this.booking.BookingPageInit;
    return [
      { key: 'contributions.totalAmount', amount: sumMoney([this.total, DonationAmount]), isShown: true },
      { key: 'eventParticipants.paid', amount: TotalPaid, isShown: this.total > 0 },
      Remaining < 0
        ? { key: 'eventParticipants.toGiveBack', amount: -Remaining, isShown: true, isOwed: true }
        : { key: 'eventParticipants.remaining', amount: Remaining, isShown: this.total > 0, isOwed: Remaining > 0 },
      { key: 'eventBookingPage.donation', amount: DonationAmount, isShown: DonationAmount > 0 },
    ].filter(({ isShown }) => isShown);
  }

  protected paymentRead(paid: PaidAmount): void {
    if (!isSame(paid, paidFor(this.booking))) this.hub.announceEventInstancesUpdated();
  }
}
