import type { KeyValue } from '@app/core/data/key-value';
import type { Gender } from '@app/core/enums/enums';

declare module '@app/shared/dialogs/modal-communication' {
  interface FeatureRecords {
    attendance: AttendanceChange;
  }
}

/** A person's answers to a check-in form, passed through as the form made them. */
export type CheckInFormEntry = object;

/** A person without a record has no `MemberId` above 0 and is known by a form submission. */
interface AttendeeKey {
  MemberId: number;
  SubmissionId: number | null;
}

export interface FamilyMemberRow extends AttendeeKey {
  FullName: string;
  IsAttended: boolean;
  CheckinDate: string | null;
  CheckoutDate: string | null;
}

export interface AttendeeRow extends FamilyMemberRow {
  ScheduleId: number;
  /** The name as it is searched and sorted. */
  CleanedFullName: string;
  Mobile: string | null;
  PhotoPath: string;
  IsGuest: boolean;
  Gender: Gender;
  MemberGroups: number[] | null;
  BookingId: number | null;
  /** The last attendance before this occurrence, to show and to sort by. */
  LastAttendanceDate: string | null;
  LastAttendanceDateString: string | null;
  /** The others of the family who are on this list. */
  FamilyMembers?: FamilyMemberRow[];
  FormUserEntryDto: CheckInFormEntry | null;
  /** Not sent: the list numbers its rows by last attendance. */
  Order?: number;
}

/** One occurrence and its people, attended or not. */
export interface QuickAttendanceVm {
  ScheduleId: number;
  ScheduleName: string;
  ScheduleDateString: string;
  ScheduleStartTimeString: string;
  ScheduleEndTimeString: string;
  Model: AttendeeRow[] | null;
  ScheduleGroups: KeyValue<number, string>[] | null;
  ShowGroupsInFilter: boolean;
  IsCheckoutEnabled: boolean;
  /** When set, every check-in goes through this form. */
  CheckInFormId: string | null;
  IsNameTagEnabled: boolean;
  IsBookingEnabled: boolean;
  /** Guests without names. */
  UnknownAttendees: number;
}

export interface AttendanceChange extends AttendeeKey {
  ScheduleId: number;
  /** False takes the attendance back. */
  IsCheckIn: boolean;
  FormUserEntryDto: CheckInFormEntry | null;
}

export interface CheckOutChange extends AttendeeKey {
  ScheduleId: number;
  /** False takes the check-out back. */
  IsCheckOut: boolean;
}

/** What was recorded for one person, and what a child's name tag shows. */
export interface AttendanceCard {
  MemberId: number;
  CheckinDate: string | null;
  CheckoutDate: string | null;
  MemberFirstName: string;
  MemberFamilyName: string;
  /** Stands on the child's tag and on the parents'. Whoever wears no tag has none. */
  CheckinCode: string | null;
  CustomFieldAlias: string | null;
  CustomFieldValue: string | null;
}

export interface NonParticipantsAttendanceDto {
  ScheduleId: number;
  MemberEntries: { MemberId: number; FormUserEntry: CheckInFormEntry | null }[];
}

/** One person's check-in with the answers to the check-in form. */
export interface QuickAttendanceMemberDto extends AttendeeKey {
  ScheduleId: number;
  /** Empty when the person is not checked in. */
  CheckinDate: string;
  FormUserEntryDto: CheckInFormEntry | null;
}

/** A check-in or check-out as the other devices at the door hear of it. */
export interface AttendanceTrackingEntry {
  scheduleId: number;
  memberId: number;
  /** For the type "out": whether the person is checked out. */
  isCheckIn: boolean;
  type: 'in' | 'out';
  date: string | null;
}

export interface MemberSelfCheckInDto extends AttendeeKey {
  Attend: boolean;
  IsAttendedAlready: boolean;
  MemberName: string;
  FormUserEntryDto: CheckInFormEntry | null;
}

export interface SelfCheckInDto {
  ScheduleId: number;
  MemberSelfCheckInDtos: MemberSelfCheckInDto[];
}
