import { ownRole } from './own-role';

const [LEADER, OFFICE] = [1, 2];
const role = (SecurityRoleId: number, ...groups: number[]) => ({
  SecurityRoleId,
  Groups: groups.map((Key) => ({ Key, Value: `Group ${Key}` })),
});

it.each([
  ['nothing is changed here', role(LEADER, 7), role(LEADER, 7), role(OFFICE), role(OFFICE)],
  ['both add a group', role(LEADER, 7), role(LEADER, 7, 8), role(LEADER, 7, 9), role(LEADER, 7, 9, 8)],
  ['another role is chosen here, another group there', role(LEADER, 7), role(OFFICE), role(LEADER, 7, 9), role(OFFICE)],
  ['another group is chosen here, another role there', role(LEADER, 7), role(LEADER, 8), role(OFFICE), role(LEADER, 8)],
])('when %s', (_, opened, here, stored, sent) => {
  const { SecurityRoleId, Groups } = ownRole(opened, here, stored);
  expect([SecurityRoleId, Groups?.map(({ Key }) => Key).sort()]).toEqual([
    sent.SecurityRoleId,
    sent.Groups.map(({ Key }) => Key).sort(),
  ]);
});
