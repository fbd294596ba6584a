export { MemberRequestsService } from './requests/member-requests.service';
export { HomeService } from './home/home.service';
export { MemberHomeActions } from './home/member-home.actions';
