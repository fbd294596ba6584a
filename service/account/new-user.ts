import { Constants } from '@app/core/constants/constants';
import { ChurchService } from '../admin/records';
import { Store } from '../framework/store';
import { Role, roleAssignments, User, users } from './records';

type Known = Pick<User, 'UserName' | 'Email' | 'PasswordHash' | 'MemberId'> & Partial<User>;

/** Gives a person an account and a role in a church service; a group leader's role names the groups. */
export function addUser(
  store: Store,
  known: Known,
  service: Readonly<ChurchService>,
  role: Readonly<Role>,
  groupIds: number[] = [],
): User {
  const user = store.add(users, {
    IsEmailConfirmed: false,
    IsChangingPasswordRequired: false,
    ChurchServiceId: service.Id,
    LastAccessDate: null,
    ...known,
  });
  assignRole(store, user, service, role, groupIds);
  return user;
}

export function assignRole(
  store: Store,
  user: User,
  service: Readonly<ChurchService>,
  role: Readonly<Role>,
  groupIds: number[] = [],
): void {
  store.add(roleAssignments, {
    UserId: user.Id,
    ChurchServiceId: service.Id,
    RoleId: role.Id,
    GroupIds: groupIds,
    Status: Constants.UserStatus.Active,
    InvitedBy: '',
  });
}
