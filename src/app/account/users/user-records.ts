import type { KeyValue } from '@app/core/data/key-value';
import type { InvitationType, RoleType } from '@app/core/enums/enums';
import type { SortDescriptor } from '@app/shared/table/table-records';

declare module '@app/shared/dialogs/modal-communication' {
  interface FeatureRecords {
    userRole: UserRoleDto;
  }
}

export interface UserDto {
  /** 0 for a new user. */
  UserId: number;
  Email: string;
  UserName: string;
  FirstName: string;
  SecondName: string;
  Mobile: string;
  /** Empty in an edit keeps the stored password. */
  Password: string;
  /** The present one, with which users change how they themselves sign in. */
  OldPassword?: string;
  GeneratePasswordFlag: boolean;
  SendAccountInformationFlag: boolean;
  /** The signed-in user's own, in an update. */
  RefreshToken: string;
  SecurityRoleId: number | null;
  /** Absent when no ministry was offered. */
  ServiceId?: number;
  /** 0 when the account isn't made for a known person. */
  MemberId: number;
  /** The groups of a group leader, by `Key`. */
  Groups: KeyValue<number, string>[] | null;
}

/** Invites somebody who has an account in another church service. */
export type UserInvitationDto = Pick<UserDto, 'Email' | 'UserName' | 'SecurityRoleId' | 'UserId' | 'ServiceId' | 'Groups'>;

/** With neither "exist" flag, a person was found who has no account yet. */
export interface NewUserEmailVm extends Pick<UserDto, 'Email' | 'FirstName' | 'SecondName' | 'Mobile' | 'UserName'> {
  IsUserExistOnCurrentService: boolean;
  IsUserExistOnOtherService: boolean;
  IsAllowedToSendInvitation: boolean;
}

export interface EditUserVm {
  UserDto: UserDto;
  IsEmailRequired: boolean;
  IsPendingApproval: boolean;
}

/** What may be given in one ministry. */
export interface ServiceRolesVm {
  Roles: { Id: number; Name: string; Type: RoleType }[] | null;
  Groups: KeyValue<number, string>[] | null;
}

/** One entry of each list has `IsDefault`. */
export interface UsersPageVm {
  UserMinistries: KeyValue<number, string>[];
  Roles: KeyValue<number, string>[];
}

export interface UsersFilterDto {
  Page: number;
  PageSize: number;
  Sort: SortDescriptor | null;
  ServiceId: number;
  RoleId: number;
  IncludeSubServices: boolean;
  SearchText?: string;
  SelectAll?: boolean;
  /** The ids of people, not of their memberships. */
  SelectedOrExcludedIds?: number[];
  ConfirmedCount?: number;
}

export interface ChurchServiceUserDto {
  /** The person. */
  Id: number;
  /** The user. */
  MemberShipId: number;
  FullName: string;
  UserName: string;
  PhotoPath: string;
  RoleType: RoleType;
  RoleName: string;
  ChurchServiceName: string;
  Groups: string;
  LastAccessDate: string | null;
  IsOwnerUser: boolean;
  CanEditUser: boolean;
  CanDeleteUser: boolean;
  UserStatus: number;
}

/** A user's role in one ministry. */
export interface UserRoleDto {
  ServiceId: number;
  ServiceName: string;
  SecurityRoleId: number;
  RoleName: string;
  RoleType: RoleType;
  /** The assignment's own id; 0 adds one. */
  SecurityUserRoleId: number;
  Groups: KeyValue<number, string>[] | null;
  CanManageUserRole: boolean;
  UserId: number;
  /** With the deletion of the last role: the person keeps the member area. */
  ConvertToMemberRole?: boolean;
}

export type UserRoleChange = Pick<UserRoleDto, 'UserId' | 'ServiceId' | 'SecurityUserRoleId'> &
  Pick<UserDto, 'SecurityRoleId' | 'Groups'>;

export interface UserRolesDetailsVm {
  UserRoles: UserRoleDto[] | null;
  CanAddNewUserRole: boolean;
}

export interface Invitee {
  MemberId: number;
  FullName: string;
}

export interface BulkInviteUsersDto {
  InvitedMembersIds: number[];
  /** 0 for the member area. */
  SecurityRoleId: number;
  ServiceId?: number;
  IsMemberAccessRole: boolean;
  InvitationType: InvitationType;
  Groups: number[] | null;
}

export interface ChangePasswordDto {
  OldPassword: string;
  NewPassword: string;
  RefreshToken: string;
}
