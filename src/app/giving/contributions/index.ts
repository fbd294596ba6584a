export type * from './records/answers';
export type * from './records/bookkeeping';
export type * from './records/contribution';
export type * from './records/filters';
export * from './records/enums';
export { ContributionsService } from './contributions.service';
export { ConvertGuestToMemberService, type LinkedGiver } from './giver/convert-guest-to-member.service';
export type { MemberPayments } from './person/member-giving-records';
