import { pageButtons } from './table-pager.component';

describe('pageButtons', () => {
  it.each([
    ['a block in the middle', 5, 10, '...>4 5 6 7 8 ...>9'],
    ['the last, shorter block', 9, 10, '...>8 9 10'],
    ['fewer pages than a block', 0, 3, '1 2 3'],
    ['a last block that is full', 3, 4, '1 2 3 4'],
  ])('shows %s', (_case, pageIndex, pageCount, shown) => {
    const told = pageButtons(pageIndex, pageCount).map(({ label, target }) => (label === '...' ? `...>${target + 1}` : label));
    expect(told.join(' ')).toBe(shown);
  });
});
