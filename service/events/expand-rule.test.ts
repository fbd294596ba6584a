import { expandRule } from '@app/events/repeat/expand-rule';

// The client's calendar and the service count with the same function; only here can a test change the time zone.
const CASES: [name: string, rule: string, start: string, to: string, days: string, exceptions?: string[]][] = [
  [
    'every second week on two days',
    'FREQ=WEEKLY;INTERVAL=2;WKST=SU;BYDAY=SU,TU',
    '2026-01-06',
    '2026-02-03',
    '01-06 01-18 01-20 02-01 02-03',
  ],
  [
    'the same with weeks from Monday',
    'FREQ=WEEKLY;INTERVAL=2;BYDAY=SU,TU',
    '2026-01-06',
    '2026-02-03',
    '01-06 01-11 01-20 01-25 02-03',
  ],
  ['the last Friday', 'FREQ=MONTHLY;BYDAY=-1FR', '2026-01-01', '2026-04-30', '01-30 02-27 03-27 04-24'],
  ['the fourth Friday', 'FREQ=MONTHLY;BYDAY=4FR', '2026-01-01', '2026-02-28', '01-23 02-27'],
  ['the 31st, which short months lack', 'FREQ=MONTHLY', '2026-01-31', '2026-06-30', '01-31 03-31 05-31'],
  [
    'over the changes of the clocks',
    'FREQ=WEEKLY;BYDAY=SU',
    '2026-03-01T00:00:00',
    '2026-04-05',
    '03-01 03-08 03-15 03-22 03-29 04-05',
  ],
  ['an exception', 'FREQ=DAILY', '2026-03-07', '2026-03-10', '03-07 03-09 03-10', ['2026-03-08T10:00:00']],
  [
    'an end date, which is included',
    'FREQ=DAILY;UNTIL=20260309T235959',
    '2026-03-07T23:30:00',
    '2026-12-31',
    '03-07 03-08 03-09',
  ],
  ['a start years ago', 'FREQ=WEEKLY;INTERVAL=2;WKST=SU;BYDAY=WE', '2016-01-06', '2026-01-31', '01-07 01-21'],
  ['a birthday', 'FREQ=YEARLY', '1990-05-17', '2026-12-31', '05-17'],
  ['a number of times, two of them past', 'FREQ=WEEKLY;COUNT=4', '2025-12-20', '2026-12-31', '01-03 01-10'],
  ['one of them left out', 'FREQ=DAILY;COUNT=4', '2026-03-01', '2026-12-31', '03-01 03-03 03-04', ['20260302T100000']],
  [
    'the last working day',
    'RRULE:FREQ=MONTHLY;BYDAY=MO,TU,WE,TH,FR;BYSETPOS=-1',
    '2026-01-01',
    '2026-05-31',
    '01-30 02-27 03-31 04-30 05-29',
  ],
  ['the second weekend day', 'FREQ=MONTHLY;BYDAY=SA,SU;BYSETPOS=2', '2026-01-01', '2026-03-31', '01-04 02-07 03-07'],
  ['the last day of a month', 'FREQ=MONTHLY;BYMONTHDAY=-1', '2026-01-01', '2026-03-31', '01-31 02-28 03-31'],
  ['Thanksgiving', 'FREQ=YEARLY;BYMONTH=11;BYDAY=4TH', '2020-11-26', '2026-12-31', '11-26'],
  ['the hundredth day', 'FREQ=YEARLY;BYYEARDAY=100', '2020-04-09', '2026-12-31', '04-10'],
  ['Monday of week 20', 'FREQ=YEARLY;BYWEEKNO=20;BYDAY=MO', '1997-05-12', '2026-12-31', '05-11'],
  ['Monday of the last week', 'FREQ=YEARLY;BYWEEKNO=-1;BYDAY=MO', '2024-12-23', '2026-12-31', '12-28'],
  ['only in summer', 'FREQ=WEEKLY;BYMONTH=7,8;BYDAY=SU', '2026-01-04', '2026-07-20', '07-05 07-12 07-19'],
  ['an end earlier on the day', 'FREQ=DAILY;UNTIL=20260303T120000', '2026-03-01T18:00:00', '2026-12-31', '03-01 03-02'],
];

describe.each(['America/Los_Angeles', 'Europe/Berlin', 'Pacific/Auckland'])('the days of a rule in %s', (zone) => {
  beforeAll(() => void vi.stubEnv('TZ', zone));
  afterAll(() => void vi.unstubAllEnvs());

  it.each(CASES)('%s', (_name, rule, start, to, days, exceptions) => {
    expect(expandRule({ rule, start, exceptions }, '2026-01-01', to)).toEqual(days.split(' ').map((day) => `2026-${day}`));
  });
});

it('a moment in another zone stands for the local day', () => {
  vi.stubEnv('TZ', 'America/New_York');
  const series = { rule: 'FREQ=DAILY;UNTIL=20260617T010000Z', start: '2026-06-13T21:00:00', exceptions: ['20260615T010000Z'] };
  expect(expandRule(series, '2026-06-01', '2026-06-30')).toEqual(['2026-06-13', '2026-06-15', '2026-06-16']);
  vi.unstubAllEnvs();
});
