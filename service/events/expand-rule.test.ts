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
];

describe.each(['America/Los_Angeles', 'Europe/Berlin', 'Pacific/Auckland'])('the days of a rule in %s', (zone) => {
  beforeAll(() => void vi.stubEnv('TZ', zone));
  afterAll(() => void vi.unstubAllEnvs());

  it.each(CASES)('%s', (_name, rule, start, to, days, exceptions) => {
    expect(expandRule({ rule, start, exceptions }, '2026-01-01', to)).toEqual(days.split(' ').map((day) => `2026-${day}`));
  });
});
