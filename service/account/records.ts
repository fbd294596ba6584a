import { BirthdateFormat, InvitationType, MemberDirectoryVisibilityType, RoleType } from '@app/core/enums/enums';
import { personFields } from '../framework/person-fields';
import { kind, Stored } from '../framework/store';

export interface User extends Stored {
  UserName: string;
  Email: string;
  PasswordHash: string;
  /** The person that the account belongs to. */
  MemberId: number;
  IsEmailConfirmed: boolean;
  IsChangingPasswordRequired: boolean;
  /** Where the user worked last. */
  ChurchServiceId: number;
  LastAccessDate: string | null;
  /** How the link to the first sign-in was sent, if it was. */
  Invitation?: { Type: InvitationType; HasFailed: boolean };
}

export interface Role extends Stored {
  /** The account that the role belongs to. */
  AccountId: number;
  Name: string;
  Slug: string;
  RoleType: RoleType;
  /** The permission slugs by construct slug. */
  Permissions: Record<string, string[]>;
  /** The role works in the church services below the one it is given in, too. */
  CoversSubServices: boolean;
  /** For staff: `Fields` is in force. For members it always is. */
  EnableCustomFieldsSecurity?: boolean;
  /** By the field's id. */
  Fields?: Record<number, FieldRule>;
  /** Of the members' role; read it with `directoryOf`. */
  Directory?: DirectoryRules;
}

/** What a role says about one field of a person. */
export interface FieldRule {
  Permissions: string[];
  IsMandatory: boolean;
  IsInDirectory: boolean;
}

export interface DirectoryRules {
  IsEnabled: boolean;
  Visibility: MemberDirectoryVisibilityType;
  BirthdateFormat: BirthdateFormat;
}

/** What a user may do in one church service. */
export interface RoleAssignment extends Stored {
  UserId: number;
  ChurchServiceId: number;
  RoleId: number;
  /** The groups that a group leader leads. */
  GroupIds: number[];
  /** A `UserStatus`: an invitation waits for the user's answer. */
  Status: number;
  /** Who invited the user, as text. */
  InvitedBy: string;
}

export interface Session extends Stored {
  UserId: number;
  AccessHash: string;
  RefreshHash: string;
  AccessUntil: number;
  RefreshUntil: number;
  /** All sessions that came from one sign-in. */
  Family: string;
  /** When the refresh token was spent, or 0. */
  SpentAt: number;
  /** A request came with its access token. */
  IsUsed?: boolean;
}

/** A token that a link carries and that works once. */
export interface LinkToken extends Stored {
  UserId: number;
  Purpose: 'signIn' | 'resetPassword' | 'confirmEmail' | 'reportHack';
  Hash: string;
  Until: number;
  /** It went to the user's e-mail address, so using it confirms that address. */
  IsMailed?: boolean;
  /** The sign-in that it was fetched in and ends with. */
  Family?: string;
}

export const users = kind<User>('user');
personFields(users, { MemberId: 'remove' });
export const roles = kind<Role>('role');
export const roleAssignments = kind<RoleAssignment>('roleAssignment');
export const sessions = kind<Session>('session');
export const linkTokens = kind<LinkToken>('linkToken');
