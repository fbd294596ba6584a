import dayjs from 'dayjs';
import { Constants } from '@app/core/constants/constants';
import { PeriodType } from '@app/core/enums/enums';
import { fromCents, subtractMoney, sumMoney } from '@app/core/utilities/money';
import { isOffered } from '../admin/features';
import { withDirection } from '../communication/with-direction';
import { PAYPAL_METHOD, recordGift } from '../contributions/books';
import { moneyText } from '../contributions/money-text';
import { whenFundMoves } from '../contributions/neighbours';
import { funds, Gift, gifts } from '../contributions/records';
import { Call } from '../framework/call';
import { dayInWords, daysFrom } from '../framework/days';
import { job } from '../framework/jobs';
import { Asker } from '../framework/later-call';
import { sendMessage } from '../framework/outbox';
import { Store } from '../framework/store';
import { escapeHtml, Text } from '../framework/text';
import { people } from '../people/records';
import { paymentAccountOf } from './payment-account';
import { paymentPurpose } from './payments';
import { coveredFees, FundShare, Payment, RecurringGiving, recurringGivings, savedMethods } from './records';
import { settingsOf } from './settings';

export const RECEIPT_VARIABLES = ['Name', 'Amount', 'Funds', 'Date', 'Church'];
/** The statement names the gift without it. */
const withFee: Text = { en: '{amount} and {fee} for the processing fee', ar: '{amount} و{fee} لرسوم المعالجة' };
const RECEIPT_SUBJECT: Text = { en: 'Thank you for your gift', ar: 'شكرًا على عطائك' };

/** The days after which a bank refuses a payment. */
const BANK_DAYS = 3;

type Giving = Pick<RecurringGiving, 'MemberId' | 'Guest' | 'Payer' | 'Shares' | 'Fee' | 'Note' | 'Method'>;

export const totalOf = ({ Shares, Fee }: Pick<Giving, 'Shares' | 'Fee'>) =>
  sumMoney([...Shares.map(({ Amount }) => Amount), Fee]);

export const onlineGift = paymentPurpose<{ Shares: FundShare[]; Note: string; PeriodType: PeriodType }>(
  'gift',
  (call, { Shares, Note, PeriodType: period }, { Cents, Payer, Method, Provider, AccountKey, SavedMethodId }) => {
    const MemberId = (call.access && call.identity.user?.MemberId) || null;
    const Guest = MemberId ? null : { Name: `${Payer.FirstName} ${Payer.LastName}`.trim(), Email: Payer.Email };
    const Fee = subtractMoney(fromCents(Cents), totalOf({ Shares, Fee: 0 }));
    const giving = { MemberId, Guest, Payer, Shares, Fee, Note, Method };
    if (period === PeriodType.Once) return book(call, { ...giving, SavedMethodId }, call.today);
    const dates = { StartDate: call.today, LastCharge: call.today, NextCharge: call.today };
    const account = { ChurchServiceId: call.churchService.Id, Provider, AccountKey, SavedMethodId };
    chargeTurn(call, call.store.add(recurringGivings, { ...giving, ...dates, ...account, PeriodType: period }), 0);
  },
);

/**
 * Nothing is charged while the church has no account or has switched contributions off, and while the giver is deleted:
 * they couldn't cancel it.
 */
export function isPaused(store: Store, { ChurchServiceId, MemberId }: Readonly<RecurringGiving>): boolean {
  if (!paymentAccountOf(store, ChurchServiceId) || store.get(people, MemberId)?.IsDeleted) return true;
  return !isOffered(store, ChurchServiceId, Constants.Security.Constructs.Contributions);
}

/** The played provider charges a recurring giving on each of its days, until it is cancelled or another account is connected. */
const nextTurn = job<{ id: number; turn: number }>('recurringGiving', (call, { id, turn }) => {
  const giving = call.store.get(recurringGivings, id);
  if (!giving) return;
  if (isPaused(call.store, giving)) awaitNextTurn(call, giving, turn, giving.LastCharge);
  else if (paymentAccountOf(call.store, giving.ChurchServiceId)!.Key !== giving.AccountKey)
    call.store.remove(recurringGivings, id);
  else chargeTurn(call, giving, turn);
});

function chargeTurn(call: Call, giving: Readonly<RecurringGiving>, turn: number): void {
  book(call, giving, dayOfTurn(giving, turn), giving.Id);
  awaitNextTurn(call, giving, turn);
}

/** `turn` is the one that has come last. */
export function awaitNextTurn(by: Asker, giving: Readonly<RecurringGiving>, turn: number, LastCharge = dayOfTurn(giving, turn)) {
  const NextCharge = dayOfTurn(giving, turn + 1);
  by.store.save(recurringGivings, { ...giving, LastCharge, NextCharge });
  nextTurn.schedule(by, new Date(`${NextCharge}T06:00`), { id: giving.Id, turn: turn + 1 });
}

/** Counted from the start, so that a gift of the 31st is back on the 31st after a short month. */
export function dayOfTurn({ StartDate, PeriodType: period }: Readonly<RecurringGiving>, turn: number): string {
  const unit = period === PeriodType.Year ? 'year' : period === PeriodType.Month ? 'month' : 'week';
  return dayjs(StartDate)
    .add(period === PeriodType.Every2Weeks ? turn * 2 : turn, unit)
    .format('YYYY-MM-DD');
}

/** The money leaves the books again, and the lists of payments say that it failed. */
const refusal = job<{ id: number }>('refusedGift', ({ store }, { id }) => {
  const gift = store.get(gifts, id);
  if (gift) store.save(gifts, { ...gift, Lines: [], RefusedLines: gift.Lines });
});

function book(call: Call, giving: Giving & Pick<Payment, 'SavedMethodId'>, day: string, RecurringId = 0): void {
  const { Id: id } = recordOnlineGift(call, giving, day, RecurringId);
  const isRefused = call.store.get(savedMethods, giving.SavedMethodId)?.Source.Behaviour === 'refuses';
  if (isRefused) refusal.schedule(call, daysFrom(call.now, BANK_DAYS), { id });
  sendReceipt(call, giving, day);
}

export function recordOnlineGift({ store, churchService }: Asker, giving: Giving, day: string, RecurringId = 0): Gift {
  const { Guest, Shares, Note, Fee, Method } = giving;
  const MemberId = store.get(people, giving.MemberId)?.Id ?? null;
  const GivingPaymentMethod = Method ?? PAYPAL_METHOD;
  const gift = recordGift(store, churchService.Id, {
    Date: day,
    Lines: Shares,
    MemberId,
    Guest,
    Note,
    RecurringId,
    GivingPaymentMethod,
  });
  if (Fee) store.add(coveredFees, { ChurchServiceId: churchService.Id, GiftId: gift.Id, Fee });
  return gift;
}

function sendReceipt(call: Call, giving: Giving, day: string): void {
  const { Payer, Shares, Fee } = giving;
  const { SenderEmail, EmailTemplate } = settingsOf(call);
  const [amount, fee] = [totalOf({ Shares, Fee: 0 }), Fee].map((one) => moneyText(one, call.churchService));
  const values = new Map([
    ['[Name]', `${Payer.FirstName} ${Payer.LastName}`],
    ['[Amount]', Fee ? call.say(withFee, { amount, fee }) : amount],
    ['[Funds]', Shares.map(({ FundId }) => call.store.get(funds, FundId)?.Name).join(', ')],
    ['[Date]', dayInWords(day, call.language)],
    ['[Church]', call.churchService.Name],
  ]);
  const filled = (text: string, write: (value: string) => string) =>
    text.replace(/\[\w+\]/g, (name) => write(values.get(name) ?? name));
  sendMessage(call.store, 'mail', {
    To: Payer.Email,
    From: SenderEmail || undefined,
    Subject: call.say(RECEIPT_SUBJECT),
    Html: filled(withDirection(EmailTemplate), escapeHtml),
    Text: filled(EmailTemplate.replace(/<[^<>]*>/g, ' ').trim(), String),
  });
}

whenFundMoves.push((store, from, to) => {
  for (const giving of store.all(recurringGivings).filter(({ Shares }) => Shares.some(({ FundId }) => FundId === from))) {
    const Shares = giving.Shares.map((share) => (share.FundId === from ? { ...share, FundId: to } : share));
    store.save(recurringGivings, { ...giving, Shares });
  }
});
