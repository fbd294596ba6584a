import { from, type Observable } from 'rxjs';
import type { CardConfirmationResult } from './payment-records';
import type { CardNumberField, StripeClient, StripeConstructor, TokenAnswer } from './stripe-library';

/** How a form fails that can't be sent yet; it shows its own messages. */
export const FORM_INVALID = { message: 'Form Invalid', type: 'card_error', charge: '' };

/** Nothing when the provider's script isn't there, as behind a blocker. */
export function stripeClient(publicKey: string, stripeAccount: string): StripeClient | undefined {
  return publicKey ? (globalThis as { Stripe?: StripeConstructor }).Stripe?.(publicKey, { stripeAccount }) : undefined;
}

/** Fails with the provider's error, however the provider reports it. */
export async function tokenOf(asked: Promise<TokenAnswer>): Promise<NonNullable<TokenAnswer['token']>> {
  const { token, error } = await asked;
  if (!token) throw error;
  return token;
}

export function confirmation(
  client: StripeClient | undefined,
  secret: string,
  method: string | { card: CardNumberField },
): Observable<CardConfirmationResult> {
  return from(
    Promise.resolve(client?.confirmCardPayment(secret, { payment_method: method })).then(
      (answer) => ({ isSucceeded: answer?.paymentIntent?.status === 'succeeded' }),
      () => ({ isSucceeded: false }),
    ),
  );
}
