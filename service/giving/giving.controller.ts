import { Constants } from '@app/core/constants/constants';
import { Regex } from '@app/core/constants/regex';
import { GivingAccountType, PeriodType } from '@app/core/enums/enums';
import { fromCents, toCents } from '@app/core/utilities/money';
import { totalWithFee } from '@app/giving/online/giving-fee';
import type {
  ChargeAccountDto,
  ChargeAccountResult,
  GivingPageDto,
  GivingSettingsDto,
  OnlineGivingSettingsDto,
} from '@app/giving/online/giving-records';
import { fundsOf } from '../contributions/books';
import { Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { callIn } from '../framework/later-call';
import { anyone, Controller, either, get, may, post, signedIn } from '../framework/method';
import * as is from '../framework/schema';
import { Text } from '../framework/text';
import { onlineGift, RECEIPT_VARIABLES, totalOf } from './gifts';
import { isAchSupported, takesGifts } from './payment-account';
import { checkPayableAtOnce, paymentFields, paymentOptions } from './payments';
import { CONNECT_PATH } from './played/pages';
import { accountId, secretName } from './played/sources';
import { begunConnections, PaymentAccount, paymentAccounts, RecurringGiving, recurringGivings } from './records';
import { ownMethod, ownPayer } from './saved-methods';
import { changeSettings, openFunds, settingsOf } from './settings';

const { Constructs, Permissions } = Constants.Security;
export const mayManageGiving = may(Constructs.Contributions, Permissions.OnlineGiving);
const mayConnect = either(mayManageGiving, may(Constructs.Account, Permissions.Edit));
const CONNECTION_MS = 60 * 60 * 1000;

const texts = {
  saved: { en: 'Saved successfully.', ar: 'تم الحفظ بنجاح.' },
  connected: { en: 'The account is connected.', ar: 'تم ربط الحساب.' },
  replaced: {
    en: 'The account is connected. Recurring gifts to the former account end; their givers have to start them anew.',
    ar: 'تم ربط الحساب. ستتوقف التبرعات المتكررة على الحساب السابق، وعلى أصحابها أن يبدأوها من جديد.',
  },
  waiting: {
    en: 'The account was disconnected. Recurring gifts are not charged until it is connected again.',
    ar: 'تم فصل الحساب. لن تُخصم التبرعات المتكررة حتى يُعاد ربطه.',
  },
  cancelled: { en: 'The recurring giving was cancelled.', ar: 'تم إلغاء التبرع المتكرر.' },
  badCode: { en: 'The account could not be connected. Please start again.', ar: 'تعذر ربط الحساب. من فضلك ابدأ من جديد.' },
  badEmail: { en: 'Invalid e-mail address.', ar: 'البريد الإلكتروني غير صحيح.' },
  badFee: { en: 'The fees are too high.', ar: 'الرسوم أعلى من المسموح.' },
  closed: { en: 'Online giving is currently disabled.', ar: 'العطاء الإلكتروني متوقف حاليًا.' },
  noFund: { en: 'Please choose a fund that is open for giving.', ar: 'من فضلك اختر صندوقًا متاحًا للعطاء.' },
  tooLittle: { en: 'The amount must be at least 1.', ar: 'يجب ألا يقل المبلغ عن 1.' },
  otherTotal: {
    en: 'The total has changed. Nothing was charged. Please reload the page.',
    ar: 'تغير الإجمالي ولم يُخصم أي مبلغ. من فضلك أعد تحميل الصفحة.',
  },
  guests: {
    en: 'This gift was started without signing in, so it can only be lowered. You can start another one.',
    ar: 'بدأ هذا التبرع دون تسجيل الدخول، لذلك يمكن تخفيضه فقط. يمكنك بدء تبرع آخر.',
  },
  notOwn: { en: 'This recurring giving was not found.', ar: 'لم يتم العثور على هذا التبرع المتكرر.' },
} satisfies Record<string, Text>;

const sentGift = is.record({
  ...paymentFields,
  FundAmounts: is.list(is.record({ Key: is.id, Value: is.amount }), 100),
  Comments: is.text(2000),
  ScrambledServiceId: is.key,
  IsUserAgreeToCoverFees: is.flag,
  Amount: is.amount,
  PeriodType: is.oneOf(PeriodType, PeriodType.Once),
} satisfies is.FieldsOf<ChargeAccountDto>);

const sentSettings = is.record({
  IsEnabled: is.flag,
  Funds: is.list(is.record({ Id: is.id, IsAvailableForGiving: is.flag, IsDefaultForGiving: is.flag })),
  SenderEmail: is.text(),
  AskToCoverFees: is.flag,
  IsCoverFeesCheckedByDefault: is.flag,
  IsAchGivingEnabled: is.flag,
  GivingPercentageFee: is.amount,
  GivingFeeAmount: is.amount,
  GivingAchPercentageFee: is.amount,
  ThanksMsg: is.html,
  EmailTemplate: is.html,
} satisfies is.FieldsOf<GivingSettingsDto>);

export const givingController: Controller = {
  GetInitGivingPage: get(anyone, (asked): GivingPageDto | null => {
    const call = openFor(asked, asked.text('scrambledServiceId'));
    if (!call) return null;
    const { AskToCoverFees, IsCoverFeesCheckedByDefault, IsAchGivingEnabled, ThanksMsg, ...fees } = settingsOf(call);
    const payer = ownPayer(call);
    return {
      ...paymentOptions(call),
      ...{ AskToCoverFees, IsCoverFeesCheckedByDefault, ThanksMsg },
      GivingPercentageFee: fees.GivingPercentageFee,
      GivingFeeAmount: fees.GivingFeeAmount,
      GivingAchPercentageFee: fees.GivingAchPercentageFee,
      IsAchGivingEnabled: IsAchGivingEnabled && isAchSupported(call),
      Funds: openFunds(call).map(({ Id, Name }) => ({ Key: Id, Value: Name })),
      CurrentUserFirstName: payer.FirstName,
      CurrentUserLastName: payer.LastName,
      CurrentUserEmail: payer.Email,
      ServiceName: call.churchService.Name,
      ServicePhotoPath: call.churchService.PhotoPath,
    };
  }),

  ChargeAccount: post(anyone, (asked): ChargeAccountResult => {
    const sent = asked.read(sentGift);
    const call = openFor(asked, sent.ScrambledServiceId);
    if (!call) throw new Refusal(texts.closed);
    const Shares = sent.FundAmounts.map(({ Key, Value }) => ({ FundId: Key, Amount: Value }));
    const open = openFunds(call).map(({ Id }) => Id);
    if (!Shares.length || !Shares.every(({ FundId }) => open.includes(FundId))) throw new Refusal(texts.noFund);
    if (Shares.some(({ Amount }) => Amount < 1)) throw new Refusal(texts.tooLittle);
    const method = sent.PaymentSettingId ? ownMethod(call, sent.PaymentSettingId).Source.Kind : null;
    const cents = toCents(totalWithFee(settingsOf(call), method, totalOf({ Shares, Fee: 0 }), sent.IsUserAgreeToCoverFees));
    if (cents !== toCents(sent.Amount)) throw new Refusal(texts.otherTotal);
    const gift = { Shares, Note: sent.Comments, PeriodType: sent.PeriodType };
    return call.records(paymentAccounts)[0].Type === GivingAccountType.Stripe
      ? { StripeResponse: onlineGift.charge(call, cents, sent, gift), PaymentExtraInfo: '' }
      : { StripeResponse: null, PaymentExtraInfo: onlineGift.payPalReference(call, gift, { cents }) };
  }),

  GetConnectStripeUrl: get(mayConnect, (call) => {
    const by = { ChurchServiceId: call.churchService.Id, UserId: call.user.Id };
    const Ticket = secretName('ca');
    call.store.add(begunConnections, { ...by, Ticket, Code: '', AccountName: '', Until: call.now.getTime() + CONNECTION_MS });
    return `${call.origin}${CONNECT_PATH}?ticket=${Ticket}`;
  }),

  ConnectStripeAccount: get(mayConnect, (call) => {
    const code = call.text('code');
    const begun = call.records(begunConnections).find(({ Code, UserId }) => code && Code === code && UserId === call.user.Id);
    if (!begun || begun.Until < call.now.getTime()) throw new Refusal(texts.badCode);
    call.store.remove(begunConnections, begun.Id);
    return connect(call, { Type: GivingAccountType.Stripe, Key: accountId(begun.AccountName), Name: begun.AccountName });
  }),

  ConnectPaypalAccount: post(mayConnect, (call) => {
    const email = call.read(is.text());
    if (!Regex.emailRegex.test(email)) throw new Refusal(texts.badEmail);
    return connect(call, { Type: GivingAccountType.Paypal, Key: email, Name: email });
  }),

  DisconnectAccount: post(mayConnect, (call) => {
    disconnect(call);
    return new Success(null, call.records(recurringGivings).length ? { message: texts.waiting } : {});
  }),

  GetOnlineGivingSettings: get(mayManageGiving, (call): OnlineGivingSettingsDto => {
    const [account] = call.records(paymentAccounts);
    const { FundIds, DefaultFundId, ...settings } = settingsOf(call);
    const Funds = fundsOf(call.store, call.churchService.Id).map(({ Id, Name }) => ({
      Id,
      Name,
      IsAvailableForGiving: FundIds.includes(Id),
      IsDefaultForGiving: Id === DefaultFundId,
    }));
    return {
      ConnectedAccountId: account?.Name ?? null,
      ConnectedAccountType: account?.Type ?? null,
      IsAchSupported: isAchSupported(call),
      EmailAvailableVariables: RECEIPT_VARIABLES,
      Model: { ...settings, Funds },
    };
  }),

  UpdateOnlineGivingSettings: post(mayManageGiving, (call) => {
    const { Funds, ...sent } = call.read(sentSettings);
    const own = fundsOf(call.store, call.churchService.Id).map(({ Id }) => Id);
    const open = Funds.filter(({ Id, IsAvailableForGiving }) => IsAvailableForGiving && own.includes(Id));
    if (!open.length) throw new Refusal(texts.noFund);
    if (!Regex.emailRegex.test(sent.SenderEmail)) throw new Refusal(texts.badEmail);
    if (sent.GivingPercentageFee > 3.5 || sent.GivingFeeAmount > 0.5 || sent.GivingAchPercentageFee > 1.5)
      throw new Refusal(texts.badFee);
    const DefaultFundId = open.find((fund) => fund.IsDefaultForGiving)?.Id ?? null;
    changeSettings(call, { ...sent, FundIds: open.map(({ Id }) => Id), DefaultFundId });
    return new Success(null, { message: texts.saved });
  }),

  UpdateOnlineGivingSettingsEnabled: post(mayManageGiving, (call) => {
    changeSettings(call, { IsEnabled: call.read(is.flag) });
    return new Success(null, { message: texts.saved });
  }),

  CancelRecurringGiving: post(signedIn, (call) => {
    call.store.remove(recurringGivings, ownGiving(call, call.id).Id);
    return new Success(null, { message: texts.cancelled });
  }),

  UpdateRecurringGiving: post(signedIn, (call) => {
    const { RecurringGivingId, Amount } = call.read(is.record({ RecurringGivingId: is.id, Amount: is.amount }));
    const giving = ownGiving(call, RecurringGivingId);
    if (Amount < 1) throw new Refusal(texts.tooLittle);
    if (toCents(Amount) > toCents(totalOf(giving)) && !mayRaise(call, giving)) throw new Refusal(texts.guests);
    checkPayableAtOnce(call, toCents(Amount));
    call.store.save(recurringGivings, withTotal(giving, toCents(Amount)));
    return new Success(null, { message: texts.saved });
  }),
};

/** The call in the church service of a giving link, if that takes gifts. A mangled link gives to nobody. */
function openFor(asked: Call, serviceId: string): Call | undefined {
  const call = ['', 'null'].includes(serviceId) ? asked : callIn(asked, serviceId);
  return call?.knownChurch && takesGifts(call.store, call.knownChurch.Id) ? call : undefined;
}

function disconnect(call: Call): void {
  for (const { Id } of call.records(paymentAccounts)) call.store.remove(paymentAccounts, Id);
}

function connect(call: Call, account: Pick<PaymentAccount, 'Type' | 'Key' | 'Name'>): Success {
  disconnect(call);
  call.store.add(paymentAccounts, { ...account, ChurchServiceId: call.churchService.Id });
  const endsGifts = call.records(recurringGivings).some(({ AccountKey }) => AccountKey !== account.Key);
  return new Success(null, { message: endsGifts ? texts.replaced : texts.connected });
}

function ownGiving(call: Call, id: number): Readonly<RecurringGiving> {
  // Also one to a church that the giver has left.
  const giving = call.store.get(recurringGivings, id);
  if (!giving?.MemberId || giving.MemberId !== call.user.MemberId || giving.Provider !== GivingAccountType.Stripe)
    throw new Refusal(texts.notOwn);
  return giving;
}

/** Staff may have linked a guest's giving with anybody, but the card is the guest's. */
function mayRaise({ user }: Call, { Guest }: Readonly<RecurringGiving>): boolean {
  return !Guest || (user.IsEmailConfirmed && user.Email.toLowerCase() === Guest.Email.toLowerCase());
}

/** Funds and fee keep their proportions; the largest share takes the cents that rounding leaves. */
function withTotal(giving: Readonly<RecurringGiving>, cents: number): RecurringGiving {
  const scaled = (amount: number) => fromCents(Math.floor((toCents(amount) * cents) / toCents(totalOf(giving))));
  const [largest, ...others] = [...giving.Shares].sort((a, b) => b.Amount - a.Amount);
  const rest = {
    Shares: others.map(({ FundId, Amount }) => ({ FundId, Amount: scaled(Amount) })).filter(({ Amount }) => Amount > 0),
    Fee: scaled(giving.Fee),
  };
  return {
    ...giving,
    Fee: rest.Fee,
    Shares: [{ ...largest, Amount: fromCents(cents - toCents(totalOf(rest))) }, ...rest.Shares],
  };
}
