import { FamilyRole } from '@app/core/enums/enums';
import { DirectoryIndex } from './directory-index';

const { Primary, Child } = FamilyRole;
const people: [string, number | null, FamilyRole][] = [
  ['Ada Zane', 1, Child],
  ['Tom Zane', 1, Primary],
  ['Ben Hill', 2, Primary],
  ['Eve Hill', 2, Child],
  ['Lone Hill', 3, Primary],
  ['أمينة', null, Primary],
];
const directory = new DirectoryIndex(
  people.map(([FullName, FamilyId, FamilyRole], Id) => ({
    Id,
    FullName,
    CleanedFullName: FullName,
    FamilyId,
    FamilyRole,
    PhotoPath: '',
    Mobile: '',
    Email: '',
  })),
);
const names = (found: { FullName: string }[]) => found.map(({ FullName }) => FullName).join();

test.each([
  ['HILL', 'Ben Hill,Eve Hill,Lone Hill', ['Ben Hill,Eve Hill']],
  ['ada', 'Ada Zane', ['Tom Zane,Ada Zane']],
  ['امينه', 'أمينة', []],
])('"%s" finds the people and their whole families', (text, individuals, families) => {
  expect(names(directory.individuals(text))).toBe(individuals);
  expect(directory.families(text).map(names)).toEqual(families);
});
