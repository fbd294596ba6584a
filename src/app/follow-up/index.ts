export type { ManageFollowUpDialogData } from './dialog/manage-follow-up-dialog-data';
export { ManageFollowUpModalService } from './dialog/manage-follow-up-modal.service';
export { FollowUpService } from './follow-up.service';
export * from './records/follow-up-records';
export { SmartFollowUpDialogService } from './smart/smart-follow-up-dialog.service';
