import { Injectable } from '@angular/core';
import { Observable } from 'rxjs';
import { BaseApiService } from '@app/core/data/base-api.service';
import type { MemberGroupVm } from './member-group-vm';

@Injectable({ providedIn: 'root' })
export class MemberGroupsService extends BaseApiService {
  constructor() {
    super('MemberGroupsService', 'Member/Groups');
  }

  list(filter: { MyGroupsOnly: boolean; SearchText: string }): Observable<MemberGroupVm[] | null> {
    return this.getResultData('List', filter);
  }
}
