import { ContributionSearchType, RoleType } from '@app/core/enums/enums';
import { toCents } from '@app/core/utilities/money';
import { typedTest } from '@app/core/utilities/spelling.utility';
import { ContributionsEmailFilter, ContributionsExportType } from '@app/giving/contributions/records/enums';
import type { ContributionsFilterDto } from '@app/giving/contributions/records/filters';
import { Call } from '../framework/call';
import * as is from '../framework/schema';
import { relativesOf } from '../people/family';
import { fullName } from '../people/names';
import { people, Person } from '../people/records';
import { cleanName, cleanText } from '../people/search';
import { moneyText } from './money-text';
import { Gift, GiftLine, gifts } from './records';

// The list, its summary, the charts, the export and the statements all read `entriesFor`, so their sums agree.

export const sentFilter = is.record({
  ...is.listFields,
  Batches: is.ids,
  Methods: is.ids,
  Funds: is.ids,
  Members: is.ids,
  Groups: is.ids,
  From: is.day,
  To: is.day,
  MinAmount: is.amount,
  MaxAmount: is.amount,
  Email: is.oneOf(ContributionsEmailFilter, ContributionsEmailFilter.All),
  SearchType: is.oneOf(ContributionSearchType, ContributionSearchType.All),
  GroupByOption: is.oneOf(ContributionsExportType, ContributionsExportType.ExportAll),
  MemberId: is.id,
  IncludeFamilyMembers: is.flag,
  ExtraInfo: is.longText,
} satisfies is.FieldsOf<
  ContributionsFilterDto,
  'selectedMembers' | 'showToggleIncludeFamilyMembers' | 'EmailSubject' | 'EmailBody'
>);
export type Filter = is.Output<typeof sentFilter>;

/** A gift as a filter sees it: of a split gift, only the shares of the funds asked for count. */
export interface Entry {
  gift: Readonly<Gift>;
  person: Readonly<Person> | undefined;
  lines: readonly GiftLine[];
  cents: number;
}

/** Stored amounts are whole cents, so they need none of the care that makes `toCents` slow over a long list. */
const centsIn = (line: GiftLine): number => Math.round(line.Amount * 100);

/** A group leader sees what the people of their groups gave; other staff see all. */
export function isVisible(call: Call, { MemberId }: Pick<Gift, 'MemberId'>): boolean {
  return call.access?.role.RoleType !== RoleType.GroupLeader || !!call.findPerson(MemberId);
}

export function entriesFor(call: Call, filter: Filter = is.checked(sentFilter, {})): Entry[] {
  const [inBatch, byMethod, toFund] = [filter.Batches, filter.Methods, filter.Funds].map(among);
  const isGiverMeant = giverTest(call, filter);
  const [least, most] = [toCents(filter.MinAmount), toCents(filter.MaxAmount) || Infinity];
  const entries: Entry[] = [];
  for (const gift of call.records(gifts)) {
    if ((filter.From && gift.Date < filter.From) || (filter.To && gift.Date > filter.To)) continue;
    if (!inBatch(gift.BatchId) || !byMethod(gift.MethodId) || !isVisible(call, gift)) continue;
    const lines = filter.Funds.length ? gift.Lines.filter((line) => toFund(line.FundId)) : gift.Lines;
    const cents = lines.reduce((sum, line) => sum + centsIn(line), 0);
    const person = call.store.get(people, gift.MemberId);
    if (lines.length && cents >= least && cents <= most && isGiverMeant(gift, person))
      entries.push({ gift, person, lines, cents });
  }
  return entries;
}

export const centsOf = (entries: readonly Entry[]): number => entries.reduce((sum, entry) => sum + entry.cents, 0);

export const centsText = (call: Call, cents: number): string => moneyText(cents / 100, call.churchService);

/** Empty for an anonymous gift. */
export function giverName(call: Call, { gift, person }: Pick<Entry, 'gift' | 'person'>): string {
  return person ? fullName(person.Name, call.churchService) : (gift.Guest?.Name ?? '');
}

/** The same for all gifts of one giver; null for an anonymous gift. */
export function giverKey({ gift: { Guest }, person }: Entry): number | string | null {
  return person?.Id ?? (Guest && `${Guest.Name}\n${Guest.Email}`.toLowerCase());
}

/** The people and contacts who gave, by name. */
export function contributorsOf(call: Call, entries: readonly Entry[]): Readonly<Person>[] {
  const nameOf = (person: Readonly<Person>) => cleanName(person, call.churchService);
  return giversOf(call, entries).sort((a, b) => nameOf(a).localeCompare(nameOf(b)));
}

/** Each once. A guest is nobody whom the church knows, and stands in no list. */
export function giversOf(call: Call, entries: readonly Entry[]): Readonly<Person>[] {
  return [...new Set(entries.map(({ gift }) => gift.MemberId))].flatMap((id) => call.findPerson(id) ?? []);
}

export interface Tally {
  cents: number;
  count: number;
}

export function tallyBy<Key>(entries: readonly Entry[], keyOf: (entry: Entry) => Key): Map<Key, Tally> {
  const tallies = new Map<Key, Tally>();
  for (const entry of entries) count(tallies, keyOf(entry), entry.cents);
  return tallies;
}

export function tallyByFund(entries: readonly Entry[]): Map<number, Tally> {
  const tallies = new Map<number, Tally>();
  for (const { lines } of entries) for (const line of lines) count(tallies, line.FundId, centsIn(line));
  return tallies;
}

function count<Key>(tallies: Map<Key, Tally>, key: Key, cents: number): void {
  const tally = tallies.get(key) ?? { cents: 0, count: 0 };
  tally.cents += cents;
  tally.count++;
  tallies.set(key, tally);
}

/** An empty choice lets everything through. */
function among(ids: readonly number[]): (id: number) => boolean {
  const chosen = new Set(ids);
  return (id) => !chosen.size || chosen.has(id);
}

function giverTest(call: Call, filter: Filter): (gift: Readonly<Gift>, person: Readonly<Person> | undefined) => boolean {
  const [isChosen, isAddressed] = [among(filter.Members), among(addressedIds(call, filter))];
  const isNamed = typedTest(cleanText(filter.SearchText));
  const wantsEmail = filter.Email === ContributionsEmailFilter.HasEmail;
  return ({ Guest }, person) =>
    isChosen(person?.Id ?? 0) &&
    isAddressed(person?.Id ?? 0) &&
    isOfType(filter.SearchType, person) &&
    (!filter.Groups.length || !!person?.GroupIds.some((id) => filter.Groups.includes(id))) &&
    (!filter.Email || (!person?.UnsubscribeEmails && !!(person ?? Guest)?.Email) === wantsEmail) &&
    isNamed(person ? cleanName(person, call.churchService) : cleanText(Guest?.Name ?? ''));
}

function isOfType(type: ContributionSearchType, person: Readonly<Person> | undefined): boolean {
  if (type === ContributionSearchType.All) return true;
  if (type === ContributionSearchType.Anonymous) return !person;
  return person?.IsContact === (type === ContributionSearchType.Contact);
}

/** Whose gifts a statement for one person holds. */
function addressedIds(call: Call, { MemberId, IncludeFamilyMembers }: Filter): number[] {
  if (!MemberId) return [];
  const { Id, FamilyId } = call.person(MemberId);
  return [Id, ...(IncludeFamilyMembers && FamilyId ? relativesOf(call, FamilyId).map((relative) => relative.Id) : [])];
}
