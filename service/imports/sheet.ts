import { Refusal } from '../framework/answer';
import { Call } from '../framework/call';
import { dayInWords } from '../framework/days';
import { inEachLanguage } from '../framework/own-words';
import type { Workbook } from '../framework/read-spreadsheet';
import { Text, Values } from '../framework/text';
import { cleanText } from '../people/search';
import { swappedDate } from './cells';

const MOST_ROWS = 50_000;
const MOST_FINDINGS = 200;

const texts = {
  empty: { en: 'This file has no rows to import.', ar: 'لا يحتوي هذا الملف على صفوف للاستيراد.' },
  tooLong: {
    en: 'This file has more than {count} rows. Please split it into several files.',
    ar: 'يحتوي هذا الملف على أكثر من {count, plural, one{صف واحد} two{صفين} few{# صفوف} many{# صفًا} other{# صف}}. من فضلك قسّمه إلى عدة ملفات.',
  },
  severalSheets: {
    en: 'This file has several sheets with the same headings. Please put all rows on the first sheet, or upload one file for each.',
    ar: 'يحتوي هذا الملف على عدة أوراق بالعناوين نفسها. من فضلك ضع كل الصفوف في الورقة الأولى أو ارفع ملفًا لكل ورقة.',
  },
  noColumn: {
    en: 'This file has no column "{name}". Please fill in the template and keep its first row.',
    ar: 'لا يحتوي هذا الملف على عمود "{name}". من فضلك املأ النموذج واحتفظ بصفه الأول.',
  },
  twoColumns: {
    en: 'This file has the column "{name}" twice. Please keep only one.',
    ar: 'يحتوي هذا الملف على العمود "{name}" مرتين. من فضلك احتفظ بواحد فقط.',
  },
  shifted: {
    en: 'Row {row} has more cells than there are headings. A cell with a comma in it needs quotation marks.',
    ar: 'عدد خلايا الصف {row} أكبر من عدد العناوين. الخلية التي تحتوي على فاصلة تحتاج إلى علامتي تنصيص.',
  },
  row: { en: 'Row {row}: {text}', ar: 'الصف {row}: {text}' },
  leftOut: { en: 'Row {row} is left out: {text}', ar: 'لن يُستورد الصف {row}: {text}' },
  swapped: {
    en: 'Please check the dates: day and month may have changed places in some, such as {day}, since a spreadsheet program has not read "{text}" as a date.',
    ar: 'من فضلك راجع التواريخ: قد يكون اليوم والشهر تبادلا موضعيهما في بعضها، مثل {day}، لأن برنامج الجداول لم يتعرف على "{text}" كتاريخ.',
  },
  more: { en: '… and {count} more', ar: '… وغيرها: {count}' },
} satisfies Record<string, Text>;

export const PERSON_HEADINGS = {
  id: { en: 'Person ID', ar: 'رقم الشخص' },
  name: { en: 'Name', ar: 'الاسم' },
} satisfies Record<string, Text>;

/** A row's cells by their column's name, and its number as the spreadsheet program shows it. */
export type Row<Column extends string> = Record<Column, string> & { row: number };

export interface Sheet<Column extends string> {
  rows: Row<Column>[];
  /** The columns with other headings; their cells are in the order of `rows`. */
  others: { heading: string; cells: string[] }[];
}

/** Finds the columns by their headings, in any order and whichever language the template was downloaded in. */
export function readSheet<Column extends string>(
  call: Call,
  sheets: Workbook,
  headings: Record<Column, Text>,
  required: NoInfer<Column>[],
): Sheet<Column> {
  const wordsFor = (column: Column) => inEachLanguage(headings[column]).map(cleanText);
  const cells = sheetWith(sheets, required.map(wordsFor));
  const [first, ...filled] = cells.map((row, index) => ({ cells: row, row: index + 1 })).filter((row) => row.cells.some(Boolean));
  if (!first) throw new Refusal(texts.empty);
  const found = first.cells.map(cleanText);
  const places = new Map(
    (Object.keys(headings) as Column[]).map((column) => {
      const words = wordsFor(column);
      const [place = -1, second] = found.flatMap((heading, index) => (words.includes(heading) ? index : []));
      if (second) throw new Refusal(texts.twoColumns, { name: call.say(headings[column]) });
      return [column, place];
    }),
  );
  const missing = required.find((column) => places.get(column)! < 0);
  if (missing) throw new Refusal(texts.noColumn, { name: call.say(headings[missing]) });
  if (!filled.length) throw new Refusal(texts.empty);
  if (filled.length > MOST_ROWS) throw new Refusal(texts.tooLong, { count: MOST_ROWS });
  // In a .csv file an amount of 1,250 without quotation marks would be read as 1.
  const shifted = filled.find((one) => one.cells.slice(found.length).some(Boolean));
  if (shifted) throw new Refusal(texts.shifted, { row: shifted.row });
  const known = [...places];
  return {
    rows: filled.map(
      (one) =>
        ({
          ...Object.fromEntries(known.map(([column, place]) => [column, one.cells[place] ?? ''])),
          row: one.row,
        }) as Row<Column>,
    ),
    others: first.cells.flatMap((heading, place) =>
      heading && !known.some((one) => one[1] === place) ? { heading, cells: filled.map((one) => one.cells[place] ?? '') } : [],
    ),
  };
}

/** The sheet that has a heading out of each group, wherever it stands among notes and lists to choose from. */
function sheetWith(sheets: Workbook, required: string[][]): string[][] {
  const meant = sheets.filter((rows) => {
    const found = rows.find((row) => row.some(Boolean))?.map(cleanText) ?? [];
    return required.every((words) => words.some((word) => found.includes(word)));
  });
  const filled = meant.filter((rows) => rows.length > 1);
  // A sheet for each year would be lost unseen.
  if (filled.length > 1) throw new Refusal(texts.severalSheets);
  return filled[0] ?? meant[0] ?? sheets[0];
}

/** Why a row can't be imported. It is a plain value, since a file may have thousands of them. */
export class Fault {
  constructor(
    readonly text: Text,
    readonly values: Values = {},
  ) {}
}

/** A cell may hold a whole page, and may run the other way than the sentence. */
export function quoted(cell: string): string {
  return `\u2068${cell.slice(0, 80)}\u2069`;
}

/** A remark on a column of dates, or none. */
export function swappedDates(call: Call, column: readonly string[]): string[] {
  const found = swappedDate(column, call.today);
  if (!found) return [];
  const day = quoted(dayInWords(found.day, call.language));
  return [call.say(texts.swapped, { day, text: quoted(found.text) })];
}

/** The remarks on a file's rows. */
export class Findings {
  private readonly lines: string[] = [];
  private unlisted = 0;

  constructor(private readonly call: Call) {}

  get all(): string[] {
    return this.unlisted ? [...this.lines, this.call.say(texts.more, { count: this.unlisted })] : this.lines;
  }

  remark(row: number, text: Text, values?: Values): void {
    this.add(texts.row, row, text, values);
  }

  leaveOut(row: number, { text, values }: Fault): void {
    this.add(texts.leftOut, row, text, values);
  }

  private add(frame: Text, row: number, text: Text, values: Values = {}): void {
    const shown = Object.entries(values).map(([name, value]) => [name, quoted(String(value))]);
    if (this.lines.length === MOST_FINDINGS) this.unlisted++;
    else this.lines.push(this.call.say(frame, { row, text: this.call.say(text, Object.fromEntries(shown)) }));
  }
}
