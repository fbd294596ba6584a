import type { KeyValue } from '@app/core/data/key-value';
import type { Gender } from '@app/core/enums/enums';

export interface AttendanceReportRow {
  MemberId: number;
  MemberFullName: string;
  PhotoPath: string;
  MemberMobile: string | null;
  MemberEmail: string;
  LastAttendedScheduleDay: string | null;
  UserAttendanceCount: number;
  Rating: string;
}

export interface SessionReportRow {
  Id: number;
  MemberId: number | null;
  MemberName: string;
  MemberIsDeleted: boolean;
  Subject: string;
  StartDateTime: string;
  Time: string;
  Notes: string;
}

export interface EventReportFilter {
  SearchText: string;
  EventId: number;
  From: string | null;
  To: string | null;
  Gender: Gender;
  GroupId: number;
}

/** Besides these, a row has one field for each date column. */
export interface EventAttendanceRow {
  MemberId: number;
  Name: string;
  Photo: string;
  Sum: number;
  [dateField: string]: string | number;
}

export interface EventAttendanceReport {
  EventName: string;
  /** A date column's name is "d_" and the date with "X" between its parts. */
  Columns: KeyValue<string, string>[] | null;
  Data: EventAttendanceRow[] | null;
  Total: number;
  ServerPaging: boolean;
}

export interface GroupAttendanceStatistics {
  Name: string;
  Dates: string[];
  ScheduleGroupStatistics: { Percentage: number; Counts: number; TotalCount: number }[];
}
