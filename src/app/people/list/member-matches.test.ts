import { memberMatcher } from './member-matches';

const rows = [
  {
    Id: 1,
    FullName: 'Mariam Girgis',
    CleanedFullName: 'mariam girgis',
    Mobile: '+1 (415) 555-0101',
    Email: 'Mariam@example.org',
    SSN: '29001011234567',
  },
  { Id: 2, FullName: 'أحمد فؤاد', CleanedFullName: 'احمد فواد', Mobile: '01012345678', Email: '', SSN: '' },
  { Id: 3, FullName: 'No One' },
  { Id: 4, FullName: 'María del Carmen López-Łuczak', CleanedFullName: 'maría del carmen lópez-łuczak' },
];

it.each([
  ['', [1, 2, 3, 4]],
  ['  MARIAM   gir ', [1]],
  ['احمد', [2]],
  ['أحمد فؤاد', [2]],
  ['5550101', [1]],
  ['mariam@EX', [1]],
  ['29001011234567', [1]],
  ['٢٩٠٠١٠١١٢٣٤٥٦٧', [1]],
  ['2900101', []],
  ['maria lopez', [4]],
  ['Luczak, Maria', [4]],
  ['maría', [1, 4]],
  ['maria armen', []],
])('"%s" finds %j', (text, ids) => {
  expect(rows.filter(memberMatcher(text)).map(({ Id }) => Id)).toEqual(ids);
});
