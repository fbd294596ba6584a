import { GivingPaymentMethod } from '@app/core/enums/enums';
import { roundMoney, sumMoney } from '@app/core/utilities/money';
import type { FeeRules } from './giving-records';

// The service uses this file too, so that the total on the button is the one that is charged.

/** Nothing stands for PayPal, which is charged like a card. */
type Method = GivingPaymentMethod | null | undefined;

const HIGHEST_BANK_FEE = 5;

function usedFee(rules: FeeRules, method: Method): { percentage: number; fixed: number; highest: number } {
  return method === GivingPaymentMethod.ACH
    ? { percentage: rules.GivingAchPercentageFee, fixed: 0, highest: HIGHEST_BANK_FEE }
    : { percentage: rules.GivingPercentageFee, fixed: rules.GivingFeeAmount, highest: Infinity };
}

export function asksToCoverFees(rules: FeeRules, method: Method): boolean {
  const { percentage, fixed } = usedFee(rules, method);
  return rules.AskToCoverFees && percentage < 100 && (percentage > 0 || fixed > 0);
}

/** What must be added so that the base is left to the church after the provider has taken its share of the total. */
export function extraFee(rules: FeeRules, method: Method, base: number): number {
  if (!(base > 0) || !asksToCoverFees(rules, method)) return 0;
  const { percentage, fixed, highest } = usedFee(rules, method);
  const rate = Math.max(percentage, 0);
  return roundMoney(Math.min((base * rate + fixed * 100) / (100 - rate), highest));
}

export function totalWithFee(rules: FeeRules, method: Method, base: number, coversFees: boolean): number {
  return sumMoney([base, coversFees ? extraFee(rules, method, base) : 0]);
}
