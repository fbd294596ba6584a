import { Injectable } from '@angular/core';
import { Observable } from 'rxjs';
import { Actions } from '@app/core/constants/actions';
import { BaseApiService } from '@app/core/data/base-api.service';
import { JsonActionResult } from '@app/core/data/json-action-result';
import { MemberAccessSettingsDto, MemberAccessSettingsVm } from './member-access-settings.records';

@Injectable({ providedIn: 'root' })
export class MemberAccessSettingsService extends BaseApiService {
  constructor() {
    super('MemberAccessSettingsService', Actions.Core.MemberAccessSettings.controllerName);
  }

  getMemberAccess(): Observable<MemberAccessSettingsVm> {
    return this.getResultData('GetChurchServiceSetting');
  }

  saveMemberAccessSettings(settings: MemberAccessSettingsDto): Observable<JsonActionResult> {
    return this.postResult('Update', settings);
  }

  /** `ministryId` is 0 when the person joins no ministry. */
  acceptPendingApproval(id: number, ministryId: number): Observable<JsonActionResult> {
    return this.postResult(`AcceptPendingApproval/${id}`, JSON.stringify(ministryId));
  }

  rejectPendingApproval(id: number): Observable<JsonActionResult> {
    return this.postResult('RejectPendingApproval', JSON.stringify(id));
  }
}
