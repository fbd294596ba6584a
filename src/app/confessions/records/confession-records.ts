import type { GridDataSource, PaginationFilter } from '@app/shared/table/table-records';

/** Days travel as "YYYY-MM-DD". */
export interface ConfessionDto {
  Id?: number;
  MemberId: number;
  ConfessionDate: string;
  /** Null, too, for somebody who may not read notes. */
  Notes: string | null;
  SelectedSpiritualExerciseIds: number[];
  NextConfessionDate: string | null;
}

/** The dates are written in the church's format; notes and exercises are those of the latest confession. */
export interface MemberLastConfessionInfoDto extends Pick<ConfessionDto, 'Notes' | 'SelectedSpiritualExerciseIds'> {
  FirstConfessionDate: string;
  LastConfessionDate: string;
  /** How many confessions the person has. */
  Confens: number;
}

export interface ConfessionsFilterDto extends PaginationFilter {
  StartDate: string | null | undefined;
  EndDate: string | null | undefined;
}

export interface ConfessionListItem {
  Id: number;
  ConfessionDate: string;
  Notes: string | null;
}

export interface ConfessionRowDto extends ConfessionListItem {
  MemberId: number;
  MemberName: string;
  PhotoPath: string;
  MemberMobile: string | null;
  MemberEmail: string;
  Birthdate: string | null;
}

export interface ConfessionNotificationSettingsDto {
  IsConfessionNotificationEnabled: boolean;
  /** How many days before a person's next confession date the reminder goes out. */
  ConfessionNotificationDays: number | null;
  ConfessionNotificationTemplate: string;
}

export interface ConfessionsListDto extends ConfessionNotificationSettingsDto {
  DataSource: GridDataSource<ConfessionRowDto>;
}

export interface MemberConfessionInfo {
  FirstConfessionDate: string | null;
  LastConfessionDate: string | null;
  NextConfessionDate: string | null;
  Confens: number;
}

export interface SpiritualExerciseListItem {
  Id: number;
  Exercise: string;
}

export interface SpiritualExerciseDto extends SpiritualExerciseListItem {
  NumberOfMembers: number;
}

export interface SpiritualExerciseFilterDto extends PaginationFilter {
  SearchText: string;
}
