import { ChargeStatus, GivingAccountType, GivingPaymentMethod, PaymentSettingStatus } from '@app/core/enums/enums';
import { fromCents } from '@app/core/utilities/money';
import type { ChargeResultDto, PaymentOptions } from '@app/giving/payment-methods/payment-records';
import { moneyText } from '../contributions/money-text';
import { Refusal } from '../framework/answer';
import { Call, Surroundings } from '../framework/call';
import { Caller, callerOf, laterCall } from '../framework/later-call';
import * as is from '../framework/schema';
import { kind, Stored } from '../framework/store';
import { Text } from '../framework/text';
import { currencyOf, NO_ACCOUNT, paymentAccountOf, stripeAccountOf } from './payment-account';
import { redeemToken, secretName } from './played/sources';
import { Payer, Payment } from './records';
import { checkedPayer, customerFields, methodDto, ownMethod, ownMethods, saveMethod } from './saved-methods';

export const PAYPAL_PATH = '/service/paypal';
export const NOTICE_PATH = '/service/payment-notice';

/** What the payment picker adds to a charge request: `is.record({ BookingId: is.id, ...paymentFields })`. */
export const paymentFields = {
  PaymentSettingId: is.id,
  SavePaymentSettings: is.flag,
  PaymentCustomer: is.record(customerFields),
};
export type SentPayment = is.Output<ReturnType<typeof is.record<typeof paymentFields>>>;

/** A payment that ends after its request: at the card's confirmation, or with PayPal's notice. */
interface AwaitedPayment extends Stored, Caller {
  Reference: string;
  Purpose: string;
  Data: unknown;
  Card?: { payment: Payment; isSaved: boolean; isPaid?: boolean };
  PayPal?: { business: string; currency: string; cents?: number; transactionIds: string[] };
}

const awaitedPayments = kind<AwaitedPayment>('awaitedPayment');

export interface PayPalNotice {
  TransactionId: string;
  Business: string;
  Cents: number;
  Currency: string;
  Payer: Payer;
}

/** Books money that has arrived, once for each payment. The call is that of whoever began to pay, without a body. */
type Paid<Data> = (call: Call, data: Data, payment: Payment) => void;

export interface PaymentPurpose<Data> {
  /** Charges the card or bank account. It is booked at once, or when its holder has confirmed; a declined one refuses the call. */
  charge(call: Call, cents: number, sent: SentPayment, data: Data): ChargeResultDto;
  /**
   * The reference that the page hands to PayPal. With `cents` it is good for one payment of that amount; without, for any
   * number of any amounts, and asking again gives the same. `business` is an account in place of the church's.
   */
  payPalReference(call: Call, data: Data, expected?: { cents?: number; business?: string | null }): string;
}

/** Payment providers take at most eight digits. */
const MOST_CENTS = 99_999_999;

const paidByPurpose = new Map<string, Paid<never>>();

const NO_AMOUNT: Text = { en: 'There is nothing to pay.', ar: 'لا يوجد مبلغ للدفع.' };
const TOO_MUCH: Text = { en: 'At most {amount} can be paid at once.', ar: 'يمكن دفع {amount} كحد أقصى في المرة الواحدة.' };
const UNVERIFIED: Text = { en: 'Please verify the bank account first.', ar: 'من فضلك أكّد الحساب البنكي أولًا.' };

/** To be asked before an amount is promised, too: one that nobody can pay would stand in the church's totals. */
export function checkPayableAtOnce({ churchService }: Call, cents: number): void {
  if (cents > MOST_CENTS) throw new Refusal(TOO_MUCH, { amount: moneyText(fromCents(MOST_CENTS), churchService) });
}

/** Names something that people pay for, and says what happens when they have. */
export function paymentPurpose<Data>(name: string, paid: Paid<Data>): PaymentPurpose<Data> {
  paidByPurpose.set(name, paid);
  const wait = (call: Call, data: Data, how: Pick<AwaitedPayment, 'Card' | 'PayPal'>) =>
    call.store.add(awaitedPayments, { ...callerOf(call), ...how, Reference: secretName('pay'), Purpose: name, Data: data })
      .Reference;

  return {
    charge(call, cents, sent, data) {
      checkPayableAtOnce(call, cents);
      const card = { payment: cardPayment(call, cents, sent), isSaved: sent.SavePaymentSettings && !sent.PaymentSettingId };
      if (card.payment.Source?.Behaviour === 'asks') {
        const secret = wait(call, data, { Card: card });
        return { Status: ChargeStatus.RequiresAction, PaymentIntentClientSecret: secret, PaymentMethodId: secretName('pm') };
      }
      paid(call, data, withSavedCard(call, card));
      return { Status: ChargeStatus.Succeeded, PaymentIntentClientSecret: '', PaymentMethodId: '' };
    },

    payPalReference(call, data, { cents, business: otherBusiness } = {}) {
      checkPayableAtOnce(call, cents ?? 0);
      const account = paymentAccountOf(call.store, call.churchService.Id);
      const business = otherBusiness || (account?.Type === GivingAccountType.Paypal && account.Key);
      if (!business) throw new Refusal(NO_ACCOUNT);
      const isSame = ({ Purpose, PayPal, Data }: AwaitedPayment) =>
        Purpose === name && PayPal?.business === business && !PayPal.cents && JSON.stringify(Data) === JSON.stringify(data);
      const earlier = cents ? undefined : call.records(awaitedPayments).find(isSame);
      return (
        earlier?.Reference ?? wait(call, data, { PayPal: { business, cents, currency: currencyOf(call), transactionIds: [] } })
      );
    },
  };
}

/** What a page that takes a payment needs to know. `business` is a PayPal account in place of the church's. */
export function paymentOptions(call: Call, business?: string | null): PaymentOptions {
  const account = business
    ? { Type: GivingAccountType.Paypal, Key: business }
    : paymentAccountOf(call.store, call.churchService.Id);
  return {
    GivingAccountType: account?.Type ?? 0,
    GivingAccountId: account?.Key ?? '',
    PaypalDomainUrl: call.origin + PAYPAL_PATH,
    NotifyUrl: call.origin + NOTICE_PATH,
    Currency: currencyOf(call),
    CurrencySymbol: call.churchService.CurrencySymbol,
    MemberPaymentSources: business ? [] : ownMethods(call).map(methodDto),
  };
}

/** The card's holder has agreed. Says whether the payment went through; asking again books nothing more. */
export function confirmCardPayment(surroundings: Surroundings, secret: string): boolean {
  return settle(surroundings, secret, (call, awaited, book) => {
    const { Card } = awaited;
    if (!Card || Card.isPaid) return !!Card;
    call.store.save(awaitedPayments, { ...awaited, Card: { ...Card, isPaid: true } });
    book(withSavedCard(call, Card));
    return true;
  });
}

/** Says whether the payment is booked. A notice that comes again books nothing more. */
export function receiveNotice(surroundings: Surroundings, reference: string, notice: PayPalNotice): boolean {
  const { TransactionId, Business, Cents, Currency, Payer } = notice;
  return settle(surroundings, reference, (call, awaited, book) => {
    const { PayPal } = awaited;
    if (!PayPal || !TransactionId) return false;
    if (PayPal.transactionIds.includes(TransactionId)) return true;
    const isExpected = PayPal.cents ? Cents === PayPal.cents && !PayPal.transactionIds.length : Cents > 0;
    if (!isExpected || Business !== PayPal.business || Currency !== PayPal.currency) return false;
    call.store.save(awaitedPayments, {
      ...awaited,
      PayPal: { ...PayPal, transactionIds: [...PayPal.transactionIds, TransactionId] },
    });
    book({
      Cents,
      Provider: GivingAccountType.Paypal,
      AccountKey: Business,
      Method: null,
      Source: null,
      SavedMethodId: null,
      Payer,
    });
    return true;
  });
}

/** When the purpose refuses the money, as for a booking that is gone, the payment doesn't go through. */
function settle(
  surroundings: Surroundings,
  reference: string,
  work: (call: Call, awaited: Readonly<AwaitedPayment>, book: (payment: Payment) => void) => boolean,
): boolean {
  const awaited = surroundings.store.find(awaitedPayments, ({ Reference }) => Reference === reference);
  const call = awaited && laterCall(surroundings, awaited);
  if (!call) return false;
  const book = (payment: Payment) => paidByPurpose.get(awaited.Purpose)!(call, awaited.Data as never, payment);
  try {
    return call.store.transaction(() => work(call, awaited, book));
  } catch (error) {
    if (error instanceof Refusal) return false;
    throw error;
  }
}

function cardPayment(call: Call, Cents: number, { PaymentSettingId, PaymentCustomer }: SentPayment): Payment {
  const AccountKey = stripeAccountOf(call).Key;
  if (!Number.isInteger(Cents) || Cents <= 0) throw new Refusal(NO_AMOUNT);
  const saved = PaymentSettingId ? ownMethod(call, PaymentSettingId) : undefined;
  const Payer = saved?.Payer ?? checkedPayer(PaymentCustomer);
  const Source = saved?.Source ?? redeemToken(call.store, PaymentCustomer.Token);
  if (Source.Kind === GivingPaymentMethod.ACH && saved?.Status !== PaymentSettingStatus.Verified) throw new Refusal(UNVERIFIED);
  return {
    Cents,
    Provider: GivingAccountType.Stripe,
    AccountKey,
    Method: Source.Kind,
    Source,
    SavedMethodId: saved?.Id ?? null,
    Payer,
  };
}

function withSavedCard(call: Call, { payment, isSaved }: NonNullable<AwaitedPayment['Card']>): Payment {
  // Somebody of another church pays as a guest, who can keep no card here.
  if (!isSaved || !call.access || !call.identity.user?.MemberId) return payment;
  return { ...payment, SavedMethodId: saveMethod(call, payment.Payer, payment.Source!).Id };
}
