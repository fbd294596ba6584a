export * from './contributions/screens';
export { ListPaymentMethodsComponent } from './payment-methods/list-payment-methods.component';
export { PaymentMethodDialogs } from './payment-methods/payment-method-dialogs';
export { StripeSelectPaymentComponent } from './payment-methods/stripe-select-payment.component';
export { ListPaymentsComponent } from './online/lists/list-payments.component';
export { ListRecurrentComponent } from './online/lists/list-recurrent.component';
export { PaymentIntegrationComponent } from './online/staff/payment-integration.component';
