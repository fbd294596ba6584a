import { registerLocaleData } from '@angular/common';
import localeEu from '@angular/common/locales/eu';
import { SecurityContext, Type } from '@angular/core';
import { TestBed } from '@angular/core/testing';
import { DomSanitizer } from '@angular/platform-browser';
import { DateFormatService } from '@app/core/formats/date-format.service';
import { Globals } from '@app/core/state/globals';
import { TranslateService } from '@app/core/translate/translate.service';
import * as pipes from './index';

const settings = { DateStringFormat: 'dd/MM/yyyy', TimeStringFormat: '', CurrencySymbol: '$' };
const globals = {
  currentUserSettingsVm: { ...settings } as typeof settings | null,
  ApplicationSettings: { DateStringFormat: 'MM/dd/yyyy' },
};

function pipe<P>(type: Type<P>): P {
  return TestBed.runInInjectionContext(() => new type());
}

beforeEach(() => {
  globals.currentUserSettingsVm = { ...settings };
  TestBed.configureTestingModule({
    providers: [
      { provide: Globals, useValue: globals },
      { provide: TranslateService, useValue: { getLanguageOptions: () => ({ longCode: 'ar-EG' }) } },
    ],
  });
});

describe('dates', () => {
  const value = '2024-03-05T14:07';

  it('follow what the church has chosen', () => {
    expect(pipe(pipes.PnDateTimePipe).transform(value)).toBe('05/03/2024 02:07 م');
    expect(pipe(pipes.PnDatePipe).transform(value, 'dd MMMM')).toBe('05 مارس');
    globals.currentUserSettingsVm!.TimeStringFormat = 'HH:mm';
    expect(pipe(pipes.PnTimePipe).transform(value)).toBe('14:07');
    TestBed.inject(DateFormatService).updateFormat('yyyy-MM-dd');
    expect(pipe(pipes.PnDatePipe).transform(value)).toBe('2024-03-05');
  });

  it('show nothing for no date, and a text that is none as it is', () => {
    expect(pipe(pipes.PnDateTimePipe).transform(null)).toBe('');
    expect(pipe(pipes.PnDatePipe).transform('some day')).toBe('some day');
  });

  it('take the public settings before a sign-in, and the language for names where asked', () => {
    globals.ApplicationSettings.DateStringFormat = 'MM/dd/yyyy';
    globals.currentUserSettingsVm = null;
    expect(pipe(pipes.PnDatePipe).transform('2024-03-05')).toBe('03/05/2024');
    expect(TestBed.inject(DateFormatService).getFormat(value, 'dd MMMM', true)).toBe('05 مارس');
  });
});

it.each([
  [1234.5, undefined, false, '$1,234.5'],
  [1234.5, '$', true, '$1,234.50'],
  [1234.5, '€', true, '1.234,50\u00a0€'],
  [1234.5, 'ج.م', true, '\u200f1234.5 ج.م\u200f'],
  [0, '$', false, '$0'],
  [null, '$', false, ''],
])('writes %s in %s', (amount, currency, twoDecimals, expected) => {
  registerLocaleData(localeEu);
  expect(pipe(pipes.PnCurrencyPipe).transform(amount, currency, twoDecimals)).toBe(expected);
});

describe('lists', () => {
  const people = [
    { name: 'Ben', city: 'Giza', age: 9 },
    { name: 'Anna', city: null, age: 10 },
    { name: 'Carl', city: 'Cairo', age: 8 },
    { name: 'Dina', city: undefined, age: 7 },
  ];
  const names = (list: { name: string }[]) => list.map(({ name }) => name).join();

  it('are grouped, with those without a value together', () => {
    const groups = pipe(pipes.PnGroupByPipe).transform(people, 'city');
    expect(groups.map(({ Key, Value }) => [Key, names(Value)])).toEqual([
      ['', 'Anna,Dina'],
      ['Cairo', 'Carl'],
      ['Giza', 'Ben'],
    ]);
  });

  it('keep what matches one of the criteria', () => {
    const filter = pipe(pipes.PnFilterPipe);
    expect(names(filter.transform(people, { age: '9', name: 'Carl' }))).toBe('Ben,Carl');
    expect(filter.transform(people)).toBe(people);
  });

  it('are sorted themselves, numbers as numbers', () => {
    const list = [...people];
    expect(pipe(pipes.PnSortPipe).transform(list, 'age')).toBe(list);
    expect(names(list)).toBe('Dina,Carl,Ben,Anna');
  });
});

it.each([
  ['Anna Maria Mina', ' ', 'Anna...'],
  ['Anna', ' ', 'Anna'],
  ['12 Nile St, Giza, Egypt', ',', '12 Nile St, Giza,...'],
  ['Giza, Egypt', ',', 'Giza, Egypt'],
])('shortens "%s" at "%s"', (text, separator, expected) =>
  expect(pipe(pipes.PnTrimStringPipe).transform(text, separator)).toBe(expected),
);

it.each([
  ['Anna <Anja>', 'AN', '<span class="bold-text">An</span>na &lt;<span class="bold-text">An</span>ja&gt;'],
  ['a+b (c)', '(', 'a+b <span class="bold-text">(</span>c)'],
  ['<b>', ' ', '&lt;b&gt;'],
])('marks in "%s" what "%s" finds', (text, search, expected) =>
  expect(pipe(pipes.PnHighlightPipe).transform(text, search)).toBe(expected),
);

describe('stored content', () => {
  const shown = (value: string, kind: pipes.SafeKind, context: SecurityContext) =>
    TestBed.inject(DomSanitizer).sanitize(context, pipe(pipes.SafePipe).transform(value, kind));

  it('keeps its look and loses what could run', () => {
    const html =
      '<style>.a{color:red}</style><p class="a" style="color:red" onclick="x()">Hi<script>x()</script><a href="javascript:x()">go</a></p>';
    expect(shown(html, 'html', SecurityContext.HTML)).toBe('<p class="a" style="color:red">Hi<a>go</a></p>');
  });

  it.each([
    ['https://maps.example/?q=1,2', 'https://maps.example/?q=1,2'],
    ['javascript:alert(1)', ''],
    ['data:text/html,<script>x()</script>', ''],
  ])('frames %s as "%s"', (address, expected) =>
    expect(shown(address, 'resourceUrl', SecurityContext.RESOURCE_URL)).toBe(expected),
  );

  it('refuses a kind that it does not know', () => {
    expect(() => pipe(pipes.SafePipe).transform('x', 'video' as pipes.SafeKind)).toThrow('Invalid safe type specified: video');
  });
});
