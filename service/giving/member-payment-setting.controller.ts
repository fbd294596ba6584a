import { GivingAccountType, GivingPaymentMethod, PaymentSettingStatus } from '@app/core/enums/enums';
import type {
  CreatePaymentCustomerDto,
  MemberPaymentsVm,
  VerifyPaymentSettingDto,
} from '@app/giving/payment-methods/payment-records';
import { churchAddress } from '../admin/site';
import { Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { callIn } from '../framework/later-call';
import { Controller, get, post, signedIn } from '../framework/method';
import { sendMessage } from '../framework/outbox';
import * as is from '../framework/schema';
import { Text } from '../framework/text';
import { currencyOf, isAchSupported, NO_ACCOUNT } from './payment-account';
import { MICRO_DEPOSITS, redeemToken } from './played/sources';
import { givingSettings, paymentAccounts, recurringGivings, SavedMethod, savedMethods } from './records';
import { checkedPayer, customerFields, methodDto, ownMethod, ownMethods, ownPayer, saveMethod } from './saved-methods';

const SAVED: Text = { en: 'The payment method was saved.', ar: 'تم حفظ طريقة الدفع.' };
const DELETED: Text = { en: 'The payment method was deleted.', ar: 'تم حذف طريقة الدفع.' };
const VERIFIED: Text = { en: 'The bank account is verified.', ar: 'تم تأكيد الحساب البنكي.' };
const WRONG_DEPOSITS: Text = { en: 'These amounts do not match the deposits.', ar: 'هذان المبلغان لا يطابقان الإيداعين.' };
const IN_USE: Text = {
  en: 'A recurring giving uses this payment method. Please cancel that first.',
  ar: 'يوجد تبرع متكرر يستخدم طريقة الدفع هذه. من فضلك ألغِه أولًا.',
};
const VERIFY_SUBJECT: Text = { en: 'Verify your bank account', ar: 'أكّد حسابك البنكي' };
const VERIFY_BODY: Text = {
  en: 'Two small deposits will reach your bank account ending with {digits}. Please enter their amounts to verify it.',
  ar: 'سيصل إيداعان صغيران إلى حسابك البنكي المنتهي بـ {digits}. من فضلك أدخل مبلغيهما لتأكيده.',
};

const sentMethod = is.record({ ...customerFields, ServiceIdScrambled: is.key } satisfies is.FieldsOf<
  CreatePaymentCustomerDto,
  'GivingPaymentMethod' | 'LastDigits'
>);
const sentDeposits = is.record({
  Id: is.id,
  FirstMicroDeposit: is.number,
  SecondMicroDeposit: is.number,
} satisfies is.FieldsOf<VerifyPaymentSettingDto>);

export const memberPaymentSettingController: Controller = {
  ListMemberPayments: get(signedIn, (call): MemberPaymentsVm => {
    const [account] = call.records(paymentAccounts);
    const takesCards = account?.Type === GivingAccountType.Stripe;
    return {
      ...ownPayer(call),
      CanAddPayment: takesCards && !!call.user.MemberId,
      CanUseAch: takesBankAccounts(call),
      GivingAccountId: takesCards ? account.Key : '',
      Currency: currencyOf(call),
      PaymentCustomers: ownMethods(call).map(methodDto),
    };
  }),

  CreateMemberPaymentSettings: post(signedIn, (asked) => {
    const sent = asked.read(sentMethod);
    // The giving page may be that of another church service than the user's present one.
    const call = sent.ServiceIdScrambled ? callIn(asked, sent.ServiceIdScrambled) : asked;
    if (!call) throw new Refusal(NO_ACCOUNT);
    const method = saveMethod(call, checkedPayer(sent), redeemToken(call.store, sent.Token));
    if (method.Source.Kind === GivingPaymentMethod.ACH) {
      if (!takesBankAccounts(call)) throw new Refusal(NO_ACCOUNT);
      askToVerify(call, method);
    }
    return new Success(methodDto(method), { message: SAVED });
  }),

  VerifyMemberPaymentSettings: post(signedIn, (call) => {
    const { Id, FirstMicroDeposit, SecondMicroDeposit } = call.read(sentDeposits);
    const method = { ...ownMethodAnywhere(call, Id), Status: PaymentSettingStatus.Verified };
    if (!MICRO_DEPOSITS.every((cents) => [FirstMicroDeposit, SecondMicroDeposit].includes(cents)))
      throw new Refusal(WRONG_DEPOSITS);
    call.store.save(savedMethods, method);
    return new Success(methodDto(method), { message: VERIFIED });
  }),

  DeleteMemberPaymentSettings: post(signedIn, (call) => {
    const { Id } = ownMethod(call, call.id);
    if (call.records(recurringGivings).some(({ SavedMethodId }) => SavedMethodId === Id)) throw new Refusal(IN_USE);
    call.store.remove(savedMethods, Id);
    return new Success(null, { message: DELETED });
  }),
};

function takesBankAccounts(call: Call): boolean {
  return isAchSupported(call) && !!call.records(givingSettings)[0]?.IsAchGivingEnabled;
}

/** The request doesn't say on which church service's giving page the account is verified. */
function ownMethodAnywhere(call: Call, id: number): Readonly<SavedMethod> {
  const keptBy = call.store.get(savedMethods, id)?.ChurchServiceId;
  return ownMethod((keptBy && callIn(call, String(keptBy))) || call, id);
}

function askToVerify(call: Call, { Payer, Source, ScrambledId }: SavedMethod): void {
  sendMessage(call.store, 'mail', {
    To: Payer.Email,
    Subject: call.say(VERIFY_SUBJECT),
    Text: call.say(VERIFY_BODY, { digits: Source.LastDigits }),
    Link: `${churchAddress(call, call.churchService)}${call.churchService.Id}/payments/${ScrambledId}`,
  });
}
