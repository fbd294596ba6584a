import { isBackwards, lastDayOf } from './day-range';

test.each([
  ['2026-03-10', '2026-03-20', false, '2026-03-20'],
  ['2026-03-10', '2026-03-10', false, '2026-03-10'],
  ['2026-12-20', '2026-01-10', false, '2027-01-10'],
  ['2028-11-01', '2028-02-29', false, '2029-02-28'],
  ['2027-01-10', '2026-01-20', false, '2027-01-20'],
  ['2026-03-10', null, false, null],
])('the range from %s to %s stands as it was chosen', (from, to, backwards, last) => {
  expect([isBackwards(from, to), lastDayOf(from, to)]).toEqual([backwards, last]);
});

test('a first day shortly after the last is a range in the wrong order, whatever the years', () => {
  expect([isBackwards('2026-03-20', '2026-03-10'), isBackwards('2026-03-20', '2027-03-10')]).toEqual([true, true]);
});
