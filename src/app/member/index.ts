export { MemberRequestsService } from './requests/member-requests.service';
