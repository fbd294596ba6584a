import { Constants } from '@app/core/constants/constants';
import {
  type ContributionDto,
  type ContributionFundDto,
  type ContributionsSummary,
  type ContributionVm,
  type ContributorItem,
  type EditedContribution,
  SMALLEST_AMOUNT,
} from '@app/giving/contributions/records/contribution';
import { ContributionMethodType } from '@app/giving/contributions/records/enums';
import { Bare, NotAllowed, Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { Controller, either, get, post } from '../framework/method';
import * as is from '../framework/schema';
import { Text } from '../framework/text';
import { roleText } from '../people/family';
import { readableFields } from '../people/member-fields';
import { fullName } from '../people/names';
import { people, Person } from '../people/records';
import { cleanName, searchTest } from '../people/search';
import { shownPhoto } from '../shared/photo';
import { batchesOf, fundsOf, methodOfType, openBatch, recordGift } from './books';
import { batchLabel, batchTotals, dayIn, fundChoices, methodRows } from './choices';
import { centsOf, entriesFor, isVisible, sentFilter } from './ledger';
import { batches, envelopes, Gift, gifts } from './records';
import { mayAdd, mayDelete, mayEdit, mayFollowOnlineGiving, mayRead, mayUse, mayWrite } from './rights';

const MOST_SUGGESTIONS = 30;

const texts = {
  saved: { en: 'The contribution was saved.', ar: 'تم حفظ التبرع.' },
  savedAhead: {
    en: 'The contribution was saved, but its date lies in the future.',
    ar: 'تم حفظ التبرع، لكن تاريخه في المستقبل.',
  },
  savedInClosed: {
    en: 'The contribution was saved, but its batch is closed.',
    ar: 'تم حفظ التبرع، لكن حافظته مغلقة.',
  },
  asksToJoin: { en: 'still asks to join', ar: 'طلب انضمام قيد الانتظار' },
  archived: { en: 'archived', ar: 'في الأرشيف' },
  deleted: { en: 'The contribution was deleted.', ar: 'تم حذف التبرع.' },
  notFound: { en: 'This contribution was not found.', ar: 'لم يتم العثور على هذا التبرع.' },
  noDate: { en: 'Please enter the date of the contribution.', ar: 'من فضلك أدخل تاريخ التبرع.' },
  noGiver: {
    en: 'Please choose who gave, or mark the contribution as anonymous.',
    ar: 'من فضلك اختر المتبرع أو اختر «فاعل خير».',
  },
  noEnvelope: { en: 'Nobody has the envelope number {number}.', ar: 'لا أحد يحمل رقم الظرف {number}.' },
  tooSmall: { en: 'The amount must be at least {amount}.', ar: 'يجب ألا يقل المبلغ عن {amount}.' },
} satisfies Record<string, Text>;

const sentGift = is.record({
  Id: is.id,
  BatchId: is.id,
  Date: is.day,
  ContributionFunds: is.list(is.record({ FundId: is.id, Amount: is.amount } satisfies is.FieldsOf<ContributionFundDto>), 100),
  IsAnonymous: is.flag,
  MemberId: is.id,
  Note: is.text(2000),
  PaymentMethodId: is.id,
  EnvelopeNumber: is.id,
  CheckNo: is.text(50),
  // A gift keeps how it was paid online.
} satisfies is.FieldsOf<ContributionDto, 'IsOnlineGiving' | 'GivingPaymentMethod'>);
type SentGift = is.Output<typeof sentGift>;

export const giftEntry: Controller = {
  InitContribution: get(mayUse, (call): ContributionVm => {
    const { store, churchService: church, today } = call;
    // Somebody who only looks at a gift opens no batch.
    const BatchId = mayAdd(call) ? openBatch(store, church.Id, today).Id : 0;
    const ContributionsSummary = totalsOf(call, BatchId);
    return {
      Model: {
        Id: 0,
        BatchId,
        Date: today,
        ContributionFunds: [{ Amount: 0, FundId: fundsOf(store, church.Id)[0]?.Id ?? 0 }],
        IsAnonymous: false,
        MemberId: null,
        Note: null,
        PaymentMethodId: methodOfType(store, church.Id, ContributionMethodType.Cash).Id,
        IsOnlineGiving: false,
        EnvelopeNumber: 0,
        CheckNo: '',
        GivingPaymentMethod: null,
      },
      Lists: {
        MethodsList: methodRows(call),
        FundsList: fundChoices(call),
        BatchesList: batchesOf(store, church.Id).map((batch) => ({ Key: batch.Id, Value: batchLabel(call, batch) })),
      },
      ContributionsSummary,
      CanAddNewBatch: ContributionsSummary.TotalEntries > 0,
    };
  }),

  EditContribution: get(mayUse, (call): EditedContribution => {
    const gift = visibleGift(call, call.number('contributionId'));
    const person = call.store.get(people, gift.MemberId);
    const name = gift.Guest?.Name ?? '';
    const guest = gift.Guest && { MemberId: 0, MemberDisplayName: name, MemberFullName: name, MemberPhoto: null };
    return { Model: modelOf(gift), Contributor: person ? contributorItem(call)(person) : guest };
  }),

  SaveContribution: post(mayWrite, (call) => {
    const sent = call.read(sentGift);
    if (!(sent.Id ? mayEdit : mayAdd)(call)) throw new NotAllowed();
    const stored = sent.Id ? visibleGift(call, sent.Id) : undefined;
    const { BatchId, Date } = recordGift(call.store, call.churchService.Id, {
      ...stored,
      ...(stored?.GivingPaymentMethod ? asPaid(sent, stored) : asTyped(sent)),
      ...giverOf(call, sent, stored),
      BatchId: sent.BatchId,
      Note: sent.Note,
      CheckNo: sent.CheckNo,
    });
    const totals = totalsOf(call, BatchId);
    const isNewInClosed = BatchId !== stored?.BatchId && call.record(batches, BatchId).IsClosed;
    const message = Date > call.today ? texts.savedAhead : texts.saved;
    return new Success(totals, { message: isNewInClosed ? texts.savedInClosed : message });
  }),

  DeleteContribution: post(mayDelete, (call) => {
    call.store.remove(gifts, visibleGift(call, call.id).Id);
    return new Success(true, { message: texts.deleted });
  }),

  GetBatchContributionsSummary: get(mayUse, (call) => totalsOf(call, call.record(batches, call.number('batchId')).Id)),

  ListMembersForContributions: get(either(mayUse, mayFollowOnlineGiving), (call) => {
    const isFound = searchTest(call.text('text'), call.churchService, readableFields(call));
    const nameOf = (person: Readonly<Person>) => cleanName(person, call.churchService);
    const everybody = call.store.all(people).filter((person) => call.findPerson(person.Id) && isFound(person));
    const current = everybody.filter(({ IsArchived }) => !IsArchived);
    // A late check may come from somebody who has moved or died.
    const found = current.length ? current : everybody;
    found.sort((a, b) => (nameOf(a) < nameOf(b) ? -1 : 1));
    return new Bare(toldApart(call, found.slice(0, MOST_SUGGESTIONS)));
  }),
};

export function visibleGift(call: Call, id: number): Readonly<Gift> {
  const gift = call.record(gifts, id, texts.notFound);
  if (!isVisible(call, gift)) throw new Refusal(texts.notFound);
  return gift;
}

export function contributorItem(call: Call): (person: Readonly<Person>) => ContributorItem {
  const showsPhoto = readableFields(call)('Photo');
  return (person) => {
    const name = fullName(person.Name, call.churchService);
    const PhotoPath = (showsPhoto && person.PhotoPath) || (person.IsContact ? `/${Constants.Paths.guestPhoto}` : null);
    const MemberPhoto = shownPhoto({ PhotoPath });
    return { MemberId: person.Id, MemberDisplayName: name, MemberFullName: name, MemberPhoto, IsContact: person.IsContact };
  };
}

/**
 * Mother and daughter may have one name: then each shows what else the caller may know of them. Somebody who still asks to
 * join may be in the list a second time.
 */
function toldApart(call: Call, found: readonly Readonly<Person>[]): ContributorItem[] {
  const [items, isReadable] = [found.map(contributorItem(call)), readableFields(call)];
  const numbers = new Map(
    (mayRead(call) ? call.records(envelopes) : []).map((one) => [one.MemberId, String(one.EnvelopeNumber)]),
  );
  const detailOf = ({ Id, Mobile, Email, Birthdate }: Readonly<Person>) =>
    numbers.get(Id) ||
    (isReadable('Mobile') && Mobile) ||
    (isReadable('Email') && Email) ||
    (isReadable('BirthDate') && Birthdate && dayIn(call, Birthdate.slice(0, 10)));
  return items.map((item, at) => {
    const { MemberFullName: name } = item;
    const isTwice = items.filter((one) => one.MemberFullName === name).length > 1;
    // Relatives may also share a number.
    const details = isTwice ? [isReadable('FamilyMember') && roleText(call, found[at]), detailOf(found[at])] : [];
    const request = found[at].IsPendingApproval && call.say(texts.asksToJoin);
    // Part of the name: whoever types that whole, without a look at the list, may mean a new namesake.
    const MemberFullName = found[at].IsArchived ? `${name} · ${call.say(texts.archived)}` : name;
    return { ...item, MemberFullName, MemberDisplayName: [MemberFullName, ...details, request].filter(Boolean).join(' · ') };
  });
}

function totalsOf(call: Call, batchId: number): ContributionsSummary {
  const entries = entriesFor(call, is.checked(sentFilter, { Batches: [batchId] }));
  return batchTotals(call, { count: entries.length, cents: centsOf(entries) });
}

function asTyped({ Date, ContributionFunds: Lines, PaymentMethodId }: SentGift) {
  if (!Date) throw new Refusal(texts.noDate);
  if (Lines.some((line) => line.Amount < SMALLEST_AMOUNT)) throw new Refusal(texts.tooSmall, { amount: SMALLEST_AMOUNT });
  return { Date, Lines, MethodId: PaymentMethodId };
}

/** The day, method and amount of an online gift are what the provider charged; only its one fund can change. */
function asPaid({ ContributionFunds: [line] }: SentGift, { Date, Lines }: Readonly<Gift>) {
  return { Date, Lines: Lines.length === 1 && line ? [{ ...Lines[0], FundId: line.FundId }] : Lines };
}

function giverOf(call: Call, sent: SentGift, stored?: Readonly<Gift>): Partial<Gift> {
  if (sent.IsAnonymous) return { MemberId: null, Guest: null, EnvelopeNumber: 0 };
  // The giver of an old gift may have left since, and the number may be somebody else's.
  if (sent.MemberId && sent.MemberId === stored?.MemberId) return {};
  if (sent.MemberId) return { MemberId: call.person(sent.MemberId).Id, EnvelopeNumber: 0 };
  if (sent.EnvelopeNumber) {
    const envelope = call.records(envelopes).find((one) => one.EnvelopeNumber === sent.EnvelopeNumber);
    if (!envelope) throw new Refusal(texts.noEnvelope, { number: sent.EnvelopeNumber });
    return { MemberId: call.person(envelope.MemberId).Id, EnvelopeNumber: envelope.EnvelopeNumber };
  }
  if (stored?.Guest && !stored.MemberId) return {};
  throw new Refusal(texts.noGiver);
}

function modelOf(gift: Readonly<Gift>): ContributionDto {
  return {
    Id: gift.Id,
    BatchId: gift.BatchId,
    Date: gift.Date,
    ContributionFunds: gift.Lines,
    IsAnonymous: !gift.MemberId && !gift.Guest,
    MemberId: gift.MemberId,
    Note: gift.Note,
    PaymentMethodId: gift.MethodId,
    IsOnlineGiving: !!gift.GivingPaymentMethod,
    EnvelopeNumber: gift.EnvelopeNumber,
    CheckNo: gift.CheckNo,
    GivingPaymentMethod: gift.GivingPaymentMethod,
  };
}
