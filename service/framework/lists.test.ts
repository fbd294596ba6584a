import { SortDirection } from '@app/core/enums/enums';
import { page, selected } from './lists';

const rows = [3, 1, 10, 2].map((Id) => ({ Id, Name: `Row ${Id}`, Note: Id === 1 ? '' : String(Id) }));
const ids = (found: { Id: number }[]) => found.map((row) => row.Id);

test.each([
  ['the first page, as stored', { Page: 1, PageSize: 3 }, [3, 1, 10]],
  ['the last page, as long as it goes', { Page: 2, PageSize: 3 }, [2]],
  ['all rows', { Page: -1, PageSize: -1 }, [3, 1, 10, 2]],
  ['numbers in a text by their value', { Sort: { Member: 'Name', SortDirection: SortDirection.Ascending } }, [1, 2, 3, 10]],
  ['falling order', { Sort: { Member: 'Id', SortDirection: SortDirection.Descending } }, [10, 3, 2, 1]],
  ['empty values behind all others', { Sort: { Member: 'Note', SortDirection: SortDirection.Ascending } }, [2, 3, 10, 1]],
])('a page shows %s', (_, request, expected) => {
  const answer = page(rows, request);
  expect([ids(answer.Data), answer.Total]).toEqual([expected, 4]);
});

test.each([
  ['the ticked rows', { SelectAll: false, SelectedOrExcludedIds: [1, 2] }, [1, 2]],
  ['all rows but the unticked', { SelectAll: true, SelectedOrExcludedIds: [1, 2] }, [3, 10]],
  ['all rows', { SelectAll: true, SelectedOrExcludedIds: [] }, [3, 1, 10, 2]],
  ['nothing when nothing is ticked', { SelectAll: false, SelectedOrExcludedIds: [] }, []],
])('an operation covers %s', (_, request, expected) => {
  expect(ids(selected(rows, request))).toEqual(expected);
});

test('an operation covers no more and no fewer rows than the user was asked about', () => {
  const allBut = (ConfirmedCount: number) => selected(rows, { SelectAll: true, SelectedOrExcludedIds: [1], ConfirmedCount });
  expect(ids(allBut(3))).toEqual([3, 10, 2]);
  for (const count of [2, 4]) expect(() => allBut(count)).toThrow('The list has changed');
});
