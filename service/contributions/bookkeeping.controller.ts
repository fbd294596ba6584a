import type { BatchRow, FundDto } from '@app/giving/contributions/records/bookkeeping';
import { NotAllowed, Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { LIST_CHANGED, page, unpaged } from '../framework/lists';
import { Controller, get, post } from '../framework/method';
import * as is from '../framework/schema';
import { Text } from '../framework/text';
import { cleanText } from '../people/search';
import { addBatch, batchesOf, fundsOf, oneLinePerFund } from './books';
import { compareFunds } from './charts';
import { batchLabel, batchName, batchTotals, methodRow, methodRows } from './choices';
import { entriesFor, tallyBy } from './ledger';
import { whenFundMoves } from './neighbours';
import { batches, Fund, funds, gifts, PaymentMethod, paymentMethods } from './records';
import { mayAdd, mayDelete, mayEdit, mayRead, mayWrite } from './rights';

const texts = {
  saved: { en: 'Your changes were saved.', ar: 'تم حفظ التغييرات.' },
  noName: { en: 'Please enter a name.', ar: 'من فضلك أدخل اسمًا.' },
  nameTaken: { en: 'The name "{name}" is already in use.', ar: 'الاسم "{name}" مستخدم بالفعل.' },
  noTarget: { en: 'Please choose where the contributions move to.', ar: 'من فضلك اختر إلى أين تُنقل التبرعات.' },
  moved: { en: '"{name}" was deleted, and its contributions were moved.', ar: 'تم حذف "{name}" ونقل تبرعاته.' },
  isDefault: { en: 'The default fund cannot be deleted.', ar: 'لا يمكن حذف الصندوق الافتراضي.' },
  isBuiltIn: { en: 'A built-in method cannot be changed.', ar: 'لا يمكن تغيير طريقة دفع أساسية.' },
  noDate: { en: 'Please enter the date of the batch.', ar: 'من فضلك أدخل تاريخ الحافظة.' },
  emptied: { en: 'Contributions deleted: {count}.', ar: 'عدد التبرعات التي تم حذفها: {count}.' },
} satisfies Record<string, Text>;

const sentFund = is.record({
  Id: is.id,
  Name: is.text(100),
  Number: is.text(50),
  IsTaxDeductible: is.flag,
  IsDefault: is.flag,
} satisfies is.FieldsOf<FundDto, 'Type'>);

export const fundKeeping: Controller = {
  ListFunds: post(mayRead, (call) => {
    const request = call.read(is.listRequest);
    const found = fundsOf(call.store, call.churchService.Id).filter((fund) => holds(fund.Name, request.SearchText));
    // All at once, so that a fund's gifts can move to any other.
    return unpaged(found.map(fundDto), request);
  }),

  EditFund: get(mayRead, (call) => fundDto(call.record(funds, call.number('fundId')))),

  SaveFund: post(mayWrite, (call) => {
    const { Id, ...sent } = call.read(sentFund);
    checkRight(call, Id);
    const stored = Id ? call.record(funds, Id) : undefined;
    const others = call.records(funds).filter((fund) => fund.Id !== Id);
    checkName(sent.Name, others);
    const IsDefault = sent.IsDefault || !others.some((fund) => fund.IsDefault);
    for (const other of others) if (IsDefault && other.IsDefault) call.store.save(funds, { ...other, IsDefault: false });
    const fund = { ...sent, IsDefault, ChurchServiceId: call.churchService.Id };
    if (stored) call.store.save(funds, { ...stored, ...fund });
    return new Success(Id || call.store.add(funds, fund).Id, { message: texts.saved });
  }),

  DeleteFund: post(mayDelete, (call) => {
    const sent = call.read(is.record({ FundIdToDelete: is.id, FundIdToMoveTo: is.id }));
    const from = call.record(funds, sent.FundIdToDelete);
    if (from.IsDefault) throw new Refusal(texts.isDefault);
    const to = call.record(funds, sent.FundIdToMoveTo, texts.noTarget);
    if (to.Id === from.Id) throw new Refusal(texts.noTarget);
    for (const gift of call.records(gifts).filter(({ Lines }) => Lines.some((line) => line.FundId === from.Id))) {
      const moved = gift.Lines.map((line) => (line.FundId === from.Id ? { ...line, FundId: to.Id } : line));
      call.store.save(gifts, { ...gift, Lines: oneLinePerFund(moved) });
    }
    for (const follow of whenFundMoves) follow(call.store, from.Id, to.Id);
    call.store.remove(funds, from.Id);
    return new Success(true, { message: texts.moved, values: { name: from.Name } });
  }),

  GetFundsCharts: get(mayRead, compareFunds),
};

export const methodKeeping: Controller = {
  ListPaymentMethods: get(mayRead, (call) =>
    unpaged(methodRows(call).filter(({ Model }) => holds(Model.Name, call.text('SearchText')))),
  ),

  EditPaymentMethod: get(mayRead, (call) => methodRow(call, call.record(paymentMethods, call.number('paymentMethodId'))).Model),

  SavePaymentMethod: post(mayWrite, (call) => {
    const { Id, Name } = call.read(is.record({ Id: is.id, Name: is.text(100) }));
    checkRight(call, Id);
    const others = methodRows(call).flatMap(({ Model }) => (Model.Id === Id ? [] : Model));
    checkName(Name, others);
    if (Id) call.store.save(paymentMethods, { ...ownMethod(call, Id), Name });
    else call.store.add(paymentMethods, { ChurchServiceId: call.churchService.Id, Name, MethodType: 0 });
    return new Success(true, { message: texts.saved });
  }),

  DeletePaymentMethod: post(mayDelete, (call) => {
    const sent = call.read(is.record({ PaymentMethodIdToDelete: is.id, PaymentMethodIdToMoveTo: is.id }));
    const from = ownMethod(call, sent.PaymentMethodIdToDelete);
    const to = call.record(paymentMethods, sent.PaymentMethodIdToMoveTo, texts.noTarget);
    if (to.Id === from.Id) throw new Refusal(texts.noTarget);
    for (const gift of call.records(gifts)) if (gift.MethodId === from.Id) call.store.save(gifts, { ...gift, MethodId: to.Id });
    call.store.remove(paymentMethods, from.Id);
    return new Success(true, { message: texts.moved, values: { name: from.Name } });
  }),
};

/** What the user was asked about. */
const shownTotals = is.partial({ TotalEntries: is.integer(), TotalAmount: is.text() } satisfies is.FieldsOf<
  BatchRow['ContributionsSummary']
>);

export const batchKeeping: Controller = {
  ListBatches: get(mayRead, (call) => {
    const request = call.read(is.listRequest);
    const tallies = tallyBy(entriesFor(call), ({ gift }) => gift.BatchId);
    const rows = batchesOf(call.store, call.churchService.Id)
      .map((batch) => ({ ...batch, Name: batchName(call, batch) }))
      .sort((a, b) => b.Date.localeCompare(a.Date))
      .filter((batch) => holds(batch.Name, request.SearchText))
      .map(({ Id, Name, Date, Number }): BatchRow => {
        const totals = batchTotals(call, tallies.get(Id));
        return { Number, Model: { Id, Name, Date }, ContributionsCount: totals.TotalEntries, ContributionsSummary: totals };
      });
    return page(rows, request);
  }),

  EditBatch: get(mayRead, (call) => {
    const { Id, Name, Date } = call.record(batches, call.number('batchId'));
    return { Model: { Id, Name, Date } };
  }),

  SaveBatch: post(mayWrite, (call) => {
    const { Id, Name, Date } = call.read(is.record({ Id: is.id, Name: is.text(100), Date: is.day }));
    const { batchNeedToCloseId } = call.readQuery(is.record({ batchNeedToCloseId: is.id }));
    checkRight(call, Id);
    if (!Date) throw new Refusal(texts.noDate);
    if (batchNeedToCloseId) call.store.save(batches, { ...call.record(batches, batchNeedToCloseId), IsClosed: true });
    const batch = Id ? { ...call.record(batches, Id), Name, Date } : addBatch(call.store, call.churchService.Id, { Name, Date });
    call.store.save(batches, batch);
    return new Success({ Id: batch.Id, Name: Name || batchLabel(call, batch), Date }, { message: texts.saved });
  }),

  DeleteBatchContributions: post(mayDelete, (call) => {
    const { Id } = call.record(batches);
    const held = entriesFor(call).filter(({ gift }) => gift.BatchId === Id);
    const totals = batchTotals(call, tallyBy(held, ({ gift }) => gift.BatchId).get(Id));
    const confirmed = { ...totals, ...call.read(shownTotals) };
    if (JSON.stringify(confirmed) !== JSON.stringify(totals)) throw new Refusal(LIST_CHANGED);
    for (const { gift } of held) call.store.remove(gifts, gift.Id);
    return new Success(held.length, { message: texts.emptied, values: { count: held.length } });
  }),
};

function fundDto({ Id, Name, IsTaxDeductible, Number, IsDefault }: Readonly<Fund>): FundDto {
  return { Id, Name, IsTaxDeductible, Number, Type: 1, IsDefault };
}

function ownMethod(call: Call, id: number): Readonly<PaymentMethod> {
  const method = call.record(paymentMethods, id);
  if (method.MethodType) throw new Refusal(texts.isBuiltIn);
  return method;
}

function checkRight(call: Call, id: number): void {
  if (!(id ? mayEdit : mayAdd)(call)) throw new NotAllowed();
}

/** Two of one name could not be told apart in a list or on a statement. */
function checkName(name: string, others: readonly { Name: string }[]): void {
  if (!name) throw new Refusal(texts.noName);
  if (others.some((other) => other.Name.toLowerCase() === name.toLowerCase())) throw new Refusal(texts.nameTaken, { name });
}

function holds(name: string, searchText: string): boolean {
  return cleanText(name).includes(cleanText(searchText));
}
