import type { MemberVm } from './member-vm';

/** A person's user account, as far as the signed-in user may manage it. */
export interface UserManagementData {
  /** The account owns the church's account. */
  IsOwnerUser: boolean;
  CanEditUser: boolean;
  CanDeleteUser: boolean;
  /** A value of `UserStatus`. */
  UserStatus: number;
}

/** For a person whom the user may not see, `Model.Id` is 0 and the further fields are missing. */
export interface MemberDashboardVm extends MemberVm {
  UserManagementData?: UserManagementData | null;
  /** The person may be taken out of the current church service. */
  IsAllowedToBeRemoved?: boolean;
  /** Without it the dashboard offers no action at all. */
  IsAllowedToEditProfileDueToSelectedMemberRole?: boolean;
}

export interface MemberNoteDto {
  Id: number;
  MemberId: number;
  Note: string;
  /** Only its writer reads it. */
  IsPrivate: boolean;
  IsCurrentUserIsCreator: boolean;
  /** The writer's person id; 0 or less for a writer without a record. */
  ServantMemberId: number;
  CreatedByNameFullName: string;
  LastModifiedOn: string;
  ChurchServiceName: string;
}

export interface MemberScheduleItem {
  Day: string;
  StartTimeString: string;
  ScheduleName: string;
  ServiceName: string;
  IsBookingEnabled: boolean;
  IsCheckedIn: boolean;
  ScrambledScheduleId: string;
  ScrambledBookingId: string;
}

export interface MemberMeetingInfo {
  NoOfAttendedSchedules: number;
  NoOfNotAttendedSchedules: number;
  AttendanceRate: number;
  /** The cards' colour. */
  PercentageValue: number;
}
