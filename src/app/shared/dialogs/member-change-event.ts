import type { JsonActionResult } from '@app/core/data/json-action-result';
import type { FeatureRecord } from './modal-communication';

/** What happened to a record, as the dialog that did it tells the lists behind it. */
export enum ChangeAction {
  /** A person taken into a form without being saved; the record travels in `member`. */
  AddTemp = 0,
  Add = 1,
  Update = 2,
  Delete = 3,
  Restore = 4,
  /** The person's user account was added or changed; `member` holds its `Id` and `Email`. */
  AddUpdateUser = 5,
}

export interface MemberChangeEvent {
  action: ChangeAction;
  /** The server's answer to the save. */
  result?: JsonActionResult | null;
  /** 0 when no single person is meant. */
  memberId: number;
  /** The person was added from quick attendance. */
  isQuickAdd: boolean;
  member?: Partial<FeatureRecord<'person'>> | null;
  /** The `CustomId` of a family member that isn't saved yet. */
  customId?: number;
}
