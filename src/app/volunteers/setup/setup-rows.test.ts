import { mergedSetup, setupOf } from './setup-rows';

const role = (Id: number, Name: string, Count = 0) => ({ Id, Name, Count, LeaderId: 0, Order: Id });

test('whoever stores only the changed roles gets all whose order differs from the one that was stored', () => {
  const stored = [role(5, 'Helper'), role(6, 'Teacher')];
  const rows = mergedSetup(stored, setupOf(9, stored), stored).Roles;
  expect(rows).toMatchObject([
    { Order: 1, IsUpdated: true },
    { Order: 2, IsUpdated: true },
  ]);
});

test('a renamed role keeps the number that it got elsewhere, and a new one whose answer was lost is there once', () => {
  const opened = [role(1, 'Helper'), role(2, 'Teacher')];
  const setup = setupOf(9, opened);
  setup.Roles[0].Name = 'Guide';
  setup.Roles.push({ ...role(0, 'Driver'), Order: 3, IsUpdated: true });
  const stored = [role(1, 'Helper', 5), role(2, 'Teacher'), role(3, 'Driver'), role(4, 'Cook')];
  expect(mergedSetup(opened, setup, stored).Roles).toEqual(
    [role(1, 'Guide', 5), ...stored.slice(1)].map((row, index) => ({ ...row, IsUpdated: index === 0 })),
  );
});
