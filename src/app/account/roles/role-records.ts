import type { BirthdateFormat, MemberDirectoryVisibilityType, RoleType } from '@app/core/enums/enums';

export interface RolePermissionDto {
  Slug: string;
  Name: string;
  Order: number;
  IsChecked: boolean;
  /** The box may be changed. */
  IsEnabled: boolean;
}

/** An area of the program whose use a role grants. */
export interface RoleConstructDto {
  Slug: string;
  Name: string;
  ParentSlug: string;
  Permissions: RolePermissionDto[];
  Children?: RoleConstructDto[];
}

/** A role's rights on one profile field. */
export interface RoleMemberFieldDto {
  /** A `MemberFieldKey` or its name, or the id of one of the church's own fields. */
  FieldKey: number | string;
  Name: string;
  Permissions: RolePermissionDto[];
  IsMandatory: boolean;
  /** The rights are locked, and the Mandatory option is always open. */
  IsChangeableForMandatoryOnly: boolean;
  HideMandatoryOption: boolean;
  /** Members keep the "add" right while custom registration is off. */
  DisplayAddOptionInAllCases: boolean;
  IsHiddenFromDirectory: boolean;
  IsMemberDirectoryChecked: boolean;
  BirthdateFormat: BirthdateFormat;
}

/** The editor changes it in place and sends it back whole. */
export interface RoleDto {
  Id: number;
  Name: string;
  RoleType: RoleType;
  Description: string;
  CanEdit: boolean;
  CanDelete: boolean;
  /** The rights on single profile fields are in force. */
  EnableCustomFieldsSecurity: boolean;
  EnableMemberDirectory: boolean;
  MemberDirectoryVisibility: MemberDirectoryVisibilityType;
  Constructs: RoleConstructDto[];
  MemberFields: RoleMemberFieldDto[];
}

export interface RolesFilter {
  Page: number;
  PageSize: number;
  SearchText: string;
  Sort: null;
}

export interface RoleRow {
  Id: number;
  Name: string;
  RoleType: RoleType;
  CountOfUsers: number;
  CanBeCopied: boolean;
  CanBeUpdated: boolean;
  CanBeDeleted: boolean;
}

export interface RoleList {
  Data: RoleRow[];
  Total: number;
  ServerPaging: boolean;
  IsOwnerOrAdminOnRoot: boolean;
}
