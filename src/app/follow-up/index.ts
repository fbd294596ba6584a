export { FollowUpService } from './follow-up.service';
