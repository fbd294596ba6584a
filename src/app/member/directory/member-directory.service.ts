import { Injectable } from '@angular/core';
import { Observable } from 'rxjs';
import { BaseApiService } from '@app/core/data/base-api.service';
import { JsonActionResult } from '@app/core/data/json-action-result';
import { WITHOUT_OVERLAY } from '@app/core/data/request-flags';
import type { BirthdateFormat } from '@app/core/enums/enums';
import type { MemberVm } from '@app/people';
import { MemberDirectoryEntry, MemberDirectorySettingsVm } from './directory-records';

export interface MemberDirectoryProfileVm {
  Member: MemberVm;
  BirthdateFormat: BirthdateFormat;
}

/** What members see of each other, and what each chooses to show. */
@Injectable({ providedIn: 'root' })
export class MemberDirectoryService extends BaseApiService {
  constructor() {
    super('MemberDirectoryService', 'MemberDirectory/Profiles');
  }

  getMemberDirectoryEntries(searchText: string): Observable<MemberDirectoryEntry[] | null> {
    return this.getResultData('', { searchText });
  }

  memberProfile(memberId: number): Observable<MemberDirectoryProfileVm | null> {
    return this.getResultData(String(memberId), {}, WITHOUT_OVERLAY);
  }

  getMemberDirectorySettings(memberId: number): Observable<MemberDirectorySettingsVm | null> {
    return this.getResultData(`DirectorySettings/${memberId}`);
  }

  updateMemberDirectorySettings(settings: MemberDirectorySettingsVm): Observable<JsonActionResult> {
    return this.postResult('DirectorySettings/Update', settings, WITHOUT_OVERLAY);
  }
}
