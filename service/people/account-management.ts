import { Constants } from '@app/core/constants/constants';
import type { UserManagementData } from '@app/people/records/member-dashboard';
import { isOwner } from '../account/access';
import { mayManage } from '../account/granting';
import { roleAssignments, users } from '../account/records';
import { Call } from '../framework/call';
import { Person } from './records';

const { Constructs, Permissions } = Constants.Security;

/** What the signed-in user may do with the person's account; nothing for a person without one. */
export function accountManagement(call: Call, person: Readonly<Person>): UserManagementData | null {
  const { store, churchService } = call;
  const user = store.find(users, (one) => one.MemberId === person.Id);
  if (!user) return null;
  const held = store.all(roleAssignments).filter((one) => one.UserId === user.Id);
  const here = held.find((one) => one.ChurchServiceId === churchService.Id) ?? held[0];
  return {
    IsOwnerUser: isOwner(store, person.Id),
    CanEditUser:
      call.may(Constructs.Account, Permissions.Edit) && (user.Id === call.user.Id || mayManage(call, here, Permissions.Edit)),
    CanDeleteUser: mayManage(call, here, Permissions.Delete),
    UserStatus: here?.Status ?? Constants.UserStatus.Active,
  };
}
