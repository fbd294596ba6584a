import type { ControlType, MemberEntryType, MemberFieldSection, SectionType } from '../enums/enums';

/** One choice of a field with a list of options. */
export interface MemberFieldListValue {
  Key: number;
  Value: string;
  DisplayOrder: number;
}

export interface FieldConfigurationDto {
  /** The field's id in the church service. */
  ChurchServiceMemberFieldId: number;
  /** The underlying member field; a stored value names it in `FieldKey`. */
  MemberFieldId: number;
  /** A `MemberFieldKey` for a system field, the palette key of its kind for a custom one. */
  ColumnKey: number;
  Alias: string;
  ControlType: ControlType;
  MemberFieldListValues: MemberFieldListValue[];
  Order: number;
  SectionNo: MemberFieldSection;
  SectionId: number;
  SectionType: SectionType;
  IsShown: boolean;
  /** The field's display condition as JSON. */
  ExtraOptions: string | null;
  IsDeleted?: boolean;
  Guid?: string;
}

/** What a role may do with one member field. The `...OnProfile` rights count while the person acting is a member. */
export interface MemberFieldRights {
  CanRead: boolean;
  CanReadOnProfile: boolean;
  CanReadOnMemberDirectory: boolean;
  CanManage: boolean;
  CanManageOnProfile: boolean;
  CanAdd: boolean;
  CanAddOnProfile: boolean;
}

export interface MemberFieldConfiguration extends MemberFieldRights {
  FieldConfigurationDto: FieldConfigurationDto;
  ColumnKeyString: string;
  IsCustomField: boolean;
  MemberEntryType: MemberEntryType;
  IsMandatory: boolean;
  AllowBulkUpdate: boolean;
  IsProtected: boolean;
}

/** A section of member fields; `ChurchServiceId` 0 means the whole account. */
export interface MemberFieldSectionDto {
  Id: number;
  Title: string;
  Description: string;
  Order: number;
  Column: number;
  IsDeleted: boolean;
  ChurchServiceId: number;
  Type: SectionType;
  MemberFieldsConfigurations: MemberFieldConfiguration[];
}

/** The tenant's settings for the registration page that it designed itself. */
export interface UserRegistrationSettings {
  IsCustomRegistrationEnabled: boolean;
  IsInsideEgypt: boolean;
  IsUsedState: boolean;
  IsUsedZipCode: boolean;
  MemberRoleFieldsConfigurations: MemberFieldConfiguration[];
  Sections: MemberFieldSectionDto[];
}

/** What members may do with their own record. */
export interface ProfileFieldsPermissions {
  MemberRoleFieldsConfigurations: MemberFieldConfiguration[];
  IsEditProfileAllowed: boolean;
  IsDeleteMemberAllowed: boolean;
  IsArchiveMemberAllowed: boolean;
}
