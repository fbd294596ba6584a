import encodeQR from 'qr';
import { MemberFieldConfiguration } from '@app/core/state/member-fields';
import type { Addressee } from '../communication/addressees';
import { placeholderFiller } from '../communication/placeholders';
import { isLeftToRight, withDirection } from '../communication/with-direction';
import { Download } from '../framework/answer';
import { Call } from '../framework/call';
import * as is from '../framework/schema';
import { Cell, dayCell, spreadsheet } from '../framework/spreadsheet';
import { escapeHtml, Text } from '../framework/text';
import { familyEntries, singleEntries } from './family-entries';
import { fieldName } from './field-names';
import { SystemField } from './field-parts';
import { fieldText, isDay, valueText } from './field-text';
import { fieldConfigurations } from './member-fields';
import { fullName } from './names';
import { valueOf } from './own-fields';
import { argumentsOf, Chosen, PeopleRequest } from './people-request';
import { Person } from './records';

type Request = Partial<PeopleRequest>;

/** What no cell can show. */
const NO_COLUMNS = ['Photo', 'Note', 'FamilyMember', 'Address'];

const FILE_NAMES = {
  table: { en: 'People', ar: 'الأشخاص' },
  codes: { en: 'QR Codes.html', ar: 'رموز QR.html' },
  letters: { en: 'Letters.html', ar: 'الخطابات.html' },
} satisfies Record<string, Text>;

const PAGE_STYLE = `
  @page { margin: 16mm 18mm; }
  @media screen { section { max-inline-size: 174mm; margin: 16mm auto; } }
  body { font: 15px Arial, sans-serif; }
  figure { display: inline-block; inline-size: 150px; margin: 12px; text-align: center; break-inside: avoid; }
  section + section { break-before: page; }
  section:not([dir]) > :not([dir]) { unicode-bidi: plaintext; }
  section tr:last-child { break-before: avoid; }
  section :is(img, table) { max-width: 100%; }
  section img { height: auto !important; }
  section :is(col, td, th):not([style*='%']) { width: auto !important; }
`;

export function exportTable(call: Call, chosen: Chosen, request: Request): Download {
  const fields = shownFields(call).filter((field) => !NO_COLUMNS.includes(field.ColumnKeyString));
  const rows = entries(call, chosen, request).map((entry) =>
    fields.map((field) => (field.ColumnKeyString === 'Name' ? entry.name : cellOf(call, entry.person, field))),
  );
  return spreadsheet(call, FILE_NAMES.table, [fields.map((field) => fieldName(call, field)), ...rows]);
}

/** A page with the code of each person, which holds the person's id. */
export function exportQrCodes(call: Call, chosen: Chosen, request: Request): Download {
  const figures = entries(call, chosen, request).map(
    ({ person, name }) => `<figure>${encodeQR(String(person.Id), 'svg')}<figcaption>${escapeHtml(name)}</figcaption></figure>`,
  );
  return printablePage(call, FILE_NAMES.codes, figures);
}

/** The letter once for each person, with the person's values in the places that the template names, such as "[FULL_NAME]". */
export function exportLetters(
  call: Call,
  chosen: readonly Addressee[],
  request: Request,
  moreValues?: (index: number) => Record<string, string>,
): Download {
  const { template } = argumentsOf(request, is.record({ template: is.html }));
  const [letter, fill] = [withDirection(template), placeholderFiller(call, 'html')];
  // An Arabic office also writes in English.
  const section = isLeftToRight(template) ? '<section dir="ltr">' : '<section>';
  const letters = chosen.map((one, index) => `${section}${fill(letter, one, moreValues?.(index))}</section>`);
  return printablePage(call, FILE_NAMES.letters, letters);
}

function entries(call: Call, chosen: Chosen, request: Request) {
  const { groupByFamily } = argumentsOf(request, is.record({ groupByFamily: is.flag }));
  return groupByFamily ? familyEntries(call, chosen) : singleEntries(call, chosen);
}

function shownFields({ store, churchService, access }: Call): MemberFieldConfiguration[] {
  return fieldConfigurations(store, churchService, access!.role).filter((field) => field.CanRead);
}

function textOf(
  call: Call,
  person: Readonly<Person>,
  { IsCustomField, ColumnKeyString, FieldConfigurationDto: dto }: MemberFieldConfiguration,
) {
  if (IsCustomField) return valueText(valueOf(person, dto.ChurchServiceMemberFieldId), dto.MemberFieldListValues);
  if (ColumnKeyString === 'Name') return fullName(person.Name, call.churchService);
  return fieldText(call, person, ColumnKeyString as SystemField);
}

function cellOf(call: Call, person: Readonly<Person>, field: MemberFieldConfiguration): Cell {
  const number = field.IsCustomField && valueOf(person, field.FieldConfigurationDto.ChurchServiceMemberFieldId);
  if (typeof number === 'number') return number;
  const text = textOf(call, person, field);
  return isDay(text) ? dayCell(text) : text;
}

/** A file to print; each `<section>` begins a sheet. */
export function printablePage(call: Call, name: Text, blocks: string[]): Download {
  const direction = call.language === 'ar' ? 'rtl' : 'ltr';
  const head = [
    `<!doctype html><html dir="${direction}"><meta charset="utf-8">`,
    // A letter's template is markup that anybody of the staff may have stored; nothing in it may run.
    `<meta http-equiv="Content-Security-Policy" content="script-src 'none'; object-src 'none'">`,
    // The file is opened from the disk, and its pictures lie at the service.
    `<base href="${escapeHtml(call.origin)}/"><style>${PAGE_STYLE}</style>`,
    // A browser that prints into a file names it so.
    `<title>${escapeHtml(call.say(name).replace(/\.html$/, ''))}</title>`,
  ].join('');
  return new Download(call.say(name), 'text/html; charset=utf-8', `${head}${blocks.join('\n')}</html>`);
}
