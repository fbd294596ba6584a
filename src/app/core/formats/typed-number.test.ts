import { readTypedNumber } from './typed-number';

it.each([
  ['25,50', 25.5, 25.5],
  ['25.50', 25.5, 25.5],
  ['1,000', 1000, 1000],
  ['1.000', 1000, 1],
  ['0.125', 0.125, 0.125],
  ['$1.234,56', 1234.56, 1234.56],
  ['1,234,567.8', 1234567.8, 1234567.8],
  ['-٢٥٫٥', -25.5, -25.5],
  ['(20.00)', -20, -20],
  ['($1,234.50)', -1234.5, -1234.5],
  ['\u22125', -5, -5],
  ['20,-', 20, 20],
  ['250,50 kr.', 250.5, 250.5],
  ['Fr. 20.-', 20, 20],
  ['12/50', null, null],
  ['1،500', 1500, 1500],
  ['1，500', 1500, 1500],
  ['25..50', null, null],
  ['5 - 6', null, null],
  ['.', null, null],
])('reads "%s" as an amount and as an English number', (typed, amount, number) => {
  expect([readTypedNumber(typed), readTypedNumber(typed, '.')]).toEqual([amount, number]);
});
