export * from './member-screens';
export * from './contributions/screens';
export { ListPaymentsComponent } from './online/lists/list-payments.component';
export { ListRecurrentComponent } from './online/lists/list-recurrent.component';
export { PaymentIntegrationComponent } from './online/staff/payment-integration.component';
