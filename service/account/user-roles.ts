import type { ServiceRolesVm, UserRoleDto, UserRolesDetailsVm } from '@app/account/users/user-records';
import { Constants } from '@app/core/constants/constants';
import { RoleType } from '@app/core/enums/enums';
import { churchServices } from '../admin/records';
import { Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { Controller, get, may, post } from '../framework/method';
import * as is from '../framework/schema';
import { Text } from '../framework/text';
import { groups } from '../people/records';
import { memberRole } from './access';
import {
  accessWithRight,
  grant,
  grantableRoles,
  groupsOf,
  mayAddRoleIn,
  mayManage,
  revoke,
  seenAssignments,
  seenUser,
} from './granting';
import { assignRole } from './new-user';
import { RoleAssignment, roleAssignments, roles, users } from './records';
import { roleName } from './role-names';
import { ministryChoice, placesWithRight } from './user-list';

const { Constructs, Permissions } = Constants.Security;

const texts = {
  saved: { en: 'The role was saved.', ar: 'تم حفظ الدور.' },
  deleted: { en: 'The role was taken away.', ar: 'تم سحب الدور.' },
  notYours: { en: "You can't change this user's role here.", ar: 'لا يمكنك تغيير دور هذا المستخدم هنا.' },
} satisfies Record<string, Text>;

export const sentGroups = is.list(is.record({ Key: is.id }));

const sentAssignment = is.record({
  UserId: is.id,
  SecurityUserRoleId: is.id,
  ServiceId: is.id,
  SecurityRoleId: is.id,
  Groups: sentGroups,
  ConvertToMemberRole: is.flag,
} satisfies is.FieldsOf<UserRoleDto, 'ServiceName' | 'RoleName' | 'RoleType' | 'CanManageUserRole'>);

const mayRead = may(Constructs.Account, Permissions.Read);

export const userRoleMethods: Controller = {
  GetRolesByServiceId: get(mayRead, (call): ServiceRolesVm => {
    const access = accessWithRight(call, call.number('serviceId'), Permissions.Read);
    const userId = call.number('userId');
    const withMembers = userId > 0 || call.flag('includeMemberAccessAnyway');
    // A role that the user holds is named even if the caller couldn't give it.
    const held = seenAssignments(call, userId).find((one) => one.ChurchServiceId === access.churchService.Id);
    const offered = grantableRoles(call, access).filter((role) => withMembers || role.RoleType !== RoleType.MemberAccessRole);
    return {
      Roles: call.store
        .all(roles)
        .filter((role) => offered.includes(role) || role.Id === held?.RoleId)
        .map((role) => ({ Id: role.Id, Name: roleName(call, role), Type: role.RoleType })),
      Groups: groupsOf(call.store, access.churchService).map((group) => ({ Key: group.Id, Value: group.Name })),
    };
  }),

  GetAvailableServicesForUserByUserId: get(mayRead, (call) =>
    (call.id ? openPlaces(call, seenUser(call, call.id).user.Id) : placesWithRight(call, Permissions.Add)).map((place) =>
      ministryChoice(call, place),
    ),
  ),

  GetUserRolesOnAllMinistries: get(mayRead, (call) => rolesOfUser(call, seenUser(call, call.id).user.Id)),

  AddUpdateUserRole: post(may(Constructs.Account, Permissions.Add, Permissions.Edit), (call) => {
    const sent = call.read(sentAssignment);
    const { user, held } = seenUser(call, sent.UserId);
    const chosenGroups = sent.Groups.map((group) => group.Key);
    if (sent.SecurityUserRoleId) {
      changeRole(
        call,
        held.find((one) => one.Id === sent.SecurityUserRoleId),
        sent.SecurityRoleId,
        chosenGroups,
      );
    } else {
      const place = openPlaces(call, user.Id).find((one) => one.Id === sent.ServiceId);
      if (!place) throw new Refusal(texts.notYours);
      const { role, groupIds } = grant(call, accessWithRight(call, place.Id, Permissions.Add), sent.SecurityRoleId, chosenGroups);
      assignRole(call.store, user, place, role, groupIds);
    }
    return new Success(rolesOfUser(call, user.Id), { message: texts.saved });
  }),

  DeleteUserRole: post(may(Constructs.Account, Permissions.Delete), (call) => {
    const sent = call.read(sentAssignment);
    const { user, held } = seenUser(call, sent.UserId);
    const assignment = held.find((one) => one.Id === sent.SecurityUserRoleId);
    if (!assignment || !mayManage(call, assignment, Permissions.Delete)) throw new Refusal(texts.notYours);
    if (sent.ConvertToMemberRole) {
      call.store.save(roleAssignments, { ...assignment, RoleId: memberRole(call.store, call.churchService).Id, GroupIds: [] });
    } else revoke(call.store, assignment);
    return new Success(rolesOfUser(call, user.Id), { message: texts.deleted });
  }),
};

export function changeRole(
  call: Call,
  assignment: Readonly<RoleAssignment> | undefined,
  roleId: number,
  chosenGroups: number[],
): void {
  if (!assignment || !mayManage(call, assignment, Permissions.Edit)) throw new Refusal(texts.notYours);
  const access = accessWithRight(call, assignment.ChurchServiceId, Permissions.Edit);
  const { role, groupIds } = grant(call, access, roleId, chosenGroups);
  call.store.save(roleAssignments, { ...assignment, RoleId: role.Id, GroupIds: groupIds });
}

/** Where the user can be given a further role. Who hasn't accepted an invitation yet gets none. */
function openPlaces(call: Call, userId: number) {
  const user = call.store.get(users, userId);
  const held = seenAssignments(call, userId);
  if (!user || !held.some((one) => one.Status === Constants.UserStatus.Active)) return [];
  return placesWithRight(call, Permissions.Add).filter(
    (place) => !held.some((one) => one.ChurchServiceId === place.Id) && mayAddRoleIn(call, user, place),
  );
}

function rolesOfUser(call: Call, userId: number): UserRolesDetailsVm {
  const { store } = call;
  return {
    UserRoles: seenAssignments(call, userId).map((one) => {
      const role = store.get(roles, one.RoleId)!;
      return {
        SecurityUserRoleId: one.Id,
        UserId: userId,
        ServiceId: one.ChurchServiceId,
        ServiceName: store.get(churchServices, one.ChurchServiceId)!.Name,
        SecurityRoleId: role.Id,
        RoleName: roleName(call, role),
        RoleType: role.RoleType,
        Groups: one.GroupIds.map((Key) => ({ Key, Value: store.get(groups, Key)?.Name ?? '' })),
        CanManageUserRole: mayManage(call, one, Permissions.Edit),
      };
    }),
    CanAddNewUserRole: openPlaces(call, userId).length > 0,
  };
}
