import type { BatchRow, MethodRow } from '@app/giving/contributions/records/bookkeeping';
import { dateFormats } from '../admin/application-settings';
import { Call } from '../framework/call';
import { writtenDay } from '../framework/days';
import { Text } from '../framework/text';
import { BUILT_IN_METHODS, fundsOf, methodsOf } from './books';
import { centsText, Tally } from './ledger';
import { Batch, PaymentMethod } from './records';

// Funds, methods and batches as the screens name them.

export const dayIn = (call: Call, day: string): string => writtenDay(day, dateFormats[call.churchService.DateFormatMode]);

export const methodName = (call: Call, { Name, MethodType }: Readonly<PaymentMethod>): string =>
  MethodType ? call.say(BUILT_IN_METHODS[MethodType]) : Name;

export function methodRow(call: Call, method: Readonly<PaymentMethod>): MethodRow {
  return {
    Model: { Id: method.Id, Name: methodName(call, method), IsSystem: !!method.MethodType, MethodType: method.MethodType },
  };
}

export const methodRows = (call: Call): MethodRow[] =>
  methodsOf(call.store, call.churchService.Id).map((method) => methodRow(call, method));

export const fundChoices = (call: Call) =>
  fundsOf(call.store, call.churchService.Id).map(({ Id, Name }) => ({ Key: Id, Value: Name }));

const ONLINE_BATCH: Text = { en: 'Online Giving', ar: 'العطاء عبر الإنترنت' };
const IMPORTED_BATCH: Text = { en: 'Import', ar: 'استيراد' };

/** Nobody names the batch of a day's online gifts, nor that of an import: everybody reads its name in their own language. */
export function batchName(call: Call, { Name, IsOnline, ImportedBy }: Readonly<Batch>): string {
  if (Name) return Name;
  if (IsOnline) return call.say(ONLINE_BATCH);
  return ImportedBy ? call.say(IMPORTED_BATCH) : '';
}

/** Names repeat from week to week, and a batch may have none. */
export const batchLabel = (call: Call, batch: Readonly<Batch>): string =>
  [`#${batch.Number}`, batchName(call, batch), dayIn(call, batch.Date)].filter(Boolean).join(' · ');

export function batchTotals(call: Call, tally: Tally | undefined): BatchRow['ContributionsSummary'] {
  return { TotalEntries: tally?.count ?? 0, TotalAmount: centsText(call, tally?.cents ?? 0) };
}
