export { FollowUpService } from './follow-up.service';
export { FollowUpType, SmartFollowUpDialogService } from './smart-follow-up-dialog.service';
