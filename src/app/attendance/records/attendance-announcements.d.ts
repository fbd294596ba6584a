import type { AttendanceChange } from '@app/events';

declare module '@app/shared/dialogs/modal-communication' {
  interface FeatureRecords {
    attendance: AttendanceChange;
  }
}
