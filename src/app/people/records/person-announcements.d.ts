import type { MemberModel } from './member-model';

declare module '@app/shared/dialogs/modal-communication' {
  interface FeatureRecords {
    person: MemberModel;
  }
}
