import { Refusal } from '../framework/answer';
import { Call } from '../framework/call';
import { kind, Stored } from '../framework/store';
import { Text } from '../framework/text';

/** How an account's texts are paid for. */
export interface TextCredit extends Stored {
  AccountId: number;
  /** The message parts that are left. */
  SmsCredit: number;
  /** The account pays a provider of its own, so nothing is counted here. */
  HasSmsIntegration: boolean;
}

export const textCredits = kind<TextCredit>('textCredit');

const STARTING_CREDIT = 50_000;

const NO_CREDIT: Text = {
  en: 'Not enough credit. Messages needed: {needed}. Available: {credit}.',
  ar: 'الرصيد غير كافٍ. الرسائل المطلوبة: {needed}. المتاح: {credit}.',
};

export function creditOf(call: Call): Pick<TextCredit, 'SmsCredit' | 'HasSmsIntegration'> {
  const [{ SmsCredit, HasSmsIntegration } = { SmsCredit: STARTING_CREDIT, HasSmsIntegration: false }] = call.records(textCredits);
  return { SmsCredit, HasSmsIntegration };
}

/** Takes message parts from the credit; a number below 0 gives them back. */
export function charge(call: Call, parts: number): void {
  const { SmsCredit: credit, HasSmsIntegration } = creditOf(call);
  if (HasSmsIntegration || parts === 0) return;
  if (parts > credit) throw new Refusal(NO_CREDIT, { needed: parts, credit });
  const [stored] = call.records(textCredits);
  const changed = { AccountId: call.accountId, SmsCredit: credit - parts, HasSmsIntegration };
  if (stored) call.store.save(textCredits, { ...stored, ...changed });
  else call.store.add(textCredits, changed);
}
