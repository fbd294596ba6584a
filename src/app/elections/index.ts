export type * from './records/member-election';
export { MemberElectionService } from './member-election.service';
