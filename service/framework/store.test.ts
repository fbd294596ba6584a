import { mkdtempSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { kind, Store, Stored } from './store';

const visits = kind<Stored & { MemberId: number; HelperIds: number[] }>('visit');

test('records are found by the ids they name, also after changes and after one that failed', () => {
  const store = new Store(':memory:');
  const [first, second] = [1, 2].map((MemberId) => store.add(visits, { MemberId, HelperIds: [3] }));
  const naming = (field: 'MemberId' | 'HelperIds', id: number) => store.naming(visits, field, id).map(({ Id }) => Id);
  expect([naming('MemberId', 1), naming('HelperIds', 3)]).toEqual([[first.Id], [first.Id, second.Id]]);

  store.save(visits, { ...first, MemberId: 2, HelperIds: [4, 4] });
  const fail = () => {
    store.remove(visits, first.Id);
    store.add(visits, { MemberId: 2, HelperIds: [] });
    expect(naming('MemberId', 2)).not.toContain(first.Id);
    throw new Error('no');
  };
  expect(() => store.transaction(fail)).toThrow('no');
  expect([naming('MemberId', 1), naming('MemberId', 2)]).toEqual([[], [first.Id, second.Id]]);
  expect([naming('HelperIds', 3), naming('HelperIds', 4)]).toEqual([[second.Id], [first.Id]]);
});

test('a file that another service has open is refused, since each would undo what the other stores', () => {
  const folder = mkdtempSync(join(tmpdir(), 'store-'));
  const file = join(folder, 'church.sqlite');
  const first = new Store(file);
  expect(() => new Store(file)).toThrow('locked');
  first.close();
  new Store(file).close();
  rmSync(folder, { recursive: true });
});
