import type { Stripe, StripeCardNumberElement, StripeElementStyle } from '@stripe/stripe-js';

// The calls that the program makes to the provider's script. The local service's played script implements the same.

export interface ProviderError {
  message?: string;
}

export interface HostedField {
  mount(selector: string): void;
  destroy(): void;
}

export interface CardNumberField extends HostedField {
  on(event: 'change', heard: (change: { error?: ProviderError }) => void): unknown;
}

export interface TokenAnswer {
  token?: { id: string; card?: { last4: string } };
  error?: ProviderError;
}

export interface BankAccountData {
  country: string;
  currency: string;
  routing_number: string;
  account_number: string;
  account_holder_name: string;
  account_holder_type: string;
}

interface FieldOptions {
  style: StripeElementStyle;
}

export interface StripeClient<Card extends CardNumberField = CardNumberField> {
  elements(): {
    create(kind: 'cardNumber', options: FieldOptions): Card;
    create(kind: 'cardExpiry', options: FieldOptions): HostedField;
    create(kind: 'cardCvc', options: FieldOptions): HostedField;
  };
  createToken(card: Card): Promise<TokenAnswer>;
  createToken(kind: 'bank_account', data: BankAccountData): Promise<TokenAnswer>;
  confirmCardPayment(
    secret: string,
    options: { payment_method: string | { card: Card } },
  ): Promise<{ paymentIntent?: { status: string }; error?: ProviderError }>;
}

export type StripeConstructor = (publicKey: string, options: { stripeAccount: string }) => StripeClient;

/** Compiles only while the real library fits these calls. */
export type RealLibraryFits<Real extends StripeClient<StripeCardNumberElement> = Stripe> = Real;
