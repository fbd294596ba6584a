import { inject, Injectable } from '@angular/core';
import type { Observable, Subscription } from 'rxjs';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { JsonActionResult } from '@app/core/data/json-action-result';
import type { BulkOperationType } from '@app/core/enums/enums';
import { type BulkFields, BulkOperationService } from '@app/shared/list-page/bulk-operation.service';
import type { MembersGridFilter } from './members-grid-filter';

/** Whom an operation concerns. */
export type MembersSelection = Pick<MembersGridFilter, 'SelectAll' | 'SelectedOrExcludedIds'>;

/** Sends the operations of a people list to the list's own path. */
@Injectable({ providedIn: 'root' })
export class MembersListService extends BaseApiService {
  private readonly operations = inject(BulkOperationService);

  constructor() {
    super('MembersListService', '');
  }

  /** The request of an operation, fixed at this moment: later changes of the list or its selection don't reach it. */
  bulkRequest<Filter extends object>(
    usedFilter: Filter | null | undefined,
    { SelectAll, SelectedOrExcludedIds }: MembersSelection,
    operation: BulkOperationType,
    extraInfo: unknown = null,
  ): Filter & BulkFields {
    const selection = { selectAll: SelectAll, selectedOrExcludedIds: SelectedOrExcludedIds };
    return this.operations.describe((usedFilter ?? {}) as Filter, selection, operation, extraInfo);
  }

  /** With `count`, deleting or removing many people runs in the background. */
  membersBulkOperation<Data = unknown>(url: string, filter: BulkFields, count = 0): Observable<JsonActionResult<Data>> {
    return this.operations.send<Data>(url, filter, count);
  }

  /** Saves the file that the list's path answers. */
  exportMembers(url: string, filter: BulkFields): Subscription {
    return this.donwloadFile(url, filter);
  }

  bulkDeleteMembers(url: string, filter: BulkFields): Observable<JsonActionResult> {
    return this.operations.send(url, filter);
  }
}
