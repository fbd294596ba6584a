import { Call } from '../framework/call';
import { ListAnswer, ListRequest, page } from '../framework/lists';
import { Cell, spreadsheet } from '../framework/spreadsheet';
import { Text } from '../framework/text';

/** One column of an export: its heading, and what a row has in it. */
export type SheetColumn<Row> = [heading: Text, cell: (row: Row) => Cell];

export function sheetOf<Row>(call: Call, name: Text, columns: SheetColumn<Row>[], rows: readonly Row[]) {
  const headings = columns.map(([heading]) => call.say(heading));
  return spreadsheet(call, name, [headings, ...rows.map((row) => columns.map(([, cell]) => cell(row)))]);
}

/** Only the records of the page that is asked for are made into rows. */
export function pageOf<Found, Row>(
  found: readonly Found[],
  request: Partial<ListRequest>,
  rowOf: (one: Found) => Row,
): ListAnswer<Row> {
  const { Data, ...totals } = page(found, request);
  return { ...totals, Data: Data.map(rowOf) };
}

/** Both days belong to the range, and a missing one leaves that end open. `moment` is local. */
export function isWithin(moment: string, first: string | null, last: string | null): boolean {
  const day = moment.slice(0, 10);
  return (!first || day >= first) && (!last || day <= last);
}

export const headings = {
  name: { en: 'Name', ar: 'الاسم' },
  date: { en: 'Date', ar: 'التاريخ' },
  user: { en: 'User', ar: 'المستخدم' },
  status: { en: 'Status', ar: 'الحالة' },
  people: { en: 'People', ar: 'الأشخاص' },
} satisfies Record<string, Text>;

/** Of two entries of the same second, the later one has the higher id. */
export function newestFirst(a: { Id: number; Date: string }, b: { Id: number; Date: string }): number {
  return Number(a.Date < b.Date) - Number(a.Date > b.Date) || b.Id - a.Id;
}
