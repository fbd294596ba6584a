import type { FamilyRole } from '@app/core/enums/enums';

/** Somebody whom a member may check in with themselves. */
export interface MemberSelfCheckInVm {
  MemberId: number;
  SubmissionId: number | null;
  MemberName: string;
  FamilyRole: FamilyRole | null;
  /** The event is for this person. */
  IsRelated: boolean;
  IsAttendedAlready: boolean;
}
