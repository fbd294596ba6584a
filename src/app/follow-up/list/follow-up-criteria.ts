import dayjs from 'dayjs';
import { type FollowUpCriteria, FollowUpStatus } from '../records/follow-up-records';

/** The keys by which a link names a period; the first that it carries holds. */
const PERIODS = [
  ['thisYear', 'year'],
  ['thisMonth', 'month'],
  ['today', 'day'],
] as const;

export const DAY_PATTERN = 'YYYY-MM-DD';

export function noCriteria(): FollowUpCriteria {
  return {
    StartDate: null,
    EndDate: null,
    SearchText: '',
    FollowUpType: 0,
    FollowUpStatus: FollowUpStatus.All,
    Groups: [],
    FollowerMemberId: 0,
    FollowupActionId: 0,
  };
}

/** What a link from the calendar or the dashboard asks the list for. */
export function criteriaOfLink(query: Record<string, string | undefined>, today = new Date()): FollowUpCriteria {
  const { date, followUpStatus, memberId } = query;
  const criteria = noCriteria();
  if (!date && !followUpStatus) return criteria;
  criteria.FollowerMemberId = Number(memberId) || 0;
  if (date) {
    if (dayjs(date).isValid()) criteria.StartDate = criteria.EndDate = dayjs(date).format(DAY_PATTERN);
    return criteria;
  }
  criteria.FollowUpStatus = followUpStatus === 'Pending' ? FollowUpStatus.Pending : FollowUpStatus.Done;
  const period = PERIODS.find(([key]) => query[key])?.[1];
  if (period) {
    criteria.StartDate = dayjs(today).startOf(period).format(DAY_PATTERN);
    criteria.EndDate = dayjs(today).endOf(period).format(DAY_PATTERN);
  }
  return criteria;
}
