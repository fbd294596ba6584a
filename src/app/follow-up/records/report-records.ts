import type { PaginationFilter } from '@app/shared/table/table-records';
import type { Choices, FollowUpListItem } from './follow-up-records';

/** The report's choice of the people whom nobody followed up; any other lists the follow-ups that were done. */
export const NOT_FOLLOWED_UP = 1;
export const ALL_MINISTRIES = -1;

export interface FollowUpReportItem extends Pick<
  FollowUpListItem,
  'Id' | 'MemberId' | 'MemberFullName' | 'PhotoPath' | 'FollowerId' | 'FollowerFullName' | 'FollowTypeType' | 'Notes'
> {
  MemberMobile: string;
  MemberEmail: string;
  Date: string | null;
}

export enum DoneFollowupSourceType {
  Ministry = 1,
  Group = 2,
}

export interface MinistryGroupVm {
  MinistryId: number;
  MinistryName: string;
  MinistryGroups?: Choices | null;
}

export interface FollowupStatisticsPageVm {
  MinistryGroupVms: MinistryGroupVm[] | null;
  FollowupTypes: Choices;
}

export interface StatisticsPeriod {
  StartDate: string | null;
  EndDate: string | null;
  /** 0 for all types. */
  Type: number;
}

export interface FollowupStatisticsFilterVm extends StatisticsPeriod, PaginationFilter {
  MinistryId: number;
  GroupsIds: number[];
}

export interface DoneFollowupSearchFilterVm extends StatisticsPeriod, PaginationFilter {
  SourceType: DoneFollowupSourceType;
  SourceId: number;
}

/** A ministry while all of them are chosen, otherwise a group. */
export interface FollowupStatisticsRow {
  Id: number;
  Name: string;
  People: number;
  Followups: number;
  Done: number;
  NotDone: number;
  Percentage: string;
}

export interface DoneFollowupsStatisticsVm {
  DoneFollowupsCount: number[];
  DatesList: string[];
}

/** The share that is done; without follow-ups there is no number. */
export function percentageText(done: number, all: number): string {
  return all ? `${Math.round((100 * done) / all)} %` : '%';
}
