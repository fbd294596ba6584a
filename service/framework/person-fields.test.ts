import { erasePersonRecords, movePersonRecords, personFields } from './person-fields';
import { kind, Store, Stored } from './store';

const visits = kind<Stored & { Day: number; MemberId: number; HelperIds: number[]; ById: number }>('visit');
personFields(visits, { MemberId: 'remove', HelperIds: 'clear', ById: 'keep' }, { onePer: (visit) => visit.Day });

function after(change: (store: Store) => void) {
  const store = new Store(':memory:');
  store.add(visits, { Day: 1, MemberId: 1, HelperIds: [], ById: 3 });
  store.add(visits, { Day: 2, MemberId: 1, HelperIds: [], ById: 3 });
  store.add(visits, { Day: 1, MemberId: 2, HelperIds: [1, 2], ById: 1 });
  change(store);
  return store.all(visits);
}

test('a merge moves every field over and doubles nothing', () => {
  expect(after((store) => movePersonRecords(store, 1, 2))).toMatchObject([
    { Day: 2, MemberId: 2 },
    { Day: 1, MemberId: 2, HelperIds: [2], ById: 2 },
  ]);
});

test('erasing a person removes, clears or keeps as each field says', () => {
  expect(after((store) => erasePersonRecords(store, 1))).toMatchObject([{ MemberId: 2, HelperIds: [2], ById: 1 }]);
});
