import type { ContributionCharts } from '@app/giving/contributions/records/answers';
import type { FundsCharts } from '@app/giving/contributions/records/bookkeeping';
import { Call } from '../framework/call';
import { dayText } from '../framework/days';
import * as is from '../framework/schema';
import { dayIn, fundChoices, methodRows } from './choices';
import { centsOf, centsText, entriesFor, Entry, Filter, sentFilter, Tally, tallyBy, tallyByFund } from './ledger';

const COMPARED_MONTHS = 12;
const MOST_MONTHS_BY_DAY = 2;
const MOST_MONTHS_BY_MONTH = 36;

/** A day, a month or a year, named by the beginning that its days share: "2026-06". */
interface Period {
  key: string;
  label: string;
}

export function chartsOf(call: Call, filter: Filter): ContributionCharts {
  const entries = entriesFor(call, filter);
  const periods = periodsOf(call, entries);
  const byPeriod = tallyBy(entries, ({ gift }) => gift.Date.slice(0, periods[0].key.length));
  const [methods, funds] = [methodTallies(call, entries), fundTallies(call, entries)];
  const amount = (tally?: Tally) => ({ ContributionsAmount: (tally?.cents ?? 0) / 100 });
  return {
    TotalAmount: centsText(call, centsOf(entries)),
    ContributionsOverTime: {
      Dates: periods.map(({ label }) => label),
      DetailsViewModels: periods.map(({ key }) => amount(byPeriod.get(key))),
    },
    NumberOfContributions: { NumberOfContributionsList: periods.map(({ key }) => byPeriod.get(key)?.count ?? 0) },
    ContributionMethodAmountViewModel: { Methods: methods.map(({ name }) => name), MethodsAmount: methods.map(amount) },
    ContributionFundAmountViewModel: { Funds: funds.map(({ name }) => name), FundsAmount: funds.map(amount) },
  };
}

/** Each fund's gifts in the last twelve months. */
export function compareFunds(call: Call): FundsCharts {
  const thisMonth = monthNumber(call.today);
  const months = monthsBetween(call, thisMonth - COMPARED_MONTHS + 1, thisMonth);
  const entries = entriesFor(call, is.checked(sentFilter, { From: `${months[0].key}-01` }));
  const tallies = months.map(({ key }) => tallyByFund(entries.filter(({ gift }) => gift.Date.startsWith(key))));
  return {
    Dates: months.map(({ label }) => label),
    Data: fundChoices(call).map(({ Key, Value }) => ({
      Name: Value,
      Data: tallies.map((one) => (one.get(Key)?.cents ?? 0) / 100),
    })),
  };
}

export function methodTallies(call: Call, entries: readonly Entry[]): (Tally & { name: string })[] {
  const tallies = tallyBy(entries, ({ gift }) => gift.MethodId);
  return methodRows(call).flatMap(({ Model }) => (tallies.has(Model.Id) ? { name: Model.Name, ...tallies.get(Model.Id)! } : []));
}

export function fundTallies(call: Call, entries: readonly Entry[]): (Tally & { name: string })[] {
  const tallies = tallyByFund(entries);
  return fundChoices(call).flatMap(({ Key, Value }) => (tallies.has(Key) ? { name: Value, ...tallies.get(Key)! } : []));
}

/** A short span shows the days that have gifts, a longer one every month, a very long one its years. */
function periodsOf(call: Call, entries: readonly Entry[]): Period[] {
  const days = [...new Set(entries.map(({ gift }) => gift.Date))].sort();
  if (!days.length) return [];
  const [first, last] = [monthNumber(days[0]), monthNumber(days.at(-1)!)];
  if (last - first < MOST_MONTHS_BY_DAY) return days.map((key) => ({ key, label: dayIn(call, key) }));
  if (last - first < MOST_MONTHS_BY_MONTH) return monthsBetween(call, first, last);
  return [...new Set(days.map((day) => day.slice(0, 4)))].map((key) => ({ key, label: key }));
}

function monthNumber(day: string): number {
  return Number(day.slice(0, 4)) * 12 + Number(day.slice(5, 7)) - 1;
}

function monthsBetween(call: Call, first: number, last: number): Period[] {
  const format = new Intl.DateTimeFormat(call.language || 'en', { month: 'short', year: 'numeric' });
  return Array.from({ length: last - first + 1 }, (_, index) => {
    const start = new Date(Math.floor(first / 12), (first % 12) + index, 1);
    return { key: dayText(start).slice(0, 7), label: format.format(start) };
  });
}
