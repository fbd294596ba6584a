import type { ContributionRow } from '@app/giving/contributions/records/answers';
import { ContributionsExportType } from '@app/giving/contributions/records/enums';
import { Download } from '../framework/answer';
import { Call } from '../framework/call';
import { amountCell, Cell, dayCell, spreadsheet } from '../framework/spreadsheet';
import { fundChoices } from './choices';
import { giversOf, Grouping } from './givers';
import { HEADINGS } from './headings';
import { centsOf, Entry, tallyByFund } from './ledger';

const GROUPINGS: Partial<Record<ContributionsExportType, Grouping>> = {
  [ContributionsExportType.ExportMembers]: 'person',
  [ContributionsExportType.ExportFamilies]: 'family',
  [ContributionsExportType.ExportFamiliesWithoutChildren]: 'parents',
};

/** One row for each gift, giver or family, and one column for each fund. */
export function exportGifts(
  call: Call,
  entries: readonly Entry[],
  type: ContributionsExportType,
  rowOf: (entry: Entry) => ContributionRow,
): Download {
  const given = tallyByFund(entries);
  const funds = fundChoices(call).filter(({ Key }) => given.has(Key));
  const say = (...names: (keyof typeof HEADINGS)[]) => names.map((name) => call.say(HEADINGS[name]));
  const amountHeadings = [...say('amount'), ...funds.map(({ Value }) => Value)];
  const amounts = (of: readonly Entry[]): Cell[] => {
    const tallies = tallyByFund(of);
    return [centsOf(of), ...funds.map(({ Key }) => tallies.get(Key)?.cents)].map((cents) => amountCell(cents && cents / 100));
  };
  const anonymous = call.say(HEADINGS.anonymous);
  const grouping = GROUPINGS[type];
  if (grouping) {
    const givers = giversOf(call, entries, grouping).sort((a, b) => a.name.localeCompare(b.name));
    return spreadsheet(call, HEADINGS.contributions, [
      [...say('name', 'contributions'), ...amountHeadings],
      ...givers.map((giver) => [giver.name || anonymous, giver.entries.length, ...amounts(giver.entries)]),
    ]);
  }
  const rows = entries.map((entry) => {
    const { Date, MemberName, EnvelopeNumber, MethodName, CheckNumber, BatchNumber, Note } = rowOf(entry);
    const details = [MethodName, CheckNumber, Number(BatchNumber), Note];
    return [dayCell(Date), MemberName || anonymous, EnvelopeNumber, ...amounts([entry]), ...details];
  });
  const headings = [...say('date', 'name', 'envelope'), ...amountHeadings, ...say('method', 'check', 'batch', 'note')];
  return spreadsheet(call, HEADINGS.contributions, [headings, ...rows]);
}
