import type { KeyValue } from '@app/core/data/key-value';
import type { FollowUpDto } from '../records/follow-up-records';

/** A person's id, as a number or as a text of digits, and their name. */
export type NamedPerson = KeyValue<number | string, string>;

export interface ManageFollowUpDialogData {
  /** Ends with the id of the follow-up or, for a new one, of its person. With `filter`: the method that names the people. */
  url?: string;
  /** A people list's request for the bulk operation `FollowUp`. */
  filter?: object;
  members?: NamedPerson[];
  /** The family of the one person, who is among them. */
  familyMembers?: NamedPerson[];
  /** In place of the defaults of a new follow-up. */
  options?: Partial<FollowUpDto>;
  isEditMode?: boolean;
  isViewMode?: boolean;
  /** Runs after a save and after a deletion. */
  callBackAfterCreate?: () => void;
}
