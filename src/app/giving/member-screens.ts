export { MemberContributionsComponent } from './contributions/person/member-contributions.component';
export { ListPaymentMethodsComponent } from './payment-methods/list-payment-methods.component';
export { PaymentMethodDialogs } from './payment-methods/payment-method-dialogs';
export { StripeSelectPaymentComponent } from './payment-methods/stripe-select-payment.component';
