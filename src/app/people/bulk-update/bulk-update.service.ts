/*
 * Requests the record for a new member through BaseApiService; BulkUpdateManager reads the lists
 * of choices from it and fills in no person with it.
 */
import { Injectable } from '@angular/core';
import type { Observable } from 'rxjs';
import { Actions } from '@app/core/constants/actions';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { MemberVm } from '../records/member-vm';

@Injectable({ providedIn: 'root' })
export class BulkUpdateService extends BaseApiService {
  constructor() {
    super('BulkUpdateService', '');
  }

  /** What a new person's fields can be chosen from. */
  getLists(): Observable<MemberVm> {
    return this.getResultData(Actions.Core.Member.newMember);
  }
}
