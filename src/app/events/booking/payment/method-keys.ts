import { PaymentMethodType } from '@app/core/enums/enums';

export const METHOD_KEYS: Record<PaymentMethodType, string> = {
  [PaymentMethodType.Cash]: 'eventParticipants.cash',
  [PaymentMethodType.Stripe]: 'accountSubscription.cardEndingWith',
  [PaymentMethodType.Paypal]: 'integration.payPal',
  [PaymentMethodType.Card]: 'accountSubscription.card',
  [PaymentMethodType.Check]: 'contributions.check',
};

export const isPaidOnline = (method: PaymentMethodType | null): boolean =>
  method === PaymentMethodType.Stripe || method === PaymentMethodType.Paypal;
