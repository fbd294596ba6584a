import type { KeyValue } from '@app/core/data/key-value';
import type { PaginationFilter, SortDescriptor } from '@app/shared/table/table-records';

export enum RegistrationLogStatus {
  All = 0,
  Registered = 1,
  Cancelled = 2,
  PaymentUpdated = 3,
}

interface LogFilter extends PaginationFilter {
  Sort: SortDescriptor | null;
  /** Both days belong to the range. */
  StartDate: string | null;
  EndDate: string | null;
}

export interface EventsRegistrationLogFilterDto extends LogFilter {
  /** Who made the change. */
  UserId: number | null;
  /** Who was registered. */
  MemberId: number | null;
  Status: RegistrationLogStatus | null;
}

export interface RegistrationLogPerson {
  /** None for a guest. */
  MemberId: number | null;
  MemberName: string;
  MemberMobile: string | null;
  MemberEmail: string | null;
}

/** One change of a registration; a registration may have several. */
export interface RegistrationLogItem {
  RegistrationId: number;
  EventName: string;
  EventDate: string;
  Date: string;
  /** The person who made the change; the id is 0 for a visitor. */
  User: KeyValue<number, string>;
  People: RegistrationLogPerson[] | null;
  StatusString: string;
  Amount: number;
}

export enum UserAccessLogStatus {
  Success = 1,
  Failed = 2,
}

export enum UserAccessLogType {
  Login = 1,
  Logout = 2,
  LockedOut = 3,
  Register = 4,
}

/** "All" is 0 on the screen and null in a request. */
export interface UserAccessLogsFilterDto extends LogFilter {
  LogType: UserAccessLogType | 0 | null;
  Status: UserAccessLogStatus | 0 | null;
}

export interface UserAccessLogDto {
  Id: number;
  User: string;
  MemberId: number;
  /** The reader may open the person. */
  IsClickable: boolean;
  StringDate: string;
  LogType: string;
  Status: UserAccessLogStatus;
  Location: string;
}
