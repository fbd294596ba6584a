import { Directive, Input, OnInit } from '@angular/core';
import { from, type Observable } from 'rxjs';
import type { PaymentTokenResult } from './payment-records';
import { stripeClient, tokenOf } from './stripe-calls';
import type { ProviderError, StripeClient, TokenAnswer } from './stripe-library';

/** What the card form and the bank form share: a client of the provider, and the provider's last complaint. */
@Directive()
export abstract class StripeForm implements OnInit {
  @Input() publicKey = '';
  @Input() stripeAccountId = '';

  protected client?: StripeClient;
  protected stripeErrors = '';

  ngOnInit(): void {
    this.client = stripeClient(this.publicKey, this.stripeAccountId);
  }

  /** Turns what was typed into a token for one use, or fails and shows why. */
  abstract submitPayment(): Observable<PaymentTokenResult>;

  protected tokenResult(asked: Promise<TokenAnswer>, lastDigits?: string): Observable<PaymentTokenResult> {
    this.stripeErrors = '';
    return from(
      tokenOf(asked).then(
        ({ id, card }) => ({ tokenId: id, lastDigits: lastDigits ?? card?.last4 ?? '' }),
        (error?: ProviderError) => {
          this.stripeErrors = error?.message ?? '';
          throw error;
        },
      ),
    );
  }
}
