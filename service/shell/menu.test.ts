import { Constants } from '@app/core/constants/constants';
import type { Role } from '../account/records';
import { churchServices } from '../admin/records';
import { startForTest, TestClient } from '../testing/client';
import { mayOpen } from './menu';

const { Constructs, Permissions } = Constants.Security;

const roleWith = (construct: string, permission: string) => ({ Permissions: { [construct]: [permission] } }) as unknown as Role;
const committee = roleWith(Constructs.Election, Permissions.Read);
const greeter = roleWith(Constructs.ScheduleDates, Permissions.CheckIn);
const [MEMBER, STAFF] = [true, false];

test.each([
  ['/Account/Users', committee, MEMBER, false],
  ['/Account/UsersRoles?x=1', committee, MEMBER, false],
  ['/list-elections?x=1', committee, MEMBER, false],
  ['/Account/ChangePassword', committee, MEMBER, true],
  ['/list-elections/5', committee, STAFF, true],
  ['/Meetings/Schedule/QuickAttendance/5', committee, STAFF, false],
  ['/Meetings/Schedule/QuickAttendance/6', greeter, STAFF, true],
])('a link to %s opens only for those whose page it is', (path, role, isMember, isOpen) => {
  expect(mayOpen(role, isMember, path)).toBe(isOpen);
});

test("a member's menu leaves out what the church has switched off", async () => {
  const service = await startForTest();
  const member = await TestClient.signedIn(service, 'member');
  const pages = async (): Promise<string[]> =>
    (await member.get('Account/GetCurrentUserSettings')).ResultData.Menu.MenuItems.map(({ Url }: { Url: string }) => Url);
  const before = await pages();
  const church = service.store.find(churchServices, ({ Name }) => Name === 'Grace Church')!;
  service.store.save(churchServices, { ...church, FeaturesOff: [Constructs.ScheduleDates, Constructs.Posts] });
  const after = await pages();
  expect(before.filter((url) => !after.includes(url))).toEqual(['/events', '/bookings', '/articles', '/member-volunteers']);
  await service.stop();
});
