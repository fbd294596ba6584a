import { ControlsUtility } from './controls.utility';
import { isEmptyImage } from './is-empty-image';
import { cleanPhoneNumber, NumberUtility } from './number.utility';
import { ObjectDetect } from './object-detect';
import { holdsTyped, isTextFilteredOut, SpellingUtility } from './spelling.utility';
import { StringUtility } from './string.utility';
import { getColorVariables } from './theme-color';
import { ValidationUtility } from './validation.utility';
import { compareVersions } from './versions';

it.each([
  ['5.3.0', '5.3.0', false],
  ['5.3.0', '5.10.0', true],
  ['5.3.0', '5.2.9', false],
  ['92.0.4515', '92.0.4515.107', true],
  ['5.3.0', undefined, false],
])('after %s, %s is newer: %s', (reference, candidate, newer) => expect(compareVersions(reference, candidate)).toBe(newer));

it('groups the digits of whole numbers only', () => {
  const { numberWithCommas } = new NumberUtility();
  expect([999, 1000, 1234567, 1234.5678, -1000, 0, null].map(numberWithCommas)).toEqual([
    '999',
    '1,000',
    '1,234,567',
    '1,234.5678',
    '-1,000',
    '',
    '',
  ]);
});

it.each([
  ['#139EAB', ['#139EAB', 'hsl(185, 80%, 37%)', '185', '80%', '37%']],
  ['#FF0000', ['#FF0000', 'hsl(0, 100%, 50%)', '0', '100%', '50%']],
  ['#808080', ['#808080', 'hsl(0, 0%, 50%)', '0', '0%', '50%']],
  ['#ffffff', ['#ffffff', 'hsl(0, 0%, 100%)', '0', '0%', '100%']],
  ['red;--x:1', []],
])('makes the theme of %s', (primary, values) => {
  expect(getColorVariables({ primary }).flatMap((variable) => Object.values(variable))).toEqual(values);
});

it('finds names whatever form of a letter was typed', () => {
  const { sentenceCorrector } = new SpellingUtility();
  const correct = sentenceCorrector.bind(new SpellingUtility());
  expect(correct('أحمد   عليّ')).toBe(correct('احمد عليّ'));
  expect(correct('فاطمة علي ٢٠')).toBe('فاطمه على 20');
  expect(correct(' Anna ')).toBe(' anna ');
  expect(isTextFilteredOut('سامي يوسف', 'مي')).toBe(false);
  expect(isTextFilteredOut('ميلاد', 'مي')).toBe(false);
  for (const typed of ['مجدي سامي', 'سامي مجدي', 'مجدى سامى', 'مجدي سا', 'سامي']) {
    expect(isTextFilteredOut('مجدي يوسف سامي', typed), typed).toBe(false);
  }
  expect(isTextFilteredOut('Cairo', 'AIR')).toBe(false);
  expect(isTextFilteredOut('Cairo', 'x')).toBe(true);
  expect(isTextFilteredOut('Cairo', '')).toBe(false);
});

it.each([
  ['renée o’brien-nguyễn', "renee o'brien"],
  ["renée o'brien-nguyễn", 'obrien-nguyen'],
  ["anna o'brien", 'o’brien'],
  ['kate morgan', 'morgan,'],
  ['ميخائيل سامي', 'ميخاييل'],
  ['مينا سامي عبد المسيح', 'مينا عبدالمسيح'],
  ['مينا سامي عبدالمسيح', 'مينا عبد المسيح'],
  ['مينا سامي عبد المسيح', 'المسيح مينا'],
  ['민수 김', '김민수'],
  ['伟王', '王伟'],
])('finds %s by %s', (name, typed) => {
  expect(holdsTyped(name, typed)).toBe(true);
  expect(holdsTyped('anna lee', "'")).toBe(false);
  expect(holdsTyped('서 지민', '민서')).toBe(false);
});

it.each([
  ['+20 101 234-5678', '0101234', true],
  ['(010) 1234 5678', '101 2345', true],
  ['+1 571 555 0199', '571.555.0199', true],
  ['571 555 0199', '\u202D+1 (571) 555\u20110199\u202C', true],
  ['01012345678', '+20 10 12345678', true],
  ['01012345678', '999', false],
  ['01012345678', 'Anna 1', false],
  [null, '1', false],
])('phone number %s holds %s: %s', (mobile, text, expected) => {
  expect(new StringUtility().isMobileNumberContainsText(mobile, text)).toBe(expected);
});

it('tells values and keys apart', () => {
  const is = new ObjectDetect();
  expect(['12', '', null, true, 'a12'].map((value) => is.isNumber(value))).toEqual([true, true, true, true, false]);
  expect(['2024-03-05', new Date(), 'soon'].map((value) => is.isDate(value))).toEqual([true, false, false]);
  expect(
    [[], '', document.querySelectorAll('p'), { length: 1, 0: 'a' }, { length: 1 }, window, null].map((value) =>
      is.isArrayLike(value),
    ),
  ).toEqual([true, true, true, true, false, false, false]);
  const key = (name: string, which: number) => is.isPhoneNumber({ key: name, which } as KeyboardEvent);
  expect([key('+', 43), key('5', 53), key('Backspace', 8), key('a', 97)]).toEqual([true, true, true, false]);
});

it('cleans what people type into filters and phone fields', () => {
  const filter = { SearchText: '  Anna ', Page: 1, none: null };
  new StringUtility().cleanObjectStringProperties(filter);
  expect(filter).toEqual({ SearchText: 'Anna', Page: 1, none: null });
  expect(cleanPhoneNumber('+20 (101) 234-56.78')).toBe('201012345678');
  expect([null, 'assets/images/Unknown.png', 'https://files.example/7.jpg'].map(isEmptyImage)).toEqual([true, true, false]);
});

it('switches a list to the view whose button was clicked, once it is shown', async () => {
  document.body.innerHTML =
    '<div id="views"><button pn-toggle-view="cards"></button><button pn-toggle-view="rows"></button></div>';
  const [cards, rows] = document.querySelectorAll('button');
  const shown = vi.fn(() => Promise.resolve());
  new ControlsUtility().initToggleListView('#views', shown, 'cards');
  expect([cards.className, rows.className]).toEqual(['active', '']);
  cards.click();
  rows.click();
  await vi.waitFor(() => expect([cards.className, rows.className]).toEqual(['', 'active']));
  expect(shown.mock.calls).toEqual([['rows']]);
});

it('reads the rules of a form from the server again', () => {
  document.body.innerHTML =
    '<form id="f"><input data-val="true" data-val-required="Needed" data-val-length-max="3" min="4" /></form>';
  const field = document.querySelector('input')!;
  new ValidationUtility().applyValidations('#f');
  expect([field.required, field.maxLength, field.min]).toEqual([true, 3, '']);
});
