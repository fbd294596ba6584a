import type { RoleDto, RoleList } from '@app/account/roles/role-records';
import { Constants } from '@app/core/constants/constants';
import { RoleType } from '@app/core/enums/enums';
import { Refusal, Success } from '../framework/answer';
import { Call } from '../framework/call';
import { page } from '../framework/lists';
import { Controller, get, may, post, Right } from '../framework/method';
import * as is from '../framework/schema';
import { Text } from '../framework/text';
import { directoryOf, mayDo } from './access';
import { permissionMatrix } from './default-roles';
import { findAccess, isWithin } from './granting';
import { Role, roleAssignments, roles } from './records';
import { constructsOf, memberFieldsOf, sentRole, withSentRights } from './role-matrix';
import { roleDescriptions, roleName, storedRoleName } from './role-names';

const { Constructs, Permissions } = Constants.Security;
const { CustomRole, GroupLeader, MemberAccessRole } = RoleType;

const texts = {
  saved: { en: 'The role was saved.', ar: 'تم حفظ الدور.' },
  deleted: { en: 'The role was deleted.', ar: 'تم حذف الدور.' },
  noName: { en: 'The role needs a name.', ar: 'يجب إدخال اسم للدور.' },
  nameTaken: { en: 'You already have a role with the same name.', ar: 'لديك دور بالاسم نفسه بالفعل.' },
  locked: { en: "You can't change this role.", ar: 'لا يمكنك تغيير هذا الدور.' },
  tooMuch: { en: "A role can't allow more than your own does.", ar: 'لا يمكن أن يسمح الدور بأكثر مما يسمح به دورك.' },
  inUse: {
    en: 'You already have users with this role, please update their role.',
    ar: 'لديك مستخدمون بهذا الدور، من فضلك غيّر دورهم أولًا.',
  },
} satisfies Record<string, Text>;

const newRoleType = is.oneOf({ CustomRole, GroupLeader } as const);

const mayRead = may(Constructs.Account, Permissions.Read);

/** Roles serve the whole account, so only who administers its top shapes them. */
const shapesRoles: Right = (call) => call.isAdministrator && ownRole(call) !== undefined;

export const roleController: Controller = {
  GetServiceUserRoles: get(mayRead, (call): RoleList => {
    const request = call.read(is.listRequest);
    const isOnRoot = shapesRoles(call);
    const rows = call
      .records(roles)
      .filter((role) => roleName(call, role).toLowerCase().includes(request.SearchText.toLowerCase()))
      .map((role) => ({
        Id: role.Id,
        Name: roleName(call, role),
        RoleType: role.RoleType,
        CountOfUsers: isOnRoot ? holdersOf(call, role).size : 0,
        CanBeCopied: isOnRoot && role.RoleType !== MemberAccessRole,
        CanBeUpdated: mayEdit(call, role),
        CanBeDeleted: mayDelete(call, role),
      }));
    return { ...page(rows, request), IsOwnerOrAdminOnRoot: isOnRoot };
  }),

  GetRoleDetails: get(mayRead, (call) =>
    roleDto(call, blankRole(call, call.read(is.record({ roleType: newRoleType })).roleType)),
  ),

  GetRoleDetailsById: get(mayRead, (call) => roleDto(call, call.record(roles))),

  IsRoleNameExist: get(mayRead, (call) => isTaken(call, call.text('name'))),

  /** A copy still carries the id of its original, which counts for nothing here. */
  CreateRole: post(shapesRoles, (call) => {
    const blank = blankRole(call, call.read(is.record({ RoleType: newRoleType })).RoleType);
    return new Success(call.store.add(roles, asSent(call, blank)).Id, { message: texts.saved });
  }),

  UpdateRole: post(shapesRoles, (call) => {
    const stored = call.record(roles, call.read(sentRole).Id);
    if (!mayEdit(call, stored)) throw new Refusal(texts.locked);
    call.store.save(roles, asSent(call, stored));
    return new Success(true, { message: texts.saved });
  }),

  DeleteRole: post(shapesRoles, (call) => {
    const role = call.record(roles);
    if (!mayDelete(call, role)) throw new Refusal(texts.locked);
    if (holdersOf(call, role).size) throw new Refusal(texts.inUse);
    call.store.remove(roles, role.Id);
    return new Success(true, { message: texts.deleted });
  }),
};

function ownRole(call: Call): Readonly<Role> | undefined {
  return findAccess(call, call.accountId, Permissions.Edit)?.role;
}

function holdersOf({ store }: Call, role: Readonly<Role>): Set<number> {
  return new Set(
    store
      .all(roleAssignments)
      .filter((one) => one.RoleId === role.Id)
      .map((one) => one.UserId),
  );
}

/** Nobody changes a built-in role, one that they hold anywhere, or one that reaches further than their own. */
function mayEdit(call: Call, role: Readonly<Role>): boolean {
  if (!shapesRoles(call)) return false;
  const own = ownRole(call)!;
  // The members' role can put any field into the directory, which staff can open too.
  if (role.RoleType === MemberAccessRole)
    return mayDo(own, Constructs.Members, Permissions.Read) && !own.EnableCustomFieldsSecurity;
  return [CustomRole, GroupLeader].includes(role.RoleType) && !holdersOf(call, role).has(call.user.Id) && isWithin(role, own);
}

function mayDelete(call: Call, role: Readonly<Role>): boolean {
  return role.RoleType !== MemberAccessRole && mayEdit(call, role);
}

function isTaken(call: Call, name: string, exceptId = 0): boolean {
  const isSame = (other: string) => other.toLowerCase() === name.toLowerCase();
  return call.records(roles).some((role) => role.Id !== exceptId && [role.Name, roleName(call, role)].some(isSame));
}

function blankRole(call: Call, type: RoleType): Role {
  return {
    Id: 0,
    AccountId: call.accountId,
    Name: '',
    Slug: 'custom',
    RoleType: type,
    CoversSubServices: false,
    Permissions: { [Constructs.MyProfile]: [...permissionMatrix[Constructs.MyProfile]] },
  };
}

function asSent(call: Call, stored: Readonly<Role>): Role {
  const sent = call.read(sentRole);
  const Name = stored.RoleType === MemberAccessRole ? stored.Name : storedRoleName(stored, sent.Name);
  if (!Name) throw new Refusal(texts.noName);
  if (isTaken(call, Name, stored.Id)) throw new Refusal(texts.nameTaken);
  const role = { ...withSentRights(call, stored, sent), Name };
  if (!isWithin(role, ownRole(call)!)) throw new Refusal(texts.tooMuch);
  return role;
}

function roleDto(call: Call, role: Readonly<Role>): RoleDto {
  const isOfMembers = role.RoleType === MemberAccessRole;
  const description = roleDescriptions[role.Slug];
  return {
    Id: role.Id,
    Name: roleName(call, role),
    RoleType: role.RoleType,
    Description: description ? call.say(description) : '',
    CanEdit: mayEdit(call, role),
    CanDelete: mayDelete(call, role) && !holdersOf(call, role).size,
    EnableCustomFieldsSecurity: isOfMembers || !!role.EnableCustomFieldsSecurity,
    EnableMemberDirectory: isOfMembers && directoryOf(role).IsEnabled,
    MemberDirectoryVisibility: directoryOf(role).Visibility,
    Constructs: constructsOf(call, role),
    MemberFields: memberFieldsOf(call, role),
  };
}
