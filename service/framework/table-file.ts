import { Download } from './answer';

/** Tells spreadsheets that the file is Unicode. */
const BYTE_ORDER_MARK = '\uFEFF';

/** Spreadsheets run a cell that begins like a formula; a telephone number does no harm. */
const FORMULA = /^[=+\-@\t\r](?![\d\s()-]*$)/;

/** A table as a file that every spreadsheet opens; the first row holds the headings. */
export function tableFile(name: string, rows: string[][]): Download {
  const lines = rows.map((cells) => cells.map(cell).join(','));
  return new Download(name, 'text/csv; charset=utf-8', BYTE_ORDER_MARK + lines.join('\r\n'));
}

function cell(text: string): string {
  const harmless = FORMULA.test(text) ? `'${text}` : text;
  return /[",\r\n]/.test(harmless) ? `"${harmless.replaceAll('"', '""')}"` : harmless;
}
