import { readDateText, toFrameworkPattern, toLibraryPattern, writeDate } from './date-pattern';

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
  expect(writeDate(date, 'MMMM yyyy', 'ru-RU')).toBe('март 2024');
  expect(writeDate(date, 'hh:mm tt', 'ar-EG')).toBe('02:07 م');
});

it('reads what was typed, and nothing that is no date', () => {
  expect(readDateText(' 05/03/2024', 'dd/MM/yyyy')).toEqual(new Date(2024, 2, 5));
  expect(readDateText('02:07 PM', 'hh:mm tt')?.getHours()).toBe(14);
  expect(readDateText('soon', 'dd/MM/yyyy')).toBeNull();
});
