import { VolunteerStatus } from '@app/core/enums/enums';
import { distinctVolunteers } from './distinct-volunteers';

type Entry = [memberId: number, name: string, status?: VolunteerStatus];

test.each<[string, Entry[], number[]]>([
  [
    'a person with two roles is listed once',
    [
      [1, 'Ann'],
      [1, 'Ann'],
    ],
    [0],
  ],
  [
    'namesakes are two people',
    [
      [1, 'Ann'],
      [2, 'Ann'],
    ],
    [0, 1],
  ],
  [
    'a refused role gives way to the next',
    [
      [1, 'Ann', VolunteerStatus.Refused],
      [1, 'Ann'],
    ],
    [1],
  ],
  [
    'without ids the names decide',
    [
      [0, 'Ann'],
      [0, 'Ben'],
      [1, 'Ann'],
    ],
    [0, 1],
  ],
])('%s', (_, entries, ids) => {
  const Roles = entries.map(([MemberId, MemberName, Status = VolunteerStatus.Pending], Id) => ({
    Id,
    Name: 'Role',
    Count: 0,
    Volunteers: [{ Id, MemberId, MemberName, Status, Photopath: null, IsConflicted: false }],
  }));
  expect(distinctVolunteers({ Roles }).map(({ Id }) => Id)).toEqual(ids);
});
