import { Injectable } from '@angular/core';
import { Observable } from 'rxjs';
import { Actions } from '@app/core/constants/actions';
import { BaseApiService } from '@app/core/data/base-api.service';
import { JsonActionResult } from '@app/core/data/json-action-result';
import type { PendingApprovalsFilter, PendingApprovalsListVm } from '../requests/request-records';
import { MemberAccessSettingsDto, MemberAccessSettingsVm } from './member-access-settings.records';

@Injectable({ providedIn: 'root' })
export class MemberAccessSettingsService extends BaseApiService {
  constructor() {
    super('MemberAccessSettingsService', Actions.Core.MemberAccessSettings.controllerName);
  }

  getMemberAccess(): Observable<MemberAccessSettingsVm | null> {
    return this.getResultData('GetChurchServiceSetting');
  }

  saveMemberAccessSettings(settings: MemberAccessSettingsDto): Observable<JsonActionResult> {
    return this.postResult('Update', settings);
  }

  listMemberAccessPendingApprovals(filter: PendingApprovalsFilter): Observable<PendingApprovalsListVm | null> {
    return this.postResultData('ListMemberAccessPendingApprovals', filter);
  }

  exportMembersPendingApprovals(filter: PendingApprovalsFilter): void {
    this.donwloadFile('ListMemberAccessPendingApprovals', filter);
  }

  /** Null undoes the link. */
  connectPendingApprovalToMember(link: { Id: number; ConnectedMemberId: number | null }): Observable<JsonActionResult> {
    return this.postResult('ConnectPendingApprovalToMember', link);
  }

  updateFlag(flag: { IsFlagged: boolean; MemberId: number }): Observable<JsonActionResult> {
    return this.postResult('updateFlag', flag, { displayBlockUI: false });
  }

  /** `ministryId` is 0 when the person joins no ministry. */
  acceptPendingApproval(id: number, ministryId: number): Observable<JsonActionResult> {
    return this.postResult(`AcceptPendingApproval/${id}`, ministryId);
  }

  rejectPendingApproval(id: number): Observable<JsonActionResult> {
    return this.postResult('RejectPendingApproval', id);
  }
}
