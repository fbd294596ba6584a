import { ChangeDetectionStrategy, Component, ElementRef, EventEmitter, Input, OnInit, Output, ViewChild } from '@angular/core';
import { FormsModule } from '@angular/forms';
import { MatSlideToggle } from '@angular/material/slide-toggle';
import { TranslatePipe } from '@ngx-translate/core';
import { roundMoney } from '@app/core/utilities/money';
import { DecimalFieldDirective } from '@app/shared/directives/decimal-field.directive';
import { TypeOverDirective } from '@app/shared/directives/type-over.directive';
import { PnCurrencyPipe } from '@app/shared/pipes/currency.pipe';

/** Lets the payer pay less than the balance. */
@Component({
  selector: 'pn-part-payment',
  imports: [FormsModule, MatSlideToggle, DecimalFieldDirective, PnCurrencyPipe, TranslatePipe, TypeOverDirective],
  template: `<h3 class="d-flex justify-content-between">
      {{ 'accountSubscription.total' | translate }} <b>{{ total | pnCurrency: currencySymbol : true }}</b>
    </h3>
    <mat-slide-toggle [(ngModel)]="model.enablePartialPayment" (ngModelChange)="report()">{{
      'schedulePage.partPayment' | translate
    }}</mat-slide-toggle>
    @if (model.enablePartialPayment) {
      <div class="col-md-5">
        <label class="pn-label" for="part">{{ 'contributions.amount' | translate }}</label>
        <div class="d-flex align-items-center gap-2">
          {{ currencySymbol }}
          <input
            #amount
            id="part"
            class="pn-input"
            pnDecimal="money"
            pnTypeOver
            placeholder="0.00"
            [(ngModel)]="model.partPaymentPrice"
            (ngModelChange)="report()"
          />
        </div>
      </div>
      @if (!isValid) {
        <div class="text-red" role="alert">
          {{ 'eventBookingPage.partPaymentErrorMsg' | translate: { least: minAllowed, most: remaining } }}
        </div>
      }
    }`,
  styleUrl: '../_booking-cards.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class PartPaymentComponent implements OnInit {
  @Input() total = 0;
  @Input() remaining = 0;
  /** Not above `remaining`. */
  @Input() minAllowed = 0;
  @Input() currencySymbol = '';
  @Output() readonly paymentAmount = new EventEmitter<number>();
  @ViewChild('amount') private readonly amount?: ElementRef<HTMLInputElement>;
  protected readonly model = { enablePartialPayment: false, partPaymentPrice: null as number | null };

  get isValid(): boolean {
    const { enablePartialPayment, partPaymentPrice: typed } = this.model;
    if (!enablePartialPayment) return true;
    return typed === null ? !this.amount?.nativeElement.value : typed >= this.minAllowed && typed <= this.remaining;
  }

  /** Whoever presses "Pay Now" further down may not see the message at the amount. Safari doesn't scroll there by itself. */
  showProblem(): void {
    this.amount?.nativeElement.scrollIntoView({ block: 'center' });
    this.amount?.nativeElement.focus();
  }

  ngOnInit(): void {
    this.model.partPaymentPrice = this.minAllowed;
  }

  protected report(): void {
    const { enablePartialPayment, partPaymentPrice } = this.model;
    this.paymentAmount.emit((enablePartialPayment && this.isValid && roundMoney(partPaymentPrice)) || this.remaining);
  }
}
