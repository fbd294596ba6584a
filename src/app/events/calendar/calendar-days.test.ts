import type { CalendarItem } from '../records/calendar-item';
import { entriesOf } from './calendar-entries';
import { trimYear, yearAgendaEnd } from './calendar-ranges';

test('a series gives the nights that reach into the range, without its exceptions', () => {
  const vigil = {
    Start: '2026-02-27T22:00:00',
    End: '2026-02-28T02:00:00',
    RecurrenceRule: 'FREQ=WEEKLY;BYDAY=FR',
    RecurrenceException: '2026-03-13',
  } as CalendarItem;
  expect(entriesOf([vigil], '2026-03-07', '2026-03-21').map(({ Start, End }) => [Start, End])).toEqual([
    ['2026-03-06T22:00:00', '2026-03-07T02:00:00'],
    ['2026-03-20T22:00:00', '2026-03-21T02:00:00'],
  ]);
});

test.each([
  ['2026-06-10', '2026-12-31'],
  ['2025-03-01', '2026-12-31'],
  ['2026-12-28', '2028-01-03'],
])('in 2026, the year’s agenda from %s ends on %s', (first, last) => {
  expect(yearAgendaEnd(first, '2026-06-10')).toBe(last);
});

test.each([
  ['yyyy-MM-dd', 'MM-dd'],
  ['dd/MM/yyyy', 'dd/MM'],
  ['dd.MM.yy', 'dd.MM'],
  ['dd MMM', 'dd MMM'],
])('%s without its year is %s', (format, short) => expect(trimYear(format)).toBe(short));
