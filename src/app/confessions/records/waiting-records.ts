import type { ConfessionWaitingType } from '@app/core/enums/enums';

export enum WaitingListFilter {
  All = 1,
  /** Those who have arrived. */
  Attendants = 2,
}

/** Moments travel as local "YYYY-MM-DDTHH:mm". */
export interface ConfessionWaitingDto {
  Id: number;
  /** 0 or null for a typed name. */
  MemberId: number | null;
  MemberName: string;
  ComingDate: string | null;
  /** Carries the appointment's day. */
  ReservationTime: string | null;
  /** Carries the appointment's time of day. */
  TimePicker: string | null;
  Filter: ConfessionWaitingType;
}

export interface ConfessionWaitingRowDto {
  Id: number;
  /** The place in the queue; a move names the entry by it. */
  SequenceNumber: number;
  MemberId: number | null;
  MemberName: string;
  PhotoPath: string;
  Age: number | null;
  ReservationDateTime: string | null;
  /** When the person arrived. */
  CommingDateTime: string | null;
  WaitingTime: string;
  LastConfessionDate: string | null;
}

export interface WaitingListFilterDto {
  /** The time of day as the browser writes it. */
  comingDate: string;
  waitingListFilter: WaitingListFilter;
}

export interface WaitingAttendDto {
  Id: number;
  ArrivalTime: string | null;
}
