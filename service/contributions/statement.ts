/*
 * Turns one giver's gifts into a giving statement in HTML. statementWriter prepares the template,
 * the general placeholder filler and the envelope lookup once for a call, then returns a function
 * that can run for many givers. For each giver that function sorts the gifts, adds them up,
 * prepares a value for each key of STATEMENT_FIELDS and puts the values into the template in one
 * pass. A placeholder without a value here goes to the general filler, together with the
 * addressee. A giver must have at least one entry, since the first one is read without a check.
 */
import { toCents } from '@app/core/utilities/money';
import { Addressee } from '../communication/addressees';
import { placeholderFiller } from '../communication/placeholders';
import { Call } from '../framework/call';
import { ownWords, Say } from '../framework/own-words';
import { escapeHtml, Text } from '../framework/text';
import { placeLine } from '../people/address-text';
import { readableFields } from '../people/member-fields';
import { fundTallies } from './charts';
import { dayIn, methodName } from './choices';
import { Giver } from './givers';
import { HEADINGS } from './headings';
import { centsOf, centsText, Filter, giverName } from './ledger';
import { envelopes, funds, paymentMethods, statementWordings } from './records';

/**
 * The values in statementWriter are typed by these keys, so a key added here does not compile
 * until it has a value there. A key must be word characters in square brackets, or the replacement
 * will not find it.
 */
export const STATEMENT_FIELDS = {
  '[GIVER_NAME]': { en: 'Giver or Family Name', ar: 'اسم المتبرع أو الأسرة' },
  '[GIVER_ADDRESS]': { en: 'Giver Address', ar: 'عنوان المتبرع' },
  '[ENVELOPE_NUMBER]': HEADINGS.envelope,
  '[FROM_DATE]': { en: 'Start Date', ar: 'تاريخ البداية' },
  '[TO_DATE]': { en: 'End Date', ar: 'تاريخ النهاية' },
  '[STATEMENT_DATE]': { en: 'Statement Date', ar: 'تاريخ الكشف' },
  '[CONTRIBUTIONS_TABLE]': { en: 'List of Contributions', ar: 'قائمة التبرعات' },
  '[FUNDS_TABLE]': { en: 'Totals by Fund', ar: 'الإجمالي حسب الصندوق' },
  '[TOTAL_AMOUNT]': { en: 'Total Amount', ar: 'المبلغ الإجمالي' },
  '[TAX_DEDUCTIBLE_AMOUNT]': { en: 'Tax Deductible Amount', ar: 'المبلغ المعفى من الضرائب' },
  '[CHURCH_NAME]': { en: 'Church Name', ar: 'اسم الكنيسة' },
  '[CHURCH_ADDRESS]': { en: 'Church Address', ar: 'عنوان الكنيسة' },
} satisfies Record<string, Text>;

/**
 * These sentences hold placeholders themselves. They are part of the template before the
 * replacement runs, so the same pass fills them.
 */
const wording = {
  title: { en: 'Giving statement, [FROM_DATE] to [TO_DATE]', ar: 'كشف العطاء من [FROM_DATE] إلى [TO_DATE]' },
  thanks: {
    en: 'Thank you for your generosity. You gave [TOTAL_AMOUNT] in this period, of which [TAX_DEDUCTIBLE_AMOUNT] is tax deductible.',
    ar: 'نشكرك على سخائك. بلغ عطاؤك في هذه الفترة [TOTAL_AMOUNT]، منها [TAX_DEDUCTIBLE_AMOUNT] معفاة من الضرائب.',
  },
} satisfies Record<string, Text>;

/** Mail readers know no style sheets. */
const CELL = 'padding:3px 8px;border-bottom:1px solid #ddd;text-align:';

/**
 * Taking the translator as a parameter lets one layout serve every language. The envelope number
 * and the statement date are not in this layout, so they show only where a church's own template
 * names them.
 */
function usualTemplate(say: Say): string {
  return [
    '<h2 style="margin:0 0 4px">[CHURCH_NAME]</h2>',
    '<p style="margin:0;padding-bottom:12px;border-bottom:2px solid #444;color:#555">[CHURCH_ADDRESS]</p>',
    '<p style="margin:28px 0"><strong>[GIVER_NAME]</strong><br>[GIVER_ADDRESS]</p>',
    `<h3>${say(wording.title)}</h3><p>${say(wording.thanks)}</p>`,
    '<div>[FUNDS_TABLE]</div><div>[CONTRIBUTIONS_TABLE]</div>',
  ].join('');
}

export const ownStatement = (written: string): string => ownWords(written, usualTemplate);

/** The church's own words, or ours in the reader's language. */
export function statementTemplate(call: Call): string {
  // Only the first stored record counts, and a church without one yields an empty text.
  const stored = call.records(statementWordings)[0]?.Template ?? '';
  // The fallback uses || because an empty text must also lead to the usual template.
  return ownStatement(stored) || usualTemplate((text, values) => call.say(text, values));
}

/**
 * A known person is returned as is, and only otherwise is a guest built from the name and the
 * first gift. The name splits at the spaces: 'Mary Ann Smith' gives 'Mary' and 'Ann Smith', and a
 * single word leaves LastName empty.
 */
export function addresseeOf({ person, name, entries }: Giver): Addressee {
  const Email = entries[0].gift.Guest?.Email ?? '';
  const [FirstName, ...rest] = name.split(' ');
  return person ?? { IsGuest: true, SubmissionId: null, FirstName, LastName: rest.join(' '), Mobile: null, Email };
}

/** Gives the function that finds a giver's envelope number, or 0. */
export function envelopeFinder(call: Call): (giver: Giver) => number {
  // If a member has several envelopes, the last record wins.
  const numbers = new Map(call.records(envelopes).map((one) => [one.MemberId, one.EnvelopeNumber]));
  // The person's own number goes before the spouse's. A missing person is looked up as 0, so the
  // chain needs no separate branch.
  return ({ person, spouse }) => numbers.get(person?.Id ?? 0) ?? numbers.get(spouse?.Id ?? 0) ?? 0;
}

/** Gives the function that writes one giver's statement as HTML. */
export function statementWriter(call: Call, { From, To }: Filter): (giver: Giver) => string {
  const { churchService: church } = call;
  const [template, fill, envelopeOf] = [statementTemplate(call), placeholderFiller(call, 'html'), envelopeFinder(call)];
  const showsAddress = readableFields(call)('AddressLine');
  return (giver) => {
    // The sorted copy leaves the giver's own list as it was. The order also matters below: with no
    // From or To in the filter, the first and last entries supply the dates of the period.
    const entries = giver.entries.toSorted((a, b) => a.gift.Date.localeCompare(b.gift.Date));
    // Deductibility is decided by line, not by gift: a gift of 50 to a deductible fund and 20 to
    // another adds only 50.
    const deductible = entries
      .flatMap(({ lines }) => lines)
      .filter((line) => call.store.get(funds, line.FundId)!.IsTaxDeductible);
    const address = showsAddress && giver.person?.Address.AddressLine ? giver.person.Address : undefined;
    const total = centsText(call, centsOf(entries));
    const fundRows = fundTallies(call, entries).map(({ name, cents }) => [name, centsText(call, cents)]);
    const values: Record<keyof typeof STATEMENT_FIELDS, string> = {
      '[GIVER_NAME]': written(giver.name),
      '[GIVER_ADDRESS]': address ? written(address.AddressLine, address.Flat, placeLine(call, address)) : '',
      '[ENVELOPE_NUMBER]': String(envelopeOf(giver) || ''),
      '[FROM_DATE]': written(dayIn(call, From ?? entries[0].gift.Date)),
      '[TO_DATE]': written(dayIn(call, To ?? entries.at(-1)!.gift.Date)),
      '[STATEMENT_DATE]': written(dayIn(call, call.today)),
      '[CONTRIBUTIONS_TABLE]': giftsTable(call, { ...giver, entries }, total),
      '[FUNDS_TABLE]': table(call, ['fund', 'amount'], fundRows, total),
      '[TOTAL_AMOUNT]': written(total),
      '[TAX_DEDUCTIBLE_AMOUNT]': written(
        centsText(
          call,
          deductible.reduce((sum, line) => sum + toCents(line.Amount), 0),
        ),
      ),
      '[CHURCH_NAME]': written(church.Name),
      '[CHURCH_ADDRESS]': written(church.AddressLine, `${church.AreaName} ${church.ZipCode}`.trim()),
    };
    const addressee = addresseeOf(giver);
    // A function as the replacement keeps dollar signs in amounts literal, where a replacement
    // string would treat some of them as patterns. The ?? lets an empty value, such as a missing
    // envelope number, stay empty instead of going to the general filler.
    return template.replace(/\[\w+\]/g, (place) => values[place as keyof typeof values] ?? fill(place, addressee));
  };
}

/** A family's statement says who gave what. */
function giftsTable(call: Call, { person, spouse, entries }: Giver, total: string): string {
  // Names appear for a couple, or when an entry belongs to someone other than the giver. The same
  // flag must steer both the cells and the column list, or they would shift against each other.
  const namesGivers = !!spouse || entries.some((entry) => entry.person !== person);
  // A gift split over two funds becomes two rows with the same date and method.
  const rows = entries.flatMap((entry) =>
    entry.lines.map(({ FundId, Amount }) => [
      dayIn(call, entry.gift.Date),
      ...(namesGivers ? [giverName(call, entry)] : []),
      call.store.get(funds, FundId)!.Name,
      `${methodName(call, call.store.get(paymentMethods, entry.gift.MethodId)!)} ${entry.gift.CheckNo}`.trim(),
      centsText(call, toCents(Amount)),
    ]),
  );
  return table(call, ['date', ...(namesGivers ? (['name'] as const) : []), 'fund', 'method', 'amount'], rows, total);
}

/**
 * Cells arrive as plain text and are escaped here, so callers must not pass markup. The last
 * column is taken to be the amount and is aligned to the end.
 */
function table(call: Call, columns: (keyof typeof HEADINGS)[], rows: string[][], total: string): string {
  const row = (tag: string, cells: string[]) =>
    `<tr>${cells.map((cell, index) => `<${tag} style="${CELL}${index === columns.length - 1 ? 'end' : 'start'}">${written(cell)}</${tag}>`).join('')}</tr>`;
  const head = row(
    'th',
    columns.map((column) => call.say(HEADINGS[column])),
  );
  // The label and the total take two cells and blanks fill the rest: five columns get three
  // blanks, two columns get none. Fewer than two columns would not fit.
  const foot = row('th', [call.say(HEADINGS.total), ...columns.slice(2).map(() => ''), total]);
  const body = rows.map((cells) => row('td', cells)).join('');
  return `<table style="width:100%;margin:16px 0;border-collapse:collapse;font-size:13px"><thead>${head}</thead>${body}${foot}</table>`;
}

/** Each line keeps its own direction, whatever the page's. */
function written(...lines: string[]): string {
  // Empty parts are dropped before joining, so a missing flat leaves no blank line.
  return lines
    .filter(Boolean)
    .map((line) => `<bdi>${escapeHtml(line)}</bdi>`)
    .join('<br>');
}
