import { mergedSetup, setupOf } from './setup-rows';

const role = (Id: number, Name: string, Count = 0) => ({ Id, Name, Count, LeaderId: 0, Order: Id });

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
