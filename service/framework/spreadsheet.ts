import type { CellObject } from 'write-excel-file/node';
import { dateFormats, TimeFormatMode } from '@app/admin/records/church-service-settings';
import { Download } from './answer';
import type { Call } from './call';
import { Text } from './text';

export const XLSX_TYPE = 'application/vnd.openxmlformats-officedocument.spreadsheetml.sheet';

/** A text is always stored as a text, so one that begins like a formula never runs. */
export type Cell = string | number | boolean | null | undefined | FormattedCell;

interface FormattedCell {
  value: Date | number;
  format: string;
}

/** Stand for the church's own ways to write a day and a time. */
const DAY = 'day';
const MOMENT = 'moment';

/** A spreadsheet program writes a truth value in its own language and capitals. */
export const yesOrNo = {
  true: { en: 'Yes', ar: 'نعم' },
  false: { en: 'No', ar: 'لا' },
} satisfies Record<string, Text>;

const COLUMN_WIDTH = { least: 10, moment: 20, most: 60 };

/** What XML has no way to write: a spreadsheet program would call the whole file damaged. */
const UNWRITABLE = /[\u0000-\u0008\u000B\u000C\u000E-\u001F\uFFFE\uFFFF]/g;
const LONGEST_TEXT = 32_767;

/** A local day, "YYYY-MM-DD", as a date that can be sorted and counted with. */
export function dayCell(day: string | null | undefined): Cell {
  return dateCell(day?.slice(0, 10), DAY);
}

/** A local moment, "YYYY-MM-DDTHH:mm:ss". */
export function momentCell(moment: string | null | undefined): Cell {
  return dateCell(moment?.slice(0, 19), MOMENT);
}

/** Money in whole units, such as 12.5, shown with two decimals. */
export function amountCell(amount: number | null | undefined): Cell {
  return amount === null || amount === undefined ? null : { value: amount, format: '#,##0.00' };
}

/** Spreadsheets know no time zones and the library counts in UTC, so the local time is handed over as UTC. */
function dateCell(text: string | undefined, format: string): Cell {
  if (!text) return null;
  const value = new Date(`${text}Z`);
  // Spreadsheets have no dates before 1900.
  return value.getUTCFullYear() >= 1900 ? { value, format } : text;
}

/** A table as an .xlsx file; the first row holds the headings. `name` comes without the ending. */
export function spreadsheet(call: Call, name: Text | string, [headings, ...cells]: Cell[][]): Download {
  const rows = cells.map((row) => row.map((cell) => (typeof cell === 'boolean' ? call.say(yesOrNo[`${cell}`]) : cell)));
  const day = dateFormats[call.churchService.DateFormatMode].toLowerCase();
  const time = call.churchService.TimeFormatMode === TimeFormatMode.TwelveHoursFormat ? 'hh:mm AM/PM' : 'hh:mm';
  const formats = { [DAY]: day, [MOMENT]: `${day} ${time}` };
  const data = [
    headings.map((cell) => ({ ...written(cell, formats), fontWeight: 'bold' as const })),
    ...rows.map((row) => row.map((cell) => written(cell, formats))),
  ];
  const options = {
    stickyRowsCount: 1,
    rightToLeft: call.language === 'ar',
    columns: headings.map((heading, column) => ({ width: widthOf([heading, ...rows.map((row) => row[column])]) })),
  };
  return new Download(`${typeof name === 'string' ? name : call.say(name)}.xlsx`, XLSX_TYPE, async () => {
    const { default: writeExcelFile } = await import('write-excel-file/node');
    return writeExcelFile(data, options).toBuffer();
  });
}

function written(cell: Cell, formats: Record<string, string>): CellObject | null {
  if (cell === null || cell === undefined || cell === '') return null;
  if (typeof cell === 'string') return { type: String, value: cell.replace(UNWRITABLE, '').slice(0, LONGEST_TEXT) };
  return typeof cell === 'object' ? { ...cell, format: formats[cell.format] ?? cell.format } : { value: cell };
}

function widthOf(cells: Cell[]): number {
  const longest = cells.reduce<number>((most, cell) => Math.max(most, lengthOf(cell)), COLUMN_WIDTH.least);
  return Math.min(longest + 2, COLUMN_WIDTH.most);
}

function lengthOf(cell: Cell): number {
  if (!cell || typeof cell !== 'object') return String(cell ?? '').length;
  return cell.format === MOMENT ? COLUMN_WIDTH.moment : COLUMN_WIDTH.least + 2;
}
