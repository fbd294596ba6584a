import { shortCount } from './short-count';

test.each([
  [0, ''],
  [999, '999'],
  [1049, '1K'],
  [1050, '1.1K'],
  [99_999, '100K'],
  [999_950, '1000K'],
  [2_560_000, '2.6M'],
])('%d is shown as "%s"', (count, text) => expect(shortCount(count)).toBe(text));
