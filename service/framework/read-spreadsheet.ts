import { Refusal } from './answer';
import type { Call } from './call';
import { Method, postLarge, Right } from './method';
import { checkExtent, checkXlsx, formulaError } from './spreadsheet-limits';
import { StoredFile } from './store';
import { Text } from './text';

const texts = {
  oldFormat: {
    en: 'This file is in the old .xls format or has a password. Open it, choose "Save As", save it as .xlsx without a password and upload that.',
    ar: 'هذا الملف بصيغة ‎.xls القديمة أو محمي بكلمة مرور. افتحه واختر "حفظ باسم" واحفظه بصيغة ‎.xlsx دون كلمة مرور ثم ارفعه.',
  },
  unreadable: {
    en: 'This file could not be read. Please upload an .xlsx or a .csv file.',
    ar: 'تعذرت قراءة هذا الملف. من فضلك ارفع ملفًا بصيغة ‎.xlsx أو ‎.csv.',
  },
  notUnicode: {
    en: 'The letters of this file could not be read. Save it as "CSV UTF-8" or as .xlsx and upload that.',
    ar: 'تعذرت قراءة حروف هذا الملف. احفظه بصيغة "CSV UTF-8" أو ‎.xlsx ثم ارفعه.',
  },
  tooLarge: {
    en: 'This file is larger than {size} MB. Please split it into several files.',
    ar: 'حجم هذا الملف أكبر من {size} ميجابايت. من فضلك قسّمه إلى عدة ملفات.',
  },
} satisfies Record<string, Text>;

const MOST_MEGABYTES = 10;
/** In one cell; without a limit the pattern that reads it runs out of stack. */
const MOST_QUOTES = 10_000;
const FORMULA_ERROR = /^(#(N\/A|REF!|VALUE!|DIV\/0!|NAME\?|NUM!|NULL!)|Err:\d{3})$/;

/** The first bytes of each format; the ending of a file's name often lies. */
const SIGNATURES = { xlsx: [0x50, 0x4b], xls: [0xd0, 0xcf, 0x11, 0xe0], utf16: [0xff, 0xfe] };

/** The rows of each sheet; a .csv file has one. */
export type Workbook = string[][][];

/** A method that takes an uploaded spreadsheet. */
export function postSpreadsheet(right: Right, run: (call: Call, sheets: Workbook) => unknown): Method {
  const sheetsOf = (call: Call) => call.awaited('rows', () => readWorkbook(call.files[0]));
  // Up to twice as much is read, as whoever sends it gets better advice here.
  return postLarge(2 * MOST_MEGABYTES, right, (call) => run(call, sheetsOf(call)));
}

/** The rows of the first sheet. */
export async function readSpreadsheet(file: StoredFile): Promise<string[][]> {
  return (await readWorkbook(file))[0];
}

/**
 * An .xlsx or a .csv file. Every cell is a trimmed text; a date is "YYYY-MM-DD", with a
 * time "YYYY-MM-DDTHH:mm:ss". Empty rows in the middle stay, so that a message can name the row as the person sees it.
 */
async function readWorkbook(file: StoredFile | undefined): Promise<Workbook> {
  if (!file) throw new Refusal(texts.unreadable);
  if (file.bytes.length > MOST_MEGABYTES * 2 ** 20) throw new Refusal(texts.tooLarge, { size: MOST_MEGABYTES });
  const is = (format: keyof typeof SIGNATURES) => SIGNATURES[format].every((byte, index) => file.bytes[index] === byte);
  if (is('xls')) throw new Refusal(texts.oldFormat);
  if (is('xlsx')) return readXlsx(Buffer.from(file.bytes));
  if (!/\.csv$/i.test(file.name)) throw new Refusal(texts.unreadable);
  return [parseCsv(decode(file.bytes, is('utf16') ? 'utf-16le' : 'utf-8'))];
}

async function readXlsx(bytes: Buffer): Promise<Workbook> {
  const { default: readSheets } = await import('read-excel-file/node');
  try {
    checkXlsx(bytes);
    return (await readSheets(bytes)).map(({ data }) => data.map((row) => row.map(cellText)));
  } catch (error) {
    throw error instanceof Refusal ? error : new Refusal(texts.unreadable);
  }
}

function cellText(value: unknown): string {
  if (!(value instanceof Date)) return String(value ?? '').trim();
  // A time is stored as a fraction of a day and can come back a millisecond short.
  const wholeSeconds = new Date(Math.round(value.getTime() / 1000) * 1000);
  return wholeSeconds.toISOString().slice(0, 19).replace('T00:00:00', '');
}

/** Guessing another encoding would store garbled names. */
function decode(bytes: Uint8Array, encoding: string): string {
  try {
    return new TextDecoder(encoding, { fatal: true }).decode(bytes);
  } catch {
    throw new Refusal(texts.notUnicode);
  }
}

function parseCsv(text: string): string[][] {
  const separator = separatorOf(text);
  const cell = new RegExp(
    `(?:"([^"]*(?:""[^"]*){0,${MOST_QUOTES}})"|(?!")([^${separator}\\r\\n]*))(${separator}|\\r\\n|\\r|\\n|$)`,
    'y',
  );
  const rows: string[][] = [[]];
  for (let widest = 0; ;) {
    const match = cell.exec(text);
    if (!match) throw new Refusal(texts.unreadable);
    const [, quoted, plain, end] = match;
    const value = (quoted?.replaceAll('""', '"') ?? plain).trim();
    if (FORMULA_ERROR.test(value)) throw formulaError(rows.length);
    widest = Math.max(widest, rows.at(-1)!.push(value));
    checkExtent(rows.length, widest);
    if (!end) break;
    if (end !== separator) rows.push([]);
  }
  return rows.slice(0, rows.findLastIndex((row) => row.some(Boolean)) + 1);
}

/** Where the comma is the decimal sign, spreadsheets write semicolons. */
function separatorOf(text: string): string {
  const headings = /[^\r\n]+/.exec(text)?.[0] ?? '';
  const count = (sign: string) => headings.replace(/"[^"]*"/g, '').split(sign).length;
  return [',', ';', '\t'].reduce((best, sign) => (count(sign) > count(best) ? sign : best));
}
