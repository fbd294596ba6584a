import { ChangeDetectionStrategy, Component, Input, ViewChild } from '@angular/core';
import { MatCheckbox } from '@angular/material/checkbox';
import { TranslatePipe } from '@ngx-translate/core';
import { map, type Observable } from 'rxjs';
import { GivingPaymentMethod } from '@app/core/enums/enums';
import type { CardConfirmationResult, PaymentTokenResult } from './payment-records';
import { StripeAchComponent } from './stripe-ach.component';
import { confirmation, stripeClient } from './stripe-calls';
import { StripeCreditComponent } from './stripe-credit.component';

/** The card form or the bank form, and the box for keeping the card. */
@Component({
  selector: 'pn-stripe-new-method',
  imports: [MatCheckbox, StripeAchComponent, StripeCreditComponent, TranslatePipe],
  template: `@if (paymentType === methods.ACH) {
      <pn-stripe-ach [publicKey]="publicKey" [stripeAccountId]="stripeAccountId" [currency]="currency" />
    } @else {
      <pn-stripe-credit [publicKey]="publicKey" [stripeAccountId]="stripeAccountId" />
      @if (canSaveCard) {
        <mat-checkbox [checked]="saveCreditCard" (change)="saveCreditCard = $event.checked">{{
          'giving.saveCreditCard' | translate
        }}</mat-checkbox>
      }
    }`,
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class StripeNewMethodComponent {
  @Input() publicKey = '';
  @Input() stripeAccountId = '';
  @Input() currency = '';
  @Input() paymentType = GivingPaymentMethod.CreditCard;
  @Input() canSaveCard = false;

  protected readonly methods = GivingPaymentMethod;
  protected saveCreditCard?: boolean;
  @ViewChild(StripeCreditComponent) private readonly card?: StripeCreditComponent;
  @ViewChild(StripeAchComponent) private readonly bank?: StripeAchComponent;

  submitPayment(): Observable<PaymentTokenResult> {
    if (this.bank) return this.bank.submitPayment();
    return this.card!.submitPayment().pipe(map((token) => ({ ...token, savePaymentSettings: this.saveCreditCard })));
  }

  /** A saved card may need confirming while the bank form is the one in place. */
  confirmCard(secret: string, paymentMethodId: string): Observable<CardConfirmationResult> {
    if (this.card) return this.card.confirmPayment(secret, paymentMethodId);
    return confirmation(stripeClient(this.publicKey, this.stripeAccountId), secret, paymentMethodId);
  }
}
