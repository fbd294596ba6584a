export enum GivingAccountType {
  Stripe = 1,
  Paypal = 2,
}

export enum GivingPaymentMethod {
  CreditCard = 1,
  ACH = 2,
}

export enum PeriodType {
  Once = 0,
  Week = 1,
  Every2Weeks = 2,
  Month = 3,
  Year = 4,
}

export enum ContributionStatus {
  Completed = 1,
  InProgress = 2,
  Suspended = 3,
}

export enum PaymentSettingStatus {
  Unverified = 1,
  Verified = 2,
}

export enum ChargeStatus {
  Succeeded = 1,
  Failed = 2,
  RequiresAction = 3,
}

export enum ContributionSearchType {
  All = 0,
  Anonymous = 1,
  People = 2,
  Contact = 3,
}
