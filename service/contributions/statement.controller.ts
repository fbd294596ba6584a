import { Constants } from '@app/core/constants/constants';
import { BulkOperationType, ContributionSearchType, FieldType } from '@app/core/enums/enums';
import type { StatementEmailDefaults } from '@app/giving/contributions/records/answers';
import { ContributionsEmailFilter, StatementSortBy } from '@app/giving/contributions/records/enums';
import { Addressee } from '../communication/addressees';
import { placeholderFields } from '../communication/placeholders';
import { addressBook, APPENDED_HTML, send } from '../communication/send';
import { Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { Controller, download, get, post, postWithPictures, Right } from '../framework/method';
import * as is from '../framework/schema';
import { escapeHtml, Text } from '../framework/text';
import { printablePage } from '../people/list-exports';
import { argumentsOf } from '../people/people-request';
import { printRecords } from '../people/print-records';
import { Giver, giversOf, groupKey } from './givers';
import { contributorsOf, entriesFor, Entry, Filter, giverKey, isVisible, sentFilter } from './ledger';
import { statementWordings } from './records';
import { mayEdit, mayRead } from './rights';
import { addresseeOf, envelopeFinder, ownStatement, STATEMENT_FIELDS, statementTemplate, statementWriter } from './statement';

const { Constructs, Permissions } = Constants.Security;
const { All, HasEmail } = ContributionsEmailFilter;

const texts = {
  file: { en: 'Statements.html', ar: 'كشوف العطاء.html' },
  subject: { en: 'Your giving statement', ar: 'كشف عطائك' },
  greeting: { en: 'Dear [FIRST_NAME],', ar: 'مرحبًا [FIRST_NAME]،' },
  body: { en: 'Thank you for your support. Your giving statement follows below.', ar: 'نشكرك على دعمك. تجد كشف عطائك أدناه.' },
  saved: { en: 'The statement was saved.', ar: 'تم حفظ الكشف.' },
  incomplete: { en: 'An e-mail needs a subject and a text.', ar: 'تحتاج الرسالة إلى موضوع ونص.' },
  nobody: { en: 'Nobody gave anything that this filter covers.', ar: 'لا توجد تبرعات تطابق هذا البحث.' },
  noAddress: {
    en: 'None of these givers can be reached by e-mail.',
    ar: 'لا يمكن مراسلة أي من هؤلاء المتبرعين بالبريد الإلكتروني.',
  },
  sent: { en: 'Statements sent: {count} of {all}.', ar: 'عدد الكشوف المرسلة: {count} من {all}.' },
} satisfies Record<string, Text>;

const mayReadAnd =
  (permission: string): Right =>
  (call) =>
    mayRead(call) && call.may(Constructs.Members, permission);

export const statements: Controller = {
  GetContributionStatement: get(mayRead, (call) => ({
    Template: statementTemplate(call),
    Fields: [
      ...Object.entries(STATEMENT_FIELDS).map(([Description, name]) => ({
        FieldType: FieldType.Contribution,
        Value: call.say(name),
        Description,
      })),
      ...placeholderFields(call),
    ],
  })),

  SaveContributionStatementTemplate: postWithPictures(mayEdit, (call) => {
    const Template = ownStatement(call.read(is.text(10_000_000)));
    const [stored] = call.records(statementWordings);
    if (stored) call.store.save(statementWordings, { ...stored, Template });
    else call.store.add(statementWordings, { ChurchServiceId: call.churchService.Id, Template });
    return new Success(true, { message: texts.saved });
  }),

  PrintContributionStatement: download(mayRead, (call) => {
    const filter = call.read(sentFilter);
    const { sortBy } = argumentsOf(filter, is.record({ sortBy: is.oneOf(StatementSortBy, StatementSortBy.FirstName) }));
    const write = statementWriter(call, filter);
    const pages = someGivers(call, filter)
      .sort(orderOf(call, sortBy))
      .map((giver) => `<section>${withRunningHead(giver.name, write(giver))}</section>`);
    return printablePage(call, texts.file, pages);
  }),

  InitContributionStatementEmail: get(mayRead, (call): StatementEmailDefaults => ({
    DefaultStatementEmailSubject: call.say(texts.subject),
    DefaultStatementEmailTemplate: `<p>${call.say(texts.greeting)}</p><p>${call.say(texts.body)}</p>`,
  })),

  SendContributionStatementEmail: post(mayReadAnd(Permissions.Email), (call) => {
    const filter = call.read(sentFilter);
    const { EmailSubject: Subject, EmailBody: Body } = call.read(is.record({ EmailSubject: is.text(), EmailBody: is.html }));
    if (!Subject || !Body) throw new Refusal(texts.incomplete);
    const givers = someGivers(call, filter);
    const addressOf = addressBook(call.store, 'mail');
    const giverAt = new Map<Addressee, Giver>();
    for (const giver of givers) {
      const reader = readersOf(call, giver, filter).find(addressOf);
      if (reader) giverAt.set(reader, giver);
    }
    if (!giverAt.size) throw new Refusal(texts.noAddress);
    const write = statementWriter(call, filter);
    const direction = call.language === 'ar' ? 'rtl' : 'ltr';
    // The statement isn't kept with the message, which staff without the right to contributions can read.
    const values = (reader: Addressee) => ({
      [APPENDED_HTML]: `<hr><div dir="${direction}">${write(giverAt.get(reader)!)}</div>`,
    });
    send(call, { Kind: 'mail', Subject, Body, values }, [...giverAt.keys()]);
    return new Success(giverAt.size, { message: texts.sent, values: { count: giverAt.size, all: givers.length } });
  }),

  PrintContributionStatementMembersLabels: post(mayReadAnd(Permissions.Export), (call) => {
    const filter = call.read(sentFilter);
    const options = argumentsOf(filter, is.record({ groupByFamily: is.flag, sortByZipCode: is.flag }));
    const ExtraInfo = JSON.stringify({ data: { ...options, includeEnvelopNumber: true } });
    const whole = filter.MemberId ? filter : { ...filter, IncludeFamilyMembers: options.groupByFamily };
    // As the statements usually come: both are put into envelopes.
    const givers = namedGivers(call, whole).sort(orderOf(call, StatementSortBy.FirstName));
    const people = givers.flatMap(({ entries }) => contributorsOf(call, entries));
    return printRecords(call, people, { OperationType: BulkOperationType.MailingLabels, ExtraInfo });
  }),
};

/** Browsers repeat a table's head on every sheet, so that a second one can't get among another giver's. */
function withRunningHead(name: string, statement: string): string {
  const head = `<td style="padding:0 0 12px;color:#555;font-size:12px;text-align:end"><bdi>${escapeHtml(name)}</bdi></td>`;
  return `<table style="width:100%;border-spacing:0"><thead><tr>${head}</tr></thead><tr><td style="padding:0">${statement}</td></tr></table>`;
}

function someGivers(call: Call, filter: Filter): Giver[] {
  const givers = namedGivers(call, filter);
  if (!givers.length) throw new Refusal(texts.nobody);
  return givers;
}

/** An anonymous gift is on nobody's statement. */
function namedGivers(call: Call, filter: Filter): Giver[] {
  const isOfFamilies = filter.IncludeFamilyMembers && !filter.MemberId;
  const entries = (isOfFamilies ? familyGifts : entriesFor)(call, filter).filter((entry) => giverKey(entry) !== null);
  const givers = giversOf(call, entries, filter.IncludeFamilyMembers ? 'family' : 'person');
  if (!isOfFamilies || !filter.Email) return givers;
  const addressOf = addressBook(call.store, 'mail');
  const hasEmail = (giver: Giver) => readersOf(call, giver, filter).some(addressOf);
  return givers.filter((giver) => hasEmail(giver) === (filter.Email === HasEmail));
}

/** Whomever of a family the filter finds, its statement holds what all of them gave. */
function familyGifts(call: Call, filter: Filter): Entry[] {
  const ofAnybody = { Members: [], Groups: [], SearchText: '', SearchType: ContributionSearchType.All, Email: All };
  const found = new Set(entriesFor(call, { ...filter, Email: All }).map((entry) => groupKey(entry, 'family')));
  return entriesFor(call, { ...filter, ...ofAnybody }).filter((entry) => found.has(groupKey(entry, 'family')));
}

/**
 * Who gets a statement; the first of them who takes e-mails counts, and whoever was archived comes last. It is sent on to
 * another church.
 */
function readersOf(call: Call, giver: Giver, { MemberId }: Filter): Addressee[] {
  if (MemberId) return [call.person(MemberId)];
  if (!giver.person) return [addresseeOf(giver)];
  const parents = [giver.person, giver.spouse]
    .filter((one) => !!one)
    .filter((one) => !one.IsDeleted && isVisible(call, { MemberId: one.Id }));
  return parents.sort((a, b) => Number(a.IsArchived) - Number(b.IsArchived));
}

function orderOf(call: Call, sortBy: StatementSortBy): (a: Giver, b: Giver) => number {
  const envelopeOf = envelopeFinder(call);
  const nameOf = ({ person, name }: Giver) => {
    const parts = person ? [person.Name.FirstName, person.Name.SecondName] : name.split(' ');
    return (sortBy === StatementSortBy.LastName ? parts.reverse() : parts).join(' ');
  };
  const numberOf = (giver: Giver) => (sortBy === StatementSortBy.EnvelopeNumber && envelopeOf(giver)) || Number.MAX_SAFE_INTEGER;
  return (a, b) => numberOf(a) - numberOf(b) || nameOf(a).localeCompare(nameOf(b));
}
