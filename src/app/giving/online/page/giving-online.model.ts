import { Constants } from '@app/core/constants/constants';
import { GivingAccountType, type GivingPaymentMethod, PeriodType } from '@app/core/enums/enums';
import { roundMoney, sumMoney } from '@app/core/utilities/money';
import { asksToCoverFees, extraFee, totalWithFee } from '../giving-fee';
import type { GivingPageDto } from '../giving-records';

export interface SummaryLine {
  fundId: number;
  description: string;
  amount: number;
}

/** What the giver has chosen. Fee and total follow from it, so they can't fall behind. */
export class GivingOnlineModel {
  givingVm?: GivingPageDto;
  isGivingNotAvailable = false;
  isChargeSubmitted = false;
  amount: number | null = null;
  showsAmountError = false;
  isAmountForgotten = false;
  selectedFund = 0;
  coverFees = false;
  selectedFunds: SummaryLine[] = [];
  paymentMethod: GivingPaymentMethod | null = null;
  isRecurring = false;
  periodType = PeriodType.Week;
  comments = '';
  canContinuePaymentChange = false;

  constructor(
    readonly serviceId: string | null,
    readonly isLoggedIn: boolean,
    readonly isEmbed: boolean,
  ) {}

  get isStripePayment(): boolean {
    return this.givingVm?.GivingAccountType === GivingAccountType.Stripe;
  }

  get photoPath(): string {
    return this.givingVm?.ServicePhotoPath || Constants.Paths.ChurchDefaultPhoto;
  }

  get canUseAchPayment(): boolean {
    return !!this.givingVm?.IsAchGivingEnabled && this.isLoggedIn;
  }

  get displayPaymentInSeperateRow(): boolean {
    return this.canUseAchPayment || !!this.givingVm?.MemberPaymentSources?.length;
  }

  get isAmountValid(): boolean {
    return (this.amount ?? 0) >= 1;
  }

  get askToCoverFees(): boolean {
    return asksToCoverFees(this.givingVm!, this.paymentMethod);
  }

  get extraAmountWzCurrentInput(): number {
    return extraFee(this.givingVm!, this.paymentMethod, this.base);
  }

  get totalAmountWzFees(): number {
    return totalWithFee(this.givingVm!, this.paymentMethod, this.base, this.coverFees);
  }

  get period(): PeriodType {
    return this.isRecurring ? this.periodType : PeriodType.Once;
  }

  /** PayPal takes one fund: the one in the gift box. */
  get lines(): SummaryLine[] {
    return this.isStripePayment ? this.selectedFunds : [this.typedLine];
  }

  get typedLine(): SummaryLine {
    const fundId = this.selectedFund;
    const description = (this.givingVm!.Funds ?? []).find(({ Key }) => Key === fundId)?.Value ?? '';
    return { fundId, description, amount: roundMoney(this.amount) };
  }

  private get base(): number {
    return sumMoney(this.lines.map(({ amount }) => amount));
  }
}
