import { amountOfCell, dayOfCell, dayReader, swappedDate } from './cells';

it.each([
  ['2025-03-01', 'dd/MM/yyyy', '2025-03-01'],
  ['2025-03-01T10:30:00', 'MM/dd/yyyy', '2025-03-01'],
  ['03/01/25', 'MM/dd/yyyy', '2025-03-01'],
  ['3.1.2025', 'dd/MM/yyyy', '2025-01-03'],
  ['٢٥/١٢/١٩٩٩', 'dd-MM-yyyy', '1999-12-25'],
  ['12/25/99', 'MM/dd/yyyy', '1999-12-25'],
  ['25/12/2025', 'MM/dd/yyyy', undefined],
  ['03/01/2025', 'yyyy-MM-dd', undefined],
  ['02/30/2025', 'MM/dd/yyyy', undefined],
  ['3/1/202', 'MM/dd/yyyy', undefined],
  ['45717', 'MM/dd/yyyy', undefined],
  ['03.12.2025', 'MM/dd/yyyy', '2025-12-03'],
])('the day %s in a church that writes %s is %s', (cell, format, day) => {
  expect(dayOfCell(cell, format, '2026-06-10')).toBe(day);
});

it.each([
  ['MM/dd/yyyy', ['03/12/2025', '12/27/2025'], ['2025-03-12', '2025-12-27']],
  ['MM/dd/yyyy', ['03/12/2025', '27/12/2025'], ['2025-12-03', '2025-12-27']],
  ['dd/MM/yyyy', ['03/12/2025', 'soon', '12/27/2025'], ['2025-03-12', undefined, '2025-12-27']],
  ['MM/dd/yyyy', ['03/12/2025', '27/12/2025', '12/28/2025'], [undefined, undefined, '2025-12-28']],
  ['yyyy-MM-dd', ['03/12/2025', '27/12/2025'], ['2025-12-03', '2025-12-27']],
  ['yyyy-MM-dd', ['03/12/2025', '04/12/2025'], [undefined, undefined]],
])('a church that writes %s reads the column %j as %j', (format, column, days) => {
  expect(column.map(dayReader(column, format, '2026-06-10'))).toEqual(days);
});

it.each([
  [['2025-04-04', '2025-01-03', '15/03/2025'], '2025-01-03'],
  [['2025-01-03', '03-15-2025', ''], '2025-01-03'],
  [['2025-01-03', '2025-03-15'], undefined],
  [['01/03/2025', '15/03/2025'], undefined],
  [['2025-01-03', '2025-01-15', '31/12/2025'], undefined],
  [['2025-01-03', '15.03.2025'], undefined],
  [['2025-03-15', '16/03/2025'], undefined],
])('in the column %j, day and month may have changed places in %s', (column, day) => {
  expect(swappedDate(column, '2026-06-10')?.day).toBe(day);
});

it.each<readonly [string, number | undefined]>([
  ['$1,250.50', 1250.5],
  ['1.250,50', 1250.5],
  ['1,250', 1250],
  ['12,5', 12.5],
  ['1\u202F250,50 $', 1250.5],
  ['٢٥٫٥', 25.5],
  ['0.30000000000000004', 0.3],
  ...['1.200', '0,500', '12.3456', '0', '-5', '(5)', '1e3', '€5', 'five', '$', '12$50', '5 10'].map(
    (cell) => [cell, undefined] as const,
  ),
])('the amount %s is %s', (cell, amount) => {
  expect(amountOfCell(cell, '$')).toBe(amount);
});

it.each([
  ['$1,234.50', 'CA$', 1234.5],
  ['CA$1,234.50', 'CA$', 1234.5],
  ['1\u00A0234,50 $', 'CA$', 1234.5],
  ['US$1,234.50', 'CA$', undefined],
  ["CHF 1'234.50", 'CHF', 1234.5],
  ['1.234,50 kr', 'kr.', 1234.5],
  ['ج.م.\u200F 1,234.50', 'ج.م', 1234.5],
])('the amount %s is read in a church that shows %s', (cell, symbol, amount) => {
  expect(amountOfCell(cell, symbol)).toBe(amount);
});
