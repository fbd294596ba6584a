import type { AttendeeRow } from '@app/events';
import { DrawnRows } from './drawn-rows';

const people = (ids: string) => [...ids].map((id) => ({ MemberId: id.charCodeAt(0) }) as AttendeeRow);

describe('the rows at the door', () => {
  it.each([
    ['others whom a letter finds take over the rows from the top', 'abcd', 'wxyz', [0, 1, 2, 3]],
    ['after a check-in everybody else keeps their row, and a new one is drawn at the end', 'abcd', 'bcde', [1, 2, 3, 4]],
    ['somebody who stays keeps their row in another place', 'abcd', 'xayd', [4, 0, 2, 3]],
    ['a shorter list drops rows, and none is given twice', 'abcd', 'xb', [0, 1]],
  ])('%s', (_what, before, after, numbers) => {
    const rows = new DrawnRows();
    rows.change(people(before));
    rows.change(people(after));
    expect(people(after).map((person) => rows.numberOf(person))).toEqual(numbers);
  });
});
