import { inject, Injectable } from '@angular/core';
import { Router } from '@angular/router';
import { Actions } from '../constants/actions';
import { MemberFields } from '../constants/fields';
import { Security } from '../constants/security';
import { shownUrl } from '../navigation/shown-url';
import { Globals } from '../state/globals';
import type { MemberFieldConfiguration, MemberFieldRights } from '../state/member-fields';
import { PermissionSecurityService } from './permission-security.service';

/** The fields of the contact dialog; no other field has a right there. */
const CONTACT_FIELDS: ReadonlySet<string> = new Set([
  MemberFields.Name,
  MemberFields.Email,
  MemberFields.Mobile,
  MemberFields.Address,
  MemberFields.AddressLine,
  MemberFields.Directions,
  MemberFields.CityName,
  MemberFields.AreaName,
  MemberFields.ZipCode,
  MemberFields.Building,
  MemberFields.Floor,
  MemberFields.Flat,
]);

/** The right that counts for staff, and the one that counts while the person acting is a member. */
const RIGHTS = {
  read: ['CanRead', 'CanReadOnProfile'],
  manage: ['CanManage', 'CanManageOnProfile'],
  add: ['CanAdd', 'CanAddOnProfile'],
} as const satisfies Record<string, readonly [keyof MemberFieldRights, keyof MemberFieldRights]>;

type FieldRight = keyof typeof RIGHTS;
type Field = MemberFieldConfiguration | undefined;

/** Answers what the signed-in user may do, from the two lists that the server sends with the user's settings. */
@Injectable({ providedIn: 'root' })
export class MemberSecurityService {
  readonly permissionSecuritySvc = inject(PermissionSecurityService);
  private readonly globals = inject(Globals);
  private readonly router = inject(Router);

  /** An owner too is allowed exactly what the server lists. */
  isAllowedConstruct(construct: string, permission: string): boolean {
    return this.permissions.some(
      (granted) => isSameSlug(granted.SecurityConstructSlug, construct) && isSameSlug(granted.SecurityPermissionSlug, permission),
    );
  }

  isAllowedToViewFollowUp(): boolean {
    return this.isAllowedConstruct(Security.Constructs.FollowUp, Security.Permissions.Read);
  }

  isAllowedAddButtonInMemebersGrid(show: boolean): boolean {
    return show && this.isAllowedConstruct(Security.Constructs.Members, Security.Permissions.Add);
  }

  isAdminOrOwner(): boolean {
    return this.isOwner() || this.roleSlug === Security.DefaultRoles.Admin;
  }

  isOwner(): boolean {
    return this.roleSlug === Security.DefaultRoles.Owner;
  }

  /** The page decides these two by its address; a form that knows better answers for itself. */
  get isContactsMode(): boolean {
    return shownUrl(this.router).includes(Actions.Core.Member.manageContactUrl);
  }

  get isMemberDirectory(): boolean {
    return shownUrl(this.router).includes(Actions.MemberAccess.memberDirectory);
  }

  getContactFields(list: MemberFieldConfiguration[]): MemberFieldConfiguration[] {
    return list.filter((field) => CONTACT_FIELDS.has(field.ColumnKeyString));
  }

  /** The field rights in force on the current page; none while nothing is loaded. */
  getMemberRoleFieldsConfigurations(): MemberFieldConfiguration[] | undefined {
    const { isProfilePage, isCustomRegisterPage, currentUserSettingsVm } = this.globals;
    const ofMembers = isProfilePage || isCustomRegisterPage ? this.memberConfigurations : undefined;
    const list = ofMembers ?? currentUserSettingsVm?.MemberFieldsConfigurations ?? undefined;
    return list && this.isContactsMode ? this.getContactFields(list) : list;
  }

  isMemberFieldEnabled(key: string): boolean {
    const field = this.systemField(key);
    if (this.isMemberDirectory) return field?.CanReadOnMemberDirectory ?? false;
    return this.has('read', field);
  }

  canManageField(key: string): boolean {
    return this.has('manage', this.systemField(key));
  }

  canAddField(key: string): boolean {
    return this.has('add', this.systemField(key));
  }

  canAddOrEditField(key: string, isAdd: boolean): boolean {
    return this.has(this.formRight(isAdd), this.systemField(key));
  }

  canManageCustomField(id: number): boolean {
    return this.has('manage', this.customField(id));
  }

  canAddCustomField(id: number): boolean {
    return this.has('add', this.customField(id));
  }

  canAddOrEditCustomField(id: number, isAdd: boolean): boolean {
    return this.has(this.formRight(isAdd), this.customField(id));
  }

  getMandatorySystemFields(): MemberFieldConfiguration[] {
    return this.getMemberRoleFieldsConfigurations()?.filter((field) => !field.IsCustomField && field.IsMandatory) ?? [];
  }

  isCustomFieldMandatory(id: number): boolean {
    return this.customField(id)?.IsMandatory ?? false;
  }

  private get permissions() {
    return this.globals.currentUserSettingsVm?.LightSecurityPermissions ?? [];
  }

  private get roleSlug(): string | undefined {
    return this.permissions[0]?.SecurityRoleSlug;
  }

  private get memberConfigurations(): MemberFieldConfiguration[] | undefined {
    const { myProfileFieldsPermissionsViewModel: ofProfile, UserRegistrationSettingsVm: ofRegistration } = this.globals;
    return ofProfile?.MemberRoleFieldsConfigurations ?? ofRegistration?.MemberRoleFieldsConfigurations;
  }

  private systemField(key: string): Field {
    return this.getMemberRoleFieldsConfigurations()?.find((field) => field.ColumnKeyString === key);
  }

  private customField(id: number): Field {
    return this.getMemberRoleFieldsConfigurations()?.find(
      (field) => field.FieldConfigurationDto.ChurchServiceMemberFieldId === id,
    );
  }

  private has(right: FieldRight, field: Field): boolean {
    // Whoever looks after contacts has all their fields, whatever the rights on people.
    if (this.isContactsMode) return !!field && (field.IsProtected || field.FieldConfigurationDto.IsShown);
    const [ofStaff, ofMember] = RIGHTS[right];
    return field?.[this.globals.memberAccess ? ofMember : ofStaff] ?? false;
  }

  /** A new person's fields have rights of their own only where people register themselves. */
  private formRight(isAdd: boolean): FieldRight {
    return isAdd && this.globals.isCustomRegistrationEnabled ? 'add' : 'manage';
  }
}

function isSameSlug(one: string, other: string): boolean {
  return one.length === other.length && one.toLowerCase() === other.toLowerCase();
}
