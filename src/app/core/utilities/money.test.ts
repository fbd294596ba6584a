import { expect, test } from 'vitest';
import { roundMoney, subtractMoney, sumMoney, toCents } from './money';

test.each([
  [1.005, 101],
  [-1.005, -101],
  [8.345, 835],
  [19.99, 1999],
  [-0.004, 0],
  [99_999_999.995, 10_000_000_000],
  [null, 0],
])('%s is %s cents', (amount, cents) => expect(toCents(amount)).toBe(cents));

test('sums, differences and products come out to the cent', () => {
  expect(sumMoney([0.1, 0.2, null])).toBe(0.3);
  expect(sumMoney(Array(1000).fill(0.07))).toBe(70);
  expect(subtractMoney(1.1, 1)).toBe(0.1);
  expect(roundMoney(3 * 1.115)).toBe(3.35);
});
