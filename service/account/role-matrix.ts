// A role as the editor shows it, and back.
import type { RoleConstructDto, RoleDto, RoleMemberFieldDto, RolePermissionDto } from '@app/account/roles/role-records';
import { Constants } from '@app/core/constants/constants';
import { BirthdateFormat, MemberDirectoryVisibilityType, MemberFieldKey, RoleType } from '@app/core/enums/enums';
import { MemberFieldConfiguration } from '@app/core/state/member-fields';
import { accountOf, withDescendants } from '../admin/hierarchy';
import { isKnown } from '../admin/known-services';
import { ChurchService } from '../admin/records';
import { Call } from '../framework/call';
import * as is from '../framework/schema';
import { fieldName } from '../people/field-names';
import { fieldConfigurations, isStaffOnly } from '../people/member-fields';
import { directoryOf, mayDo, mayOnField } from './access';
import { permissionMatrix } from './default-roles';
import { FieldRule, Role } from './records';
import { constructNames, permissionName } from './role-names';

const { Constructs, Permissions } = Constants.Security;

const FIELD_RIGHTS = [Permissions.Read, Permissions.Edit, Permissions.Add];

const PARENTS: Record<string, string | undefined> = {
  [Constructs.MemberNotes]: Constructs.Members,
  [Constructs.ConfessionsNotes]: Constructs.Confessions,
  [Constructs.SpritualExercises]: Constructs.Confessions,
};

const OF_GROUP_LEADERS: string[] = [
  Constructs.Members,
  Constructs.MemberNotes,
  Constructs.Groups,
  Constructs.ScheduleDates,
  Constructs.Calendar,
  Constructs.FollowUp,
  Constructs.Forms,
  Constructs.MyProfile,
];

/** The editor ranks the permissions that it knows itself; these stand before them, all others behind. */
const RANKS: Record<string, number | undefined> = { [Permissions.readMine]: -1, [Permissions.readCreatedByMe]: 0 };
const LAST_RANK = 99;

/** Always filled, or not the member's to fill; and the point on the map, which not every address has. */
export const NEVER_MANDATORY = [
  MemberFieldKey.Name,
  MemberFieldKey.FamilyMember,
  MemberFieldKey.HideFromMemberDirectory,
  MemberFieldKey.Address,
];
const NEVER_IN_DIRECTORY = [MemberFieldKey.Name, MemberFieldKey.SSN, MemberFieldKey.HideFromMemberDirectory];

const sentPermissions = is.list(is.record({ Slug: is.text(), IsChecked: is.flag }), 100);
const constructFields = { Slug: is.text(), Permissions: sentPermissions };

export const sentRole = is.record({
  Id: is.id,
  Name: is.text(100),
  RoleType: is.oneOf(RoleType),
  EnableCustomFieldsSecurity: is.flag,
  EnableMemberDirectory: is.flag,
  MemberDirectoryVisibility: is.oneOf(MemberDirectoryVisibilityType, MemberDirectoryVisibilityType.Account),
  Constructs: is.list(is.record({ ...constructFields, Children: is.list(is.record(constructFields), 100) }), 100),
  MemberFields: is.list(
    is.record({
      FieldKey: is.id,
      Permissions: sentPermissions,
      IsMandatory: is.flag,
      IsMemberDirectoryChecked: is.flag,
      BirthdateFormat: is.oneOf(BirthdateFormat, BirthdateFormat.MonthAndDay),
    }),
  ),
} satisfies is.FieldsOf<RoleDto, 'Description' | 'CanEdit' | 'CanDelete'>);

type SentRole = is.Output<typeof sentRole>;
type SentPermissions = is.Output<typeof sentPermissions>;

const isOfMembers = (role: Readonly<Role>): boolean => role.RoleType === RoleType.MemberAccessRole;
const idOf = (field: MemberFieldConfiguration): number => field.FieldConfigurationDto.ChurchServiceMemberFieldId;

export function constructsOf(call: Call, role: Readonly<Role>, parent?: string): RoleConstructDto[] {
  return offeredConstructs(role)
    .filter((slug) => PARENTS[slug] === parent)
    .map((Slug) => ({
      Slug,
      Name: call.say(constructNames[Slug]),
      ParentSlug: parent ?? '',
      Permissions: permissionMatrix[Slug].map((slug) => permissionBox(call, Slug, slug, mayDo(role, Slug, slug))),
      Children: constructsOf(call, role, Slug),
    }));
}

export function memberFieldsOf(call: Call, role: Readonly<Role>): RoleMemberFieldDto[] {
  return offeredFields(call, role, (place) => isKnown(call, place)).map((field) => {
    const id = idOf(field);
    const rule = ruleOf(role, field);
    return {
      FieldKey: id,
      Name: fieldName(call, field),
      Permissions: FIELD_RIGHTS.map((slug) => permissionBox(call, Constructs.Members, slug, rule.Permissions.includes(slug))),
      IsMandatory: rule.IsMandatory,
      IsChangeableForMandatoryOnly: field.IsProtected,
      HideMandatoryOption: NEVER_MANDATORY.includes(id),
      DisplayAddOptionInAllCases: id === MemberFieldKey.FamilyMember,
      IsHiddenFromDirectory: NEVER_IN_DIRECTORY.includes(id),
      IsMemberDirectoryChecked: rule.IsInDirectory,
      BirthdateFormat: directoryOf(role).BirthdateFormat,
    };
  });
}

/** The role with the editor's ticks. What the editor isn't offered, or doesn't send, stays as it was. */
export function withSentRights(call: Call, role: Readonly<Role>, sent: SentRole): Role {
  const sentConstructs = sent.Constructs.flatMap((construct) => [construct, ...construct.Children]);
  const permissions = offeredConstructs(role).map((slug) => {
    const boxes = sentConstructs.find((one) => one.Slug === slug)?.Permissions;
    return [slug, ticked(permissionMatrix[slug], boxes, role.Permissions[slug])];
  });
  const fields = offeredFields(call, role).map((field) => [idOf(field), sentRule(role, field, sent)]);
  const changed = {
    ...role,
    Permissions: { ...role.Permissions, ...Object.fromEntries(permissions) },
    Fields: { ...role.Fields, ...Object.fromEntries(fields) },
  };
  if (!isOfMembers(role)) return { ...changed, EnableCustomFieldsSecurity: sent.EnableCustomFieldsSecurity };
  const birthdate = sent.MemberFields.find((field) => field.FieldKey === MemberFieldKey.BirthDate) ?? directoryOf(role);
  return {
    ...changed,
    Directory: {
      IsEnabled: sent.EnableMemberDirectory,
      Visibility: sent.MemberDirectoryVisibility,
      BirthdateFormat: birthdate.BirthdateFormat,
    },
  };
}

function offeredConstructs(role: Readonly<Role>): string[] {
  if (isOfMembers(role)) return [Constructs.MyProfile];
  return role.RoleType === RoleType.GroupLeader ? OF_GROUP_LEADERS : Object.keys(constructNames);
}

/** A role serves the whole account, so it has rules for the fields of all its ministries. */
function offeredFields(call: Call, role: Readonly<Role>, isOffered = (_: Readonly<ChurchService>) => true) {
  const places = withDescendants(call.store, accountOf(call.store, call.churchService)).filter(isOffered);
  const fields = places.flatMap((place) => fieldConfigurations(call.store, place));
  return [...new Map(fields.map((field) => [idOf(field), field])).values()].filter(
    (field) => field.FieldConfigurationDto.IsShown && !(isOfMembers(role) && isStaffOnly(field)),
  );
}

function permissionBox(call: Call, construct: string, Slug: string, IsChecked: boolean): RolePermissionDto {
  return { Slug, Name: call.say(permissionName(construct, Slug)), Order: RANKS[Slug] ?? LAST_RANK, IsChecked, IsEnabled: true };
}

function ruleOf(role: Readonly<Role>, field: MemberFieldConfiguration): FieldRule {
  return {
    Permissions: role.Fields?.[idOf(field)]?.Permissions ?? FIELD_RIGHTS.filter((slug) => mayOnField(role, idOf(field), slug)),
    IsMandatory: isOfMembers(role) && field.IsMandatory,
    IsInDirectory: isOfMembers(role) && field.CanReadOnMemberDirectory,
  };
}

function sentRule(role: Readonly<Role>, field: MemberFieldConfiguration, sent: SentRole): FieldRule {
  const id = idOf(field);
  const stored = ruleOf(role, field);
  const row = sent.MemberFields.find((one) => one.FieldKey === id);
  if (!row || field.IsProtected) return stored;
  return {
    Permissions: ticked(FIELD_RIGHTS, row.Permissions, stored.Permissions),
    IsMandatory: isOfMembers(role) && row.IsMandatory && !NEVER_MANDATORY.includes(id),
    IsInDirectory: isOfMembers(role) && row.IsMemberDirectoryChecked && !NEVER_IN_DIRECTORY.includes(id),
  };
}

function ticked(offered: readonly string[], boxes: SentPermissions = [], stored: string[] = []): string[] {
  return offered.filter((slug) => boxes.find((box) => box.Slug === slug)?.IsChecked ?? stored.includes(slug));
}
