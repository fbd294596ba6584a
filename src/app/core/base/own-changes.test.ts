/*
 * Checks how `withOwnChanges` merges three states of a record: as it was opened, as it was edited
 * here, and as it is stored by now. What was changed here should win, and what was changed only
 * elsewhere should stay. A table covers single fields, nested objects and lists of rows; separate
 * tests cover rows with several id fields and fields that must travel together.
 */
import { withOwnChanges } from './own-changes';

interface Row {
  Id?: number;
  Role?: string;
}

/**
 * Fields may be null as well as empty, because a change from '' or [] to null must count as no
 * change: the stored '3' then stays.
 */
interface Household {
  Phone?: string | null;
  Rows?: Row[] | null;
  Groups?: number[];
  Address?: { City: string; Street: string };
}

/**
 * The same objects stand in several cases and states, so a merge that altered its input would
 * disturb other cases.
 */
const mother = { Id: 1, Role: 'mother' };
const father = { Id: 2, Role: 'father' };
const baby = { Id: 3, Role: 'child' };

/**
 * In the first case the phone went from '1' to '2' here, so '2' is sent; the rows were not touched
 * here, so the stored list with the baby is sent. In the case of the lost answer, two of the three
 * new rows with Id 0 are found again as stored rows 4 and 5, and only 'newer' is still sent with
 * Id 0.
 */
const cases: [string, opened: Household, here: Household, stored: Household, sent: Household][] = [
  [
    'a relative added elsewhere stays when a number is corrected',
    { Phone: '1', Rows: [mother, father] },
    { Phone: '2', Rows: [mother, father] },
    { Phone: '1', Rows: [mother, father, baby] },
    { Phone: '2', Rows: [mother, father, baby] },
  ],
  [
    'who was separated elsewhere stays apart, also when something of theirs was changed here',
    { Rows: [mother, father] },
    { Rows: [mother, { ...father, Role: 'other' }] },
    { Rows: [mother] },
    { Rows: [mother] },
  ],
  [
    'both add somebody, and neither takes the other away',
    { Rows: null },
    { Rows: [mother, { Role: 'new' }] },
    { Rows: [mother, baby] },
    { Rows: [mother, { Role: 'new' }, baby] },
  ],
  [
    'who was taken out here goes',
    { Rows: [mother, father] },
    { Rows: [mother] },
    { Rows: [mother, father, baby] },
    { Rows: [mother, baby] },
  ],
  [
    'a new order holds, and what came meanwhile keeps its neighbour',
    { Rows: [mother, father] },
    { Rows: [father, mother] },
    { Rows: [mother, baby, father] },
    { Rows: [father, mother, baby] },
  ],
  [
    'rows without an id are there once, also two that hold the same',
    { Rows: [{ Role: 'a' }, { Role: 'b' }] },
    { Rows: [{ Role: 'a' }, { Role: 'c' }, { Role: 'c' }] },
    { Rows: [{ Role: 'a' }, { Role: 'b' }, { Role: 'd' }] },
    { Rows: [{ Role: 'a' }, { Role: 'c' }, { Role: 'c' }, { Role: 'd' }] },
  ],
  [
    'rows that share an id all stay',
    { Rows: [{ Id: -1, Role: 'a' }, { Id: -1, Role: 'b' }, mother] },
    {
      Rows: [
        { Id: -1, Role: 'a' },
        { Id: -1, Role: 'b' },
      ],
    },
    { Rows: [{ Id: -1, Role: 'a' }, { Id: -1, Role: 'b' }, mother, baby] },
    { Rows: [{ Id: -1, Role: 'a' }, { Id: -1, Role: 'b' }, baby] },
  ],
  [
    'a new row that was stored although its answer was lost is there once',
    { Rows: [mother] },
    { Rows: [mother, { Id: 0, Role: 'new' }, { Id: 0, Role: 'new' }, { Id: 0, Role: 'newer' }] },
    { Rows: [mother, { Id: 4, Role: 'new' }, { Id: 5, Role: 'new' }, baby] },
    { Rows: [mother, { Id: 0, Role: 'newer' }, { Id: 4, Role: 'new' }, { Id: 5, Role: 'new' }, baby] },
  ],
  ['plain values are entries', { Groups: [1, 2] }, { Groups: [2, 4] }, { Groups: [1, 2, 3] }, { Groups: [2, 4, 3] }],
  [
    'parts of an address that two people change are both kept',
    { Address: { City: 'A', Street: 'x' } },
    { Address: { City: 'B', Street: 'x' } },
    { Address: { City: 'A', Street: 'y' } },
    { Address: { City: 'B', Street: 'y' } },
  ],
  ['an emptied field is a change, null for an empty text is none', { Phone: '1' }, { Phone: '' }, { Phone: '3' }, { Phone: '' }],
  [
    'nothing was changed',
    { Phone: '', Rows: [] },
    { Phone: null, Rows: null },
    { Phone: '3', Rows: [baby] },
    { Phone: '3', Rows: [baby] },
  ],
];

// Both new rows have Id 0 and MemberId 7, which is also the Id of the stored row. They must
// neither be merged with each other, as their hours differ, nor be taken for that row.
test('new rows that name the same person, or one whose id is another row’s, are rows of their own', () => {
  const [stored, news] = [[{ Id: 7, MemberId: 1 }], [1, 2].map((Hour) => ({ Id: 0, MemberId: 7, Hour }))];
  expect(withOwnChanges<object[]>(stored, [...stored, ...news], stored, ['Id', 'MemberId'])).toEqual([...stored, ...news]);
  // The stored row's MemberId went from 1 to 2 elsewhere and was not touched here, so the 2 stays
  // and the new rows follow.
  const later = [{ Id: 7, MemberId: 2 }];
  expect(withOwnChanges<object[]>(stored, [...stored, ...news], later, ['Id', 'MemberId'])).toEqual([...later, ...news]);
});

const times = (Day: number, Start: number, End: number) => ({ Day, Start, End });

test.each([
  ['whoever moved only one of them sends all', times(1, 9, 10), times(1, 9, 11), times(5, 9, 10), times(1, 9, 11)],
  ['whoever moved none of them moves nothing back', times(1, 9, 10), times(1, 9, 10), times(5, 7, 8), times(5, 7, 8)],
])('fields that belong together: %s', (_, opened, here, stored, sent) => {
  // Puts the same fields on the record and on a row inside it, so one comparison checks the rule
  // at both depths. The name always changes from 'a' to 'b', so the row counts as edited even when
  // its times don't.
  const record = (moment: object, Name: string) => ({ Name, ...moment, Rows: [{ Id: 1, Name, ...moment }] });
  // Merged field by field, the first case would give day 5 from 9 to 11, which nobody chose. As a
  // group, the times edited here are sent whole: day 1 from 9 to 11.
  const merged = withOwnChanges(record(opened, 'a'), record(here, 'b'), record(stored, 'a'), ['Id'], [['Day', 'Start', 'End']]);
  expect(merged).toEqual(record(sent, 'b'));
});

describe('what a form sends', () => {
  it.each(cases)('%s', (_, opened, here, stored, sent) => {
    // Without the last two arguments, rows are still matched by `Id`, and no fields are grouped.
    expect(withOwnChanges(opened, here, stored)).toEqual(sent);
  });
});
