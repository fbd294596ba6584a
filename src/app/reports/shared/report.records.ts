/*
 * Describes what the new members chart and the follow-up report ask by, and the options offered in
 * the follow-up filter.
 */
import type { KeyValue } from '@app/core/data/key-value';
import type { FamilySearchType, FrequencyType } from '@app/core/enums/enums';
import type { PaginationFilter } from '@app/shared/table/table-records';

export interface NewMembersRateFilter {
  year: number;
  /**
   * The chart's `frequency` under the name that the request uses.
   */
  newMembersRateFilter: FrequencyType;
  month: number;
}

/** 0 stands for all types, areas or groups. */
export interface FollowUpReportFilter extends PaginationFilter {
  FollowTypeId: number;
  FollowedUpOrNot: number;
  SelectedDuration: number;
  AreaId: number;
  GroupId: number;
  CommunicateWith: FamilySearchType;
}

/**
 * Each list has numbers as keys, so a chosen key fits the number fields of the filter above.
 */
export type FollowUpReportChoices = Record<
  'FilterByFollowedUpOrNot' | 'Durations' | 'FollowTypes' | 'Areas' | 'Groups',
  KeyValue<number, string>[]
>;
