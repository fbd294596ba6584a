import { AfterViewInit, ChangeDetectionStrategy, Component, inject, NgZone, OnDestroy } from '@angular/core';
import { TranslatePipe } from '@ngx-translate/core';
import { type Observable, throwError } from 'rxjs';
import { Globals } from '@app/core/state/globals';
import type { CardConfirmationResult, PaymentTokenResult } from './payment-records';
import { confirmation, FORM_INVALID } from './stripe-calls';
import { StripeForm } from './stripe-form';
import type { CardNumberField, HostedField } from './stripe-library';

/** The fields lie in the provider's frames, where the page's own colours and type are out of reach. */
const style = {
  base: {
    color: '#32325d',
    fontFamily: '"Helvetica Neue", Helvetica, sans-serif',
    fontSmoothing: 'antialiased',
    fontSize: '16px',
    '::placeholder': { color: '#aab7c4' },
  },
  invalid: { color: '#fa755a', iconColor: '#fa755a' },
};

/** A card in the provider's own fields. They are found by their ids, so a page has only one of these. */
@Component({
  selector: 'pn-stripe-credit',
  imports: [TranslatePipe],
  template: `@if (client) {
      @if (displayNationalBankProblemMsg) {
        <p class="pn-notice" role="alert">{{ 'stripe.nationalBankProblem' | translate }}</p>
      }
      <div class="card">
        <div class="number">
          <span class="pn-label">{{ 'stripe.cardNumber' | translate }}</span>
          <div id="card-number" class="hosted"></div>
        </div>
        <div>
          <span class="pn-label">{{ 'stripe.expDate' | translate }}</span>
          <div id="card-expiry" class="hosted"></div>
        </div>
        <div>
          <span class="pn-label">{{ 'stripe.cvc' | translate }}</span>
          <div id="card-cvc" class="hosted"></div>
        </div>
      </div>
      @if (stripeErrors) {
        <div id="card-errors" class="text-red" role="alert">{{ stripeErrors }}</div>
      }
    } @else {
      <p class="pn-notice bad" role="alert">{{ 'stripe.notLoaded' | translate }}</p>
    }`,
  styleUrl: './stripe-credit.component.scss',
  changeDetection: ChangeDetectionStrategy.Eager,
})
export class StripeCreditComponent extends StripeForm implements AfterViewInit, OnDestroy {
  private readonly globals = inject(Globals);
  private readonly zone = inject(NgZone);
  protected readonly displayNationalBankProblemMsg = (this.globals.currentUserSettingsVm ?? this.globals.ApplicationSettings)
    ?.IsInsideEgypt;
  private card?: CardNumberField;
  private fields: HostedField[] = [];

  ngAfterViewInit(): void {
    if (!this.client) return;
    const elements = this.client.elements();
    this.card = elements.create('cardNumber', { style });
    const [expiry, cvc] = [elements.create('cardExpiry', { style }), elements.create('cardCvc', { style })];
    this.card.mount('#card-number');
    expiry.mount('#card-expiry');
    cvc.mount('#card-cvc');
    this.card.on('change', ({ error }) => this.zone.run(() => (this.stripeErrors = error?.message ?? '')));
    this.fields = [this.card, expiry, cvc];
  }

  ngOnDestroy(): void {
    for (const field of this.fields) field.destroy();
  }

  submitPayment(): Observable<PaymentTokenResult> {
    return this.client && this.card ? this.tokenResult(this.client.createToken(this.card)) : throwError(() => FORM_INVALID);
  }

  confirmPayment(secret: string, paymentMethodId: string): Observable<CardConfirmationResult> {
    return confirmation(this.client, secret, paymentMethodId || { card: this.card! });
  }
}
