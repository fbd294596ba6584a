import type { FollowUpActionVm } from './follow-up-records';

declare module '@app/shared/dialogs/modal-communication' {
  interface FeatureRecords {
    followUpAction: FollowUpActionVm;
  }
}
