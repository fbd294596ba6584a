import { inject, Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { Grid } from '@app/core/constants/limits';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import { BulkOperationType, FamilySearchType } from '@app/core/enums/enums';
import { DateUtility } from '@app/core/utilities/date.utility';
import { RowId, SelectedRows } from '../table/table-records';

/** What a list adds to its filter to have something done with the selected rows. */
export interface BulkFields {
  OperationType: BulkOperationType;
  SelectAll: boolean;
  SelectedOrExcludedIds: RowId[];
  /** How many rows the person was asked about, where "all" are too many to be named. With another number nothing is done. */
  ConfirmedCount?: number;
  /** The operation's arguments as a JSON text. */
  ExtraInfo: string | null;
  CommunicateWith: FamilySearchType;
}

/**
 * After a refusal since the list has changed: the answer tells how many rows there are now. A dialog shows this number, and
 * its next press confirms it.
 */
export function confirmAnew(request: Pick<BulkFields, 'ConfirmedCount'>, { ResultData }: JsonActionResult): void {
  if (request.ConfirmedCount && typeof ResultData === 'number') request.ConfirmedCount = ResultData || request.ConfirmedCount;
}

/** Nothing selected may mean the whole list, but never for these: they change the rows for good. */
const NEED_A_SELECTION = new Set([
  BulkOperationType.Delete,
  BulkOperationType.Remove,
  BulkOperationType.Archive,
  BulkOperationType.Restore,
  BulkOperationType.Move,
  BulkOperationType.BulkUpdate,
  BulkOperationType.ConvertToContact,
  BulkOperationType.ConvertToMember,
  BulkOperationType.DeleteSubmissions,
]);

/** What was asked about is what they change, whoever has come into the list since. */
const CHANGE_ROWS = new Set([
  ...NEED_A_SELECTION,
  BulkOperationType.AddOrRemoveToGroups,
  BulkOperationType.Copy,
  BulkOperationType.AddBulk,
  BulkOperationType.ConnectedMembersCount,
]);

/** These run in the background when they concern many rows: the running task's text. */
const TASKS: Partial<Record<BulkOperationType, string>> = {
  [BulkOperationType.Delete]: 'member.deletingPeople',
  [BulkOperationType.Remove]: 'member.removingPeople',
};

/** Has the service do something with the selected rows of a list, whatever the list shows. */
@Injectable({ providedIn: 'root' })
export class BulkOperationService extends BaseApiService {
  private readonly dateUtility = inject(DateUtility);

  constructor() {
    super('BulkOperationService', '');
  }

  /**
   * The request that a bulk operation or its dialog sends. With nothing selected it covers the whole list,
   * as for an export, unless the operation needs a selection.
   */
  describe<Filter extends object>(
    filter: Filter,
    selection: SelectedRows,
    OperationType: BulkOperationType,
    extraInfo: unknown = null,
  ): Filter & BulkFields {
    const request = {
      ...filter,
      OperationType,
      ...this.chosen(selection, OperationType),
      ExtraInfo: extraInfo === null ? null : JSON.stringify(extraInfo),
      CommunicateWith: FamilySearchType.All,
    };
    this.dateUtility.updateDatePropertiesMomentFormat(request);
    return request;
  }

  /** `url` is the list's own path for bulk operations; `count` the number of rows that the operation concerns. */
  send<Data = any>(url: string, request: BulkFields, count = 0): Observable<JsonActionResult<Data>> {
    const message = TASKS[request.OperationType];
    const backgroundTask = message ? { message, condition: () => count > Grid.minBackgroundTaskCount } : null;
    return this.postResult<Data>(url, request, { backgroundTask });
  }

  private chosen({ selectAll, selectedOrExcludedIds, ids, count }: SelectedRows, operation: BulkOperationType) {
    if (selectAll && CHANGE_ROWS.has(operation)) {
      return ids
        ? { SelectAll: false, SelectedOrExcludedIds: ids }
        : { SelectAll: true, SelectedOrExcludedIds: [...selectedOrExcludedIds], ConfirmedCount: count };
    }
    const isWholeList = selectAll || (!selectedOrExcludedIds.length && !NEED_A_SELECTION.has(operation));
    return { SelectAll: isWholeList, SelectedOrExcludedIds: [...selectedOrExcludedIds] };
  }
}
