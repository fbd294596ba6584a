export * from './contributions';
export type * from './online/giving-records';
export { GivingService } from './online/giving.service';
export { MemberPaymentSettingService } from './payment-methods/member-payment-setting.service';
export { PaymentAttempts } from './payment-methods/payment-attempts';
export type * from './payment-methods/payment-records';
