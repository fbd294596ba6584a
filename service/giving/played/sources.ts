import { createHash, randomBytes } from 'node:crypto';
import { GivingPaymentMethod } from '@app/core/enums/enums';
import { Refusal } from '../../framework/answer';
import { kind, Store, Stored } from '../../framework/store';
import { Text } from '../../framework/text';

/** What the played provider knows of a card or bank account. The number itself never leaves the browser. */
export interface PlayedSource {
  Kind: GivingPaymentMethod;
  LastDigits: string;
  /** "MM/YY"; empty for a bank account. */
  ExpDate: string;
  /** What its bank does when it is charged; one that refuses does so days later. */
  Behaviour: 'pays' | 'declines' | 'asks' | 'refuses';
}

/** The two deposits, in cents, that every played bank account receives. */
export const MICRO_DEPOSITS = [32, 45];

export const PLAYED_PUBLIC_KEY = 'pk_played';

const usedTokens = kind<Stored & { Token: string }>('usedPaymentToken');

/** As the played script writes it. */
const TOKEN = /^tok_(card|bank)_(pays|declines|asks|refuses)_(\d{4})_(\d\d\/\d\d|)_\w+$/;

const BAD_TOKEN: Text = {
  en: 'These payment details can no longer be used. Please enter them again.',
  ar: 'لم يعد من الممكن استخدام بيانات الدفع هذه. من فضلك أدخلها مرة أخرى.',
};
const DECLINED: Text = {
  en: 'Your card was declined. Nothing was charged. Please try another card.',
  ar: 'تم رفض بطاقتك ولم يُخصم أي مبلغ. من فضلك جرّب بطاقة أخرى.',
};

/** A token can be used once. A card that its bank declines is refused here. */
export function redeemToken(store: Store, token: string): PlayedSource {
  const [, what, behaviour, LastDigits, ExpDate] = TOKEN.exec(token) ?? [];
  if (!what || store.find(usedTokens, ({ Token }) => Token === token)) throw new Refusal(BAD_TOKEN);
  if (behaviour === 'declines') throw new Refusal(DECLINED);
  store.add(usedTokens, { Token: token });
  const Kind = what === 'bank' ? GivingPaymentMethod.ACH : GivingPaymentMethod.CreditCard;
  return { Kind, LastDigits, ExpDate, Behaviour: behaviour as PlayedSource['Behaviour'] };
}

/** The provider's id of an account: the same whenever it is connected, so that its recurring givings go on. */
export function accountId(name: string): string {
  return `acct_${createHash('sha256').update(name.trim().toLowerCase()).digest('hex').slice(0, 32)}`;
}

/** A name that nobody can guess. */
export function secretName(prefix: string): string {
  return `${prefix}_${randomBytes(16).toString('hex')}`;
}
