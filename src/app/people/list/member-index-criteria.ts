import type { ParamMap } from '@angular/router';
import { DurationFilters, QueryStrings } from '@app/core/constants/addresses';
import { Gender, GroupSearchType } from '@app/core/enums/enums';
import { DateUtility } from '@app/core/utilities/date.utility';
import type { MemberFilterDto } from '../advanced-search/member-filter-dto';
import { allChoices } from '../advanced-search/member-search-model';

/** What the people page adds to the criteria of its search. */
export interface MemberListFilter extends MemberFilterDto {
  SearchText?: string;
  /** The server keeps a record of the search. */
  LogFilterEnabled?: boolean;
  /** The area comes from a report, which counts people in its own way. */
  IsReportSearch?: boolean;
  /** An operation on the whole group reaches its leaders, too. */
  GroupIdToIncludeLeaders?: number;
}

/** The key of the days on which people were added. */
export const CREATED = 'Created';

const dates = new DateUtility();

const ranges: Record<string, () => [from: Date, to: Date]> = {
  [DurationFilters.LastWeek]: () => [dates.subtractWeekFromDate(new Date()), dates.getYesterdy()],
  [DurationFilters.ThisMonth]: () => [dates.getDateOfFirstDayOfCurrentMonth(), dates.getDateOfLasttDayOfCurrentMonth()],
  [DurationFilters.ThisYear]: () => [dates.getDateOfFirstDayOfCurrentYear(), dates.getDateOfLastDayOfCurrentYear()],
};

/** Both ends of a named range as the server reads them; of an unknown name nothing. */
function daysOf(name: string | null): [from: string | null, to: string | null] | null {
  const range = name && Object.hasOwn(ranges, name) ? ranges[name]() : null;
  return range && [dates.getDateMomentFormat(range[0]), dates.getDateMomentFormat(range[1])];
}

/** What a request says beside whom it asks for. */
const NO_CRITERIA = new Set(['Page', 'PageSize', 'LogFilterEnabled']);

/** Both filters ask for the same people, whatever page of them. */
export function hasSameCriteria(one: MemberListFilter, other: MemberListFilter): boolean {
  const criteria = (filter: MemberListFilter) =>
    JSON.stringify(filter, (name, value) => (NO_CRITERIA.has(name) ? undefined : value));
  return criteria(one) === criteria(other);
}

export const groupIdOf = (query: ParamMap): number => Number(query.get(QueryStrings.groupId)) || 0;

/** What the page's address asks for. */
export function criteriaOf(query: ParamMap): MemberListFilter {
  const filter: MemberListFilter = { ...allChoices(), Gender: [Gender.All] };
  const groupId = groupIdOf(query);
  const areaId = Number(query.get(QueryStrings.areaId));
  const created = daysOf(query.get(CREATED));
  const baptised = daysOf(query.get(QueryStrings.baptism));
  if (groupId) Object.assign(filter, { Groups: [groupId], GroupSearchType: GroupSearchType.In });
  if (created) [filter.CreationDateFrom, filter.CreationDateTo] = created;
  if (baptised) [filter.BaptismDateFrom, filter.BaptismDateTo] = baptised;
  if (areaId) Object.assign(filter, { AreaId: areaId, IsReportSearch: true });
  if (groupId || created || baptised || areaId) filter.IsAdvancedSearch = true;
  return filter;
}
