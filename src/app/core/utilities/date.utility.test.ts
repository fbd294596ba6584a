import { combineDateAndTime, DateUtility, formatDate, isSameDate, parseDate, splitDate } from './date.utility';
import { DateAndTime } from './date-and-time';

const dates = new DateUtility();
const text = (date: Date | null) => date && formatDate('YYYY-MM-DD HH:mm', date);

describe.each(['America/Los_Angeles', 'Africa/Cairo'])('in %s', (zone) => {
  beforeEach(() => void vi.stubEnv('TZ', zone));
  afterEach(() => {
    vi.useRealTimers();
    vi.unstubAllEnvs();
  });

  it('reads a date without a time as a local day and writes the same day', () => {
    const read: Date = dates.parseJsonDate('2024-03-05');
    expect(text(read)).toBe('2024-03-05 00:00');
    expect(dates.getDateMomentFormat(read)).toBe('2024-03-05');
    expect(text(dates.getNewMomentDate('2024-03-05'))).toBe('2024-03-05 00:00');
    expect(text(new DateAndTime('2024-03-05', new Date(2020, 0, 1, 18, 30, 20)).dateTime)).toBe('2024-03-05 18:30');
  });

  it.each([
    ['2024-03-05T00:00:00', '08:30 PM', '2024-03-05 20:30'],
    ['2024-03-05', '12:15 AM', '2024-03-05 00:15'],
    ['2024-03-05', '8 PM', '2024-03-05 20:00'],
    ['2024-03-05', '14:07', '2024-03-05 14:07'],
    ['2024-03-05', '7:30 م', '2024-03-05 19:30'],
    ['2024-03-05', '12:15 ص', '2024-03-05 00:15'],
    ['2024-03-05', '19.30', '2024-03-05 19:30'],
  ])('puts %s and %s together', (date, time, expected) => expect(text(combineDateAndTime(date, time))).toBe(expected));

  it('keeps to the month when it is shorter', () => {
    expect(text(dates.addMonthesToDate(new Date(2024, 0, 31, 9), 1))).toBe('2024-02-29 09:00');
    expect(text(dates.subtractMonthFromDate(new Date(2023, 2, 31, 9)))).toBe('2023-02-28 09:00');
    vi.useFakeTimers({ now: new Date(2024, 0, 31, 22) });
    expect(text(dates.getDateOfLasttDayOfNextMonth())).toBe('2024-02-29 00:00');
    expect(text(dates.getFirstDateOfMonth(-1))).toBe('2023-12-01 00:00');
    expect(text(dates.getYesterdy())).toBe('2024-01-30 00:00');
  });
});

it('writes the dates of a filter as the server reads them', () => {
  const filter = { from: new Date(2024, 2, 5, 14, 7, 45), name: 'Anna', none: null };
  dates.updateDatePropertiesMomentFormat(filter);
  expect(filter).toEqual({ from: '2024-03-05T14:07', name: 'Anna', none: null });
  const day = { from: new Date(2024, 2, 5, 14, 7) };
  dates.updateDatePropertiesMomentFormat(day, false);
  expect(day).toEqual({ from: '2024-03-05' });
});

it('moves the date it is given by days, and copies for everything else', () => {
  const date = new Date(2024, 2, 5, 18);
  expect(dates.addDaysToDate(-5, date)).toBe(date);
  expect(text(dates.subtractWeekFromDate(date))).toBe('2024-02-22 00:00');
  expect(text(date)).toBe('2024-02-29 18:00');
});

it('counts whole units, towards zero', () => {
  const [early, late] = [new Date(2024, 2, 5, 6), new Date(2024, 2, 6, 18)];
  expect([dates.diffDates(late, early, 'days'), dates.diffDates(early, late, 'days')]).toEqual([1, -1]);
  expect(isSameDate(early, early.toISOString())).toBe(true);
});

it('leaves what is no date alone', () => {
  expect(dates.parseJsonDate('no date')).toBe('no date');
  expect(dates.parseJsonDate(undefined)).toBeNull();
  expect(dates.getTimeFromDate(null)).toBe('');
  expect(formatDate('YYYY-MM-DD HH:mm', combineDateAndTime('2024-03-05', ''))).toBe('2024-03-05 00:00');
});

it('reads and splits dates by pattern', () => {
  expect(text(parseDate('05/03/2024 14:07', 'DD/MM/YYYY HH:mm'))).toBe('2024-03-05 14:07');
  expect(splitDate(new Date(2024, 2, 5))).toEqual({ day: '05', month: 'March', year: '2024' });
});
