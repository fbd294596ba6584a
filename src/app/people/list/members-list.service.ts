import { inject, Injectable } from '@angular/core';
import { type Observable, type Subscription, tap } from 'rxjs';
import { BaseApiService } from '@app/core/data/base-api.service';
import { isAccepted, type JsonActionResult } from '@app/core/data/json-action-result';
import type { BulkOperationType } from '@app/core/enums/enums';
import { ChangeAction, ModalCommunication } from '@app/shared/dialogs/modal-communication';
import { type BulkFields, BulkOperationService, confirmAnew } from '@app/shared/list-page/bulk-operation.service';
import type { MembersGridFilter } from './members-grid-filter';

/** Whom an operation concerns. */
export type MembersSelection = Pick<MembersGridFilter, 'SelectAll' | 'SelectedOrExcludedIds' | 'ConfirmedCount'>;

/** Sends the operations of a people list to the list's own path. */
@Injectable({ providedIn: 'root' })
export class MembersListService extends BaseApiService {
  private readonly operations = inject(BulkOperationService);
  private readonly hub = inject(ModalCommunication);

  constructor() {
    super('MembersListService', '');
  }

  /** The request of an operation, fixed at this moment: later changes of the list or its selection don't reach it. */
  bulkRequest<Filter extends object>(
    usedFilter: Filter | null | undefined,
    { SelectAll, SelectedOrExcludedIds, ConfirmedCount }: MembersSelection,
    operation: BulkOperationType,
    extraInfo: unknown = null,
  ): Filter & BulkFields {
    const selection = { selectAll: SelectAll, selectedOrExcludedIds: SelectedOrExcludedIds, count: ConfirmedCount };
    return this.operations.describe((usedFilter ?? {}) as Filter, selection, operation, extraInfo);
  }

  /**
   * With `count`, deleting or removing many people runs in the background. A list that has more or fewer people by now than
   * were asked about is shown anew.
   */
  membersBulkOperation<Data = unknown>(url: string, filter: BulkFields, count = 0): Observable<JsonActionResult<Data>> {
    const showAnew = (answer: JsonActionResult<Data>) => {
      if (!filter.ConfirmedCount || isAccepted(answer)) return;
      confirmAnew(filter, answer);
      this.hub.announceMembersChanged({ action: ChangeAction.Delete, memberId: 0, isQuickAdd: false });
    };
    return this.operations.send<Data>(url, filter, count).pipe(tap(showAnew));
  }

  /** Saves the file that the list's path answers. */
  exportMembers(url: string, filter: BulkFields): Subscription {
    return this.donwloadFile(url, filter);
  }

  bulkDeleteMembers(url: string, filter: BulkFields): Observable<JsonActionResult> {
    return this.operations.send(url, filter);
  }
}
