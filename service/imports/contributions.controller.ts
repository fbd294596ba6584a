import type { ImportContributionsSummaryDto } from '@app/admin/imports/records/import-records';
import { sumMoney } from '@app/core/utilities/money';
import { addBatch, recordGift } from '../contributions/books';
import { HEADINGS } from '../contributions/headings';
import { moneyText } from '../contributions/money-text';
import { funds } from '../contributions/records';
import { mayAdd } from '../contributions/rights';
import { Success } from '../framework/answer';
import { Call } from '../framework/call';
import { Controller, download, get } from '../framework/method';
import { postSpreadsheet } from '../framework/read-spreadsheet';
import { spreadsheet } from '../framework/spreadsheet';
import { Text } from '../framework/text';
import { addNamedPerson, firstNameFirst } from '../people/named-person';
import { recordChanges } from '../people/revisions';
import { cleanText } from '../people/search';
import { GIFT_COLUMNS, GiftPlan, GiftSheet, PlannedGift } from './gift-plan';
import { readSheet } from './sheet';
import { UploadShelf } from './uploads';

const texts = {
  imported: { en: 'Contributions imported: {count} ({amount}).', ar: 'عدد التبرعات التي تم استيرادها: {count} ({amount}).' },
} satisfies Record<string, Text>;

const shelf = new UploadShelf<GiftSheet>('contributions');
const planOf = (call: Call, sheet: GiftSheet) => new GiftPlan(call, sheet);

export const contributionImport: Controller = {
  ExportTemplate: download(mayAdd, (call) =>
    spreadsheet(call, HEADINGS.contributions, [Object.values(GIFT_COLUMNS).map((heading) => call.say(heading))]),
  ),

  UploadDataFile: postSpreadsheet(mayAdd, (call, sheets) => {
    const { rows, others } = readSheet(call, sheets, GIFT_COLUMNS, ['date', 'amount', 'name']);
    const names = new Set(call.records(funds).map(({ Name }) => cleanText(Name)));
    const [shares, unread] = [true, false].map((isFund) =>
      others.filter(({ heading, cells }) => cells.some(Boolean) && names.has(cleanText(heading)) === isFund),
    );
    shelf.keep(call, {
      rows: rows.map((row, index) => ({
        ...row,
        shares: shares.map(({ heading, cells }): [string, string] => [heading, cells[index]]),
      })),
      unread: unread.map(({ heading }) => heading),
    });
    return true;
  }),

  GetImportContributionsSummary: get(mayAdd, (call): ImportContributionsSummaryDto => {
    const { toStore, warnings, errors } = shelf.preview(call, planOf);
    const {
      people = [],
      contacts = [],
      anonymous = [],
    } = Object.groupBy(toStore.gifts, ({ giver }) => {
      if (giver === null) return 'anonymous';
      return typeof giver === 'string' || call.person(giver).IsContact ? 'contacts' : 'people';
    });
    const giversOf = (gifts: PlannedGift[]) => new Set(gifts.map(({ giver }) => giver)).size;
    return {
      Contributions: toStore.gifts.length,
      ContributionsAmount: totalOf(call, toStore.gifts),
      People: giversOf(people),
      PeopleContributions: people.length,
      PeopleContributionsAmount: totalOf(call, people),
      Contacts: giversOf(contacts),
      ContactsContributions: contacts.length,
      ContactsContributionsAmount: totalOf(call, contacts),
      AnonymousContributors: anonymous.length,
      AnonymousAmount: totalOf(call, anonymous),
      FundsToBeCreated: toStore.newFunds.length,
      NewContacts: toStore.newContacts.length,
      Warnings: warnings,
      Errors: errors,
    };
  }),

  ImportContributions: get(mayAdd, (call) => {
    const planned = shelf.takeAsPreviewed(call, planOf);
    if (planned.gifts.length) store(call, planned);
    const values = { count: planned.gifts.length, amount: totalOf(call, planned.gifts) };
    return new Success(values.count, { message: texts.imported, values });
  }),
};

function totalOf(call: Call, gifts: PlannedGift[]): string {
  return moneyText(sumMoney(gifts.map(({ amount }) => amount)), call.churchService);
}

/** The gifts get a batch of their own, by which a wrong import can be found and deleted. */
function store(call: Call, { gifts, newFunds, newContacts }: GiftPlan['toStore']): void {
  const ChurchServiceId = call.churchService.Id;
  const needsDefault = !call.records(funds).some(({ IsDefault }) => IsDefault);
  const fundIds = new Map(
    newFunds.map(([key, Name], index) => [
      key,
      call.store.add(funds, { ChurchServiceId, Name, Number: '', IsTaxDeductible: true, IsDefault: needsDefault && index === 0 })
        .Id,
    ]),
  );
  const contactIds = new Map(
    newContacts.map(([key, { name, email, mobile }]) => {
      const contact = addNamedPerson(call, firstNameFirst(name), { Email: email, Mobile: mobile || null, IsContact: true });
      recordChanges(call, 'create', undefined, contact);
      return [key, contact.Id];
    }),
  );
  const batch = addBatch(call.store, ChurchServiceId, {
    Date: call.today,
    IsClosed: true,
    ImportedBy: call.user.Id,
  });
  for (const { amount, fund, lines = [], giver, ...details } of gifts) {
    recordGift(call.store, ChurchServiceId, {
      ...details,
      BatchId: batch.Id,
      MemberId: typeof giver === 'string' ? contactIds.get(giver) : giver,
      Lines: lines.length ? lines : [{ FundId: typeof fund === 'string' ? fundIds.get(fund)! : fund, Amount: amount }],
    });
  }
}
