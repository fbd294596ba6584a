import { SortDirection } from '@app/core/enums/enums';
import type {
  ContributionRow,
  ContributionsList,
  ContributionsPageVm,
  FilteredSummary,
} from '@app/giving/contributions/records/answers';
import { Call } from '../framework/call';
import { page } from '../framework/lists';
import { Controller, download, get, post } from '../framework/method';
import * as is from '../framework/schema';
import { readableFields } from '../people/member-fields';
import { listPage, peopleList } from '../people/people-list';
import { shownPhoto } from '../shared/photo';
import { batchesOf } from './books';
import { chartsOf, fundTallies, methodTallies } from './charts';
import { dayIn, fundChoices, methodName, methodRows } from './choices';
import { exportGifts } from './export';
import { centsOf, centsText, contributorsOf, entriesFor, Entry, Filter, giverName, sentFilter, Tally } from './ledger';
import { batches, envelopes, funds, paymentMethods } from './records';
import { mayRead } from './rights';

const byLetters = new Intl.Collator(undefined, { numeric: true, sensitivity: 'base' });

export const giftLists: Controller = {
  InitContributionsPage: get(mayRead, (call): ContributionsPageVm => ({
    FundsList: fundChoices(call),
    MethodsList: methodRows(call),
    BatchesList: batchesOf(call.store, call.churchService.Id).map(({ Id, Number, Date }) => ({
      Key: Id,
      Value: String(Number),
      Description: dayIn(call, Date),
    })),
    ShowEnvelopeColumn: call.records(envelopes).length > 0,
  })),

  ListContributions: post(mayRead, (call): ContributionsList => {
    const filter = call.read(sentFilter);
    const entries = sortedEntries(call, filter);
    const { Data, ...paging } = page(entries, { ...filter, Sort: null });
    return { ...paging, Data: Data.map(rowOf(call)), TotalAmount: centsText(call, centsOf(entries)) };
  }),

  GetContributionsSummary: get(mayRead, (call): FilteredSummary => {
    const entries = entriesFor(call, call.read(sentFilter));
    const TotalAmount = centsText(call, centsOf(entries));
    const total = ({ name, cents, count }: Tally & { name: string }) => ({
      Name: name,
      Amount: centsText(call, cents),
      NumOfContributions: count,
    });
    return {
      TotalAmount,
      NumOfContributors: new Set(entries.flatMap(({ gift }) => gift.MemberId ?? [])).size,
      Methods: methodTallies(call, entries).map(total),
      Funds: fundTallies(call, entries).map(total),
      FundsTotalAmount: TotalAmount,
    };
  }),

  GetContributionCharts: get(mayRead, (call) => chartsOf(call, call.read(sentFilter))),

  ExportContribution: download(mayRead, (call) => {
    const filter = call.read(sentFilter);
    return exportGifts(call, sortedEntries(call, filter), filter.GroupByOption, rowOf(call));
  }),

  ListContributors: post(mayRead, (call) => {
    const filter = call.read(sentFilter);
    return listPage(call, contributorsOf(call, entriesFor(call, filter)), { Page: filter.Page, PageSize: filter.PageSize }).body;
  }),

  ContributorsBulkAction: {
    ...peopleList((call) =>
      contributorsOf(call, entriesFor(call, call.read(is.record({ ContributionFilter: sentFilter })).ContributionFilter)),
    ),
    right: mayRead,
  },
};

function rowOf(call: Call): (entry: Entry) => ContributionRow {
  const { store } = call;
  const showsPhoto = readableFields(call)('Photo');
  return ({ gift, person, lines, cents }) => ({
    Id: gift.Id,
    Date: gift.Date,
    MemberId: person?.Id ?? 0,
    MemberName: giverName(call, { gift, person }),
    PhotoPath: shownPhoto((showsPhoto && person) || {}),
    IsContact: !!person?.IsContact,
    RecurringId: gift.RecurringId,
    EnvelopeNumber: gift.EnvelopeNumber || null,
    AmountWzCurrency: centsText(call, cents),
    Funds: lines.map(({ FundId, Amount }) => ({ Name: store.get(funds, FundId)!.Name, Amount })),
    MethodName: methodName(call, store.get(paymentMethods, gift.MethodId)!),
    CheckNumber: gift.CheckNo,
    BatchNumber: String(store.get(batches, gift.BatchId)!.Number),
    Note: gift.Note,
  });
}

/** The newest first, unless asked otherwise. */
function sortedEntries(call: Call, filter: Filter): Entry[] {
  // A long list repeats few days, names and amounts, so only these are compared.
  const alike = Map.groupBy(entriesFor(call, filter), sortKey(call, filter.Sort?.Member));
  const keys = [...alike.keys()].sort((a, b) =>
    typeof a === 'number' ? a - Number(b) : Number(!a) - Number(!b) || byLetters.compare(a, String(b)),
  );
  const rising = keys.flatMap((key) => alike.get(key)!);
  return filter.Sort?.SortDirection === SortDirection.Ascending ? rising : rising.reverse();
}

function sortKey(call: Call, column = ''): (entry: Entry) => string | number {
  switch (column) {
    case 'MemberName': {
      const names = new Map<unknown, string>();
      return (entry) => {
        const giver = entry.person ?? entry.gift.Guest;
        if (!names.has(giver)) names.set(giver, giverName(call, entry));
        return names.get(giver)!;
      };
    }
    case 'EnvelopeNumber':
      return ({ gift }) => gift.EnvelopeNumber;
    case 'Amount':
      return ({ cents }) => cents;
    case 'MethodName':
      return ({ gift }) => methodName(call, call.store.get(paymentMethods, gift.MethodId)!);
    case 'BatchNumber':
      return ({ gift }) => call.store.get(batches, gift.BatchId)!.Number;
    default:
      return ({ gift }) => gift.Date;
  }
}
