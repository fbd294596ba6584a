import type { KeyValue } from '@app/core/data/key-value';
import type { ChurchInfoDto } from './church-info.dto';

/** What the church service lets its members do and see. */
export interface MemberAccessSettingsDto {
  InvitationSmsText: string;
  InvitationEmailFrom: string;
  InvitationEmailSubject: string;
  /** HTML, as is the thank-you message. */
  InvitationEmailBody: string;
  RegisterThanksTemplate: string;
  /** People whom the church knows may get an account by themselves. */
  EnableExistingMembers: boolean;
  EnableNewMembers: boolean;
  EnableAutoApproval: boolean;
  SelectedUsersForRegistrationNotifications: number[] | null;
  ChurchInfoDto: ChurchInfoDto;
  /** People register with the profile form instead of an e-mail address. */
  EnableCustomRegistration: boolean;
  UseSsnToLogin: boolean;
  HideEventsFromPendingApprovalMembers: boolean;
  UpcomingEventsDurationInDays: number;
  EnableUsingMobilePassword: boolean;
}

export interface MemberAccessSettingsVm {
  Model: MemberAccessSettingsDto;
  MemberAccessRoleId: number;
  NewMemberRequestsCount: number;
  CanEditTenantUrl: boolean;
  EnableInvitationMessages: boolean;
  /** Names without their square brackets. */
  EmailAvailableVariables: string[];
  SmsAvailableVariables: string[];
  RegisterThanksMsgVariables: string[];
  UsersForRegistrationNotifications: KeyValue<number, string>[];
  /** The church service is a church inside a diocese's account. */
  IsSubAccountView: boolean;
  IsSsnEnabled: boolean;
  IsDioceseAccount: boolean;
  EnableNativeName: boolean;
}
