import { languages } from '../translate/languages';
import { readDateText, toFrameworkPattern, toLibraryPattern, writeDate, type YearMeant } from './date-pattern';

it.each([
  ['dd/MM/yyyy hh:mm tt', 'dd/MM/yyyy hh:mm a', 'DD/MM/YYYY hh:mm A'],
  ['YYYY-MM-DD', 'yyyy-MM-dd', 'YYYY-MM-DD'],
  ['EEEE d MMM', 'EEEE d MMM', 'dddd D MMM'],
  ['dddd, HH:mm', 'EEEE, HH:mm', 'dddd, HH:mm'],
])('turns %s into either style', (pattern, framework, library) => {
  expect(toFrameworkPattern(pattern)).toBe(framework);
  expect(toLibraryPattern(pattern)).toBe(library);
});

it('writes months in the language of the church', () => {
  const date = new Date(2024, 2, 5, 14, 7);
  expect(writeDate(date, 'dd MMMM yyyy', 'en-US')).toBe('05 March 2024');
  expect(writeDate(date, 'dd MMMM', 'ar-EG')).toBe('05 مارس');
  expect(writeDate(date, 'dd MMMM', 'ru-RU')).toBe('05 марта');
  expect(writeDate(date, 'MMMM yyyy', 'ru-RU')).toMatch(/^март 2024/);
  expect(writeDate(date, 'dddd, MMMM dd, yyyy', 'de-DE')).toBe('Dienstag, 05. März 2024');
  expect(writeDate(date, 'MMMM d, yyyy', 'zh-CN')).toBe('2024年3月5日');
  expect(writeDate(date, 'hh:mm tt', 'zh-CN')).toBe('下午 02:07');
  expect(writeDate(date, 'hh:mm tt', 'ar-EG')).toBe('02:07 م');
});

it.each([
  [' 05/03/2024', 'dd/MM/yyyy', 'en', new Date(2024, 2, 5)],
  ['5.3.58', 'dd/MM/yyyy', 'en', new Date(1958, 2, 5)],
  ['05032024', 'dd/MM/yyyy', 'en', new Date(2024, 2, 5)],
  ['٠٥/٠٣/٢٠٢٤', 'dd/MM/yyyy', 'ar-EG', new Date(2024, 2, 5)],
  ['Tuesday 05 March 2024', 'dddd dd MMMM yyyy', 'en', new Date(2024, 2, 5)],
  ['٥ مارس ٢٠٢٤', 'd MMMM yyyy', 'ar-EG', new Date(2024, 2, 5)],
  ['March 2024', 'MMMM yyyy', 'en', new Date(2024, 2, 1)],
  ['31/02/2024', 'dd/MM/yyyy', 'en', null],
  ['5/3/202', 'dd/MM/yyyy', 'en', null],
  ['27/12/2016', 'MM/dd/yyyy', 'en', null],
  ['2016-12-27', 'MM/dd/yyyy', 'en', new Date(2016, 11, 27)],
  ['5.6.2014', 'MM/dd/yyyy', 'de-DE', new Date(2014, 5, 5)],
  ['5. 6. 14', 'yyyy-MM-dd', 'de-DE', new Date(2014, 5, 5)],
  ['2014.6.5', 'dd/MM/yyyy', 'en', new Date(2014, 5, 5)],
  ['5/6/2014', 'MM/dd/yyyy', 'de-DE', new Date(2014, 4, 6)],
  ['050324', 'dd/MM/yyyy', 'en', new Date(2024, 2, 5)],
  ['5 Mar 2024', 'MM/dd/yyyy', 'en', new Date(2024, 2, 5)],
  ['Sept 5th, 2024', 'dd/MM/yyyy', 'en', new Date(2024, 8, 5)],
  ['5. Marz 24', 'MM/dd/yyyy', 'de-DE', new Date(2024, 2, 5)],
  ['martes 5 marzo 2024', 'dd/MM/yyyy', 'es-ES', new Date(2024, 2, 5)],
  ['2024年3月5日', 'dd/MM/yyyy', 'zh-CN', new Date(2024, 2, 5)],
  ['2012', 'dd/MM/yyyy', 'en', null],
  ['soon', 'dd/MM/yyyy', 'en', null],
])('reads "%s" by %s', (text, pattern, culture, date) => expect(readDateText(text, pattern, culture)).toEqual(date));

it.each([
  ['12/20', 'MM/dd/yyyy'],
  ['1220', 'MM/dd/yyyy'],
  ['20.12.', 'dd/MM/yyyy'],
  ['20.12.', 'MM/dd/yyyy'],
  ['12.20.', 'MM/dd/yyyy'],
  ['20 dec', 'MM/dd/yyyy'],
  ['December 20', 'dd MMMM'],
])('takes "%s" by %s for a day of this year', (text, pattern) => {
  vi.useFakeTimers({ now: new Date(2026, 5, 10) });
  expect(readDateText(text, pattern)).toEqual(new Date(2026, 11, 20));
});

it.each([
  ['12/31', 'MM/dd/yyyy', new Date(2027, 0, 3), 2027, 2027, 2026, 2026, 2026],
  ['Dec 31', 'dd/MM/yyyy', new Date(2027, 0, 3), 2027, 2027, 2026, 2026, 2026],
  ['1/3', 'MM/dd/yyyy', new Date(2027, 0, 3, 8), 2027, 2027, 2027, 2027, 2027],
  ['1/11', 'MM/dd/yyyy', new Date(2027, 0, 10), 2027, 2027, 2027, 2027, 2027],
  ['2/10', 'MM/dd/yyyy', new Date(2027, 0, 10), 2027, 2027, 2027, 2027, 2027],
  ['2/11', 'MM/dd/yyyy', new Date(2027, 0, 10), 2027, 2027, 2026, 2027, 2027],
  ['1/3', 'MM/dd/yyyy', new Date(2026, 11, 28), 2027, 2026, 2026, 2027, 2027],
  ['12/25', 'MM/dd/yyyy', new Date(2026, 5, 10), 2026, 2026, 2025, 2026, 2026],
  ['3/12', 'MM/dd/yyyy', new Date(2026, 11, 12), 2027, 2026, 2026, 2027, 2026],
  ['11/12', 'MM/dd/yyyy', new Date(2026, 11, 12), 2026, 2026, 2026, 2026, 2026],
  ['4/15', 'MM/dd/yyyy', new Date(2026, 11, 30), 2027, 2026, 2026, 2027, 2026],
  // A day of every year has none.
  ['12/31', 'MM/dd', new Date(2027, 0, 3), 2027, 2027, 2027, 2027, 2027],
])(
  'takes "%s" by %s on %s for %i if planned, %i in a filter, %i for a gift, %i for a follow-up, %i for either',
  (text, pattern, now, ...years) => {
    vi.useFakeTimers({ now });
    const yearOf = (meant: YearMeant) => readDateText(text, pattern, 'en', meant)?.getFullYear();
    expect([yearOf('planned'), yearOf('current'), yearOf('given'), yearOf('followUp'), yearOf('either')]).toEqual(years);
  },
);

it('takes a day that begins at one o’clock, where summer time begins at midnight', () => {
  vi.stubEnv('TZ', 'Africa/Cairo');
  expect(readDateText('04/28/2000', 'MM/dd/yyyy')).toEqual(new Date(2000, 3, 28));
});

afterEach(() => vi.useRealTimers().unstubAllEnvs());

it.each(languages.map(({ longCode }) => longCode))('reads again what it wrote with the names of %s', (culture) => {
  for (const pattern of ['dd MMMM', 'MMMM dd', 'dd MMM', 'MMMM yyyy', 'dddd dd MMMM yyyy']) {
    for (let month = 0; month < 12; month++) {
      const day = new Date(new Date().getFullYear(), month, pattern.includes('d') ? 7 : 1);
      const text = writeDate(day, pattern, culture);
      expect(readDateText(text, pattern, culture), text).toEqual(day);
    }
  }
});

it.each([
  ['02:07 PM', 'hh:mm tt', [14, 7]],
  ['06:15 AM pm', 'hh:mm tt', [18, 15]],
  ['12:30 am', 'hh:mm tt', [0, 30]],
  ['8 p', 'hh:mm tt', [20, 0]],
  ['٨:٣٠ م', 'hh:mm tt', [20, 30]],
  ['830', 'HH:mm', [8, 30]],
  ['7pm', 'HH:mm', [19, 0]],
  ['12:30', 'hh:mm tt', [12, 30]],
  ['19.30', 'hh:mm tt', [19, 30]],
  ['下午 2:07', 'hh:mm tt', [14, 7]],
  ['7:75', 'hh:mm tt', null],
  ['25:00', 'HH:mm', null],
])('reads the time "%s"', (text, pattern, time) => {
  const read = readDateText(text, pattern);
  expect(read && [read.getHours(), read.getMinutes()]).toEqual(time);
});
