import type { Observable } from 'rxjs';
import type { JsonActionResult } from '@app/core/data/json-action-result';

/** A value that every chosen person gets. */
export interface BulkUpdateFieldValue {
  /** The field's `ColumnKey`. */
  MemberFieldKey: number;
  /** Empty when the value is a choice of the field's list. */
  Value: unknown;
  /** Tells the church's own fields apart. */
  ChurchServiceMemberFieldId: number;
  /** The keys of the chosen entries of the field's list. */
  SelectedIds: unknown[];
}

export interface BulkUpdateDialogData {
  countOfMembers: number;
  /** Writes the values; the dialog stays open until they are accepted. */
  callBackAfterUpdate: (values: BulkUpdateFieldValue[]) => Observable<JsonActionResult>;
}
