import { criteriaOfLink, noCriteria } from './follow-up-criteria';

const days = (StartDate: string, EndDate = StartDate) => ({ StartDate, EndDate });

test.each([
  ['followUpStatus=Pending&thisMonth=1&today=1', { FollowUpStatus: 0, ...days('2028-02-01', '2028-02-29') }],
  ['followUpStatus=pending&thisYear=1&thisMonth=1', { FollowUpStatus: 1, ...days('2028-01-01', '2028-12-31') }],
  ['followUpStatus=Done&thisYear=&today=1', { FollowUpStatus: 1, ...days('2028-02-10') }],
  ['date=2028-03-05&followUpStatus=Pending&memberId=7', { FollowerMemberId: 7, ...days('2028-03-05') }],
  ['memberId=7&today=1', {}],
  ['date=never&memberId=x', {}],
])('the link ?%s', (query, expected) => {
  const keys = Object.fromEntries(new URLSearchParams(query));
  expect(criteriaOfLink(keys, new Date(2028, 1, 10))).toEqual({ ...noCriteria(), ...expected });
});
