import { Injectable } from '@angular/core';
import { Observable } from 'rxjs';
import { BaseApiService, type RequestOptions } from '@app/core/data/base-api.service';
import { quietly } from '@app/core/data/failures';
import { JsonActionResult } from '@app/core/data/json-action-result';
import { WITHOUT_OVERLAY } from '@app/core/data/request-flags';
import type { GridDataSource } from '@app/shared/table/table-records';
import type {
  FollowUpActionVm,
  FollowUpDto,
  FollowUpFilterDto,
  FollowUpFilterVm,
  FollowUpListItem,
  FollowUpPageVm,
} from './records/follow-up-records';

/** Every change of an action answers the whole new list. */
type ActionsAnswer = Observable<JsonActionResult<FollowUpActionVm[]>>;

@Injectable({ providedIn: 'root' })
export class FollowUpService extends BaseApiService {
  constructor() {
    super('FollowUpService', 'Core/FollowUp');
  }

  listFollowUps(filter: FollowUpFilterDto): Observable<GridDataSource<FollowUpListItem>> {
    return this.postResultData('List', filter);
  }

  getFollowUpFilter(): Observable<FollowUpFilterVm | null> {
    return this.getResultData('GetFollowUpFilter', {}, WITHOUT_OVERLAY);
  }

  newFollowUp(): Observable<FollowUpPageVm | null> {
    return this.getResultData('NewFollowUp', {}, WITHOUT_OVERLAY);
  }

  editFollowUp(id: number): Observable<FollowUpPageVm | null> {
    return this.getResultData('EditFollowUp', { id }, WITHOUT_OVERLAY);
  }

  viewFollowUpDetails(id: number): Observable<FollowUpPageVm | null> {
    return this.getResultData('ViewFollowUpDetails', { id }, WITHOUT_OVERLAY);
  }

  addFollowUp(followUp: FollowUpDto): Observable<JsonActionResult> {
    return this.postResult('Create', followUp, WITHOUT_OVERLAY);
  }

  updateFollowUp(followUp: FollowUpDto): Observable<JsonActionResult> {
    return this.postResult('Update', followUp);
  }

  updateIsDone(id: number): Observable<JsonActionResult> {
    return this.postResult(`UpdateIsDone/${id}`, null, WITHOUT_OVERLAY);
  }

  deleteFollowUp(id: number): Observable<JsonActionResult> {
    return this.changeByGet('Delete', { id }, WITHOUT_OVERLAY);
  }

  listMemberFollowUps(memberId: number): Observable<FollowUpListItem[] | null> {
    return this.getResultData('ListFollowUpsForUser', { memberId }, WITHOUT_OVERLAY);
  }

  isMemberHasPendingFollowUps(memberId: number): Observable<boolean | null> {
    return this.getResultData<boolean | null>('IsMemberHasPendingFollowUps', { memberId }, WITHOUT_OVERLAY).pipe(quietly());
  }

  exportMemberFollowUps(memberId: number): void {
    this.donwloadFile(`ExportMemberFollowUps/${memberId}`);
  }

  exportFollowUp(filter: FollowUpFilterDto): void {
    this.donwloadFile('BulkFollowUpsAction', filter);
  }

  bulkFollowUpsAction(filter: FollowUpFilterDto): Observable<JsonActionResult> {
    return this.postResult('BulkFollowUpsAction', filter, WITHOUT_OVERLAY);
  }

  isFollowUpActionNameExist(action: FollowUpActionVm): Observable<boolean> {
    return this.postResultData('IsFollowUpActionNameExist', action);
  }

  createFollowUpAction(action: FollowUpActionVm, options?: RequestOptions): ActionsAnswer {
    return this.postResult('CreateFollowUpAction', action, options);
  }

  updateFollowUpAction(action: FollowUpActionVm): ActionsAnswer {
    return this.postResult('UpdateFollowupAction', action);
  }

  deleteFollowUpAction(id: number): ActionsAnswer {
    return this.changeByGet('DeleteFollowUpAction', { id }, WITHOUT_OVERLAY);
  }
}
