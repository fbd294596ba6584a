import { deflateRawSync } from 'node:zlib';
import { readSheet } from 'read-excel-file/node';
import { Call } from './call';
import { readSpreadsheet } from './read-spreadsheet';
import { amountCell, Cell, dayCell, momentCell, spreadsheet } from './spreadsheet';

async function fileOf(rows: Cell[][]) {
  const { name, type, bytes } = spreadsheet(
    { language: 'en', churchService: { DateFormatMode: 0, TimeFormatMode: 0 } } as Call,
    'Gifts',
    rows,
  );
  return { name, type, bytes: await (bytes as () => Promise<Uint8Array>)() };
}

const upload = (name: string, content: string | number[]) => ({ name, type: '', bytes: Buffer.from(content as string) });

/** As much of an .xlsx file as is looked at before it is read. */
function withSheet(rows: string): number[] {
  const head = Buffer.alloc(30);
  const name = 'xl/worksheets/sheet1.xml';
  head.write('PK\x03\x04');
  head.writeUInt16LE(8, 8);
  head.writeUInt16LE(name.length, 26);
  return [...head, ...Buffer.from(name), ...deflateRawSync(`<sheetData>${rows}</sheetData>`)];
}

test('an export keeps dates as dates, amounts as numbers and what looks like a formula as text', async () => {
  const file = await fileOf([
    ['Name', 'Mobile', 'Day', 'Moment', 'Amount', 'Note'],
    ['=1+1', '0100', dayCell('2026-12-31'), momentCell('2026-03-08T02:30:00'), amountCell(12.5), 'مريم\u0000 <b>&'],
  ]);
  expect(file.name).toBe('Gifts.xlsx');
  const [, row] = await readSheet(Buffer.from(file.bytes));
  expect(row).toEqual(['=1+1', '0100', new Date('2026-12-31Z'), expect.any(Date), 12.5, 'مريم <b>&']);
  expect((await readSpreadsheet(file))[1]).toEqual(['=1+1', '0100', '2026-12-31', '2026-03-08T02:30:00', '12.5', 'مريم <b>&']);
});

test.each([
  ['\uFEFFName,Mobile\r\nمريم,0100\r\n', 'Name|Mobile/مريم|0100'],
  ['Name;Amount\n"Stone; ""Noah""\nJr.";12,5', 'Name|Amount/Stone; "Noah"\nJr.|12,5'],
  ['\nA;B\n1,5;2', '/A|B/1,5|2'],
  ['A,B\n\n1,\n,\n', 'A|B//1|'],
])('the CSV file %j is read', async (content, cells) => {
  const rows = await readSpreadsheet(upload('people.csv', content));
  expect(rows.map((row) => row.join('|')).join('/')).toBe(cells);
});

test.each([
  ['old.xlsx', [0xd0, 0xcf, 0x11, 0xe0, 1], 'Save As'],
  ['broken.xlsx', 'PK nothing', 'could not be read'],
  ['letter.pdf', '%PDF', 'could not be read'],
  ['unclosed.csv', 'A,"B\n1,2', 'could not be read'],
  ['latin.csv', [0x4a, 0xe9, 0x2c], 'CSV UTF-8'],
  ['lookup.csv', 'Name\n#N/A', 'error of a formula'],
  ['lookup.xlsx', withSheet('<row r="7"><c r="B7" t="e"><v>#N/A</v></c></row>'), 'error of a formula'],
  ['wide.csv', ','.repeat(3000), 'too many rows or columns'],
  ['corner.xlsx', withSheet('<row r="1048576"><c r="ZZ1048576"><v>1</v></c></row>'), 'too many rows or columns'],
  ['endless.xlsx', withSheet('<row r="2000000000"/>'), 'too many rows or columns'],
  ['swelling.xlsx', withSheet(' '.repeat(101 * 2 ** 20)), 'too many rows or columns'],
])('%s is refused with advice', async (name, content, advice) => {
  await expect(readSpreadsheet(upload(name, content))).rejects.toThrow(advice);
});
