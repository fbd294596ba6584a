import { roundMoney, sumMoney } from '@app/core/utilities/money';
import { ContributionMethodType } from '@app/giving/contributions/records/enums';
import { Refusal } from '../framework/answer';
import { Kind, Store, Stored } from '../framework/store';
import { Text } from '../framework/text';
import { Batch, batches, Fund, funds, Gift, GiftLine, gifts, PaymentMethod, paymentMethods } from './records';

// The one way into the books, for the entry form, online giving, bookings and imports alike.

const NO_FUND: Text = { en: 'Please choose a fund for the contribution.', ar: 'من فضلك اختر صندوقًا للتبرع.' };
const NO_AMOUNT: Text = { en: 'The amount must be greater than 0.', ar: 'يجب أن يكون المبلغ أكبر من صفر.' };
export const NO_METHOD: Text = { en: 'This payment method was not found.', ar: 'لم يتم العثور على طريقة الدفع هذه.' };
const NO_BATCH: Text = { en: 'This batch was not found.', ar: 'لم يتم العثور على هذه الحافظة.' };

/** How a gift was paid online, where it was neither by card nor from a bank account. */
export const PAYPAL_METHOD: number = 3;

export const BUILT_IN_METHODS: Record<ContributionMethodType, Text> = {
  [ContributionMethodType.Card]: { en: 'Card', ar: 'بطاقة' },
  [ContributionMethodType.Cash]: { en: 'Cash', ar: 'نقدًا' },
  [ContributionMethodType.Check]: { en: 'Check', ar: 'شيك' },
  [ContributionMethodType.Online]: { en: 'Online', ar: 'عبر الإنترنت' },
};

/**
 * A gift that names how it was paid online goes, unless it says otherwise, under the method Online into that day's
 * online batch; any other under Cash into the open batch. With an `Id` it replaces the stored gift.
 */
export type NewGift = Pick<Gift, 'Date' | 'Lines'> & Partial<Omit<Gift, 'ChurchServiceId'>>;

/** Refuses a gift without an amount, or with a fund, method or batch that isn't the church service's. The caller checks the person. */
export function recordGift(store: Store, churchServiceId: number, given: NewGift): Gift {
  const isOwn = (of: Kind<Stored & { ChurchServiceId: number }>, id: number) =>
    store.get(of, id)?.ChurchServiceId === churchServiceId;
  if (!given.Lines.length || !given.Lines.every((line) => isOwn(funds, line.FundId))) throw new Refusal(NO_FUND);
  if (!given.Lines.every((line) => roundMoney(line.Amount) > 0)) throw new Refusal(NO_AMOUNT);
  if (given.MethodId !== undefined && !isOwn(paymentMethods, given.MethodId)) throw new Refusal(NO_METHOD);
  if (given.BatchId !== undefined && !isOwn(batches, given.BatchId)) throw new Refusal(NO_BATCH);

  const isOnline = !!given.GivingPaymentMethod;
  const methodType = isOnline ? ContributionMethodType.Online : ContributionMethodType.Cash;
  const gift: Omit<Gift, 'Id'> = {
    ChurchServiceId: churchServiceId,
    BatchId: given.BatchId ?? (isOnline ? onlineBatch : openBatch)(store, churchServiceId, given.Date).Id,
    Date: given.Date,
    Lines: oneLinePerFund(given.Lines),
    MethodId: given.MethodId ?? methodOfType(store, churchServiceId, methodType).Id,
    MemberId: given.MemberId || null,
    Guest: given.Guest ?? null,
    EnvelopeNumber: given.EnvelopeNumber ?? 0,
    CheckNo: given.CheckNo ?? '',
    Note: given.Note ?? '',
    GivingPaymentMethod: given.GivingPaymentMethod ?? null,
    RecurringId: given.RecurringId ?? 0,
  };
  if (!given.Id) return store.add(gifts, gift);
  store.save(gifts, { ...gift, Id: given.Id });
  return { ...gift, Id: given.Id };
}

export function amountOf(gift: Pick<Gift, 'Lines'>): number {
  return sumMoney(gift.Lines.map((line) => line.Amount));
}

export function oneLinePerFund(lines: readonly GiftLine[]): GiftLine[] {
  const amounts = new Map<number, number>();
  for (const { FundId, Amount } of lines) amounts.set(FundId, sumMoney([amounts.get(FundId), Amount]));
  return [...amounts].map(([FundId, Amount]) => ({ FundId, Amount }));
}

/** The default fund first, the others by name. A new church has none. */
export function fundsOf(store: Store, churchServiceId: number): Readonly<Fund>[] {
  return store
    .all(funds)
    .filter((fund) => fund.ChurchServiceId === churchServiceId)
    .sort((a, b) => Number(b.IsDefault) - Number(a.IsDefault) || a.Name.localeCompare(b.Name));
}

/** The built-in methods, which come into being when they are first asked for, and then the church's own. */
export function methodsOf(store: Store, churchServiceId: number): Readonly<PaymentMethod>[] {
  const stored = store.all(paymentMethods).filter((method) => method.ChurchServiceId === churchServiceId);
  if (stored.length) return stored;
  const { Cash, Check, Card, Online } = ContributionMethodType;
  return [Cash, Check, Card, Online].map((MethodType) =>
    store.add(paymentMethods, { ChurchServiceId: churchServiceId, Name: BUILT_IN_METHODS[MethodType].en, MethodType }),
  );
}

export function methodOfType(store: Store, churchServiceId: number, type: ContributionMethodType): Readonly<PaymentMethod> {
  return methodsOf(store, churchServiceId).find((method) => method.MethodType === type)!;
}

/** The newest first. */
export function batchesOf(store: Store, churchServiceId: number): Readonly<Batch>[] {
  return store
    .all(batches)
    .filter((batch) => batch.ChurchServiceId === churchServiceId)
    .reverse();
}

export function addBatch(store: Store, churchServiceId: number, parts: Pick<Batch, 'Date'> & Partial<Batch>): Batch {
  const Number = (batchesOf(store, churchServiceId)[0]?.Number ?? 0) + 1;
  return store.add(batches, { Name: '', IsClosed: false, IsOnline: false, ...parts, ChurchServiceId: churchServiceId, Number });
}

/** The batch that typed gifts go into; when all are closed, a new one of that day. */
export function openBatch(store: Store, churchServiceId: number, day: string): Readonly<Batch> {
  const open = batchesOf(store, churchServiceId).find((batch) => !batch.IsClosed && !batch.IsOnline);
  return open ?? addBatch(store, churchServiceId, { Date: day });
}

function onlineBatch(store: Store, churchServiceId: number, day: string): Readonly<Batch> {
  const ofDay = store.find(batches, (batch) => batch.ChurchServiceId === churchServiceId && batch.IsOnline && batch.Date === day);
  return ofDay ?? addBatch(store, churchServiceId, { Date: day, IsOnline: true });
}
