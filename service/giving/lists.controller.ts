import { Constants } from '@app/core/constants/constants';
import { ContributionSearchType, ContributionStatus, PeriodType } from '@app/core/enums/enums';
import { sumMoney } from '@app/core/utilities/money';
import { typedTest } from '@app/core/utilities/spelling.utility';
import type { MemberGivingFilterDto, OnlineGivingFilter } from '@app/giving/contributions/records/filters';
import type { GiverFields, OnlineGivingPaymentDto, RecurringGivingDto } from '@app/giving/online/giving-records';
import { amountOf } from '../contributions/books';
import { methodName } from '../contributions/choices';
import { isVisible } from '../contributions/ledger';
import { moneyText } from '../contributions/money-text';
import { batches, funds, Gift, gifts, paymentMethods } from '../contributions/records';
import { Call } from '../framework/call';
import { page, unpaged } from '../framework/lists';
import { Controller, download, either, may, post } from '../framework/method';
import * as is from '../framework/schema';
import { amountCell, dayCell, spreadsheet } from '../framework/spreadsheet';
import { Kind } from '../framework/store';
import { Text } from '../framework/text';
import { relativesOf } from '../people/family';
import { readableFields } from '../people/member-fields';
import { fullName } from '../people/names';
import { people } from '../people/records';
import { cleanText } from '../people/search';
import { shownPhoto } from '../shared/photo';
import { isPaused, totalOf } from './gifts';
import { mayManageGiving } from './giving.controller';
import { coveredFees, paymentAccounts, RecurringGiving, recurringGivings } from './records';

const { Constructs, Permissions } = Constants.Security;
const { Completed, Suspended } = ContributionStatus;
const mayReadGifts = may(Constructs.Contributions, Permissions.Read);
const mayReadOnePerson = either(mayReadGifts, may(Constructs.MyProfile, Permissions.myGiving));

const PAYMENTS: Text = { en: 'Payments', ar: 'المدفوعات' };
const RECURRING: Text = { en: 'Recurring', ar: 'التبرعات المتكررة' };
const FAILED: Text = { en: 'Failed', ar: 'فشل' };
const NAME: Text = { en: 'Name', ar: 'الاسم' };
const AMOUNT: Text = { en: 'Amount', ar: 'المبلغ' };
const PAYMENT_HEADINGS = [
  { en: 'Date', ar: 'التاريخ' },
  NAME,
  { en: 'Funds', ar: 'الصناديق' },
  AMOUNT,
  { en: 'Fees', ar: 'الرسوم' },
  { en: 'Note', ar: 'ملاحظة' },
  { en: 'Status', ar: 'الحالة' },
];
const RECURRING_HEADINGS = [
  { en: 'Start Date', ar: 'تاريخ البدء' },
  { en: 'Frequency', ar: 'التكرار' },
  NAME,
  { en: 'Last charge', ar: 'آخر خصم' },
  { en: 'Next charge', ar: 'الخصم التالي' },
  AMOUNT,
];

const PERIODS: Record<PeriodType, Text> = {
  [PeriodType.Once]: { en: 'Once', ar: 'مرة واحدة' },
  [PeriodType.Week]: { en: 'Weekly', ar: 'أسبوعيًا' },
  [PeriodType.Every2Weeks]: { en: 'Every 2 Weeks', ar: 'كل أسبوعين' },
  [PeriodType.Month]: { en: 'Monthly', ar: 'شهريًا' },
  [PeriodType.Year]: { en: 'Yearly', ar: 'سنويًا' },
};

const onlineFilter = is.record({
  ...is.listFields,
  SearchType: is.oneOf(ContributionSearchType, ContributionSearchType.All),
} satisfies is.FieldsOf<OnlineGivingFilter>);
const personFilter = is.record({
  ...is.listFields,
  MemberId: is.id,
  StartDate: is.day,
  EndDate: is.day,
  IncludeFamilyMembers: is.flag,
} satisfies is.FieldsOf<MemberGivingFilterDto>);

type Given = Pick<Gift, 'MemberId' | 'Guest'>;

export const givingListMethods: Controller = {
  ListOnlineGivingContributions: post(mayManageGiving, (call) => ({
    ...page(onlinePayments(call), call.read(is.listRequest)),
    IsPaymentProviderConfigured: call.records(paymentAccounts).length > 0,
  })),
  ExportOnlineGivingContributions: download(mayManageGiving, (call) => paymentsSheet(call, onlinePayments(call))),
  ListRecurrentContributions: post(mayManageGiving, (call) => page(allRecurring(call), call.read(is.listRequest))),
  ExportRecurrentContributions: download(mayManageGiving, (call) => recurringSheet(call, allRecurring(call))),

  ListMemberContributions: post(mayReadOnePerson, (call) => {
    const rows = personsPayments(call);
    return {
      ...page(rows, call.read(is.listRequest)),
      TotalAmount: moneyText(sumMoney(rows.map((row) => (row.Status === Suspended ? 0 : row.Amount))), call.churchService),
      IsMemberHasRecurringGivings: ofPerson(call, recurringGivings).length > 0,
    };
  }),
  ExportMemberGivings: download(mayReadOnePerson, (call) => paymentsSheet(call, personsPayments(call))),
  ListMemberRecurringGivings: post(mayReadOnePerson, (call) =>
    page(recurringRows(call, ofPerson(call, recurringGivings)), call.read(is.listRequest)),
  ),
  ExportMemberRecurrentContributions: download(mayReadOnePerson, (call) =>
    recurringSheet(call, recurringRows(call, ofPerson(call, recurringGivings))),
  ),
};

const onlinePayments = (call: Call) =>
  searched(
    call,
    paymentRows(
      call,
      call.records(gifts).filter((gift) => !!gift.GivingPaymentMethod && isVisible(call, gift)),
    ),
  );
const allRecurring = (call: Call) =>
  searched(
    call,
    recurringRows(
      call,
      call.records(recurringGivings).filter((giving) => isVisible(call, giving)),
    ),
  );

function personsPayments(call: Call): OnlineGivingPaymentDto[] {
  const { StartDate, EndDate } = call.read(personFilter);
  const isAsked = ({ Date }: Readonly<Gift>) => Date >= (StartDate ?? '') && (!EndDate || Date <= EndDate);
  return paymentRows(call, ofPerson(call, gifts).filter(isAsked));
}

/**
 * What a person and, if asked, the family gave here. Members also see what goes to churches that they have left: a monthly
 * gift goes on there until they end it.
 */
function ofPerson<Given extends Gift | RecurringGiving>(call: Call, kind: Kind<Given>): Readonly<Given>[] {
  const { store, churchService } = call;
  const { MemberId, IncludeFamilyMembers } = call.read(personFilter);
  const id = MemberId || call.user.MemberId;
  const isStaff = mayReadGifts(call);
  const person = isStaff ? call.person(id) : call.ownPerson(id);
  const family = IncludeFamilyMembers ? relativesOf(call, person.FamilyId) : [];
  const seen = family.filter((one) => (isStaff ? call.findPerson(one.Id) : call.findOwnPerson(one.Id)));
  const givers = new Map([person, ...seen].map((one) => [one.Id, one.ChurchServiceIds]));
  return store.all(kind).filter(({ MemberId: giverId, ChurchServiceId }) => {
    const places = givers.get(giverId ?? 0);
    return places && (ChurchServiceId === churchService.Id || (!isStaff && !places.includes(ChurchServiceId)));
  });
}

function searched<Row extends GiverFields>(call: Call, rows: Row[]): Row[] {
  const { SearchText, SearchType } = call.read(onlineFilter);
  const isNamed = typedTest(cleanText(SearchText));
  return rows.filter(
    ({ MemberId, MemberName }) =>
      isNamed(cleanText(MemberName)) &&
      (SearchType === ContributionSearchType.All || !MemberId === (SearchType === ContributionSearchType.Anonymous)),
  );
}

function giverFields(call: Call): (given: Given) => GiverFields {
  const showsPhoto = readableFields(call)('Photo');
  return ({ MemberId, Guest }) => {
    const person = call.store.get(people, MemberId);
    const MemberName = person ? fullName(person.Name, call.churchService) : (Guest?.Name ?? '');
    // Members have no right to read people, but their own family's faces are theirs to see.
    const isShown = showsPhoto || !!call.findOwnPerson(MemberId);
    return { MemberId, MemberName, PhotoPath: shownPhoto((isShown && person) || {}), IsContact: !!person?.IsContact };
  };
}

const feesByGift = ({ store }: Call) => new Map(store.all(coveredFees).map(({ GiftId, Fee }) => [GiftId, Fee]));

/** The newest first. */
function paymentRows(call: Call, wanted: Readonly<Gift>[]): OnlineGivingPaymentDto[] {
  const { store, churchService } = call;
  const fees = feesByGift(call);
  const giverOf = giverFields(call);
  return wanted
    .sort((a, b) => b.Date.localeCompare(a.Date) || b.Id - a.Id)
    .map((gift) => {
      const { Id, RecurringId, GivingPaymentMethod, BatchId, Note, RefusedLines } = gift;
      const Lines = RefusedLines ?? gift.Lines;
      const [Amount, fee] = [amountOf({ Lines }), fees.get(Id) ?? 0];
      const method = store.get(paymentMethods, gift.MethodId);
      return {
        ...giverOf(gift),
        ...{ Id, Date: gift.Date, Amount, RecurringId, GivingPaymentMethod, BatchId, Note },
        AmountWzCurrency: moneyText(Amount, churchService),
        GrossWzCurrency: moneyText(sumMoney([Amount, fee]), churchService),
        FeeWzCurrency: moneyText(fee, churchService),
        IsRecurring: RecurringId > 0,
        Funds: Lines.map((line) => ({ Name: store.get(funds, line.FundId)?.Name ?? '', Amount: line.Amount })),
        IsOnlineGiving: !!GivingPaymentMethod,
        MethodName: method ? methodName(call, method) : '',
        Status: RefusedLines ? Suspended : Completed,
        BatchNumber: store.get(batches, BatchId)?.Number ?? null,
      };
    });
}

function recurringRows(call: Call, wanted: Readonly<RecurringGiving>[]): RecurringGivingDto[] {
  const giverOf = giverFields(call);
  return wanted.toReversed().map((giving) => {
    const { Id, StartDate, PeriodType, LastCharge, Provider } = giving;
    const NextCharge = isPaused(call.store, giving) ? null : giving.NextCharge;
    return {
      ...giverOf(giving),
      ...{ Id, StartDate, PeriodType, LastCharge, NextCharge },
      Amount: totalOf(giving),
      PaymentType: Provider,
    };
  });
}

function paymentsSheet(call: Call, rows: OnlineGivingPaymentDto[]) {
  const fees = feesByGift(call);
  const cells = unpaged(rows, call.read(is.listRequest)).Data.map((row) => {
    // The amounts are there to be added up.
    const hasFailed = row.Status === Suspended;
    return [
      dayCell(row.Date),
      row.MemberName,
      row.Funds.map(({ Name }) => Name).join(', '),
      ...[row.Amount, fees.get(row.Id) ?? 0].map((amount) => amountCell(hasFailed ? 0 : amount)),
      row.Note,
      hasFailed ? call.say(FAILED) : '',
    ];
  });
  return spreadsheet(call, PAYMENTS, [PAYMENT_HEADINGS.map((text) => call.say(text)), ...cells]);
}

function recurringSheet(call: Call, rows: RecurringGivingDto[]) {
  const cells = unpaged(rows, call.read(is.listRequest)).Data.map((row) => [
    dayCell(row.StartDate),
    call.say(PERIODS[row.PeriodType]),
    row.MemberName,
    dayCell(row.LastCharge),
    dayCell(row.NextCharge),
    amountCell(row.Amount),
  ]);
  return spreadsheet(call, RECURRING, [RECURRING_HEADINGS.map((text) => call.say(text)), ...cells]);
}
