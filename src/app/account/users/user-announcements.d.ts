import type { UserRoleDto } from './user-records';

declare module '@app/shared/dialogs/modal-communication' {
  interface FeatureRecords {
    userRole: UserRoleDto;
  }
}
